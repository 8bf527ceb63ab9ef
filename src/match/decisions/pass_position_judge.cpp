// Where a ground pass is played. The plain answer is where the receiver will be soon; but an opponent may be there first,
// or stand in between. So the settings name places round him, in the order in which they are tried, and kinds of kick.
#include <algorithm>
#include <array>
#include <bitset>

#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/goals/passing.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/tuned_by_ability.h"
#include "match/running/arrival.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "modules/goal_tables.h"

namespace {

using Answer = JudgePositionToPassTo;
using Settings = PassBallConfig::PassSafePosition;
using enum PassSafeJudgeResult;

XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }

/// How the ball is kicked. Each of the eight ways takes its own time.
struct Style {
    bool slowDown = false, aggravateRotate = false, smartFlip = false;
    size_t index() const { return size_t(slowDown + 2 * aggravateRotate + 4 * smartFlip); }
};

/// A place to fall back on: the one with the most time to spare.
struct PosParameter {
    std::optional<XVector2> pos;
    XNumber timeDiff = XNumber::MinValue;
    Style style;
    void offer(XVector2 place, XNumber margin, Style how) {
        if (margin > timeDiff) *this = {place, margin, how};
    }
};

/// Places that have turned out unsafe; others next to them need no closer look.
class UnsafePlaces {
  public:
    void clear() { count = 0; }
    void add(XVector2 place) { if (count < places.size()) places[count++] = place; }
    std::span<const XVector2> all() const { return {places.data(), count}; }

  private:
    std::array<XVector2, 64> places;
    size_t count = 0;
};

class PlaceSearch {
  public:
    PlaceSearch(Answer& answer, Player& receiver, Player& kicker, const Answer::Wish& wish)
        : answer(answer), receiver(receiver), kicker(kicker), wish(wish) {}
    void calculatePosition();

  private:
    Answer& answer;
    Player &receiver, &kicker;
    const Answer::Wish& wish;
    const PassBallConfig& passing = PassBallConfig::Singleton();
    const Settings& config = passing.passSafePosition;
    Football& ball = *kicker.ball;
    const FutureController future = GetFutureControllerInReceiver(receiver, ball, {}, FuturePosType::Pass);
    const Player* const defencer = future.controller;      ///< who will defend against him
    const XVector2 now = receiver.position2D(), soon = receiver.positionAfter333ms.xz(), from = ball.position2D(),
                   goal = receiver.oppTeam->OwnDoor->getCenter(), ownGoal = receiver.team->OwnDoor->getCenter(),
                   forward = (goal - ownGoal).normalized(),
                   defencerSoon = defencer ? defencer->positionAfter333ms.xz() : goal;
    const bool isForwardKick = PassKick::IsConditionForwardKick(kicker, wish.actionForward, soon, from);

    std::array<XNumber, 8> times;                      ///< for each style; -1: he cannot play that
    bool aggravateRotateSpeedIsLimited = wish.isBodyDown;
    bool canNormalSlowDown = false, canAggravateRotateSlowDown = false;
    XNumber leastTime;                                 ///< of the ball on its way
    XNumber rReceiver;                                 ///< how far he gets while the ball is on its way
    XVector2 refDir;                                   ///< in which he would like to get it
    PosParameter posPathSafeFrist, posPathSafeSecond, posNoBlockFrist, posNoBlockSecond, posLast;
    UnsafePlaces notSafePoses;
    std::bitset<32> comesLate;                         ///< for each place of the settings
    size_t knownLate = 0;
    bool cannotArrive = false;

    XNumber timeOf(Style style) const { return times[style.index()]; }
    XNumber updateTimeBall(Style style, bool isPassFast);
    XNumber measureTimes();
    std::optional<XVector2> onHisRun();
    void take(XVector2 place, Style style, PassSafeJudgeResult safe) {
        answer.passPosition = place;
        answer.slowDown = style.slowDown;
        answer.aggravateRotate = style.aggravateRotate;
        answer.smartFlip = style.smartFlip;
        answer.safeResult = safe;
    }

