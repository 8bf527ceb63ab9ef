/*
 * Decides where a through ball goes, along the ground or high, how fast it arrives and which
 * team-mate gets it. For ground balls a user's pass goes to UsersThrough, which tries places by
 * kicking the ball in predict mode; other passes go to ThroughSearch, which samples places along
 * the ways of a ThroughFrame and keeps the best find of several grades. Both take their points
 * from ball and receiver on construction, so they are built anew for each question. A user's high
 * balls share UsersThrough, while the others follow three ways towards the goal line. Team-mates
 * are scored through aimedAt before the automatic choice is asked.
 */
#include "match/decisions/through_ball.h"

#include <algorithm>
#include <array>

#include "config/settings/ball.h"
#include "config/settings/constants.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/targets.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/tuned_by_ability.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using Region = GroundDataConfig::RegionData;
using Settings = PassBallConfig::PassThroughDecisionParams;

static XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }
static XNumber square(XVector2 a, XVector2 b) { return XVector2::DistanceSquare(a, b); }

// ---- along which way he may run ----

namespace {

struct Direction { XVector2 way; XNumber angle; };

/// The ways ahead of a receiver: his own run, straight at the goal, and the widest ones to both sides.
struct ThroughFrame {
    XVector2 sixPoint, passThroughAttackDir, dirUpLimit, dirDownLimit, dir0;
    XNumber bottom;                                    ///< the goal line ahead
    // The first angle is signed: below zero, dir0 lies outside the border on the up side. The
    // others are plain sizes of angles, and the last three say how far he has to turn from dir0.
    XNumber angleUpBorder20, angleUpBorderAndDownBorder, angleUpLimitAnd0, angleDownLimitAnd0, angleAttackDirAnd0;

    explicit ThroughFrame(const Player& receiver);
    // His run has to lie between the two borders, the up one included and the down one not. With
    // 100 degrees between them, 30 is good, while -5 and 100 are not.
    bool isOwnRunGood() const { return 0 <= angleUpBorder20 && angleUpBorder20 < angleUpBorderAndDownBorder; }
    std::optional<Direction> getThroughDirection(int dirIndex) const;

  private:
    std::optional<Direction> byAngle(int order) const;
};

// Takes a snapshot of the receiver 200 ms ahead. The limits open by his distance to the goal line
// and lean by his y; the borders lie a little outside them and serve just to judge his own run.
ThroughFrame::ThroughFrame(const Player& receiver) {
    const Settings& config = PassBallConfig::Singleton().passThroughDecisionParams;
    bottom = receiver.oppTeam->GetBottomLine();
    sixPoint = receiver.positionAfter200ms.xz();
    passThroughAttackDir = GetPassThroughAttackDir(sixPoint, bottom, receiver.oppTeam->OwnDoor->getCenter());
    const XNumber toLine = XIntMath::Abs(sixPoint.x - bottom);
    const XNumber near = config.angleNear.getValue(toLine), far = config.angleFar.getValue(toLine),
                  rate = config.rateNearFar.getValue(sixPoint.y);
    // The rate shares the near and far angles out between the two sides in opposite senses. With
    // near 20, far 60 and a rate of 0.25, up gets 50 and down 30; at 0.5 both get 40.
    const XNumber angleUp = XIntMath::Interpolation(rate, 0, 1, far, near),
                  angleDown = XIntMath::Interpolation(rate, 0, 1, near, far);
    const bool isLeft = receiver.team->isLeft();
    const XVector2 ahead = isLeft ? XVector2::right : XVector2::left;
    // The signs are mirrored with the side of the team, so that up leans towards the same
    // touchline whichever way the team attacks.
    dirUpLimit = ahead.rotate(isLeft ? -angleUp : angleUp);
    dirDownLimit = ahead.rotate(isLeft ? angleDown : -angleDown);
    // The sign follows the turn from the up to the down limit. Thus both borders move outwards by
    // border_angle for either team; with a fixed sign they would close in for one of them.
    const XNumber wider = Math2D::Angle_Dir2Dir(dirUpLimit, dirDownLimit) < 0 ? -config.border_angle : config.border_angle;
    const XVector2 upBorder = dirUpLimit.rotate(-wider), downBorder = dirDownLimit.rotate(wider);

    const XVector2 target = receiver.motionEntity.pFreeMoveTempPoint.xz();
    // A target less than a metre away gives no useful direction. Then, as for a man without such a
    // goal, the attack way stands in for his run, and angleAttackDirAnd0 becomes 0.
    const bool runs = receiver.IsFreeMoveTypeGoal() && square(target, receiver.position2D()) >= 1;
    dir0 = runs ? (target - sixPoint).normalized() : passThroughAttackDir;
    const XNumber fromBorder = Math2D::Angle_Dir2Dir(upBorder, dir0);
    // Mirrored again for the other side, so that a positive angle means inside the up border for
    // both teams, as isOwnRunGood expects.
    angleUpBorder20 = isLeft ? fromBorder : -fromBorder;
    angleUpBorderAndDownBorder = XVector2::Angle(upBorder, downBorder);
    angleUpLimitAnd0 = XVector2::Angle(dir0, dirUpLimit);
    angleDownLimitAnd0 = XVector2::Angle(dir0, dirDownLimit);
    angleAttackDirAnd0 = XVector2::Angle(dir0, passThroughAttackDir);
}

/// The way that needs the smallest turn (1), the next one (2), the largest (3). Equal turns follow rules of their own.
std::optional<Direction> ThroughFrame::byAngle(int order) const {
    // Example: with turns of 50 for up, 20 for down and 30 for attack, order 1 gives down, 2 gives
    // attack and 3 gives up. The comparisons must stay in step between the cases, since together
    // they stand for one sorted list.
    const XNumber u = angleUpLimitAnd0, d = angleDownLimitAnd0, a = angleAttackDirAnd0;
    const Direction up{dirUpLimit, u}, down{dirDownLimit, d}, attack{passThroughAttackDir, a};
    const bool isUpWider = u > d;
    switch (order) {
        case 1: return isUpWider ? d <= a ? down : attack : u <= a ? up : attack;
        case 2:
            if (isUpWider) return u < a ? up : a < d ? down : attack;
            return u > a ? up : d < a ? down : attack;
        case 3: return isUpWider ? u > a ? up : attack : d > a ? down : attack;
        // Order 4 is asked for when his own run is no good, and calculateThroughPosition skips the
        // empty answer.
        default: return {};
    }
}

// A good run of his own takes place 1 and moves the sorted ways to 2, 3 and 4. Index 1 yields a
// direction in either case, and calculateThroughPos relies on that when it reads the result
// unchecked.
std::optional<Direction> ThroughFrame::getThroughDirection(int dirIndex) const {
    if (!isOwnRunGood()) return byAngle(dirIndex);
    return dirIndex == 1 ? Direction{dir0, angleUpBorder20} : byAngle(dirIndex - 1);
}

/// He supports the attack in front of the others.
bool GoalIsAttackSupply(const Player& player) {
    if (InCollection(player.Goal(), HeadGoalType::AttackSupply)) return true;
    if (player.Goal() != XGoalHeadTypeEnum::Top_PositionAttack) return false;
    const Formation& place = player.formationCurrent;
    using enum FormationLine;
    // With this goal his line decides: both front lines count wherever he stands, the middle line
    // just on its right and left positions.
    return place.formationLine == FrontMiddleLine || place.formationLine == FrontLine ||
           (place.formationLine == MiddleLine && (place.formationSide == FormationSide::RightPosition ||
                                                  place.formationSide == FormationSide::LeftPosition));
}

/// He runs, or is about to run, so fast along this way that the ball may go far ahead of him.
FuturePosType typeFor(Player& receiver, const ThroughFrame& frame, const Direction& direction) {
    // Compares his speed along the way now, and his target speed scaled by the angle, with two
    // pairs of limits. Supporting attackers have limits of their own.
    const Settings& c = PassBallConfig::Singleton().passThroughDecisionParams;
    const XVector2 way = direction.way.normalized();
    const XNumber along = XVector2::Dot(receiver.motionEntity.playerRealVelocity.xz(), way),
                  wanted = receiver.pTargetMoveSpeed() * XIntMath::Cos(direction.angle);
    const bool supports = GoalIsAttackSupply(receiver);
    const XNumber leastNow = supports ? c.v_receiver_type_min_attack_v : c.v_receiver_type_min_v,
                  fastNow = supports ? c.v_receiver_type_max_attack_v : c.v_receiver_type_max_v,
                  leastThen = supports ? c.v_receiver_type_min_attack_Target : c.v_receiver_type_min_Target,
                  fastThen = supports ? c.v_receiver_type_max_attack_Target : c.v_receiver_type_max_Target;
    const XNumber offside = receiver.team->GetOffsideCursor();
    // He waits at the offside line, facing the way, and that line is still far enough from the
    // goal line to leave room behind it. Both distances are measured along x alone.
    const bool isAtLine = XIntMath::Abs(offside - receiver.position2D().x) < c.dis_antioffside_receiver &&
                          XIntMath::Abs(offside - frame.bottom) > c.dis_antioffside_bottomline &&
                          XVector2::Angle(receiver.Forward2D, way) < c.angle_forward2dir;
    // One of the two speeds has to be high and the other at least fair. With limits of 3 and 5 for
    // both, 5.5 now and 3.5 wanted is bold, but 4.5 and 4.5 is not. A man at the line is bold even
    // when he stands, and so is everybody in a match without hard passes.
    const bool isBold = (along > fastNow && wanted > leastThen) || (along > leastNow && wanted > fastThen) ||
                        !receiver.match->kind.hasHardPasses || isAtLine;
    return isBold ? FuturePosType::PassThroughRadicalness : FuturePosType::PassThroughConservatism;
}

}  // namespace

