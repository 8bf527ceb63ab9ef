// The other side has the ball: another man, a tackle, pressing, or just running.
#include "config/settings/defending.h"
#include "config/tables/contact.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/stealing_reflexes.h"
#include "match/input/manual_control.h"
#include "match/player/motion_state.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using enum XGoalHeadTypeEnum;
using enum CmdType;

// ---- against the man on whom the defence gathers ----

/// He stands right before him, or on the side of the ball. Who has stepped in stays under looser limits.
static bool stepsIn(const Player& player, const Player& marked, XVector2 fp) {
    const Football& ball = *player.ball;
    if (!isAtFeet(ball)) return false;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const bool isIn = player.Goal() == Top_Goto_Steal;
    const XVector2 his = player.position2D(), other = marked.position2D(), at = ball.position2D();
    const XNumber toBall = XVector2::Distance(his, at) - (isIn ? config.disLimtMy2Opp : XNumber::zero);
    const XNumber around = isIn ? config.both2BallAngleLimitCansle : config.both2BallAngleLimit;
    if (XVector2::Distance(other, at) <= toBall && XVector2::Angle(other - at, his - at) <= around) return false;

    const XNumber away = XVector2::Distance(his, fp), speed = marked.motionEntity.playerRealVelocity.magnitude();
    const XNumber reach = XIntMath::Interpolation(speed, 0, 4, 2, 0.8_x) + (isIn ? 1 : 0);
    const XNumber wide = XIntMath::Interpolation(XVector2::Distance(other, his), 1.2_x, 2, 45, 15) + (isIn ? 30 : 0);
    const XNumber aside = XVector2::Angle(his - other, GetManualStealDribbleDir(marked));
    if (away <= (isIn ? 0.6_x : 0.4_x)) return true;
    return away <= reach && XVector2::Angle(his - fp, marked.team->GetAttackDir(fp)) <= wide &&
           (isIn ? aside <= 120 : aside < 90);
}

/// The other one is in his way, and turns his back on him or plays a trick.
static bool stealsOnTheWay(Player& player, const Player& marked, const ControllerForwardPoint& point) {
    const bool isIn = player.Goal() == Top_ManualSteal;
    const XVector2 his = player.position2D(), other = marked.position2D();
    const XVector2 line = GetLinePos(player, marked, GetMSpeed(player), point.controllerFPreferDir, point.controllerFP);
    if (XVector2::Angle(line - his, point.controllerFP - his) >= (isIn ? 60 : 30)) return false;
    if (Math2D::Disance_Point2Line(other, his, line) >= (isIn ? 2 : 1)) return false;
    const XGoalTypeEnum doing = marked.executionCom.mCurrentActionGoalType;
    if (doing == XGoalTypeEnum::StopBall) return false;
    return doing == XGoalTypeEnum::DribbleGesture || XVector2::Angle(marked.Forward2D, his - other) > (isIn ? 60 : 120);
}

void SetDefenceGoal(Player& player) {
    XGoalHeadTypeEnum& goal = player.executionCom.inputGoalType;
    const bool isClassic = player.team->info->DefenceMode == 0;
    goal = isClassic ? Top_ManualDefenceClassic : Top_ManualDefence;
    const Player* const marked = player.oppTeam->mainMarkedPlayer;
    // Near the ball his user wants him at it, and no waiting for an opening.
    const bool isNear = XVector2::Distance(player.position2D(), player.ball->position2D()) < 3;
    if (isClassic && isNear && player.IsManualControll()) goal = Top_Goto_Steal;
    if (!marked || goal == Top_Goto_Steal) return;
    const ControllerForwardPoint& point = GetControllerFP(*player.match);
    if (stepsIn(player, *marked, point.controllerFP)) goal = Top_Goto_Steal;
    else if (isClassic && stealsOnTheWay(player, *marked, point)) goal = Top_ManualSteal;
}

// ---- a ball that nobody has ----

/// For whom a pass of his own side is, that is settled already.
bool waitsUnderBall(const Thumbs& now) {
    const Player* const kicker = now.ball.pLastKickPlayer();
    const bool isOwnPass = kicker && kicker->team == &now.team && now.ball.lastKickIsPass();
    return !now.match.authorityController && !isOwnPass && now.player.IsManualControll() && now.team.suitGetBallPlayer == &now.player &&
           dropsNear(now.player);
}

/// Who presses takes it, and also fights for one that an opponent would have a moment earlier. One who lies on the grass has to get up first.
static bool takesBall(const Thumbs& now) {
    if (now.match.authorityController || !now.player.IsManualControll()) return false;
    if (waitsUnderBall(now)) return true;
    return isFirstAtBall(now.player, now.player.Goal() == Top_GetBall ? -SyncSetting::ms333 : -SyncSetting::ms200);
}