    // ---- the search ----
    using Places = std::vector<Settings::AlternativePoint>;
    const Places& alternatives() const;
    bool feelerPosInOrder();
    bool feelAll(const Places& places);
    bool feelerPosInOrderSon(const Places& places, bool slowDown, bool aggravateRotate, int beginNum, bool maySmartFlip);
    bool feelerOnePos(const Settings::AlternativePoint& place, Style style, bool maySmartFlip);
    bool isBlockedNear(XVector2 place) {
        return Answer::passLineIsBlockByNearDefencer(kicker, from, place, *receiver.oppTeam);
    }
    XVector2 getPassPriorityPoint(XVector2 direction, XNumber time) const;
    XVector2 reachOf(XVector2 direction, XVector2 judgedBy) const {
        return direction * rReceiver * config.rateRadius.getValue(XVector2::Angle(refDir, judgedBy));
    }

    // ---- one place ----
    bool isAwayFromHim(XVector2 place) const;
    bool isAside(XVector2 place) const;
    bool choosePos(XVector2 place, int level, Style style, bool checkAround);
    bool posFeasibility(XVector2 place) const;
    bool isBeyondTouch(XVector2 place, Style style) const;
    struct Safety { bool isSafe; PassSafeJudgeResult result; };
    Safety posIsSafe(XVector2 place, bool checkAround, XNumber timeReceiver, Style style);

    // ---- afterwards ----
    bool obstructDefencerPoint();
    bool cutsInAt(XVector2 place);
    void correctPoint();
    void avoidDefencersTarget();
    void avoidBlock();
    struct OnPitch { bool isInside; XVector2 posAmend; };
    OnPitch checkPosInGround(XVector2 place) const;
    bool posAmendCanBeArrived(XVector2 place) const {
        return getFreemoveArriveTimeTable(receiver, place, true) + GetBallConfig::Singleton().RoolShakeOutTime <
               timeOf({answer.slowDown, answer.aggravateRotate, answer.smartFlip});
    }
};

// ---- how long the ball takes ----

XNumber PlaceSearch::updateTimeBall(Style style, bool isPassFast) {
    const auto data = PassActionDataModule::Instance().GetPassSpeedData(
        kicker, ball.position, soon,
        {isForwardKick, false, style.slowDown, style.aggravateRotate, style.smartFlip, isPassFast});
    const bool isLimited = kickSpeedLimited(passing.limitKickSpeed, *kicker.property, data.v_x);
    if (style.aggravateRotate && !style.slowDown) aggravateRotateSpeedIsLimited = isLimited;
    return style.aggravateRotate && isLimited ? -1 : data.time;
}

/// Gives the shortest one.
XNumber PlaceSearch::measureTimes() {
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    const bool isFast = wish.isPassFast;
    if (!wish.passSuccess) {
        times.fill(passes
                       .GetPassSpeedData(kicker, ball.position, soon,
                                         {isForwardKick, true, false, false, false, isFast})
                       .time);
        return times[0];
    }
    const XNumber less = config.speedSlowDown.getValue(distance(from, soon));
    using Curve = PassActionDataModule::Curve;
    const auto canSlowDown = [&](bool aggravateRotate) {
        const XNumber speed = passes.GetPassArriveSpeed(kicker, from, soon, aggravateRotate, isFast ? Curve::fast : Curve::pass);
        const XNumber slowed = XIntMath::Min(speed, XIntMath::Max(speed - less, config.speedSlowDownMin));
        return speed - slowed >= config.speedDiff && !isFast;
    };
    canNormalSlowDown = canSlowDown(false);
    canAggravateRotateSlowDown = canSlowDown(true);

    // Plain, slow, with spin, slow with spin; then the same flicked over a foot.
    const auto measure = [&](size_t first, bool flip, bool fast) {
        times[first] = updateTimeBall({false, false, flip}, fast);
        times[first + 1] = canNormalSlowDown ? updateTimeBall({true, false, flip}, fast) : times[first];
        times[first + 2] = aggravateRotateSpeedIsLimited ? times[first] : updateTimeBall({false, true, flip}, fast);
        times[first + 3] = canAggravateRotateSlowDown ? updateTimeBall({true, true, flip}, fast) : times[first + 2];
    };
    if (isFast) std::fill_n(times.begin(), 4, updateTimeBall({}, true));
    else measure(0, false, false);
    if (wish.maySmartFlip) measure(4, true, isFast);
    else std::fill_n(times.begin() + 4, 4, times[0]);
    XNumber least = XNumber::MaxValue;
    for (size_t i = 0; i < 4; ++i) if (times[i] != -1) least = std::min(least, times[i]);
    return least;
}

