#pragma once
// A side of a coach match: its men, where they belong, its lines, and whom it steers. The steered one follows a tree of
// his own; it is he who has the ball, or goes for it.
#include <memory>
#include <optional>

#include "coach/fields.h"
#include "core/owned.h"
#include "core/property.h"
#include "football/controls.h"
#include "football/kicks.h"
#include "football/match_state.h"
#include "football/sides.h"
#include "football/team_ai.h"
#include "match/pitch/formation_layout.h"
#include "match/pitch/regions.h"

class GoalDoor;
struct CGameMatch;
struct CRuntimeDefenseDeployByOffsideData;
struct CRuntimeDefenseMatrixData;
struct CRuntimeSupply;
struct CRuntimeThrowInObstructData;
struct CRuntimeThrowInSupportData;
struct CoachMode;
struct DefenceAreaResult;
struct MatchStatiticsData;
struct TeamInfo;
struct XBehaviorTree;
template <class Mode> struct Crosses;

/// Forgotten at every restart.
struct CTeamPlay {
    bool isAttacking = false, isAttackStateLast = false;
    CPlayer* prepareGoalMan = nullptr;                 ///< who gets the next goal, if not the last kicker
    CPlayer* assistGoalMan = nullptr;
    XNumber assistGoalTime = -1;
    EGoalType goalType = EGoalType::NormalGoal;
    CPlayer* readyReceiver = nullptr;                  ///< of its last pass
    // Whom the defence steers: see `switching`.
    CPlayer* readyController = nullptr;
    CPlayer* futureController = nullptr;
    CPlayer* FutureControllerFirstPlayer = nullptr;
    CPlayer* passHighFutureController = nullptr;
    CPlayer* defenderHelper = nullptr;                 ///< who helps him
    CPlayer* oldDefenderHelper = nullptr;
    CPlayer* areaBestPlayer = nullptr;                 ///< the last choices of the search for him
    CPlayer* oldBestPlayer = nullptr;
    bool needManualSwitch = false;                     ///< for one frame
    bool isInDefenceFightBack = false, isDefenceBlockerEmergency = false;
    std::vector<CPlayer*> VacancyPlayerList;           ///< opponents between whom its crosses go
    FIELDS(CTeamPlay,
        isAttacking, isAttackStateLast, prepareGoalMan, assistGoalMan, assistGoalTime, goalType, readyReceiver,
        readyController, futureController, FutureControllerFirstPlayer, passHighFutureController, defenderHelper,
        oldDefenderHelper, areaBestPlayer, oldBestPlayer, needManualSwitch, isInDefenceFightBack,
        isDefenceBlockerEmergency, VacancyPlayerList)
};

struct CTeamKept {
    TeamPosition position{};                           ///< the half that it defends
    int score = 0, penaltyBattleScore = 0;
    CPlayer* controllPlayer = nullptr;                 ///< whom it steers
    int pLastControllPlayerId = 0;
    int passHighFutureControllerBallKickCount = 0;     ///< the ball's kicks when a high ball last changed him
    XNumber switchCoolTimer;
    int manualSwitchId = 0;                            ///< whom the last wish to switch took
    XNumber twoTeaseOneTime = -1;                      ///< match time of the scripted pass of a passing game
    CPlayer* lastPlayer = nullptr;                     ///< the two deepest outfield men
    CPlayer* secondLastPlayer = nullptr;
    XNumber runtimeDefenseBackLine;                    ///< where its back line belonged when it began to defend
    XNumber lastBearPressureLine, bearPressureLine, defenceLagLine, realBackLine;
    BearPressure bearPressure{};
    XNumber ControlBallTime;
    int PassRecvCount = 0, PassCount = 0;
    XVector2 penaltyPosition;
    std::vector<XVector2> runtimeCornerKickOffAttackPositions, runtimePenaltyKickAttackPosition,
        runtimeFreeKickAttackPosition, runtimeFreeKickDefencePosition;   ///< by formation point
    XNumber lastAttackDirTime = -1, lastGetOffsideCursorTime = -1;       ///< the frames for which these two hold:
    XVector2 lastAttackDir;
    XNumber lastOffsideCursor;
    FIELDS(CTeamKept,
        position, score, penaltyBattleScore, controllPlayer, pLastControllPlayerId,
        passHighFutureControllerBallKickCount, switchCoolTimer, manualSwitchId, twoTeaseOneTime, lastPlayer,
        secondLastPlayer, runtimeDefenseBackLine, lastBearPressureLine, bearPressureLine, defenceLagLine, realBackLine,
        bearPressure, ControlBallTime, PassRecvCount, PassCount, penaltyPosition, runtimeCornerKickOffAttackPositions,
        runtimePenaltyKickAttackPosition, runtimeFreeKickAttackPosition, runtimeFreeKickDefencePosition,
        lastAttackDirTime, lastGetOffsideCursorTime, lastAttackDir, lastOffsideCursor)
};

