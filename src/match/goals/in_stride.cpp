// What running feet do with the ball before any goal is asked: no movement is begun for it.
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/ball/rolling.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/set_off.h"
#include "match/game_match.h"
#include "match/goals/in_stride.h"
#include "match/goals/kick_goal.h"
#include "match/input/input_commands.h"
#include "match/player/body.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

// ---- he and the ball ----

static XVector2 runOf(const Player& man) { return man.motionEntity.recordVelocity; }
static XVector2 stickOf(const Player& man) { return man.inputWorldDirection().xz().normalized(); }
static XVector2 wayToBall(const Player& man) { return man.ball->position2D() - man.position2D(); }
/// The same in so many seconds, if he runs on as he does.
static XVector2 wayToBall(const Player& man, XNumber time) {
    return man.ball->GetPredictPos(time).xz() - man.position2D() - runOf(man) * time;
}
/// Its velocity as he sees it, who runs.
static XVector2 approach(const Player& man) { return man.ball->curVelocity.xz() - runOf(man); }

static bool isRunning(const Player& man) { return runOf(man).magnitude() >= 2; }
/// It comes no faster than running feet can play it on.
static bool isForFeet(const Player& man) { return approach(man).magnitude() <= fastestInRun; }

/// Only a shot may come too hard for him.
static bool isTooHard(const Player& man) {
    constexpr int fastest = 18;                        // m/s
    return man.ball->CheckKickType(BallKickType::Shoot) && approach(man).magnitude() > fastest;
}

static bool isNobodyElses(const Player& man) {
    const Player* const holder = man.ball->controlledPlayer();
    return !holder || holder == &man;
}

static bool hasOwnBall(const Player& man) { return man.ball->pLastKickPlayer() == &man && isNobodyElses(man); }

/// Nobody has it, or it counts as his already because he is so near, and he has begun no touch of it.
static bool isFree(const Player& man) { return !hasTouchedLast(man) && isNobodyElses(man) && !man.getCurA3dCfg(); }

/// He stands on his feet, and nobody has just taken the ball off them.
static bool hasFreeFeet(const Player& man) {
    constexpr XNumber upright = 0.7_x;                 // metres
    return man.hipsHeight() >= upright && !isTackled(man) && !man.isInActionGoal(XGoalTypeEnum::Collision);
}

/// A trick takes the ball its own way.
static bool hasJustDoneTrick(const Player& man) { return man.match->realTimePassed - man.time_lastGesture < 1; }

/// An opponent is at it, too.
static bool isContested(const Player& man) {
    constexpr XNumber near = 1.5_x;                    // metres
    return std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->position2D(), man.ball->position2D()) < near;
    });
}

// ---- sprinting with it ----

bool sprintsOn(const Player& man) {
    const XVector2 run = runOf(man);
    return (isSteeredInPlay(man) || runsAtUser(man)) && man.speedUpKeydown() && man.HasInputDirection() && !kicksAtOnce(man) &&
           run.magnitude() > 2 && XVector2::Angle(man.inputWorldDirection().xz(), run) < 45;
}

void keepInPlay(const Player& man, XVector3& forward, XNumber& speed) {
    const XVector3 wanted = forward * speed, way = keptInPlay(man, wanted);
    if (way == wanted) return;
    speed = way.magnitude();
    if (speed > 0) forward = way.normalized();
}

/// How he runs on: the movement of a touch carries a user's man faster for a step than he can go on with the ball.
static XVector2 runAfterTouch(const Player& man) {
    const XVector2 run = runOf(man);
    const XNumber pace = man.property->manager_property.extension_Speed.dribbleSpeed_speedup, speed = run.magnitude();
    return man.IsManualControll() && speed > pace ? run * (pace / speed) : run;
}

XNumber speedToStayAhead(const Player& man, XVector3 forward) {
    constexpr XNumber before = XNumber::half, step = XNumber::half, faster = 1;      // metres, seconds, m/s
    if (!sprintsOn(man)) return 0;
    const XNumber run = XVector2::Dot(runOf(man), forward.xz());
    const XNumber ahead = XVector2::Dot(wayToBall(man), forward.xz());
    const XNumber fastest = man.property->manager_property.extension_Speed.dribbleSpeed_speedup + 1.5_x;
    return std::min(fastest, run + faster + std::max(XNumber::zero, before - ahead) / step);
}

