// Who has to keep out of whose way. Goals play it: see match/goals/avoiding.cpp.
#include "animation/avatar.h"
#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/goals/avoiding.h"
#include "match/pitch/goal_door.h"
#include "match/player/collisions.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "match/team/match_team.h"
#include "match/touches/sidesteps.h"
#include "math/geometry2d.h"
#include "math/near.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

namespace {

// Drops the height and keeps x and z, so the speeds and angles taken from it are those along the
// ground.
XVector2 velocityOf(const Player& player) { return player.motionEntity.playerRealVelocity.xz(); }
XVector3 joint(const Player& player, QAVBoneType bone) { return player.rootAniCtrl->getNodeWorldPos(bone); }

// ---- over somebody on the ground ----

/// `angle`: between the other one's body and the way over it.
int getJumpAnimation(const Player& player, XNumber angle) {
    // The row depends on the shooting foot, on the kind of run at `recordVelocity` and on the side
    // of 45 degrees: 30 and 45 ask for row 0, 90 asks for row 1. Without a row the answer is -1,
    // which callers read as no jump.
    const auto speed = TransMoveActionData2Module::GetFreeMoveSpeedType(player.motionEntity.recordVelocity.magnitude());
    const auto* const jump =
        AvoidBallDataModule::Instance().GetConfig_AvoidJump(player.getShotFoot(), int(speed), angle > 45 ? 1 : 0);
    return jump ? jump->hash : -1;
}

// The limit grows with the man's scale, so tall and short men count as down in the same pose. Hips
// exactly at the limit are down.
bool isDown(const Player& player) { return joint(player, QAVBoneType::Hips).y <= hipsOfWhoLies * player.scale(); }

/// A footballer who may jump, and somebody who may lie before him.
struct Hurdle {
    const Player &runner, &other;

    // A point far ahead: at a speed of 6 it lies 600 away, so the segment from the runner to it
    // serves as a ray. When he stands still it falls on his own position.
    XVector2 ahead() const { return runner.position2D() + 100 * runner.motionEntity.recordVelocity; }

    /// From his farther foot to his hips, against the runner's way.
    XNumber bodyAngle() const { return XVector2::Angle(joint(other, QAVBoneType::Hips).xz() - fartherFoot(), ahead()); }

    // The tests by place and speed come first, so for most men no bone has to be looked up.
    bool isNeeded() const { return mayJump() && isLyingFlat() && (isOverChest() || isOverLegs()); }

  private:
    XVector2 fartherFoot() const {
        const XVector2 head = joint(other, QAVBoneType::Head_Bone).xz(), left = joint(other, QAVBoneType::LeftFoot).xz(),
                       right = joint(other, QAVBoneType::RightFoot).xz();
        // Measured from the head, the farther foot belongs to the stretched leg, so the line
        // between the two spans the whole body even when one knee is drawn up. At equal distances
        // it is the left foot.
        return XVector2::Distance(right, head) > XVector2::Distance(left, head) ? right : left;
    }
    /// To the right of the runner, up, ahead.
    XVector3 seen(QAVBoneType bone) const {
        // Only x and z are relative to the runner; y stays the bone's own height, which is why
        // `isBefore` can compare it with a height above the ground.
        const XVector3 place = joint(other, bone), way = place - runner.position();
        return {XVector3::Dot(way, runner.right()), place.y, XVector3::Dot(way, runner.forward())};
    }

