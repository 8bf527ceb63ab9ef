// Where a supporting attacker really runs. His side gives him a point; his marker, his team-mates and the ball's way to him
// decide how far from it he stays. While the ball is played past defenders he holds back and looks on.
#include <array>

#include "config/settings/support_runs.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/supporters.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/leaves/ai_param.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/rules/defence_areas.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"
#include "modules/supports.h"

namespace {

using Kind = SupplyPointCorrectType;
using Math2D::Circle;
using Math2D::LineSegment;
using Region = GroundDataConfig::RegionData;

XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }
XVector2 heading(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
/// He is where he wants to be, or nearly.
bool isSettled(const Player& player) { return distance(player.position2D(), heading(player)) <= 2; }
/// Below zero for a point between both ends.
XNumber between(XVector2 point, XVector2 a, XVector2 b) { return XVector2::Dot(a - point, b - point); }

// The 7 serves two ends: holdAngle puts him on this rim, while the ways ahead of and behind his
// point lose what lies inside it.
Circle safeCircle(XVector2 ballBase) { return {ballBase, 7}; }

/// A way on which he may stand, less the stretches that are taken.
class FreeWay {
  public:
    explicit FreeWay(LineSegment way) : way(way) {}

    // Stretches may overlap or reach past the ends of the way; isLeft copes with both. Once 32 are
    // held, a further one is dropped without notice.
    void cancel(XVector2 from, XVector2 to) { if (count < taken.size()) taken[count++] = {from, to}; }
    /// What lies in the circle. Gives that stretch.
    LineSegment cancel(const Circle& circle) {
        // Two crossings take the piece between them, one takes the piece up to the end that lies
        // inside. With none, either the whole way is inside, or the stretch has no length and
        // hides nothing, since isLeft wants a value strictly below zero.
        const auto crossings = circle.PointWithLineSegment(way.pos1, way.pos2);
        const bool isFirstIn = circle.CheckIn(way.pos1);
        const LineSegment cover =
            crossings.count == 2   ? LineSegment{crossings.point1, crossings.point2}
            : crossings.count == 1 ? LineSegment{crossings.point1, isFirstIn ? way.pos1 : way.pos2}
                                   : LineSegment{way.pos1, isFirstIn ? way.pos2 : way.pos1};
        cancel(cover.pos1, cover.pos2);
        return cover;
    }
    /// The nearest place to `from` that is left, or the farthest: an end of the way or of a taken stretch.
    std::optional<XVector2> find(XVector2 from, bool isNearest) const {
        // On a way from 0 to 10 with 4 to 7 taken, the places are 0.05, 9.95, 3.95 and 7.05. Seen
        // from 6, the nearest is 7.05 and the farthest 0.05. The small gap keeps a place off the
        // edge, where rounding could put it inside.
        constexpr XNumber apart = 0.05_x;
        std::array<XVector2, 2 * most + 2> places;
        size_t found = 0;
        const auto insert = [&](XVector2 place) {
            const XNumber away = distance(place, from);
            size_t at = found;
            // Keeps the places sorted, best first. The loop runs on after the slot is found,
            // because the same place may still turn up behind it and must not go in twice.
            for (size_t i = 0; i < found; ++i) {
                if (places[i] == place) return;
                const XNumber other = distance(places[i], from);
                if (at == found && (isNearest ? other >= away : other <= away)) at = i;
            }
            std::move_backward(places.begin() + at, places.begin() + found, places.begin() + found + 1);
            places[at] = place;
            ++found;
        };
        const XVector2 inwards = (way.pos1 - way.pos2).normalized() * apart;
        insert(way.pos1 - inwards);
        insert(way.pos2 + inwards);
        for (size_t i = 0; i < count; ++i) {
            const XVector2 outwards = (taken[i].pos1 - taken[i].pos2).normalized() * apart;
            insert(taken[i].pos1 + outwards);
            insert(taken[i].pos2 - outwards);
        }
        if (found < 2) return {};
        // The edge of one stretch can lie inside another, so the best place that passes isLeft
        // wins.
        for (size_t i = 0; i < found; ++i) if (isLeft(places[i])) return places[i];
        return {};
    }
    const LineSegment way;

  private:
    static constexpr size_t most = 32;
    std::array<LineSegment, most> taken;
    size_t count = 0;

    bool isLeft(XVector2 place) const {
        // A stretch from -1 to 1 on a way from 0 to 10 offers -1.05 and 1.05; the first is off the
        // way and fails here.
        if (between(place, way.pos1, way.pos2) > 0) return false;
        return std::none_of(taken.begin(), taken.begin() + count,
                            [&](const LineSegment& stretch) { return between(place, stretch.pos1, stretch.pos2) < 0; });
    }
};

// One pass for one player. What must last until the next pass (kind, points, waiting time,
// defended type, chosen sides) lives in his motionEntity. CurrentSupplyType is written at the end,
// so while candidates are tried it still tells what he did before, and several tests lean on that
// to keep him from wavering.
class SupplyCorrection {
  public:
    SupplyCorrection(Player& player, Football& ball) : player(player), ball(ball) {}
    void SetCorrectSupplyPoint();

  private:
    Player& player;
    Football& ball;
    MatchTeam& team = *player.team;
    const MatchTeam& opponents = *player.oppTeam;
    Motion& motion = player.motionEntity;
    const AIParameterConfig& config = AIParameterConfig::Singleton();
    const XVector2 ballBase = ball.GetBasePositionWithoutDelayTime(), goal = opponents.OwnDoor->getCenter(),
                   ownGoal = team.OwnDoor->getCenter();
    // May be null, as may row. search gives up on either before it calls Init, and the methods
    // behind it use both without asking again.
    Player* const marker = GetMyDefencerPlayer(player);
    const Kind lastKind = motion.CurrentSupplyType;
    const XGoalHeadTypeEnum wish = player.executionCom.expectGoalType;
    const SupplyHarmonizeDefenceConfigItem* const row = SupplyPointModule::Instance().GetSupplyDefenceType(int(wish));
    XVector2 origin;                                   ///< the point that his side gives him
    // Init sets these two and amendDir; the candidates ahead of and behind the point need them.
    bool isAvoidMyDefencer = false, isAvoidOtherDefencer = false;
    XVector2 amendDir;

    struct Choice { XVector2 place; Kind kind; };
    bool readOrigin();

    // ---- looking on ----
    std::optional<Choice> observe(bool& searches);
    std::optional<Choice> holdBack(XVector2 later);
    bool IsTouchObserve() const;
    XVector2 GetObservePosBuff(Kind kind) const;

    // ---- the best place ----
    std::optional<Choice> search();
    struct Classified { DefenceType type; XNumber distance; };
    Classified ClassifyDefenceType(XVector2 place, XVector2 defence, XVector2 dirForward, bool shouldSmoothness) const;
    std::optional<XVector2> GetCorrectPointByType(Kind kind);
    bool TeammatesAroundPoint(XVector2 place, bool sameType) const;
    // The marker is left out, as he has tests of his own. An opponent still on his way does not
    // count.
    bool isBlockedBySettled(const Player* opponent, XVector2 place) const {
        return opponent != marker && IsBlockCondition(opponent, ballBase, place) && isSettled(*opponent);
    }
    bool isBlockedByOthers(XVector2 place) const {
        return std::ranges::any_of(opponents.playerList, [&](const Player* p) { return isBlockedBySettled(p, place); });
    }
    void Init();
    bool IsAviodMyDefencer() const;
    XVector2 AmendDir();
    const Player* GetTeamerSupplySafe() const;
    std::optional<XVector2> holdAngle();
    std::optional<XVector2> block() const;
    LineSegment GetSegmentBlockSupply(XVector2 place) const;
    std::optional<XVector2> getAmendSegmentSupplyPoint(LineSegment way, Kind kind, const SupplyCorrectPoint& last) const;
    bool cancelBehindBackLine(FreeWay& free) const;
    void cancelShadow(FreeWay& free, const Player& opponent) const;
    std::optional<XVector2> repel() const;

    SupplyCorrectPoint& recordOf(Kind kind);
};

SupplyCorrectPoint& SupplyCorrection::recordOf(Kind kind) {
    switch (kind) {
        case Kind::HoldAngleSupplyPoint: return motion.HoldAngleSupplyPoint;
        case Kind::BlockSupplyPoint: return motion.BlockSupplyPoint;
        case Kind::AmendSegmentSupplyPointFront: return motion.AmendSegmentSupplyPointFront;
        case Kind::AmendSegmentSupplyPointBack: return motion.AmendSegmentSupplyPointBack;
        case Kind::RepellentSupplyPoint: return motion.RepellentSupplyPoint;
        case Kind::ObserveSupplyPoint1: return motion.ObserveSupplyPoint1;
        case Kind::ObserveSupplyPoint2: return motion.ObserveSupplyPoint2;
        case Kind::SupplyTrunk: return motion.SupplyTrunk;
        default: return motion.OriginSupplyPoint;
    }
}

/// Who runs back to defend has written it himself.
bool SupplyCorrection::readOrigin() {
    RuntimeSupply::SupplyPoint& given = team.runtimeSupply->GetSupplyPointByName(player.aiParam->SupplyName.GetValue());
    // If his side gives no point, the one already in motion stays and serves again.
    if (wish != XGoalHeadTypeEnum::Top_DefenseFightBack && given.pos) motion.OriginSupplyPoint.point = given.pos;
    if (!motion.OriginSupplyPoint.point) return false;
    origin = *motion.OriginSupplyPoint.point;
    return true;
}

void SupplyCorrection::SetCorrectSupplyPoint() {
    const bool observes = lastKind == Kind::ObserveSupplyPoint1 || lastKind == Kind::ObserveSupplyPoint2;
    // Without a row there is no search, so the kind goes back to the origin. While he looks on it
    // must stay, because observe reads his phase from it.
    if (!row && !observes) motion.CurrentSupplyType = Kind::OriginSupplyPoint;
    if (!readOrigin()) return;
    bool searches = false;
    std::optional<Choice> choice = observe(searches);
    if (searches) choice = search();
    if (!choice) {
        choice = Choice{origin, Kind::OriginSupplyPoint};
        motion.defendedType = DefenceType::None;
    }
    // Needed even after a search that corrected its candidates: it may have pushed the place away
    // from the defender since, and holdBack can give his bare position.
    const XVector2 place = PreventOffsetAndOutCorrect(player, choice->place);
    // Must come after the search, which still reads the last points ahead and behind.
    // ObserveSupplyPoint2 is kept, because observe needs it in the next pass to lead him from the
    // first phase into the second.
    for (const Kind kind : {Kind::HoldAngleSupplyPoint, Kind::BlockSupplyPoint, Kind::AmendSegmentSupplyPointFront,
                            Kind::AmendSegmentSupplyPointBack, Kind::RepellentSupplyPoint, Kind::ObserveSupplyPoint1})
        recordOf(kind).point.reset();
    recordOf(choice->kind).point = place;
    RuntimeSupply::SupplyPoint& given = team.runtimeSupply->GetSupplyPointByName(player.aiParam->SupplyName.GetValue());
    if (given.pos) given.BindPlayer(player);
    motion.CurrentSupplyType = choice->kind;
    motion.pMoveTargetPoint = place.x0z();
}

// ---- looking on ----

/// Where he is while he is fast, then a little farther.
std::optional<SupplyCorrection::Choice> SupplyCorrection::holdBack(XVector2 later) {
    motion.supplyTime += SyncSetting::interval;
    if (motion.recordVelocity.magnitude() >= config.observeSupply.speed1To2)
        return Choice{player.position2D(), Kind::ObserveSupplyPoint1};
    return Choice{later, Kind::ObserveSupplyPoint2};
}

// Two phases share one clock. In the first he slows down until holdBack moves him to the second;
// there he goes on until he is within disArrived of his target or the time is up. Otherwise the
// clock returns to zero and a search is asked for. After that, IsTouchObserve can still start a
// new wait, whatever the phases said.
std::optional<SupplyCorrection::Choice> SupplyCorrection::observe(bool& searches) {
    const ObserveSupply& limits = config.observeSupply;
    const XNumber longest = limits.timeObserveSupply.getValue(distance(player.positionAfter200ms.xz(), ballBase));
    const Kind kind = motion.CurrentSupplyType;
    const std::optional<XVector2> later = motion.ObserveSupplyPoint2.point;
    std::optional<Choice> choice;
    if (motion.supplyTime <= longest && kind == Kind::ObserveSupplyPoint1 && later) {
        choice = holdBack(*later);
    } else if (motion.supplyTime <= longest && kind == Kind::ObserveSupplyPoint2 &&
               distance(heading(player), player.position2D()) > limits.disArrived) {
        motion.supplyTime += SyncSetting::interval;
        if (later) choice = Choice{*later, kind};
    } else {
        motion.supplyTime = 0;
        searches = true;
    }
    if (!IsTouchObserve()) return choice;
    const XVector2 place = GetObservePosBuff(choice ? choice->kind : kind);
    // Too short a step for a new wait: what the phases decided stands, a search included.
    if (distance(place, player.position2D()) <= limits.disArrived) return choice;
    motion.ObserveSupplyPoint2.point = PreventOffsetAndOutCorrect(player, place);
    searches = false;
    return holdBack(*motion.ObserveSupplyPoint2.point);
}

/// The ball goes, or is about to go, past defenders towards him.
bool SupplyCorrection::IsTouchObserve() const {
    if (config.observeSupply.noObserveSupplyWhiteList.Match(wish)) return false;
    // Distance from the opponents' goal along the pitch, so the same comparisons serve both
    // directions of play. Goal at 50, ball base at 20 and target at 14 give 30 and 36: he is 6
    // farther back, enough for the 5 asked below.
    const auto depth = [&](XNumber x) { return XIntMath::Abs(x - goal.x); };
    const XVector2 target = heading(player);
    const XNumber ballDepth = depth(ballBase.x);
    if (depth(target.x) - ballDepth < 5 || distance(ballBase, target) < 10) return false;
    const Player* const owner = player.match->authorityController;
    // With no owner from his own side, a pass of these four kinds, kicked this time, decides
    // alone; where the defenders stand plays no part.
    if (!owner || owner->camp != player.camp) {
        using enum BallKickType;
        const BallKickType kick = ball.LastKickType();
        return (kick == Pass || kick == PassHigh || kick == PassThrough || kick == PassThroughHigh) &&
               ball.isKickedThisTime();
    }
    const XNumber now = depth(ball.position.x), line = depth(GetLineByType(*player.oppTeam, LineEnum::FrontLineNow));
    // Their front line lies between the ball and its base: with the base at 30, the line at 38 and
    // the ball at 45 the answer is yes. Failing that, a single opponent between the same depths
    // will do.
    if (ballDepth < line && line < now) return true;
    return std::ranges::any_of(opponents.playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter200ms.xz();
        return ballDepth <= depth(his.x) && depth(his.x) <= now && XIntMath::Abs(his.y - ballBase.y) <= 10;
    });
}