/// The ball that he has played on for himself is under his body, and gets no farther ahead.
static bool runsOverOwnBall(const Player& man) {
    const bool isOwn = man.ball->pLastKickPlayer() == &man && isAtFeet(*man.ball);
    if (!isOwn || !sprintsOn(man) || hasJustDoneTrick(man)) return false;
    const XVector2 ahead = runOf(man).normalized();
    return XVector2::Dot(ahead, wayToBall(man)) < 0.2_x && XVector2::Dot(ahead, approach(man)) < XNumber::half;
}

// ---- his next step ----

static constexpr XNumber stride = 0.8_x;               // metres from him: so far it reaches

/// Farther if he sprints, for a ball ahead of him, also when his user has just let go of that button.
static XNumber reachOfStep(const Player& man) {
    constexpr int sprint = 6;                          // m/s
    const XVector2 run = runOf(man);
    const bool sprints = man.speedUpKeydown() || (man.IsManualControll() && run.magnitude() > sprint);
    return sprints && XVector2::Dot(wayToBall(man), run) > 0 ? 1.05_x : stride;
}

/// Seconds until a ball that moves past him is nearest, or so many metres `before`, if that is within this frame and his reach.
/// One that `isThere` does not come any nearer, and he does not wait for it.
static std::optional<XNumber> comesWithin(const Player& man, XNumber reach, bool isThere = false, XNumber before = 0) {
    const XVector2 way = wayToBall(man), comes = approach(man);
    const XNumber left = -XVector2::Dot(way, comes) - before * comes.magnitude();
    const XNumber time = isThere ? XNumber::zero : std::max(XNumber::zero, left / comes.sqrMagnitude());
    return time < SyncSetting::interval && (way + comes * time).magnitude() <= reach ? std::optional(time) : std::nullopt;
}

/// His running feet touch it, `nearest` seconds from now, and he has it.
static bool playOn(Player& man, XVector3 velocity, XNumber nearest = 0, const BallRollConfig* roll = nullptr) {
    kickBall(man, velocity, nearest, {.refreshKickType = false, .roll = roll});
    man.ball->SetKickType(BallKickType::Dribble);
    man.match->RequestGetBallControllAuthorityImmediately(man);
    return true;
}

/// Whoever turns the stick as the ball arrives still gets it: that says where he takes it. While he runs fast the other way it
/// waits for him.
bool takeAlong(Player& man) {
    constexpr XNumber soon = XNumber::half, drift = 0.36_x, lead = 2, least = 4, fast = 4, slow = 2;       // seconds, metres, m/s
    const XVector2 way = wayToBall(man), run = runOf(man);
    if (way.magnitude() > 2 || man.getCurA3dCfg() || !comesPast(man)) return false;
    const bool isThere = way.magnitude() < XNumber::half || approach(man).magnitude() < slow;
    const auto nearest = comesWithin(man, reachOfStep(man), isThere);
    if (!nearest) return false;
    const XVector2 stick = stickOf(man), ahead = (run * drift + stick * lead - way) / soon;
    const XNumber leaves = XVector2::Dot(run, stick) < -fast ? XNumber::zero : least;
    const XVector2 velocity = ahead + stick * std::max(XNumber::zero, leaves - XVector2::Dot(ahead, stick));
    return playOn(man, keptInPlay(man, velocity.x0z()), *nearest);
}

// ---- a ball in the air ----

static constexpr XNumber falls = XNumber::half;        // seconds in which one that he knocks on comes down

/// It comes down before his feet. He cannot turn at once: until then his old run still carries him on. Any farther ahead his next
/// step would not reach it when the stick turns or a kick is asked for, and theirs would.
static XVector2 knockedTo(const Player& man, XVector2 forward) {
    constexpr XNumber drift = 0.32_x, gets = 1.2_x, before = 0.7_x, farther = XNumber::half;       // seconds, metres
    const XVector2 way = wayToBall(man);
    const XNumber ahead = gets + std::max(before, XVector2::Dot(way, forward) + farther);
    return (runOf(man) * drift + forward * ahead - way) / falls;
}

