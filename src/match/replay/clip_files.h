#pragma once
// Highlight clips as files: each is one LZ4 block.
//
//     CoachRecords/        as `CoachRecorder` writes them, with exact poses
//     data/coachrhds/      as coach matches play them, in half the room
#include <optional>
#include <string>

struct CoachRecordInfo;

// Nothing, and a line in the log, for what is no clip of a whole match, or one too long to be shown.
std::optional<CoachRecordInfo> loadRecordedClip(const std::string& file);
std::optional<CoachRecordInfo> loadPlayedClip(const std::string& name);    ///< of the game's data

// False when it could not be written.
bool writeRecordedClip(const std::string& file, const CoachRecordInfo& clip);
bool writePlayedClip(const std::string& file, const CoachRecordInfo& clip);
