#pragma once
// Are the game's data sound? Most silent faults of a football game are faults of its data: an animation that no table
// has, a distance in the wrong column. The packer refuses unsound data, and tests find them before that.
//
// What must hold between tables stands in `tables/rules.cpp`, a line each.
#include <string>
#include <vector>

struct DataReport {
    struct Read { std::string name; size_t size; };
    std::vector<Read> tables;                          ///< and how many rows they have
    std::vector<Read> settings;                        ///< and how long their files are; 0: all defaults
    std::vector<std::string> faults;                   ///< "data/config/match/Buffer.csv:7: column time: ..."
};

/// Reads all tables and settings as people write them, more strictly than the game does.
DataReport checkData();

/// Asks the same of the tables of matches as the game finds them in its package, where a patch or a bad disk may have
/// damaged them. Texts that people edit count as sound: the packer looks after them.
std::vector<std::string> checkPackedTables();

/// The same, and compares them with what the package holds.
DataReport checkDataAndPackage(const std::string& package);
