// Defenders who don't press the ball: how they mark a man, cover each other and hold their line.
#include "config/settings/defending.h"

#include "core/log.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/pressing_places.h"
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/lines.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using GroundDataConfig::RegionData;

namespace {

XVector2 forwardPoint(const Player& host) { return GetControllerFP(*host.match).controllerFP; }

/// Neither too deep nor in the way of the man who presses, and where the line does not tear.
XVector2 keptInLine(Player& host, XVector2 place) {
    const RuntimeAutoDefenceBackLine& line = *host.team->runtimeAutoDefenceBackLine;
    place = GetAvoidDefenceControllerCorrect(host, GetAvoidDefendTooDeepCorrect(host, place));
    return line.fixPositionWithRelativeDistance(host, line.fixPositionWithKeepMiddle(host, place));
}

/// Metres before his man on the way to the goal that is bent towards the ball. `across`: for one who keeps so far off
/// along the pitch.
XVector2 beforeMan(const Player& host, const Player& man, XNumber across) {
    const BreakThroughWay way = getDefenceBreakThroughDir(*host.ball, soon(man), host.team->position);
    const XNumber cos = XIntMath::Cos(way.angle);
    return soon(man) + way.dir * (cos == 0 ? across : across / cos);
}

// ---- he marks the attacker whom his team has given him ----

struct XGoal_DefenceNoneController final : PositionGoal {
    std::optional<XVector2> target(Player& host) override {
        Player* const man = host.executionCom.target;
        if (!man) return {};
        Motion& motion = host.motionEntity;
        const XNumber ahead = XVector2::Dot(man->motionEntity.recordVelocity, GetAttackDir(*man).normalized());
        const XNumber time = DefenceConfig::Singleton().defenceNoneController_pos_nms.GetInterpolation(ahead) / 1000;
        motion.pointData = getTargetPos(host, man, man->GetPredictPosition(time).xz(), motion.pointData.defenceType);
        motion.DefenceNoControllerType = motion.pointData.defenceType;
        return motion.calculateMovePosition = motion.pointData.point;
    }
    std::optional<XVector2> getGoalPosition() override {
        if (Player* const man = mOwner->executionCom.target)
            return getTargetPos(*mOwner, man, soon(*man), mOwner->motionEntity.pointData.defenceType).point;
        XLogger::LogError(std::to_string(mOwner->ID) + " has nobody to mark");
        return {};
    }
};

/// A metre before him, between him and the goal.
std::optional<XVector2> markClosely(Player& host) {
    const Player* const man = host.executionCom.target;
    if (!man) return {};
    const XVector2 way = GetBlockedDir(*host.team, GetDefenceFrontPoint(host));
    return host.motionEntity.calculateMovePosition = GetAvoidDefenceControllerCorrect(host, man->position2D() + way);
}

/// The side has closed up: he lets his man come to the line to which it drops back, and meets him there.
struct XGoal_ContractDefence final : PositionGoal {
    bool isLastCrossPoint = false, isLastKeepPoint = false, isLastTouchPoint = false;
    FIELDS(XGoal_ContractDefence, isLastCrossPoint, isLastKeepPoint, isLastTouchPoint)
    void onEnter() override { isLastCrossPoint = isLastKeepPoint = isLastTouchPoint = false; }

    std::optional<XVector2> target(Player& host) override {
        const Player* const man = host.executionCom.target;
        if (!man) return {};
        isLastKeepPoint = keepsOff(host, *man);
        return keptInLine(host, isLastKeepPoint ? keepPoint(host, *man) : linePoint(host, *man));
    }

  private:
    bool keepsOff(Player& host, const Player& man) const {
        const MatchTeam& team = *host.team;
        const XVector2 way = soon(host) - host.motionEntity.pMoveTargetPoint.xz();
        const XNumber goalDis = DefenceConfig::Singleton().goalDis + (isLastKeepPoint ? 1 : 0);
        const auto isAhead = [&](const Player& player) {  // of the line that bears the pressure
            const XNumber end = team.GetBottomLine();
            return XIntMath::Abs(soon(player).x - end) - XIntMath::Abs(team.bearPressureLine - end) >=
                   (isLastKeepPoint ? -2 : 0);
        };
        return IsNeedKeepDis(host) && way.sqrMagnitude() <= goalDis * goalDis && isAhead(man) && isAhead(host);
    }

