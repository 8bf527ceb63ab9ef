// Questions about the host himself: what he is doing, how he runs, what his stick says.
#include "config/tables/free_move.h"
#include "core/crc.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/ground_data.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"

using GroundDataConfig::RegionData;

namespace {

// ---- one value that he has ----

#define IS(Question, Type, setting, start, value)                                \
    struct Question {                                                            \
        Type setting = start;                                                    \
        FIELDS(Question, setting)                                                \
        bool holds(const LeafView& now) const { return now.value == setting; }   \
    };
// Every line here makes a leaf that compares its one setting with a value read at the moment of
// asking. `start` is what the setting holds until something else is put in. The last argument is
// pasted as text behind `now.`, so it has to be a path of members.
// ConditionCheckSelfIsInActionGoal and ConditionIsInChildGoal read the same field, so a change to
// that field reaches both.
IS(ConditionCheckMyMoveState, MoveState, moveState, MoveState::Idle, host.motionEntity.moveState)
IS(ConditionCheckMyPlayerId, int, playerId, 1000, host.ID)
IS(ConditionCheckSelfIsInActionGoal, XGoalTypeEnum, type, XGoalTypeEnum::Idle, host.executionCom.mCurrentActionGoalType)
IS(ConditionIsInChildGoal, XGoalTypeEnum, childGoal, {}, host.executionCom.mCurrentActionGoalType)
IS(ConditionTypeInEnergyCharging, EnergyChargingType, type, {}, host.executionCom.energyChargingType)
IS(ConditionCheckMyLeaveBallType, LeaveBallType, leaveBallType, {}, host.motionEntity.leaveBallType)
IS(ConditionCheckMyOutriding, Outriding, outriding, {}, host.motionEntity.outriding)
#undef IS

struct ConditionMoveType {
    MoveType type{};
    bool isCurrentType = false;                        ///< else the one before
    FIELDS(ConditionMoveType, type, isCurrentType)
    bool holds(const LeafView& now) const {
        const Motion& motion = now.host.motionEntity;
        return type == (isCurrentType ? motion.moveType : motion.moveTypeLast);
    }
};

// ---- goals ----

/// He, or the man whom his side or the other one steers, has a head goal.
struct ConditionCheckSelfGoal {
    // ConditionCountAllPlayerInGoalFromRegion takes its `check` from this list too, so a change
    // here touches both leaves.
    ENUM_INSIDE(CheckType, Current, Expect, MainGoal, LockGoal, MyTeamCtlCurGoal, OppTeamCtlCurGoal)
    XGoalHeadTypeEnum goalType{};
    CheckType check = CheckType::Current;
    FIELDS(ConditionCheckSelfGoal, goalType, check)

