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

bool sprintsOn(const Player& man) {
    const XVector2 run = man.motionEntity.recordVelocity;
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
    const XVector2 run = man.motionEntity.recordVelocity;
    const XNumber pace = man.property->manager_property.extension_Speed.dribbleSpeed_speedup, speed = run.magnitude();
    return man.IsManualControll() && speed > pace ? run * (pace / speed) : run;
}

XNumber speedToStayAhead(const Player& man, XVector3 forward) {
    constexpr XNumber before = XNumber::half, step = XNumber::half, faster = 1;      // metres, seconds, m/s
    if (!sprintsOn(man)) return 0;
    const XNumber run = XVector2::Dot(man.motionEntity.recordVelocity, forward.xz());
    const XNumber ahead = XVector2::Dot(man.ball->position2D() - man.position2D(), forward.xz());
    const XNumber fastest = man.property->manager_property.extension_Speed.dribbleSpeed_speedup + 1.5_x;
    return std::min(fastest, run + faster + std::max(XNumber::zero, before - ahead) / step);
}

/// The ball that he has played on for himself is under his body, and gets no farther ahead. A trick takes it elsewhere.
static bool runsOverOwnBall(const Player& man) {
    const Football& ball = *man.ball;
    const bool isOwn = ball.pLastKickPlayer() == &man && isAtFeet(ball);
    if (!isOwn || !sprintsOn(man) || man.match->realTimePassed - man.time_lastGesture < 1) return false;
    const XVector2 run = man.motionEntity.recordVelocity, way = run.normalized();
    return XVector2::Dot(way, ball.position2D() - man.position2D()) < 0.2_x && XVector2::Dot(way, ball.curVelocity.xz() - run) < XNumber::half;
}

/// A user's man is sent at an opponent's ball, and it is at his feet rather than at that one's.
static bool pressesNearer(const Player& man, const Player& holder) {
    const auto away = [&](const Player& one) { return XVector2::Distance(one.position2D(), man.ball->position2D()); };
    return man.IsManualControll() && holder.team != man.team && man.pInputInfo.pDefendDown && away(man) < away(holder);
}

/// In a tussle the ball changes its way faster than a touch can be begun anew. Computers' men do so only against a user: it keeps the
/// tussle even.
static bool mayTakeInStride(const Player& man) {
    constexpr XNumber low = 0.8_x, slow = 6;           // metres, m/s
    const GameMatch& match = *man.match;
    const Football& ball = *man.ball;
    const Player *const kicker = ball.pLastKickPlayer(), *const holder = ball.controlledPlayer();
    if (match.GameStateType() != MatchStateEnum::eRunning || match.IsMatchNewbie() || !kicker ||
        (holder && holder != &man && !pressesNearer(man, *holder)) || ball.position.y > low ||
        (ball.curVelocity.magnitude() > slow && !(man.IsManualControll() && runsOverOwnBall(man)))) return false;
    // A leg that was only in the way surprises nobody who runs after the ball. To another man's touch he has to react.
    const bool isBumped = ball.CheckKickType(BallKickType::Capsule), isWon = kicker == &man && ball.CheckKickType(BallKickType::Steal);
    const bool isTheirs = kicker->camp != man.camp, isNew = match.realTimePassed - ball.lastBeKickedTime < SyncSetting::ms100;
    if (!isBumped && (isNew || !(isTheirs || isWon || runsOverOwnBall(man)))) return false;
    return !isReachingForBall(man);
}

static constexpr XNumber stride = 0.8_x;               // metres from him: so far his next step reaches

/// His running feet touch it, `nearest` seconds from now, and he has it.
static bool playOn(Player& man, XVector3 velocity, XNumber nearest = 0, const BallRollConfig* roll = nullptr) {
    kickBall(man, velocity, nearest, {.refreshKickType = false, .roll = roll});
    man.ball->SetKickType(BallKickType::Dribble);
    man.match->RequestGetBallControllAuthorityImmediately(man);
    return true;
}

/// Seconds until a ball that moves past him is nearest, or so many metres `before`, if that is within this frame and within his reach. One that
/// `isThere` does not come any nearer, and he does not wait for it.
static std::optional<XNumber> comesWithin(const Player& man, XNumber reach, bool isThere = false, XNumber before = 0) {
    const XVector2 way = man.ball->position2D() - man.position2D(), comes = man.ball->curVelocity.xz() - man.motionEntity.recordVelocity;
    const XNumber left = -XVector2::Dot(way, comes) - before * comes.magnitude();
    const XNumber time = isThere ? XNumber::zero : std::max(XNumber::zero, left / comes.sqrMagnitude());
    return time < SyncSetting::interval && (way + comes * time).magnitude() <= reach ? std::optional(time) : std::nullopt;
}