// A quick estimate without any search for safety. The dirBuff handed in counts just for a radical
// ball under the precise setting; otherwise the frame's first way replaces it. When it is used it
// must have length 1, or the place is not `ahead` metres away.
XVector2 PassThroughDecision::calculateThroughPos(Player& receiver, bool radicalness, XVector2 dirBuff) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    const XNumber type = config.passThroughDecisionParams.d_type;
    // A third of the way in from the far end of the range. With d_type 8 a radical ball goes 14 -
    // 6 / 3 = 12 m ahead, a conservative one 8 - 6 / 3 = 6 m.
    const XNumber ahead = radicalness ? 14 - (14 - type) / 3 : type - (type - 2) / 3;
    if (!config.passThroughDefencerCalculate.calculatePrecise || !radicalness)
        dirBuff = ThroughFrame(receiver).getThroughDirection(1)->way.normalized();
    return receiver.positionAfter200ms.xz() + dirBuff * ahead;
}

// ---- where along that way ----

namespace {

struct PosParameter {
    // Empty as long as nothing of this grade has been found; the other fields mean something just
    // when it is set.
    std::optional<XVector2> pos;
    XNumber vBallArrived;
    bool aggravateRotate = false;
    Player* defencer = nullptr;
    bool avoidOppGK = false;                           ///< the goalkeeper is near: away from him, not from the passer
};

class ThroughSearch {
  public:
    // The touch is held by reference, so the caller's object has to outlive the search. The finds
    // pile up in the fields, so one object answers one question.
    ThroughSearch(Player& passer, Player& receiver, bool aggravateRotate, const ThroughTouch& touch)
        : passer(passer), receiver(receiver), wantsRotate(aggravateRotate), touch(touch), lastRotate(aggravateRotate) {}
    ThroughBall calculateThroughPosition();

  private:
    Player &passer, &receiver;
    const bool wantsRotate;
    const ThroughTouch& touch;
    const PassBallConfig& passing = PassBallConfig::Singleton();
    const Settings& config = passing.passThroughDecisionParams;
    const TempSwitchConfig& switches = TempSwitchConfig::Singleton();
    /// Then each place keeps what was found out about it. Without it the last place says who defends and how much spin the
    /// ball gets, wherever it goes.
    const bool isExact = switches.tempSwitchPassThroughCirculation;
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    Football& ball = *passer.ball;
    const MatchGroundComponent& ground = *passer.match->comGround;
    // Has to stand above sixPoint, which reads it: members are initialised in the order of their
    // declaration.
    const ThroughFrame frame{receiver};
    const XVector2 passPoint = ball.position2D(), sixPoint = frame.sixPoint, goal = receiver.oppTeam->OwnDoor->getCenter();
    // May be null, so it is tested before each use.
    Player* const keeper = receiver.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
    const XNumber skill = PropertyPercentage1::calValue(passer.property->GetPropertyValue(PropertyType::passshort), 1);
    /// To long passes he runs farther.
    const XNumber dis_factor = XIntMath::Max(0, distance(sixPoint, passer.position2D()) - 10) * passing.dis_rate;
    // One place can enter several grades: an all-safe one goes into posComf and posComfAllSafe,
    // and into posExpect if it is unhurried too. The first three are replaced by better finds,
    // while filling posExpect ends the search.
    PosParameter posComf, posComfBlockSafe, posComfAllSafe, posExpect;   ///< from reachable to safe and unhurried
    Player* lastDefencer = nullptr;
    bool lastRotate;

