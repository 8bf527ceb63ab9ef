// Where a team's men can be free for a pass, anew in each frame.
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "math/geometry2d.h"
#include "modules/formations.h"

using GroundDataConfig::RegionData;
using enum SupplyPointName;

namespace {

using Place = std::optional<XVector2>;

// Lives for one call: the members are worked out from ball and team when it is built, the place
// methods then write to the team's lasting `points`, and `letGo` frees the men. Nothing here
// follows a ball that moves in between.
struct SupportPoints {
    explicit SupportPoints(MatchTeam& of) : team(of) {}
    void update();

  private:
    // Members are initialised in the order in which they stand, and later ones use earlier ones:
    // `opponents` needs `team`, `ball` needs `match`, `goal` needs `opponents`, `behindFront`
    // needs `base` and `ahead`. Keep that order.
    MatchTeam &team, &opponents = *team.oppTeam;
    const GameMatch& match = *team.match;
    const Football& ball = *match.ball;
    RuntimeSupply& points = *team.runtimeSupply;
    const XVector2 base = ball.GetBasePositionWithoutDelayTime(), ahead = team.GetForwardDir();
    const XVector2 left = team.isLeft() ? XVector2(0, 1) : XVector2(0, -1);
    const XNumber goal = opponents.OwnDoor->getCenter().x;
    /// How far the ball is behind the front line.
    const XNumber behindFront = (team.GetFrontLine(true) - base.x) * ahead.x;
    const FormationAddedLogicConfigItem* const formation =
        FormationModule::Instance().GetFormationKickerById(team.formationID);

    // A reference into the lasting table: assigning an empty `Place` withdraws last frame's place.
    // The overload with `more` counts on from `first`, so it depends on the order of the names in
    // `SupplyPointName`.
    Place& at(SupplyPointName name) { return points.GetSupplyPointByName(name).pos; }
    Place& at(SupplyPointName first, int more) { return at(SupplyPointName(int(first) + more)); }
    bool isRight(XVector2 place) const { return Math2D::Angle_Dir2Dir(ahead, place - base) > 0; }

