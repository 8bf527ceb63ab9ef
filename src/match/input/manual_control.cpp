#include "match/input/manual_control.h"

#include "config/settings/running.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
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

/// Press and tackle lie on the buttons of shot and high pass, and the ball changes sides faster than thumbs do. Far from both goals
/// who presses while nobody has it, or just after his buttons have changed, wants the ball. So does, anywhere, who asks for a tackle
/// before he can have seen them change. Who rests the stick aims at nobody: of him both hold for a second.
static void dropLatePress(const Thumbs& now) {
    constexpr int far = 25, own = 32;                  // metres
    constexpr XNumber tapsOn = 0.5_x;                  // seconds
    const auto isNew = [&](CmdType type) {
        return now.command(type).isPressing() && now.command(type).pDurationDown <= now.deltaTime;
    };
    const auto isFar = [&](const MatchTeam& side, int metres) {
        return XVector2::Distance(now.ball.position2D(), side.OwnDoor->getCenter()) > metres;
    };
    const Player* const kicker = now.ball.pLastKickPlayer();
    const bool isAiming = now.player.HasInputDirection();
    const auto isWithin = [&](XNumber seconds) { return now.pool.sinceDefended <= (isAiming ? seconds : XNumber::one); };
    const bool isAtHim = XVector2::Distance(now.ball.position2D(), now.player.position2D()) < 2;
    const bool isHis = (kicker == &now.player && isAtHim) || isOwnPass(now.team);
    const bool isLoose = !now.match.authorityController && !isHis;
    const bool wantsBall = (isWithin(tapsOn) || isLoose) && isFar(now.team, own) && isFar(*now.team.oppTeam, far);
    if (isNew(CmdType::Attack_Shoot) && wantsBall) now.command(CmdType::Attack_Shoot).clear();
    if (isNew(CmdType::Attack_PassHigh) && isWithin(blink)) now.command(CmdType::Attack_PassHigh).clear();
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
    const XVector2 stick = word.getHVDirection();
    const XVector2 direction = (team.cameraForward * stick.y + team.cameraRight * stick.x).xz();
    pool.onLogicUpdate(word, match.IsMatchNewbie(), deltaTime);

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
    dropLatePress(now);
    if (match.IsMatchNewbie() && match.isShowingHelp()) input.setInputWorldDirection({});
    if (match.IsMatch(MatchTypeEnum::Practice_1)) {
        if (match.authorityController != &player) match.RequestGetBallControllAuthorityImmediately(player);
        player.WhetherGetBall = WhetherGetBall::PositiveGetBall;
    }

    InputCmd* const command = parse(now, team.pControllMode.getProperty());
    input.setEnergy(command ? now.energy(*command) : 0);
    input.setIsCharging(command && command->needShowEnergyBar());
    input.pCurentCommand = command;
    player.motionEntity.needDirection = input.pInputWorldDirection();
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