    void calculateSon(XVector2 way, FuturePosType type);
    struct Sample { XVector2 way; FuturePosType type; XNumber ahead; bool isComfortable; };
    /// False: this place is out of the question, with any spin.
    bool attempt(const Sample& sample, bool rotates);
    XNumber maxSpeed(XVector2 place, XVector2 way, XNumber run, bool rotates) const;
    // The place goes in as the starting end of the lookup and the ball's point as the other, so
    // the place has to carry the ball's height.
    XNumber ballTime(XVector3 from, XNumber speed, bool rotates) const {
        return passes.GetPassThroughSpeedData(from, passPoint, speed, rotates, false).time;
    }
    struct Flight { XNumber speed, time; };
    // The flight goes in with the full arrival speed and its time. On true it holds the flight to
    // use; on false the place is dropped for this spin.
    bool slowDown(XVector3 place, XNumber run, XNumber least, XNumber most, bool rotates, Flight& flight) const;
    bool isKeeperNear(XVector2 place, XNumber time) const;
    void commonGetBestPoint(const PosParameter& found, PosParameter& best) const;
    ThroughBall result(const PosParameter& best, bool isSafe, PassSafeJudgeResult safe) const;
};

// Needs a find with a place in it. Besides building the answer it leaves the judgement in the
// passer's executionCom, for whoever carries out the pass.
ThroughBall ThroughSearch::result(const PosParameter& best, bool isSafe, PassSafeJudgeResult safe) const {
    passer.executionCom.safeResult = safe;
    return {*best.pos, distance(*best.pos, passPoint), best.vBallArrived, isExact ? best.defencer : lastDefencer,
            isExact ? best.aggravateRotate : lastRotate, isSafe};
}

// Walks the ways in the frame's order and stops at the first unhurried safe place. If there is
// none, the best remaining grade decides, and isSafe is set for all-safe places alone.
ThroughBall ThroughSearch::calculateThroughPosition() {
    using enum PassSafeJudgeResult;
    std::array<XVector2, 4> bold;
    size_t boldCount = 0;
    for (int index = 1; index <= 4 && !posExpect.pos; ++index) {
        const auto direction = frame.getThroughDirection(index);
        if (!direction) continue;
        const FuturePosType type = typeFor(receiver, frame, *direction);
        // Remembered for the second round. At most four ways are asked for, so the array cannot
        // overflow.
        if (type == FuturePosType::PassThroughRadicalness) bold[boldCount++] = direction->way;
        calculateSon(direction->way, type);
    }
    // The bold range ended at d_type, and the conservative one starts there and goes down to
    // dis_min. This round is skipped when an all-safe place is known, even a hurried one.
    if (!posComfAllSafe.pos)                           // then nearer to him
        for (size_t i = 0; i < boldCount && !posExpect.pos; ++i)
            calculateSon(bold[i], FuturePosType::PassThroughConservatism);

    if (posExpect.pos) return result(posExpect, true, AllSafe);
    if (posComfAllSafe.pos) return result(posComfAllSafe, true, AllSafe);
    if (posComfBlockSafe.pos) return result(posComfBlockSafe, false, BlockSafe);
    if (posComf.pos) return result(posComf, false, None);
    // Nothing was reachable: the ball goes 40 m towards him, counted from where it will be in 200
    // ms, and is marked as not safe.
    const XVector2 place = ball.positionAfter200ms.xz() + (sixPoint - passPoint).normalized() * 40;
    passer.executionCom.safeResult = None;
    return {place, 40, passes.GetPassArriveSpeed(passer, passPoint, place, false, PassActionDataModule::Curve::through),
            isExact ? nullptr : lastDefencer, !isExact && lastRotate};
}

/// From far to near: first for places where he must run well, then where he gets there with ease.
void ThroughSearch::calculateSon(XVector2 way, FuturePosType type) {
    // Samples go from far to near in n steps. With far 14, near 8 and n 3 they lie 14, 12, 10 and
    // 8 m ahead, each moved out by dis_factor. The near end of the bold range is the far end of
    // the conservative one.
    const bool isBold = type == FuturePosType::PassThroughRadicalness;
    const XNumber n = isBold ? config.n_att : config.n_reserved, far = isBold ? config.dis_max : config.d_type,
                  near = isBold ? config.d_type : config.dis_min, step = (far - near) / n;
    const int last = int(n);
    const XVector2 ahead = way.normalized();
    // The whole range is first tried with a least running speed, then again without one. A place
    // rejected as too slow for him in the first round can thus still win in the second.
    for (const bool isComfortable : {false, true}) {
        for (int i = 0; i <= last; ++i) {
            // Without hard passes the index stays at the near end of the range, so no farther
            // place is tried.
            const int index = receiver.match->kind.hasHardPasses ? i : last;
            const Sample sample{ahead, type, far - index * step + dis_factor, isComfortable};
            // Has to be set before the attempt, because a find there ends the search and result
            // may read it.
            lastRotate = wantsRotate;
            const bool mayRetry = attempt(sample, wantsRotate);
            if (posExpect.pos) return;
            // Without a wish for spin a second attempt would be the same one again. With it, the
            // plain ball gets its turn, unless the place itself was refused.
            if (!wantsRotate) continue;
            lastRotate = false;
            if (mayRetry) attempt(sample, false);
            if (posExpect.pos) return;
        }
    }
}

/// The pace at which he can be there: his run by the tables, longer the farther he is behind the offside line.
XNumber ThroughSearch::maxSpeed(XVector2 place, XVector2 way, XNumber run, bool rotates) const {
    // Turns the table time for his run into a speed: the time is stretched by a factor for the
    // offside gap, the passer's skill and the angle, and the result is what slowDown takes as
    // `most`.
    const PassBallConfig::PassThroughSpeedAmend& c = passing.passThroughSpeedAmend;
    const XNumber offside = receiver.team->GetOffsideCursor();
    // Metres he is short of the offside line in his direction of attack, and 0 once he is level
    // with it or beyond.
    const XNumber gap = XIntMath::Max(0, receiver.team->isLeft() ? offside - sixPoint.x : sixPoint.x - offside);
    // A larger factor means more time for him and so a slower ball. A passer with skill 1 adds
    // nothing; with 0.6 he adds 0.4 of k_add. Balls with spin have their own set of values.
    XNumber factor = rotates ? XIntMath::Interpolation(gap, c.sMin_aggravateRotate, c.sMax_aggravateRotate,
                                                       c.k_sMin_aggravateRotate, c.k_sMax_aggravateRotate) +
                                   c.k_add_aggravateRotate * (1 - skill)
                             : XIntMath::Interpolation(gap, c.sMin, c.sMax, c.k_sMin, c.k_sMax) + c.k_add * (1 - skill);
    // 0 where he runs square to the line of the pass, 1 where he runs along it or against it. At
    // 60 degrees it is 0.333 and the factor stays; at 30 degrees it is 0.667 and k_angle counts in
    // full.
    const XNumber across = XIntMath::Abs(XVector2::Angle(way, place - passPoint) - 90) / 90;
    factor *= XIntMath::Interpolation(across, 0.333_x, 0.667_x, 1, c.k_angle);
    const XNumber time = getFreeMoveArriveTimePassThrough(receiver, place, true, true);
    // The larger time wins, so vMax_passThrough bounds his speed even if the table has him faster.
    // For a run of 10.5 m, a limit of 8 and a stretched time of 1.2 s, 10 / 8 = 1.25 s counts,
    // which gives 8.4 m/s. The inner maximum keeps a very short run from yielding a negative time.
    const XNumber speed =
        run / XIntMath::Max(XIntMath::Max(run - XNumber::half, 0) / c.vMax_passThrough, time * factor);
    return isExact ? speed : XIntMath::Min(config.receiverSpeedMax, speed);
}

/// Plays the ball so slowly that he reaches it at no more than `most`, without making him run slower than `least`.
bool ThroughSearch::slowDown(XVector3 place, XNumber run, XNumber least, XNumber most, bool rotates,
                             Flight& flight) const {
    // So near to the ball there is no room for a pass into his run.
    if (distance(place.xz(), passPoint) < 1.5_x) return false;
    // Three answers: false when he would have to dawdle, true when the pace suits, empty when a
    // slower ball is needed. For a run of 12 m between 4 and 8 m/s, 1 s is still too fast, 2 s
    // fits and 4 s is too slow.
    const auto fits = [&](XNumber time) -> std::optional<bool> {
        const XNumber need = run / time;
        if (need < least) return false;
        if (need <= most) return true;
        return {};                                     // still too fast for him
    };
    if (const auto fit = fits(flight.time)) return *fit;
    const XNumber full = flight.speed;
    // Goes from 0.9 of the full speed down to just above a quarter and takes the first answer that
    // is not empty. If one share is already too slow for him, smaller ones would just take longer,
    // so the place is given up.
    for (XNumber share = 0.9_x; share > 0.25_x; share -= XNumber::create_row(102)) {
        const Flight slower{share * full, ballTime(place, share * full, rotates)};
        const auto fit = fits(slower.time);
        if (!fit) continue;
        if (*fit) flight = slower;
        return *fit;
    }
    // Starts again from half the speed and halves the gap to v_ball_min five times: from 8 with a
    // minimum of 2 it goes 5, 3.5, 2.75 and so on. If none of these answers, the last flight
    // stands.
    XNumber speed = XNumber::half * full;
    for (int i = 0; i < 5; ++i) {
        speed = (speed + config.v_ball_min) / 2;
        flight = {speed, ballTime(place, speed, rotates)};
        if (const auto fit = fits(flight.time)) return *fit;
    }
    return true;
}

bool ThroughSearch::isKeeperNear(XVector2 place, XNumber time) const {
    const bool isInArea = receiver.team->IsInRegion(Region::PenaltyAreaBig_Defence, place);
    // With the switch off, lying in that region is enough. With it on, the goalkeeper must also be
    // able to get there within the flight time plus a margin; without a goalkeeper the answer is
    // then no.
    if (!isInArea || !switches.tempSwitchPassThroughAvoidOppGK) return isInArea;
    return keeper && getFreemoveArriveTimeTableAndSpeed(*keeper, place, true) <= time + config.timeAvoidGK;
}

/// The farthest place counts: from the passer, or from a goalkeeper who may come out.
void ThroughSearch::commonGetBestPoint(const PosParameter& found, PosParameter& best) const {
    // The first find is taken as it is, and of two equally far ones the earlier stays. If best
    // lies 20 m from the passer and the new one 18 m, best stays; but if the goalkeeper is near
    // one of them and they lie 5 and 9 m from him, the new one wins.
    if (best.pos) {
        const bool isByKeeper =
            keeper && (isExact ? best.avoidOppGK || found.avoidOppGK
                               : receiver.team->IsInRegion(Region::PenaltyAreaBig_Defence, *best.pos));
        const XVector2 from = isByKeeper ? keeper->position2D() : passPoint;
        if (square(*best.pos, from) >= square(*found.pos, from)) return;
    }
    best = found;
}

// Tests one place with one spin: reach first, then the limits of the kick, then safety, then
// hurry. The later tests need the speed and velocity that the earlier ones settle. True does not
// mean a find; it means that another spin may still be worth trying.
bool ThroughSearch::attempt(const Sample& sample, bool rotates) {
    XVector2 place = sixPoint + sample.way * sample.ahead;
    // A place outside is moved along his way onto the line through the middle of the goal,
    // parallel to y. Where no crossing is found it stays as it was.
    if (!ground.CheckIn(place))
        place = Math2D::Point_Cross_LineAndLine(place, sixPoint - place, goal, XVector2::up).value_or(place);
    if (square(place, passPoint) >= 1600) return true;                 // 40 m
    const XVector3 at(place.x, ball.position.y, place.y);
    Flight flight{passes.GetPassArriveSpeed(passer, passPoint, place, rotates, PassActionDataModule::Curve::through), 0};
    flight.time = ballTime(at, flight.speed, rotates);
    // Half a metre less than the full distance: a place 12.5 m off counts as a run of 12 m.
    const XNumber run = distance(sixPoint, place) - XNumber::half;
    // In the unhurried round the least speed is so low that fits cannot refuse a ball as too slow.
    // Otherwise it depends on the angle at the place between the ball and him.
    const XNumber least = sample.isComfortable ? XNumber::MinValue
                                               : config.throughAngleArray.GetInterpolation(
                                                     XVector2::Angle(passPoint - place, sixPoint - place));
    if (!slowDown(at, run, least, maxSpeed(place, sample.way, run, rotates), rotates, flight)) return true;

    // Looked up again because slowDown may have changed the speed, and because the start velocity
    // is needed now, not just the time.
    const auto data = passes.GetPassThroughSpeedData(at, passPoint, flight.speed, rotates, false);
    const XVector2 way = place - passPoint;
    const XVector3 velocity = way.normalized().x0z() * data.v_x + XVector3::up * data.v_y;
    const XNumber speed = velocity.magnitude();
    // These limits bind a kick with spin when an animation is given. A place that fails here can
    // still be played without spin, hence true.
    if (touch.animConfig && rotates &&
        (speed < touch.animConfig->speedLimitMin || speed > touch.animConfig->speedLimitMax ||
         kickSpeedLimited(passing.limitKickSpeed, *passer.property, speed) || flight.speed < 3))
        return true;
    // The kick would leave too far to the side of the animation; the permitted angle depends on
    // the length of the pass. Spin does not change this direction, so false spares the second
    // attempt. A zero animDir sets no limit.
    if (touch.animDir != XVector2::zero &&
        XVector2::Angle(way, touch.animDir) > passing.angleLimit.getValue(way.magnitude()))
        return false;

    const FutureController future = GetFutureControllerInReceiver(receiver, ball, sample.way, sample.type);
    // Overwritten for each place that gets so far, even if that place does not become the best.
    // Without isExact this is the defender that result reports.
    lastDefencer = future.controller;
    PosParameter found{place, flight.speed, wantsRotate, future.controller, isKeeperNear(place, flight.time)};
    // Entered before the safety test, so that a reachable but unsafe place is there to fall back
    // on.
    commonGetBestPoint(found, posComf);
    const PassSafeJudgeResult safe =
        PassSafeJudge(passer, future, {place, receiver, sample.type, &velocity, false, rotates});
    // A block-safe place is kept in its own grade and then leaves by the next line, as it cannot
    // be the expected one.
    if (safe == PassSafeJudgeResult::BlockSafe) commonGetBestPoint(found, posComfBlockSafe);
    if (safe != PassSafeJudgeResult::AllSafe) return true;
    commonGetBestPoint(found, posComfAllSafe);
    // With this switch a conservative place cannot end the search, so the whole range is weighed
    // and the farthest all-safe place wins instead of the first unhurried one.
    if (sample.type == FuturePosType::PassThroughConservatism && switches.tempSwitchConservatismNotUnhurried) return true;
    const Player* const defencer = future.controller;
    XNumber margin;
    // With no opponent to come to the ball nobody can hurry him, and the place is accepted at
    // once. The null test has to come first, because the call reads the defender.
    if (!defencer || passing.passThroughUnhurriedTime.getUnhurriedTime(
                         place, receiver.position2D(), defencer->position2D(), flight.time,
                         getFreemoveArriveTimeTable(*defencer, place, true), flight.time, ball.LastKickType(), margin)) {
        // The spin of this attempt, which differs from wantsRotate when the plain ball was the
        // second try.
        found.aggravateRotate = rotates;
        posExpect = found;
    }
    return true;
}

}  // namespace

