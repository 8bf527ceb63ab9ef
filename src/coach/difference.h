#pragma once
// Lets coach matches be compared and hashed: see `match/checks/difference.h`.
#include "match/checks/difference.h"

struct CGameMatch;

void everyGroup(const CGameMatch& match, const VisitGroup& visit);
inline void everyGroupOfFrame(const CGameMatch& match, const VisitGroup& visit) { everyGroup(match, visit); }
std::string firstDifference(const CGameMatch& a, const CGameMatch& b);
