// Beside the man with the ball there are two points from which a defender can shove him off it.
#include "config/settings/defending.h"
#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

namespace {

/// Where the ball goes, as the defender sees it: once for each touch it is drawn whether the other's eyes tell him.
XVector2 readBall(Player& defender, const Player& carrier, XVector3 ballSoon) {
    const Football& ball = *defender.ball;
    Motion& motion = defender.motionEntity;
    // Carrier and touch count make one number, so a new touch or a new carrier brings a new draw,
    // and calls in between reuse the answer. IDs must stay below 10000 to keep the keys apart.
    const int touch = carrier.ID + carrier.motionEntity.kickBallCount * 10000;
    if (touch != motion.backDefenceKey) {
        motion.backDefenceKey = touch;
        const auto& duel = MatchCommonConfig::Singleton().attributionConfig.ShoveFightConfig;
        motion.backDefenceRet = XRandom::Success(100 * PropertyFight::Attribution_difference(
            ability(defender, PropertyType::mark), ability(carrier, PropertyType::strong), duel));
    }
    // A ball that hardly moves has no useful direction of its own, so the line from the man to the
    // ball stands in.
    if (ball.curVelocity.magnitude() < 0.2_x) return ballSoon.xz() - carrier.position2D();
    return motion.backDefenceRet ? carrier.GetBallDirInEye().normalized() : ball.curVelDirectionH;
}

/// How far beside him: the better the defender marks, the farther.
XNumber spacing(const Player& defender, const Player& carrier) {
    const AutoStealConfig& config = AutoStealConfig::Singleton();
    const XNumber mark = ability(defender, PropertyType::mark), dribble = ability(carrier, PropertyType::dribble);
    XNumber skill = PropertyPercentage1_new::calValue(mark, 1);
    // Above zero when the counterforce favours the marker. Each sign has its own config weight,
    // and equal abilities change nothing. The clamp at the end keeps the result between
    // run2Shove_basic and that plus run2Shove_add.
    const XNumber lead = PropertyFaircounterforce1::calValue(mark, dribble) - XNumber::half;
    if (mark > dribble) skill += lead * config.run2Shove_add_property;
    if (mark < dribble) skill -= -lead * config.run2Shove_down_property;
    return config.run2Shove_basic + config.run2Shove_add * XIntMath::Clamp01(skill);
}

/// Keeps an answer until the other one is better by half a metre, if it was given already.
void choose(bool& isFirst, XNumber lead, bool isInGoal, bool tie) {
    // A fresh choice goes by the sign, with `tie` deciding at 0. Later, a lead of 0.3 leaves
    // either answer standing; it takes more than 0.5 against the present one to turn it.
    if (!isInGoal) isFirst = lead > 0 || (lead == 0 && tie);
    else if (isFirst ? lead < -XNumber::half : lead > XNumber::half) isFirst = !isFirst;
}

/// The ball itself, for a defender who is placed to take it.
bool takesBall(const Player& defender, const Player& carrier, XVector3 ballSoon, XVector3 point, bool isInGoal) {
    const Football& ball = *defender.ball;
    const XVector2 from = defender.position2D(), his = carrier.position2D();
    const XVector2 foot = Math2D::PointToLineVertical(from, {his, his - ballSoon.xz()});
    // If he is already heading for the ball, the distance asked for below falls from 0.2 to 0.08,
    // so that he does not waver between ball and shove point.
    const bool isThere = XVector2::Distance(defender.motionEntity.pMoveTargetPoint.xz(), ballSoon.xz()) < 0.3_x;
    // The negative product means that his foot point lies between the ball and the carrier, so he
    // can step in between them.
    if (ball.CheckKickType(BallKickType::Dribble) && XVector2::Dot(ballSoon.xz() - foot, his - foot) < 0 &&
        XVector2::Distance(his, foot) > (isThere ? 0.2_x : XNumber::half) * 0.4_x) return true;

    const XVector3 way = ball.curVelocity == XVector3::zero ? ballSoon - defender.position() : ball.curVelocity;
    // His distance from the line on which the ball travels. For a ball at rest `way` points from
    // him to the ball, which makes this 0 and fails the test for at least half a metre below.
    const XNumber beside = XVector3::Cross(defender.position() - ballSoon, way.normalized()).magnitude();
    return XVector3::DistanceXZ(point, defender.position()) < (isInGoal ? 1.7_x : 1.5_x) &&
           XVector2::Angle(from - his, ball.GetBasePositionWithoutDelayTime() - his) < 90 && beside >= XNumber::half &&
           beside <= 2;
}

}  // namespace