XVector2 SupplyCorrection::GetObservePosBuff(Kind kind) const {
    const bool observes = kind == Kind::ObserveSupplyPoint1 || kind == Kind::ObserveSupplyPoint2;
    const XNumber step = observes && player.executionCom.pLastRunningHeadGoalType != wish ? 2 : 3;
    const XVector2 from = player.position2D();
    // The first goal more than 5 away gives the direction. From (0, 0) towards (6, 8), which is 10
    // away, a step of 3 ends at (1.8, 2.4).
    for (const XVector2 to : {headsFor(player), origin})
        if (distance(from, to) > 5) return from + (to - from).normalized() * step;
    const XVector2 run = motion.recordVelocity;
    // Below speed 3 he gets his own position back, a step of zero, which observe takes as arrived.
    return run.magnitude() >= 3 ? from + run.normalized() * step : from;
}

// ---- the best place ----

SupplyCorrection::Classified SupplyCorrection::ClassifyDefenceType(XVector2 place, XVector2 defence, XVector2 dirForward,
                                                                   bool shouldSmoothness) const {
    // The bonus goes to the kind he has now, so a rival must beat it by disSmoothness. The tests
    // below use the bare distance.
    const XNumber away = distance(place, defence), counted = shouldSmoothness ? away + row->disSmoothness : away;
    if (away <= row->disPassLineNear) return {DefenceType::PassLine, counted};
    // The lane is asked before the directions, so a defender standing in it counts as PassLine
    // wherever he comes from. Farther out than disPassLineMin he must also be within a small angle
    // as seen from the ball.
    if (const auto foot = Math2D::PointToLineSegmentVertical(defence, {ballBase, place})) {
        const XNumber aside = distance(defence, *foot);
        if (aside <= row->disPassLineMin ||
            (aside <= row->disPassLineMax &&
             XVector2::Angle(place - ballBase, defence - ballBase) <= row->anglePassLine))
            return {DefenceType::PassLine, counted};
    }
    const XVector2 way = defence - place;
    if (XVector2::Angle(way, dirForward) <= row->angleForward) return {DefenceType::MidApproach_Forward, counted};
    return {XVector2::Angle(way, team.GetAttackDir(place)) <= row->angleAttack ? DefenceType::MidApproach_Slope
                                                                               : DefenceType::BreakThrough,
            counted};
}