// ---- for a user ----

namespace {

/// His ball is for this man, in his stride and before anybody else: as far ahead of him as the charge says, or else nearer. Where there
/// is no such place, it goes just ahead of him, as hard as a pass.
class UsersThrough {
  public:
    UsersThrough(Player& passer, Player& receiver) : passer(passer), receiver(receiver) {}
    ThroughBall find();
    XVector2 findHigh(XNumber wanted) const;
    XNumber sprintUnderHigh() const;

  private:
    Player &passer, &receiver;
    // Not const, because `to` kicks it in predict mode to see where it would roll.
    Football& ball = *passer.ball;
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    // Fixed on construction. Distances ahead of him count from where he will be in 200 ms, while
    // the ball counts from where it is now.
    const XVector2 from = ball.position2D(), runner = receiver.positionAfter200ms.xz();

    XVector2 wayAhead() const;
    /// So far he runs on that way as he does.
    XNumber stride(XVector2 ahead, XNumber time) const { return time * XVector2::Dot(receiver.motionEntity.playerRealVelocity.xz(), ahead); }
    // The return type is that of the test, an optional ball or an optional point, so one walk
    // serves both the ground and the high search.
    template <class Try> auto search(XVector2 ahead, XNumber farthest, Try suits) const -> decltype(suits(XVector2()));
    XNumber highTime(XVector2 place) const {
        return passes.GetPassThroughHighSpeedData(distance(place, from), ball.position.y, BiographyPointType::None, 0).time;
    }
    XNumber runTime(XVector2 place) const { return getFreeMoveArriveTimePassThrough(receiver, place, true, true); }
    std::optional<ThroughBall> to(XVector2 place);
    // The ball has to be in predict mode with the trial kick already made, since its predicted
    // path is what is followed.
    bool isTaken(XNumber time) const;
};

/// He runs on as he does, and else towards the goal.
XVector2 UsersThrough::wayAhead() const {
    // A run of 5 m/s at 60 degrees from the goalward way is kept. At 80 degrees, or at a walk of 2
    // m/s or less, the ball is to lead him towards the goal instead.
    constexpr int slow = 2, forwards = 75;             // metres a second, degrees
    const XVector2 goalward = GetThroughDirection(receiver), run = receiver.motionEntity.playerRealVelocity.xz();
    return run.magnitude() > slow && XVector2::Angle(run, goalward) < forwards ? run.normalized() : goalward;
}

/// An opponent can be at the ball that is being tried before he is there. Who runs that way already, as he who chases the passer, has not to
/// set off first.
bool UsersThrough::isTaken(XNumber time) const {
    constexpr XNumber reach = 0.8_x, reacts = 0.3_x, step = 0.1_x;
    constexpr int fastest = 9, runs = 5;               // m/s
    // Follows the ball in steps of a tenth of a second and compares each opponent's arrival with
    // the moment it passes. It can thus be cut off anywhere on its path, not just at the end.
    for (XNumber at = step; at <= time; at += step) {
        const XVector2 place = ball.GetPredictPos(at).xz();
        for (const Player* const man : receiver.oppTeam->playerList) {
            const XVector2 his = man->position2D(), way = place - his;
            const XNumber away = way.magnitude() - reach;
            // A cheap test before the run tables are asked: after half a second nobody farther
            // than 4.5 + 0.8 = 5.3 m from the ball can matter.
            if (away > fastest * at) continue;
            const XVector2 run = man->motionEntity.playerRealVelocity.xz();
            const XNumber late = run.magnitude() > runs && XVector2::Dot(run, way) > 0 ? 0 : reacts;
            // Within reach the ball is his at once, with no reaction time. Otherwise he needs to
            // run just to the point 0.8 m short of it.
            if (away <= 0 || getFreeMoveArriveTimePassThrough(*man, his + way.normalized() * away, false, true) + late <= at) return true;
        }
    }
    return false;
}

// Finds the fastest ball for this place that does not get there too long before the receiver, then
// rolls it in predict mode to see whether it stays in play and gets past the opponents. Empty
// means that the place will not do.
std::optional<ThroughBall> UsersThrough::to(XVector2 place) {
    constexpr XNumber early = 0.1_x, late = 1, longest = 2.5_x, spare = 0.8_x, settles = XNumber::half;
    constexpr int slowest = 2;                         // it hardly rolls on: he may have to turn round first
    const MatchGroundBase& ground = *passer.match->comGround;
    if (!ground.CheckIn(place)) return {};
    const XNumber his = getFreeMoveArriveTimePassThrough(receiver, place, true, true);
    for (const int speed : {8, 7, 6, 5, 4, 3, slowest}) {
        const auto data = passes.GetPassThroughSpeedData(ball.position, place, speed, false, false);
        // It would be there before him, so a slower one is tried. The slowest has nothing below it
        // and is tested all the same. If he needs 1.5 s, a ball of 1 s is passed over and one of
        // 1.45 s is tested.
        if (speed != slowest && data.time < his - early) continue;
        // He would wait more than a second, or the ball would be under way for over 2.5 s. Slower
        // balls take longer still, so the place is given up.
        if (data.time > XIntMath::Min(his + late, longest)) return {};
        // Both questions about the path have to be answered before exitPredictMode, and no return
        // may come between the two calls, or the real ball would be left in predict mode.
        ball.enterPredictMode();
        ball.Kick(nullptr, PassActionDataModule::velocity(data, ball.position, place), {.roll = &ConstConfig::Singleton().rollConfig});
        // If the ball arrives first, it is watched until half a second after he gets there, since
        // it lies open until then. One that rolls out is not checked for opponents.
        const bool staysIn = ground.CheckIn(ball.GetPredictPos(data.time + spare).xz()),
                   taken = staysIn && isTaken(data.time < his ? his + settles : data.time);
        ball.exitPredictMode();
        // A slower ball would give them even more time, so the other speeds are not tried.
        if (taken) return {};
        if (!staysIn) continue;                        // should he miss it by a step
        return ThroughBall{.place = place, .distance = distance(place, from), .arriveSpeed = speed, .isSafe = true};
    }
    return {};
}

/// The first place ahead of him that suits, from the farthest on.
template <class Try> auto UsersThrough::search(XVector2 ahead, XNumber farthest, Try suits) const -> decltype(suits(XVector2())) {
    constexpr int least = 2;                           // metres
    const XVector2 toGoal = receiver.oppTeam->OwnDoor->getCenter() - runner;
    const int inwards = Math2D::Angle_Dir2Dir(ahead, toGoal) < 0 ? -1 : 1;
    // Distance goes before direction: at one distance the five ways are tried before the next step
    // of 2 m inwards. A farthest of 9 gives 9, 7, 5 and 3; one below 2 tries nothing and returns
    // empty.
    for (XNumber far = farthest; far >= least; far -= 2)
        for (const int turn : {0, 20, -20, 40, -40}) {
            // The turn towards the goal comes before the same turn away from it, because inwards
            // carries the sign of the goal's side.
            const XVector2 way = ahead.rotate(turn * inwards);
            // After turning, the way may point back towards his own half, and that is no through
            // ball.
            if (XVector2::Dot(way, receiver.team->GetForwardDir()) < 0) continue;
            if (const auto found = suits(runner + way * far)) return found;
        }
    return {};
}

/// It comes down on his way to the goal, not out towards the touchline, where he can be by then, and no opponent: so far ahead of him, but no
/// nearer than he has run by then, nor in the goalkeeper's arms. Where there is no such place, he has the best chance of all there. But an
/// opponent who can be anywhere by then is no reason to have him stand and wait for it: a metre to run is worth a tenth of a second.
XVector2 UsersThrough::findHigh(XNumber wanted) const {
    constexpr int least = 2, rollsOn = 5, keepers = 9, edge = 3;           // metres
    constexpr int sprint = 7;                          // m/s
    constexpr XNumber late = 0.2_x, turns = 0.6_x, outwards = 0.85_x;      // seconds; metres for each one ahead
    const GroundData& ground = *passer.match->groundData;
    const XVector2 ahead = GetThroughDirection(receiver);
    // The answer if no place gets as far as being scored: two metres ahead, drawn in from the
    // edge.
    XVector2 best = ground.LimitInside(runner + ahead * least, edge);
    XNumber most = XNumber::MinValue;
    // Does two jobs: it returns a place that ends the search, and it notes the best-scored place
    // in best and most even when it refuses it. Hard conditions leave before the scoring, so such
    // places cannot become best.
    const auto suits = [&](XVector2 place) -> std::optional<XVector2> {
        const XVector2 way = place - runner;
        // Ten metres forward permit up to 8.5 m out towards the touchline. A place nearer the
        // middle than he is passes in any case, as long as it lies forward.
        if (XIntMath::Abs(place.y) - XIntMath::Abs(runner.y) > XVector2::Dot(way, receiver.team->GetForwardDir()) * outwards) return {};
        // So near to the goal line it is the goalkeeper's ball, unless the place is within 3 m of
        // the runner, who has hardly any other place there.
        if (XIntMath::Abs(place.x - receiver.oppTeam->GetBottomLine()) < keepers && way.magnitude() > least + 1) return {};
        // The second test looks 5 m farther along the flight, because the ball rolls on after it
        // comes down.
        if (!ground.CheckInDistance(place, edge) || !ground.CheckIn(place + (place - from).normalized() * rollsOn)) return {};
        const XNumber time = highTime(place), his = runTime(place);
        if (his > time + late) return {};
        XNumber sooner = XNumber::MaxValue;            // than any opponent
        for (const Player* const man : receiver.oppTeam->playerList) {
            // The plain estimate caps the table time: from 14 m away an opponent is there after
            // 0.6 + 2 = 2.6 s at the latest.
            const XNumber theirs = XIntMath::Min(getFreeMoveArriveTimePassThrough(*man, place, false, true),
                                                 turns + XVector2::Distance(man->position2D(), place) / sprint);
            sooner = XIntMath::Min(sooner, theirs - XIntMath::Max(time, his));
        }
        // Ten metres ahead with an opponent half a second sooner scores 0.5, more than 3 m ahead
        // with a lead of 0.1 s, which scores 0.4. Just the score is moved by the distance; whether
        // the search ends depends on the lead alone.
        const XNumber chance = sooner + way.magnitude() / 10;
        if (chance > most) most = chance, best = place;
        return sooner < 0 ? std::nullopt : std::optional(place);
    };
    // The goalward way comes first, then his run. The best score carries over, so the second walk
    // replaces the first one's place only with a better one. The stride keeps the ball from being
    // aimed short of where he will have run.
    for (const XVector2 way : {ahead, wayAhead()})
        if (const auto found = search(way, XIntMath::Max(wanted, stride(way, highTime(runner))), suits)) return *found;
    return best;
}

/// As far straight ahead as he can run while a high ball flies there: under a nearer one he trots. He is there a little sooner, for not every
/// user holds the sprint. If more were wanted, it would go out to the side, where it flies longer.
XNumber UsersThrough::sprintUnderHigh() const {
    constexpr int least = 12, most = 18;               // metres
    constexpr XNumber early = 0.1_x;                   // seconds
    const XVector2 ahead = GetThroughDirection(receiver);
    // Tries 18, 16 and 14 m. If he is late at all of these, 12 is returned without a test, and
    // findHigh judges it later.
    XNumber far = most;
    while (far > least && runTime(runner + ahead * far) > highTime(runner + ahead * far) - early) far -= 2;
    return far;
}

/// So far ahead of him a through ball along the ground with this charge is meant.
XNumber chargedAhead(const Player& passer) {
    // An energy of 0 gives 4 m, 100 gives 14 m.
    constexpr int uncharged = 4, charged = 14;         // metres
    return XIntMath::Lerp(uncharged, charged, passer.executionCom.passEnergy / 100);
}

ThroughBall UsersThrough::find() {
    constexpr int least = 2, speed = 6;                // metres, m/s
    const XVector2 ahead = wayAhead();
    // How far he runs on while a ball of middling speed comes to him. The search does not start
    // nearer than that, or it would aim behind a running man.
    const XNumber run = stride(ahead, passes.GetPassThroughSpeedData(ball.position, runner, speed, false, false).time);
    if (const auto found = search(ahead, XIntMath::Max(chargedAhead(passer), run), [&](XVector2 place) { return to(place); })) return *found;
    // No place suited, so opponents no longer count: at least 2 m ahead, or as far as he runs, and
    // drawn in if that lies outside.
    const XVector2 place = passer.match->groundData->LimitInside(runner + ahead * XIntMath::Max(least, run), XNumber::half);
    return {.place = place, .distance = distance(place, from),
            .arriveSpeed = passes.GetPassArriveSpeed(passer, from, place, false, PassActionDataModule::Curve::pass)};
}

}  // namespace