    bool holds(const LeafView& now) const {
        // GetControllPlayer() may give null for either side; such a side counts as not having the
        // goal.
        const auto runs = [&](const Player* player) { return player && player->Goal() == goalType; };
        switch (check) {
            case CheckType::Current: return runs(&now.host);
            case CheckType::Expect: return now.host.isInExpectGoal(goalType);
            case CheckType::MainGoal: return now.host.executionCom.inputGoalType == goalType;
            case CheckType::LockGoal: return now.host.motionEntity.pLockFreeMoveGoal == goalType;
            case CheckType::MyTeamCtlCurGoal: return runs(now.host.team->GetControllPlayer());
            case CheckType::OppTeamCtlCurGoal: return runs(now.host.oppTeam->GetControllPlayer());
        }
        // Reached by a number outside the list; the answer is then no.
        return false;
    }
};

/// How many team-mates within a region have a head goal.
struct ConditionCountAllPlayerInGoalFromRegion {
    std::string regionName;
    XGoalHeadTypeEnum goalType{};
    int number = 0;
    CompareType compareType{};
    ConditionCheckSelfGoal::CheckType check{};         ///< `Current`, `MainGoal`, else `Expect`
    // holds() finds the region by this, so OnInit() has to run after regionName is set and before
    // the first asking. A name changed later has no effect until OnInit() runs again.
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(ConditionCountAllPlayerInGoalFromRegion, regionName, goalType, number, compareType, check)
    void OnInit() { hash = CRCHelper::CRC32(regionName); }
    bool holds(const LeafView& now) const {
        // Null if there is no such region. The lambda below reads it unchecked, which works
        // because the return tests it before count_if starts.
        const RegionData* const region = now.host.team->GetRegion(hash);
        const auto counts = [&](const Player* mate) {
            const Execution& execution = mate->executionCom;
            const XGoalHeadTypeEnum goal =
                check == ConditionCheckSelfGoal::CheckType::Current    ? execution.currentGoalType
                : check == ConditionCheckSelfGoal::CheckType::MainGoal ? execution.inputGoalType
                                                                       : execution.expectGoalType;
            // The host is left out: if three men in the region have the goal, him among them, the
            // number compared is 2.
            return mate != &now.host && goal == goalType && region->CheckIn(mate->position2D());
        };
        // A missing region gives no, even where a count of 0 would have satisfied the comparison.
        return region &&
               CompareNumber(int(std::ranges::count_if(now.host.team->playerList, counts)), number, compareType);
    }
};

// ---- how fast he is ----

struct ConditionCheckMyLogicSpeed {
    XNumber x = 5;                                     ///< metres per second
    CompareType type = CompareType::LessEqual;
    AimPlayer aimPlayer = AimPlayer::Host;
    SpeedType speedType = SpeedType::LogicSpeed;
    FIELDS(ConditionCheckMyLogicSpeed, x, type, aimPlayer, speedType)
    bool holds(const LeafView& now) const {
        // Without such a player the answer is no whatever the comparison, so a man who is not
        // there does not pass as slow.
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && CompareNumber(GetSpeedType(*aim, speedType), x, type);
    }
};

struct ConditionCheckSelfTargetSpeed {
    // Turned into a CompareType by place in the table below, so the two must keep the same order.
    ENUM_INSIDE(CType, Greater, Less, Equal, GEqual, LEqual)
    XNumber threshold;
    CType ctype{};
    FIELDS(ConditionCheckSelfTargetSpeed, threshold, ctype)
    bool holds(const LeafView& now) const {
        constexpr CompareType types[] = {CompareType::Greater, CompareType::Less, CompareType::Equal,
                                         CompareType::GreaterEqual, CompareType::LessEqual};
        // GEqual is number 3 and picks types[3], GreaterEqual. A number of 5 or more would read
        // past the table, so it answers no; a negative one becomes huge as size_t and is caught as
        // well.
        return size_t(ctype) < std::size(types) &&
               CompareNumber(now.host.pTargetMoveSpeed(), threshold, types[size_t(ctype)]);
    }
};

/// Along the ball's way, or across it.
struct ConditionCheckMySpeedWithBallLine {
    XNumber speedValue;
    CompareType type{};
    bool checkOnline = false;
    FIELDS(ConditionCheckMySpeedWithBallLine, speedValue, type, checkOnline)
    bool holds(const LeafView& now) const {
        const XVector2 velocity = now.host.motionEntity.playerRealVelocity.xz(), way = now.ball.curVelDirectionH;
        // A ball without a direction offers no line to measure against, so his whole speed counts,
        // whatever checkOnline says. Otherwise the dot product keeps the part of his velocity on
        // the line or at right angles to it, and Abs makes running with the ball and against it
        // alike. With velocity (3, 4) and way (1, 0) he has 3 along and 4 across; with a zero way
        // he has 5.
        const XNumber speed = way == XVector2()
                                  ? velocity.magnitude()
                                  : XIntMath::Abs(XVector2::Dot(velocity, checkOnline ? way : way.cross()));
        return CompareNumber(speed, speedValue, type);
    }
};

/// For how long he has run on to the target that he had. WRITES since when.
struct ConditionCheckMyIntertiaMovementTime {
    XNumber xTime = 3;                                 ///< seconds
    CompareType type = CompareType::Less;
    FIELDS(ConditionCheckMyIntertiaMovementTime, xTime, type)
    bool holds(const LeafView& now) const {
        Motion& motion = now.host.motionEntity;
        // The clock starts when such a leaf first finds him running on, which may be later than
        // the running on itself; further askings leave the start alone. It is kept in his Motion,
        // so leaves asking about the same man share it.
        if (motion.InertiaMovement == 1 && !motion.InertiaMovementTime)
            motion.InertiaMovementTime = now.match.realTimePassed;
        // Without this the next run would be timed from the start of the last one. It takes an
        // asking while the value is 0 for the reset to happen here.
        if (motion.InertiaMovement == 0) motion.InertiaMovementTime.reset();
        // With no start noted the time is 0, so the standing setting, less than 3 seconds, also
        // holds for a man who is not running on. Started at 10 and asked at 12.5 he has 2.5, which
        // holds; at 13.5 he has 3.5, which does not.
        return CompareNumber(now.match.realTimePassed - motion.InertiaMovementTime.value_or(now.match.realTimePassed),
                             xTime, type);
    }
};

struct ConditionCheckPlayerUseSuperStopOrTrans {
    ENUM_INSIDE(Type, UseSuperStop, UseSuperTrans)
    AimPlayer aimPlayer{};
    Type type{};
    FIELDS(ConditionCheckPlayerUseSuperStopOrTrans, aimPlayer, type)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && (type == Type::UseSuperTrans ? aim->motionEntity.useSuperTrans : aim->motionEntity.useSuperStop);
    }
};

