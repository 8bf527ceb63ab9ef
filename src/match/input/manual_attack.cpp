// The user has the ball: shots before passes, passes before running.
#include "animation/avatar.h"
#include "config/settings/dribbling.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/crosses.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/rules/marking.h"
#include "match/running/arrival.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;
using enum CmdType;

// ---- passes ----

namespace {

/// While a receiver is looked for, the arrow shows where the stick aims.
struct Aiming {
    MatchAudience& audience;
    explicit Aiming(GameMatch& match) : audience(*match.audience) { audience.choosePass(true); }
    ~Aiming() { audience.choosePass(false); }
};

/// So far off is the man whom users mean with the full charge, and with the shortest press. In metres. A fast pass is for somebody far off,
/// however long they hold it.
constexpr int farthestLow = 20, farthestHigh = 40, nearestLow = 7, nearestHigh = 12;
XNumber meantLow(const Thumbs& now, XNumber charge) {
    return now.isDue(Attack_PassFast) ? farthestLow : XIntMath::Max(nearestLow, charge * farthestLow);
}
XNumber meantHigh(XNumber charge) { return XIntMath::Max(nearestHigh, charge * farthestHigh); }

/// A ball that comes he plays at once, though the button is still down: that is for whom users mean with most passes, or somebody farther. But a low
/// one is for nobody farther because he had to wait for the ball, which his foot may touch twice as he plays it.
XNumber chargeMeant(const Thumbs& now, const InputCmd& command) {
    const XNumber usual = command.pEnergyType == EnergyType::HighPass ? 0.7_x : 0.6_x, charge = now.energy(command);
    if (now.match.GameStateType() != MatchStateEnum::eRunning) return charge;
    const bool hadIt = now.ball.pLastKickPlayer() == &now.player && !now.ball.lastKickIsPass(), isLow = command.pEnergyType == EnergyType::Normal;
    const XNumber meant = command.isPressing() ? XIntMath::Max(usual, charge) : charge;
    return isLow && !hadIt ? XIntMath::Min(usual, meant) : meant;
}

bool isOnside(const Thumbs& now, const Player& mate) {
    return (now.team.GetOffsideCursor() - mate.position2D().x) * now.team.GetForwardDir().x >= 0;
}

/// By the time that the ball is played he will have run past him, who would get it back and to the other side.
bool runsPast(const Player& player, const Player& mate, XVector2 stick) {
    constexpr XNumber untilKick = 0.4_x;               // seconds
    const XVector2 closing = player.motionEntity.recordVelocity - mate.motionEntity.recordVelocity;
    return XVector2::Dot(mate.position2D() - player.position2D() - closing * untilKick, stick) <= 0;
}

/// Whoever stands best where the stick points, at about this distance: a tenth too far or too near weighs as much as a degree aside. Somebody
/// who is offside gets it if nobody else can be meant, and so does the goalkeeper, unless he is to run for it.
Player* mateMeant(const Thumbs& now, XNumber distance, bool run) {
    constexpr int clear = 15, tenths = 10;             // degrees
    const int widest = run ? 60 : 30;
    const XNumber farthest = XIntMath::Clamp(distance * 2, PassBallConfig::Singleton().disPassTargetMax, farthestHigh * 3 / 2);
    const XVector2 from = now.player.position2D(), stick = GetKickDirInCharging(now.player).xz();
    const auto search = [&](int angle, const auto& mayGetIt) {
        Player* best = nullptr;
        XNumber least = XNumber::MaxValue;
        for (Player* const mate : now.team.playerList) {
            const XNumber away = XVector2::Distance(mate->position2D(), from), aside = besideLine(*mate, from, stick);
            if (mate == &now.player || !mayGetIt(*mate) || aside > angle || away > farthest || runsPast(now.player, *mate, stick)) continue;
            const XNumber miss = aside + tenths * XIntMath::Abs(away - distance) / distance;
            if (miss < least) least = miss, best = mate;
        }
        return best;
    };
    Player* const first = search(clear, [&](const Player& mate) { return !mate.IsGk() && isOnside(now, mate); });
    return first ? first : search(widest, [&](const Player& mate) { return !run || !mate.IsGk(); });
}

/// For any pass, or one that its receiver is to `run` for. Null: he does not aim, or nobody stands there.
Player* receiverMeant(const Thumbs& now, XNumber distance, bool run = false) {
    const bool aims = now.input.chargingInputWorld != XVector3::zero && now.match.GameStateType() == MatchStateEnum::eRunning;
    return aims && now.match.kind.hasHardPasses && now.match.CanGetPassBallTarget() ? mateMeant(now, distance, run) : nullptr;
}

/// Whom he has meant since he pressed the button, the stick resting, and who runs for it already, which takes him off that line. Null: nobody.
Player* sentBefore(const Thumbs& now, const InputCmd& command) {
    constexpr int still = 10, aside = 45;              // degrees
    Player* const mate = now.execution.passTarget;
    const XVector2 stick = GetKickDirInCharging(now.player).xz();
    const bool isStill = command.pDurationDown > now.deltaTime &&
                         (!now.player.HasInputDirection() || XVector2::Angle(now.stick(), now.input.lastInputWorld.xz()) < still);
    const bool isSent = mate && isStill && mate->Goal() == Top_SupplyPuncture;
    return isSent && XVector2::Angle(mate->position2D() - now.player.position2D(), stick) < aside ? mate : nullptr;
}

void choosePass(const Thumbs& now, XNumber charge) {
    constexpr XNumber soft = 0.4_x;                    // at a set piece: for the nearest man on that line, as always if he has called one short
    Player& player = now.player;
    const XNumber farthest = PassBallConfig::Singleton().disPassTargetMax;
    const MatchStateEnum state = now.match.GameStateType();
    const bool isRunning = state == MatchStateEnum::eRunning;
    const bool isForNearest = !isRunning && (charge < soft || now.team.cornerKickSupplyNearPlayerId != 0);
    const PassParam aimed = getAutoSelectPassTargetParam(player, isForNearest ? 0 : charge, farthest, false);
    Player* target = now.match.CanGetPassBallTarget() ? aimed.targetPlayer : nullptr;
    const bool needsSomebody = state == MatchStateEnum::eGoalKick || state == MatchStateEnum::FreeKick_InDirect ||
                               state == MatchStateEnum::FreeKick_Direct;
    if (!target && needsSomebody && now.match.CanGetPassBallTarget())
        target = player.team->GetNearest(aimed.targetPos, &player, FormationPoint::Zero);
    if (isRunning) {                                   // at a set piece it was him whom he aimed at
        Player* const meant = receiverMeant(now, meantLow(now, charge));
        target = meant ? meant : CorrectPassTarget(player, target);
    }
    now.execution.passTarget = target;
    now.execution.passPosition = target ? GetPositionToPassTo(player, *target) : aimed.targetPos.xz();
}

/// A marked man who runs at the goal with somebody in the ball's way gets it ahead of him, if the user likes that.
bool NeedPass2PassThrough(const Thumbs& now, Player* target) {
    using enum PassSafeJudgeResult;
    const MatchTeam& defence = *now.team.oppTeam;
    if (!target || now.team.info->AutoPassToPassThrough != 1) return false;
    const PassSafeJudgeResult safety = getJudgePositionToPassTo(*target, now.player, {now.player.Forward2D}).safeResult;
    if (safety == BlockSafe || safety == AllSafe) return false;
    const bool isMarked = defence.defenseMatrixData->GetPlayerDefenser(target) ||
                          defence.defenseDeployByOffsideData->GetPDSDefencer(target);
    if (!isMarked) return false;
    const auto& config = PassBallConfig::Singleton().passChangeToPassThrough;
    const XVector2 from = now.ball.position2D(), to = target->position2D();
    const bool isBlocked = std::ranges::any_of(defence.playerList, [&](const Player* man) {
        const XVector2 his = man->position2D();
        return Math2D::Disance_Point2Line(his, from, to) <= config.disBlock &&
               XVector2::Dot(to - from, his - from) > 0 && XVector2::Dot(from - to, his - to) > 0;
    });
    const XVector2 attack = defence.OwnDoor->getCenter() - now.team.OwnDoor->getCenter();
    return isBlocked && XVector2::Angle(expectDir(*target), attack) <= config.angleReceiver &&
           target->motionEntity.playerRealVelocity.magnitude() >=
               config.speedLimit.getValue(XVector2::Distance(now.player.position2D(), to));
}

/// Whom a user meant when he let the button go stays the receiver, though all run on until the foot is at the ball. To one whom he has run
/// past since he would play it back: he means somebody who is there now, if anybody is.
Player* chosenBefore(const Thumbs& now, bool run = false) {
    const bool isPass = now.match.kind.hasHardPasses && now.match.GameStateType() == MatchStateEnum::eRunning &&
                        InCollection(now.player.Goal(), HeadGoalType::AllPass);
    Player* const mate = now.execution.passTarget;
    if (!isPass || !mate) return nullptr;
    const bool isAhead = XVector2::Dot(mate->position2D() - now.player.position2D(), now.input.chargingInputWorld.xz()) >= 0;
    return isAhead || !mateMeant(now, farthestLow, run) ? mate : nullptr;
}

/// The charge of a high ball says for whom it is. Once no longer press could mean another man, the foot of who has the ball need
/// not wait for the thumb: out of a run the kick would else leave half a second late.
bool isSettled(const Thumbs& now, const Player* mate, bool run = false) {
    return mate && isSteeredInPlay(now.player) && hasTouchedLast(now.player) && mate == receiverMeant(now, meantHigh(1), run);
}

/// For a through ball. Whom he means as he presses runs off at once, and the charge only says how far ahead of him it goes. Over him it may be
/// for the other of two behind each other, as any high ball: as the charge grows it passes on to him, and never back.
Player* runnerMeant(const Thumbs& now, const InputCmd& command, XNumber charge) {
    Player* const chosen = command.isPressing() ? sentBefore(now, command) : chosenBefore(now, true);
    if (chosen && (charge == 0 || !command.isPressing())) return chosen;
    Player* const meant = mateMeant(now, meantHigh(charge), true);
    if (!chosen || !meant) return chosen ? chosen : meant;
    const auto away = [&](const Player* mate) { return XVector2::Distance(mate->position2D(), now.player.position2D()); };
    return away(meant) > away(chosen) ? meant : chosen;
}

/// False: nobody has asked for a through ball, and there is no room ahead of him.
bool passAhead(const Thumbs& now, Player& receiver, XNumber charge, bool isAsked) {
    now.execution.passEnergy = charge * 100;
    const ThroughBall through = PassThroughDecision::CalculateThroughPosition(now.player, &receiver);
    if (!isAsked && !through.isSafe) return false;
    now.execution.passTarget = &receiver;
    now.execution.passPosition = through.place;
    now.execution.passThroughArriveSpeed = through.arriveSpeed;
    return true;
}

}  // namespace

