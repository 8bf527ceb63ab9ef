// Questions about a footballer himself: his goal, his place in the side, how fast he is, and duels.
#include "coach/ai/view.h"
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/crc.h"
#include "match/decisions/defending_places.h"

using enum coach::AimPlayer;

namespace {

// ---- his goal and his place ----

struct CConditionCheckSelfGoal {
    // Selects which of the player's two head goals is compared, the one he has or the one he is
    // expected to take.
    ENUM_INSIDE(CheckType, Current, Expect)
    CXGoalHeadTypeEnum goalType{};
    CheckType check = CheckType::Current;
    FIELDS(CConditionCheckSelfGoal, goalType, check)
    bool holds(const CoachView& now) const {
        return (check == CheckType::Current && now.host.CurrentHeadGoalType == goalType) ||
               (check == CheckType::Expect && now.host.ExpectHeadGoalType == goalType);
    }
};

/// How many team-mates within a region have a head goal.
struct CConditionCountAllPlayerInGoalFromRegion {
    std::string regionName;
    CXGoalHeadTypeEnum goalType{};
    // The host is not counted, so with a `number` of 1 one other player is meant.
    int number = 0;
    CompareType compareType{};
    int _regionHash = 0;                               // worked out once, so not listed
    FIELDS(CConditionCountAllPlayerInGoalFromRegion, regionName, goalType, number, compareType)
    void OnInit() { _regionHash = CRCHelper::CRC32(regionName); }
    // Needs the hash from OnInit, because the region is found by it and not by its name.
    bool holds(const CoachView& now) const {
        // An unknown region does not fail the question at once. Nobody is inside it, so the count
        // is 0 and is compared as usual: "less than 1" then holds.
        const auto* const region = now.host.team->GetRegion(_regionHash);
        const auto count = std::ranges::count_if(now.host.team->playerList, [&](const CPlayer* mate) {
            return mate != &now.host && mate->CurrentHeadGoalType == goalType && region &&
                   region->CheckIn(mate->position2D());
        });
        return CompareNumber(int(count), number, compareType);
    }
};

// Asks whether the host himself fills a role. If nobody fills it, the answer is no.
struct CConditionIsSelectedPlayer {
    coach::AimPlayer aimPlayer = HostController;
    FIELDS(CConditionIsSelectedPlayer, aimPlayer)
    bool holds(const CoachView& now) const { return now.GetAimPlayer(aimPlayer) == &now.host; }
};

// Asks only whether somebody fills the role, whoever he is; the host need not have anything to do
// with it.
struct CConditionHasDefenderHelper {
    coach::AimPlayer aimplayer = OppTeamController;
    FIELDS(CConditionHasDefenderHelper, aimplayer)
    bool holds(const CoachView& now) const { return now.GetAimPlayer(aimplayer) != nullptr; }
};

// Asks about the line and side a player has in the formation, not about where he is standing now.
struct CConditionCheckMyGroundPosition {
    FormationLine line{};
    FormationSide side{};
    coach::AimPlayer aimPlayer = Host;
    FIELDS(CConditionCheckMyGroundPosition, line, side, aimPlayer)
    bool holds(const CoachView& now) const {
        const CPlayer* const aim = now.GetAimPlayer(aimPlayer);
        return aim && aim->IsFormation(line, side);
    }
};

// ---- speed ----

struct CConditionCheckMyMoveSpeed {
    // Compared with the speed at which he is moving now; CConditionCheckMyTargetSpeedType looks at
    // the speed he is meant to reach.
    XNumber value;
    CompareType compareType = CompareType::Equal;
    coach::AimPlayer aimplayer = Host;
    FIELDS(CConditionCheckMyMoveSpeed, value, compareType, aimplayer)
    bool holds(const CoachView& now) const {
        const CPlayer* const aim = now.GetAimPlayer(aimplayer);
        return aim && CompareNumber(aim->moveSpeed, value, compareType);
    }
};

struct CConditionCheckMyTargetSpeedType {
    // The value is cast to coach::MoveSpeedType by number, so both lists must keep the same order.
    // An entry added to one alone would shift the meaning of those after it.
    ENUM_INSIDE(TargetSpeedType, Fast, NormalFast, Normal, Med, Mid, Slow, Stand)   // as in `coach::MoveSpeedType`
    TargetSpeedType targetSpeedType = TargetSpeedType::Fast;
    FIELDS(CConditionCheckMyTargetSpeedType, targetSpeedType)
    bool holds(const CoachView& now) const {
        const XNumber speed = CPlayerConfig::GetMoveSpeed(coach::MoveSpeedType(targetSpeedType));
        // Speeds are compared with a tolerance, and its edge still counts. If the range were 0.5,
        // a target speed of 6.5 would match a type of 6, and 6.6 would not.
        return XIntMath::Abs(now.host.targetMoveSpeed - speed) <= CPlayerConfig::Singleton().speedRange;
    }
};

/// How fast his man is, or how fast he comes forward. The steered defender has the steered attacker.
struct CConditionCheckMyDefenseTargetSpeed {
    CompareType compare = CompareType::GreaterEqual;
    XNumber checkValue;
    // When set, the comparison is with the part of the speed that goes towards the goal he
    // attacks, which is negative while he runs back.
    bool speedOnAttackDir = false;
    coach::SpeedType speedType = coach::SpeedType::MoveSpeed;
    FIELDS(CConditionCheckMyDefenseTargetSpeed, compare, checkValue, speedOnAttackDir, speedType)
    bool holds(const CoachView& now) const {
        const bool isSteered = now.host.team->GetControllPlayer() == &now.host;
        // A defender who is not steered relies on AITarget, which must have been set before.
        // Without a man the question fails.
        const CPlayer* const man = isSteered ? now.host.oppTeam->GetControllPlayer() : now.host.AITarget;
        if (!man) return false;
        const XNumber asked = speedType == coach::SpeedType::MoveSpeed ? man->moveSpeed : man->targetMoveSpeed;
        if (!speedOnAttackDir) return CompareNumber(asked, checkValue, compare);
        // He counts as carrying the ball if he touched it last and that touch was a stop or a
        // dribble, not a pass or a shot.
        const bool isCarrying = now.ball.pLastKickPlayer() == man && (now.ball.CheckKickType(BallKickType::StopBall) ||
                                                                      now.ball.CheckKickType(BallKickType::Dribble));
        const bool runs = isCarrying || man->CurrentActionGoalType() == CXGoalTypeEnum::FreeMove;
        const XVector2 way = (man->targetMovePoint - man->position2D()).normalized();
        // The chosen kind of speed is used only for a man who carries the ball or moves freely.
        // For others the present speed is taken, even if the target speed was asked for.
        const XVector2 velocity = way * (runs ? asked : man->moveSpeed);
        // The dot product keeps the forward share: 6 at 60 degrees to the attack counts as 3,
        // straight across as 0.
        return CompareNumber(XVector2::Dot(velocity, man->team->GetAttackDir(man->position2D())), checkValue, compare);
    }
};

/// How much longer than his helper the steered defender needs to get in front of the attack.
struct CConditionArrivedTimeDefenderVsDefenderHelper {
    CompareType compareType = CompareType::Greater;
    XNumber time = 5;                                  ///< seconds
    FIELDS(CConditionArrivedTimeDefenderVsDefenderHelper, compareType, time)
    bool holds(const CoachView& now) const {
        // Both roles must be filled; otherwise there is nothing to compare.
        CPlayer *const defender = now.GetAimPlayer(DefenceController), *const helper =
                                                                           now.GetAimPlayer(DefenceDefenderHelper);
        if (!defender || !helper) return false;
        const auto arrives = [](CPlayer& player) {
            const XNumber way = XVector2::Distance(player.position2D(), player.GetDefencePointClassic());
            // An estimate along a straight line at the present speed, each man to his own defence
            // point. The lower limit on the speed keeps one who stands still from causing a
            // division by zero; he simply gets a very long time.
            return way / XIntMath::Max(player.moveSpeed, XNumber::create(0, 1));
        };
        const XNumber his = arrives(*defender), helpers = arrives(*helper);
        // Positive when the helper would be there first. With 7 seconds against 1.5 the difference
        // is 5.5, which is more than the default of 5.
        return CompareNumber(his - helpers, time, compareType);
    }
};

/// A goalkeeper is at the ball before the attacker, at most so far from his goal line and from the pitch's middle.
struct CConditionGKCanMove {
    // How far the catching point may lie from his goal line (x) and from the long middle line (y).
    // Both limits are exclusive, so a limit of 0 rules out every point.
    XNumber x, y;
    FIELDS(CConditionGKCanMove, x, y)
    bool holds(const CoachView& now) const {
        const CPlayer* const attacker = now.host.oppTeam->GetControllPlayer();
        // Both men are timed to this one point, which is worked out for the goalkeeper.
        const XVector2 point = GetCatchingPoint(now.host);
        if (XIntMath::Abs(point.x - now.host.team->GetBottomLine()) >= x || XIntMath::Abs(point.y) >= y) return false;
        // With nobody steered on the other side, the distances alone decide. Both times are taken
        // for the same type of speed, and a tie goes to the attacker.
        return !attacker || now.host.GetTime2Point(point, coach::MoveSpeedType::Normal) <
                                attacker->GetTime2Point(point, coach::MoveSpeedType::Normal);
    }
};

// ---- duels ----

/// DRAWS. An attribute of the attacker's against one of the defender's: `winDefence_From` is the chance while he leads
/// by no more than the lower limit, `winDefence_To` when he leads by the upper one.
struct CConditionPropertyAVSPropertyB {
    coach::AimPlayer attackPlayer = HostController, defencePlayer = OppTeamController;
    PropertyType propertyAttackType = PropertyType::strong, propertyDefenceType = PropertyType::strong;
    bool defenceAsBase = true;                         ///< the limits follow the defender's attribute
    // These four and the four below are handed over as brace lists in the order min, max, from,
    // to. They are matched by position, so the order in `holds` must not change.
    XNumber deltaDown_Min = 85, deltaDown_Max = 95, deltaDown_From = 5, deltaDown_To = 8;
    XNumber deltaUp_Min = 85, deltaUp_Max = 95, deltaUp_From = 10, deltaUp_To = 12;
    // Chances as fractions: 1 is certain, and 0.25 would be one in four.
    XNumber winDefence_From = 1, winDefence_To;
    FIELDS(CConditionPropertyAVSPropertyB,
        attackPlayer, defencePlayer, propertyAttackType, propertyDefenceType, defenceAsBase, deltaDown_Min,
        deltaDown_Max, deltaDown_From, deltaDown_To, deltaUp_Min, deltaUp_Max, deltaUp_From, deltaUp_To,
        winDefence_From, winDefence_To)
    bool holds(const CoachView& now) const {
        const CPlayer *const attacker = now.GetAimPlayer(attackPlayer), *const defender =
                                                                            now.GetAimPlayer(defencePlayer);
        // XRandom::Success counts in percent, hence the factor of 100: 0.25 becomes 25. If either
        // man is missing, the test stops before the draw, so no random number is used. Each
        // further call draws again and may answer differently.
        return attacker && defender &&
               XRandom::Success(100 * getValueByPropertyVSProperty(
                                          attacker->GetPropertyValueByType(propertyAttackType),
                                          defender->GetPropertyValueByType(propertyDefenceType), defenceAsBase,
                                          {deltaDown_Min, deltaDown_Max, deltaDown_From, deltaDown_To},
                                          {deltaUp_Min, deltaUp_Max, deltaUp_From, deltaUp_To}, winDefence_From,
                                          winDefence_To));
    }
};

}  // namespace