// ---- his kind of run: as a tree has asked for it, or as its table row says ----

#define RUN(Question, Type, setting, wish, column)                                          \
    struct Question {                                                                       \
        Type setting{};                                                                     \
        bool useFreeMovesData = true;                                                       \
        FIELDS(Question, setting, useFreeMovesData)                                         \
        bool holds(const LeafView& now) const {                                             \
            const Motion& motion = now.host.motionEntity;                                   \
            if (!useFreeMovesData) return setting == motion.wish;                           \
            return motion.moveTypeConfig && setting == Type(motion.moveTypeConfig->column); \
        }                                                                                   \
    };
// `wish` is read from Motion, `column` from the table row that Motion points to. With
// useFreeMovesData, the standing choice, a man without a row answers no and does not fall back on
// the wish. The cast needs the column's numbers to agree with the enum's, so table and enum have
// to change together.
RUN(ConditionCheckRunCategoryLevel, FreeMoveCategorySpeedType, runType, moveCategorySpeed, runType)
RUN(ConditionCheckRunCategoryTrans, FreeMoveCategoryTransType, transType, moveCategoryTrans, transType)
RUN(ConditionCheckMyTensity, TensityType, type, moveTensity, tensityType)
#undef RUN

struct ConditionCheckRunCategories {
    // One match is enough; an empty list matches nobody.
    std::vector<FreeMoveCategory> categoryTypes;
    FIELDS(ConditionCheckRunCategories, categoryTypes)
    bool holds(const LeafView& now) const { return contains(categoryTypes, now.host.motionEntity.moveCategory); }
};

/// How much somebody notices his place or his task. The settings stand side by side, one rule for each category of run.
template <class Leaf> bool isAttentive(const Leaf& leaf, const Player& player) {
    const Motion& motion = player.motionEntity;
    const XNumber attention = leaf.useGoal ? motion.attentionGoal : motion.attentionPosition;
    // Rule n is made of entry n in each of the three lists, and the shortest list sets how many
    // rules there are: with 3 categories, 3 comparisons and 2 attentions the third category has
    // none. Several rules for one category are alternatives, and the first that holds ends the
    // search.
    for (size_t rule = 0; rule < std::min({leaf.categoryTypes.size(), leaf.compareType.size(), leaf.attention.size()});
         ++rule)
        if (leaf.categoryTypes[rule] == motion.moveCategory &&
            CompareNumber(attention, leaf.attention[rule], leaf.compareType[rule]))
            return true;
    // Also reached when no rule names his category, so a category left out means no, not
    // "unrestricted".
    return false;
}

