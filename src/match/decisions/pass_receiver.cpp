/*
 * Picks the man of one side who fits a moving or planned ball best. `Choose` builds one `Choice`
 * for the decision and shows it the men in turn; `look` puts a man into a class of fit and hands
 * `take` a score, and `best` gives the winner. Class decides first and score only within a class,
 * and lower is better in both. When the defending side faces a high ball, `Choice` also asks
 * `GetAttSuitPlayer` who of the other side goes for it. `GetBestPlayerByScoreNormal` leaves the
 * classes out and compares `GetScoreNormal` alone.
 */
#include "match/decisions/pass_receiver.h"

#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/near.h"

namespace {

using Mode = CalPassTarget::ChoosePlayer;
using Region = GroundDataConfig::RegionData;

/// Who fits in which way, the best first. Of each class who is in his way comes first: free, then marked; then the others.
enum Fit { normal = 0, runsIntoAttack = 2, aside = 6, rest = 10, none = 14 };

XNumber recordSpeed(const Player& man) { return man.motionEntity.recordVelocity.magnitude(); }
// A missing region counts as outside.
bool isIn(const Region* region, XVector2 place) { return region && region->CheckIn(place); }

/// Distance counts more for those who stand aside.
XNumber byAngle(XNumber angle, XNumber most) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    // The factor is `PassTarget_MinAngleParam` at the min good angle and `most` at the max good
    // one; halfway between, it is the mean of both. The two angles must differ, or this divides by
    // zero.
    return XIntMath::Lerp(config.PassTarget_MinAngleParam, most,
                          (angle - config.PassTarget_MinGoodAngle) /
                              (config.PassTarget_MaxGoodAngle - config.PassTarget_MinGoodAngle));
}

// ---- scores ----

XNumber GetScoreNormal(const Player& man, const CalPassTarget::Ball& ball) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    // The angle is taken from where he stands now, the distance from where he will be in 400 ms.
    const XVector2 place = man.position2D(), later = man.positionAfter400ms.xz();
    // Metres times the angle factor: 10 metres at a factor of 1.5 score 15.
    XNumber score = XVector2::Distance(later, ball.theoryPoint) *
                    byAngle(XVector2::Angle(place - ball.fromPos, ball.kickDir), ball.PassTarget_MaxAngleParam);
    // Spares most of the geometry below. With x running from 0 to 10, an opponent at 13.5 is
    // skipped and one at 12 is measured. The margin of 3 must stay above the 2 metres tested
    // below, or men who count would be dropped.
    const auto isBeyond = [](XNumber his, XNumber from, XNumber to) {    // by more than the 2 metres that count
        return his < XIntMath::Min(from, to) - 3 || his > XIntMath::Max(from, to) + 3;
    };
    for (const Player* opponent : man.oppTeam->playerList) {       // somebody stands in between
        const XVector2 his = opponent->position2D();
        if (isBeyond(his.x, ball.fromPos.x, place.x) || isBeyond(his.y, ball.fromPos.y, place.y)) continue;
        const auto foot = Math2D::PointToLineSegmentVertical(his, {ball.fromPos, place});
        if (!foot || XVector2::Distance(*foot, his) >= 2) continue;
        // Added once, however many stand in the way, hence the break.
        score += config.calPassTargetSafeScore;
        break;
    }
    // Without opponents `nearest` would keep its starting value below and could earn the bonus for
    // being free.
    if (man.oppTeam->playerList.empty()) return score;
    // Free before the goal.
    XNumber nearest = config.calPassTargetDoorDis;
    // Compares where the opponents are now with where he will be. The search starts from
    // `calPassTargetDoorDis`, so `nearest` never ends above it.
    for (const Player* opponent : man.oppTeam->playerList)
        if (!isFarther(opponent->position2D(), later, nearest)) nearest = XVector2::Distance(opponent->position2D(), later);
    const XVector2 goal(man.oppTeam->OwnDoor->getCenter().x, 0);
    if (XVector2::Distance(goal, later) < config.calPassTargetDoorDis && nearest > config.calPassTargetDenDis)
        score -= config.calPassTargetAttScore;
    return score;
}

/// An opponent close ahead of him.
bool condition01(const Player& man) {
    const bool stands = recordSpeed(man) < 2.5_x;
    // A man who stands has no useful direction of his own, so the team's attack direction takes
    // its place.
    const XVector2 way = stands ? man.team->GetAttackDir(man.position2D()) : man.motionEntity.realVelocity.normalized();
    for (const Player* opponent : man.oppTeam->playerList) {
        const XNumber ahead = XVector2::Dot(opponent->position2D() - man.position2D(), way);
        // For a man who runs, an opponent on his front side counts at whatever distance; the 4
        // metres bind only when he stands. How far to the side the opponent is plays no part.
        if (ahead > 0 && (!stands || ahead < 4)) return true;
    }
    return false;
}

