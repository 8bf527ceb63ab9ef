#include "match/goals/kick_goal.h"

#include <algorithm>

#include "config/tables/contact.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/input/input_commands.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "modules/goal_tables.h"

SimpleKickParam XBaseKickGoal::touchParam(const Area3DDataConfigItem* touch) {
    return {touch, [this](XNumber kickTime) { OnKickCallback(kickTime); },
            [this] { return mOwner->motionEntity.kickBallCount; }};
}

/// While his foot swings at a pass his user has already asked for a shot, or for a high pass after a low one: by the receiver.
static bool isForReceiver(const Player& passer, XGoalTypeEnum kick) {
    using enum XGoalTypeEnum;
    const InputCmd* const asked = passer.pInputInfo.pCurentCommand;
    if (!passer.IsManualControll() || !asked || asked->isDoing() || !InCollection(kick, ChildGoalType::IsPassOrThrough)) return false;
    const bool isLow = kick == PassKick || kick == PassFast || kick == PassThrough;
    return asked->pEnergyType == EnergyType::Shoot || (isLow && asked->pEnergyType == EnergyType::HighPass);
}

bool asksAnew(const Player& player, XGoalTypeEnum kick) {
    const InputCmd* const asked = player.pInputInfo.pCurentCommand;    // a computer's man has none
    return kicksAtOnce(player) && asked && asked->age() <= player.CurMotionTime() && !isForReceiver(player, kick);
}

void XBaseKickGoal::meetBallNow() {
    Motion& motion = mOwner->motionEntity;
    motion.kickMotionOffset = {};
    motion.kickBallCount = ball->kickedCount;
    motion.kickBallPathType = BallPathType::Normal;
    motion.isHoldingBallThisTime = motion.isNeedAddCount = false;      // or it would seem to stay at his foot
}

void XBaseKickGoal::startCommandAtBall(XNumber kickTime) {
    // He has stumbled, and his user's wish waits anew. It is the kick that he was asked for all the same.
    PlayerInput& input = mOwner->pInputInfo;
    if (input.pInputCommandPool && !input.pCurentCommand) input.pCurentCommand = input.pInputCommandPool->waitingKick(true);
    if (isForReceiver(*mOwner, pType)) return;
    if (!mOwner->IsManualControll() || CheckCanKickBall(kickTime)) startCommand(InputStatus::Doing);
}

void XBaseKickGoal::OnKickCallback(XNumber kickTime) {
    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    if (touch && ((touch->isStop() && (shootsInstead(kickTime) || clearsInstead(kickTime))) || passesInstead(kickTime))) return;
    useAbilities();
    OnKick(kickTime);
}

void XBaseKickGoal::useAbilities() {
    using enum XGoalTypeEnum;
    const auto isOneOf = [](auto value, auto... others) { return ((value == others) || ...); };
    XBufferManager& buffs = mOwner->property->manager_buffer;
    const auto tryMove = [&](SpmoveLogicId situation) { mOwner->ExecuteSpmoveBuff(situation, true); };

    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    const int goodFoot = mOwner->propertyA->expert_foot;
    const bool isWithFoot = touch && (touch->isKick() || touch->isDribble() || isOneOf(touch->anim_type, TouchType::Steal, TouchType::Stop));
    if (isWithFoot && goodFoot != int(FeetStatus::Both) &&
        goodFoot != touch->touchFoot) buffs.AddBuffer(BuffId::NoSuitFoot);
    if (isOneOf(pType, PlaceHighKick, ShootFreeKick)) tryMove(SpmoveLogicId::SwantonBomb);
    if (pType == PenaltyKick) tryMove(SpmoveLogicId::PenltyKickSuper);
    const BallTaken before = playedBefore(*mOwner);
    const bool isFirstTouch = before.velocity != XVector3::zero && before.kicker != mOwner;
    if (isFirstTouch && isOneOf(pType, PassKick, PassHighKick, PassThrough, PassThroughHigh)) {
        buffs.AddBuffer(BuffId::KickFirst);
        tryMove(SpmoveLogicId::PassOneKick);
    }
    if (ball->controlledPlayer() == mOwner && isOneOf(pType, PassThrough, PassKick)) {
        tryMove(SpmoveLogicId::PassStrong);
        tryMove(SpmoveLogicId::ScalpelSpeed);
    }
}
