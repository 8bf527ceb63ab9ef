// Few movements serve many situations, so that most rows only repeat which touch that is: see data/motions/states.json
// for their ids. Each has a twin with the other foot, with the next id.
#include "tools/tables/ball_play.h"

#include "config/table.h"
#include "config/tables/dribble.h"
#include "config/tables/pass.h"
#include "config/tables/shot.h"
#include "config/tables/stop_ball.h"

namespace {

constexpr int twin = 1;                                // of a touch with the right foot

// ---- Dribbling ----

/// Of the right foot: degrees from his facing, clockwise, and how fast the ball leaves in m/s.
struct DribbleTouch {
    int id, from, to;
    XNumber low, normal, speedUp;
    bool forSprinters = false;
    int away = 0;                                      ///< by which the ball leaves from there
    struct Feint { XNumber time; int direction; XNumber speed; } feint{};   ///< what opponents take the ball to do
    bool withLeftFoot = false;
};
const DribbleTouch stand{3010, -180, 180, 2, 2.5_x, 3.5_x}, walk{3000, -60, 60, 3, 3.75_x, 5},
    run{3002, -45, 45, 4, 6, 7.5_x}, sprint{3004, -20, 20, 6, 7.5_x, 9.5_x, true}, cut{3006, -120, -60, 3, 4, 5},
    turn{3008, 120, 180, 2.5_x, 3, 4};

std::string dribble(const std::vector<DribbleTouch>& touches, XNumber slower = 1) {
    std::vector<DribbleKickAreaDataConfigItem> rows;
    for (const int favoured : {2, 1})
        for (const DribbleTouch& touch : touches)
            for (const int foot : {2, 1}) {
                const bool isRight = foot == 2;
                DribbleKickAreaDataConfigItem& row = rows.emplace_back();
                row.id = isRight ? touch.id : touch.id + twin;
                row.HighSpped = touch.forSprinters;
                row.foot = touch.withLeftFoot ? 3 - foot : foot;
                row.DataFor_preferred_foot = favoured;
                row.dribbleDirection_min = isRight ? touch.from : -touch.to;
                row.dribbleDirection_max = isRight ? touch.to : -touch.from;
                const int away = isRight ? touch.away : -touch.away;
                row.FeintBallTime = touch.feint.time;
                row.FeintBallDir = isRight ? touch.feint.direction : -touch.feint.direction;
                row.FeintBallSpeed = touch.feint.speed;
                for (int DribbleKickAreaDataConfigItem::*const out :
                     {&DribbleKickAreaDataConfigItem::outDirection_min00,
                      &DribbleKickAreaDataConfigItem::outDirection_min01,
                      &DribbleKickAreaDataConfigItem::outDirection_min10,
                      &DribbleKickAreaDataConfigItem::outDirection_min11})
                    row.*out = row.dribbleDirection_min + away;
                for (int DribbleKickAreaDataConfigItem::*const out :
                     {&DribbleKickAreaDataConfigItem::outDirection_max00,
                      &DribbleKickAreaDataConfigItem::outDirection_max01,
                      &DribbleKickAreaDataConfigItem::outDirection_max10,
                      &DribbleKickAreaDataConfigItem::outDirection_max11})
                    row.*out = row.dribbleDirection_max + away;
                const auto fill = [](XNumber speed, auto&... corners) { ((corners = speed), ...); };
                fill(touch.low * slower, row.LowSpeedmin_Dirctionmin_00, row.LowSpeedmin_Dirctionmin_01,
                     row.LowSpeedmin_Dirctionmin_10, row.LowSpeedmin_Dirctionmin_11, row.LowSpeedmin_Dirctionmax_00,
                     row.LowSpeedmin_Dirctionmax_01, row.LowSpeedmin_Dirctionmax_10, row.LowSpeedmin_Dirctionmax_11);
                fill(touch.normal * slower, row.DribbleSpeedmin_Dirctionmin_00, row.DribbleSpeedmin_Dirctionmin_01,
                     row.DribbleSpeedmin_Dirctionmin_10, row.DribbleSpeedmin_Dirctionmin_11,
                     row.DribbleSpeedmin_Dirctionmax_00, row.DribbleSpeedmin_Dirctionmax_01,
                     row.DribbleSpeedmin_Dirctionmax_10, row.DribbleSpeedmin_Dirctionmax_11);
                fill(touch.speedUp * slower, row.SpdUDribbleSpeedmin_Dirctionmin_00,
                     row.SpdUDribbleSpeedmin_Dirctionmin_01, row.SpdUDribbleSpeedmin_Dirctionmin_10,
                     row.SpdUDribbleSpeedmin_Dirctionmin_11, row.SpdUDribbleSpeedmin_Dirctionmax_00,
                     row.SpdUDribbleSpeedmin_Dirctionmax_01, row.SpdUDribbleSpeedmin_Dirctionmax_10,
                     row.SpdUDribbleSpeedmin_Dirctionmax_11);
                row.DribbleAcceleration_low = 1;
                row.DribbleAcceleration_Normal = 11;
                row.DribbleAcceleration_SpdU = 21;
                row.FirstChoiceTime_min = row.FirstChoiceTime_max = 0;
            }
    return tableText(rows);
}
std::string anyDribble() { return dribble({stand, walk, run, sprint, cut, turn}); }
std::string closeDribble() { return dribble({stand, walk, run, cut, turn}, 0.8_x); }
/// Each has touches for four speeds.
std::string tricks() {
    const DribbleTouch stepOver{3020, -30, 30, 3, 4.5_x, 6.5_x, false, -45, {0.7_x, 35, 4}, true},
        roulette{3028, -30, 30, 2.75_x, 3, 3.5_x, false, 0, {0.6_x, 30, 3}},
        turnBack{3036, -30, 30, 2.5_x, 3, 4, false, -165, {0.5_x, 0, 9}},
        fakeShot{3044, -30, 30, 3, 4.5_x, 6.5_x, false, 60, {0.5_x, 0, 12}};
    std::vector<DribbleTouch> touches;
    for (DribbleTouch trick : {stepOver, roulette, turnBack, fakeShot})
        for (int speed = 0; speed < 4; ++speed, trick.id += 2) touches.push_back(trick);
    return dribble(touches);
}
std::string lastTouch() { return dribble({stand, walk, run, cut, turn}, 0.5_x); }

/// Slow touches lose their speed soon.
std::string rolling() {
    return tableText(std::vector<DribbleAccelerationDataConfigItem>{{1, -5, -4, -2.5_x, -1.2_x, 8, 5, 2.5_x},
                                                                    {11, -5, -3.5_x, -2, -1, 8, 5, 2.5_x},
                                                                    {21, -4, -3, -1.5_x, -1, 9, 6, 3}});
}

// ---- Taking the ball ----

const std::vector<int> ahead{2000, 2001, 2002, 2003}, toRight{2005, 2006}, toLeft{2004, 2007},
    stopsDead{2008, 2009}, inTheAir{2010, 2011, 2012, 2013, 2014};

IntList joined(std::initializer_list<std::vector<int>> lists) {
    IntList all;
    for (const auto& list : lists) all.insert(all.end(), list.begin(), list.end());
    return all;
}

/// Where he wants to go decides; whatever else reaches the ball is a second choice.
template <class Add> void forEachStop(Add add) {
    for (int in = 1; in <= 4; ++in)
        for (int out = 1; out <= 25; ++out) {
            const bool isRight = out > 3 && out <= 12, isLeft = out > 12 && out < 22;
            if (isRight) add(in, out, joined({toRight, inTheAir}), joined({ahead, stopsDead}));
            else if (isLeft) add(in, out, joined({toLeft, inTheAir}), joined({ahead, stopsDead}));
            else add(in, out, joined({ahead, inTheAir}), joined({stopsDead}));
        }
}
std::string stops() {
    std::vector<StopBallActionDataConfigItem> rows;
    forEachStop([&](int in, int out, IntList first, IntList second) { rows.push_back({in, out, first, second}); });
    return tableText(rows);
}
std::string shieldedStops() {
    std::vector<StopBallProtectedActionDataConfigItem> rows;
    for (int opponent = 1; opponent <= 4; ++opponent)
        forEachStop([&](int in, int out, IntList first, IntList second) {
            rows.push_back({in, out, opponent, {}, std::move(first), std::move(second)});
        });
    return tableText(rows);
}

/// The same in all corners of a touch's box.
std::string stopSpeeds() {
    std::vector<StopBallSpeedDataConfigItem> rows;
    IntList allSectors;
    for (int sector = 1; sector <= 24; ++sector) allSectors.push_back(sector);
    for (const int id : joined({ahead, toRight, toLeft, stopsDead, inTheAir}))
        for (const int favoured : {1, 2})
            for (const IntList& sectors : {allSectors, IntList{25}})
                for (int corner = 0; corner < 8; ++corner) {
                    StopBallSpeedDataConfigItem& row = rows.emplace_back();
                    const XNumber share = id == stopsDead[0] || id == stopsDead[1] ? XNumber::half : XNumber::one;
                    row.id = id;
                    row.section = sectors;
                    row.DataFor_preferred_foot = favoured;
                    row.speed1 = row.speed2 = 4 * share;
                    row.speed3 = row.speed4 = 3 * share;
                    row.speed7 = 1.5_x * share;
                    row.speed8 = row.speed9 = 5 * share;
                    row.speed10 = row.speed11 = 6 * share;
                    row.speed12 = row.speed13 = 7 * share;
                    row.speed14 = row.speed15 = 4 * share;
                    row.speedForNoInputMin = row.speedForNoInputMax = 2 * share;
                }
    return tableText(rows);
}

// ---- Kicks, by eighths of a turn from his facing, clockwise ----

/// Kicks ahead reach a little aside, and kicks to the side a little ahead.
IntList forEighth(int eighth, const IntList& ahead, const IntList& right, const IntList& back, const IntList& left) {
    switch (eighth) {
        case 1: case 8: return ahead;
        case 2: return joined({right, ahead});
        case 3: return right;
        case 4: case 5: return back;
        case 6: return left;
        default: return joined({left, ahead});
    }
}
const IntList passAhead{1000, 1001, 1002, 1003, 1004, 1005}, passRight{1007, 1008}, passLeft{1006, 1009},
    passBack{1010, 1011}, passLong{1100, 1101, 1102, 1103, 1104, 1105},
    shots{1200, 1201, 1202, 1203, 1204, 1205, 1208, 1209}, placed{1206, 1207}, overhead{1210, 1211},
    headers{1300, 1302, 1304};

std::string passes() {
    std::vector<PassActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = forEighth(eighth, passAhead, passRight, passBack, passLeft);
        rows.push_back({eighth, touches, touches, touches, {}, touches});
    }
    return tableText(rows);
}
std::string longPasses() {
    std::vector<PassHighActionDataConfigItem> rows;
    for (const int eighth : {1, 2, 7, 8}) rows.push_back({eighth, passLong, passLong});
    for (const int eighth : {3, 4, 5, 6}) rows.push_back({eighth, {}, {}});
    return tableText(rows);
}
std::string headedPasses() {
    std::vector<PassHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth)
        rows.push_back({eighth, eighth <= 2 || eighth >= 7 ? headers : IntList{}});
    return tableText(rows);
}
/// The jump of a header, upright and the higher the better he jumps. To the side and back he turns meanwhile.
std::string feignedHeaders() {
    std::vector<FakeHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) rows.push_back({eighth, {1300, 1302}, {XNumber::half, 1, XNumber::half}});
    return tableText(rows);
}
std::string longHeaders() {
    std::vector<PassHeadHighActionDataConfigItem> rows;
    for (const int force : {0, 1})
        for (int eighth = 1; eighth <= 8; ++eighth)
            rows.push_back({eighth, force, eighth <= 2 || eighth >= 7 ? headers : IntList{}});
    return tableText(rows);
}
std::string clearances() {
    std::vector<ClearanceActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = eighth <= 2 || eighth >= 7 ? joined({passLong, shots}) : IntList{};
        rows.push_back({eighth, touches, touches, eighth == 4 || eighth == 5 ? overhead : IntList{}});
    }
    return tableText(rows);
}
std::string headedClearances() {
    std::vector<ClearanceHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth)
        rows.push_back({eighth, eighth <= 2 || eighth >= 7 ? headers : IntList{}});
    return tableText(rows);
}
std::string shootings() {
    std::vector<ShootActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const bool isAhead = eighth <= 2 || eighth >= 7;
        // To the side and backwards he hooks it like a pass. Without that he would stand at the ball and find no touch.
        const IntList touches = forEighth(eighth, shots, passRight, passBack, passLeft);
        const IntList push = isAhead ? placed : IntList{};
        const IntList acrobatics = eighth == 4 || eighth == 5 ? overhead : IntList{};
        rows.push_back({eighth, touches, push, push, touches, {}, touches, acrobatics});
    }
    return tableText(rows);
}
std::string headedShots() {
    std::vector<ShootHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = eighth <= 2 || eighth >= 7 ? headers : IntList{};
        rows.push_back({eighth, touches, touches, touches, {}});
    }
    return tableText(rows);
}