XNumber GetScoreNormalPassThrough(const Player& man, const CalPassTarget::Ball& ball) {
    const auto& weights = PassBallConfig::Singleton().passThroughDecisionParams;
    // Here the first angle is seen from where the ball is now, not from `fromPos`, and he is
    // looked at 200 ms ahead instead of 400.
    const XVector2 place = man.position2D(), later = man.positionAfter200ms.xz(), now = man.ball->position2D();
    const XNumber angle = XVector2::Angle(ball.kickDir, place - now), speed = recordSpeed(man);
    XNumber score;
    // `condition01` comes last, so its loop over the opponents runs only when angle and speed
    // already fit.
    if (angle > 90 && (speed < 2.5_x || (speed < 5.5_x && XVector2::Distance(later, now) > 13)) && condition01(man))
        score += 10000;                                // he is behind it, and cannot get away
    const XNumber distance = XVector2::Distance(place, ball.theoryPoint);
    // The 10000 cannot be in this score, as it needs an angle above 90. A man 10 metres from the
    // target gets 0.6 of `weight2` taken off; facing 90 degrees away from the target adds half of
    // `weight3`, and 45 degrees off the kick adds half of `weight1`.
    if (angle < 90 && distance < 25 && man.hipsHeight() > XNumber::half)
        return score - weights.weight2 * (25 - distance) / 25 +
               weights.weight3 * XVector2::Angle(man.Forward2D, ball.theoryPoint - place) / 180 +
               weights.weight1 * angle / 90;
    return score + XVector2::Distance(later, ball.theoryPoint) *
                       byAngle(XVector2::Angle(place - ball.fromPos, ball.kickDir), ball.PassTarget_MaxAngleParam);
}

// ---- who fits in which way ----

class Choice {
  public:
    // Members are initialised in the order of their declaration, not of this list. `isHighBall`
    // reads `team` and `ball`, and `winner` reads `isHighBall`, so the fields below must keep
    // their order. The offside line is fetched once here and serves for the whole choice.
    Choice(MatchTeam& team, const CalPassTarget::Ball& kick, Mode mode)
        : team(team), kick(kick), mode(mode), match(*team.match), ball(*match.ball),
          offside(team.GetOffsideCursor()), isHighBall(comesDownForSomebody()),
          winner(isHighBall ? GetAttSuitPlayer(*team.oppTeam) : nullptr) {}

    void look(Player& man, bool isSuit) {
        const XVector2 later = man.positionAfter400ms.xz();
        XNumber angle = XVector2::Angle(later - kick.fromPos, kick.kickDir);
        if (angle <= 90) {
            // A man who is behind the ball now but will be level soon still counts as behind: 120
            // degrees now and 80 in 400 ms gives 120.
            const XNumber now = XVector2::Angle(man.position2D() - kick.fromPos, kick.kickDir);
            if (now > 90) angle = now;
        }
        const XNumber distance = XVector2::Distance(later, kick.theoryPoint);
        const bool isFree = !losesHighBall(later, distance) && (mode != Mode::PassTarget || !isMarked(man));
        const bool isAhead = angle < PassBallConfig::Singleton().calPassTarget_goodAngle ||
                             (kick.isPassThrough && angle < PassBallConfig::Singleton().calPassTarget_passThroughAngle);
        // 0 is ahead and free, 1 ahead but not free, 2 aside and free, 3 aside and not free. The
        // classes lie four apart from `runsIntoAttack` on, so adding this never reaches into the
        // next class.
        const int place = (isAhead ? 0 : 2) + (isFree ? 0 : 1);
        const XNumber advantage = isSuit ? PassBallConfig::Singleton().smoothnessScoreSub : 0;
        // Only a function here; `take` calls it when the score can matter.
        const auto score = [&] {
            return (kick.isPassThrough ? GetScoreNormalPassThrough(man, kick) : GetScoreNormal(man, kick)) - advantage;
        };
        // Only the sideways gap to the target counts for these two classes, not the full distance.
        const auto GetScoreCross = [&] { return XIntMath::Abs(later.y - kick.theoryPoint.y) - advantage; };
        if (isNormal(man, angle, distance, isAhead)) return take(normal + !isFree, man, score);
        // 25 metres straight ahead, shrinking to 15 at 90 degrees; 45 degrees gives 20.
        const XNumber reach = XIntMath::Interpolation(angle, 0, 90, 25, 15);
        if (angle < 100 && distance < reach && isRunningIntoAttack(man, later))
            return take(runsIntoAttack + place, man, GetScoreCross);
        const XNumber yaw = XIntMath::Abs(kick.kickDir.getYaw());
        // With a kick yaw between 55 and 125 degrees to either side this class is closed, and the
        // man drops to `rest`.
        if ((yaw < 55 || yaw > 125) && angle < 45 && distance < reach) return take(aside + place, man, GetScoreCross);
        // Ends at 13 at worst, still below `none`, so whoever is looked at beats nobody at all.
        take(rest + place, man, score);
    }