/// Metres between the ball and the nearest opponent whom it passes on its way. One beside or behind it counts for nothing.
static XNumber roomBesideOpponents(const Player& man, XVector2 velocity) {
    XNumber room = XNumber::MaxValue;
    for (const Player* opponent : man.oppTeam->playerList) {
        const XVector2 way = opponent->position2D() - man.ball->position2D();
        const XVector2 comes = velocity - opponent->motionEntity.recordVelocity;
        const XNumber time = std::min(falls, XVector2::Dot(way, comes) / std::max(XNumber::one, comes.sqrMagnitude()));
        if (time > 0) room = std::min(room, (way - comes * time).magnitude());
    }
    return room;
}

/// Where the stick points, but if an opponent stands or runs into its way past him, out of reach of his leg.
static XVector2 pastOpponents(const Player& man) {
    constexpr XNumber body = 0.45_x, leg = 0.7_x, better = 0.1_x;      // metres
    XVector2 best;
    XNumber most = -1;
    for (const int aside : {0, 20, -20, 40, -40}) {
        const XVector2 velocity = knockedTo(man, stickOf(man).rotate(aside));
        const XNumber room = roomBesideOpponents(man, velocity);
        if (room >= (aside == 0 ? body : leg)) return velocity;
        if (room > most + better) most = room, best = velocity;
    }
    return best;
}

/// So high he reaches it with his head. For a kick he jumps, and beside an opponent: that one would not wait until it is lower.
static XNumber reachOfHead(bool jumps) { return jumps ? 2.1_x : 1.9_x; }

/// Seconds until it has dropped so far, if that is within this frame: an opponent's header does not wait for the next one.
static std::optional<XNumber> dropsTo(const Football& ball, XNumber height) {
    const XNumber now = ball.position.y, next = ball.GetPredictPos(SyncSetting::interval).y;
    if (now < height) return XNumber::zero;
    return next < height ? std::optional(SyncSetting::interval * ((now - height) / (now - next))) : std::nullopt;
}

/// He sees it come. Who is to run or to kick stops it with his back, too, unless it is a shot.
static bool mayUseBody(const Player& man) {
    constexpr int sees = 120;                          // degrees
    const bool mayUseBack = (isToRun(man) || kicksAtOnce(man)) && !man.ball->CheckKickType(BallKickType::Shoot);
    return mayUseBack || XVector2::Angle(man.Forward2D, -approach(man)) <= sees;
}

/// No touch was begun in time, and his steps do not play it on: before it flies past him he stops it with his body, and it drops
/// where the stick points.
static bool takeOnBody(Player& man) {
    constexpr XNumber reach = 0.9_x;                   // metres
    constexpr int slow = 2, drops = 3;                 // m/s
    const bool isForHisSteps = isToRun(man) && isRunning(man) && isForFeet(man);
    if (approach(man).magnitude() < slow || isTooHard(man) || isForHisSteps || !mayUseBody(man)) return false;
    const auto nearest = comesWithin(man, reach);
    if (!nearest) return false;
    const XNumber height = man.ball->GetPredictPos(*nearest).y;
    if (height < body::knee || height > reachOfHead(isContested(man))) return false;
    const XVector2 velocity = isToRun(man) ? pastOpponents(man) : runOf(man) / 2 + stickOf(man) * drops;
    return playOn(man, keptInPlay(man, velocity.x0z()), *nearest);
}

/// He is to run on, and goes for a ball in the air. A sprinter takes it also when he no longer goes for it.
static bool comesToRunner(const Player& man) {
    using enum XGoalHeadTypeEnum;
    const bool wantsIt = man.Goal() == Top_GetBall || (man.Goal() == Top_FreeMoves && man.speedUpKeydown());
    return isToRun(man) && wantsIt && comesInAir(man) && isFree(man);
}