ThroughBall PassThroughDecision::CalculateThroughPosition(Player& passer, Player* receiver, bool aggravateRotate,
                                                          const ThroughTouch& touch) {
    // The receiver is tested first, as both searchers bind a reference to him. The user's branch
    // takes neither the wish for spin nor the touch into account.
    if (receiver && passer.IsManualControll()) return UsersThrough(passer, *receiver).find();
    if (receiver) return ThroughSearch(passer, *receiver, aggravateRotate, touch).calculateThroughPosition();
    if (TempSwitchConfig::Singleton().tempSwitchPassThroughCirculation)
        passer.executionCom.safeResult = PassSafeJudgeResult::None;
    // Without a receiver the ball simply follows the input, with fixed values for distance and
    // speed.
    return {passer.ball->positionAfter200ms.xz() + passer.pInputInfo.chargingInputWorld.xz(), 1, 16};
}

// ---- whom the user means ----

namespace {

/// With this charge the user aims so far.
XNumber getPropertyY(XNumber energy) { return 0.38_x * energy * 100; }

/// The best-scored team-mate within 25 m of where he aims, ahead of the ball; `near`: else the nearest behind it.
struct Aimed { Player* best = nullptr; Player* near = nullptr; };
template <class Score>
Aimed aimedAt(const Player& passer, XVector2 direction, XVector2 aim, XNumber leastHeight, Score score) {
    Aimed aimed;
    XNumber most = XNumber::MinValue, nearest = 64;    // 8 m
    const XVector2 ball = passer.ball->position2D();
    for (Player* const mate : passer.team->playerList) {
        const XVector2 his = mate->position2D();
        // Leaves out the passer, mates 25 m or more from the aim (625 is its square) and those
        // whose hips are too low.
        if (mate == &passer || square(his, aim) >= 625 || mate->hipsHeight() < leastHeight) continue;
        const XNumber angle = XVector2::Angle(direction, his - ball), away = square(his, ball);
        if (angle < 90) {
            const XNumber worth = score(*mate, angle);
            if (worth > most) most = worth, aimed.best = mate;
        } else if (!aimed.best && away <= nearest && (!aimed.near || away < nearest)) {
            nearest = away, aimed.near = mate;
        }
    }
    return aimed;
}

}  // namespace