    Player* best() const { return found.man; }

  private:
    struct { Player* man = nullptr; int fit = none; XNumber score; } found;

    const MatchTeam& team;
    const CalPassTarget::Ball& kick;
    const Mode mode;
    const GameMatch& match;
    Football& ball;
    const XNumber offside;
    const bool isHighBall;
    const Player* const winner;                        ///< who of the other side will get that ball

    /// Whoever fits worse than another needs no score.
    void take(int fit, Player& man, auto scoreOf) {
        // A fit of 2 with a score of 50 beats a fit of 6 with a score of 1, so the worse man's
        // score is never worked out.
        if (fit > found.fit) return;
        const XNumber score = scoreOf();
        // A better fit replaces the old one whatever the scores. Within one fit the comparison is
        // strict, so the earlier man stays on a tie.
        if (fit < found.fit || score < found.score) found = {&man, fit, score};
    }

    /// He waits before the goal on the offside line, with a defender between him and the ball.
    bool isMarked(const Player& man) const {
        const XVector2 later = man.positionAfter400ms.xz();
        // The product is how far he will be short of the line, whichever way the team plays. With
        // forward x of 1 and the line at 30, 29 is too far back to count as marked, while 29.8
        // goes on to the next test.
        if (!isIn(team.oppTeam->GetRegion(Region::PenaltyArea), man.position2D()) || recordSpeed(man) >= 3 ||
            (offside - later.x) * team.GetForwardDir().x >= XNumber::half) return false;
        const auto isClose = [&](const Player* marker) { return marker && XVector2::Distance(marker->positionAfter400ms.xz(), later) < 1; };
        const Player* marker = team.oppTeam->defenseMatrixData->GetPlayerDefenser(&man);
        // The second source is asked only if the first names nobody or a man who will not be
        // within 1 metre.
        if (!isClose(marker)) marker = team.oppTeam->defenseDeployByOffsideData->GetPDSDefencer(&man);
        if (!isClose(marker)) return false;
        const XVector2 way = later - kick.fromPos;
        // Where the marker stands along the line from the kick to the man: below zero he is behind
        // the kick, above its length he is behind the man.
        const XNumber along = XVector2::Dot(marker->position2D() - kick.fromPos, way.normalized());
        return along >= 0 && along <= way.magnitude();
    }

    /// A cross, a corner or a free kick from the side is in the air, and the team defends.
    bool comesDownForSomebody() const {
        const GetBallConfig& config = GetBallConfig::Singleton();
        if (team.isAttacking || !config.usePassCenter) return false;
        const Player* const kicker = ball.pLastKickPlayer();
        // A high pass is settled here and does not need `IsHighBallNow`, unlike the corner and the
        // free kick.
        if (ball.CheckKickType(BallKickType::PassHigh))
            return kicker && kicker->executionCom.biographyPointType != BiographyPointType::None;
        if (!ball.IsHighBallNow) return false;
        if (ball.CheckKickType(BallKickType::CornerKick)) return config.useNewCornerKick;
        if (!ball.CheckKickType(BallKickType::FreeKick) || !config.useNewFreeKick || !kicker) return false;
        // Measured at where the kicker is now: 12 metres from the goal in x and 20 to the side
        // counts, 10 to the side does not.
        return XIntMath::Abs(kicker->position().x - team.OwnDoor->getCenter().x) <= 18 &&
               XIntMath::Abs(kicker->position().z) >= 17;
    }
    /// An attacker is there before him, or it comes down far from him.
    bool losesHighBall(XVector2 later, XNumber distance) const {
        if (!isHighBall) return false;
        const XVector2 from = ball.lastKickData.lastKickPos.xz();
        const auto way = [&](XVector2 place) { return XVector2::Distance(ball.GetVerticalPos(place, true), from); };
        const XNumber winners = winner ? way(winner->positionAfter400ms.xz()) : 0;     // first: the ball's path remembers it
        // Both are measured from the place of the last kick: if the winner meets the ball at 20
        // metres and this man at 22, he loses it.
        return (winner && way(later) > winners) ||
               PassBallConfig::Singleton().calPassTarget_Inter.getValue(XVector2::Angle(later - from, kick.kickDir)) < distance;
    }