    XVector2 keepPoint(const Player& host, const Player& man) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const bool isWide = host.team->IsInRegion(RegionData::RightSide, soon(man)) ||
                            host.team->IsInRegion(RegionData::LeftSide, soon(man));
        isLastTouchPoint = false;
        return beforeMan(host, man,
                         (isWide ? config.contractDefenceSideDis : config.contractDefenceMidDis) *
                             getNeedKeepPointParamA(host, config.contractDefence_needKeepPoint_ParamA,
                                                    config.contractDefence_needKeepPoint_ParamB));
    }

    XVector2 linePoint(Player& host, const Player& man) {
        MatchTeam& team = *host.team;
        const XVector2 his = soon(man), attack = man.team->GetAttackDir(his);
        const XNumber line = team.GetDefenseNeedGoBackLine(), halfWidth = host.match->groundData->height / 2;
        const auto crossing =
            Math2D::Point_Cross_SegmentAndSegment({line, halfWidth}, {line, -halfWidth}, his, his + attack * 100);
        const bool wasAtCrossing = std::exchange(isLastCrossPoint, false),
                   wasTouching = std::exchange(isLastTouchPoint, false);
        const XNumber goal = team.OwnDoor->getCenter().x;
        const auto depth = [&](XNumber x) { return XIntMath::Abs(goal - x); };
        if (!crossing) {                               // he is past it already
            if (depth(forwardPoint(host).x) - depth(line) >= (wasTouching ? 2 : 1)) return {line, his.y};
            isLastTouchPoint = true;
            const XNumber speed = XIntMath::Max(host.motionEntity.recordVelocity.magnitude(), 5.5_x);
            return meet(host, man, man.position2D() + attack * 0.8_x, speed);
        }
        const XVector2 last = host.motionEntity.pMoveTargetPointLast.xz();
        if (XVector2::Distance(soon(host), *crossing) <= 4 && XIntMath::Abs(crossing->x - last.x) <= 0.4_x &&
            XIntMath::Abs(crossing->y - last.y) <= 0.8_x)
            return last;
        if (depth(his.x) - depth(man.team->GetOffsideCursor()) <= (wasAtCrossing ? 5 : 4) ||
            host.formationCurrent.formationLine == FormationLine::BackLine ||
            !team.runtimeAutoDefenceBackLine->list_lost.empty() || host.motionEntity.keepDefenceNoneController == 1) {
            isLastCrossPoint = true;
            return *crossing;
        }
        const bool isHigh = GetBasePosition(host).y - his.y >= (forwardPoint(host).y > his.y ? -4 : 4);
        return meet(host, man, his + XVector2(0, isHigh ? 2 : -2), GetMSpeed(host));
    }
    static XVector2 meet(const Player& host, const Player& man, XVector2 start, XNumber speed) {
        return GetLinePos(host, man, speed, man.team->GetAttackDir(start), start);
    }
};

/// On a flank he stands a little ahead of his man, towards the ball; in the middle beside him.
std::optional<XVector2> markFromAheadAndAside(Player& host) {
    const Player* const man = host.executionCom.target;
    if (!man) return GetBasePosition(host);
    const DefenceConfig& config = DefenceConfig::Singleton();
    const MatchTeam& team = *host.team;
    Motion& motion = host.motionEntity;
    const XVector2 his = soon(*man);
    const bool wasWide = motion.sideAheadDefenceType == SideAheadDefenceType::SideDefencePass,
               isWide = XIntMath::Abs(forwardPoint(host).y - his.y) >= (wasWide ? 10 : 12);
    motion.sideAheadDefenceType =
        isWide ? SideAheadDefenceType::SideDefencePass : SideAheadDefenceType::SideDefenceInside;

    const XNumber bySkill = getValueByPropertyVSProperty(man->property->GetPropertyValue(PropertyType::tactical),
                                                         host.property->GetPropertyValue(PropertyType::station), true,
                                                         {85, 95, 5, 8}, {85, 95, 10, 12}, 1, 0);
    const XNumber ahead =
        XIntMath::Clamp(config.disX_SideDefencePass.GetInterpolation(XIntMath::Abs(his.x - team.GetBottomLine())) *
                            config.disX_SideDefencePassParamA.GetInterpolation(bySkill),
                        0, config.disX_SideDefencePassMax);
    const XNumber line = team.GetDefenseNeedGoBackLine(), farthest = motion.isInVagueRange ? 10 : 6;
    const XNumber x = team.isLeft() ? XIntMath::Clamp(his.x - ahead, line - 2, line + farthest)
                                    : XIntMath::Clamp(his.x + ahead, line - farthest, line + 2);
    if (isWide) return keptInLine(host, {x, beforeMan(host, *man, ahead).y});

    const bool isOnHisRight = team.IsInRegion(team.isLeft() ? RegionData::RightSide : RegionData::LeftSide, his);
    const XNumber edge = host.match->comGround->getUpLeftZ();
    const XNumber beside = XIntMath::Clamp(his.y + (isOnHisRight ? 1 : -1), -edge, edge);
    const XVector2 attack = man->team->GetAttackDir(his);
    XNumber onHisWay = his.y;
    if ((attack.x > 0) == (his.x > x)) {
        const XNumber angle = XVector2::Angle(attack, XVector2::right),
                      cos = XIntMath::Cos(XIntMath::Min(angle, 180 - angle));
        onHisWay = (his + attack * (XIntMath::Abs(his.x - x) / cos)).y;
    }
    return keptInLine(host, {x, XIntMath::Abs(beside) > XIntMath::Abs(onHisWay) ? onHisWay : beside});
}

