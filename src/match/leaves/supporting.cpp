// Runs without the ball: whether a run is worth going on with, and who stands in whose way.
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/leaves/ai_param.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/team/crosses.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

namespace {

XVector2 runsTo(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
XVector2 ballBase(const LeafView& now) { return now.ball.GetBasePositionWithoutDelayTime(); }

/// Some other man of a list passes a test.
template <class Test> bool anyOther(const std::vector<Player*>& list, const LeafView& now, Test test) {
    return std::ranges::any_of(list, [&](const Player* player) { return player != &now.host && test(*player); });
}

// ---- is his place still good? ----

/// He hides behind somebody, as seen from the ball: within `a` degrees, `b` metres from him, and `c` metres farther
/// from it. Some kinds of run have limits of their own.
struct ConditionIAmSupplyInBackOfOthers {
    std::vector<MoveType> moveTypes;
    XNumber a1 = 30, b1 = 6, c1 = -1, a2, b2, c2;
    FIELDS(ConditionIAmSupplyInBackOfOthers, moveTypes, a1, b1, c1, a2, b2, c2)
    bool holds(const LeafView& now) const {
        const bool isListed = contains(moveTypes, now.host.motionEntity.moveType);
        const XNumber a = isListed ? a2 : a1, b = isListed ? b2 : b1, c = isListed ? c2 : c1;
        const XVector2 ball = ballBase(now), place = now.host.position2D(), way = place - ball;
        return anyOther(now.match.playerList, now, [&](const Player& player) {
            const XVector2 his = player.position2D();
            return !player.IsGk() && &player != now.host.team->GetControllPlayer() &&
                   XVector2::Distance(place, his) <= b && way.magnitude() - XVector2::Distance(his, ball) >= c &&
                   XVector2::Angle(his - ball, way) <= a;
        });
    }
};

/// The point that he offers himself at, by four ideas of it.
ENUM(ChangeSupplyReason, TemporarySupplyPoint, OriginSupplyPoint, BasePositionPredict, BasePosition)
XVector2 offeredPoint(const Player& host, ChangeSupplyReason reason) {
    switch (reason) {
        case ChangeSupplyReason::BasePosition: return GetBasePosition(host);
        case ChangeSupplyReason::BasePositionPredict: return GetBasePositionPredict(host);
        case ChangeSupplyReason::OriginSupplyPoint:
            return host.team->runtimeSupply->GetSupplyPointByName(host.aiParam->SupplyName.GetValue())
                .pos.value_or(host.position2D());
        default: return runsTo(host);
    }
}

/// An opponent stands there.
struct ConditionIShouldChangeSupplyGoal {
    ChangeSupplyReason changeSupplyReason{};
    FIELDS(ConditionIShouldChangeSupplyGoal, changeSupplyReason)
    bool holds(const LeafView& now) const {
        const XVector2 point = offeredPoint(now.host, changeSupplyReason);
        return anyOther(now.host.oppTeam->playerList, now, [&](const Player& opponent) {
            const XVector2 his = headsFor(opponent);
            return XVector2::Distance(his, point) <= 2 && XVector2::Distance(his, opponent.position2D()) <= 2;
        });
    }
};

/// His marker stands in the way of a pass to it.
struct ConditionIAmBlockedByMyDefencer {
    ChangeSupplyReason changeSupplyReason{};
    FIELDS(ConditionIAmBlockedByMyDefencer, changeSupplyReason)
    bool holds(const LeafView& now) const {
        return IsBlockCondition(GetMyDefencerPlayer(now.host), ballBase(now),
                                offeredPoint(now.host, changeSupplyReason));
    }
};

/// Of those who run into gaps for a cross, he has the worst one.
struct ConditionIAMTheWorstVacancy {
    bool ArrivedPoint = false;                         ///< he has to be there
    int Rank = 2;                                      ///< gaps up to this one are good enough
    FIELDS(ConditionIAMTheWorstVacancy, ArrivedPoint, Rank)
    bool holds(const LeafView& now) const {
        RuntimeCross& gaps = *now.host.team->runtimeCross;
        const auto* const his = gaps.GetBindRegion(&now.host);
        const bool isThere = XVector2::Distance(now.host.position2D(), runsTo(now.host)) <= 1;
        return his && Rank < gaps.GetRegionIndex(his) && (isThere || !ArrivedPoint) &&
               gaps.IsWrostRegionInCamp(&now.host, ArrivedPoint);
    }
};

struct ConditionPlayersHaveNotArrivedLine {
    std::vector<FormationConfig> formationConfigs;
    LineEnum expectLine{}, referLine{};
    XNumber dis = 5;                                   ///< without effect
    FIELDS(ConditionPlayersHaveNotArrivedLine, formationConfigs, expectLine, referLine, dis)
    bool holds(const LeafView& now) const {
        if (formationConfigs.empty()) return true;
        MatchTeam& team = *now.host.team;
        const XNumber from = GetLineByType(team, referLine);
        const XNumber length = XIntMath::Abs(GetLineByType(team, expectLine) - from);
        return std::ranges::none_of(formationConfigs, [&](const FormationConfig& slot) {
            const Player* const mate = team.GetFormationPlayer(slot);
            return mate && XIntMath::Abs(mate->position2D().x - from) - length <= 5;
        });
    }
};

// ---- others who run ----

struct ConditionIAmTheBackupTrunker {
    std::vector<XGoalHeadTypeEnum> goalList;
    std::vector<FormationConfig> formationConfigs;
    FIELDS(ConditionIAmTheBackupTrunker, goalList, formationConfigs)
    bool holds(const LeafView& now) const {
        const auto isOne = [&](const Player& player) {
            return contains(goalList, player.executionCom.expectGoalType) && IsFormationMatch(player, formationConfigs);
        };
        const auto across = [&](const Player& player) {
            return XIntMath::Abs(player.position2D().y - ballBase(now).y);
        };
        return isOne(now.host) && !anyOther(now.host.team->playerList, now, [&](const Player& mate) {
                   return isOne(mate) && across(mate) > across(now.host);
               });
    }
};

struct ConditionIAmNearestInGoal {
    XGoalHeadTypeEnum goalType{};
    FIELDS(ConditionIAmNearestInGoal, goalType)
    bool holds(const LeafView& now) const {
        const auto way = [](const Player& player) { return XVector2::Distance(player.position2D(), runsTo(player)); };
        return !anyOther(now.host.team->playerList, now, [&](const Player& mate) {
            return mate.Goal() == goalType && way(now.host) > way(mate);
        });
    }
};

/// Others are still on their way, but he is hardly farther from his place than the nearest of them.
struct ConditionOurTargetDistancesAreFarButMineIsNearer {
    std::vector<XGoalHeadTypeEnum> goalList;
    XNumber disArrived = 5, disDiff;
    FIELDS(ConditionOurTargetDistancesAreFarButMineIsNearer, goalList, disArrived, disDiff)
    bool holds(const LeafView& now) const {
        const auto way = [](const Player& player) {
            return XVector3::Distance(player.position(), player.motionEntity.pMoveTargetPoint);
        };
        if (!contains(goalList, now.host.Goal())) return false;
        XNumber least = XNumber::MaxValue;
        for (const Player* const mate : now.host.team->playerList)
            if (mate != &now.host && contains(goalList, mate->Goal())) least = XIntMath::Min(least, way(*mate));
        return least >= disArrived && least != XNumber::MaxValue && way(now.host) - least <= disDiff;
    }
};

struct ConditionNumberOfPlayersInGoal {
    ENUM_INSIDE(PlayerRange, MyTeam, OppTeam, AllPlayers)
    std::vector<XGoalHeadTypeEnum> goalList;
    CompareType com = CompareType::Greater;
    int number = 2;
    PlayerRange playerRange = PlayerRange::AllPlayers;
    FIELDS(ConditionNumberOfPlayersInGoal, goalList, com, number, playerRange)
    bool holds(const LeafView& now) const {
        const auto& players = playerRange == PlayerRange::MyTeam    ? now.host.team->playerList
                              : playerRange == PlayerRange::OppTeam ? now.host.oppTeam->playerList
                                                                    : now.match.playerList;
        const auto count = std::ranges::count_if(players, [&](const Player* player) {
            return player != &now.host && contains(goalList, player->Goal());
        });
        return CompareNumber(int(count), number, com);
    }
};

struct ConditionSupplyTrunkPlayersArrived {
    XNumber dis_config = 1;
    FIELDS(ConditionSupplyTrunkPlayersArrived, dis_config)
    bool holds(const LeafView& now) const {
        const auto& mates = now.host.team->playerList;
        const auto runs = [](const Player& mate) { return mate.Goal() == XGoalHeadTypeEnum::Top_SupplyTrunk; };
        return anyOther(mates, now, runs) && !anyOther(mates, now, [&](const Player& mate) {
                   return runs(mate) && XVector2::Distance(runsTo(mate), mate.position2D()) > dis_config;
               });
    }
};

/// A man of his team who runs ahead freely comes near a place in the middle before the goal.
bool isTrunkTaken(const LeafView& now) {
    using enum XGoalHeadTypeEnum;
    const MatchTeam& team = *now.host.team;
    return team.isTrunk_Exist && anyOther(team.playerList, now, [&](const Player& mate) {
               if (mate.Goal() != Top_PositionAttack && mate.Goal() != Top_SupplyPositionAttackNegative) return false;
               const auto points = team.runtimeSupply->GetListPointByType(SupplyType::SupplyTrunk);
               return std::ranges::any_of(points, [&](const RuntimeSupply::SupplyPoint& point) {
                   return point.pos && XVector2::Distance(runsTo(mate), *point.pos) < 5;
               });
           });
}

struct ConditionLookingForVacancy {
    bool isConfigType = false;                         ///< he looks for it in this way; else in another one
    SupplyPointCorrectType type = SupplyPointCorrectType::OriginSupplyPoint;
    FIELDS(ConditionLookingForVacancy, isConfigType, type)
    bool holds(const LeafView& now) const {
        return now.host.IsFreeMoveTypeGoal() && (now.host.motionEntity.CurrentSupplyType == type) == isConfigType;
    }
};

/// He, or the attacker whom he marks, runs in a bow.
struct ConditionIsDetouring {
    bool checkMe = true;
    FIELDS(ConditionIsDetouring, checkMe)
    bool holds(const LeafView& now) const {
        const Player* const player = checkMe ? &now.host : Defencer(now.host);
        return player && (player->motionEntity.attackCorrctData.amendType != AmendType::Origin ||
                          player->motionEntity.shouldRunForPassPath);
    }
};

/// He runs on for a give-and-go, and has not got there yet.
bool runsOn(const LeafView& now) {
    const Player& host = now.host;
    return host.ID == host.team->twoTeaseOneId &&
           (host.Goal() != XGoalHeadTypeEnum::Top_SupplyPuncture ||
            XVector2::Distance(host.position2D(), host.motionEntity.pMoveTargetPoint.xz()) >= 1);
}

// ---- who has left his place ----

/// Somebody of a slot is too far from it. He may be farther away ahead of the ball, and when that is far from him.
struct ConditionLostPosition {
    FormationConfig formationConfig;
    XNumber l_min = 6, l_max = 20;
    FIELDS(ConditionLostPosition, formationConfig, l_min, l_max)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const XNumber sooner = now.host.Goal() == XGoalHeadTypeEnum::Top_DefenseFightBack ? 1.5_x : 0;
        return std::ranges::any_of(team.playerList, [&](const Player* mate) {
            if (!IsFormation(*mate, formationConfig)) return false;
            const XVector2 base = GetBasePosition(*mate);
            const XNumber angle = XVector2::Angle(team.GetForwardDir(), mate->position2D() - base);
            const XNumber farBall =
                XIntMath::Interpolation(XVector2::Distance(base, ballBase(now)), 8, 25, XNumber::half, 1.5_x);
            const XNumber limit = XIntMath::Interpolation(angle, 45, 135, l_min, l_max) * farBall;
            return XVector2::Distance(base, soon(*mate)) > XIntMath::Clamp(limit, l_min, l_max) - sooner;
        });
    }
};

struct ConditionPointIsOffLine {
    PositionType point{};
    bool OffLineIsMine = true;
    FIELDS(ConditionPointIsOffLine, point, OffLineIsMine)
    bool holds(const LeafView& now) const {
        MatchTeam& team = OffLineIsMine ? *now.host.team : *now.host.oppTeam;
        const XNumber x = now.GetPositionFromType(point).value_or(nowhere).x, line = team.GetOffsideCursor();
        if (line == 0) return x * team.OwnDoor->getCenter().x <= 0;
        return x * line > 0 && XIntMath::Abs(x) >= XIntMath::Abs(line);
    }
};

// ---- who stands in the way ----

bool isNearLine(const Player& player, XVector2 from, XVector2 to, XNumber distance) {
    const auto foot = Math2D::PointToLineSegmentVertical(player.position2D(), {from, to});
    return foot && XVector2::Distance(*foot, player.position2D()) <= distance;
}

/// No team-mate stands between the ball and his own goalkeeper.
struct ConditionNoOneBlockBall {
    XNumber distance = 1;
    FIELDS(ConditionNoOneBlockBall, distance)
    bool holds(const LeafView& now) const {
        const Player* const keeper = now.host.team->GetFormationPlayerCurrent(FormationPoint::Zero);
        return !keeper || !anyOther(now.host.team->playerList, now, [&](const Player& mate) {
            return isNearLine(mate, ballBase(now), keeper->position2D(), distance);
        });
    }
};

/// No opponent stands between him and their goalkeeper.
struct ConditionNoOneBlockMe {
    XNumber distance = 1;
    FIELDS(ConditionNoOneBlockMe, distance)
    bool holds(const LeafView& now) const {
        const Player* const keeper = now.host.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
        return !keeper || !anyOther(now.host.oppTeam->playerList, now, [&](const Player& opponent) {
            return &opponent != keeper &&
                   isNearLine(opponent, now.host.position2D(), keeper->position2D(), distance);
        });
    }
};

struct ConditionNoTeammateAround {
    ENUM_INSIDE(CheckCenter, Me, Ball, Controller, OppController, Author)
    CheckCenter checkCenter = CheckCenter::Controller;
    bool exceptGK = true;
    XNumber radius = 9;
    FIELDS(ConditionNoTeammateAround, checkCenter, exceptGK, radius)
    bool holds(const LeafView& now) const {
        const std::optional<XVector2> centre = centreOf(now);
        return !centre || !anyOther(now.host.team->playerList, now, [&](const Player& mate) {
            const bool isCentre = checkCenter == CheckCenter::Controller && &mate == mate.team->GetControllPlayer();
            return !isCentre && !(exceptGK && mate.IsGk()) && XVector2::Distance(*centre, mate.position2D()) <= radius;
        });
    }