/// He stands on his feet, and nobody has just taken the ball off them.
static bool hasFreeFeet(const Player& man) {
    constexpr XNumber upright = 0.7_x;                 // metres
    return man.hipsHeight() >= upright && !isTackled(man) && !man.isInActionGoal(XGoalTypeEnum::Collision);
}

/// He has touched it last, and nobody else has it.
static bool hasOwnBall(const Player& man) {
    const Player* const holder = man.ball->controlledPlayer();
    return man.ball->pLastKickPlayer() == &man && (!holder || holder == &man);
}

/// Half a second later it comes down before his feet where the stick points. Only if an opponent stands or runs into its way it goes past him,
/// out of reach of his leg: one beside or behind it is no reason to. He cannot turn at once: until then his old run still carries him on. Any
/// farther ahead his next step would not reach it when the stick turns or a kick is asked for, and theirs would.
static XVector2 pastOpponents(const Player& man) {
    constexpr XNumber soon = XNumber::half, drift = 0.32_x, gets = 1.2_x, before = 0.7_x, farther = XNumber::half;     // seconds, metres
    constexpr XNumber body = 0.45_x, leg = 0.7_x, better = 0.1_x;  // metres
    const XVector2 at = man.ball->position2D(), way = at - man.position2D(), run = man.motionEntity.recordVelocity;
    XVector2 best;
    XNumber most = -1;
    for (const int aside : {0, 20, -20, 40, -40}) {
        const XVector2 to = man.inputWorldDirection().xz().normalized().rotate(aside);
        const XNumber ahead = gets + std::max(before, XVector2::Dot(way, to) + farther);
        const XVector2 velocity = (run * drift + to * ahead - way) / soon;
        const XNumber clear = aside == 0 ? body : leg;
        XNumber room = clear;
        for (const Player* opponent : man.oppTeam->playerList) {
            const XVector2 his = opponent->position2D() - at, comes = velocity - opponent->motionEntity.recordVelocity;
            const XNumber time = std::min(soon, XVector2::Dot(his, comes) / std::max(XNumber::one, comes.sqrMagnitude()));
            if (time > 0) room = std::min(room, (his - comes * time).magnitude());
        }
        if (room < clear && room <= most + better) continue;
        most = room;
        best = velocity;
        if (room == clear) break;
    }
    return best;
}

/// The ball is anybody's, or counts as his already because he is so near, and he has begun no touch of it.
static bool isFree(const Player& man) {
    const Player* const holder = man.ball->controlledPlayer();
    return !hasTouchedLast(man) && (!holder || holder == &man) && !man.getCurA3dCfg();
}

/// An opponent is at it, too.
static bool isContested(const Player& man) {
    constexpr XNumber near = 1.5_x;                    // metres
    return std::ranges::any_of(man.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->position2D(), man.ball->position2D()) < near;
    });
}

/// So high he reaches it with his head. For a kick he jumps, and beside an opponent: that one would head it away before it is any lower.
static XNumber reachOfHead(bool jumps) { return jumps ? 2.1_x : 1.9_x; }

/// Seconds until it has dropped so far, if that is within this frame: an opponent's header does not wait for the next one.
static std::optional<XNumber> dropsTo(const Football& ball, XNumber height) {
    const XNumber now = ball.position.y, next = ball.GetPredictPos(SyncSetting::interval).y;
    if (now < height) return XNumber::zero;
    return next < height ? std::optional(SyncSetting::interval * ((now - height) / (now - next))) : std::nullopt;
}