void PlaceSearch::calculatePosition() {
    leastTime = measureTimes();
    rReceiver = XIntMath::Min(XIntMath::Max(receiver.pTargetMoveSpeed(), config.speedReceiverMin) * leastTime,
                              config.radiusMax);
    if (from == now && now == soon) {
        take(from, {}, AllSafe);
    } else if (!receiver.match->kind.hasHardPasses) {
        take(soon, {}, AllSafe);
    } else if (const auto ahead = onHisRun()) {
        take(*ahead, {}, AllSafe);
    } else if (!isForwardKick) {
        // Who runs away from a user's man does so until he sees the pass: played at his heels it would die on its way.
        const XVector2 run = receiver.motionEntity.recordVelocity;
        const bool leadsHim = kicker.IsManualControll() && run.magnitude() > 2 && XVector2::Angle(run, now - from) < 45;
        take(leadsHim ? getPassPriorityPoint(run.normalized(), leastTime) : soon, {}, None);
    } else {
        posLast.pos = receiver.positionAfter400ms.xz();
        if (!feelerPosInOrder() && !obstructDefencerPoint()) take(*posLast.pos, posLast.style, None);
    }
    correctPoint();
}

/// A user's pass to a man who runs ahead: played at his heels it would stop him. He and the ball meet on his run, as far along it as no
/// opponent is nearer to that place or stands before it.
std::optional<XVector2> PlaceSearch::onHisRun() {
    const XVector2 run = receiver.motionEntity.recordVelocity;
    const bool runsAhead = run.magnitude() > 2 && XVector2::Dot(run, forward) >= 0 && XVector2::Angle(run, now - from) <= 120;
    if (!kicker.IsManualControll() || !runsAhead) return {};
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    using Curve = PassActionDataModule::Curve;
    XVector2 place = soon;
    for (int i = 0; i < 3; ++i) {
        const XNumber arrives = passes.GetPassArriveSpeed(kicker, from, place, false, wish.isPassFast ? Curve::fast : Curve::pass);
        place = now + run * passes.GetPassThroughSpeedData(ball.position, place, arrives, false, false).time;
    }
    const auto isTheirs = [&](XVector2 place) {
        return std::ranges::any_of(receiver.oppTeam->playerList, [&](const Player* opponent) {
            return distance(opponent->positionAfter333ms.xz(), place) < distance(soon, place);
        });
    };
    for (int quarters = 4; quarters > 1; --quarters) {
        const XVector2 nearer = now + (place - now) * quarters / 4;
        if (!isAside(nearer) && !isTheirs(nearer) && !isBlockedNear(nearer)) return nearer;
    }
    return {};
}

// ---- the search ----