  private:
    std::optional<XVector2> centreOf(const LeafView& now) const {
        const auto placeOf = [](const Player* player) {
            return player ? std::optional(player->position2D()) : std::nullopt;
        };
        switch (checkCenter) {
            case CheckCenter::Me: return now.host.position2D();
            case CheckCenter::Ball: return now.ball.position2D();
            case CheckCenter::Controller: return placeOf(now.host.team->GetControllPlayer());
            case CheckCenter::OppController: return placeOf(now.host.oppTeam->GetControllPlayer());
            case CheckCenter::Author: return placeOf(now.ball.controlledPlayer());
        }
        return XVector2::zero;
    }
};

struct ConditionOppositePlayerExistInRange {
    PositionType position = PositionType::BallPosition;
    std::string range = "5";
    XNumber soon;                                      ///< or comes so fast that he will be there so many seconds from now
    XNumber refRange;                                  // worked out once, so not listed
    FIELDS(ConditionOppositePlayerExistInRange, position, range, soon)
    void OnInit() { refRange = XNumber::Parse(range); }
    bool holds(const LeafView& now) const {
        const XVector2 place = now.GetPositionFromType(position).value_or(nowhere);
        return anyOther(now.host.oppTeam->playerList, now, [&](const Player& opponent) {
            const XVector2 way = place - opponent.position2D();
            const XVector2 run = opponent.motionEntity.recordVelocity - now.host.motionEntity.recordVelocity;
            return way.magnitude() - XIntMath::Max(0, XVector2::Dot(run, way.normalized())) * soon < refRange;
        });
    }
};

/// No team-mate is as near to the ball. Lying down, he counts as the nearest.
bool isNearestToBall(const LeafView& now) {
    if (now.host.Position3D.y + now.host.pose.chest.y < 1) return true;
    const auto way = [&](const Player& player) { return XVector2::Distance(player.position2D(), ballBase(now)); };
    return !anyOther(now.host.team->playerList, now, [&](const Player& mate) { return way(mate) <= way(now.host); });
}

struct NeedGetBall {
    bool isOppController = false;
    std::vector<WhetherGetBall> WhetherGetBalls;
    FIELDS(NeedGetBall, isOppController, WhetherGetBalls)
    bool holds(const LeafView& now) const {
        const Player* const player = isOppController ? now.host.oppTeam->GetControllPlayer() : &now.host;
        return !player || contains(WhetherGetBalls, player->WhetherGetBall);
    }
};

// ---- his way and the ball's ----

bool comesWithin(XVector2 centre, XNumber radius, XVector2 from, XVector2 to) {
    return Math2DStruct::Circle{centre, radius}.PointWithLineSegment(from, to).count > 0;
}
bool cross(XVector2 a, XVector2 b, XVector2 c, XVector2 d) {
    return Math2D::Point_Cross_SegmentAndSegment(a, b, c, d).has_value();
}

/// On the way to his place he gets in the way of the ball, or of the man who goes for it.
struct ConditionMyBaseWillPassBall {
    bool usePredict = false;
    XNumber disCircle, disSegment;
    FIELDS(ConditionMyBaseWillPassBall, usePredict, disCircle, disSegment)
    bool holds(const LeafView& now) const {
        const XVector2 base = usePredict ? GetBasePositionPredict(now.host) : GetBasePosition(now.host);
        const XVector2 place = soon(now.host), ball = now.ball.positionAfter200ms.xz();
        const Player* const goesForBall = now.host.team->betterSuitGetBallPlayer;
        if (goesForBall && comesWithin(ballBase(now), disCircle, base, place) &&
            !Math2D::PointToLineSegmentVertical(place, {base, soon(*goesForBall)}))
            return true;
        const XVector2 average = now.ball.GetAverageVector2();
        const bool isCarried = now.ball.controlledPlayer() || now.ball.CheckKickType(BallKickType::StopBall) ||
                               now.ball.CheckKickType(BallKickType::Dribble);
        const XVector2 way = !isCarried                    ? now.host.team->GetAttackDir() * disSegment
                             : average.magnitude() <= 0.1_x ? now.ball.curVelocity.xz() : average;
        return cross(base, place, ball, ball + way);
    }
};

struct ConditionMyPathWillPassBallPath {
    SupplyPointType point{};
    XNumber scale = 1;
    bool useAttackDir = false;
    FIELDS(ConditionMyPathWillPassBallPath, point, scale, useAttackDir)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const Player* const carrier = team.readyController() ? team.readyController() : team.GetControllPlayer();
        const XVector2 target = GetSupplyByPointType(point, now.host), place = now.host.position2D();
        const XVector2 ball = now.ball.position2D();
        const XNumber radius =
            carrier ? XIntMath::Min(XVector2::Distance(ball, carrier->position2D()) + XNumber::half, 2) : 2;
        const XVector2 way = useAttackDir ? now.host.team->GetAttackDir() : now.ball.GetAverageVector2();
        return comesWithin(ball, radius, target, place) || cross(target, place, ball, ball + way * scale);
    }
};