struct CMatchTeam : Grouped<CTeamPlay, CTeamKept> {
    using FormationType = GroundDataConfig::FormationData::FormationType;
    using RegionData = GroundDataConfig::RegionData;

    /// Its men and its formation. Throws std::runtime_error for a formation that nobody has drawn. DRAWS.
    CMatchTeam(CGameMatch& match, TeamInfo& info);
    CMatchTeam(const CMatchTeam&) = delete;
    ~CMatchTeam();
    void InitRuntimeData();                            ///< once both sides are there

    CGameMatch& match;
    TeamInfo& info;
    CMatchTeam* oppTeam = nullptr;
    TeamCamp camp{}, oppositeCamp{};
    int formationID = 0;
    GoalDoor* OwnDoor = nullptr;                       ///< the goal that it defends
    std::vector<CPlayer*> playerList;                  ///< in the order of the line-up
    XProperty<int> pControllPlayerId;                  ///< the steered man's, for windows
    XProperty<ControllMode> pControllMode;
    /// Seconds that are left to take a set piece.
    XProperty<XNumber> pGoalKeeperTimeCountDown, pThrowInTimeCountDown, pGoalKickTimeCountDown,
        pCornerKickTimeCountDown, pFreeKickTimeCountDown, pPenaltyKickTimeCountDown;
    Owned<MatchStatiticsData> statiticsData;
    std::vector<int> defaultKickBallLocationIndexes;   ///< by `FoulGoalType`
    std::vector<RegionData> regionList;

    // Layouts of its formation.
    const GroundDataConfig::FormationData* formation = nullptr;
    GroundDataConfig::RuntimeSnapShootBlender attackPositionData, defencePositionData, noDelayedAttackPositionData,
        noDelayedDefencePositionData;
    GroundDataConfig::ThrowInSnapSet throwInAttackPositionData, throwInDefensePositionData;

    Owned<CRuntimeDefenseMatrixData> defenseMatrixData;
    Owned<CRuntimeDefenseDeployByOffsideData> defenseDeployByOffsideData;
    Owned<Crosses<CoachMode>> runtimeCross;
    Owned<CRuntimeSupply> runtimeSupply;
    Owned<CRuntimeThrowInSupportData> throwInSupportData;
    Owned<CRuntimeThrowInObstructData> throwInObstructData;

    // ---- a frame ----

    void LogicUpdate(XNumber deltaTime);               ///< its shape and its plans. DRAWS
    void UpdateAI();                                   ///< the steered man decides
    void UpdateThrowInData();                          ///< DRAWS
    void Reset();                                      ///< a restart
    void changeSide();                                 ///< half-time

    // ---- changes ----

    void SetAttackState(bool attack, bool syncAllPlayer = false);
    void SetControllPlayer(int id);
    void SetControllPlayer(const CPlayer* player);     ///< null changes nothing
    void InitControllMode() { pControllMode.setProperty(isAttacking ? ControllMode::Attack : ControllMode::Defend); }
    void RequestManualSwitch(bool need) { needManualSwitch = need; }
    void SetRecivePassPlayer(CPlayer* passer, CPlayer* passTo);
    void Goal(HalfType half, int count);
    void updatePassSuccessRate(XNumber endRate);       ///< which the script expects, of 1

    // ---- its men. The first in `playerList` comes before others that suit as well; null: nobody ----

    CPlayer* GetControllPlayer() const { return controllPlayer; }
    CPlayer* GetPlayer(int id) const;
    CPlayer* GetPlanPassMatchPlayer() const;           ///< whose passing game the script wants now
    CPlayer* GetFormationPlayer(FormationPoint point) const;
    CPlayer* GetFormationPlayer(FormationLine line, FormationSide side) const;
    CPlayer* GetNearest(XVector2 place) const;
    CPlayer* GetNearest(XVector2 place, const CPlayer* except) const;
    CPlayer* GetNearest(XVector2 place, FormationPoint except) const;
    CPlayer* GetNearestSoon(XVector2 place) const;     ///< by where they will be in 0.2 s
    int GetDefaultKickPlayerPoint(FoulGoalType type) const { return defaultKickBallLocationIndexes[size_t(type)]; }

    // ---- where they belong. What counts is the match state that tactics follow: `baseMatchState` ----