// ---- he covers the one who presses ----

/// Nearly seven metres off, on one side of the way of the ball or of the man who has it.
struct XGoal_DefenceEasy final : PositionGoal {
    bool isLastAttacker2Ball = false;                  ///< of the ball's
    int lastUsedType = 0;              ///< the side: 1 or 2; 0 for neither as yet
    FIELDS(XGoal_DefenceEasy, isLastAttacker2Ball, lastUsedType)
    void onEnter() override { isLastAttacker2Ball = false, lastUsedType = 0; }

    std::optional<XVector2> target(Player& host) override {
        const Player* const owner = host.oppTeam->GetControllPlayer();
        if (!owner) return {};
        const XVector2 attack = GetAttackDir(*owner), fp = forwardPoint(host);
        const XVector2 ballWay = ball->curVelocity.magnitude() < 1
                                     ? ball->GetBasePositionWithoutDelayTime() - owner->position2D()
                                     : ball->curVelDirectionH;
        isLastAttacker2Ball = ball->stableType == Football::StableType::motion &&
                              XVector2::Angle(ballWay, attack) <= (isLastAttacker2Ball ? 120 : 90);
        const XVector2 way = isLastAttacker2Ball ? ballWay : attack;
        const XNumber turn =
            XIntMath::Interpolation(XVector2::Distance(fp, host.team->OwnDoor->getCenter()), 10, 20, 90, 30);
        const XVector2 first = way.rotate(turn).normalized(), second = way.rotate(-turn).normalized(),
                       place = soon(host) - soon(*owner);
        const XNumber forKeepingIt = lastUsedType == 1 ? 45 : lastUsedType == 2 ? -45 : 0;
        lastUsedType = XVector2::Angle(first, place) <= XVector2::Angle(second, place) + forKeepingIt ? 1 : 2;
        return fp + (lastUsedType == 1 ? first : second) * 6.8_x;
    }
};

/// Two metres beside the attack: towards the middle when it comes along a flank, else on the side where he is.
struct XGoal_SideDefence final : PositionGoal {
    ENUM_INSIDE(SideDefenceType, Middle, Side)
    SideDefenceType sideDefenceType = SideDefenceType::Middle;
    FIELDS(XGoal_SideDefence, sideDefenceType)
    void onEnter() override { sideDefenceType = SideDefenceType::Middle; }

    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const XVector2 fp = forwardPoint(host);
        const bool wasWide = sideDefenceType == SideDefenceType::Side,
                   isWide = XIntMath::Abs(fp.y) > (wasWide ? 10 : 12);
        sideDefenceType = isWide ? SideDefenceType::Side : SideDefenceType::Middle;
        const XNumber now = soon(host).y;
        const bool goesUp = isWide                                         ? fp.y < 0
                            : host.motionEntity.pMoveTargetPoint.z >= fp.y ? now >= fp.y - 2
                                                                           : now > fp.y + 2;
        const XVector2 attack = attacker->team->GetAttackDir(fp);
        const bool isClockwise = Math2D::Angle_Dir2Dir(attack, {0, goesUp ? 2 : -2}) >= 0;
        return GetAvoidDefenceControllerCorrect(host, fp + attack.rotate(isClockwise ? 90 : -90) * 2);
    }
};

