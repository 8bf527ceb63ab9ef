// Where a lofted pass comes down: ahead of whoever gets it, or beside him when an opponent is near.

#include "config/settings/passing.h"
#include "match/ball/football.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

// Distance from where the player stands now, not from positionAfter200ms.
static XNumber away(const Player& player, XVector2 place) { return XVector2::Distance(player.position2D(), place); }

// A place off the pitch is dropped altogether, not pulled back to the line: the receiver's
// positionAfter200ms is used instead.
static XVector2 onPitch(const Player& receiver, XVector2 place) {
    return receiver.match->groundData->CheckIn(place) ? place : receiver.positionAfter200ms.xz();
}

XVector2 GetPassHighPositionTo(const Player& receiver) {
    const XVector2 from = receiver.position2D(), ahead = from + receiver.team->GetForwardDir() * XRandom::Range(2, 4);
    const Player* const rival = receiver.oppTeam->GetNearest(ahead.x0z());
    if (!rival || away(*rival, ahead) - away(receiver, ahead) >= 2) return onPitch(receiver, ahead);

    // Looked up again from the receiver's own place, since the opponent nearest to the spot ahead
    // may be another man.
    const Player* const nearest = receiver.oppTeam->GetNearest(from.x0z());
    const XVector2 toHim = (nearest->position2D() - from).normalized();
    const int first = XRandom::Range(2, 4), second = XRandom::Range(2, 4);
    // Both steps are square to the line to the opponent, so either one gains room: with him 3
    // away, a step of 4 ends 5 away from him.
    const XVector2 right = from + toHim.rotate(90) * first, left = from + toHim.rotate(-90) * second;
    return onPitch(receiver, XIntMath::Abs(right.y) <= XIntMath::Abs(left.y) ? right : left);  // towards the middle
}

namespace {

/// A user's pass, whose charge and stick say where it comes down. It may miss that place by a share of the way, and
/// within a cone seen from the ball, to find the receiver.
struct ChargedPass {
    const Player &passer, &receiver;
    const XVector2 drop;
    const XNumber length;

    // Members are initialised in the order they stand in, and each of these uses earlier ones:
    // ball before from and isHeader, and isHeader and length before radius and halfAngle. Keep
    // that order when adding or moving one.
    const PassHighConfig::CommonPassHigh& config = PassHighConfig::Singleton().commonPassHigh;
    const Football& ball = *passer.ball;
    const XVector2 from = ball.position2D();
    const bool isHeader = ball.position.y >= config.passHighHeadBallMinY;
    const XNumber radius =
        isHeader ? XIntMath::Min(length * config.passHighHeadRadiusRate, config.passHighHeadRadiusMax)
                 : XIntMath::Min(length * config.passHighRadiusRate, config.passHighRadiusMax);
    // The setting is the whole opening of the cone. Half of it is kept because angles are measured
    // to either side of the way to drop.
    const XNumber halfAngle = (isHeader ? config.passHighHeadAngle : config.passHighAngle) * XNumber::half;

    /// DRAWS once or twice when somebody can be there before the ball.
    XVector2 place() const {
        const Player* const rival = receiver.oppTeam->GetNearest(drop.x0z());
        if (isBeforeBall(receiver, drop)) {
            // Alone means that the nearest opponent is at least disAwayOpp farther from the drop
            // than the receiver is.
            const bool isAlone = rival && away(*rival, drop) - away(receiver, drop) >= config.disAwayOpp;
            return isAlone ? alongTheKick() : besideHim();
        }
        return rival && isBeforeBall(*rival, drop) ? besideHim() : receiver.positionAfter200ms.xz();
    }