static bool canKnockOn(const Player& man) { return isForFeet(man) && (isRunning(man) || setsOff(man)); }

bool knocksOn(const Player& man) { return comesToRunner(man) && hasFreeFeet(man) && canKnockOn(man); }

/// He stretches for one that is farther away a moment later.
static bool isInReach(const Player& man, XNumber time) {
    constexpr XNumber reach = 0.9_x, stretched = 1.1_x;            // metres
    const XNumber now = wayToBall(man, time).magnitude(), next = wayToBall(man, SyncSetting::interval).magnitude();
    return now < (next > now ? stretched : reach);
}

/// It still falls, and his next step reaches it, too.
static bool canWaitUntilLower(const Player& man, XNumber time) {
    constexpr XNumber safe = 0.75_x, before = XNumber::half;       // metres
    const XVector2 next = wayToBall(man, SyncSetting::interval);
    return man.ball->GetPredictVelocity(SyncSetting::interval).y < 0 &&
           next.magnitude() < std::max(wayToBall(man, time).magnitude(), safe) &&
           XVector2::Dot(next, runOf(man).normalized()) < before;
}

/// It comes past him as he runs: he knocks it on to where he runs, as low as he can reach it, but beside an opponent at once.
static bool knockOn(Player& man) {
    if (!comesToRunner(man)) return false;
    if (takeOnBody(man)) return true;
    const bool isHurried = isContested(man);
    const auto drops = dropsTo(*man.ball, reachOfHead(isHurried));
    if (!drops || !isInReach(man, *drops) || !canKnockOn(man) || (!isHurried && canWaitUntilLower(man, *drops))) return false;
    return playOn(man, keptInPlay(man, pastOpponents(man).x0z()), *drops);
}

/// He has knocked it on, and the stick points elsewhere since.
static bool hopsAstray(const Player& man) {
    constexpr int aside = 30;                          // degrees
    return man.ball->CheckKickType(BallKickType::Dribble) && !hasJustDoneTrick(man) &&
           XVector2::Angle(man.ball->curVelocity.xz(), stickOf(man)) > aside;
}

/// What he has taken down with his chest or thigh still falls or bounces: his next step plays it on once it is low enough.
static bool playBounce(Player& man) {
    constexpr XNumber reach = 0.9_x, slow = 2, faster = 1.5_x;     // metres, m/s
    const Football& ball = *man.ball;
    const bool isOwn = ball.pLastKickPlayer() == &man && (ball.CheckKickType(BallKickType::StopBall) || hopsAstray(man));
    const bool isAtFoot = body::ankle <= ball.position.y && ball.position.y <= body::knee && wayToBall(man).magnitude() <= reach;
    if (!isToRun(man) || !isOwn || !isAtFoot || man.getCurA3dCfg()) return false;
    XVector3 forward = stickOf(man).x0z();
    XNumber speed = std::max(slow, XVector2::Dot(runOf(man), stickOf(man)) + faster);
    keepInPlay(man, forward, speed);
    return playOn(man, forward * speed);
}

// ---- running with it ----

static constexpr XNumber overHead = 2.2_x;             // metres

/// His user wants nothing else than to run with it.
static bool isOnlyToRun(const Player& man) {
    const PlayerInput& input = man.pInputInfo;
    const bool doesTrick = input.gestureHold || input.gestureHoldAttack || input.code_gesture > 0 ||
                           man.motionEntity.NeedSpike() || hasJustDoneTrick(man);
    return isToRun(man) && man.executionCom.inputGoalType == XGoalHeadTypeEnum::Top_GetBall && !doesTrick;
}

/// His own, no higher than `highest`, and no foot is on its way to do anything else with it.
static bool hasBallInStride(const Player& man, XNumber reach, XNumber highest) {
    constexpr XNumber beside = 0.4_x, ahead = 1.1_x;   // metres
    if (!isOnlyToRun(man) || !hasOwnBall(man) || man.ball->position.y > highest) return false;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    if (touch && !touch->isDribble() && man.CurMotionTime() < touch->preJudgeTime) return false;
    const XVector2 stick = stickOf(man), way = wayToBall(man);
    const XNumber along = XVector2::Dot(way, stick);
    const bool isAhead = 0 < along && along < ahead && (way - stick * along).magnitude() < beside;
    return isAhead || way.magnitude() < reach;
}