// ---- he holds his place in the line ----

/// A centre-back closes up to the other one, but not to less than two metres.
std::optional<XVector2> closeDoor(Player& host) {
    const XVector2 base = GetBasePosition(host);
    XVector2 place = base;
    if (const Player* const partner = GetNearMidCB(host)) {
        const XVector2 middle = (base + GetBasePosition(*partner)) / 2;
        const bool isBelow =
            host.team->isLeft() == (host.formationCurrent.formationSide == FormationSide::RightMiddlePosition);
        const XNumber limit = soon(*partner).y + (isBelow ? -2 : 2);
        place.x = middle.x;
        if (isBelow ? limit > base.y : limit < base.y)
            place.y = XIntMath::Clamp(middle.y, XIntMath::Min(base.y, limit), XIntMath::Max(base.y, limit));
    }
    const RuntimeAutoDefenceBackLine& line = *host.team->runtimeAutoDefenceBackLine;
    return line.fixPositionWithRelativeDistance(host, line.fixPositionWithKeepMiddle(host, place));
}

XVector2 shutWay(Player& host) { return GetDefenderBlockPoint(host, host.motionEntity.noControllerMatchPoint); }

// ---- the ball is lost: back ----

/// To one of three places before the goal. While a team-mate has the ball again, not far behind, he turns towards it.
/// From there the same corrections lead him as an attacker without the ball: free of his marker, onside, on the pitch.
struct XGoal_DefenceFightBack final : XBaseActionGoal {
    void onEnter() override { mOwner->executionCom.inFightBackStayState = true; }

    XGoalStatusEnum onCheckGoalStatus() override {
        Player& host = *mOwner;
        MatchTeam& team = *host.team;
        bool& stays = host.executionCom.inFightBackStayState;
        const XVector2 spot = team.GetBasePosition(host.executionCom.fightBackLocation, true),
                       base = ball->GetBasePositionWithoutDelayTime();
        stays = !isReleased(host, spot, base, stays ? Limits{10, 16, 45, 3} : Limits{8, 22, 90, 2});

        const XNumber goal = team.OwnDoor->getCenter().x;
        const bool isFarAhead = XIntMath::Abs(base.x - goal) - XIntMath::Abs(spot.x - goal) > 12;
        const XVector2 place = host.motionEntity.calculateMovePosition =
            !stays && isFarAhead ? spot + (base - spot) / 3 : spot;
        host.motionEntity.OriginSupplyPoint.point = CheckGoalPositionBeTaken(place, host, *ball, true);
        SupplyCorrect(host, *ball);
        return XGoalStatusEnum::eAccomplished;
    }

  private:
    struct Limits {
        XNumber nearest, farthest, angle, free;
    };

    static bool isReleased(const Player& host, XVector2 spot, XVector2 base, const Limits& limits) {
        const Player* const holder = host.match->authorityController;
        const XNumber end = host.oppTeam->GetBottomLine();
        const XNumber behind = XIntMath::Abs(spot.x - end) - XIntMath::Abs(base.x - end);
        return holder && holder->team == host.team && limits.nearest <= behind && behind <= limits.farthest &&
               XVector2::Angle(spot - base, holder->Forward2D) <= limits.angle &&
               std::ranges::none_of(host.team->playerList, [&](const Player* mate) {
                   return mate != &host && mate != holder &&
                          Math2D::LineSegment{spot, base}.Distance(mate->position2D()) < limits.free;
               });
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::DefenceNoneController, goalClass<XGoal_DefenceNoneController>},
    {XGoalTypeEnum::Close_Defence, markClosely},
    {XGoalTypeEnum::Contract_Defence, goalClass<XGoal_ContractDefence>},
    {XGoalTypeEnum::SideAheadDefence, markFromAheadAndAside},
    {XGoalTypeEnum::ManualDefenceHelp, GetHelperPoint},
    {XGoalTypeEnum::DefenceEasy, goalClass<XGoal_DefenceEasy>},
    {XGoalTypeEnum::Side_Defence, goalClass<XGoal_SideDefence>},
    {XGoalTypeEnum::MidCloseDoor, closeDoor},
    {XGoalTypeEnum::DefenderBlock, shutWay},
    {XGoalTypeEnum::DefenseFightBack, goalClass<XGoal_DefenceFightBack>},
};

}  // namespace

extern const std::span<const GoalKind> defendingGoals = kinds;
