// What the referee and the body itself make of a contact.
#include "config/settings/match.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/decisions/pass_receiver.h"
#include "match/game_match.h"
#include "match/player/collisions.h"
#include "match/team/match_team.h"
#include "match/touches/touches.h"

using enum XGoalHeadTypeEnum;

/// Upright and with his feet together he is knocked over easily. Who ducks, or shields the ball, expects it.
ForceSize fixCollisionSize(const Player& player, const CollisionInfo& contact) {
    int force = int(contact.forceSize);
    if (player.isInActionGoal(XGoalTypeEnum::BlockOut)) force -= 2;
    if (force < 1) return ForceSize::None;
    const XNumber hips = player.hipsHeight();
    const XVector3 left = player.pose.foot_left, right = player.pose.foot_right;
    if (hips < 0.6_x) {
        force -= 2;
    } else if (hips >= 0.9_x && XVector3::Angle(left, right) < 60) {
        const XNumber share = left.magnitude() / right.magnitude();
        if (share >= 0.3_x && share <= 3.3_x) force += 1;
    }
    return ForceSize(XIntMath::Clamp(force, int(ForceSize::None), int(ForceSize::Big)));
}

namespace {

/// `fouler` ran or slid into `struck`.
struct Judgement {
    const Player &struck, &fouler;
    const GameMatch& match;
    const Football& ball;
    const ForceSize force;
    const bool inArea;                                 ///< there a foul is a penalty

    Judgement(const Player& struck, const CollisionInfo& contact)
        : struck(struck), fouler(*contact.player), match(*struck.match), ball(*match.ball), force(contact.forceSize),
          inArea(fouler.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, struck.position2D())) {}

    bool isFoul() const {
        if (struck.camp == fouler.camp || hasPlayedBall(TouchType::Steal) || winsBall() || isHarmless()) return false;
        if (match.authorityController == &struck || match.lastAuthorty == &struck) return true;
        if (match.authorityController == &fouler || hasJustKicked()) return false;
        return fouler.Goal() == Top_SlideTackle || takesHisBall();
    }

  private:
    /// With this kind of touch, and nobody has played it since. Who slides into a user's man must really have met the ball.
    bool hasPlayedBall(int kind) const {
        const auto* const touch = fouler.getCurA3dCfg();
        const bool slidesAtUser = fouler.Goal() == Top_SlideTackle && struck.IsManualControll();
        return touch && touch->anim_type == kind && hasLastTouch() && (!slidesAtUser || ball.pLastKickPlayer() == &fouler);
    }
    bool hasLastTouch() const { return fouler.motionEntity.kickBallCount == ball.kickedCount; }

    /// A user's man whose foot is at the ball as they touch, or has just won it, though the other one has played it since he set out.
    bool winsBall() const {
        const auto* const touch = fouler.getCurA3dCfg();
        if (!fouler.IsManualControll() || !touch || touch->anim_type != TouchType::Steal) return false;
        if (ball.pLastKickPlayer() == &fouler && ball.CheckKickType(BallKickType::Steal)) return true;
        const XNumber left = touch->preJudgeTime - fouler.CurMotionTime();
        return left >= 0 && left <= SyncSetting::ms100 &&
               XVector3::Distance(fouler.motionEntity.kickBallPos, ball.GetPredictPos(left)) < touchReach(fouler);
    }

    /// A little push, or two who go up for the same ball.
    bool isHarmless() const {
        const XGoalHeadTypeEnum goal = fouler.Goal();
        if (force == ForceSize::Small && (inArea || goal != Top_AutoSteal)) return true;
        return ball.IsHighBallNow && (force == ForceSize::Small || force == ForceSize::Mid || goal == Top_Pass ||
                                      goal == Top_PassHigh || goal == Top_PassThrough ||
                                      goal == Top_PassThroughHigh || goal == Top_StopBall);
    }

    /// He had played the ball, and his opponent ran into him.
    bool hasJustKicked() const {
        if (ball.pLastKickPlayer() != &fouler) return false;
        const MatchCommonConfig& config = MatchCommonConfig::Singleton();
        const XVector2 place = struck.position2D();
        return match.realTimePassed - ball.lastBeKickedTime > config.delaytime || fouler.pose.hip.y > 0.5_x ||
               XVector2::Angle(ball.position2D() - place, fouler.position2D() - place) < config.back_angle;
    }

    /// It was nobody's, and he who was struck would have got it.
    bool takesHisBall() const {
        const XNumber reach = inArea ? 3 : 5;
        if (XVector2::Distance(struck.position2D(), ball.position2D()) >= reach) return false;
        const Player* const best = CalPassTarget::GetBestPlayerByScoreNormal(match.playerList, ball, nullptr);
        if (best == &struck) return true;
        const MatchTeam& team = *fouler.team;
        if (best == &fouler || team.isAttacking || (inArea ? team.isAttackOperateMode : team.isAttackingPre)) return false;
        if (force == ForceSize::Small && best->camp == struck.camp) return false;
        return !(fouler.isInActionGoal(XGoalTypeEnum::GoalKeeper_CatchingBall) && hasLastTouch());
    }
};

}  // namespace

bool judgeFoulSliding(const Player& struck, const CollisionInfo& contact) { return Judgement(struck, contact).isFoul(); }