/// He is not at his pace yet where the stick points: he runs as he does without a ball, and his feet take it along. The movement
/// of a touch would hold him back, and so would the way round to behind the ball. Nor does he wait for one that falls or hops.
static bool carriesBall(const Player& man) {
    constexpr int pace = 5;                            // m/s
    return hasBallInStride(man, stride, overHead) && XVector2::Dot(runOf(man), stickOf(man)) < pace;
}

bool runsWithBall(Player& man) {
    constexpr int far = 8;                             // metres
    if (!hasFreeFeet(man) || !carriesBall(man)) return false;
    man.motionEntity.pMoveTargetPoint = man.position() + man.inputWorldDirection().normalized() * far;
    man.motionEntity.isFollowBall = false;
    return true;
}

/// The ball with which a user's man runs rolls beside the way where his user points now.
static bool rollsAstray(const Player& man) {
    const int aside = man.isInActionGoal(XGoalTypeEnum::DribblePlanMove) ? 5 : 10;     // degrees: his next touch may be far off
    const Football& ball = *man.ball;
    return isSteeredInPlay(man) && man.HasInputDirection() && ball.pLastKickPlayer() == &man &&
           ball.curVelocity != XVector3::zero && XVector2::Angle(ball.curVelocity.xz(), man.inputWorldDirection().xz()) > aside;
}

/// Or it is to turn with him. Who only runs after it has no touch under way that would turn it, too.
static bool mayCarryBall(const Player& man) {
    const XNumber near = man.getCurA3dCfg() ? stride : reachOfStep(man);
    return carriesBall(man) || (hasBallInStride(man, near, body::thigh) && rollsAstray(man));
}

/// His feet have not touched it just now, and reach it.
static bool reachesAgain(const Player& man) {
    const Football& ball = *man.ball;
    const bool isOnItsWay = XVector2::Angle(ball.curVelocity.xz(), stickOf(man)) < 45;
    const XNumber since = man.match->realTimePassed - ball.lastBeKickedTime;
    return wayToBall(man).magnitude() <= reachOfStep(man) && ball.position.y <= body::thigh &&
           since >= (isOnItsWay ? SyncSetting::ms166 : SyncSetting::ms066);
}

/// His way in so many seconds, as he turns and gets faster.
static XVector2 runWithBall(const Player& man, XNumber time) {
    constexpr XNumber faster = 9, afterTurn = 6;       // m/s², m/s
    const XVector2 stick = stickOf(man), run = runAfterTouch(man);
    const XVector2 change = stick * std::max(afterTurn, XVector2::Dot(run, stick)) - run;
    return run * time + change.normalized() * (std::min(change.magnitude(), faster * time) * time / 2);
}

/// It will be before his feet at his next step anyway. A sprinter who bends his way would run straight on after it.
static bool rollsBeforeFeet(const Player& man) {
    constexpr XNumber soon = 0.2_x, near = 0.3_x;      // seconds, metres
    const XVector2 stick = stickOf(man), then = man.ball->GetPredictPos(soon).xz() - man.position2D() - runWithBall(man, soon);
    const XNumber along = XVector2::Dot(then, stick);
    return along > near && (then - stick * along).magnitude() < near && !(sprintsOn(man) && rollsAstray(man));
}

static bool carryBall(Player& man) {
    constexpr XNumber step = 0.4_x, before = 0.6_x;    // seconds, metres
    if (!mayCarryBall(man) || !reachesAgain(man) || rollsBeforeFeet(man)) return false;
    const BallRollConfig& roll = DribbleAreaDataModule::Instance().stableSpeedUpCfg();
    const XVector2 next = runWithBall(man, step) + stickOf(man) * before - wayToBall(man);
    XVector3 forward = next.normalized().x0z();
    XNumber speed = BallRollCalculator::calculate_speed(next.magnitude(), step, roll);
    keepInPlay(man, forward, speed);
    return playOn(man, forward * speed, 0, &roll);
}

