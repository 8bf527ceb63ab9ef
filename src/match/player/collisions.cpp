#include "match/player/collisions.h"

#include <algorithm>

#include "config/settings/match.h"
#include "config/settings/switches.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/pitch/regions.h"
#include "match/player/limbs.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/contacts.h"
#include "math/geometry2d.h"
#include "math/near.h"
#include "math/random.h"

namespace {

using Action = XGoalTypeEnum;
using Head = XGoalHeadTypeEnum;

bool doesAny(const Player& player, std::initializer_list<Action> actions) {
    return std::ranges::count(actions, player.executionCom.mCurrentActionGoalType) > 0;
}
bool slides(const Player& player) {
    return doesAny(player, {Action::SlideTackle, Action::SlideTackle_Fake, Action::SlideTackle_UP});
}
XNumber hips(const Player& player) { return player.rootAniCtrl->getNodeRelativePos(QAVBoneType::Hips).y; }
XNumber strength(const Player& player) { return player.property->GetPropertyValue(PropertyType::strong); }
/// A touch in the air.
bool jumps(const Player& player) {
    const auto* const touch = player.getCurA3dCfg();
    return touch && touch->anim_type == TouchType::Head;
}
bool isOtherLeg(int bone, const Player& player) {
    return (QAVBoneType(bone) == QAVBoneType::RightLeg && player.getShotFoot() != FeetStatus::Right) ||
           (QAVBoneType(bone) == QAVBoneType::LeftLeg && player.getShotFoot() != FeetStatus::Left);
}
bool isShotLeg(int bone, const Player& player) {
    return (QAVBoneType(bone) == QAVBoneType::RightLeg && player.getShotFoot() == FeetStatus::Right) ||
           (QAVBoneType(bone) == QAVBoneType::LeftLeg && player.getShotFoot() == FeetStatus::Left);
}

// ---- who may meet whom ----

bool mayBeHit(const GameMatch& match, const Player& a) {
    if (doesAny(a, {Action::ClearanceHead, Action::ClearanceKick, Action::Avoid, Action::AvoidPush})) return false;
    if (a.Goal() == Head::Top_SlideTackle && hips(a) > 0.5_x) return false;        // he is not down yet
    const MatchStateEnum state = match.GameStateType();
    const bool holds = state == MatchStateEnum::eCatchingBall || state == MatchStateEnum::eThrowIning;
    if ((holds && match.authorityController == &a) ||
        a.motionEntity.collisionInfo.AvailableTimeTo >= match.realTimePassed || match.amIAssignedWallPlayer(a)) return false;
    if (!a.IsGk() || a.team->GetControllPlayer() == &a) return true;
    const auto* const box = a.team->GetRegion(GroundDataConfig::RegionData::PenaltyArea);
    return !box || !box->CheckIn(a.position2D());
}

bool mayHit(const Player& b, const Player& a) {
    using enum XGoalTypeEnum;
    if (isFarther(a.position().xz(), b.position().xz(), 1)) return false;
    if (b.IsFreeMoveTypeGoal() || b.Goal() == Head::Top_GetBall) return false;
    if (doesAny(b, {StopBall, ClearanceHead, ClearanceKick, PassHighKick, PassKick, PassThrough, PassThroughHigh,
                    FakeHeadKick, GoalKeeper_ThrowBallWithHand})) return false;
    if (isSteeredInPlay(b) && !slides(b) && !jumps(b) && !doesAny(b, {AutoSteal})) return false;       // nobody has asked for a tackle
    if (doesAny(b, {GoalKeeper_Clearance, GoalKeeper_CatchingBall, PredictSteal}) && b.ball->pLastKickPlayer() == &b &&
        FuncSwitchConfig::Singleton().GKfoul) return false;
    return !doesAny(b, {BlockOut, Collision, StepBlock2, Avoid, AvoidPush});
}

// ---- two of them ----

/// `b` hits `a`.
struct Encounter {
    Encounter(Player& a, Player& b)
        : a(a), b(b), apart(XVector3::DistanceXZ(a.position(), b.position())),
          toA((a.position() - b.position()).ignoreY().normalized()) {}

    Player &a, &b;
    const XNumber apart;
    const XVector3 toA;

    bool find() const;