/// The place where his marker has to defend as suits him best.
std::optional<SupplyCorrection::Choice> SupplyCorrection::search() {
    if (!marker || !row || marker->team->defenderHelper == marker) return {};
    // Leaving the origin and staying away from it are judged by two different areas.
    const DefenceAreaResult area = motion.CurrentSupplyType == Kind::OriginSupplyPoint
                                       ? marker->team->GetPlayerDefenceTriggeringArea(*marker)
                                       : marker->team->GetPlayerDefenceDispenseArea(*marker);
    if (!area.CheckIn(origin)) return {};
    if (player.isAttacking() != player.isAttackingLast) motion.defendedType = DefenceType::None;
    const MatchTeam& defence = *marker->team;
    // A marker who keeps his place gives the same kind of answer for every candidate; any other is
    // asked anew where he would stand against each one.
    const bool keepsPlace = marker->IsStandDefence || (defence.controllerType == ControllerType::AI &&
                                                       defence.autoDiff().dynamicDefControl == 0);
    Init();
    const XVector2 dirForward = team.isLeft() ? XVector2::right : XVector2::left;
    const DefenceType first{row->firstChoice}, second{row->secondChoice},
        last = motion.defendedType == DefenceType::None ? first : motion.defendedType;

    struct Pick { XVector2 place, defence; XNumber distance; Kind kind; };
    // best holds the first choice, next a second choice that is far enough, other the remaining
    // types. Once best is filled the other two are no longer fed, since it beats them anyway.
    std::optional<Pick> best, next, other;
    for (int type = int(Kind::OriginSupplyPoint); type < int(Kind::Max); ++type) {
        const auto place = GetCorrectPointByType(Kind(type));
        if (!place || !IsTargetPointNoBlockController(player, *place, true, false)) continue;
        const XVector2 his =
            keepsPlace ? defence.GetDefencePosition(*marker) : getTargetPos(*marker, nullptr, *place, last).point;
        const Classified found = ClassifyDefenceType(*place, his, dirForward, Kind(type) == motion.CurrentSupplyType);
        const Pick pick{*place, his, found.distance, Kind(type)};
        if (found.type == first) {
            if (!best || found.distance >= best->distance) best = pick;
            // The first place of this type to reach disExpect ends the loop, so the order of the
            // kinds decides between several of them. Until then the longest distance wins.
            if (found.distance < row->disExpect) continue;
            best = pick;
            break;
        }
        if (best) continue;
        if (found.type == second) {
            // A second choice that is too close is dropped and does not fall to other. Of several
            // that are far enough, the last one stays.
            if (found.distance >= row->disExpect) next = pick;
        } else if (!other || found.distance >= other->distance) {
            other = pick;
        }
    }
    if (!best && !next && !other) return {};
    // Also becomes second when just other was found. The next search asks for the marker's answer
    // to this type.
    motion.defendedType = best ? first : second;
    const Pick& pick = best ? *best : next ? *next : *other;
    if (!row->shouldFarAway) return Choice{pick.place, pick.kind};
    const XVector2 way = pick.place - pick.defence;
    // Matters for a place counted with the bonus. Length 4 and a bonus of 1.5 count as 5.5; with
    // disAddDefenceHope at 1 at least 4.5 is wanted, so he is moved out to 5.5 from the defender.
    const XNumber length = way.magnitude(), least = XIntMath::Max(pick.distance - config.disAddDefenceHope, 0);
    if (length >= least) return Choice{pick.place, pick.kind};
    return Choice{pick.defence + (length == 0 ? GetAttackDir(player) : way.normalized()) * pick.distance, pick.kind};
}