Player* PassThroughDecision::SelectAPlayer(Player& passer, XNumber energy) {
    const Settings& config = PassBallConfig::Singleton().passThroughDecisionParams;
    const XVector3 input = passer.pInputInfo.chargingInputWorld;
    // The input is not brought to length 1 here, so its length scales the distance too: with
    // length 1 and an energy of 0.5 the aim lies 19 m away. Without input he aims where he faces.
    const XVector2 direction = input == XVector3::zero ? passer.Forward2D : input.xz(),
                   offset = direction * getPropertyY(energy), aim = passer.ball->position2D() + offset;
    passer.match->audience->aimPass(&passer, offset);
    const Aimed aimed = aimedAt(passer, direction, aim, XNumber::half, [&](Player& mate, XNumber angle) {
        const XVector2 his = mate.position2D();
        const XNumber away = XIntMath::Sqrt(square(his, aim)), turn = XVector2::Angle(mate.Forward2D, aim - his);
        // With all weights at 1, a mate 5 m from the aim, turned 90 degrees from it and 45 degrees
        // off the direction gets 0.8 - 0.5 - 0.5 = -0.2. The score stays on the mate as well.
        mate.passThrougScore =
            config.weight2 * (25 - away) / 25 - config.weight3 * turn / 180 - config.weight1 * angle / 90;
        return mate.passThrougScore;
    });
    if (aimed.best) return aimed.best;
    if (Player* const chosen = getAutoSelectPassTargetParam(passer, energy, 30, false).targetPlayer) return chosen;
    if (aimed.near) return aimed.near;
    // With hard passes the answer can be null, and CalculateThroughPosition then plays into space.
    return passer.match->kind.hasHardPasses ? nullptr : passer.team->GetNearest(passer.position(), &passer);
}

