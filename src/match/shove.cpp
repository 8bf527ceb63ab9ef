#include "match/shove.h"

#include "animation/avatar.h"
#include "config/settings/defending.h"
#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "football/animation_hashes.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/random.h"

using enum XGoalHeadTypeEnum;

namespace {

constexpr int afterDuel = 1023;                        // the buff of one who has just been in one

XVector2 wayTo(const Player& player, const Player& other) { return other.position2D() - player.position2D(); }
/// Degrees from his facing to the other one, clockwise.
XNumber angleTo(const Player& player, const Player& other) {
    return Math2D::Angle_Dir2Dir(player.Forward2D, wayTo(player, other));
}
bool stepsIn(const Player& player) { return player.isInActionGoal(XGoalTypeEnum::StepBlock2); }

/// Whether the second one presses the first.
bool needShove(const Player* blocker, const Player* pusher) {
    if (!blocker || !pusher || blocker->camp == pusher->camp || pusher->IsGk() || pusher->Goal() == Top_SlideTackle ||
        pusher->isInActionGoal(XGoalTypeEnum::Collision) || blocker->Goal() == Top_Keeper_CatchingBall ||
        blocker->Goal() == Top_KeeperControll) return false;
    return wayTo(*blocker, *pusher).magnitude() <= 0.9_x &&
           XVector2::Distance(pusher->ball->position2D(), pusher->position2D()) <= 2.5_x &&
           (stepsIn(*pusher) || XVector2::Angle(pusher->Forward2D, blocker->Forward2D) <= 45);
}

/// How far he turns his shoulder for that angle: -1 to 1, most for somebody right beside him.
XNumber pushFor(XNumber angle) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XNumber aside = XIntMath::Abs(angle);
    if (aside > config.shoveAngleLimitMax) return 0;
    const XNumber push = XIntMath::Interpolation(aside, 0, config.shoveAngleLimitMin, 0, 1);
    return angle > 0 ? push : -push;
}

void lean(Player& player, XNumber angle) {
    QAVAvatar& body = *player.rootAniCtrl;
    if (body.IsPlayingBody()) {                        // right before him, he keeps the shoulder that he has
        const bool isRight = player.parameter(Player::pBodyAngle) > 0;
        if (isRight && angle > -20 && angle < 0) angle = 1;
        if (!isRight && angle > 0 && angle < 20) angle = -1;
    }
    body.PlayBody(angle > 0 ? AnimationHashs::Shoulder_R : AnimationHashs::Shoulder_L);
    body.SetBodyAngle(angle);
    player.setParameter(Player::pBodyAngle, angle);
    player.setParameter(Player::pPush, player.parameter(Player::pPush).approach(pushFor(angle), 0.2_x));
}

/// Under pressure he runs and passes worse, the more the better the other one is.
void hinder(Player& player, XNumber mine, XNumber others) {
    const auto& contests = MatchCommonConfig::Singleton().attributionConfig;
    XBufferManager& buffs = player.property->manager_buffer;
    const auto set = [&](BuffId buff, const PropertyFightConfig& contest) {
        buffs.AddBuffer(buff);
        buffs.SetBufferValue(buff, PropertyFight::Attribution_difference(mine, others, contest));
    };
    set(BuffId::ShoveEventSpeed, contests.shoveEventEffectPropertyConfig);
    set(BuffId::shoveEventPasscross, contests.shoveEventEffectPassCenterPropertyConfig);
}

}  // namespace

void MatchShoveComponent::onLogicUpdate() {
    if (match.GameStateType() != MatchStateEnum::eRunning) return;
    if (mPusher && mBlocker) {
        if (needLeave > 0) {
            if (needLeave-- == 1) leaveEvent();
        } else if (findBlocker() == mBlocker && needShove(mBlocker, mPusher)) {
            updateEvent();
        } else {
            needLeave = 2;
        }
        return;
    }
    Player* const blocker = findBlocker();
    const auto pusher = std::ranges::find_if(match.playerList, [=](const Player* man) { return needShove(blocker, man); });
    if (pusher != match.playerList.end()) enterEvent(*blocker, **pusher);
}