/// Others who stay there, or are on their way, keep him off.
bool SupplyCorrection::TeammatesAroundPoint(XVector2 place, bool sameType) const {
    // Keeping a kind is measured with disMin and taking up a new one with disMax. Mates count by
    // where they are heading, and just those who hold their own origin.
    const XNumber least = sameType ? config.supplyPointAvoidTeammates.disMin : config.supplyPointAvoidTeammates.disMax;
    return std::ranges::any_of(team.playerList, [&](const Player* mate) {
        return mate != &player && !mate->IsGk() && mate->motionEntity.CurrentSupplyType == Kind::OriginSupplyPoint &&
               distance(heading(*mate), place) < least;
    });
}

void SupplyCorrection::Init() {
    isAvoidOtherDefencer = isBlockedByOthers(heading(player));
    isAvoidMyDefencer = IsAviodMyDefencer();
    amendDir = AmendDir();
}

bool SupplyCorrection::IsAviodMyDefencer() const {
    const XVector2 his = heading(*marker);
    // A marker with more than 5 still to run is not avoided yet.
    const XNumber toGo = distance(marker->position2D(), his);
    if (toGo > 5) return false;
    using enum FormationPoint;
    const FormationPoint slot = player.formationCurrent.formationPoint;
    const bool isKeySlot = slot == Two || slot == Three || slot == Eight || slot == Nine || slot == Ten;
    if (IsBlockCondition(marker, ballBase, heading(player)) || (isKeySlot && IsBlockCondition(marker, ballBase, origin)))
        return true;
    // If he was blocking already, the marker must be within 2 of his goal; otherwise the goals of
    // both must lie within 4 of each other.
    return motion.CurrentSupplyType == Kind::BlockSupplyPoint ? toGo <= 2 : distance(his, heading(player)) <= 4;
}

