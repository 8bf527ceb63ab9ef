#pragma once
// Recorded matches as files: the record in the game's binary form, packed. Their names end in ".rep".
#include <string>

#include "football/record_info.h"

struct GameMatch;

/// False, with a line in the log, when it could not be written.
bool writeRecordFile(const std::string& path, const RecordInfo& record);
/// Nothing, with a line in the log, for what is not a record.
std::optional<RecordInfo> readRecordFile(const std::string& path);

/// A room's number for names of records, and after it a shorter form if the lobby has one: "1295_ZZ".
std::string toString36(int64_t number);

/// Notes the highlights of the match that was played, if the record has none yet.
void addMoments(RecordInfo& record, const GameMatch& match);