    XVector2 GetBasePosition(const CPlayer& player) const;
    XVector2 GetAttackPosition(FormationPoint location) const { return placeOf(location, FormationType::Attack); }
    XVector2 GetDefencePosition(FormationPoint location) const { return placeOf(location, FormationType::Defense); }
    XVector2 GetKickoffPosition(int index, FormationType type) const;
    XVector2 GetGoalKickFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetThrowInFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetCornerKickFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetPenaltyKickPosition(int index, FormationType type) const;
    FormationPoint UpdateThrowInRuntimePositions(XVector2 ballOutPosition);   ///< gives the thrower's point
    void InitRuntimePeneltyKickAttackPositionList(const CPlayer& kicker);
    void InitCornerKickAttackFormationPosition(FormationPoint kicker);   ///< DRAWS
    FormationPoint GetMirrorFormationPoint(FormationPoint location) const;

    // ---- its lines: x along the pitch ----

    bool isLeft() const { return position == TeamPosition::Left; }
    // Of the formation as it is now; `attack`: of the one in which it attacks, or defends.
    XNumber GetFrontLine(std::optional<bool> attack = {}) const { return snap(attack).front; }
    XNumber GetMiddleLine(std::optional<bool> attack = {}) const { return snap(attack).middle; }
    XNumber GetMiddleBackLine(std::optional<bool> attack = {}) const { return snap(attack).middleBack; }
    XNumber GetBackLine(std::optional<bool> attack = {}) const { return snap(attack).back; }
    XNumber GetAttackBackLine() const { return GetBackLine(true); }
    XNumber GetDefenseNeedGoBackLine() const { return GetBackLine(false); }
    XNumber GetDefenseCurrentBackLine() const { return runtimeDefenseBackLine; }
    XNumber GetBottomLine() const;                     ///< its own goal line
    XNumber GetLeftSideLine() const;                   ///< z of the touch line on its left
    XNumber GetRightSideLine() const { return -GetLeftSideLine(); }
    XNumber GetLineByType(AILineType type);            ///< WRITES as the next one does
    /// Beyond it its men are offside. WRITES the answer down for the rest of the frame.
    XNumber GetOffsideCursor();
    XVector2 GetForwardDir() const { return isLeft() ? XVector2::right : XVector2::left; }
    XVector2 GetAttackDir(XVector2 from) const;
    XVector2 GetAttackDir();                           ///< from the steered man. WRITES it down for the frame

    // ---- the areas that its men guard while it defends, and parts of the pitch ----

    DefenceAreaResult GetPlayerDefenceActiveArea(const CPlayer& player) const;
    DefenceAreaResult GetPlayerDefenceTriggeringArea(const CPlayer& player) const;
    DefenceAreaResult GetPlayerDefenceDispenseArea(const CPlayer& player) const;
    const RegionData* GetRegion(int nameHash) const;   ///< null when there is none
    const RegionData* GetZone(int zone) const;         ///< of the script: 0 is the whole pitch
    bool IsInRegion(int nameHash, XVector2 place) const {          ///< never, when there is none
        const RegionData* const region = GetRegion(nameHash);
        return region && region->CheckIn(place);
    }

  private:
    const GroundDataConfig::FormationSnapShoot& snap(std::optional<bool> attack) const {
        return (attack.value_or(isAttacking) ? attackPositionData : defencePositionData).snapRuntime;
    }
    XVector2 placeOf(FormationPoint location, FormationType type) const;
    void createPlayers();
    void followBall();
    void updateRealBackLine();
    void updateCountdown(XNumber deltaTime);
    void stampPassMatch();

    template <class Test> CPlayer* first(Test test) const {
        for (CPlayer* player : playerList) if (test(*player)) return player;
        return nullptr;
    }
    /// The one with the smallest measure. Nothing stands for somebody who does not count.
    template <class Measure> CPlayer* least(Measure measure) const {
        CPlayer* best = nullptr;
        XNumber smallest = XNumber::MaxValue;
        for (CPlayer* player : playerList) {
            const std::optional<XNumber> value = measure(*player);
            if (!value || *value >= smallest) continue;
            best = player;
            smallest = *value;
        }
        return best;
    }
    void placePenaltySpot();

    std::vector<Owned<CPlayer>> men;
    std::shared_ptr<const XBehaviorTree> aiTree, defenceCtlAiTree;

    friend struct CoachSwitching;                      // chooses whom it steers, in switching.cpp
};

/// The step in which both sides choose whom they steer: the attackers by the ball, the defenders by the way to it.
void UpdateControllPlayer(CMatchTeam& team);
/// Under a high ball, once for each: who of a defending side meets it becomes its `passHighFutureController`.
void HighBallSwitch(CMatchTeam& team);
