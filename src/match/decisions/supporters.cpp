#include "match/decisions/supporters.h"

#include <array>

#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/team_questions.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/rules/judgement.h"
#include "match/rules/support_points.h"
#include "match/rules/supporting.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/zones.h"

// ---- how good is a footballer's place? ----

XNumber attackScore(const Player& player) {
    return attackScore(player.positionAfter200ms.xz(), *player.oppTeam->OwnDoor);
}

XNumber passScore(const Player& player, XNumber ownAttackScore) {
    return passScore(player.positionAfter200ms.xz(), player.motionEntity.calculateMovePosition,
                     player.ball->GetBasePosition(), ownAttackScore);
}

XNumber BallThreatValue(const GameMatch& match, XVector2 ballPos) {
    const auto& c = AIParameterConfig::Singleton().ballThreat;
    const GoalDoor& goal = *match.GetDefenceTeam()->OwnDoor;
    const XNumber distance =
        c.ballThreatAttackY1a * XVector2::Distance(ballPos, goal.getCenter()) + c.ballThreatAttackY1b;
    const XNumber open = c.ballThreatAttackY2a * openingOf(goal, ballPos) + c.ballThreatAttackY2b;
    const XNumber place = c.ballThreatAttackY1weight * distance + c.ballThreatAttackY2weight * open;
    XNumber nearest = XNumber::MaxValue;
    for (const Player* attacker : match.GetAttackTeam()->playerList)
        nearest = std::min(nearest, XVector2::DistanceSquare(attacker->position2D(), ballPos));
    const XNumber near = c.ballThreatNearPa * XIntMath::Sqrt(nearest) + c.ballThreatNearPb;
    return c.ballThreatAttackWeight * place + c.ballThreatNearWeight * near;
}

bool CouldInterceptPassHigh(const Player& controller, const Player& receiver, const Player& intercepter,
                            XNumber speed) {
    const auto distance = [](const Player& a, const Player& b) {
        return XVector2::Distance(a.positionAfter200ms.xz(), b.positionAfter200ms.xz());
    };
    return distance(controller, receiver) / speed >= distance(receiver, intercepter) / 5;   // he runs 5 m/s
}

// ---- supports ----

XGoalHeadTypeEnum GetGoalBySupplyType(SupplyType type) {
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum goals[] = {                        // in the order of the enumeration
        Top_SupplySafe, Top_SupplySafe, Top_SupplyCloseFront, Top_SupplyCloseBack, Top_SupplyLeaveBehind,
        Top_SupplyFrontal, Top_SupplySideFront, Top_DefenseFightBack, Top_PositionAttack,
        Top_SupplyPositionAttackNegative, Top_SupplyTrunk};
    return size_t(type) < std::size(goals) ? goals[size_t(type)] : Top_SupplySafe;
}

XVector2 GetSupplyByPointType(SupplyPointType point, const Player& host) {
    return point == SupplyPointType::Current ? host.motionEntity.pMoveTargetPoint.xz() : host.executionCom.position;
}

Player* GetMyDefencerPlayer(const Player& player) {
    return player.oppTeam->defenseMatrixData->GetPlayerDefenser(&player);
}

XVector2 headsFor(const Player& player) {
    return (player.IsFreeMoveTypeGoal() ? player.motionEntity.pFreeMoveTempPoint : player.positionAfter200ms).xz();
}

bool IsBlockCondition(const Player* player, XVector2 ballBase, XVector2 place) {
    return player && blocksWay(player->position2D(), headsFor(*player), ballBase, place);
}

XVector2 heldOnside(const Player& player, XVector2 place) {
    constexpr XNumber step = 1.5_x;                    // metres
    const MatchTeam& team = *player.team;
    const XNumber forward = team.GetForwardDir().x, defenders = team.oppTeam->GetOffsideCursor_After200ms() * forward;
    const XNumber line = XIntMath::Max(XIntMath::Max(defenders, player.ball->positionAfter200ms.x * forward), 0);
    return {XIntMath::Min(place.x * forward, line - step) * forward, place.y};
}

XVector2 PreventOffsetAndOutCorrect(const Player& player, XVector2 place) {
    const XVector2 kept = keptInPlay(*player.team, player.position2D(), place);
    return player.team->controllerType != ControllerType::Manual ? kept : heldOnside(player, kept);
}

XVector2 CorrectFirst(Player& host, XVector2 place) {
    const Football& ball = *host.ball;
    const Player* const owner = ball.controlledPlayer();
    if (!owner || owner->camp != host.camp) return place;
    const XVector2 off = host.position2D() - place;
    const XNumber along = XVector2::Dot(off, ball.GetAverageVector2().normalized());
    const XNumber rest = off.sqrMagnitude() - along * along, aside = rest > 0 ? XIntMath::Sqrt(rest) : 0;
    const XNumber share = XIntMath::Clamp(0.111_x * aside - 0.111_x, 0, 1);
    const XVector2 bent = XVector2::Lerp(place, GetDefencePointClassic(host), share),
                   from = host.positionAfter200ms.xz();
    const XNumber turn = XVector2::Angle(place - from, bent - from);
    return turn <= 5 ? bent : XVector2::Lerp(place, bent, 5 / turn);       // he hardly turns for it
}