void Thumbs::AutoPass(XNumber charge, bool isCharging) const {
    const Aiming aiming(match);
    if (Player* const chosen = isCharging ? nullptr : chosenBefore(*this)) execution.passPosition = GetPositionToPassTo(player, *chosen);
    else choosePass(*this, charge);
    execution.passNeedNow = !isCharging || charge >= 1;
}

bool Thumbs::AutoPass(const InputCmd& command) const {
    if (command.isDoing()) return false;
    AutoPass(chargeMeant(*this, command), command.isPressing() || command.pDurationWait2Do == 0);
    Player* const target = execution.passTarget;
    execution.passNeedNow = isReady(command);
    execution.pass2PassThrough = NeedPass2PassThrough(*this, target) && passAhead(*this, *target, energy(command), false);
    if (execution.pass2PassThrough) {
        request(Top_PassThrough);
        return false;
    }
    const Aiming aiming(match);
    match.audience->markReceiver(target, team.camp);
    return true;
}

bool Thumbs::AutoPassThrough(const InputCmd& command) const {
    if (command.isDoing()) return true;
    const XNumber charge = energy(command);
    Player* receiver = nullptr;
    if (match.CanGetPassBallTarget()) {
        const Aiming aiming(match);
        if (match.kind.hasHardPasses) {
            receiver = runnerMeant(*this, command, 0);
            match.audience->aimPass(&player, GetKickDirInCharging(player).xz().normalized() * meantLow(*this, charge));
        } else {
            receiver = FuncSwitchConfig::Singleton().UseNewPassThroughSelectPlayer
                           ? getAutoSelectPassTargetParam(player, charge, 0.38_x * charge * 100, true).targetPlayer
                           : PassThroughDecision::SelectAPlayer(player, charge);
        }
        match.audience->markReceiver(receiver, team.camp);
    }
    if (!receiver) {
        AutoPass(charge, command.isPressing());
        return false;
    }
    execution.passNeedNow = isReady(command);
    return passAhead(*this, *receiver, charge, true);
}

