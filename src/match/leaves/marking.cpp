// Marking: whom a defender without the ball before him has to take, how closely, and when he goes to win the ball.
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/decisions/defenders.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/rules/man_marking.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

using GroundDataConfig::RegionData;

namespace {

// ---- how closely ----

struct ConditionLockDefenseTarget {
    // Tested for equality with what closenessTo finds, so a leaf answers for one degree of
    // closeness, not for that degree and all tighter ones.
    Closeness type = Closeness::Normal;
    FIELDS(ConditionLockDefenseTarget, type)
    bool holds(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        // While his team has isAttackingPre set, the matrix is not asked at all. The man then
        // stays null and the leaf fails whatever `type` is, just as it does when the matrix has
        // nobody for him.
        const Player* const man =
            team.isAttackingPre ? nullptr : team.defenseMatrixData->GetPlayerNeedDefenseTarget(&now.host);
        return man && type == closenessTo(team, man->position2D().x, now.ball.GetBasePositionWithoutDelayTime().x,
                                          now.match.GetDefenceTeam()->OwnDoor->getCenter().x);
    }
};

// ---- who covers, and what has to be covered ----

/// A team-mate stands between the attacker and the goal. WRITES who does, for whom the area is larger.
bool isCoveredByMate(const LeafView& now) {
    // Without a marked attacker the answer is no, and the flags of the mates stay as the last call
    // left them.
    const Player* const attacker = now.match.GetAttackTeam()->mainMarkedPlayer;
    if (!attacker) return false;
    const XVector2 ahead = GetAttackDir(*attacker);
    for (Player* mate : now.match.GetDefenceTeam()->playerList) {
        if (mate == &now.host) continue;
        // The flag lives on the mate, not on the host who asks, so all hosts share it and it
        // carries over to the next call. It is a reference because the new answer has to be stored
        // for that.
        bool& covers = mate->executionCom.teammatesInisInCanBeEffectivelyDefenceArea;
        const XVector2 way = mate->position2D() - attacker->position2D();
        // The reach shrinks with the angle off the attacker's direction: 10 straight ahead, about
        // 6 at 45 degrees, 2 at 90.
        const XNumber angle = XVector2::Angle(ahead, way), reach = -0.089_x * angle + 10.01_x;
        // A mate who already covers is held to wider limits, which stops the answer from
        // flickering at the edge. At 90 degrees he begins to cover within 2 and stays covering up
        // to about 3; straight ahead it is 10 and 15. At 105 degrees the formula alone would give
        // about 1, so the lower clamp of 3 decides.
        covers = covers ? angle <= 105 && way.magnitude() <= XIntMath::Clamp(reach * 1.5_x, 3, 15)
                        : angle <= 90 && way.magnitude() <= XIntMath::Clamp(reach, 2, 10);
        // The first who covers ends the search. Mates later in the list are not judged in this
        // call and keep their old flag.
        if (covers) return true;
    }
    return false;
}

/// He is near the opponent who is steered: farther off in front of him.
struct ConditionIsIntenseDefenceArea {
    XNumber minDis = 3, addDis = 3;
    FIELDS(ConditionIsIntenseDefenceArea, minDis, addDis)
    bool holds(const LeafView& now) const {
        const Player* const attacker = now.host.oppTeam->GetControllPlayer();
        if (!attacker) return false;
        const XVector2 way = now.host.position2D() - attacker->position2D();
        // 0 when he stands straight ahead of the attacker, 1 from 90 degrees on. With the default
        // fields the limit is therefore 6 in front, 4.5 at 45 degrees, and 3 at the side and
        // behind.
        const XNumber aside = XIntMath::Min(1, XVector2::Angle(GetAttackDir(*attacker), way) / 90);
        return way.magnitude() < minDis + addDis * (1 - aside);
    }
};

/// How many opponents are in a lane between the ball and his goal.
struct ConditionValueInDefenceArea {
    RuntimeDefensiveAreaType type{};
    CompareType compare{};
    int x = 0;
    FIELDS(ConditionValueInDefenceArea, type, compare, x)
    bool holds(const LeafView& now) const {
        const auto* const lanes = now.host.team->runtimeDefensiveAreaData.get();
        // Without lane data the leaf fails for any comparison, even one that a count of zero would
        // satisfy.
        if (!lanes) return false;
        const auto count = std::ranges::count_if(now.host.oppTeam->playerList, [&](const Player* opponent) {
            return !opponent->IsGk() && lanes->CheckIn(type, opponent->position2D());
        });
        return CompareNumber(int(count), x, compare);
    }
};

/// WRITES the ball's time where nobody defends, once for each question.
struct ConditionNegativeCompetitionTimeIsTooLong {
    XNumber time = 100;                                ///< seconds
    FIELDS(ConditionNegativeCompetitionTimeIsTooLong, time)
    bool holds(const LeafView& now) const {
        const RegionData* const area = now.host.team->GetRegion(RegionData::NoDefence);
        if (area && area->CheckIn(now.ball.positionAfter200ms.xz()))
            now.ball.timeInNoDefenceArea += SyncSetting::interval;
        // Nothing here sets the time back. Once it has reached the limit the leaf goes on holding,
        // also with the ball outside the area, until other code lowers it.
        return now.ball.timeInNoDefenceArea >= time;
    }
};

// ---- winning the ball ----

/// He is near the attacker, and not in front of him. Once he goes for the ball the limits are wider.
bool shouldSteal(const LeafView& now) {
    const Player* const attacker = now.host.oppTeam->mainMarkedPlayer;
    if (!attacker) return false;
    // What he is doing already is read from his current head goal, so nothing has to be stored
    // here for the two sets of limits.
    const bool goesAlready = now.host.Goal() == XGoalHeadTypeEnum::Top_ManualSteal;
    const BallKickType kick = now.ball.LastKickType();
    // This relies on the order of the enum: a kind of kick placed between these two values counts
    // as a pass.
    const bool isPassed = kick >= BallKickType::Pass && kick <= BallKickType::PassThroughHigh;
    const XVector2 his = attacker->position2D(), way = now.host.position2D() - his;
    // The angle is taken at the attacker, between the way to the host and the way to the ball, or
    // the attacker's facing after a pass. 0 means that the host is on that side of him, 180 that
    // he is right behind.
    const XNumber angle =
        XVector2::Angle(way, isPassed ? attacker->Forward2D : now.ball.GetBasePositionWithoutDelayTime() - his);
    const XNumber distance = XVector2::Distance(soon(now.host), soon(*attacker));
    // Example: at 100 degrees, 2 away now and 5 apart by `soon`, he carries on with a steal but
    // does not begin one. Very close to the attacker the angle no longer matters.
    return goesAlready ? distance <= 6 && (angle >= 90 || way.magnitude() <= 1.5_x)
                       : distance <= 4 && (angle >= 120 || way.magnitude() <= 0.8_x);
}

/// He stands right in the attacker's way.
bool isInTheWay(const LeafView& now) {
    const Player* const attacker = now.host.oppTeam->mainMarkedPlayer;
    const ControllerForwardPoint& fp = GetControllerFP(now.match);
    // The attacker is tested first because the rest reads his position. Both limits are strict: 15
    // degrees off the preferred direction and 5 from the point holds, exactly 20 degrees does not.
    return attacker && XVector2::Angle(now.host.position2D() - attacker->position2D(), fp.controllerFPreferDir) < 20 &&
           XVector2::Distance(fp.controllerFP, now.host.positionAfter400ms.xz()) < 6;
}

}  // namespace