    /// He runs ahead, neither too slowly nor so fast that he would be past him.
    bool mayJump() const {
        const AvoidConfig& config = AvoidConfig::Singleton();
        const XNumber farthest = config.avoidJumpDistanceMax;
        // Turns down the runner himself, who is in the list too, and one who is jumping or
        // stepping aside. A runner whose body is more than 45 degrees off his velocity does not
        // jump either.
        if (&other == &runner || isFarther(runner.position2D(), other.position2D(), farthest) ||
            other.motionEntity.pAvoidJumpAnimation != -1 || other.isInActionGoal(XGoalTypeEnum::Avoid) ||
            XVector2::Angle(runner.Forward2D, velocityOf(runner)) > 45)
            return false;
        const XNumber apart = XVector2::Distance(runner.position2D(), other.position2D());
        // A limit that slides with the distance: the first value holds at 0, the second at
        // `farthest`. The test above has already turned down whoever is farther, so `apart` stays
        // within the range.
        const auto byDistance = [&](XNumber near, XNumber far) {
            return XIntMath::Interpolation(apart, 0, farthest, near, far);
        };
        return runner.SpeedValue >= 1 &&
               runner.SpeedValue <= byDistance(config.avoidJumpDistanceLerpMax, config.avoidJumpDistanceLerpMin) &&
               XVector3::Angle(runner.forward(), other.position() - runner.position()) <=
                   byDistance(config.avoidJumpAngleLerpMax, config.avoidJumpAngleLerpMin);
    }
    /// Who kneels or gets up is too high.
    bool isLyingFlat() const {
        // The angle between the back and the ground: 0 lying flat, 90 sitting upright. Low hips
        // alone would also let through somebody who sits with his chest up.
        const XVector3 back = joint(other, QAVBoneType::Chest) - joint(other, QAVBoneType::Hips);
        return isDown(other) && XVector3::Angle(back, back.ignoreY()) < 60;
    }

    struct Reach { XNumber aside, ahead; };
    Reach reach() const {
        const AvoidConfig& config = AvoidConfig::Singleton();
        // Against a slide tackle the runner gets limits of their own, if he is more flexible than
        // the other one is good at tackling. Equal values leave him the ordinary ones.
        const bool isQuick = other.Goal() == Top_SlideTackle &&
                             runner.property->GetPropertyValue(PropertyType::flexible) >
                                 other.property->GetPropertyValue(PropertyType::tackling);
        return isQuick ? Reach{config.avoidJumpXDotLimtInSlideTackle, config.avoidJumpZDotLimtInSlideTackle}
                       : Reach{config.avoidJumpXDotLimt, config.avoidJumpZDotLimt};
    }
    bool isBefore(QAVBoneType bone, XNumber aside, XNumber height) const {
        // The sides are open and the way ahead is closed: a bone exactly at `aside` does not
        // count, one exactly at 0 or at the reach does. What is behind the runner has a negative z
        // and drops out.
        const XVector3 place = seen(bone);
        return -aside < place.x && place.x < aside && 0 <= place.z && place.z <= reach().ahead && place.y <= height;
    }
    /// Over the whole body only in the other box, and when he pretends to slide.
    bool isOverChest() const {
        // Besides the place of the chest, the runner's way has to cut the line from head to
        // farther foot; passing beside the body is no reason to jump.
        return isBefore(QAVBoneType::Chest, reach().aside, 0.7_x * other.scale()) &&
               runner.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, runner.position2D()) &&
               other.isInActionGoal(XGoalTypeEnum::SlideTackle_Fake) &&
               Math2D::Point_Cross_SegmentAndSegment(joint(other, QAVBoneType::Head_Bone).xz(), fartherFoot(),
                                                     runner.position2D(), ahead());
    }
    bool isOverLegs() const {
        // Shins use the configured width, feet a fixed 0.3 to each side. One of the four is
        // enough, and it may be no higher than 0.4, whatever the man's scale.
        const XNumber aside = reach().aside;
        return isBefore(QAVBoneType::LeftLeg, aside, 0.4_x) || isBefore(QAVBoneType::RightLeg, aside, 0.4_x) ||
               isBefore(QAVBoneType::LeftFoot, 0.3_x, 0.4_x) || isBefore(QAVBoneType::RightFoot, 0.3_x, 0.4_x);
    }
};