// ---- over the defence ----

Player* PassThroughHighDecision::SelectAPlayer(Player& passer, XNumber energy) {
    const auto& config = PassBallConfig::Singleton().passThroughHighDecisionParams;
    const XVector2 input = passer.pInputInfo.chargingInputWorld.xz(), direction = input.normalized(),
                   aim = passer.ball->position2D() + direction * getPropertyY(energy);
    // A user who charges without aiming keeps the target he already has. This comes before the
    // scoring, which needs a direction.
    if (passer.IsManualControll() && input == XVector2::zero && passer.executionCom.passTarget)
        return passer.executionCom.passTarget;
    // The least height lets everybody through, so here a mate with low hips can be chosen too.
    const Aimed aimed = aimedAt(passer, direction, aim, XNumber::MinValue, [&](const Player& mate, XNumber angle) {
        return config.weight2 * (25 - square(mate.position2D(), aim)) / 25 - config.weight3 * angle / 180 -
               config.weight1 * angle / 90;
    });
    if (aimed.best) return aimed.best;
    Player* const chosen = getAutoSelectPassTargetParam(passer, energy, 30, false).targetPlayer;
    return chosen ? chosen : aimed.near;
}

namespace {

using Math2D::LineSegment;

// Cuts a way at the edge of the pitch. It leaves an end that lies inside alone and can shorten the
// way but not lengthen it.
void limitInGround(const MatchGroundBase& ground, LineSegment& way) {
    if (ground.CheckIn(way.pos2)) return;
    const XVector2 out = ground.getOutPoint(way.pos1, (way.pos2 - way.pos1).normalized());
    if (square(out, way.pos1) < way.sqrLength()) way.pos2 = out;
}

/// So far along a way, with some metres to spare before its end.
std::optional<XVector2> getPointP(XNumber ahead, const LineSegment& way, XNumber offset) {
    // The offset is added to the distance: 8 and 4 give the point at 12 m on a way of 15 m, and
    // nothing on one of 10 m.
    if (ahead + offset > way.length()) return {};
    return way.pos1 + (way.pos2 - way.pos1).normalized() * (ahead + offset);
}

// The order of the ways matters: the first one sets the direction and the last resort, the others
// help out where it is too short.
XVector2 getThroughPoint(const MatchGroundBase& ground, const std::array<LineSegment, 3>& ways, XVector2 passPoint,
                         XVector2 sixPoint, XNumber energy) {
    constexpr XNumber farthest = 50;
    const auto& config = PassBallConfig::Singleton().passThroughHighDecisionParams;
    const auto limited = [&](XVector2 place) {
        return square(place, passPoint) <= 2500 ? place : passPoint + (place - passPoint).normalized() * farthest;
    };
    const LineSegment& first = ways[0];
    const XVector2 ahead = (first.pos2 - first.pos1).normalized();
    // His way leads towards the passer, so the ball is not to fly over him but comes down 2 m in
    // front of him.
    if (XVector2::Angle(ahead, passPoint - sixPoint) < config.typeAngle) return limited(first.pos1 + ahead * 2);

    // A longer flight gives him more time: from 30 m away he gets about 10.3 m, and from about 35
    // m on the limit of 12 m holds.
    const XNumber run = XIntMath::Min(0.343_x * distance(sixPoint, passPoint), 12);
    std::optional<XVector2> found;
    for (const LineSegment& way : ways) if (!found) found = getPointP(run, way, 4);
    // No way is long enough, so the ball goes to where the first one leaves the pitch.
    const XVector2 place = found ? *found : ground.getOutPoint(first.pos1, ahead),
                   pass = (place - passPoint).normalized();
    // For a pass with positive y the charge shifts the place along the pass: 0.7 adds 50 times
    // offsetFactor, 0.2 nothing, and less draws it back. The shift comes after the 50 m limit.
    const XNumber more = pass.y > 0 ? (energy * 100 - 20) * config.offsetFactor : 0;
    return limited(place) + pass * more;
}

}  // namespace