/// By where the defender stands: on the way on which the receiver would like to get it, and goalwards of him.
const PlaceSearch::Places& PlaceSearch::alternatives() const {
    const XGoalHeadTypeEnum expected = receiver.executionCom.expectGoalType;
    if (InCollection(expected, HeadGoalType::DefenceControlelr) ||
        InCollection(expected, HeadGoalType::DefenceNoneController))
        return config.alternativePointsRF;
    if (distance(defencerSoon, soon) > rReceiver * config.rankDisRate) return config.alternativePointsNRNF;
    const XVector2 toDefencer = defencerSoon - soon;
    const XNumber limit = config.rankAngleLimit.getValue(distance(from, soon));
    const bool isOnWay = XVector2::Angle(refDir, toDefencer) <= limit,
               isForward = XVector2::Angle(forward, toDefencer) <= limit;
    return isOnWay ? isForward ? config.alternativePointsRF : config.alternativePointsRNF
                   : isForward ? config.alternativePointsNRF : config.alternativePointsNRNF;
}

bool PlaceSearch::feelerPosInOrder() {
    refDir = Answer::getSelectPointRefDirection(receiver, false);
    const Places& places = alternatives();
    if (feelAll(places)) {
        answer.safeResult = AllSafe;
        return true;
    }
    for (const PosParameter* slot : {&posPathSafeFrist, &posPathSafeSecond, &posNoBlockFrist, &posNoBlockSecond}) {
        if (!slot->pos) continue;
        const bool isPathSafe = slot == &posPathSafeFrist || slot == &posPathSafeSecond;
        take(*slot->pos, slot->style, isPathSafe ? AllSafe : BlockSafe);
        return true;
    }
    return false;
}

/// DRAWS once in any case: where a failed pass begins to search, or whether a good one gets more spin. A user's does not: played by a weak passer it
/// hops, and the spin takes so much of its pace that it dies on its way.
bool PlaceSearch::feelAll(const Places& places) {
    if (places.empty()) return false;
    if (!wish.passSuccess)
        return feelerPosInOrderSon(places, false, false, XRandom::Range(0, int(places.size())), false);
    const XNumber way = distance(from, soon);
    const bool isNear = way <= config.disFar,
               mayRotate = way >= config.disAggravateRotateMin && !wish.isPassFast && !kicker.IsManualControll();
    const auto feel = [&](bool slowDown, bool aggravateRotate) {
        return feelerPosInOrderSon(places, slowDown, aggravateRotate, 0, wish.maySmartFlip);
    };
    const auto drawRotate = [&] { return checkAggravateRotate(passing.checkAggravateRotateByProperty, *kicker.property); };
    const bool isSlowRotated = isNear && mayRotate && canAggravateRotateSlowDown, isSlow = canNormalSlowDown && isNear;
    const XVector2 attack = receiver.team->isLeft() ? XVector2::right : XVector2::left;
    const bool isCalm = distance(defencerSoon, soon) > rReceiver &&
                        (XVector2::Angle(soon - from, attack) >= config.anglePassNoAttack ||
                         XIntMath::Abs(soon.x - ownGoal.x) <= config.disPassNoAttack);
    if (isCalm) {
        const bool isFound = feel(false, false), rotates = drawRotate();
        return isFound || (rotates && mayRotate && feel(false, true)) || (isSlow && feel(true, false)) ||
               (isSlowRotated && feel(true, true));
    }
    const bool rotates = drawRotate();
    return (rotates && mayRotate && feel(false, true)) || feel(false, false) || (isSlowRotated && feel(true, true)) ||
           (isSlow && feel(true, false));
}

bool PlaceSearch::feelerPosInOrderSon(const Places& places, bool slowDown, bool aggravateRotate, int beginNum,
                                      bool maySmartFlip) {
    if (aggravateRotate && aggravateRotateSpeedIsLimited) return false;
    notSafePoses.clear();
    const bool isFiltered = slowDown && aggravateRotate && knownLate == places.size(),
               isRecording = aggravateRotate && !slowDown;
    for (size_t i = 0; i < places.size(); ++i) {
        const size_t index = (i + size_t(beginNum)) % places.size();
        if (isFiltered && !comesLate[index % comesLate.size()]) continue;      // more time would not help there
        cannotArrive = false;
        if (feelerOnePos(places[index], {slowDown, aggravateRotate}, maySmartFlip)) return true;
        if (isRecording) comesLate[knownLate++ % comesLate.size()] = cannotArrive;
    }
    return false;
}