/// -1: he need not jump. `isAnyDown`: somebody in the match is on the ground.
int findJump(Player& runner, bool isAnyDown) {
    Motion& motion = runner.motionEntity;
    // The request is taken and cleared at once, before any return below. If the ball then keeps
    // him from jumping, it is gone and does not come back in the next frame.
    const bool mustJump = std::exchange(motion.MustAvoidJumpAnimation, 0) == 1;        // a slide that has missed the ball comes at him
    // The jump leads three metres on: a user's man stays with a ball that lies beside him, and turns to one that he goes for, though it still
    // falls.
    constexpr int aside = 35;                          // degrees
    const Football& ball = *runner.ball;
    const XVector2 toBall = ball.position2D() - runner.position2D();
    // The height is that of the predicted ball: one that is at 2 now but will be at 0.8 counts, if
    // it lies more than 35 degrees off his way.
    const bool turnsToIt = (runner.Goal() == Top_GetBall || kicksAtOnce(runner)) && ball.GetPredictPos(XNumber::half).y < 1 &&
                           XVector2::Angle(runner.motionEntity.recordVelocity, toBall) > aside;
    // Comes before the forced jump, so for a user's man the ball wins even over a slide that comes
    // at him. Others are not held back by it.
    if (runner.IsManualControll() && ((ball.position.y < 1 && toBall.magnitude() < 1.5_x) || turnsToIt)) return -1;
    if (mustJump) {
        // A forced jump skips `isNeeded`, since the slide is already known. Without a known
        // tackler the angle is 0, which picks the row for up to 45 degrees.
        const Player* const tackler = motion.collisionInfo.player;
        return getJumpAnimation(runner, tackler ? Hurdle{runner, *tackler}.bodyAngle() : 0);
    }
    // `isLyingFlat` demands `isDown`, so with nobody down no hurdle could be needed, and the walk
    // through the list is spared.
    if (!isAnyDown) return -1;
    // The first in the order of the list decides, not the nearest.
    for (const Player* other : runner.match->playerList)
        if (const Hurdle hurdle{runner, *other}; hurdle.isNeeded()) return getJumpAnimation(runner, hurdle.bodyAngle());
    return -1;
}

// ---- around somebody ----

/// He plays for the ball, or has just played it.
bool avoid_static_method3(const Player& player) {
    // A steal counts from its start, a kick only once its `preJudgeTimeOut` has passed. Without a
    // touch the answer is no.
    const auto* const touch = player.getCurA3dCfg();
    if (!touch) return false;
    return touch->anim_type == TouchType::Steal || (touch->isKick() && player.CurMotionTime() > touch->preJudgeTimeOut);
}
bool avoidInAutoStealState(const Player& player) {
    // Looks at the action goal, a leaf, whereas `inDefenceGoal` goes by the head goal. The two
    // lists are not interchangeable.
    return contains(AvoidConfig::Singleton().canAvoidGoalInAutoStealState, player.executionCom.mCurrentActionGoalType);
}
bool inDefenceGoal(const Player& player) {
    return contains(DefenceConfig::Singleton().superStopWhiteListDefenceGoalType, player.Goal());
}
bool isTackling(const Player& player) { return player.isInActionGoal(XGoalTypeEnum::AutoSteal); }

/// One who runs fast enough to have to look out for others.
class Runner {
  public:
    // Velocity, touch and steering are read once here and not followed later, so a Runner is good
    // for one pass only and is built anew in the next.
    explicit Runner(const Player& player)
        : own(player), ball(*player.ball), velocity(velocityOf(player)), touch(player.getCurA3dCfg()),
          isSteered(player.team->GetControllPlayer() == &player) {}

    /// A user's man runs where he is sent: a step aside would take him from the ball, or from whom he presses.
    bool looksOut() const {
        const AvoidConfig& config = AvoidConfig::Singleton();
        const XGoalHeadTypeEnum goal = own.Goal();
        if (own.IsGk() || isPrompt(own) || own.motionEntity.pAvoidJumpAnimation != -1 || own.isInActionGoal(XGoalTypeEnum::Avoid) ||
            goal == Top_Celebrate_GetScorePlayer || goal == Top_Celebrate_teamPlayer || goal == Top_SupplyCross) return false;
        const auto* const run = own.motionEntity.moveTypeConfig;
        // Either real speed or the speed his run adds is enough, so one who has just begun to
        // sprint looks out as well. Without a run config only the real speed counts.
        const bool isQuick = velocity.magnitude() > config.avoid_mySpeed ||
                             (run && GetAddSpeedByProperty(*run, own) >= config.avoid_myAddSpeed);
        // He has to face the way he runs; one who moves backwards or sideways is left alone.
        return isQuick && XVector2::Angle(velocity, own.Forward2D) < config.avoid_myMoveAngle;
    }
    bool avoids(const Player& other) const {
        // One who already avoids somebody is passed over: if A has chosen B, B does not choose A
        // in the same pass. The runner himself needs no test of his own, as his angle to himself
        // is 0 and `crossesHisWay` refuses up to 15 degrees.
        const Motion& his = other.motionEntity;
        if (isFarther(own.position2D(), other.position2D(), AvoidConfig::Singleton().avoid_disLimitDown) ||
            (isSteered && other.team == own.team) || other.isInActionGoal(XGoalTypeEnum::Avoid) || his.pAvoidPlayer ||
            his.pAvoidJumpAnimation != -1 || !crossesHisWay(other) || wantsToMeet(other)) return false;
        if (avoidInAutoStealState(own)) return isTackling(other) && avoidsTackle(other);
        // From 1.5 before his target on he counts as arrived, and there only a man with the ball
        // has reason to step aside.
        return XVector3::Distance(own.position(), own.motionEntity.pMoveTargetPoint) >= 1.5_x ? avoidsOnHisWay(other)
                                                                                            : avoidsAtHisPlace(other);
    }