XVector2 PassThroughHighDecision::onHisRun(Player& passer, Player& receiver) {
    constexpr int atRest = 3;                          // metres ahead of a man who stands
    // For a man who runs, findHigh raises these 3 m to the distance he covers during the flight.
    return UsersThrough(passer, receiver).findHigh(atRest);
}

XVector2 PassThroughHighDecision::CalculateThroughPosition(Player& passer, Player* receiver, XNumber energy,
                                                           bool useSixFrame) {
    const Football& ball = *passer.ball;
    const XVector2 passPoint = useSixFrame ? ball.positionAfter200ms.xz() : ball.position2D();
    // Into space the ball goes twice as far as the aim, up to 50 times the input: an energy of 0.5
    // gives 38, and from about 0.66 the limit holds.
    if (!receiver)
        return passPoint + passer.pInputInfo.chargingInputWorld.xz() * XIntMath::Min(50, getPropertyY(energy) * 2);
    // For a user neither the charge nor useSixFrame plays a part: the place follows from what the
    // runner can reach.
    if (passer.IsManualControll()) {
        const UsersThrough through(passer, *receiver);
        return through.findHigh(through.sprintUnderHigh());
    }
    const MatchGroundBase& ground = *passer.match->comGround;
    const XNumber bottom = passer.oppTeam->GetBottomLine();
    const XVector2 from = useSixFrame ? receiver->positionAfter200ms.xz() : receiver->position2D();
    const XNumber toLine = XIntMath::Abs(from.x - bottom);
    const XVector2 attack = GetPassThroughAttackDir(from, bottom, passer.oppTeam->OwnDoor->getCenter());

    // To both sides of the goal: wider from farther out.
    const XNumber wide = XIntMath::Max(7.2_x, XIntMath::Min(7.2_x + 1.68_x * (toLine - 25), 15.6_x));
    // Up to 25 m from the goal line the ends lie at least 7.2 m to the side, at 28 m 12.24, and
    // from 30 m on 15.6. From 28 m out and y 20, up runs straight on to y 20, and down crosses to
    // -12.24.
    LineSegment up{from, {bottom, XIntMath::Max(from.y, wide)}}, down{from, {bottom, XIntMath::Min(from.y, -wide)}};
    limitInGround(ground, up);
    limitInGround(ground, down);
    const LineSegment ahead{from, ground.getOutPoint(from, attack)};
    // The near way leads to his own side of the goal, the far one across to the other.
    const LineSegment &near = from.y >= 0 ? up : down, &far = from.y >= 0 ? down : up;
    // In the middle the straight attack comes first, elsewhere the near side does. getThroughPoint
    // turns to the later ways just when the earlier ones are too short.
    const bool isMiddle = receiver->team->IsInRegion(Region::Middle_All, from);
    return getThroughPoint(ground, isMiddle ? std::array{ahead, near, far} : std::array{near, ahead, far}, passPoint,
                           from, energy);
}

// ---- whither he would run ----

XVector2 GetThroughDirection(const Player& receiver) {
    const XVector2 place = receiver.positionAfter200ms.xz(), goal = receiver.oppTeam->OwnDoor->getCenter();
    // Weighs straight ahead against the line to the goal by his distance from it along x: 0 means
    // straight ahead, 1 right at the goal.
    const XNumber straight =
        PassBallConfig::Singleton().passThroughPointCalculateParams.GetWeight(XIntMath::Abs(place.x - goal.x));
    // The sign of the goal's x tells which way he attacks, so the middle of the pitch has to lie
    // at x = 0.
    const XVector2 ahead = goal.x < 0 ? XVector2::left : XVector2::right;
    const XVector2 wanted = XVector2::Lerp(ahead, (goal - place).normalized(), straight).normalized();
    const XVector2 velocity = receiver.motionEntity.playerRealVelocity.xz();
    // A man who stands has no direction of movement, so the way he faces is used.
    const XVector2 runs = velocity == XVector2() ? receiver.Forward2D : velocity;
    // Within 20 degrees his own direction is kept, so that the ball does not make him turn for a
    // small gain.
    return XVector2::Angle(runs, wanted) <= 20 ? runs.normalized() : wanted;
}