/// Who has the ball, or will have it next. Who steps into an opponent's way for it is no blocker himself.
Player* MatchShoveComponent::findBlocker() const {
    Player* man = match.authorityController;
    if (!man) {
        man = match.ball->superSuitGetBallPlayer;
        if (man && (man->isInActionGoal(XGoalTypeEnum::StepBlock1) || stepsIn(*man) ||
                    man->isInActionGoal(XGoalTypeEnum::StopBlockInDribble))) man = man->oppTeam->betterSuitGetBallPlayer;
    }
    return man && man->Goal() != Top_SlideTackle ? man : nullptr;
}

void MatchShoveComponent::enterEvent(Player& blocker, Player& pusher) {
    mPusher = &pusher;
    mBlocker = &blocker;
    Counterforce = 100;
    needLeave = 0;
    for (Player* player : {&pusher, &blocker}) player->ExecuteSpmoveBuff(SpmoveLogicId::PettyAction, true);
}

void MatchShoveComponent::leaveEvent() {
    for (Player* player : {mPusher, mBlocker}) {
        if (!player) continue;
        player->property->manager_buffer.RemoveBuffer(afterDuel);
        if (player->rootAniCtrl) player->rootAniCtrl->StopBody();
    }
    mPusher = mBlocker = nullptr;
}

void MatchShoveComponent::updateEvent() {
    const XNumber toPusher = angleTo(*mBlocker, *mPusher), toBlocker = angleTo(*mPusher, *mBlocker);
    if (isInEvent(match.authorityController)) {
        const XNumber worn = 100 / (AutoStealConfig::Singleton().shovetime / SyncSetting::interval);
        Counterforce = XIntMath::Max(0, Counterforce - worn);
    }
    if (stepsIn(*mPusher)) {
        if (mPusher->motionEntity.stepBlockSuccess && mPusher->MotionNorTime() > 0.15_x) return decide(*mBlocker, *mPusher);
        Counterforce = 100;
    }
    if (Counterforce == 0) {
        Counterforce = 100;
        const bool isBehind = XIntMath::Abs(toPusher) > 150 && !mPusher->isInActionGoal(XGoalTypeEnum::BlockOut);
        if (isBehind && PropertyUnfaircounterforce2::calValue(ability(*mBlocker, PropertyType::strong),
                                                              ability(*mPusher, PropertyType::strong))) {
            mBlocker->rootAniCtrl->PlayBody(toPusher > 0 ? AnimationHashs::Raisehand_PushTo135_R
                                                         : AnimationHashs::Raisehand_PushTo225_L);
            return decide(*mPusher, *mBlocker);
        }
    }
    pressFromSide();
    lean(*mBlocker, toPusher);
    if (!mPusher->isInActionGoal(XGoalTypeEnum::FreeMoveIdle)) lean(*mPusher, toBlocker);
}

void MatchShoveComponent::pressFromSide() const {
    const XNumber aside =
        XVector2::Angle(match.ball->position2D() - mBlocker->position2D(), wayTo(*mBlocker, *mPusher));
    if (aside < 30 || aside > 150) return;
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    const XNumber mark = ability(*mPusher, PropertyType::mark),
                  keep = ability(*mBlocker, PropertyType::dribble) * config.dribbleInShove +
                         ability(*mBlocker, PropertyType::balance) * config.balanceInShove;
    hinder(*mPusher, mark, keep);
    hinder(*mBlocker, keep, mark);
    if (match.GetPracticeType() == PracticePropertyType::ShoveEvent) match.audience->showTip("正在推挤");
}

/// The loser is thrown off balance: he feels it as a contact, on the side where the winner is.
void MatchShoveComponent::decide(Player& loser, Player& winner) {
    needLeave = 2;
    CollisionInfo& contact = loser.motionEntity.collisionInfo;
    contact.AvailableTimeTo = match.realTimePassed + SyncSetting::ms066;
    const XNumber side = angleTo(loser, winner);
    contact.forceFrom = side > 150 || side <= -150 ? ForceFrom::Back
                        : side > 30                ? ForceFrom::Right
                        : side > -30               ? ForceFrom::Front
                                                   : ForceFrom::Left;
    const bool isClose = ability(loser, PropertyType::strong) - ability(winner, PropertyType::strong) < 20;
    contact.forceSize = isClose ? ForceSize::Small : ForceSize::Mid;
    XRandom::Success(60);                              // nothing depends on it but the draws that follow
    contact.quickCollision = contact.fouledJudged = contact.needJudege = contact.passive = false;
    contact.bodyRegion = BodyRegion::HighBody;
    contact.player = &winner;
}