// isAttentive() reads these four members by name, here and in the next leaf, so both structs have
// to keep the names.
struct ConditionCheckAttentions {
    std::vector<FreeMoveCategory> categoryTypes;
    std::vector<CompareType> compareType;
    std::vector<XNumber> attention;
    bool useGoal = false;
    FIELDS(ConditionCheckAttentions, categoryTypes, compareType, attention, useGoal)
    bool holds(const LeafView& now) const { return isAttentive(*this, now.host); }
};

/// The attacker whom he marks.
struct ConditionCheckMyAITargetAttentions {
    std::vector<FreeMoveCategory> categoryTypes;
    std::vector<CompareType> compareType;
    std::vector<XNumber> attention;
    bool useGoal = false;
    FIELDS(ConditionCheckMyAITargetAttentions, categoryTypes, compareType, attention, useGoal)
    bool holds(const LeafView& now) const {
        // Category and attention are then taken from this man, not from the host. Without a
        // target, or with isAttackingPre unset on the target's team, the rules are not looked at
        // and the answer is no.
        const Player* const man = now.host.executionCom.target;
        return man && man->team->isAttackingPre && isAttentive(*this, *man);
    }
};

// ---- where he is ----

struct ConditionCheckMyGroundPosition {
    FormationConfig formationConfig;
    AimPlayer aimPlayer{};
    FIELDS(ConditionCheckMyGroundPosition, formationConfig, aimPlayer)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && IsFormation(*aim, formationConfig);
    }
};

struct ConditionCheckIAmInRegion {
    std::string regionName = "Match_All";
    // Stays 0 until OnInit() has run, which has to come after regionName is set.
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(ConditionCheckIAmInRegion, regionName)
    void OnInit() { hash = CRCHelper::CRC32(regionName); }
    bool holds(const LeafView& now) const { return isInRegion(now.host, hash); }
};

/// Half a metre beyond the line he becomes offside, half a metre behind it he no longer is. WRITES the answer.
bool isOffside(const LeafView& now) {
    // A reference, because the last answer picks the limit for the new one. That keeps a man near
    // the line from flipping with small movements, and it makes the result depend on earlier
    // askings.
    bool& isOff = now.host.amIOffsider;
    const MatchTeam& opponents = *now.host.oppTeam;
    // Distance to the opponents' goal line instead of bare x, so the sum is the same at whichever
    // end they defend.
    const auto toGoal = [&](XNumber x) { return XIntMath::Abs(x - opponents.GetBottomLine()); };
    // Negative when he is nearer to the goal line than the offside line is. Both places are taken
    // 200 ms ahead, so they belong to the same moment. With the goal line at 50 and the offside
    // line at 40, a man at 40.3 gets 9.7 - 10 = -0.3.
    const XNumber behind = toGoal(now.host.positionAfter200ms.x) - toGoal(opponents.GetOffsideCursor_After200ms());
    // That -0.3 keeps a man offside who was so already and leaves another onside; -0.6 makes
    // either offside, and 0.6 clears either. Exactly -0.5 is enough to become offside, and exactly
    // 0.5 is not yet enough to be cleared. For a goalkeeper no is stored.
    return isOff = !now.host.IsGk() && behind <= (isOff ? XNumber::half : -XNumber::half);
}

// ---- walking off ----

/// What he does when half-time or the end has come: he runs on a little, stands, relaxes, and goes.
std::optional<MovePhase> leavePhase(const LeafView& now) {
    const MatchStateEnum state = now.match.GameStateType();
    // In other states there is no phase, and the empty result equals no setting of
    // ConditionCheckMyLeavePhase.
    if (state != MatchStateEnum::Leave && state != MatchStateEnum::eHalfTimeBreak) return {};
    const Motion& motion = now.host.motionEntity;
    const XNumber since = now.match.realTimePassed - motion.enterTime;
    // The times all count from enterTime and are tested from the latest down, so they have to rise
    // from holdTime over relaxTime to leaveTime. With 2, 5 and 8 seconds he runs on at 1.5, stands
    // at 4, relaxes at 6 and goes at 9. isPlayEndRelaxAction sends him off at once, whatever the
    // time.
    if (motion.isPlayEndRelaxAction || since > motion.leaveTime) return MovePhase::GoBackPhase;
    if (since > motion.relaxTime) return MovePhase::RelaxPhase;
    // Standing fills the gap between holdTime and relaxTime; if the two are equal, he goes
    // straight from running on to relaxing.
    return since <= motion.holdTime ? MovePhase::HoldMovePhase : MovePhase::StandInplacePhase;
}

