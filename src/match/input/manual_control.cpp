#include "match/input/manual_control.h"

#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "match/touches/touch_fit.h"
#include "math/geometry3d.h"

MatchManualComponent::MatchManualComponent(GameMatch& match)
    : match(match), pools{InputCmdPool(*match.charges), InputCmdPool(*match.charges)} {
    match.charges->setEnergyId(0);
}

// ---- moving ----

XVector3 GetInputDir(XVector3 stick, const Player& player) {
    const FreeMoveConfig& config = FreeMoveConfig::Singleton();
    if (stick == XVector3::zero) return player.position();
    const XVector3 toBall = (player.ball->GetPredictPos(config.PredictBallTime) - player.position()).xz().x0z();
    const XNumber angle = -MathUtil::GetRealAngle(toBall, stick), size = XIntMath::Abs(angle);
    // All the way for small angles, and less and less up to the second one.
    const XNumber a = config.CorrectParamA, b = config.CorrectParamB;
    const XNumber rest = b / (b - a) * size - a * b / (b - a);
    const XNumber correction = size - XIntMath::Min(size, XIntMath::Max(0, rest));
    bool bends = player.team->isAttacking;
    if (!bends) {                                      // a defender isn't pulled away from his goal
        const XVector3 toGoal = (player.team->OwnDoor->getCenter() - player.position2D()).x0z();
        const XNumber goal = -MathUtil::GetRealAngle(toGoal, toBall);
        bends = XIntMath::Approximately(goal, 0) || (goal > 0 && angle > 0) || angle < 0;
    }
    const XVector3 way = bends ? stick.rotate(angle > 0 ? -correction : correction) : stick;
    const XNumber ahead = player.speedUpKeydown() ? config.DisSpeedUpDirection : config.DisNomalDirection;
    return player.position() + way.normalized() * ahead;
}

XNumber Thumbs::energy(const InputCmd& command) const { return command.getEnergy(*match.charges); }

void Thumbs::freeMove() const {
    player.motionEntity.pMoveTargetPoint = GetInputDir(input.pInputWorldDirection(), player);
    request(XGoalHeadTypeEnum::Top_FreeMoves);
}

// ---- one frame ----

/// Without a direction he turns away from an opponent who is shoving him, and shields the ball that he has.
static void shieldBall(const Thumbs& now) {
    const Player& player = now.player;
    if (player.HasInputDirection() || now.match.authorityController != &player || player.Goal() != XGoalHeadTypeEnum::Top_GetBall) return;
    const Player* const rival = player.oppTeam->GetNearest(player.position());
    if (!rival || rival->Goal() != XGoalHeadTypeEnum::Top_Collision) return;
    const XVector2 away = player.position2D() - rival->position2D();
    if (away.magnitude() >= 2) return;
    if (!now.match.groundData->CheckInDistance(now.ball.position2D() + away.normalized() * 4, 1)) return;
    now.input.setInputWorldDirection(away.normalized().x0z());
    now.input.gestureHold = true;
}

/// An opponent, or his own body, has knocked the ball away since he was asked for the kick. Unless his foot swings by then, it would
/// come too late, and out of another place. So would a shot if he has to run after such a ball for a second. A pass he can play from there, too.
static void dropKickThatIsGone(const Thumbs& now, bool comes) {
    constexpr XNumber patience = 0.8_x;                // seconds
    constexpr int chase = 1;
    const Player* const kicker = now.ball.pLastKickPlayer();
    const Area3DDataConfigItem* const touch = now.player.getCurA3dCfg();
    const bool isKnocked = kicker && (kicker->team != now.player.team || now.ball.CheckKickType(BallKickType::Capsule));
    if (!isKnocked || (touch && touch->isKick())) return;
    const XNumber since = std::max(patience, now.match.realTimePassed - now.ball.lastBeKickedTime);
    now.pool.dropKicksAfter(since);
    if (!comes) now.pool.dropKicksAfter(chase, true);
}

