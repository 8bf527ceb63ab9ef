#pragma once
#include <cstddef>

/// Lists that grow while a match is played get their room before it: no frame of play may ask for memory.
template <class... List> void keepRoom(size_t count, List&... lists) { (lists.reserve(count), ...); }