struct ConditionCheckMyLeavePhase {
    MovePhase movePhase{};
    FIELDS(ConditionCheckMyLeavePhase, movePhase)
    bool holds(const LeafView& now) const { return leavePhase(now) == movePhase; }
};

// Tells which speed is set for a phase, not whether that phase is on: leavePhase() is not asked,
// so a tree that needs both pairs this with ConditionCheckMyLeavePhase. Standing and relaxing have
// no speed here and give no.
struct ConditionCheckLeaveSpeed {
    MovePhase movePhase{};
    MoveSpeed moveSpeed{};
    FIELDS(ConditionCheckLeaveSpeed, movePhase, moveSpeed)
    bool holds(const LeafView& now) const {
        const Motion& motion = now.host.motionEntity;
        return (movePhase == MovePhase::HoldMovePhase && motion.holdMoveSpeed == moveSpeed) ||
               (movePhase == MovePhase::GoBackPhase && motion.goBackSpeed == moveSpeed);
    }
};

/// Steered, near his target and without the ball he may turn on the spot.
bool mayTurnOnTheSpot(const LeafView& now) {
    const Player& host = now.host;
    const Motion& motion = host.motionEntity;
    // A speed of exactly 3 still passes. A high ball rules the turn out even when it is nowhere
    // near him.
    if (host.team->GetControllPlayer() != &host || now.ball.controlledPlayer() == &host || host.SpeedValue > 3 ||
        now.ball.IsHighBallNow)
        return false;
    // Measured flat, without height; at exactly half a metre he may still turn.
    if (XVector2::Distance(host.position2D(), motion.pMoveTargetPoint.xz()) > XNumber::half) return false;
    // canAdjust is enough by itself, while idleAfterAdjustAngle also needs a direction on the
    // stick.
    return motion.adjustData.canAdjust || (motion.idleAfterAdjustAngle && host.HasInputDirection());
}

// ---- chance and difficulty ----

/// Draws once and keeps to the answer: a mistake until play changes, none for three seconds.
struct ConditionIMayJudgeByMistake {
    std::string dataIndex = "default";                 ///< leaves with the same one share their answer
    int L1 = 0, L2 = 100;                              ///< levels that never do, that always do
    XNumber P_max = 100, P_min;                        ///< percent
    LevelType levelType{};
    // The key into the host's own chanceData, so an answer is shared among one man's leaves and
    // not across the team. With an empty dataIndex it stays 0.
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(ConditionIMayJudgeByMistake, dataIndex, L1, L2, P_max, P_min, levelType)
    void OnInit() { if (!dataIndex.empty()) hash = CRCHelper::CRC32(dataIndex); }
    bool holds(const LeafView& now) const {
        // A reference, so that the draw below is remembered. Whichever of the sharing leaves asks
        // first draws with its own levels and percents; the others take that answer even if their
        // settings differ.
        AIChanceData::Item& answer = now.host.executionCom.chanceData.CheckInit(hash);
        // A no runs out, a yes is not undone here. At a chance of one half, a no drawn at 10 is
        // drawn again at the first asking after 13, so after two draws about three in four have
        // become a yes.
        if (!answer.result && now.match.realTimePassed > answer.endTime) answer.inited = false;
        if (!answer.inited) {
            answer.Set(draw(now.host.team->GetAutoDiffLevel(levelType)));
            if (!answer.result) answer.endTime = now.match.realTimePassed + 3;
        }
        return answer.result;
    }