// The entries with a name and a lambda read a single state of the host and have no settings, so
// they need no type of their own.
static constexpr Leaf leaves[] = {
    leaf<CConditionCheckSelfGoal>, leaf<CConditionCountAllPlayerInGoalFromRegion>, leaf<CConditionIsSelectedPlayer>,
    leaf<CConditionHasDefenderHelper>, leaf<CConditionCheckMyGroundPosition>, leaf<CConditionCheckMyMoveSpeed>,
    leaf<CConditionCheckMyTargetSpeedType>, leaf<CConditionCheckMyDefenseTargetSpeed>,
    leaf<CConditionArrivedTimeDefenderVsDefenderHelper>, leaf<CConditionGKCanMove>,
    leaf<CConditionPropertyAVSPropertyB>,

    {"CConditionCheckKeepDefenceNoneController",
     [](const CoachView& now) { return now.host.keepDefenceNoneController == 1; }},
    {"CConditionDribbleSpeedUp", [](const CoachView& now) { return now.host.dribbleSpeedUp; }},
    {"CConditionIShouldRunHorizontal", [](const CoachView& now) { return now.host.shouldRunHorizontal; }},
    {"CConditionIsCanStopBall", [](const CoachView& now) { return now.host.IsCanStopBall(); }},
};
// `extern` gives this const span linkage beyond its own source file, while the array behind it
// remains local.
extern const std::span<const Leaf> coachPlayerLeaves = leaves;