/// He runs on like that while the ball is on its way.
XVector2 PlaceSearch::getPassPriorityPoint(XVector2 direction, XNumber time) const {
    const XNumber speed = XIntMath::Max(0, XVector2::Dot(receiver.motionEntity.recordVelocity, direction));
    return now + direction * config.disExcursionLimit.getValue(speed * time);
}

bool PlaceSearch::feelerOnePos(const Settings::AlternativePoint& place, Style style, bool maySmartFlip) {
    using enum PassPosType;
    const Motion& motion = receiver.motionEntity;
    const int level = place.passPosLevel;
    Style flipped = style;
    flipped.smartFlip = true;
    const auto at = [&](XVector2 point, bool checkAround = false) {
        return choosePos(point, level, maySmartFlip && isBlockedNear(point) ? flipped : style, checkAround);
    };
    const auto onRun = [&](XVector2 direction) {
        if (maySmartFlip) {
            const XVector2 point = getPassPriorityPoint(direction, timeOf(flipped));
            if (isBlockedNear(point)) return choosePos(point, level, flipped, false);
        }
        return choosePos(getPassPriorityPoint(direction, timeOf(style)), level, style, false);
    };
    /// Farther and farther along both ways.
    const auto along = [&](XVector2 one, std::optional<XVector2> other = {}) {
        for (int i = 1; i <= config.numCross; ++i) {
            const auto step = [&](XVector2 way, XVector2 judgedBy) { return reachOf(way, judgedBy) * i / config.numCross; };
            if (at(soon + step(one, one)) || at(other ? soon + step(*other, *other) : soon - step(one, -one))) return true;
        }
        return false;
    };
    const auto turn = [&](XVector2 of, XNumber angle) {
        const XVector2 attack = receiver.team->GetAttackDir(now);
        return XVector2::Angle180(of, attack) < 0 ? -angle : angle;
    };
    const XVector2 pass = (soon - from).normalized(), aside(-pass.y, pass.x);
    switch (place.passPosType) {
        case PriorityPointOnRefDir: return onRun(refDir);
        case PriorityPointForward: return onRun(forward);
        case PriorityPointBack: return onRun(-forward);
        case TooSafePointOnRefDir: return at(soon + reachOf(refDir, refDir), true);
        case TooSafePointForward: return at(soon + reachOf(forward, forward), true);
        case TooSafePointBack: return at(soon + reachOf(-forward, -forward), true);
        case ReceiverPosAfter200ms: return at(soon);
        case RefDirBackOne: return at(now - refDir);
        case RefDirBackLimitPoint: return at(now - refDir * config.disBack.getValue(distance(now, from)));
        case ReceiverNow:
            return at(now + motion.realVelocity.normalized() * FreeMovesStopDisMoudle::Instance().GetStopDistance(
                                                                   true, motion.moveState, motion.CurSpeedValue));
        case PriorityPointOnRotateRefDir: {
            const XNumber angle = turn(refDir, config.angleExcursion.getValue(motion.recordVelocity.magnitude()));
            return onRun(refDir.rotate(angle)) || onRun(refDir.rotate(-angle));
        }
        case OPCrossPoints: return along(aside);
        case OPPoints: return along(pass);
        case UpDownPoints: return along(XVector2::up, XVector2::down);
        case RotateRefDirCrossPoints: {
            const XNumber excursion = config.angleExcursion.getValue(motion.recordVelocity.magnitude()),
                          angle = turn(pass, XIntMath::Abs(excursion) + 90);
            return along(pass.rotate(angle), pass.rotate(-angle));
        }
    }
    return false;
}

// ---- one place ----