  private:
    bool draw(XNumber level) const {
        // The two end levels skip the draw, so the percents do not reach them: at L1 even a P_min
        // of 50 gives no, at L2 even a P_max of 50 gives yes.
        if (level == L1) return false;
        if (level == L2) return true;
        // A straight line from 0 at L1 to 100 at L2. Either may be the greater, but they have to
        // differ, since their distance is the divisor. With L1 = 20 and L2 = 70 the slope is -100
        // / -50 = 2, and level 45 gives 90 - 40 = 50. Levels outside the two come out below 0 or
        // above 100 and are limited in the next step.
        const XNumber slope = XNumber(-100) / (L1 - L2), chance = slope * level - slope * L1;
        // Drawn between P_min and P_max, not between 0 and 100, so the limits shift the odds as
        // well: with 20 and 60, a chance of 30 succeeds in about one draw of four. A chance held
        // to P_min fails, as nothing drawn lies below it.
        return XRandom::Range(P_min, P_max) < XIntMath::Min(XIntMath::Max(chance, P_min), P_max);
    }
};

// Remembers nothing, unlike ConditionIMayJudgeByMistake, so two askings in a row may differ. With
// the standing settings, 0 to 1 and at most one half, it holds about half the time.
struct ConditionRandomTrueOrFalse {
    ENUM_INSIDE(Type, equal, less, more, lessEqual, moreEqual)
    Type type = Type::lessEqual;
    XNumber randomLowValue, randomMaxValue = 1, threshold = XNumber::half;
    FIELDS(ConditionRandomTrueOrFalse, type, randomLowValue, randomMaxValue, threshold)
    bool holds(const LeafView&) const {
        // Follows the order of this Type, which differs from that of CType in
        // ConditionCheckSelfTargetSpeed, so the two tables cannot be merged.
        constexpr CompareType types[] = {CompareType::Equal, CompareType::Less, CompareType::Greater,
                                         CompareType::LessEqual, CompareType::GreaterEqual};
        const XNumber drawn = XRandom::Range(randomLowValue, randomMaxValue);
        // A number beyond the list is held to the last entry and acts as moreEqual, where
        // ConditionCheckSelfTargetSpeed would answer no.
        return CompareNumber(drawn, threshold, types[std::min(size_t(type), std::size(types) - 1)]);
    }
};

// Both limits belong to the range, so equal ones ask for a single level; with Level_min above
// Level_max no level fits.
struct ConditionJudgeAILevel {
    XNumber Level_max = 100, Level_min;
    LevelType levelType{};
    FIELDS(ConditionJudgeAILevel, Level_max, Level_min, levelType)
    bool holds(const LeafView& now) const {
        const XNumber level = now.host.team->GetAutoDiffLevel(levelType);
        return Level_min <= level && level <= Level_max;
    }
};

// ---- directions ----

struct ConditionVector2Angle {
    Vector2Type dirA = Vector2Type::BallToGoalDoor;
    bool isReverseA = false;
    Vector2Type dirB = Vector2Type::HostToBall;
    bool isReverseB = false;
    CompareType compare = CompareType::Greater;
    XNumber angle = 10;
    FIELDS(ConditionVector2Angle, dirA, isReverseA, dirB, isReverseB, compare, angle)
    bool holds(const LeafView& now) const {        // reversing both changes nothing
        const XVector2 a = now.GetVector2FromType(dirA), b = now.GetVector2FromType(dirB);
        // Turning either direction alone gives the same angle, so b is turned when the flags
        // differ: 30 degrees apart become 150.
        return CompareNumber(XVector2::Angle(a, isReverseA == isReverseB ? b : -b), angle, compare);
    }
};