    bool isNormal(const Player& man, XNumber angle, XNumber distance, bool isAhead) const {
        // Without a quick pass the reach is 16 metres straight ahead and 8 at 90 degrees, so 12 at
        // 45.
        const XNumber reach = kick.quickPass ? PassBallConfig::Singleton().PassTarget_DisParam.GetInterpolation(angle)
                                             : XIntMath::Interpolation(angle, 0, 90, 16, 8);
        const bool stumbles = man.isInActionGoal(XGoalTypeEnum::Collision) &&
                              man.animation.length - man.animation.time >= 0.2_x;
        // Only a pass demands that he is ahead; for a loose ball a near man behind it may be
        // normal too.
        return (isAhead || mode != Mode::PassTarget) && !stumbles && distance < reach && !IsInGround(man);
    }

    bool isRunningIntoAttack(const Player& man, XVector2 later) const {
        const XNumber range = PassBallConfig::Singleton().offensive_disToSelectPlayer;
        const auto isAt = [&](XNumber line) { return XIntMath::Abs(later.x - line) <= range; };
        // Being close to either line is enough.
        if (!isAt(team.oppTeam->GetDefenseNeedGoBackLine()) && !isAt(team.oppTeam->bearPressureLine)) return false;
        const XVector2 run = man.motionEntity.recordVelocity;
        // Positive when he runs towards the middle, from whichever side of the pitch he is on.
        const XNumber inwards = man.position().z > 0 ? -run.y : run.y;
        return run.x / team.GetForwardDir().x > 3 || inwards > 3 ||
               XVector2::Dot(run, team.GetAttackDir(man.position2D())) > 3;
    }
};

}  // namespace

Player* CalPassTarget::Choose(MatchTeam& team, const Player* from, const Ball& ball, ChoosePlayer choosePlayer) {
    // With a passer given nobody gets the advantage, even in `SuitSmoothness`.
    const Player* const suit = !from && choosePlayer == Mode::SuitSmoothness ? team.suitGetBallPlayer : nullptr;
    const Region* const ownArea = team.GetRegion(Region::PenaltyArea);
    Choice choice(team, ball, choosePlayer);
    for (Player* man : team.playerList) {
        // When going for a loose ball, the goalkeeper stays out of the choice inside his own area
        // if the match has hard passes.
        const bool keeps = choosePlayer != Mode::PassTarget && man->IsGk() && isIn(ownArea, man->position2D()) &&
                           team.match->kind.hasHardPasses;
        if (man != from && !keeps) choice.look(*man, man == suit);
    }
    return choice.best();
}

Player* CalPassTarget::GetBestPlayerByScoreNormal(const std::vector<Player*>& players, const Football& ball,
                                                  const Player* suitPlayerNow) {
    // A max angle factor of 1 is used here instead of the team's setting.
    const Ball kick{ball.curVelDirectionH, ball.position2D(), ball.checkPoint, 1};
    Player* best = nullptr;
    XNumber least;
    for (Player* man : players) {
        XNumber score = GetScoreNormal(*man, kick);
        if (man == suitPlayerNow) score -= PassBallConfig::Singleton().smoothnessScoreSub;
        // `best` is tested first because `least` holds no score until a man is taken; an equal
        // later score does not displace him.
        if (best && score >= least) continue;
        best = man;
        least = score;
    }
    return best;
}

XNumber GetPassTarget_MaxAngleParam(const MatchTeam& team) {
    // Made an `XNumber` before dividing, so that 50 gives 0.5. A team without info gets 0.
    const XNumber weight = team.info ? XNumber(team.info->passTargetSelectWeight) / 100 : 0;
    return PassBallConfig::Singleton().PassTarget_MaxAngleParam.GetInterpolation(weight);
}

Player* GetAttSuitPlayer(const MatchTeam& team) {
    const Football& ball = *team.match->ball;
    Player* const now = team.suitGetBallPlayer;
    // Whoever has just stopped the ball keeps it ahead of the man about to be steered.
    if (now && ball.CheckKickType(BallKickType::StopBall) && ball.isKickedThisTime() && ball.pLastKickPlayer() == now)
        return now;
    Player* const next = team.readyController();
    return next ? next : team.GetControllPlayer();
}