/// Whoever steers the kicker has pointed at this man: he expects the ball at his feet or ahead of him on his run, and not
/// where nobody is, however safe it may be there.
bool PlaceSearch::isAwayFromHim(XVector2 place) const {
    if (!kicker.IsManualControll()) return false;
    const XVector2 run = receiver.motionEntity.recordVelocity, ahead = run.normalized();
    const XNumber along = XIntMath::Clamp(XVector2::Dot(place - now, ahead), 0, run.magnitude() * leastTime);
    return distance(place, now + ahead * along) > 1 || isAside(place);
}

/// Who runs across the pass may soon run elsewhere: far ahead of him it would be nobody's.
bool PlaceSearch::isAside(XVector2 place) const {
    constexpr XNumber most = 15;                       // degrees
    return XVector2::Angle(place - from, soon - from) > most;
}

/// He need not turn round for it.
bool PlaceSearch::posFeasibility(XVector2 place) const {
    const Settings::PosFeasibility& limits = config.posFeasibility;
    const Motion& motion = receiver.motionEntity;
    const XVector2 target = motion.pMoveTargetPoint.xz(), way = (place - soon).normalized();
    const XNumber toBall = distance(from, place);
    if (distance(soon, place) <= limits.disAfter6 || motion.realVelocity.magnitude() <= limits.speedLimit ||
        toBall >= limits.disIgnoreFeasibility ||
        distance(now, target) <= FreeMovesStopDisMoudle::Instance().GetStopDistance(true, motion.moveState,
                                                                                    motion.CurSpeedValue) ||
        XVector2::Angle(way, target - soon) <= limits.angleTarget ||
        XVector2::Angle(way, motion.realVelocity.normalized()) <= limits.angleSpeed ||
        XVector2::Angle(way, receiver.Forward2D) <= limits.angleFace)
        return true;
    if (toBall < limits.disBall2PosLimit) return false;
    const XNumber angle = XVector2::Angle(way, soon - from);
    return angle <= limits.angleBall2PosLimit || angle >= 180 - limits.angleBall2PosLimit;
}

/// The touch that plays already cannot play it there.
bool PlaceSearch::isBeyondTouch(XVector2 place, Style style) const {
    const Area3DDataConfigItem* const touch = kicker.getCurA3dCfg();
    const bool heads = kicker.isInActionGoal(XGoalTypeEnum::PassHead);
    if (!touch || (!heads && !kicker.isInActionGoal(XGoalTypeEnum::PassKick))) return false;
    const XVector3 velocity = heads ? PassKick::headedVelocity(ball.position, place, false)
                                    : PassActionDataModule::Instance().GetPassVelocity(
                                          kicker, ball.position, place,
                                          {isForwardKick, !wish.passSuccess, style.slowDown, style.aggravateRotate});
    return GoalStateData::Pass::LimitKickBallVelocityForChoosePoint(touch, velocity);
}

bool PlaceSearch::choosePos(XVector2 place, int level, Style style, bool checkAround) {
    cannotArrive = false;
    if (isAwayFromHim(place) || (wish.passSuccess && !posFeasibility(place))) return false;
    if (!style.slowDown && receiver.motionEntity.recordVelocity.magnitude() >= config.mustRetract.speed &&
        distance(from, place) <= config.mustRetract.dis) {
        cannotArrive = true;
        return false;
    }
    const auto isNear = [&](XVector2 unsafe) {
        const XNumber away = distance(place, unsafe);
        return away < config.disPreventRepet.getValue(away);
    };
    if (std::ranges::any_of(notSafePoses.all(), isNear) || isBeyondTouch(place, style)) return false;

    const XNumber his = getFreemoveArriveTimeTable(receiver, place, true);
    const Safety safety = posIsSafe(place, checkAround, his, style);
    const XNumber defencers = defencer ? getFreemoveArriveTimeTable(*defencer, place, true) : 1000;
    XNumber margin;
    const bool isUnhurried = passing.passUnhurriedTime.getUnhurriedTime(
        place, now, defencer ? defencer->position2D() : goal, his, defencers, timeOf(style), ball.LastKickType(), margin);
    if (!safety.isSafe) {
        posLast.offer(place, margin, style);
    } else if (safety.result == AllSafe && isUnhurried) {
        take(place, style, AllSafe);
        return true;
    } else if (level == 1 || level == 2) {
        const bool isPathSafe = safety.result == AllSafe;
        (level == 1 ? isPathSafe ? posPathSafeFrist : posNoBlockFrist
                    : isPathSafe ? posPathSafeSecond : posNoBlockSecond).offer(place, margin, style);
    }
    return false;
}