/// Along the pitch on the flanks, straight at the goal in the middle. REMEMBERS which.
XVector2 SupplyCorrection::AmendDir() {
    const Kind kind = motion.CurrentSupplyType;
    const bool isAmended = kind == Kind::AmendSegmentSupplyPointFront || kind == Kind::AmendSegmentSupplyPointBack;
    // Which region is asked depends on the last answer, so the border for changing the direction
    // is not the same both ways.
    const int side = isAmended && motion.isUseAttackDirCorrect ? Region::SideBig : Region::SideSmall;
    motion.isUseAttackDirCorrect = !team.IsInRegion(side, origin);
    return motion.isUseAttackDirCorrect ? team.GetAttackDir() : XVector2(goal.x - origin.x, 0).normalized();
}

std::optional<XVector2> SupplyCorrection::GetCorrectPointByType(Kind kind) {
    const auto candidate = [&]() -> std::optional<XVector2> {
        switch (kind) {
            case Kind::HoldAngleSupplyPoint: return holdAngle();
            case Kind::BlockSupplyPoint: return block();
            case Kind::AmendSegmentSupplyPointFront:
                // With the origin at 0 and amendDir along x, this way runs from 5 to 0 and the one
                // behind from 0 to -5.
                return getAmendSegmentSupplyPoint({origin + 5 * amendDir, origin}, kind, motion.AmendSegmentSupplyPointFront);
            case Kind::AmendSegmentSupplyPointBack:
                return getAmendSegmentSupplyPoint({origin, origin - 5 * amendDir}, kind, motion.AmendSegmentSupplyPointBack);
            case Kind::RepellentSupplyPoint: return repel();
            default: return {};
        }
    };
    // The origin skips the test for team-mates, so they cannot take this candidate from him.
    if (kind == Kind::OriginSupplyPoint) return PreventOffsetAndOutCorrect(player, origin);
    const auto place = candidate();
    if (!place || TeammatesAroundPoint(*place, kind == motion.CurrentSupplyType)) return {};
    return PreventOffsetAndOutCorrect(player, *place);
}