/// The same; each direction may also lead from one point to another.
struct ConditionCheckAngle {
    // The flag picks dirA or the way from A to B, as useVector2 picks dirB or the way from C to D.
    // Settings of the choice not taken are ignored.
    bool useVector1 = true;
    Vector2Type dirA = Vector2Type::BallToGoalDoor;
    PositionType A{}, B{};
    bool isReverseA = false, useVector2 = true;
    Vector2Type dirB = Vector2Type::HostToBall;
    PositionType C{}, D{};
    bool isReverseB = false;
    CompareType compare = CompareType::Greater;
    XNumber angle = 10;
    FIELDS(ConditionCheckAngle, useVector1, dirA, A, B, isReverseA, useVector2, dirB, C, D, isReverseB, compare, angle)
    bool holds(const LeafView& now) const {
        const auto way = [&](PositionType from, PositionType to) {
            // An end that cannot be found is replaced by `nowhere`, and the angle is still
            // compared.
            const XVector2 start = now.GetPositionFromType(from).value_or(nowhere);
            return now.GetPositionFromType(to).value_or(nowhere) - start;
        };
        const XVector2 a = useVector1 ? now.GetVector2FromType(dirA) : way(A, B),
                       b = useVector2 ? now.GetVector2FromType(dirB) : way(C, D);
        return CompareNumber(XVector2::Angle(a, isReverseA == isReverseB ? b : -b), angle, compare);
    }
};

struct ConditionCheckPointIsInRegion {
    PositionType pointType{};
    std::string region = "Match_All";
    bool isOppTeamRegion = false;                      ///< as his own team sees the pitch, unlike its name
    FIELDS(ConditionCheckPointIsInRegion, pointType, region, isOppTeamRegion)
    bool holds(const LeafView& now) const {
        // Looked up by name at each asking, so this leaf needs no OnInit(), unlike those that keep
        // a hash.
        const RegionData* const area = (isOppTeamRegion ? now.host.team : now.host.oppTeam)->GetRegion(region);
        // An unknown region gives no, while a missing point is tested as `nowhere`.
        return area && area->CheckIn(now.GetPositionFromType(pointType).value_or(nowhere));
    }
};

/// Writes: the trick is over. Then whether he may show one.
bool mayShowTricks(const LeafView& now) {
    // Happens at each asking, also when the answer is no, so whatever needs the gesture has to
    // read it before.
    now.host.pInputInfo.code_gesture = 0;
    return now.host.newbieGetBallVirtuosity;
}

}  // namespace

// Makes an entry without settings, named exactly as written. `flag` is pasted behind `now.host.`
// inside bool(), so a call or a whole comparison works too, as in ConditionHasInput. The lambda
// captures nothing, which lets it stand in a constexpr table.
#define FLAG(Question, flag) {#Question, [](const LeafView& now) { return bool(now.host.flag); }}

