#pragma once
// Recorded matches as files: the record in the game's binary form, packed. Their names end in ".rep".
#include <functional>
#include <string>

#include "football/record_info.h"
#include "serialization/package.h"

struct GameMatch;

Bytes packRecord(const RecordInfo& record);
/// False, with a line in the log, when it could not be written.
bool writeRecordFile(const std::string& path, const RecordInfo& record);
/// Nothing, with a line in the log, for what is not a record.
std::optional<RecordInfo> readRecordFile(const std::string& path);

/// A room's number for names of records, and after it a shorter form if the lobby has one: "1295_ZZ".
std::string toString36(int64_t number);
/// The minute, the program's revision and `what`.
std::string recordName(const std::string& what);
/// A finished match: developers keep it as a file, with a number where another one has that name, and the settings may name
/// a server that collects all. There `owner` has a folder of his own. Packs it only if somebody wants it. Gives the name
/// that it got, without ".rep", or nothing when it could not be written.
std::string keepRecord(const std::string& name, const std::function<Bytes()>& pack, const std::string& owner);

/// Notes the highlights of the match that was played, if the record has none yet.
void addMoments(RecordInfo& record, const GameMatch& match);
