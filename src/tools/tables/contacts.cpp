// The movements are in data/motions/states.json: see there for their names, and for the ids of steps and touches.
#include "tools/tables/contacts.h"

#include "config/table.h"
#include "config/tables/contact.h"
#include "football/moves.h"
#include "football/player_state.h"

namespace {

/// The harder it was, the longer he is out of play.
std::string collisions() {
    // The fields stand in the order in which the loop below unpacks them: side, small, mid, big.
    // Force from the left plays the _R movements, and force from the right the _L ones.
    constexpr struct { ForceFrom from; const char *small, *mid, *big; } sides[] = {
        {ForceFrom::Front, "Jolt", "Knocked_Back", "Fall_Backward"},
        {ForceFrom::Back, "Jolt", "Stumble", "Fall_Forward"},
        {ForceFrom::Left, "Jolt_R", "Shoved_R", "Fall_R"},
        {ForceFrom::Right, "Jolt_L", "Shoved_L", "Fall_L"}};
    std::vector<CollisionDataConfigItem> rows;
    // The region is only part of the key and changes no movement: 3 regions, 4 sides and 3 sizes
    // make 36 rows, but each side has the same three names for every region.
    for (const BodyRegion region : {BodyRegion::HighBody, BodyRegion::MidBody, BodyRegion::LowBody})
        for (const auto& [from, small, mid, big] : sides) {
            rows.push_back({int(region), int(ForceSize::Small), int(from), small});
            rows.push_back({int(region), int(ForceSize::Mid), int(from), mid});
            rows.push_back({int(region), int(ForceSize::Big), int(from), big});
        }
    return tableText(rows);
}

/// Behind the back of one who comes from the side; if that does not fit, before him.
std::string steps() {
    const IntList right{5000, 5002, 5004}, left{5001, 5003, 5005};
    std::vector<AvoidActionDataConfigItem> rows;
    // Only fromRight decides the list. The other three values fill out the key, so that each of
    // the 16 combinations has its row.
    for (const int why : {0, 1})
        for (const int energy : {1, 2})
            for (const int foot : {1, 2})
                for (const int fromRight : {1, 2}) {
                    // A copy, because the ids of the other side are appended to it. With fromRight
                    // 1 it becomes 5000, 5002, 5004, 5001, 5003, 5005.
                    IntList all = fromRight == 1 ? right : left;
                    const IntList& others = fromRight == 1 ? left : right;
                    all.insert(all.end(), others.begin(), others.end());
                    rows.push_back({why, energy, foot, fromRight, std::move(all)});
                }
    return tableText(rows);
}

std::string pushes() {
    // The rows exist from the start and are filled by index, so another kind of push needs a
    // larger count here too.
    std::vector<BufferAndPushActionDataConfigItem> rows(3);
    rows[0].id = int(AvoidPushType::Success);
    rows[0].name = {"Push_Win"};
    rows[1].id = int(AvoidPushType::Failure);
    rows[1].name = {"Push_Lose"};
    rows[2].id = int(AvoidPushType::Buffer);
    rows[2].name = {"Push_Buffer"};
    return tableText(rows);
}

// The foot alone picks the movement; the 4 speeds and 2 angles repeat it, which makes 16 rows.
std::string jumps() {
    std::vector<AvoidJumpActionDataConfigItem> rows;
    for (const int foot : {1, 2})
        for (const auto speed : {FreeMoveSpeedType::Slow, FreeMoveSpeedType::Mid, FreeMoveSpeedType::Normal, FreeMoveSpeedType::High})
            for (const int angle : {0, 1}) {
                // This reference holds only until the next emplace_back, which may move the rows,
                // so each pass takes a new one.
                AvoidJumpActionDataConfigItem& row = rows.emplace_back();
                row.name = foot == 1 ? "Jump_L" : "Jump_R";
                row.foot = foot;
                row.avoidjump_Speed = int(speed);
                row.avoidjump_Cross_Angle = angle;
            }
    return tableText(rows);
}

std::string hops() {
    constexpr int ahead = 2;                           // he runs straight on; else he hops where he is
    std::vector<AvoidBallDataConfigItem> rows;
    // Ten rows: run 2 gets 5102 and the other four 5100, whichever foot it is.
    for (int run = 1; run <= 5; ++run)
        for (const int foot : {1, 2}) rows.push_back({run, foot, {run == ahead ? 5102 : 5100}});
    return tableText(rows);
}

constexpr ComputedTable tables[] = {
    {"match/CollisionData", collisions},
    {"match/AvoidActionData", steps},
    {"match/BufferAndPushActionData", pushes},
    {"match/AvoidJumpActionData", jumps},
    {"match/AvoidBallData", hops},
};

}  // namespace

// The span refers to the array above, which lasts as long as the program, so callers may keep it.
// A new table needs only its entry there.
std::span<const ComputedTable> contactTables() { return tables; }