    struct Crossing { Place left, right, single; };
    Crossing cross(XNumber lineX, XNumber radius) const;
    void placeSafe();
    void placeClose();
    void placeBehind();
    void placeFrontal();
    void placeInFormation();
    void placeTrunk();
    void letGo();
};

/// Where a circle around the ball meets a line across the pitch. Two places that are near each other count as one: that
/// nearer to the touch line.
SupportPoints::Crossing SupportPoints::cross(XNumber lineX, XNumber radius) const {
    const XNumber half = match.groundData->height / 2;
    const auto met = Math2DStruct::Circle{base, radius}.PointWithLineSegment({lineX, half}, {lineX, -half});
    if (met.count == 0) return {};
    if (met.count == 1) return {.single = met.point1};
    XVector2 first = met.point1, second = met.point2;  // left, right
    // Both meetings have the same x and lie equally far to either side of the ball, so testing one
    // of them is enough.
    if (isRight(first)) std::swap(first, second);
    // With radius 12 there are two places while the line is up to about 11.3 m from the ball, then
    // one up to 12 m, and none beyond.
    if (XVector2::Distance(first, second) >= 8) return {first, second, {}};
    return {.single = XIntMath::Abs(first.y) > XIntMath::Abs(second.y) ? first : second};
}

/// All around the ball, but not straight ahead.
void SupportPoints::placeSafe() {
    // Seven places, 7 m from the ball, at 45 to 315 degrees from the attacking direction.
    for (int i = 0; i < 7; ++i) at(SupplySafePoint1, i) = base + team.GetAttackDir().rotate(45 * (i + 1)) * 7;
}

/// On the team's own lines.
void SupportPoints::placeClose() {
    // The order matters: line n fills the three names that start at 3 * n, and the two in the
    // middle take the radius `inMidfield`.
    const XNumber lines[] = {team.GetFrontLine(), team.GetMiddleLine(), team.GetMiddleBackLine(), team.GetBackLine()};
    const XNumber toOwnGoal = XIntMath::Abs(team.OwnDoor->getCenter().x - base.x);
    // 12 m up to some 18 m from the own goal, 9.5 m from about 45 m on, and in between it shrinks
    // evenly: about 10.9 m at 30 m.
    const XNumber inMidfield = XIntMath::Max(XIntMath::Min(-0.093_x * toOwnGoal + 13.674_x, 12), 9.5_x);
    for (int line = 0; line < 4; ++line) {
        const Crossing places = cross(lines[line], line == 1 || line == 2 ? inMidfield : 12);
        const bool isAhead = (lines[line] - base.x) * ahead.x >= 0;
        const Crossing none;
        // Both sets are written in each frame, the one on the wrong side with empty places.
        // Otherwise a line that the ball has passed would keep its old places in the other set. A
        // line level with the ball counts as ahead.
        for (const auto& [first, found] : {std::pair(SupplyCloseFront00, isAhead ? places : none),
                                           std::pair(SupplyCloseBack00, isAhead ? none : places)}) {
            at(first, 3 * line) = found.left;
            at(first, 3 * line + 1) = found.right;
            at(first, 3 * line + 2) = found.single;
        }
    }
}

/// Between the ball and the back line, once that is far behind.
void SupportPoints::placeBehind() {
    // `before` is how far in front of the back line the places lie: 7 m when the ball is 10 m from
    // that line, 12.3 m at 20 m, and 20 m from about 34 m on. Much farther away the circle of 15 m
    // no longer reaches, and there is no place.
    const XNumber back = GetLineByType(team, LineEnum::BackLineNow), toBack = (ball.position2D().x - back) * ahead.x;
    const XNumber before = XIntMath::Clamp(0.533_x * toBack + 1.67_x, 7, 20);
    const Crossing places = toBack >= 10 ? cross(back + before * ahead.x, 15) : Crossing();
    at(SupplyLeaveBehindPointLeft) = places.left;
    at(SupplyLeaveBehindPointRight) = places.right;
    at(SupplyLeaveBehindPointMiddle) = places.single;
}

/// Between the ball and the front line: towards both touch lines and the middle. Near a touch line he comes inside.
void SupportPoints::placeFrontal() {
    // A place within 6.5 m of the ball is dropped, as there is no use in running there.
    const auto unlessAtBall = [&](XVector2 place) { return XVector2::Distance(place, base) < 6.5_x ? Place() : place; };
    const XVector2 forward = base + ahead * (behindFront / 2);
    // The shorter the way to the front line, the wider the places: 9.5 m aside at 0 m, 6.5 m at 20
    // m, and 5 m from 30 m on.
    const XNumber aside = XIntMath::Clamp(-0.15_x * behindFront + 9.5_x, 5, 9.5_x);
    const auto towards = [&](XVector2 direction, XNumber touchLine) {
        const XNumber room = XIntMath::Abs(touchLine - base.y);
        const XNumber share = room < 12   ? XIntMath::Clamp(0.167_x * room - 1, -1, 1)
                              : room > 30 ? XIntMath::Clamp(0.036_x * room + 0.568_x, 1, 2) : 1;
        return behindFront > 0 && room < 40 ? unlessAtBall(forward + direction * (aside * share)) : Place();
    };
    at(SupplyFrontalPointLeft) = towards(left, team.getLeftSideLine());
    at(SupplyFrontalPointRight) = towards(-left, team.getRightSideLine());
    const XVector2 inside = base.y >= 0 ? XVector2(0, -1) : XVector2(0, 1);
    // Straight ahead for a ball in the middle; the shift towards the middle grows with the
    // distance from it, up to twice `aside` from y 25 on.
    const XNumber share = XIntMath::Clamp(0.08_x * XIntMath::Abs(base.y), 0, 2);
    at(SupplyFrontalPointMiddle) = behindFront > 0 ? unlessAtBall(forward + inside * (aside * share)) : Place();
}

/// Places that belong to points of the formation.
void SupportPoints::placeInFormation() {
    // The slot follows from the man's present point in the formation, not from his index in the
    // list, so men who swap points swap places too.
    for (Player* const player : team.playerList) {
        const FormationPoint point = player->formationCurrent.formationPoint;
        if (point > FormationPoint::Ten) continue;
        at(RuntimeSupply::GetPredictBasicByLocation(point)) = CalcBasePositionPredict(*player);
        at(RuntimeSupply::GetPredictBasicNegativeByLocation(point)) = GetBasePosition(*player);
    }
    if (!formation) return;
    // Formations may list fewer points than are asked for; a missing one gives an empty place.
    const auto placeOf = [&](const IntList& men, size_t i) {
        return i < men.size() ? Place(team.GetBasePosition(FormationPoint(men[i]), true)) : Place();
    };
    for (int i = 0; i < 2; ++i) {
        const Place front = placeOf(formation->positionSupplyFrontal, size_t(i));
        // Needs a formation point within 10 m of the ball across the pitch. If this fails, `place`
        // becomes `base`, whose distance of 0 makes the test below drop it. Otherwise he stands
        // back by a quarter of the gap: 5 m of 20.
        const bool isLevel = front && XIntMath::Abs(front->y - base.y) < 10 && behindFront > 0;
        const XVector2 place = isLevel ? *front - ahead * (behindFront / 4) : base;
        at(SupplyFrontalPointLeftFront, i) = XVector2::Distance(place, base) < 6.5_x ? Place() : place;

        // Who is bound is still last frame's answer, since `letGo` runs later. It picks the region
        // in which the ball has to be, so a wing place that is in use is judged by another border
        // than a free one.
        const bool isTaken = points.GetSupplyPointByName(SupplyPointName(int(SupplySideFrontalPointLeft) + i)).IsBind();
        const int regions[][2] = {{RegionData::LW_SupSideFront_Small, RegionData::LW_SupSideFront},
                                  {RegionData::RW_SupSideFront_Small, RegionData::RW_SupSideFront}};
        const RegionData* const region = team.GetRegion(regions[i][isTaken]);
        const Place wing = placeOf(formation->positionSupplySideFront, size_t(i));
        // The place is a metre nearer to the halfway line than the opponents' back line: 29 for a
        // line at 30, -29 for one at -30.
        const XNumber line = opponents.GetBackLine();
        at(SupplySideFrontalPointLeft, i) =
            region && wing && region->CheckIn(base) ? Place({line > 0 ? line - 1 : line + 1, wing->y}) : Place();
    }
    for (size_t i = 0; i < formation->positionDefenseFightBack.size() && i < 3; ++i) {
        const Player* const player =
            team.GetFormationPlayerCurrent(FormationPoint(formation->positionDefenseFightBack[i]));
        at(SupplyDefenseFightBackRight, int(i)) = player ? GetBasePosition(*player) : XVector2();
    }
}

/// In the middle before the goal, when the ball is nearly as far up as the front line.
void SupportPoints::placeTrunk() {
    // Each flag has a stricter limit to begin than to stay, so that it does not flicker at the
    // border: the ball may be 10 m farther from the goal than the front line, then 13, and 7 m
    // from the middle, then 10.
    const XNumber toGoal = XIntMath::Abs(goal - base.x), aside = XIntMath::Abs(base.y);
    const bool isRunning = match.GameStateType() == MatchStateEnum::eRunning;
    team.isTrunk_Exist =
        isRunning && toGoal - XIntMath::Abs(team.GetFrontLine() - goal) <= (team.isTrunk_Exist ? 13 : 10);
    team.isTrunk_Count = isRunning && aside <= (team.isTrunk_Count ? 10 : 7);
    // Cleared first, because below either the middle place or the outer two are set, or none.
    for (int i = 0; i < 3; ++i) at(SupplyTrunkPoint_Middle, i).reset();
    if (!team.isTrunk_Exist) return;
    // Keeps the places at least 5 m farther out than the offside cursor: with the cursor 18 m from
    // the bottom line they are 23 m or more from the goal.
    const XNumber behindLine = XIntMath::Abs(team.GetOffsideCursor() - opponents.GetBottomLine()) + 5;
    const XNumber x = goal - ahead.x * XIntMath::Max(XIntMath::Interpolation(toGoal, 10, 26, 17, 20), behindLine);
    if (!team.isTrunk_Count) {
        const XNumber across = XIntMath::Interpolation(aside, 10, 18, 3, 0);
        at(SupplyTrunkPoint_Middle) = XVector2(x, base.y > 0 ? -across : across);
        return;
    }
    const XVector2 one(x, base.y + 7), other(x, base.y - 7);
    // Which of the two is on the right depends on the direction of play, so the angle decides and
    // not the sign of y.
    const bool isOneRight = Math2D::Angle_Dir2Dir(ahead, one - base) >= 0;
    at(SupplyTrunkPoint_Right) = isOneRight ? one : other;
    at(SupplyTrunkPoint_Left) = isOneRight ? other : one;
}

/// Who does something else now gives up his place; all do when the attack is over.
void SupportPoints::letGo() {
    // An empty place loses all its men at once; from the others just those go whose present goal
    // does not fit the type.
    for (RuntimeSupply::SupplyPoint& point : points.mListSupply) {
        if (!team.isAttackingPre || !point.pos) point.ClearAllBind();
        std::erase_if(point.players, [&](const Player* player) {
            return !player->isInExpectGoal(GetGoalBySupplyType(point.type));
        });
    }
}

// `letGo` has to be last: it goes by the places of this frame, and `placeInFormation` has to see
// the men who were bound before.
void SupportPoints::update() {
    placeSafe();
    placeClose();
    placeBehind();
    placeFrontal();
    placeInFormation();
    placeTrunk();
    letGo();
}

}  // namespace

// Writes to the supply that `team` points to, not through `this`, so call it on that team's own
// one.
void RuntimeSupply::LogicUpdate(MatchTeam& team) { SupportPoints(team).update(); }