void Thumbs::AutoPassThroughHigh(const InputCmd& command) const {
    if (command.isDoing()) return;
    const XNumber charge = energy(command);
    execution.passTarget = !match.CanGetPassBallTarget() ? nullptr
                           : match.kind.hasHardPasses    ? runnerMeant(*this, command, charge)
                                                         : PassThroughHighDecision::SelectAPlayer(player, charge);
    execution.passNeedNow = isReady(command) || isSettled(*this, execution.passTarget, true);
    execution.passEnergy = charge * 100;
    execution.passPosition =
        PassThroughHighDecision::CalculateThroughPosition(player, execution.passTarget, charge, true);
}

void Thumbs::AutoPassHigh(const InputCmd& command, bool useBiography) const {
    if (command.isDoing()) return;
    const XNumber charge = energy(command);
    if (!match.CanGetPassBallTarget()) return AutoPass(charge, command.isPressing());
    Player* const chosen = command.isPressing() || command.pDurationWait2Do == 0 ? nullptr : chosenBefore(*this);
    Player* const meant = chosen && chosen != &player ? chosen : receiverMeant(*this, meantHigh(chargeMeant(*this, command)));
    const bool isDue = isReady(command) || isSettled(*this, meant);
    SelectPassHighTarget(player, charge, isDue, useBiography, PassBallConfig::Singleton().disPassTargetMax, meant);
}