XVector2 CalcBasePositionPredict(Player& player) {
    return PreventOffsetAndOutCorrect(player, CorrectFirst(player, GetBasePosition(player)));
}

// ---- onto a user's through ball ----

std::optional<XVector2> placeAhead(const Player& player) {
    constexpr int run = 15;                            // metres
    const MatchTeam& team = *player.team;
    const Player* const passer = team.GetControllPlayer();
    if (team.controllerType != ControllerType::Manual || team.match->GameStateType() != MatchStateEnum::eRunning || !passer ||
        passer == &player || passer->executionCom.passTarget != &player) return {};
    const InputCmdPool& buttons = team.match->comManual->poolOf(team.camp);
    if (!buttons.hashCommand(CmdType::Attack_PassThrough) && !buttons.hashCommand(CmdType::Attack_PassThroughHigh)) return {};
    // Where the ball goes. As long as it would go to his feet he makes for room ahead.
    const XGoalHeadTypeEnum kick = passer->executionCom.inputGoalType;
    const bool isAhead = kick == XGoalHeadTypeEnum::Top_PassThrough || kick == XGoalHeadTypeEnum::Top_PassThroughHigh;
    const XVector2 place = isAhead ? passer->executionCom.passPosition : player.position2D() + GetThroughDirection(player) * run;
    return PreventOffsetAndOutCorrect(player, place);
}

// ---- on the break ----

/// The ball is past nearly all of them, or will be in a second. He goes on when some have got back.
static bool isPastDefence(const Player& runner) {
    constexpr int far = 50, box = 20, beaten = 5;      // metres to their goal, men
    const MatchTeam &team = *runner.team, &opponents = *runner.oppTeam;
    const Football& ball = *runner.ball;
    const XNumber forward = team.GetForwardDir().x, goal = opponents.GetBottomLine() * forward;
    const XNumber there = XIntMath::Max(ball.position.x * forward, ball.GetPredictPos(1).x * forward);
    if (goal - there > far) return false;
    const auto left = std::ranges::count_if(opponents.playerList, [&](const Player* man) {
        return !man->IsGk() && (man->position2D().x * forward > there ||
                                XVector2::Distance(man->position2D(), opponents.OwnDoor->getCenter()) < box);
    });
    return left <= (runner.Goal() == XGoalHeadTypeEnum::Top_SupplyCross ? 4 : 2) && int(opponents.playerList.size()) - 1 - left >= beaten;
}

/// Who came for a corner stays for the next ball, as long as it is still there.
static bool isAfterCorner(const MatchTeam& team) {
    constexpr int moment = 8, near = 25;               // seconds, metres to their goal line
    const GameMatch& match = *team.match;
    return match.lastMatchState == MatchStateEnum::eCornerKick && match.realTimePassed - match.lastMatchStateChangedTime < moment &&
           XIntMath::Abs(match.ball->position.x - team.oppTeam->GetBottomLine()) < near;
}

std::optional<XVector2> placeOnBreak(const Player& player) {
    MatchTeam& team = *player.team;
    if (team.controllerType != ControllerType::Manual || team.match->GameStateType() != MatchStateEnum::eRunning ||
        (!isPastDefence(player) && !isAfterCorner(team))) return {};
    const XNumber forward = team.GetForwardDir().x;
    const auto ahead = [&](const Player* mate) { return mate->position2D().x * forward; };
    std::array<const Player*, 3> runners{};            // those who are farthest forward
    for (const Player* mate : team.playerList) {
        if (mate->IsGk() || mate == team.GetControllPlayer() || mate == team.readyController()) continue;
        for (const Player*& runner : runners) if (mate && (!runner || ahead(mate) > ahead(runner))) std::swap(mate, runner);
    }
    if (!contains(runners, &player)) return {};

    // One to each post, and one between them who stays farther back. Where the ball is already, he waits to have it laid back.
    constexpr XNumber apart = 7, atPost = 6, between = 11, behind = 8;
    const XVector2 ball = player.ball->position2D(), from = player.position2D();
    const auto before = std::ranges::count_if(runners, [&](const Player* mate) { return mate && mate->position2D().y < from.y; });
    const XNumber y = apart * (int(before) - 1);
    XNumber x = team.oppTeam->GetBottomLine() * forward - (before == 1 ? between : atPost);
    if (XIntMath::Abs(ball.y - y) < apart / 2) x = XIntMath::Min(x, ball.x * forward - behind);
    const XVector2 place(x * forward, y);
    // Until the line is there he runs straight on towards it.
    const XNumber way = place.x - from.x, onside = heldOnside(player, place).x - from.x;
    return way * onside > 0 ? from + (place - from) * (onside / way) : XVector2(from.x + onside, from.y);
}