/// An opponent stood right before his foot, or poked at the ball in that moment, and it still lies there. Nobody asks twice for the same shot: he
/// tries it again, but it has to come soon, or his user has something else in mind. So he has after a pass, in whose way that one still stands: his
/// man only fetches the ball, as if he had pressed for it, until his thumbs can have answered. Before that the stick says where the pass was to go.
static void goOnWhenBlocked(const Player& player, InputCmdPool& pool) {
    constexpr XNumber justNow = 0.1_x, beside = 1.3_x, already = 0.4_x, unseen = 0.35_x;     // seconds, metres, seconds of his patience
    const Football& ball = *player.ball;
    if (!isSentBack(player) || player.match->realTimePassed - ball.lastBeKickedTime > justNow ||
        XVector2::Distance(player.position2D(), ball.position2D()) > beside) return;
    for (InputCmd& command : pool.mCommands) {
        if (command.pType != InputType::Energy || !command.isDoing()) continue;
        if (command.pEnergyType == EnergyType::Shoot) command.comeDue(command.pDurationDown, already);
        else {
            command.clear();
            pool.getCommand(CmdType::Defend_Defend).becomeDueFor(unseen);
        }
        pool.mNoInputTime = 0;
    }
}

/// His user had another man when he asked for it, who could not play it. He does so too if he gets to the ball soon, or if it comes to him, and
/// else goes where he is steered, as he does when his user sprints off with the ball. What an opponent has kicked since is another ball. One
/// that has come off somebody he may still shoot, but not pass as was meant from elsewhere.
static void dropKickOfAnother(const Thumbs& now, bool comes) {
    constexpr XNumber soon = 0.4_x, reach = 1.5_x;     // seconds, metres
    const XNumber steered = now.match.realTimePassed - now.team.switchCoolTimer, kicked = now.match.realTimePassed - now.ball.lastBeKickedTime;
    const Player* const kicker = now.ball.pLastKickPlayer();
    const Area3DDataConfigItem* const touch = now.player.getCurA3dCfg();
    const bool isPlayed = kicker && !now.ball.CheckKickType(BallKickType::Capsule), isPassed = isPlayed && kicker->team == &now.team;
    if (isPassed || (touch && touch->isKick())) return;
    const bool setsOff = steered > 0 && now.isDue(CmdType::Attack_SpeedUp) && !now.input.pSpeedUp && now.player.HasInputDirection() &&
                         XVector2::Distance(now.player.position2D(), now.ball.position2D()) < reach;
    if (kicker) now.pool.dropKicksFrom(std::max(steered, kicked - blink), isPlayed && !kicker->IsGk());
    if (setsOff || (!comes && steered >= soon)) now.pool.dropKicksFrom(steered, true);
}

/// A kick that was asked for while the ball comes to him waits until it is there. Much later his user has something else in mind, and sooner
/// when he has to run after the ball, unless he has almost caught up with it and still points at their goal. While he stumbles beside it he
/// can't kick, and no time passes. As long as the button is down he still wants it.
static void keepKick(const Thumbs& now) {
    constexpr XNumber longest = 2.5_x, beside = 2;     // seconds, metres
    if (std::ranges::any_of(now.pool.mCommands, [](const InputCmd& command) { return command.isKick() && command.isHeld; })) return;
    const Player& player = now.player;
    const XVector2 toHim = player.position2D() - now.ball.position2D();
    const bool stumbles = player.Goal() == XGoalHeadTypeEnum::Top_Collision && toHim.magnitude() < beside;
    const XVector2 run = player.motionEntity.recordVelocity, roll = now.ball.curVelocity.xz();
    const XVector2 toGoal = player.oppTeam->OwnDoor->getCenter() - player.position2D();
    const bool isSoonThere = XVector2::Dot(roll - run, toHim) >= toHim.sqrMagnitude(),             // within a second
               stillAims = player.HasInputDirection() && XVector2::Angle(now.stick(), toGoal) < 45;
    const bool comes = player.WhetherGetBall == WhetherGetBall::PositiveGetBall && now.ball.controlledPlayer() != &player &&
                       ((isSoonThere && stillAims) || XVector2::Dot(roll, toHim) >= 0);
    dropKickThatIsGone(now, stumbles || comes);
    dropKickOfAnother(now, stumbles || comes);
    if (!stumbles && !comes) return;
    for (InputCmd& command : now.pool.mCommands)
        if (command.pType == InputType::Energy && command.pStatus == InputStatus::Wait2Do && command.mCancelTime < longest)
            command.pDurationWait2Do -= now.deltaTime * (stumbles ? 1 : 1 - command.mCancelTime / longest);
}