/// A team-mate near the ball who can be served: others stay 30 degrees away from him.
const Player* SupplyCorrection::GetTeamerSupplySafe() const {
    const Player* safe = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const Player* mate : team.playerList) {
        if (mate == &player || mate == team.GetControllPlayer() || mate == team.readyController()) continue;
        const XVector2 way = heading(*mate) - ballBase;
        const XNumber away = distance(heading(*mate), ballBase), angle = XVector2::Angle(origin - ballBase, way);
        // Below 0.1 the way has no useful direction. Each hit lowers the bar, so the mate with the
        // smallest angle to the origin remains; exactly 30 still counts.
        if (away < 0.1_x || away > 15 || !isSettled(*mate) || angle > 30 || angle >= least) continue;
        least = angle;
        safe = mate;
    }
    return safe;
}

std::optional<XVector2> SupplyCorrection::holdAngle() {
    const Player* const mate = GetTeamerSupplySafe();
    if (!mate || player.Goal() != XGoalHeadTypeEnum::Top_SupplySafe) return {};
    const XVector2 way = heading(*mate) - ballBase;
    const XNumber angle = Math2D::Angle_Dir2Dir(way, origin - ballBase);
    const bool wasClockwise = motion.isUseClockwiseCorrect && motion.CurrentSupplyType == Kind::HoldAngleSupplyPoint;
    if (angle < -30 || angle > 30) return {};
    // Once clockwise, he changes sides below -5 and not below 0: at -3 he stays if he was
    // clockwise and takes the other side if he was not. Without this margin small moves around 0
    // would throw him to and fro.
    motion.isUseClockwiseCorrect = angle >= (wasClockwise ? -5 : 0);
    const XVector2 ray = (way.normalized() * 100).rotate(motion.isUseClockwiseCorrect ? 30 : -30);
    const Circle safe = safeCircle(ballBase);
    std::optional<XVector2> first, second;
    // The ray starts at the centre and so meets the rim once. With the ball at (0, 0) and the mate
    // along x, the place is 7 away at 30 degrees, (6.06, 3.5) or its mirror image, however far off
    // the origin lies.
    Math2D::Cross_CircleAndRay(safe.center, safe.radius, ballBase, ray.normalized(), first, second);
    return first;
}