/// An opponent some steps off will have brought a high ball down before it comes to him: who presses wants to be at that one then.
static bool comesDownToOpponent(const Thumbs& now) {
    constexpr int steps = 2;                           // metres
    const auto place = CommonRunToPoint::IsHightBall(now.ball) ? whereTheyTakeIt(now.player, 0) : std::nullopt;
    return place && XVector2::Distance(*place, now.player.position2D()) > steps;
}

/// An opponent may already stand at it. Until he has played it, it is anybody's.
static bool isAnybodys(const Thumbs& now) {
    const Player* const holder = now.match.authorityController;
    const bool hasPlayedIt = now.ball.pLastKickPlayer() == holder && !now.ball.CheckKickType(BallKickType::Capsule);
    return now.player.IsManualControll() && (!holder || (holder->team != &now.team && !hasPlayedIt));
}

/// It has come to rest at his feet: his user need not press for it, wherever the stick points.
static bool hasItAtHisFeet(const Thumbs& now) {
    const XNumber near = now.player.Goal() == Top_GetBall ? 2.5_x : 1.2_x;     // metres: he may have to turn round for it
    return isAnybodys(now) && now.ball.position.y < 0.6_x && now.ball.curVelocity.magnitude() < 3 &&
           XVector2::Distance(now.ball.position2D(), now.player.position2D()) < near;
}

/// The stick points to it: he fights for it, and does not run past because an opponent may be nearer. A fast one he meets on its way. What he
/// will have in a moment, or is about to fetch from two steps off, he takes where the stick points, unless that is away from it.
static bool runsAtIt(const Thumbs& now) {
    constexpr XNumber near = 5, slow = 7, high = 1.5_x, moment = XNumber::half;                // metres, m/s, metres, seconds
    if (!isAnybodys(now) || !now.player.HasInputDirection() || now.ball.position.y > high || isOurShot(now.player)) return false;
    const XVector2 from = now.player.position2D(), way = now.ball.positionAfter200ms.xz() - from;
    const bool fetchesIt = now.player.Goal() == Top_GetBall && way.magnitude() < 2.5_x;
    const XNumber time = timeToMeet(now.player), aside = time < moment || fetchesIt ? 110 : 60;
    if (now.ball.curVelocity.xz().magnitude() < slow) return way.magnitude() < near && XVector2::Angle(way, now.stick()) < aside;
    return XVector2::Angle(now.ball.position2D() - from, now.stick()) < aside && time < 1;
}

/// It comes past him, or he is the first of his side there, and his thumb rests: he takes it, and does not step out of its way.
static bool comesHisWay(const Thumbs& now) {
    constexpr int soon = 2;                            // seconds
    const bool isFirst = now.team.suitGetBallPlayer == &now.player && !isOverHeads(now.ball);
    const bool goesForIt = isFirst || now.player.Goal() == Top_GetBall || timeToBall(now.player) < soon;
    return goesForIt && !now.player.HasInputDirection() && takesBall(now);
}

bool wantsLooseBall(const Thumbs& now) { return hasItAtHisFeet(now) || runsAtIt(now) || comesHisWay(now) || waitsUnderBall(now); }

// ---- what is due ----

/// Their goalkeeper has the ball, or has just thrown it: nobody presses.
static bool mustHold(const Thumbs& now) {
    const MatchStateEnum state = now.match.GameStateType();
    if (state != MatchStateEnum::eRunning && state != MatchStateEnum::FoulSliding) return state != MatchStateEnum::PenaltyKick;
    const Player* const steered = now.match.GetAttackTeam()->GetControllPlayer();
    const BallKickType kick = now.ball.LastKickType();
    return steered && steered->IsGk() && (kick == BallKickType::HandThrow || kick == BallKickType::BigFoot);
}

/// At whom the stick points while the button is down, him he wants. Where it points once the button is up, there that one is to run. Who lets go
/// of it as he presses points at nobody, though the device keeps its direction for a moment.
static bool asksForMan(const Thumbs& now, CmdType type) {
    const InputCmd& command = now.command(type);
    if (command.isPressing() && command.pDurationDown <= 2 * now.deltaTime) now.input.aimKick();
    return command.need2do();
}

static InputCmd* switchPlayer(const Thumbs& now, CmdType type) {
    InputCmd& command = now.command(type);
    now.team.RequestManualSwitch(true);
    command.doing(InputStatus::Done);                  // for how long it was held still counts
    return &command;
}

/// On his feet where he can. Who cannot take it for a moment lunges at it, but not after one that has come off himself, and slides only if
/// his user holds the button on. False: it is out of reach, and he runs at it. Once the button is up, nothing but a ball that comes to his
/// foot shall hold him up for long.
static bool requestTackle(const Thumbs& now) {
    constexpr XNumber moment = 0.2_x, fresh = 0.4_x, patience = 0.45_x;        // seconds
    const InputCmd& tackle = now.command(Defend_Tackle);
    const bool maySlide = tackle.isHeld && tackle.age() > patience;
    if (findAskedSteal(now.player)) now.request(Top_AutoSteal);
    else if (!tackle.isHeld && tackle.age() > fresh) return false;
    else if (maySlide && wouldSlideIntoBall(now.player)) now.request(Top_SlideTackle);
    else if (tackle.age() > moment && now.ball.pLastKickPlayer() != &now.player && findLunge(now.player)) now.request(Top_AutoSteal);
    else return false;
    now.player.stateMachine->updateInterruptType();    // he may break off more for it than for a run
    return true;
}