  private:
    XNumber closing() const;
    XNumber impact(const BodyCapsuleConfigItem& his, const BodyCapsuleConfigItem& other) const;
    bool touches(const BodyCapsuleConfigItem& row, size_t entry) const;
    void note(const BodyCapsuleConfigItem& row, size_t entry, XNumber force, const Limb& limb, XVector3 place) const;
    bool slidesLate() const;

    XNumber limit(const BodyCapsuleConfigItem& row, const NumberList& least, const NumberList& most, size_t entry) const {
        return a.property->GetBodyCapsuleByProperty(least[entry], most[entry], row.high_body);
    }
};

/// The nearer they are, the more their speeds count.
XNumber Encounter::closing() const {
    const XNumber near = XIntMath::Clamp(9 - 4 * apart, 0, 9);
    const XVector3 speed = (b.motionEntity.playerRealVelocity - a.motionEntity.playerRealVelocity).ignoreY() * near;
    return XIntMath::Abs(XVector3::Dot(speed, toA));
}

/// What counts beside the speed of the limbs.
XNumber Encounter::impact(const BodyCapsuleConfigItem& his, const BodyCapsuleConfigItem& other) const {
    const Motion &mine = a.motionEntity, &theirs = b.motionEntity;
    XNumber sum;
    if (his.high_body == 2 && other.high_body == 2) {
        const XVector3 gained = (theirs.playerRealVelocity - theirs.playerRealVelocity_last) +
                                (mine.playerRealVelocity - mine.playerRealVelocity_last);
        const XNumber push = XVector3::Dot(gained * SyncSetting::logic_fps, toA);
        sum = push > 12 ? 6 : push > 7 ? 4 : push > 5 ? 2 : push > 0 ? 1 : 0;
    }
    if (isShotLeg(his.node01, a)) sum += 3;
    if (jumps(b)) {
        sum -= 500;
        if (jumps(a) && strength(b) > strength(a) + 10) sum += 500;
    }
    if (hips(a) - 0.7_x < (0.927_x * a.scale() - 0.7_x) / 2) sum -= 3;
    sum = XIntMath::Max(0, sum);
    const XNumber speed = mine.playerRealVelocity.magnitude();
    if (speed <= 5) sum *= speed <= 1.5_x ? 0.5_x : speed <= 3 ? 0.7_x : 0.8_x;
    if (a.camp == b.camp) sum *= 0.5_x;
    if (slides(b)) sum *= 18;
    if (apart < 0.2_x) sum = 100;
    return jumps(b) ? sum - 2 : sum;
}

bool Encounter::touches(const BodyCapsuleConfigItem& row, size_t entry) const {
    const BodyCapsuleConfigItem& other = BodyCapsuleModule::Instance().pCapsules[size_t(row.opp_capsules[entry])];
    const Limb mine(a, row), his(b, other);
    const XNumber force = (mine.velocity() - his.velocity()).xz().magnitude() + impact(row, other);
    if (force < limit(row, row.force_small_min, row.force_small_max, entry) || !mine.now.cross(his.now)) return false;
    XCapsule3D::CrossData cross;
    for (int part = 1, parts = Limb::parts(); part <= parts; ++part) {
        const XNumber share = XNumber(part) / parts;
        if (!mine.at(share).cross(his.at(share), cross)) continue;
        note(row, entry, force, mine, cross.CrossPos);
        a.motionEntity.collisionInfo.passive = mine.velocity().sqrMagnitude() < his.velocity().sqrMagnitude();
        return true;
    }
    return false;
}

/// Without the ball: he was too late, is not down yet, or came from behind.
bool Encounter::slidesLate() const {
    const Football& ball = *a.ball;
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    if (ball.pLastKickPlayer() != &b || !ball.CheckKickType(BallKickType::SlideTackle) || !slides(b)) return false;
    const XVector2 place = a.position2D();
    return a.match->realTimePassed - ball.lastBeKickedTime > config.delaytime || hips(b) > 0.5_x ||
           XVector2::Angle(ball.position2D() - place, b.position2D() - place) < config.back_angle;
}

void Encounter::note(const BodyCapsuleConfigItem& row, size_t entry, XNumber force, const Limb& limb,
                     XVector3 place) const {
    CollisionInfo& contact = a.motionEntity.collisionInfo;
    contact.bodyRegion = BodyRegion::LowBody;
    if (force >= limit(row, row.force_big_min, row.force_big_max, entry)) contact.forceSize = ForceSize::Big;
    else if (!jumps(b))
        contact.forceSize =
            force >= limit(row, row.force_mid_min, row.force_mid_max, entry) ? ForceSize::Mid : ForceSize::Small;
    if (contact.forceSize == ForceSize::Mid || contact.forceSize == ForceSize::Big)
        if (b.isInActionGoal(Action::AutoSteal)) contact.forceSize = ForceSize::Small;
    if (slidesLate()) {
        contact.forceSize = ForceSize::None;
        a.motionEntity.MustAvoidJumpAnimation = 1;
    }
    if (isOtherLeg(row.node01, a)) contact.updateForceSize(false);
    contact.AvailableTimeTo = a.match->realTimePassed;

    const XVector3 axis = (limb.now.Point01 - limb.now.Point02).normalized(), from = place - Limb::middle(limb.now);
    const XNumber side = Math2D::Angle_Dir2Dir(a.Forward2D, (from - axis * XVector3::Dot(from, axis)).xz());
    contact.forceFrom = side > 150 || side <= -150 ? ForceFrom::Back
                        : side > 30                ? ForceFrom::Right
                        : side > -30               ? ForceFrom::Front
                                                   : ForceFrom::Left;
    contact.fouledJudged = contact.quickCollision = false;
    contact.needJudege = true;
    contact.player = &b;
}

bool Encounter::find() const {
    const XNumber speed = closing();
    for (const BodyCapsuleConfigItem& row : BodyCapsuleModule::Instance().pCapsules) {
        if (row.speed_lowest > speed) continue;
        for (size_t entry = 0; entry < row.opp_capsules.size(); ++entry)
            if (touches(row, entry)) return true;
    }
    return false;
}

// ---- a frame ----

/// Who loses his balance is hit for some frames.
void meetSteered(GameMatch& match) {
    if (!match.TeamA->GetControllPlayer() || !match.TeamB->GetControllPlayer() ||
        match.GameStateType() != MatchStateEnum::eRunning) return;
    const FirstContact meeting(match);
    Player* const loser = meeting.isOn() ? meeting.findLoser() : nullptr;
    if (!loser || !MatchCommonConfig::Singleton().logicToolInFirstContact) return;
    Player& winner = loser == &meeting.a ? meeting.b : meeting.a;
    CollisionInfo& contact = loser->motionEntity.collisionInfo;
    contact.quickCollision = true;
    contact.AvailableTimeTo = match.realTimePassed + SyncSetting::ms133;
    contact.bodyRegion = BodyRegion::HighBody;
    const XNumber balance = PropertyPercentage1::calValue(loser->property->GetPropertyValue(PropertyType::balance), 1);
    contact.forceSize = XRandom::Range(XNumber::zero, XNumber::one) <= balance ? ForceSize::Small : ForceSize::Mid;
    const XNumber side = XVector2::Angle360(loser->Forward2D, winner.position2D() - loser->position2D());
    contact.forceFrom = side <= 150 ? ForceFrom::Left : side <= 210 ? ForceFrom::Back : ForceFrom::Right;
    contact.fouled = contact.fouledJudged = contact.passive = contact.needJudege = false;
    contact.foulPosition = match.ball->position;
    contact.animationHash = CollisionDataModule::Instance().getAnimationHash(*loser);
    contact.excutedForceSize = ForceSize::Mid;
    contact.player = &winner;
    meeting.a.motionEntity.loserInFirstContact = nullptr;
}

}  // namespace

void updateCapsuleCollision(GameMatch& match) {
    if (match.GameStateType() == MatchStateEnum::eEntry || match.CurrentState()->lastTime < SyncSetting::ms016) return;
    meetSteered(match);
    for (Player* a : match.playerList) {
        if (!mayBeHit(match, *a)) continue;
        bool isFirst = true;                           // who has ducked is not hit by the first one
        for (Player* b : match.playerList) {
            if (b == a || !mayHit(*b, *a)) continue;
            const bool misses = std::exchange(isFirst, false) && hips(*a) < 0.7_x;
            if (!misses && Encounter(*a, *b).find()) break;
        }
    }
}