  private:
    // Takes the time the player needs at passHighFastReachSpeed and looks where the ball will be
    // then. If the point is not yet behind the ball along its flight, he is in time: a man 10 away
    // at a speed of 5 needs 2 seconds, and a ball still 3 short of the point gives a positive
    // product.
    bool isBeforeBall(const Player& player, XVector2 point) const {
        const XVector2 then = ball.GetPredictPos(away(player, point) / config.passHighFastReachSpeed).xz();
        return XVector2::Dot(point - then, ball.curVelocity.xz().normalized()) >= 0;
    }
    XVector2 besideHim() const {
        const XVector2 his = receiver.position2D();
        const auto step = [&] { return XRandom::Range(config.randomMin, config.randomMax); };
        XVector2 point = his + receiver.team->GetForwardDir() * step();
        const Player* const rival = receiver.oppTeam->GetNearest(point.x0z());
        // The margin is taken between squared distances: a rival 5 from the point and a receiver 3
        // from it give 25 - 9 = 16, which just meets a disAwayOpp of 4.
        if (rival && XVector2::DistanceSquare(rival->position2D(), point) - XVector2::DistanceSquare(his, point) <
                         config.disAwayOpp * config.disAwayOpp) {
            const XVector2 guard = receiver.oppTeam->GetNearest(passer.position())->position2D();
            const XVector2 toGuard = (guard - his).normalized();
            const XNumber side = Math2D::Angle_Dir2Dir(toGuard, drop - his);
            // The sign of the angle to drop picks the side, and the length is a second draw. The
            // first point is given up altogether, not shifted.
            point = his + toGuard.rotate(side > 0 ? 90 : side < 0 ? -90 : 0) * step();
        }
        const bool isNear = XVector2::DistanceSquare(point, drop) <= radius * radius;
        const XNumber aside = XIntMath::Abs(Math2D::Angle_Dir2Dir(drop - from, point - from));
        // Both limits must hold, the circle around drop and the cone from the ball. Otherwise the
        // receiver's surroundings are given up for the line of the kick.
        return isNear && aside <= halfAngle ? onPitch(receiver, point) : alongTheKick();
    }
    /// As the user meant it, if the receiver gets to the ball before it is out.
    XVector2 alongTheKick() const {
        const XVector2 kick = GetKickDirInCharging(passer).xz().normalized();
        const XVector2 out = passer.match->comGround->getOutPoint(from, kick);
        return isBeforeBall(receiver, out) ? drop : nearestToHim();
    }
    XVector2 nearestToHim() const {
        const XVector2 way = drop - from, his = receiver.position2D();
        const XNumber angle = Math2D::Angle_Dir2Dir(way, his - from), aside = XIntMath::Abs(angle);
        // The cone sets no limit here if he stands inside it or if the whole circle fits into it.
        // A radius of 2 at a way of 20 has a sine of 0.1, so the circle fills about 5.7 degrees to
        // each side. Then the circle alone decides.
        if (aside <= halfAngle || XIntMath::Asin10(10 * radius / way.magnitude()) <= halfAngle)
            return away(receiver, drop) <= radius ? receiver.positionAfter200ms.xz()
                                                  : drop + (his - drop).normalized() * radius;

        const XVector2 edge = way.rotate(angle < 0 ? -halfAngle : halfAngle).normalized();   // of the cone
        // He is outside the cone, so this is his own place projected onto its nearer edge: 20 from
        // the ball and 60 degrees beyond the edge gives a point 10 along it.
        const XVector2 beside = from + edge * (away(receiver, from) * XIntMath::Cos(aside - halfAngle));
        if (XVector2::DistanceSquare(beside, drop) <= radius * radius) return beside;
        const XVector2 foot = from + edge * (way.magnitude() * XIntMath::Cos(halfAngle));      // nearest to the place
        const XNumber off = XVector2::Distance(foot, drop);
        const XNumber reach = radius * (off / XIntMath::Sqrt(off * off + radius * radius));
        return foot + (XVector2::Dot(beside - foot, foot - from) < 0 ? edge : -edge) * reach;
    }
};

}  // namespace

// The energy is scaled before both the search for a receiver and the length of the kick, so that
// the two speak of the same pass. Without a receiver the searched position is returned as it is,
// with the nearest team-mate other than the passer.
LoftedTarget chooseLoftedTarget(Player& passer, XNumber energy, XNumber maxDistance) {
    const auto& config = PassHighConfig::Singleton().commonPassHigh;
    const XVector2 direction = GetKickDirInCharging(passer).xz().normalized();
    // In play he has to kick it as he stands. At a set piece he runs up for it.
    if (passer.match->GameStateType() == MatchStateEnum::eRunning)
        energy *= config.rateEnergy.getValue(XVector2::Angle(passer.Forward2D, direction));
    const PassParam aimed = getAutoSelectPassTargetParam(passer, energy, maxDistance, false);
    if (!aimed.targetPlayer) return {passer.team->GetNearest(aimed.targetPos, &passer), aimed.targetPos.xz()};
    const XNumber length = config.disRefEnergy.getValue(energy);
    const ChargedPass pass{passer, *aimed.targetPlayer, passer.position2D() + direction * length, length};
    return {aimed.targetPlayer, pass.place()};
}