PlaceSearch::Safety PlaceSearch::posIsSafe(XVector2 place, bool checkAround, XNumber timeReceiver, Style style) {
    Safety safety{true, AllSafe};
    if (timeReceiver + GetBallConfig::Singleton().RoolShakeInTime >= timeOf(style)) {
        cannotArrive = true;
        safety = {false, None};
    } else if (checkAround &&
               !Answer::NoEnemyAroundPos(place, distance(now, place) * config.checkEnemyAround.rate, receiver)) {
        safety = {false, None};
    } else if (wish.passSuccess) {
        const XVector3 velocity = PassActionDataModule::Instance().GetPassVelocity(
            kicker, ball.position, place,
            {isForwardKick, false, style.slowDown, style.aggravateRotate, style.smartFlip});
        safety.result = PassSafeJudge(
            kicker, future, {place, receiver, FuturePosType::Pass, &velocity, false, style.aggravateRotate});
        safety.isSafe = safety.result == BlockSafe || safety.result == AllSafe;
    }
    if (!safety.isSafe) notSafePoses.add(place);
    return safety;
}

// ---- afterwards ----

/// He gets there before the defender.
bool PlaceSearch::cutsInAt(XVector2 place) {
    if (isAwayFromHim(place)) return false;
    const XNumber his = getFreemoveArriveTimeTable(receiver, place, true);
    if (his >= getFreemoveArriveTimeTable(*defencer, place, true)) return false;
    const Safety safety = posIsSafe(place, false, his, {});
    if (safety.isSafe) take(place, {}, safety.result);
    return safety.isSafe;
}

/// Where he can cut in between ball and defender.
bool PlaceSearch::obstructDefencerPoint() {
    if (!defencer) return false;
    const XVector2 way = defencerSoon - from, ahead = way.normalized();
    const XVector2 foot = from + XVector2::Dot(ahead, soon - from) * ahead;
    const XNumber toFoot = distance(from, foot), aside = distance(soon, foot);
    if (toFoot <= way.magnitude() && cutsInAt(foot)) return true;
    if (aside >= rReceiver) return false;
    const XNumber reached = toFoot - XIntMath::Sqrt(rReceiver * rReceiver - aside * aside);
    if (reached <= 0) return false;
    const XVector2 step = reached * ahead;
    return step.magnitude() <= way.magnitude() && cutsInAt(from + step);
}

/// Not to where the defender runs anyway.
void PlaceSearch::avoidDefencersTarget() {
    if (!defencer) return;
    const Settings::CorrectParameters& limits = config.correctParameters;
    const XVector2 target = defencer->motionEntity.pFreeMoveTempPoint.xz(), way = answer.passPosition - target;
    if (way.magnitude() <= limits.disDefencerArrived && distance(target, defencer->position2D()) <= limits.disNearLimit &&
        XVector2::Dot(way, soon - target) < 0)
        answer.passPosition = target + way.normalized() * limits.disFarAway;
}