struct ConditionMyBaseIsParallelOpp {
    bool isInGoal = false;
    FIELDS(ConditionMyBaseIsParallelOpp, isInGoal)
    bool holds(const LeafView& now) const {
        return isParallel(now.host, GetBasePositionPredict(now.host), ballBase(now), isInGoal);
    }
};

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ConditionIAmSupplyInBackOfOthers>, leaf<ConditionIShouldChangeSupplyGoal>,
    leaf<ConditionIAmBlockedByMyDefencer>, leaf<ConditionIAMTheWorstVacancy>, leaf<ConditionPlayersHaveNotArrivedLine>,
    leaf<ConditionIAmTheBackupTrunker>, leaf<ConditionIAmNearestInGoal>,
    leaf<ConditionOurTargetDistancesAreFarButMineIsNearer>, leaf<ConditionNumberOfPlayersInGoal>,
    leaf<ConditionSupplyTrunkPlayersArrived>, leaf<ConditionLookingForVacancy>, leaf<ConditionIsDetouring>,
    leaf<ConditionLostPosition>, leaf<ConditionPointIsOffLine>, leaf<ConditionNoOneBlockBall>,
    leaf<ConditionNoOneBlockMe>, leaf<ConditionNoTeammateAround>, leaf<ConditionOppositePlayerExistInRange>,
    leaf<NeedGetBall>, leaf<ConditionMyBaseWillPassBall>, leaf<ConditionMyPathWillPassBallPath>,
    leaf<ConditionMyBaseIsParallelOpp>,

    {"ConditionSomeOnePositionAttackOnTrunk", [](const LeafView& now) { return isTrunkTaken(now); }},
    {"ConditionTwoTeaseOne", [](const LeafView& now) { return runsOn(now); }},
    {"ConditionAwaitsThroughBall", [](const LeafView& now) { return placeAhead(now.host).has_value(); }},
    {"ConditionRunsOnBreak", [](const LeafView& now) { return placeOnBreak(now.host).has_value(); }},
    {"ConditionComesBackOnside",  // a user's man steps back, which he could not do at a sprint
     [](const LeafView& now) {
         const Player& host = now.host;
         return host.team->controllerType == ControllerType::Manual &&
                (host.motionEntity.pMoveTargetPoint.x - host.position().x) * host.team->GetForwardDir().x < 0;
     }},
    {"ConditionIsMinDisToBall", [](const LeafView& now) { return isNearestToBall(now); }},
    {"ConditionIAmInCanSupplyArea",
     [](const LeafView& now) {
         const XVector2 his = soon(now.host) - ballBase(now), wanted = runsTo(now.host) - ballBase(now);
         return XVector2::Angle(his, wanted) <= 30 && XIntMath::Abs(his.magnitude() - wanted.magnitude()) <= 4;
     }},
    {"ConditionKeepAwayBallCanRunaway", [](const LeafView& now) { return maySteerAway(now.host); }},
};
extern const std::span<const Leaf> supportingLeaves = leaves;