constexpr ComputedTable tables[] = {
    {"match/DribbleKickAreaData", anyDribble},
    {"match/DribbleProtectKickAreaData", closeDribble},
    {"match/DribbleStopAreaData", lastTouch},
    {"match/DribbleCloseDefencerKickAreaData", closeDribble},
    {"match/DribbleCloselineKickAreaData", closeDribble},
    {"match/DribbleSkillKickAreaData", tricks},
    {"match/DribbleKickNoCtrlAreaData", anyDribble},
    {"match/DribbleshoveKickAreaData", closeDribble},
    {"match/DribbleTrainKickAreaData", closeDribble},
    {"match/DribbleCtrlSpdKickAreaData", closeDribble},
    {"match/DribbleToAttackKickAreaData", lastTouch},
    {"match/DribbleToAttackHoldKickAreaData", closeDribble},
    {"match/DribbleAccelerationData", rolling},
    {"match/StopBallActionData", stops},
    {"match/StopBallActionCloseLineData", stops},
    {"match/StopBallHighSpeedActionData", stops},
    {"match/StopBallThroughActionData", stops},
    {"match/StopBallProtectedActionData", shieldedStops},
    {"match/StopBallSpeedData", stopSpeeds},
    {"match/PassActionData", passes},
    {"match/PassHighActionData", longPasses},
    {"match/PassCenterActionData", longPasses},
    {"match/PassHeadActionData", headedPasses},
    {"match/FakeHeadActionData", feignedHeaders},
    {"match/PassHeadHighActionData", longHeaders},
    {"match/PassHeadCenterActionData", longHeaders},
    {"match/ClearanceActionData", clearances},
    {"match/ClearanceHeadActionData", headedClearances},
    {"match/ShootActionData", shootings},
    {"match/ShootHeadActionData", headedShots},
};

}  // namespace

std::span<const ComputedTable> ballPlayTables() { return tables; }