/// He hardly moves, or is not to run with it, or it comes too fast to be played on in a run, and he has begun no touch in time: before it flies past
/// him he stops it with his body, and it drops where the stick points, before the feet of who is to run: he would else have to wait until it has got
/// past him. That one, and who is to kick, stops it with his back, too, unless it is a shot. Only a shot may come too hard for him.
static bool takeOnBody(Player& man, bool isHurried) {
    constexpr XNumber reach = 0.9_x;                   // metres
    constexpr int slow = 2, drops = 3, fastest = 18, sees = 120;   // m/s, degrees
    const Football& ball = *man.ball;
    const XVector2 run = man.motionEntity.recordVelocity, comes = ball.curVelocity.xz() - run;
    const XNumber speed = comes.magnitude();
    const bool isForHisFeet = isToRun(man) && run.magnitude() >= slow && speed <= fastestInRun;
    const bool isShot = ball.CheckKickType(BallKickType::Shoot), mayUseBack = (isToRun(man) || kicksAtOnce(man)) && !isShot;
    if (speed < slow || (isShot && speed > fastest) || isForHisFeet || (!mayUseBack && XVector2::Angle(man.Forward2D, -comes) > sees)) return false;
    const auto nearest = comesWithin(man, reach);
    if (!nearest) return false;
    const XNumber height = ball.GetPredictPos(*nearest).y;
    if (height < body::knee || height > reachOfHead(isHurried)) return false;
    const XVector2 velocity = isToRun(man) ? pastOpponents(man) : run / 2 + man.inputWorldDirection().xz().normalized() * drops;
    return playOn(man, keptInPlay(man, velocity.x0z()), *nearest);
}

/// A ball in the air that he goes for, and he is to run on with it.
static bool comesToRunner(const Player& man) {
    const bool wantsIt = man.Goal() == XGoalHeadTypeEnum::Top_GetBall || (man.Goal() == XGoalHeadTypeEnum::Top_FreeMoves && man.speedUpKeydown());
    return isToRun(man) && wantsIt && comesInAir(man) && isFree(man);
}

/// It comes no faster than his steps can play it on, and he runs already or sets off.
static bool isForHisSteps(const Player& man) {
    constexpr int slow = 2;                            // m/s
    const XVector2 run = man.motionEntity.recordVelocity;
    return (man.ball->curVelocity.xz() - run).magnitude() <= fastestInRun && (run.magnitude() >= slow || setsOff(man));
}

bool knocksOn(const Player& man) { return comesToRunner(man) && hasFreeFeet(man) && isForHisSteps(man); }

/// A ball in the air that comes past him as he runs, and no other touch that he has begun: he knocks it on to where he runs, as low as he can
/// reach it, and it stays ahead of him. With an opponent near he does so at once, off his thigh or chest. Nor does a sprinter let it fly past
/// because he no longer goes for it.
static bool knockOn(Player& man) {
    constexpr XNumber reach = 0.9_x, stretched = 1.1_x, safe = 0.75_x, before = XNumber::half;        // metres
    const Football& ball = *man.ball;
    const XVector2 run = man.motionEntity.recordVelocity;
    if (!comesToRunner(man)) return false;
    const bool isHurried = isContested(man);
    if (takeOnBody(man, isHurried)) return true;
    const auto drops = dropsTo(ball, reachOfHead(isHurried));
    if (!drops) return false;
    const XVector2 way = ball.GetPredictPos(*drops).xz() - man.position2D() - run * *drops;
    const XVector2 nextWay = ball.GetPredictPos(SyncSetting::interval).xz() - man.position2D() - run * SyncSetting::interval;
    const XNumber reaches = nextWay.magnitude() > way.magnitude() ? stretched : reach;         // a moment later it is gone
    if (way.magnitude() >= reaches || !isForHisSteps(man)) return false;
    const bool comesLower = ball.GetPredictVelocity(SyncSetting::interval).y < 0 && nextWay.magnitude() < std::max(way.magnitude(), safe) &&
                            XVector2::Dot(nextWay, run.normalized()) < before;
    if (comesLower && !isHurried) return false;
    return playOn(man, keptInPlay(man, pastOpponents(man).x0z()), *drops);
}

/// How far his next step reaches: a sprinter stretches for a ball ahead of him, also when his user has just let go of that button.
static XNumber reachOfStep(const Player& man) {
    constexpr int sprint = 6;                          // m/s
    const XVector2 run = man.motionEntity.recordVelocity;
    const bool sprints = man.speedUpKeydown() || (man.IsManualControll() && run.magnitude() > sprint);
    return sprints && XVector2::Dot(man.ball->position2D() - man.position2D(), run) > 0 ? 1.05_x : stride;
}