  private:
    const Player& own;
    const Football& ball;
    const XVector2 velocity;
    const Area3DDataConfigItem* const touch;
    const bool isSteered;

    bool hasBall() const { return own.match->authorityController == &own; }

    /// If both run on, they meet. For those who are near.
    bool crossesHisWay(const Player& other) const {
        const AvoidConfig& config = AvoidConfig::Singleton();
        const XVector2 his = velocityOf(other), way = other.position2D() - own.position2D();
        // `ahead` is distance times speed, not metres: somebody 2 straight ahead at a speed of 5
        // gives 10, somebody exactly beside him 0.
        const XNumber apart = way.magnitude(), ahead = XVector2::Dot(way, velocity);
        const XNumber between = XVector2::Angle(velocity, his);
        if (between <= 15) return false;
        // Up to 90 degrees the other one has to close in and to be in front. Beyond that they run
        // against each other and being in front is enough, with a margin of 1.2 unless they are
        // within 0.8.
        const bool isBehind =
            between <= 90 ? XVector2::Dot(his, -way) <= config.avoid_dotLimit_1 || ahead <= config.avoid_dotLimit_2
                          : ahead < (apart > 0.8_x ? 1.2_x : 0);
        // Only the other one's share along the runner's way counts. At 6, a man who runs ahead at
        // 2 leaves 4, one who comes at 2 makes it 8. Whoever has his chest at 0.5 or lower is not
        // gone around.
        if (isBehind || (velocity - XVector2::Project(his, velocity)).magnitude() < config.relativeSpeedLimit ||
            joint(other, QAVBoneType::Chest).y <= 0.5_x) return false;
        // Both limits are distances here. If he will be at 1.2 and the other at 1.6 on one line,
        // the gap is 0.4 and the meeting point is 1.4 away.
        const XVector2 soon = own.positionAfter200ms.xz(), hisSoon = other.positionAfter200ms.xz();
        return XVector2::Distance(soon, hisSoon) < config.avoid_crossPointTime &&
               XVector2::Distance(own.position2D(), (soon + hisSoon) / 2) <= config.avoid_crossPointDis;
    }

    /// Who presses the man with the ball, or marks somebody, does not step aside for him.
    bool wantsToMeet(const Player& other) const {
        const XGoalHeadTypeEnum asked = own.executionCom.expectGoalType, goal = own.Goal();
        const bool isBusy = isSteered || asked == Top_ManualSteal || asked == Top_ManualDefence ||
                            asked == Top_DefenceControllerBlock || asked == Top_ManualDefenceClassic;
        // The man his team's user steers, or the helper who goes to the ball with him.
        const bool isAtBall = &other == other.team->GetControllPlayer() || &other == other.team->bestAuxiliaryDefender;
        if (isBusy && isAtBall && other.team != own.team && !avoid_Condition3(own, touch)) return true;
        // For a steered man the answer ends here. When attacking he runs on only into one in a
        // collision; otherwise into anybody who is neither stealing nor just past his kick.
        if (isSteered)
            return own.team->isAttackOperateMode && !inDefenceGoal(own) ? other.Goal() == Top_Collision
                                                                       : !avoid_static_method3(other);
        if (own.isAttacking()) return false;
        // Within 30 of his own goal, counted along x alone, a defender steps aside for nobody,
        // teammates included. With the goal at -50, that reaches to -20.
        if (XIntMath::Abs(own.position().x - own.team->OwnDoor->getCenter().x) <= 30) return true;
        return goal != Top_ResetPosition &&
               ((InCollection(goal, HeadGoalType::DefenceControlelr) && &other == other.team->mainMarkedPlayer) ||
                (InCollection(goal, HeadGoalType::DefenceNoneController) && &other == own.executionCom.target));
    }

