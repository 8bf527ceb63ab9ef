// Few movements serve many situations, so that most rows only repeat which touch that is: see data/motions/states.json
// for their ids. Each has a twin with the other foot, with the next id.
#include "tools/tables/first_touches.h"

#include <algorithm>

#include "config/table.h"
#include "config/tables/animation.h"
#include "config/tables/stop_ball.h"
#include "football/goal_types.h"
#include "tools/tables/dribbles.h"

namespace {

const std::vector<int> ahead{2100, 2101, 2102, 2103}, toRight{2105, 2106}, toLeft{2104, 2107},
    stopsDead{2108, 2109}, inTheAir{2110, 2111, 2112, 2113, 2114}, inStride{2116, 2117, 2118, 2119},
    cutsLeft{2120, 2122}, cutsRight{2121, 2123}, turnsRight{2124, 2126}, turnsLeft{2125, 2127};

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
/// Who runs on takes the ball in his stride, and never stops it dead. Who is to go elsewhere turns with it. A first choice of one row is
/// one wherever it serves: so those that only lay the ball ahead are none in any.
std::string stopsInRun() {
    std::vector<StopBallActionDataConfigItem> rows;
    forEachStop([&](int in, int out, IntList first, IntList second) {
        const bool isAhead = out <= 3 || (out >= 22 && out <= 24);
        if (isAhead) return void(rows.push_back({in, out, inStride, first}));
        if (out > 24) return void(rows.push_back({in, out, {}, joined({first, second})}));
        IntList turning;
        const auto serves = [&](int from, int to, const IntList& touches) {
            if (from <= out && out <= to) turning = joined({turning, touches});
        };
        serves(4, 9, cutsRight);
        serves(8, 14, turnsRight);
        serves(11, 17, turnsLeft);
        serves(16, 21, cutsLeft);
        rows.push_back({in, out, joined({turning, inTheAir}), joined({first, second})});
    });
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

/// Slow enough for him to be there first: his movement lasts while the ball rolls. One that he has to reach for runs farther.
/// With his better foot he lays it before himself; off the other one a fast ball hops.
std::string stopSpeeds() {
    std::vector<StopBallSpeedDataConfigItem> rows;
    IntList allSectors;
    for (int sector = 1; sector <= 24; ++sector) allSectors.push_back(sector);
    const IntList turning = joined({cutsRight, cutsLeft, turnsRight, turnsLeft});
    for (const int id : joined({ahead, toRight, toLeft, stopsDead, inTheAir, inStride, turning}))
        for (const int favoured : {1, 2})
            for (const IntList& sectors : {allSectors, IntList{25}})
                for (int corner = 0; corner < 8; ++corner) {
                    StopBallSpeedDataConfigItem& row = rows.emplace_back();
                    const bool isFarther = corner & 1, isGoodFoot = favoured == (id % 2 ? 1 : 2);
                    const bool isInStride = std::ranges::count(inStride, id);
                    const XNumber share = (id == stopsDead[0] || id == stopsDead[1] ? XNumber::half : XNumber::one) *
                                          (isFarther ? 1.2_x : XNumber::one);
                    row.id = id;
                    row.section = sectors;
                    row.DataFor_preferred_foot = favoured;
                    row.preferred_foot = isGoodFoot && !std::ranges::count(turning, id);
                    row.verticalSpeedType = !isGoodFoot && std::ranges::count(ahead, id);
                    row.speed1 = row.speed2 = 2.4_x * share;
                    row.speed3 = row.speed4 = 1.8_x * share;
                    row.speed7 = 0.9_x * share;
                    row.speed8 = row.speed9 = 3 * share;
                    row.speed10 = row.speed11 = isInStride ? 9 : 3.6_x * share;
                    row.speed12 = row.speed13 = 4.2_x * share;
                    row.speed14 = row.speed15 = 2.4_x * share;
                    row.speedForNoInputMin = row.speedForNoInputMax = 1.2_x * share;
                    // A sprinter is off sooner. Others first take the ball on the way on which they have laid it.
                    row.FixSpeedto_SpdU = true;
                    row.FixSpeedtoValue_SpdU = isInStride ? 7 : 3.5_x;
                    row.FirstChoiceTime_max = 0.3_x;
                    row.FirstChoiceActionList = straightOn;
                }
    return tableText(rows);
}

/// Once the ball is away he goes on at once, and need not see his movement through. A dribbler whose stick turns may also
/// give up a touch that has not met the ball yet, for another one. But he does not break off a dribble touch only to run
/// after the ball: the touch is a part of that run, and faster.
std::string whatMayFollow() {
    const IntList all{1, 5, 6, 7, 8, 11, 13, 14, 15}, notDribbling{1, 5, 6, 7, 8, 13, 14, 15};     // kinds of touches
    std::vector<InterrupGoalListConfigItem> rows;
    using enum XGoalTypeEnum;
    for (const XGoalTypeEnum next : {FreeMoveMulti, FreeMoveTransMoves, AfterBall, AfterBallStop, DribbleKick, StopBall,
                                     StopBallHighSpeed, PassKick, PassThrough, PassHighKick, ShootKick, ClearanceKick}) {
        const bool runsAfterBall = next == AfterBall || next == AfterBallStop;
        rows.push_back({int(next), next == DribbleKick ? IntList{11} : IntList{}, runsAfterBall ? notDribbling : all});
    }
    return tableText(rows);
}

constexpr ComputedTable tables[] = {
    {"match/StopBallActionData", stops},
    {"match/StopBallActionCloseLineData", stops},
    {"match/StopBallHighSpeedActionData", stopsInRun},
    {"match/StopBallThroughActionData", stops},
    {"match/StopBallProtectedActionData", shieldedStops},
    {"match/StopBallSpeedData", stopSpeeds},
    {"match/InterrupGoalList", whatMayFollow},
};

}  // namespace

std::span<const ComputedTable> firstTouchTables() { return tables; }