/// Across the way to him: straight across in the middle, along the pitch at the touch lines.
LineSegment SupplyCorrection::GetSegmentBlockSupply(XVector2 place) const {
    const XVector2 forward = XVector2(goal.x - ownGoal.x, 0).normalized();
    // Mirrors the pitch for the direction of play: forward 1 with y 13 and forward -1 with y -13
    // both give 13.
    const XNumber aside = forward.x * origin.y < 0 ? -XIntMath::Abs(origin.y) : XIntMath::Abs(origin.y);
    // From 20 outwards the angle is 0, at 13 it is 45, within 6 of the middle it is 90, at -13 it
    // is 45 + 90 = 135, and from -20 outwards 180. The way turns gradually, without a jump at any
    // of these borders.
    const XNumber angle =
        aside >= 0 ? XIntMath::Max(XIntMath::Min((20 - aside) / 14 * 90, 90), 0)
                   : XIntMath::Max(XIntMath::Min((20 + aside) / 14 * 90 - (aside + 6) / 14 * 180, 180), 90);
    const XVector2 way = forward.rotate(-angle);
    return {place + 3 * way, place - 3 * way};
}

/// On the ball's side of his marker.
std::optional<XVector2> SupplyCorrection::block() const {
    const XVector2 his = heading(*marker), at = marker->position2D();
    if (distance(at, his) > 4 || !InCollection(marker->executionCom.expectGoalType, HeadGoalType::DefenceNoneController))
        return {};
    const XVector2 along = XVector2(goal.x - ballBase.x, 0).normalized();
    const XNumber angle = Math2D::Angle_Dir2Dir(along, origin - ballBase);
    // Turns the direction from ball to origin round, so that back points towards the ball: 20
    // becomes -160 and -20 becomes 160.
    const XVector2 back = along.rotate(angle < 0 ? angle + 180 : angle - 180);
    // From 2 in front of where the marker stands to 5 in front of where he goes. On this line
    // front is sought, 5 from the origin if the line gets there, else at the end that misses the 5
    // by less.
    const XVector2 near = at + 2 * back, far = his + 5 * back;
    const auto crossings = Circle{origin, 5}.PointWithLineSegment(near, far);
    const auto offCircle = [&](XVector2 place) { return XIntMath::Abs(distance(origin, place) - 5); };
    const XVector2 front =
        crossings.count == 0   ? offCircle(near) < offCircle(far) ? near : far
        : crossings.count == 1 ? crossings.point1
        : distance(crossings.point1, his) >= distance(crossings.point2, his) ? crossings.point1 : crossings.point2;

    FreeWay free(GetSegmentBlockSupply(front));
    const auto [pos1, pos2] = free.way;
    const LineSegment hidden = free.cancel(Circle{his, 2});
    free.cancel(Circle{ballBase, 6});
    const Circle range{origin, 6};
    const auto ends = range.PointWithLineSegment(pos1, pos2);
    // Takes what is more than 6 from the origin. Two crossings leave two outer pieces, and each
    // end must be paired with its own crossing, or the middle would be taken as well.
    if (ends.count == 2) {
        const bool isInOrder = distance(pos1, ends.point1) < distance(pos2, ends.point1);
        free.cancel(pos1, isInOrder ? ends.point1 : ends.point2);
        free.cancel(pos2, isInOrder ? ends.point2 : ends.point1);
    } else if (ends.count == 1) {
        free.cancel(range.CheckIn(pos1) ? pos2 : pos1, ends.point1);
    } else if (distance(pos1, origin) > 6) {
        // The whole way lies outside; with all of it taken, find gives nothing.
        free.cancel(pos1, pos2);
    }
    for (const Player* opponent : opponents.playerList) {
        if (opponent == marker || !isSettled(*opponent)) continue;
        const XVector2 place = heading(*opponent),
                       foot = Math2D::PointToLineVertical(place, pos1, (pos2 - pos1).normalized());
        const XNumber aside = distance(foot, place);
        // Such an opponent takes 1 on either side of his foot on the way. He counts up to 5 aside,
        // but beyond 1 he must be no farther from the ball than front. A foot within the marker's
        // stretch is skipped, as that is taken already.
        if (between(foot, pos1, pos2) <= 0 && between(foot, hidden.pos1, hidden.pos2) > 0 && aside <= 5 &&
            (aside <= 1 || distance(place, ballBase) <= distance(front, ballBase)))
            free.cancel(foot + (pos1 - foot).normalized(), foot + (pos2 - foot).normalized());
    }
    // If he is blocking already, he keeps near the goal he has instead of starting again from
    // front.
    return free.find(motion.CurrentSupplyType == Kind::BlockSupplyPoint ? heading(player) : front, true);
}

