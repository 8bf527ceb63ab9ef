#pragma once
// Highlight clips as files: each is one LZ4 block.
//
//     CoachRecords/   as they were recorded, with exact poses
//     coachrhds/      as coach matches play them, in half the room
#include <cstdint>
#include <optional>
#include <span>
#include <string>

struct CoachRecordInfo;

/// Nothing for what is no clip of a whole match, 22 men in each of its snapshots. `name` is for the log.
std::optional<CoachRecordInfo> readRecordedClip(std::span<const uint8_t> bytes, std::string_view name);
std::optional<CoachRecordInfo> readPlayedClip(std::span<const uint8_t> bytes, std::string_view name);

bool writeRecordedClip(const std::string& file, const CoachRecordInfo& clip);
bool writePlayedClip(const std::string& file, const CoachRecordInfo& clip);