// ---- a kick or a stop for which no movement was begun ----

/// His own ball rolls away from him: his next step takes the pace off it, and it stays before his feet.
static bool holdForKick(Player& man) {
    constexpr XNumber reach = 1.1_x, heel = XNumber::half, low = 0.4_x;    // metres
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const bool isOwn = hasOwnBall(man) && isAtFeet(*man.ball) && man.ball->position.y <= low;
    if (!kicksAtOnce(man) || !isOwn || (touch && touch->isKick())) return false;
    const XVector2 way = wayToBall(man);
    if (way.magnitude() > (XVector2::Dot(way, man.Forward2D) < 0 ? heel : reach) ||
        XVector2::Dot(way.normalized(), approach(man)) < XNumber::half) return false;
    return playOn(man, keptInPlay(man, runOf(man).x0z()));
}

/// Whatever is next to the ball plays it.
static bool kickNow(Player& man, XNumber time, XNumber height) {
    return shootsNow(man, time, height > body::hips) || clearsNow(man, time, height > body::hips) || passesNow(man, time, height > body::knee);
}

/// In how many seconds it meets him: before it hits his body, or as soon as it is near and low enough for his head.
static std::optional<XNumber> whenItMeets(const Player& man) {
    constexpr XNumber reach = 0.9_x, trunk = 0.3_x;    // metres
    const auto before = comesWithin(man, reach, false, trunk), comes = before ? before : comesWithin(man, reach);
    const auto drops = dropsTo(*man.ball, reachOfHead(true));
    if (!comes || !drops) return {};
    const XNumber time = std::max(*comes, *drops);
    return wayToBall(man, time).magnitude() <= reach ? std::optional(time) : std::nullopt;
}

/// He was asked for it so late that the ball is there before a foot or his head can swing, or none fits it.
static bool kickLate(Player& man) {
    constexpr int fast = 5;                            // m/s
    if (!kicksAtOnce(man) || !isFree(man) || approach(man).magnitude() < fast || isTooHard(man) || isOurShot(man)) return false;
    const auto time = whenItMeets(man);
    return time && kickNow(man, *time, man.ball->GetPredictPos(*time).y);
}

/// He has knocked it on, or it has come off somebody.
static bool hopsBesideHim(const Player& man) {
    constexpr XNumber low = 0.3_x, fast = 5;           // metres, m/s
    const XNumber height = man.ball->position.y;
    return low <= height && height <= reachOfHead(true) && wayToBall(man).magnitude() <= reachOfStep(man) &&
           (hasTouchedLast(man) ? isAtFeet(*man.ball) : approach(man).magnitude() < fast);
}

/// A foot is on its way, or he has only just been asked, and the ball is high enough for a volley or a header.
static bool mayStillSwing(const Player& man) {
    const InputCmd* const asked = man.pInputInfo.pCurentCommand;       // a computer's man has none
    return man.getCurA3dCfg() || (man.ball->position.y > body::knee && asked && asked->age() <= SyncSetting::ms100);
}

/// He does not run on beside it until it is down.
static bool kickHopping(Player& man) {
    return kicksAtOnce(man) && isNobodyElses(man) && hopsBesideHim(man) && !mayStillSwing(man) && !isOurShot(man) &&
           kickNow(man, 0, man.ball->position.y);
}

/// The thumb rests, or a pass can't be sent on to the mate who is meant: his step stops the ball, and his body one in the air.
static bool stopLate(Player& man) {
    constexpr int fast = 5;                            // m/s
    if (!isSteeredInPlay(man) || isToRun(man) || !isFree(man) || approach(man).magnitude() < fast || isOurShot(man)) return false;
    if (takeOnBody(man)) {
        man.ball->SetKickType(BallKickType::StopBall);
        return true;
    }
    const auto nearest = rollsPast(man) ? comesWithin(man, stride) : std::nullopt;
    return nearest && playOn(man, keptInPlay(man, runOf(man).x0z()), *nearest);
}

// ---- a ball under his feet ----

