#pragma once
// The sample data's formations, drawn by a program because nobody has drawn any: from the number of men in each line it
// lays out all grids, restarts and throw-ins. `make_formations` writes them to data/otherdata/formation/; what somebody
// draws later replaces them there, file by file.
#include <array>
#include <string>

#include "match/pitch/ground_data.h"

struct FormationShape {
    int id;
    const char* name;
    std::array<int, 3> lines;                          ///< how many men at the back, in midfield, in front
};

GroundDataConfig::FormationData drawFormation(const FormationShape&, const GroundData& pitch);
/// As a file that people can read and change: numbers in metres, a snapshot on each line.
std::string formationFile(const GroundDataConfig::FormationData&);