/// Not behind his own back line. False: the whole way lies there.
bool SupplyCorrection::cancelBehindBackLine(FreeWay& free) const {
    if (player.formationCurrent.formationLine == FormationLine::BackLine) return true;
    const XVector2 forward = team.GetForwardDir();
    // With his goal at -50 and the back line at -30 this is 20 + 2, so the limit lies at -28, 2
    // ahead of the line.
    const XNumber line = 2 + XIntMath::Abs(ownGoal.x - GetLineByType(team, LineEnum::BackLineNow));
    const XVector2 from = ownGoal + forward * line;
    const auto [pos1, pos2] = free.way;
    const bool isFirstBehind = XVector2::Dot(forward, pos1 - from) <= 0,
               isSecondBehind = XVector2::Dot(forward, pos2 - from) <= 0;
    if (isFirstBehind && isSecondBehind) return false;
    if (isFirstBehind == isSecondBehind) return true;
    // Here exactly one end is behind the limit, and the piece from the crossing to that end goes.
    if (const auto crossing = Math2D::Point_Cross_SengmentAndLine(pos1, pos2, from, XVector2::up))
        free.cancel(*crossing, isFirstBehind ? pos1 : pos2);
    return true;
}

/// As seen from the ball, nobody stands there behind an opponent.
void SupplyCorrection::cancelShadow(FreeWay& free, const Player& opponent) const {
    const auto [pos1, pos2] = free.way;
    // The wedge is 20 degrees wide and starts at the ball, so a stretch in front of the opponent
    // is taken too.
    const XVector2 way = (heading(opponent) - ballBase).normalized() * 100, left = way.rotate(-10), right = way.rotate(10);
    const auto a = Math2D::Point_Cross_SegmentAndSegment(ballBase, ballBase + left, pos1, pos2),
               b = Math2D::Point_Cross_SegmentAndSegment(ballBase, ballBase + right, pos1, pos2);
    // Measured from the left edge, so above 0 and up to 20 means pos1 is in the wedge. With one
    // edge crossed this tells which end is hidden; with none, whether the whole way is hidden or
    // none of it.
    const XNumber angle = Math2D::Angle_Dir2Dir(left, pos1 - ballBase);
    const bool isInside = 0 < angle && angle <= 20;
    if (a && b) free.cancel(*a, *b);
    else if (a || b) free.cancel(a ? *a : *b, isInside ? pos1 : pos2);
    else if (isInside) free.cancel(pos1, pos2);
}

/// Some steps ahead of the point, or behind it.
std::optional<XVector2> SupplyCorrection::getAmendSegmentSupplyPoint(LineSegment way, Kind kind,
                                                                     const SupplyCorrectPoint& last) const {
    FreeWay free(way);
    free.cancel(Circle{ballBase, 6});
    if (!cancelBehindBackLine(free)) return {};
    free.cancel(safeCircle(ballBase));
    // The origin lies on the rim, so what is left is at least as far from the marker's goal as the
    // origin.
    if (isAvoidMyDefencer) free.cancel(Circle{heading(*marker), distance(heading(*marker), origin)});
    if (isAvoidOtherDefencer)
        for (const Player* opponent : opponents.playerList)
            if (isBlockedBySettled(opponent, origin)) cancelShadow(free, *opponent);

    std::optional<XVector2> place;
    if (kind == motion.CurrentSupplyType && last.point) {
        XVector2 from = *last.point;
        if (between(from, way.pos1, way.pos2) < 0)
            from = distance(way.pos1, from) < distance(way.pos2, from) ? way.pos1 : way.pos2;
        place = free.find(from, true);
    } else {
        // A new kind takes the place farthest from where he stands.
        place = free.find(player.position2D(), false);
    }
    // The shadows come from opponents in the way of the origin; another one may bar the place just
    // found.
    if (place && isBlockedByOthers(*place)) return {};
    return place;
}

std::optional<XVector2> SupplyCorrection::repel() const {
    // With the marker going to (10, 0) and the origin at (13, 0), the gap is 3 and he moves to
    // (14, 0). From 4 on there is nothing to correct.
    const XVector2 his = heading(*marker), way = origin - his;
    if (way.magnitude() >= 4) return {};
    return his + way.normalized() * 4;
}

}  // namespace

// One call is one pass: while he holds back it adds an interval to supplyTime, so calling twice in
// a step would shorten his wait.
void SupplyCorrect(Player& player, Football& ball) { SupplyCorrection(player, ball).SetCorrectSupplyPoint(); }