/// A little aside where somebody stands in its way, if nobody stands there as well.
void PlaceSearch::avoidBlock() {
    const XVector2 place = answer.passPosition, way = (place - from).normalized();
    const XNumber length = distance(from, place);
    const XVector2 offset = way.cross() * config.disAmendAvoidBlock.getValue(length), first = place + offset,
                   second = place - offset;
    const bool isFirstIn = checkPosInGround(first).isInside, isSecondIn = checkPosInGround(second).isInside;
    const XNumber turn = XVector2::Angle(way, (first - from).normalized()), wide = config.angleDetectionAvoidBlock;
    if ((!isFirstIn && !isSecondIn) || turn <= wide) return;

    bool lineNeg = false, linePos = false, side1 = false, side2 = false;
    const XNumber range = XIntMath::Min(config.disDetectionAvoidBlock, length);
    for (const Player* opponent : receiver.oppTeam->playerList) {
        const XVector2 his = opponent->positionAfter200ms.xz() - from;
        if (his.magnitude() > range) continue;
        const XNumber angle = XVector2::Angle180(way, his);
        if (-wide <= angle && angle <= 0) lineNeg = true;
        else if (0 <= angle && angle <= wide) linePos = true;
        if (-turn - wide <= angle && angle <= -turn + wide) side1 = true;
        else if (turn - wide <= angle && angle <= turn + wide) side2 = true;
    }
    if ((side1 && side2) || (!lineNeg && !linePos)) return;
    const auto attempt = [&](XVector2 other) {
        if (!posAmendCanBeArrived(other)) return false;
        answer.passPosition = other;
        return true;
    };
    if (!isFirstIn || !isSecondIn) {
        if (isFirstIn ? !side1 : !side2) attempt(isFirstIn ? first : second);
    } else if (side1 || side2) {
        attempt(side1 ? second : first);
    } else if (!attempt(linePos ? first : second)) {
        attempt(linePos ? second : first);
    }
}

PlaceSearch::OnPitch PlaceSearch::checkPosInGround(XVector2 place) const {
    const MatchGroundComponent& ground = *receiver.match->comGround;
    const XNumber inwards = config.correctParameters.disAvoidOffSide;
    const auto amend = [&](XNumber value, XNumber least, XNumber most) {
        return value < least ? least + inwards : value > most ? most - inwards : value;
    };
    const XVector2 amended(amend(place.x, ground.getUpLeftX(), ground.getDownRightX()),
                           amend(place.y, ground.getDownRightZ(), ground.getUpLeftZ()));
    return {amended == place, amended};
}

void PlaceSearch::correctPoint() {
    receiver.oppTeam->futureControllerInAttBuff = future.controller;
    avoidDefencersTarget();
    avoidBlock();
    answer.passPosition = checkPosInGround(answer.passPosition).posAmend;
}

}  // namespace

void JudgePositionToPassTo::Judge(Player& receiver, XNumber curTime, Player& kicker, const Wish& wish) {
    if (curTime == lastTime) return;
    lastTime = curTime;
    PlaceSearch(*this, receiver, kicker, wish).calculatePosition();
}

bool JudgePositionToPassTo::passLineIsBlockByNearDefencer(const Player& kicker, XVector2 from, XVector2 target,
                                                          const MatchTeam& defence) {
    const auto& limits = PassBallConfig::Singleton().smartFlipParameters;
    const XNumber range = XIntMath::Min(distance(from, target), limits.dis),
                  skill = kicker.property->GetPropertyValue(PropertyType::passshort);
    const XVector2 way = (target - from).normalized();
    return std::ranges::any_of(defence.playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->position2D();
        return distance(from, his) <= range && XVector2::Angle(his - from, way) <= limits.angle &&
               PropertyFaircounterforce2::calValue(skill, opponent->property->GetPropertyValue(PropertyType::steals));
    });
}

JudgePositionToPassTo& getJudgePositionToPassTo(Player& receiver, Player& kicker,
                                                const JudgePositionToPassTo::Wish& wish) {
    receiver.judgePositionToPassTo->Judge(receiver, receiver.match->realTimePassed, kicker, wish);
    return *receiver.judgePositionToPassTo;
}

XVector2 GetPositionToPassTo(Player& kicker, Player& receiver) {
    return getJudgePositionToPassTo(receiver, kicker, {kicker.Forward2D}).passPosition;
}