/// Nobody has it, and within so many seconds he will be there before everybody else. For a slow one, and for a header, he fights, though an opponent
/// would be sooner by a `moment`.
static bool isFirstOfAll(const Player& player, XNumber limit, XNumber moment = 0.25_x) {
    constexpr int slow = 8;                            // m/s
    const Football& ball = *player.ball;
    const XNumber time = timeToMeet(player), later = ball.curVelocity.magnitude() < slow || isOverHeads(ball) ? moment : 0;
    return time < limit && !whereTheyTakeIt(player, later) &&
           std::ranges::none_of(player.team->playerList, [&](const Player* mate) { return !mate->IsGk() && timeToMeet(*mate) < time; });
}

/// An opponent's foot was at it last, or it has come off his own body to where an opponent is nearer, it does not come to him, and he will not
/// simply be the first there. What he asks for in the next moment was meant for his own ball, if it was one.
static bool isFoughtFor(const Player& player) {
    constexpr XNumber unseen = 0.15_x, duel = 2.5_x, far = 5;                  // seconds, metres
    const Football& ball = *player.ball;
    const XVector2 way = player.position2D() - ball.position2D();
    const Player *const kicker = ball.pLastKickPlayer(), *const before = ball.lastNotNowKickPlayer;
    const Player* const rival = player.oppTeam->GetNearest(ball.position);
    const bool isBumped = ball.CheckKickType(BallKickType::Capsule) && way.magnitude() < far,
               isTheirs = kicker && kicker->team != player.team && (ball.controlledPlayer() == kicker || !isBumped),
               isLost = kicker == &player && isBumped && rival && XVector2::Distance(rival->position2D(), ball.position2D()) < way.magnitude();
    if (!(isTheirs || isLost) || XVector2::Dot(ball.curVelocity.xz(), way) > 0) return false;
    const bool wasTheirs = before && before->team != player.team, isSeen = player.match->realTimePassed - ball.lastBeKickedTime > unseen;
    return (wasTheirs || isSeen) && (way.magnitude() < duel || ball.controlledPlayer() || !isFirstOfAll(player, 1, 0));
}

/// It is at his feet, or nobody has it, and within so many seconds he will be the first there.
static bool isHisBall(const Player& player, XNumber limit) {
    constexpr XNumber unseen = 0.2_x;                  // seconds
    constexpr XNumber reach = 2, high = 1.5_x;         // metres
    const Football& ball = *player.ball;
    const Player* const holder = ball.controlledPlayer();
    const bool isTaken = holder && holder->team != player.team,
               hasIt = ball.pLastKickPlayer() == &player && ball.position.y < high &&
                       XVector2::Distance(player.position2D(), ball.position2D()) <= reach;
    if (isTaken) return hasIt && !ball.CheckKickType(BallKickType::Capsule);                       // it has come off him, or he has just won it
    return hasIt || (player.match->realTimePassed - ball.lastBeKickedTime > unseen && isFirstOfAll(player, limit));
}

/// Or it was his side's until just now.
static bool isMeantForHim(const Player& player, XNumber limit) {
    const Player* const kicker = player.ball->pLastKickPlayer();
    const bool isTheirs = kicker && kicker->team != player.team;
    return isHisBall(player, limit) || (!isTheirs && player.match->realTimePassed - player.team->time_defenceChange < blink);
}

/// He has dived, or gone down for a tackle, and nobody can have seen yet that his foot has won the ball: with the button of another man his user
/// wants one who stands. Who is asked to pass by a button of attack does so as he gets up.
static bool lies(const Player& player, bool isAskedToPass) {
    constexpr XNumber knees = 0.7_x;                   // metres: the hips of who stands or runs are higher
    const Football& ball = *player.ball;
    const bool hasWonIt = ball.pLastKickPlayer() == &player && player.match->realTimePassed - ball.lastBeKickedTime > blink;
    return hasDived(player) || player.Goal() == XGoalHeadTypeEnum::Top_SlideTackle || (!isAskedToPass && player.hipsHeight() < knees && !hasWonIt);
}