// ---- shots ----

void Thumbs::AutoShoot(const InputCmd& command, XVector2 direction) const {
    if (command.isDoing()) return;
    execution.shootDir = direction;
    execution.shootEnergy = energy(command);
    execution.shootNeedNow = !command.isPressing();
}

bool Thumbs::shouldDoClearance() const {
    const XVector3 place = ball.position;
    if (team.isLeft() ? place.x < 0 : place.x > 0) return true;
    if (!team.isAttackOperateMode || match.comGround->getGoal2TeamBottomDistance(team.position) > 30)
        return false;
    const XVector2 soon = ball.GetPredictPos(SyncSetting::ms200).xz();
    for (const Player* man : team.oppTeam->playerList) {
        const XVector2 his = man->position2D() + man->motionEntity.playerRealVelocity.xz() * SyncSetting::ms200;
        if (XVector2::Distance(man->position2D(), place.xz()) < 5 && XVector2::Distance(his, soon) <= 3) return true;
    }
    return XIntMath::Abs(place.z) <= 3.6_x && XIntMath::Abs(place.x) > XIntMath::Abs(player.position().x);
}

// ---- what is due ----

/// Pressing the pass while his foot swings for a shot, and the thumb rests, makes that a flick, which stops the ball dead.
static bool startsFlick(const Thumbs& now) {
    Motion& motion = now.player.motionEntity;
    const XGoalTypeEnum action = now.execution.mCurrentActionGoalType;
    const bool swings = InCollection(action, ChildGoalType::IsShoot) || action == XGoalTypeEnum::ClearanceKick;    // a shot from far away
    const bool isPass = now.player.HasInputDirection();    // to whom he points: he has thought better of the shot
    const bool isUpright = now.player.rootAniCtrl && now.player.rootAniCtrl->HipY > hipsOfWhoLies;
    if (!swings || isPass || !now.command(Attack_Pass).isPressing() || motion.kickBallCount != now.ball.kickedCount ||
        now.player.getShotFoot() == FeetStatus::Neither || !isUpright)
        return false;
    now.pool.clearAll();
    motion.NeedSpikeTime = now.match.realTimePassed + DribbleConfig::Singleton().SpikeDurationTime;
    now.request(Top_GetBall);
    return true;
}

