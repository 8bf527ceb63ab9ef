#pragma once
#include <string>
#include <vector>

/// What is wrong with the files of the tuning settings, a line each: broken ones, names of no field, and values without
/// which there is no sensible match. None when all is well.
std::vector<std::string> checkSettings();