// Leaves with fields to fill in are structs and enter through `leaf<>`; those without any are a
// name and a lambda. A struct that is not listed here does not reach markingLeaves.
static constexpr Leaf leaves[] = {
    leaf<ConditionLockDefenseTarget>, leaf<ConditionIsIntenseDefenceArea>, leaf<ConditionValueInDefenceArea>,
    leaf<ConditionNegativeCompetitionTimeIsTooLong>,

    {"ConditionLockDefenseTargetByOffsideLine",
     [](const LeafView& now) {
         const MatchTeam& team = *now.host.team;
         // The same guard as in ConditionLockDefenseTarget, but the man comes from the offside
         // line's deployment instead of the matrix.
         return !team.isAttackingPre &&
                team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&now.host) != nullptr;
     }},
    {"ConditionMyDefenderBlockPlayer",
     [](const LeafView& now) {
         const MatchTeam& team = *now.host.team;
         return !team.isAttackOperateMode && team.runtimeNoControllerMatch->GetMatchAttacker(&now.host) != nullptr;
     }},
    {"ConditionNoneControlPlayerCanDefence",
     [](const LeafView& now) {
         const Player* const man = now.host.executionCom.target;
         // Having nobody in mind counts as yes. The test also keeps a null man from being
         // dereferenced.
         return !man || CanDefenceNoBallPlayer(*man, now.host);
     }},
    {"ConditionMyLastAITargetBecomeAttacker",
     [](const LeafView& now) { return now.host.executionCom.target == now.host.oppTeam->GetControllPlayer(); }},
    {"ConditionMainMarkedPlayerIsStillPassKickPlayer",
     [](const LeafView& now) {
         const Player* const kicker = now.ball.pLastKickPlayer();
         // The null test matters: without it, no last kicker and no last marked player would
         // compare equal and the leaf would hold.
         return kicker && kicker == now.host.oppTeam->pLastMainMaker;
     }},
    {"ConditionOppPlayerThreat", [](const LeafView& now) { return ConditionOppPlayerThreatCalc(now.host); }},
    {"ConditionTeammatesInCanBeEffectivelyDefenceArea", [](const LeafView& now) { return isCoveredByMate(now); }},
    {"ConditionNeedRun2DefenceCut", [](const LeafView& now) { return now.host.motionEntity.isInDefenceCut; }},
    {"ConditionShouldManualSteal", [](const LeafView& now) { return shouldSteal(now); }},
    {"ConditionManaualStealClassicSpecialType", [](const LeafView& now) { return isInTheWay(now); }},
    {"ConditionManualDefenceHasDirection",
     [](const LeafView& now) { return now.host.motionEntity.needDirection != XVector3::zero; }},
    {"ConditionKeepManualDefenceClassic",
     [](const LeafView&) { return DebugSwichConfig::Singleton().pveAIUseManualDefenceAllTheTime; }},
};
// A const at namespace scope is private to its file by default; `extern` makes it visible to the
// others.
extern const std::span<const Leaf> markingLeaves = leaves;