/// Whose user presses puts a foot in as soon as it reaches the ball of an opponent. He neither lunges nor slides.
static bool stealsAsHePresses(const Thumbs& now) {
    if (!now.match.authorityController || !findAskedSteal(now.player)) return false;
    now.request(Top_AutoSteal);
    now.player.stateMachine->updateInterruptType();
    return true;
}

/// While he points at another man his own runs on as before.
static void runsOn(const Thumbs& now, bool hasSprinted) {
    if (!now.command(Defend_Switch).isPressing() || now.input.lastInputWorld == XVector3::zero) return;
    now.input.inputWord = now.input.lastInputWorld;
    now.input.pSpeedUp = hasSprinted;
}

InputCmd* doCommonad_Defend(const Thumbs& now) {
    const MatchStateEnum state = now.match.GameStateType();
    if (state == MatchStateEnum::eMidfielderKickoff) {
        now.request(Top_WaitKickOff);
        return nullptr;
    }
    // Who calls a team-mate to the ball wants his own man there, too, and who is to hurry back hurries. One thumb cannot hold both buttons.
    const bool hasSprinted = std::exchange(now.input.pSpeedUp, now.isDue(Defend_SpeedUp) || now.isDue(Defend_DefendHelp) || now.isDue(Defend_Move));
    if (asksForMan(now, Defend_Switch)) return switchPlayer(now, Defend_Switch);
    runsOn(now, hasSprinted);
    const bool canTackle = state == MatchStateEnum::eRunning && !now.ball.IsHighBall(now.ball.GetPredictEquation(0));
    // Where no foot reaches the ball yet, he runs at it as with press. Who asks for another man has given up the tackle.
    // Nor is there anything to tackle for once the ball has come off himself.
    const bool hasBlocked = now.ball.pLastKickPlayer() == &now.player && !now.match.authorityController && !now.command(Defend_Tackle).isHeld;
    const bool tackles = now.isDue(Defend_Tackle) && !now.command(Defend_Switch).isPressing() && !hasBlocked;
    if (tackles && canTackle && requestTackle(now)) return &now.command(Defend_Tackle);
    const bool holds = mustHold(now);
    const bool presses = now.isDue(Defend_Defend);
    // Who presses wants his man at the ball, from wherever he is, and no waiting for an opening.
    const bool goesAtBall = presses && now.player.IsManualControll() && now.team.info->DefenceMode == 0;
    if (!holds) {
        if (goesAtBall && canTackle && stealsAsHePresses(now)) return &now.command(Defend_Defend);
        // Until his user has seen that they have the ball, he defends by himself if the thumb rests. Who is steered would only lose his run by it,
        // unless nobody has got hold of the ball beside him.
        const XNumber grace = now.match.matchInfo->pSyncType == FrameSyncType::PVE ? SyncSetting::ms100 : SyncSetting::ms200;
        const bool isBesideIt = !now.match.authorityController && XVector2::Distance(now.player.position2D(), now.ball.position2D()) < 3;
        const bool isNew = now.match.realTimePassed - now.team.time_defenceChange < grace && (isBesideIt || !now.player.HasInputDirection());
        const bool isLeftAlone = !now.player.HasInputDirection() && NoManualSwitchInHighBall(now.team, now.ball, 3);
        if (isNew || isLeftAlone || tackles || presses || now.isDue(Defend_DefendGo)) {
            if (takesBall(now) && !((tackles || presses) && comesDownToOpponent(now))) now.request(Top_GetBall);
            else if (tackles || goesAtBall) now.request(Top_Goto_Steal);
            else SetDefenceGoal(now.player);
            now.input.pDefendDown = true;
            return &now.command(tackles ? Defend_Tackle : Defend_Defend);
        }
    }
    const bool goesForIt = holds ? hasItAtHisFeet(now) : wantsLooseBall(now);
    if (state == MatchStateEnum::eRunning && goesForIt) now.request(Top_GetBall);
    else if (now.isDue(Defend_Move) && !now.player.HasInputDirection()) now.request(Top_ManualDefenceUrgency);
    else now.freeMove();
    return nullptr;
}

InputCmd* doCommonad_Free_Defend(const Thumbs& now) {
    now.input.pSpeedUp = now.isDue(Free_Defend_SpeedUp);
    if (asksForMan(now, Free_Defend_Switch)) return switchPlayer(now, Free_Defend_Switch);
    if (now.player.WhetherGetBall == WhetherGetBall::PositiveGetBall) now.request(Top_GetBall);
    else now.freeMove();
    return nullptr;
}