// A man receiving a pass is judged by where he faces, since the ball's path is the passer's.
// Otherwise the ball's motion counts, or, when that is too small, the line from him to the ball,
// which is not normalised.
XVector2 GetManualStealDribbleDir(const Player& marked) {
    const Football& ball = *marked.ball;
    switch (ball.LastKickType()) {
        using enum BallKickType;
        case Pass: case PassThrough: case PassHigh: case PassThroughHigh: return marked.Forward2D;
        default: break;
    }
    if (ball.curVelDirectionH.magnitude() >= 1) return ball.curVelDirectionH;
    return ball.GetBasePositionWithoutDelayTime() - marked.position2D();
}

// Remembers its choices in the defender's motion, so `isInGoal` must be false on a first call and
// true while he keeps at it; otherwise old answers carry over.
XVector3 GetShovePoint(Player& defender, Player& carrier, bool isInGoal) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    Motion& motion = defender.motionEntity;
    const XVector3 ballSoon = defender.ball->positionAfter200ms.ignoreY(), from = defender.position();
    const XVector2 way = readBall(defender, carrier, ballSoon);
    const XVector3 side = way.rotate(90).x0z() * spacing(defender, carrier);
    // The farther away he is, the further ahead he reads the carrier's run: nothing at a distance
    // of 1, half of ms333 at 3.5, all of it at 6.
    const XNumber lead = XIntMath::Interpolation(XVector3::Distance(from, carrier.position()), 1, 6, 0, SyncSetting::ms333);
    const XVector3 his = carrier.position() + carrier.motionEntity.playerRealVelocity * lead;
    const XVector3 left = his - side, right = his + side, goal = defender.team->OwnDoor->getCenter().x0z();

    // He prefers the one that is nearer to his own goal.
    choose(motion.isLeftPointIsFar, XVector3::Distance(goal, left) - XVector3::Distance(goal, right), isInGoal, true);
    // Must follow the first choice, as the second one is stored as near or far, not as left or
    // right.
    const XVector3 far = motion.isLeftPointIsFar ? left : right, near = motion.isLeftPointIsFar ? right : left;
    // The far point has to be more than half a metre closer to him. With the near one at 3 and the
    // far one at 2.2 the lead is 0.3: a fresh choice takes the far point, but a defender already
    // bound for the near one stays with it.
    choose(motion.isShovePointFar, XVector3::Distance(from, near) - XNumber::half - XVector3::Distance(from, far), isInGoal, false);
    const XVector3 chosen = motion.isShovePointFar ? far : near;

    const XNumber ahead =
        XIntMath::Interpolation(XVector3::Distance(from, chosen), config.dis2SelectPosMin, config.dis2SelectPosMax,
                                config.dis2SelectPosLerpMin, config.dis2SelectPosLerpMax) *
        XIntMath::Interpolation(carrier.motionEntity.playerRealVelocity.magnitude(), config.targetPlayerSpeedMin,
                                config.targetPlayerSpeedMax, config.targetPlayerSpeedLerpMin, config.targetPlayerSpeedLerpMax);
    // Moves the point on along the ball's way, by a factor of at least 0.4: an `ahead` of 0.2
    // would give 0.3 and is lifted, 0.6 gives 0.9.
    const XVector3 point = chosen + way.x0z() * XIntMath::Max(0.4_x, 1.5_x * ahead);
    return takesBall(defender, carrier, ballSoon, point, isInGoal) ? ballSoon : point;
}