/// Whoever turns the stick as the ball arrives still gets it: that says where he takes it. While he runs fast the other way it waits for him.
bool takeAlong(Player& man) {
    constexpr XNumber soon = XNumber::half, drift = 0.36_x, lead = 2, least = 4, fast = 4, slow = 2;       // seconds, metres, m/s
    const Football& ball = *man.ball;
    const XVector2 way = ball.position2D() - man.position2D(), run = man.motionEntity.recordVelocity, comes = ball.curVelocity.xz() - run;
    if (way.magnitude() > 2 || man.getCurA3dCfg() || !comesPast(man)) return false;
    const auto nearest = comesWithin(man, reachOfStep(man), way.magnitude() < XNumber::half || comes.magnitude() < slow);
    if (!nearest) return false;
    const XVector2 stick = man.inputWorldDirection().xz().normalized(), ahead = (run * drift + stick * lead - way) / soon;
    const XNumber leaves = XVector2::Dot(run, stick) < -fast ? XNumber::zero : least;
    const XVector2 velocity = ahead + stick * std::max(XNumber::zero, leaves - XVector2::Dot(ahead, stick));
    return playOn(man, keptInPlay(man, velocity.x0z()), *nearest);
}

/// What he has taken down with his chest or thigh still falls or bounces: his next step plays it on as soon as it is at a foot's height. So it
/// does with one that he has knocked on if the stick points elsewhere since.
static bool playBounce(Player& man) {
    constexpr XNumber reach = 0.9_x;                   // metres
    constexpr int aside = 30;                          // degrees
    const Football& ball = *man.ball;
    const XVector2 way = ball.position2D() - man.position2D(), stick = man.inputWorldDirection().xz().normalized();
    const bool isAstray = ball.CheckKickType(BallKickType::Dribble) && XVector2::Angle(ball.curVelocity.xz(), stick) > aside &&
                          man.match->realTimePassed - man.time_lastGesture >= 1;           // a trick goes its own way
    if (!isToRun(man) || ball.pLastKickPlayer() != &man || !(ball.CheckKickType(BallKickType::StopBall) || isAstray)) return false;
    if (ball.position.y < body::ankle || ball.position.y > body::knee || way.magnitude() > reach || man.getCurA3dCfg()) return false;
    const XVector2 run = man.motionEntity.recordVelocity;
    XVector3 forward = stick.x0z();
    XNumber speed = std::max(XNumber(2), XVector2::Dot(run, stick) + 1.5_x);
    keepInPlay(man, forward, speed);
    return playOn(man, forward * speed);
}

static constexpr XNumber overHead = 2.2_x;             // metres

/// His own, no higher than `highest`, and a user wants nothing else than to run with it.
static bool hasBallInStride(const Player& man, XNumber reach, XNumber highest) {
    constexpr XNumber beside = 0.4_x, ahead = 1.1_x;   // metres
    const Football& ball = *man.ball;
    const PlayerInput& input = man.pInputInfo;
    const bool doesTrick = input.gestureHold || input.gestureHoldAttack || input.code_gesture > 0 || man.motionEntity.NeedSpike() ||
                           man.match->realTimePassed - man.time_lastGesture < 1;
    if (!isToRun(man) || man.executionCom.inputGoalType != XGoalHeadTypeEnum::Top_GetBall || doesTrick || !hasOwnBall(man) ||
        ball.position.y > highest) return false;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    if (touch && !touch->isDribble() && man.CurMotionTime() < touch->preJudgeTime) return false;
    const XVector2 stick = man.inputWorldDirection().xz().normalized(), way = ball.position2D() - man.position2D();
    const XNumber along = XVector2::Dot(way, stick);
    const bool isAhead = 0 < along && along < ahead && (way - stick * along).magnitude() < beside;
    return isAhead || way.magnitude() < reach;
}

/// He is not at his pace yet where the stick points: he runs as he does without a ball, and his feet take it along. The movement of a touch
/// would hold him back, and so would the way round to behind the ball. Nor does he wait for one that falls or hops to come down.
static bool carriesBall(const Player& man) {
    constexpr int pace = 5;                            // m/s
    return hasBallInStride(man, stride, overHead) &&
           XVector2::Dot(man.motionEntity.recordVelocity, man.inputWorldDirection().xz().normalized()) < pace;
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
    return isSteeredInPlay(man) && man.HasInputDirection() && ball.pLastKickPlayer() == &man && ball.curVelocity != XVector3::zero &&
           XVector2::Angle(ball.curVelocity.xz(), man.inputWorldDirection().xz()) > aside;
}