    /// With the ball he waits until the other one has shown where he goes, and plays on when he is there first.
    bool avoidsTackle(const Player& other) const {
        if (!hasBall()) return true;
        const auto* const his = other.getCurA3dCfg();
        const XNumber time = other.CurMotionTime();
        // Nothing happens until the tackle is close to its `preJudgeTimeOut`: with that at 0.5 and
        // a setting of 0.2, he reacts from 0.3 on.
        if (!his || !IsKickRealBallLine(other) || his->anim_type == TouchType::Evade ||
            time + AvoidConfig::Singleton().avoid_autoStealTime < his->preJudgeTimeOut) return false;
        // A race exists only while both touches are still to come: his dribble and the other one's
        // steal.
        const bool bothPlay = touch && touch->anim_type == TouchType::Dribble && own.CurMotionTime() <= touch->preJudgeTimeOut &&
                              his->anim_type == TouchType::Steal && time <= his->preJudgeTimeOut;
        // Time left for the tackle minus time left for the dribble. With 0.1 against 0.3 it is
        // -0.2, and he steps aside if that is more than one interval ahead; a tie goes to the
        // dribbler.
        return !bothPlay || (his->preJudgeTimeOut - time) - (touch->preJudgeTimeOut - own.CurMotionTime()) <
                                -SyncSetting::interval;
    }
    bool avoidsOnHisWay(const Player& other) const {
        if (InCollection(own.Goal(), HeadGoalType::StoringForce)) return false;
        // The direction does not matter, as the length of the projection is taken: at 5 and 45
        // degrees off his way it is about 3.5 and counts, square to it it is 0.
        return other.Goal() == Top_AutoSteal || XVector2::Project(velocityOf(other), velocity).magnitude() >= 2.5_x;
    }
    bool avoidsAtHisPlace(const Player& other) const {
        // While he stops the ball he stays. Without a touch he gives way only to a tackler.
        return hasBall() && (touch ? touch->anim_type != TouchType::Stop : isTackling(other));
    }
};

}  // namespace

void updateAvoid_jump(GameMatch& match) {
    // Asked once for all, because every player's search would otherwise go through the bones of
    // all the others.
    const bool isAnyDown = std::ranges::any_of(match.playerList, [](const Player* man) { return isDown(*man); });
    for (Player* player : match.playerList) {
        player->motionEntity.pAvoidJumpAnimation = -1;
        // One who is already avoiding keeps -1, so no new jump breaks into the movement.
        if (!player->isInActionGoal(XGoalTypeEnum::Avoid)) player->motionEntity.pAvoidJumpAnimation = findJump(*player, isAnyDown);
    }
}

void updateAvoid_normal(GameMatch& match) {
    // All are cleared before the first one is asked, since `avoids` reads the other one's
    // `pAvoidPlayer`. A value left from the last frame would make him look busy.
    for (Player* player : match.playerList) player->motionEntity.pAvoidPlayer = nullptr;
    for (Player* player : match.playerList) {
        const Runner runner(*player);
        if (!runner.looksOut()) continue;
        // Takes the first match in the list, so the order of the list decides both whom he avoids
        // and which of two gives way.
        const auto other = std::ranges::find_if(match.playerList, [&](const Player* man) { return runner.avoids(*man); });
        if (other != match.playerList.end()) player->motionEntity.pAvoidPlayer = *other;
    }
}

void updateAvoid_push(GameMatch& match) {
    for (Player* player : match.playerList) player->motionEntity.pAvoidPushHash = -1;
    for (Player* player : match.playerList) {
        const auto other = std::ranges::find_if(match.playerList, [&](const Player* man) {
            return man != player && IsPushBufferWithOpp(*player, *man);
        });
        // Needs both: an opponent to push and a player who may do so himself. Whoever fails leaves
        // the turn to the next in the list.
        if (other == match.playerList.end() || !isPushBufferMySelf(*player)) continue;
        const int holds = AvoidDataModule::Instance().GetAvoidPushHash(AvoidPushType::Buffer);
        // A 0 from the table means no animation and becomes -1, the mark for none.
        // `pAvoidPushPlayer` is not cleared at the start, so the hash has to be looked at first.
        player->motionEntity.pAvoidPushHash = holds ? holds : -1;
        player->motionEntity.pAvoidPushPlayer = *other;
        return;                                        // one in a frame
    }
}
