// A goalkeeper's movements: see "Saves" in data/motions/states.json for their ids. Dives have a twin to the other side,
// with the next id.
#include "tools/tables/goalkeeping.h"

#include "config/table.h"
#include "config/tables/goalkeeper.h"

namespace {

constexpr int chest = 1500, low = 1502, leap = 1504, dive = 1506, block = 1508, punch = 1510, turnAway = 1512,
              waist = 1514, overHead = 1516, missLow = 1527, missHigh = 1531;

/// By from where the ball comes: ahead, seen from both sides, then his sides, then behind him. The first that fits is
/// played.
std::string saves() {
    std::vector<GkSaveActionDataConfigItem> rows;
    const auto add = [&](int kind, const IntList& ahead, const IntList& aside) {
        for (int from = 0; from < 5; ++from)
            rows.push_back({kind, from, from < 2 ? ahead : from < 4 ? aside : IntList{}});
    };
    add(1, {chest, waist, low, overHead, leap, dive, dive + 1}, {chest, waist, low, overHead, leap});
    add(2, {turnAway, turnAway + 1, punch, block, block + 1}, {punch, block, block + 1});
    add(3, {missHigh, missHigh + 1, missLow, missLow + 1}, {});
    return tableText(rows);
}

/// What he can hold: slower balls than these, and not those of the last moment.
std::string holds() {
    return tableText(std::vector<GKCatchSuccessValueConfigItem>{
        {leap, 20, 0.3_x}, {dive, 18, 0.4_x}, {dive + 1, 18, 0.4_x}});
}

/// After a dive he lies there, and gets up to where the ball is.
std::string getsUp() {
    std::vector<GkCatchBallFailConfigItem> rows;
    const auto add = [&](const char* animation, XNumber time) {
        rows.push_back({});
        rows.back().animName = animation;
        rows.back().breakTime = time;
        for (size_t i = 0; i < 6; ++i) rows.back().getupAnim[i] = i < 3 ? "GoalKeeper.GetUp_R" : "GoalKeeper.GetUp_L";
    };
    for (const char* lowDive : {"GoalKeeper.Dive_Miss_Low_R", "GoalKeeper.Dive_Miss_Low_L"}) add(lowDive, 0.85_x);
    for (const char* otherDive :
         {"GoalKeeper.Dive_Miss_High_R", "GoalKeeper.Dive_Miss_High_L", "GoalKeeper.Dive_Parry_R",
          "GoalKeeper.Dive_Parry_L", "GoalKeeper.Dive_Catch_R", "GoalKeeper.Dive_Catch_L"})
        add(otherDive, 1);
    return tableText(rows);
}

/// A penalty that he does not reach, by its part of the goal. His right is the shooter's left.
std::string missedPenalties() {
    return tableText(std::vector<GkSavePenalty2ConfigItem>{
        {1, {missHigh}}, {2, {missHigh}}, {3, {missLow}}, {4, {missHigh + 1}}, {5, {missHigh + 1}}, {6, {missLow + 1}},
        {7, {missHigh}}});
}

/// While a free kick is prepared: he waves his wall to its place, and gets ready.
std::string gestures() {
    return tableText(std::vector<WaitingForFreeKickGKActionDataConfigItem>{{1, "GK_Wave_R"}, {2, "GK_Wave_L"}, {3, "GK_Hop"}});
}

constexpr ComputedTable tables[] = {
    {"match/GkSaveActionData", saves},
    {"match/GKCatchSuccessValue", holds},
    {"match/GkCatchBallFail", getsUp},
    {"match/GkSavePenalty2", missedPenalties},
    {"match/WaitingForFreeKickGKActionData", gestures},
};

}  // namespace

std::span<const ComputedTable> goalkeepingTables() { return tables; }
