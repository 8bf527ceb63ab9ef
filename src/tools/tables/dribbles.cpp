// Few movements serve many situations, so that most rows only repeat which touch that is: see data/motions/states.json
// for their ids. Each has a twin with the other foot, with the next id.
#include "tools/tables/dribbles.h"

#include <algorithm>

#include "config/table.h"
#include "config/tables/dribble.h"

const std::vector<int> straightOn{3000, 3001, 3002, 3003, 3004, 3005, 3010, 3011, 3012, 3013, 3054, 3055};

namespace {

constexpr int twin = 1;                                // of a touch with the right foot

/// Of the right foot: degrees from his facing, clockwise, and how fast the ball leaves in m/s.
struct DribbleTouch {
    int id, from, to;
    XNumber low, normal, speedUp;
    XNumber sprintsOn = 0;                             ///< so fast a sprinter leaves the touch; 0: as its movement ends
    bool forSprinters = false;
    int away = 0;                                      ///< by which the ball leaves from there
    struct Feint { XNumber time; int direction; XNumber speed; } feint{};   ///< what opponents take the ball to do
    bool withLeftFoot = false;
};
const DribbleTouch stand{3010, -180, 180, 2, 2.5_x, 3.5_x}, walk{3000, -60, 60, 3, 3.75_x, 5},
    jog{3002, -60, 60, 4, 6, 7.5_x}, run{3054, -45, 45, 4, 6.5_x, 8}, sprint{3004, -20, 20, 6, 7.5_x, 9.5_x, 0, true},
    bendRight{3012, 20, 60, 4.5_x, 6, 7.5_x, 0, true}, bendLeft{3012, -60, -20, 4.5_x, 6, 7.5_x, 0, true};
/// Out of a walk, a jog, a run and a sprint.
const std::vector<DribbleTouch> cuts{{3014, -120, -60, 2.5_x, 3, 4, 3}, {3006, -120, -60, 3, 4, 5, 4.5_x},
                                     {3056, -120, -60, 3, 4, 5, 4.5_x}, {3016, -120, -60, 3, 4, 5, 4.75_x}},
    turns{{3018, 120, 180, 2, 2.5_x, 3.5_x, 3}, {3008, 120, 180, 2.5_x, 3, 4, 3.75_x},
          {3058, 120, 180, 2.5_x, 3, 4, 3.75_x}, {3052, 120, 180, 2.5_x, 3, 4, 3.75_x}};

std::vector<DribbleTouch> andTurns(std::vector<DribbleTouch> touches) {
    for (const auto& list : {cuts, turns}) touches.insert(touches.end(), list.begin(), list.end());
    return touches;
}

/// After these his feet fit the steps that follow, and he can plan them up to the next touch.
const std::vector<int> steady{walk.id, jog.id, run.id, sprint.id};

std::string dribble(const std::vector<DribbleTouch>& touches, XNumber slower = 1, bool isPlanned = false) {
    std::vector<DribbleKickAreaDataConfigItem> rows;
    for (const int favoured : {2, 1})
        for (const DribbleTouch& touch : touches)
            for (const int foot : {2, 1}) {
                const bool isRight = foot == 2;
                DribbleKickAreaDataConfigItem& row = rows.emplace_back();
                row.id = isRight ? touch.id : touch.id + twin;
                row.HighSpped = touch.forSprinters;
                row.stable = isPlanned && std::ranges::count(steady, touch.id);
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
                row.FixSpeedto_SpdU = touch.sprintsOn > 0;
                row.FixSpeedtoValue_SpdU = touch.sprintsOn;
                if (touch.from > 0 || touch.to < 0) {
                    row.FirstChoice = straightOn;
                    row.FirstChoiceTime_max = 0.4_x;
                }
                if (touch.to < 180) continue;
                // With an opponent beside the ball he turns back on the other side, and asks for such a turn.
                DribbleKickAreaDataConfigItem awayFromHim = row;
                for (const int side : {1, 2}) {
                    awayFromHim.TurnType = side;
                    rows.push_back(awayFromHim);
                }
            }
    return tableText(rows);
}
const std::vector<DribbleTouch> all = andTurns({stand, walk, jog, run, sprint, bendRight, bendLeft});
std::string plannedDribble() { return dribble(all, 1, true); }
std::string anyDribble() { return dribble(all); }
/// Out of a longer stride than usual, or out of a step over the ball.
std::string ahead() { return dribble({walk, jog, run}, 1, true); }
std::string closeDribble() { return dribble(andTurns({stand, walk, jog, run}), 0.8_x); }
/// Each has touches for four speeds.
std::string tricks() {
    const DribbleTouch stepOver{3020, -30, 30, 3, 4.5_x, 6.5_x, 0, false, -45, {0.7_x, 35, 4}, true},
        roulette{3028, -30, 30, 2.75_x, 3, 3.5_x, 0, false, 0, {0.6_x, 30, 3}},
        turnBack{3036, -30, 30, 2.5_x, 3, 4, 0, false, -165, {0.5_x, 0, 9}},
        fakeShot{3044, -30, 30, 3, 4.5_x, 6.5_x, 0, false, 60, {0.5_x, 0, 12}};
    std::vector<DribbleTouch> touches;
    for (DribbleTouch trick : {stepOver, roulette, turnBack, fakeShot})
        for (int speed = 0; speed < 4; ++speed, trick.id += 2) touches.push_back(trick);
    return dribble(touches);
}
std::string lastTouch() { return dribble(andTurns({stand, walk, jog, run}), 0.5_x); }

/// Slow touches lose their speed soon.
std::string rolling() {
    return tableText(std::vector<DribbleAccelerationDataConfigItem>{{1, -5, -4, -2.5_x, -1.2_x, 8, 5, 2.5_x},
                                                                    {11, -5, -3.5_x, -2, -1, 8, 5, 2.5_x},
                                                                    {21, -4, -3, -1.5_x, -1, 9, 6, 3}});
}

constexpr ComputedTable tables[] = {
    {"match/DribbleKickAreaData", plannedDribble},
    {"match/DribbleKickLowFreqAreaData", ahead},
    {"match/DribbleKickAfterFakeAreaData", ahead},
    {"match/DribbleProtectKickAreaData", closeDribble},
    {"match/DribbleStopAreaData", closeDribble},
    {"match/DribbleSpikeKickAreaData", lastTouch},
    {"match/DribbleSpikeNoCtrlKickAreaData", lastTouch},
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
};

}  // namespace

std::span<const ComputedTable> dribbleTables() { return tables; }