/// A user's man is sent at an opponent's ball, and it is at his feet rather than at that one's.
static bool pressesNearer(const Player& man, const Player& holder) {
    const auto away = [&](const Player& one) { return XVector2::Distance(one.position2D(), man.ball->position2D()); };
    return man.IsManualControll() && holder.team != man.team && man.pInputInfo.pDefendDown && away(man) < away(holder);
}

/// A leg that was only in the way surprises nobody who runs after the ball. To another man's touch he has to react.
static bool hasSeenTouch(const Player& man) {
    const Football& ball = *man.ball;
    const Player& kicker = *ball.pLastKickPlayer();
    const bool isWon = &kicker == &man && ball.CheckKickType(BallKickType::Steal), isTheirs = kicker.camp != man.camp;
    const bool isNew = man.match->realTimePassed - ball.lastBeKickedTime < SyncSetting::ms100;
    return ball.CheckKickType(BallKickType::Capsule) || (!isNew && (isTheirs || isWon || runsOverOwnBall(man)));
}

static bool mayPlayUnderfoot(const Player& man) {
    constexpr XNumber low = 0.8_x, slow = 6;           // metres, m/s
    const GameMatch& match = *man.match;
    const Football& ball = *man.ball;
    if (match.GameStateType() != MatchStateEnum::eRunning || match.IsMatchNewbie() || !ball.pLastKickPlayer()) return false;
    const bool isHis = isNobodyElses(man) || pressesNearer(man, *ball.controlledPlayer());
    const bool isSlow = ball.curVelocity.magnitude() <= slow || (man.IsManualControll() && runsOverOwnBall(man));
    return isHis && isSlow && ball.position.y <= low && hasSeenTouch(man) && !isReachingForBall(man);
}

/// From beside him it comes before his feet, or he would slow down to get behind it.
static void bringBeforeFeet(const Player& man, XVector3& forward, XNumber& speed) {
    constexpr XNumber soon = 0.4_x, before = 0.6_x;    // seconds, metres
    const XVector2 stick = stickOf(man), run = runAfterTouch(man);
    const XVector2 next = (run + stick * (3 * run.magnitude())) / 4 * soon + stick * before - wayToBall(man);
    forward = next.normalized().x0z();
    speed = std::max(speed, next.magnitude() / soon);
}

/// In a tussle the ball changes its way faster than a touch can be begun anew, and a sprinter would run over his own. Computers'
/// men do so only against a user: it keeps the tussle even.
static void playUnderfoot(Player& man) {
    constexpr XNumber reach = 0.4_x, slow = 1;         // metres, m/s
    const XVector2 run = runOf(man);
    const bool isOwn = runsOverOwnBall(man), isUsers = isOwn && man.IsManualControll();
    if (!mayPlayUnderfoot(man) || run.magnitude() < slow || (approach(man).magnitude() < slow && !isOwn)) return;
    const auto nearest = comesWithin(man, isUsers ? stride : reach, isOwn);
    if (!nearest) return;
    const bool turns = man.HasInputDirection() && !kicksAtOnce(man);       // while a kick is asked for the stick aims
    const XNumber turn = turns ? Math2D::Angle_Dir2Dir(run, man.inputWorldDirection().xz()) : 0;
    XVector3 forward = run.normalized().rotate(XIntMath::Clamp(turn, -45, 45)).x0z();
    XNumber speed = run.magnitude() * (XIntMath::Abs(turn) > 90 ? XNumber::half : XNumber::one) + 1;
    if (isOwn) speed = std::max(speed, speedToStayAhead(man, forward));
    if (isUsers) bringBeforeFeet(man, forward, speed);
    keepInPlay(man, forward, speed);
    playOn(man, forward * speed, *nearest);
}

void takeInStride(Player& man) {
    if (!isPrompt(man) || !hasFreeFeet(man)) return;
    const bool hasPlayedIt = holdForKick(man) || kickLate(man) || kickHopping(man) || stopLate(man) || carryBall(man) ||
                             knockOn(man) || playBounce(man);
    if (!hasPlayedIt) playUnderfoot(man);
}