/// It is to be before his feet at his next step, as he turns and gets faster. Often it will be anyway, and he does not touch it, unless a
/// sprinter bends his way: he would run straight on after it.
static bool carryBall(Player& man) {
    constexpr XNumber soon = 0.2_x, step = 0.4_x, before = 0.6_x, near = 0.3_x, faster = 9, afterTurn = 6;         // seconds, metres, m/s², m/s
    const Football& ball = *man.ball;
    const XVector2 stick = man.inputWorldDirection().xz().normalized(), run = runAfterTouch(man);
    const XVector2 way = ball.position2D() - man.position2D();
    const bool isOnItsWay = XVector2::Angle(ball.curVelocity.xz(), stick) < 45;
    if (way.magnitude() > reachOfStep(man) || ball.position.y > body::thigh ||
        man.match->realTimePassed - ball.lastBeKickedTime < (isOnItsWay ? SyncSetting::ms166 : SyncSetting::ms066)) return false;
    const XVector2 change = stick * std::max(afterTurn, XVector2::Dot(run, stick)) - run;
    const auto runs = [&](XNumber time) {
        return run * time + change.normalized() * (std::min(change.magnitude(), faster * time) * time / 2);
    };
    const XVector2 then = ball.GetPredictPos(soon).xz() - man.position2D() - runs(soon);
    const XNumber along = XVector2::Dot(then, stick);
    const bool bends = sprintsOn(man) && rollsAstray(man);
    if (!bends && along > near && (then - stick * along).magnitude() < near) return false;
    const BallRollConfig& roll = DribbleAreaDataModule::Instance().stableSpeedUpCfg();
    const XVector2 next = runs(step) + stick * before - way;
    XVector3 forward = next.normalized().x0z();
    XNumber speed = BallRollCalculator::calculate_speed(next.magnitude(), step, roll);
    keepInPlay(man, forward, speed);
    return playOn(man, forward * speed, 0, &roll);
}

/// A kick is asked for, and his own ball rolls away from him: his next step takes the pace off it, and it stays before his feet.
static bool holdForKick(Player& man) {
    constexpr XNumber reach = 1.1_x, heel = XNumber::half, low = 0.4_x;     // metres
    const Football& ball = *man.ball;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const bool isOwn = hasOwnBall(man) && isAtFeet(ball);
    if (!kicksAtOnce(man) || !isOwn || (touch && touch->isKick()) || ball.position.y > low) return false;
    const XVector2 way = ball.position2D() - man.position2D(), run = man.motionEntity.recordVelocity;
    if (way.magnitude() > (XVector2::Dot(way, man.Forward2D) < 0 ? heel : reach) ||
        XVector2::Dot(way.normalized(), ball.curVelocity.xz() - run) < XNumber::half) return false;
    return playOn(man, keptInPlay(man, run.x0z()));
}

/// A kick was asked for so late that the ball is there before a foot or his head can swing, or none fits it: whatever it meets plays it. He does
/// not wait until it has hit his body, unless it is too high or too far off before that: one that flies over him he heads as soon as it has dropped
/// far enough.
static bool kickLate(Player& man) {
    constexpr XNumber reach = 0.9_x, trunk = 0.3_x, hips = 1;        // metres
    constexpr int fast = 5, fastest = 18;              // m/s
    const Football& ball = *man.ball;
    const XVector2 run = man.motionEntity.recordVelocity;
    const XNumber speed = (ball.curVelocity.xz() - run).magnitude();
    const bool isTooHard = ball.CheckKickType(BallKickType::Shoot) && speed > fastest;
    if (!kicksAtOnce(man) || !isFree(man) || speed < fast || isTooHard || isOurShot(man)) return false;
    const auto before = comesWithin(man, reach, false, trunk), comes = before ? before : comesWithin(man, reach);
    const auto drops = dropsTo(ball, reachOfHead(true));
    if (!comes || !drops) return false;
    const XNumber time = std::max(*comes, *drops);
    const XVector3 place = ball.GetPredictPos(time);
    if (XVector2::Distance(place.xz(), man.position2D() + run * time) > reach) return false;
    return shootsNow(man, time, place.y > hips) || passesNow(man, time, place.y > body::knee);
}