// A question defined above reaches the trees through its entry here. Entries made with leaf<>
// carry settings; the others are a name and a function. Mind that isOffside() and mayShowTricks()
// change the host when asked, so their place in a tree matters.
static constexpr Leaf leaves[] = {
    leaf<ConditionCheckMyMoveState>,
    leaf<ConditionCheckMyPlayerId>,
    leaf<ConditionCheckSelfIsInActionGoal>,
    leaf<ConditionIsInChildGoal>,
    leaf<ConditionTypeInEnergyCharging>,
    leaf<ConditionCheckMyLeaveBallType>,
    leaf<ConditionCheckMyOutriding>,
    leaf<ConditionMoveType>,
    leaf<ConditionCheckSelfGoal>,
    leaf<ConditionCountAllPlayerInGoalFromRegion>,
    leaf<ConditionCheckMyLogicSpeed>,
    leaf<ConditionCheckSelfTargetSpeed>,
    leaf<ConditionCheckMySpeedWithBallLine>,
    leaf<ConditionCheckMyIntertiaMovementTime>,
    leaf<ConditionCheckPlayerUseSuperStopOrTrans>,
    leaf<ConditionCheckRunCategoryLevel>,
    leaf<ConditionCheckRunCategoryTrans>,
    leaf<ConditionCheckMyTensity>,
    leaf<ConditionCheckRunCategories>,
    leaf<ConditionCheckAttentions>,
    leaf<ConditionCheckMyAITargetAttentions>,
    leaf<ConditionCheckMyGroundPosition>,
    leaf<ConditionCheckIAmInRegion>,
    leaf<ConditionCheckMyLeavePhase>,
    leaf<ConditionCheckLeaveSpeed>,
    leaf<ConditionIMayJudgeByMistake>,
    leaf<ConditionRandomTrueOrFalse>,
    leaf<ConditionJudgeAILevel>,
    leaf<ConditionVector2Angle>,
    leaf<ConditionCheckAngle>,
    leaf<ConditionCheckPointIsInRegion>,

    FLAG(ConditionCheckgetBallActive, getBallActive),
    FLAG(ConditionIsFreeLocation, isFreeLocation),
    FLAG(ConditionExitHoldOperation, pInputInfo.gestureHold),
    FLAG(ConditionIsArriveLine, motionEntity.isArriveLine),
    FLAG(ConditionIsArriveThrougPoint, motionEntity.hasArrivePassThroughPoint),
    FLAG(ConditionIsFollowBall, motionEntity.isFollowBall),
    FLAG(ConditoinIsFollowBall, motionEntity.isFollowBall),        // older files misspell it
    FLAG(ConditionIShouldRunHorizontal, motionEntity.shouldRunHorizontal),
    FLAG(ConditionIsInGetPassThroughPositiveState, motionEntity.getPassThroughPositiveState),
    FLAG(ConditionIsInLeaveBall, motionEntity.isInCanLeaveBall),
    FLAG(ConditionIsInputCorrect, motionEntity.isInputCorrect),
    FLAG(ConditionPlayerIsProtectingFollowBall, motionEntity.isInProtectedFollowBallState),
    FLAG(ConditionPlayerIsProtectingStopBall, motionEntity.isInProtectedBallState),
    FLAG(ConditionCheckChangeTargetPointForPassSafe, executionCom.changeTargetPointForPassSafe),
    FLAG(ConditionHasEnergyCmd, pInputInfo.isEnergyCmd()),
    FLAG(ConditionHasInput, inputWorldDirection() != XVector3::zero),

    {"ConditionEnergyChargeHasFinished", [](const LeafView& now) { return !now.host.pInputInfo.isCharging; }},
    {"ConditionIsEnergyCharging",
     [](const LeafView& now) { return now.host.executionCom.energyChargingType != EnergyChargingType::None; }},
    {"ConditionIsSpeedUpDown",
     [](const LeafView& now) {
         // Without the stick he needs something to run for.
         return now.host.pInputInfo.pSpeedUp && (now.host.HasInputDirection() || now.host.Goal() != XGoalHeadTypeEnum::Top_FreeMoves);
     }},
    {"ConditionIHaveGotBallVirtuosity", [](const LeafView& now) { return mayShowTricks(now); }},
    {"ConditionCheckMySprint",
     [](const LeafView& now) {
         const Motion& motion = now.host.motionEntity;
         return motion.sprintAvoidBall || motion.sprintAvoidController;
     }},
    {"ConditionCheckMyIntertiaMovement",
     [](const LeafView& now) { return now.host.motionEntity.InertiaMovement == 1; }},
    {"ConditionSwitchContinueMove", [](const LeafView& now) { return IsCanKeepMove(now.host); }},
    {"ConditionCheckMyIdleAfterAdjustAngle", [](const LeafView& now) { return mayTurnOnTheSpot(now); }},
    {"ConditionAmIOffside", [](const LeafView& now) { return isOffside(now); }},
    {"ConditionCheckClearancePoint",
     [](const LeafView& now) { return now.host.IsGk() && isInRegion(now.host, RegionData::GoalArea); }},
    {"ConditionCompletedCelebrateAction",
     [](const LeafView& now) {
         const auto& animation = now.host.animation;
         // The second test serves short animations: 8 percent of one second is 0.08, and if the
         // interval is longer than that, waiting for the share alone could step over the end.
         return now.host.isInActionGoal(XGoalTypeEnum::Celebrate_GetScorePlayer) &&
                (animation.share() > 0.92_x || animation.length - animation.time <= SyncSetting::interval);
     }},
};
#undef FLAG
// `extern` is needed because a const at namespace scope is otherwise private to its file, and
// register.cpp could not link to it. The array it points to is static and outlives the trees' use
// of it.
extern const std::span<const Leaf> ownStateLeaves = leaves;