/// A header by his own man comes to the goalkeeper, who may take it into his hands.
static bool keeperMayCatch(const Thumbs& now) {
    const Player* const kicker = now.ball.pLastKickPlayer();
    const auto* const area = now.team.GetRegion(GroundDataConfig::RegionData::PenaltyArea);
    return !now.match.authorityController && now.ball.lastKickData.lastKickTypeIsHeadKick && kicker &&
           kicker != &now.player && kicker->camp == now.player.camp && now.player.IsGk() && area &&
           area->CheckIn(getGetballPoint(now.player));
}

InputCmd* doCommonad_Attack(const Thumbs& now) {
    if (now.match.GameStateType() == MatchStateEnum::eMidfielderKickoff) return nullptr;
    now.input.pSpeedUp = now.isDue(Attack_SpeedUp);
    if (now.execution.passNeedNow && now.input.pSpeedUp) now.input.kickCountTwoTeaseOne = now.ball.kickedCount;
    const bool hasPassed = now.ball.pLastKickPlayer() == &now.player && now.ball.lastKickIsPass();
    if (hasPassed && now.input.pSpeedUp) now.team.twoTeaseOneId = now.player.ID;       // his foot was there before the button was up
    if (startsFlick(now)) return nullptr;
    if (now.match.realTimePassed < now.player.unStableTime) {
        now.freeMove();
        return nullptr;
    }
    const XVector2 aimed = now.input.chargingInputWorld.xz();
    const auto shoot = [&](CmdType type, XGoalHeadTypeEnum goal) {
        InputCmd& command = now.command(type);
        if (type != Attack_ShootLow && now.shouldDoClearance()) {
            now.request(Top_Clearance);
            return &command;
        }
        now.AutoShoot(command, aimed);
        // He cannot shoot again what he has just shot, before somebody has sent it back.
        const bool awaitsRebound = now.player.HasInputDirection() && now.ball.pLastKickPlayer() == &now.player && isShotOnItsWay(now.ball);
        awaitsRebound ? now.freeMove() : now.request(goal);
        return &command;
    };
    const auto pass = [&](CmdType type, XGoalHeadTypeEnum goal) {
        InputCmd& command = now.command(type);
        if (now.AutoPass(command)) now.request(goal);
        return &command;
    };
    if (now.isDue(Attack_Shoot)) return shoot(Attack_Shoot, Top_Shoot);
    if (now.isDue(Attack_ShootFlip)) return shoot(Attack_ShootFlip, Top_ShootFlip);
    if (now.isDue(Attack_ShootLow)) return shoot(Attack_ShootLow, Top_ShootPush);
    if (now.isDue(Attack_Pass)) return pass(Attack_Pass, Top_Pass);
    const auto passHigh = [&](CmdType type) {
        now.AutoPassHigh(now.command(type), true);
        now.request(Top_PassHigh);
        return &now.command(type);
    };
    if (now.isDue(Attack_PassHigh)) return passHigh(Attack_PassHigh);
    if (now.isDue(Attack_PassThrough)) {
        now.request(now.AutoPassThrough(now.command(Attack_PassThrough)) ? Top_PassThrough : Top_Pass);
        return &now.command(Attack_PassThrough);
    }
    if (now.isDue(Attack_PassThroughHigh)) {
        if (GetBiographyRegion(now.player)) return passHigh(Attack_PassThroughHigh);      // from a flank near the goal
        now.AutoPassThroughHigh(now.command(Attack_PassThroughHigh));
        now.request(Top_PassThroughHigh);
        return &now.command(Attack_PassThroughHigh);
    }
    if (now.isDue(Attack_PassFast)) return pass(Attack_PassFast, Top_PassFast);

    if (keeperMayCatch(now)) now.request(Top_Keeper_CatchingBall);
    else if (!isOurShot(now.player) && (now.player.WhetherGetBall == WhetherGetBall::PositiveGetBall ||
                                              (now.player.WhetherGetBall == WhetherGetBall::NotGetBall && wantsLooseBall(now)))) now.request(Top_GetBall);
    else now.freeMove();
    return nullptr;
}