/// No foot swings for the kick that he is asked for, and the ball hops or drops beside him: one that he has knocked on, or that has come off
/// somebody. Whatever is next to it plays it, and he does not run on beside it until it is down. Above his knee a foot or his head may still be about
/// to swing for it.
static bool kickHopping(Player& man) {
    constexpr XNumber low = 0.3_x, hips = 1;           // metres
    constexpr int fast = 5;                            // m/s
    const Football& ball = *man.ball;
    const Player* const holder = ball.controlledPlayer();
    const InputCmd* const asked = man.pInputInfo.pCurentCommand;       // a computer's man has none
    const XNumber height = ball.position.y;
    if (!kicksAtOnce(man) || (holder && holder != &man) || man.getCurA3dCfg() || height < low || height > reachOfHead(true) ||
        XVector2::Distance(ball.position2D(), man.position2D()) > reachOfStep(man)) return false;
    const bool staysWithHim = hasTouchedLast(man) ? isAtFeet(ball) : (ball.curVelocity.xz() - man.motionEntity.recordVelocity).magnitude() < fast,
               mayStillSwing = height > body::knee && asked && asked->age() <= SyncSetting::ms100;
    if (!staysWithHim || mayStillSwing || isOurShot(man)) return false;
    return shootsNow(man, 0, height > hips) || passesNow(man, 0, height > body::knee);
}

/// The thumb rests, or the ball flashes past and can't be passed on to the mate who is meant: his step stops it, and his body one in the air.
static bool stopLate(Player& man) {
    constexpr int fast = 5;                            // m/s
    const Football& ball = *man.ball;
    const XVector2 run = man.motionEntity.recordVelocity;
    if (!isSteeredInPlay(man) || isToRun(man) || !isFree(man) || (ball.curVelocity.xz() - run).magnitude() < fast || isOurShot(man)) return false;
    if (takeOnBody(man, isContested(man))) {
        man.ball->SetKickType(BallKickType::StopBall);
        return true;
    }
    const auto nearest = rollsPast(man) ? comesWithin(man, stride) : std::nullopt;
    return nearest && playOn(man, keptInPlay(man, run.x0z()), *nearest);
}

void takeInStride(Player& man) {
    constexpr XNumber reach = 0.4_x, slow = 1;         // metres, m/s
    if (!isPrompt(man) || !hasFreeFeet(man)) return;
    // Who only runs after it has no touch under way that would turn the ball, too.
    const XNumber near = man.getCurA3dCfg() ? stride : reachOfStep(man);
    if (holdForKick(man) || kickLate(man) || kickHopping(man) || stopLate(man)) return;
    if ((carriesBall(man) || (hasBallInStride(man, near, body::thigh) && rollsAstray(man))) && carryBall(man)) return;
    if (knockOn(man) || playBounce(man) || !mayTakeInStride(man)) return;
    const Football& ball = *man.ball;
    const XVector2 run = man.motionEntity.recordVelocity, way = ball.position2D() - man.position2D(), comes = ball.curVelocity.xz() - run;
    const bool isOwn = runsOverOwnBall(man), isUsers = isOwn && man.IsManualControll();        // his next step takes it along
    if (run.magnitude() < slow || (comes.magnitude() < slow && !isOwn)) return;
    const auto nearest = comesWithin(man, isUsers ? stride : reach, isOwn);
    if (!nearest) return;
    // As his body turns with it. While a kick is asked for the stick aims.
    const XNumber turn = man.HasInputDirection() && !kicksAtOnce(man) ? Math2D::Angle_Dir2Dir(run, man.inputWorldDirection().xz()) : 0;
    XVector3 forward = run.normalized().rotate(XIntMath::Clamp(turn, -45, 45)).x0z();
    XNumber speed = run.magnitude() * (XIntMath::Abs(turn) > 90 ? XNumber::half : XNumber::one) + 1;
    if (isOwn) speed = std::max(speed, speedToStayAhead(man, forward));
    if (isUsers) {                                     // from beside him it comes before his feet, or he would slow down to get behind it
        constexpr XNumber soon = 0.4_x, before = 0.6_x;            // seconds, metres
        const XVector2 stick = man.inputWorldDirection().xz().normalized(), on = runAfterTouch(man);
        const XVector2 next = (on + stick * (3 * on.magnitude())) / 4 * soon + stick * before - way;
        forward = next.normalized().x0z();
        speed = std::max(speed, next.magnitude() / soon);
    }
    keepInPlay(man, forward, speed);
    playOn(man, forward * speed, *nearest);
}