/// Not the ball's owner counts, but who has touched it: that is what a user sees. From farther off he shoots at once only a pass, or his
/// own ball at which an opponent has just poked. Before his own goal he clears one that nobody has, unless it is a pass to a free man.
/// Close to their goal who points at it means that, and not a ball on the way.
static InputCmdPool::Ball ballFor(Player& player, XVector2 stick, bool isHis, bool isAskedToPass) {
    constexpr XNumber close = 12, edge = 20, near = 25, farthest = 32, feet = 1.2_x, reach = 1.5_x, free = 6;   // metres
    const Football& ball = *player.ball;
    const Player *const kicker = ball.pLastKickPlayer(), *const holder = ball.controlledPlayer();
    const Player* const rival = player.oppTeam->GetNearest(ball.position);
    const XNumber away = XVector2::Distance(ball.position2D(), player.position2D());
    const bool isDribbled = kicker == &player && isAtFeet(ball) &&
                            !(rival && XVector2::Distance(rival->position2D(), ball.position2D()) < away);      // it has not got away from him
    const Player* const ownKicker = player.camp == TeamCamp::A ? ball.teamAlastKicker : ball.teamBlastKicker;
    const bool isStillHis = ownKicker == &player && away < feet;
    const bool isPassed = ball.lastKickIsPass() || (kicker && player.match->lastPassPlayer == kicker);    // or put back into play
    const XVector2 place = isPassed ? player.position2D() : ball.position2D();         // he will shoot from there
    const auto fromGoal = [&](XVector2 from) { return XVector2::Distance(from, player.oppTeam->OwnDoor->getCenter()); };
    const XNumber toGoal = fromGoal(place), toOwnGoal = XVector2::Distance(ball.position2D(), player.team->OwnDoor->getCenter());
    const bool fliesOut = isOverHeads(ball) && fromGoal(player.position2D()) >= near && fromGoal(firstMeeting(player)) >= near;
    const Player* const marker = player.oppTeam->GetNearest(player.position());
    const bool isPassToFreeMan = kicker && kicker->team == player.team && isPassed &&
                                 (!marker || XVector2::Distance(marker->position2D(), player.position2D()) > free);
    const XNumber besideGoal = XVector2::Angle(stick, player.oppTeam->OwnDoor->getCenter() - player.position2D());
    const bool isAtGoal = fromGoal(player.position2D()) < close && besideGoal < 20;
    const bool hasIt = holder && holder == kicker && holder->team != player.team && !ball.CheckKickType(BallKickType::Capsule);
    return {.isWon = !kicker || kicker->team == player.team,
            .isNearGoal = toGoal < near && !fliesOut,
            .isLoose = !holder && !isDribbled && (toOwnGoal > farthest || isPassToFreeMan) &&
                       (toGoal > farthest || !(isPassed || isStillHis)),
            .isBeforeGoal = kicker == &player && toGoal < edge,
            .isForGoal = stick != XVector2::zero && besideGoal < 45,
            .isHis = isHis,
            .isTheirs = hasIt && !(toGoal < near && isReachingForBall(player)),
            .isGone = away > reach,
            .isFought = isFoughtFor(player),
            .lies = lies(player, isAskedToPass),
            .steered = player.match->realTimePassed - player.team->switchCoolTimer,
            .isAimed = stick != XVector2::zero,
            .isChased = XVector2::Angle(stick, ball.position2D() - player.position2D()) < 45 && !isAtGoal};
}

static InputCmd* parse(const Thumbs& now, ControllMode mode) {
    switch (mode) {
        using enum ControllMode;
        case Attack: return doCommonad_Attack(now);
        case Defend: case Defend_NoSwitch: return doCommonad_Defend(now);
        case FreeKick_Defend: return doCommonad_Free_Defend(now);
        case GoalKeeper: return doCommonad_GK(now);
        case ThrowIn: return doCommonad_ThrowIn(now);
        case DoorKick: return doCommonad_GoalKick(now);
        case CornerKick: return doCommonad_CornerKick(now);
        case Kickoff: return doCommonad_Kickoff(now);
        case FreeKick_InDirect: return doCommonad_FreeKick_InDirect(now);
        case FreeKick_Direct: return doCommonad_FreeKick_Direct(now);
        case FreeKick_Quick: return doCommonad_FreeKick_Quick(now);
        case PenaltyKick: return doCommonad_PenaltyKick(now);
        case PenaltyDefend: case PenaltyDefend_HideUI: return doCommonad_PenaltyDefend(now);
        default:
            if (mode >= ControllMode::NewPlayer_Dribble && mode <= ControllMode::NewPlayer_HideUI) {
                now.input.code_gesture = 0;
                return doCommonad_NewPlayer(now);
            }
            XLogger::LogError("输入层未处理操作模式" + std::to_string(int(mode)));
            return nullptr;
    }
}

