#pragma once
// Reads and writes the files of a motion set.
#include <functional>

#include "animation/blend_tree.h"
#include "core/routine.h"
#include "serialization/package.h"

/// A file's unpacked content, by its path; nothing where there is none.
using MotionFiles = std::function<std::optional<Bytes>(const std::string& path)>;

/// Those below a folder, packed as the game has them.
MotionFiles motionFilesBelow(std::string folder);

/// Reads the whole set, spread over frames. One that a match could stumble over is refused with std::runtime_error,
/// which says what is wrong.
Routine loadQAVMotion(MotionFiles files, std::unique_ptr<const QAVAnimator>& controller);

void registerMotionRecords();

/// The names of all states by their hashes, as a file for developers lists them. The match does without.
OrderedMap<int, std::string> deserializeStrs(std::span<const uint8_t> names);