void MatchManualComponent::parsePlayerInput(InputWord word, Player& player, XNumber deltaTime) {
    if (match.IsMatch(MatchTypeEnum::Practice_StopBall)) return;
    MatchTeam& team = *player.team;
    InputCmdPool& pool = poolOf(team.camp);
    if (std::exchange(team.ActiveInputSoon, false)) pool.activeAll();
    goOnWhenBlocked(player, pool);
    const XVector2 stick = word.getHVDirection();
    const XVector2 direction = (team.cameraForward * stick.y + team.cameraRight * stick.x).xz();
    const ControllMode shown = word.getControllMode(match.IsMatchNewbie());
    const XNumber limit = pool.meansBallWithin(word, match.IsMatchNewbie());
    const bool attacks = shown == ControllMode::Attack, isPress = limit > 0, isHis = isPress && isMeantForHim(player, limit);
    const bool isAskedToPass = isPress && attacks && word.button() == pool.getCommand(CmdType::Attack_Pass).mCodeVlue;
    const ControllMode meant = pool.onLogicUpdate(word, match.IsMatchNewbie(), deltaTime, ballFor(player, direction, isHis, isAskedToPass));

    PlayerInput& input = player.pInputInfo;
    // He aims anew, and not where he looked when he last had his user.
    if (std::exchange(input.pInputCommandPool, &pool) != &pool) input.chargingInputWorld = {};
    input.setInputWorldDirection(direction.x0z().normalized());
    input.code_gesture = word.getGestureId();
    input.pDefendDown = false;
    input.gestureHold = word.getCodeState(10);
    input.gestureHoldAttack = word.getCodeState(11);
    const Thumbs now{player, pool, word, deltaTime};
    shieldBall(now);
    keepKick(now);
    if (match.IsMatchNewbie() && match.isShowingHelp()) input.setInputWorldDirection({});
    if (match.IsMatch(MatchTypeEnum::Practice_1)) {
        if (match.authorityController != &player) match.RequestGetBallControllAuthorityImmediately(player);
        player.WhetherGetBall = WhetherGetBall::PositiveGetBall;
    }

    InputCmd* const command = parse(now, meant == shown ? team.pControllMode.getProperty() : meant);
    input.setEnergy(command ? now.energy(*command) : 0);
    input.setIsCharging(command && command->needShowEnergyBar());
    input.pCurentCommand = command;
    player.motionEntity.needDirection = input.pInputWorldDirection();
    if (isPress && attacks && pool.hasAskedForMan) {   // not before: the charge of a kick that he gives up takes its aim along
        input.aimKick();
        team.RequestManualSwitch(true);
    }
}

// ---- both sides ----

/// He should go for the ball and does not.
static bool needForceUpdateControllerAI(const MatchTeam& team) {
    const Player* const steered = team.GetControllPlayer();
    return steered && steered->WhetherGetBall != WhetherGetBall::NotGetBall &&
           !steered->isInExpectGoal(XGoalHeadTypeEnum::Top_GetBall);
}

void updateSteered(GameMatch& match) {
    if (match.CheckUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate)) return;
    // Who is to kick off may ask for it before he is allowed to.
    const bool usersPlay = match.CheckUpdateFlag(GameMatch::UpdateFlag::ManualOperate) ||
                           match.GameStateType() == MatchStateEnum::eMidfielderKickoff;
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        if (usersPlay && team->controllerType == ControllerType::Manual) {
            if (Player* const steered = team->GetControllPlayer())
                match.comManual->parsePlayerInput({match.getClientInput(team->camp)}, *steered, SyncSetting::interval);
            continue;
        }
        if (match.GameStateType() == MatchStateEnum::eEntry) continue;
        const int every = team->autoDiff().freq;
        const bool isDue = every != 0 && match.FrameIndex % every == 0;
        if (team->needUpdateControllerAI || isDue || needForceUpdateControllerAI(*team)) UpdateAI(*team);
    }
}
