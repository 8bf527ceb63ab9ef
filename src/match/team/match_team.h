#pragma once
// One side of a match.
//
// Nearly all rules read it. Four ideas of attacking are distinct: `isAttacking` says who had the ball last, and the
// whole match agrees on it; `isAttackingPre` foresees the next change, and the footballers follow it;
// `isAttackOperateMode` says how the user's buttons work, `haveGetBallPlayer` that one of the team can get the ball.
//
// Lines of the team are places along the pitch (x), and `position` says which goal is its own.
#include "core/event.h"
#include "core/owned.h"
#include "football/controls.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "football/match_state.h"
#include "football/player_change.h"
#include "football/substitution.h"
#include "football/sync_setting.h"
#include "football/team_ai.h"
#include "match/observed.h"
#include "match/pitch/formation_layout.h"
#include "match/pitch/regions.h"
#include "match/team/records.h"

class GoalDoor;
struct DefenceAreaResult;
struct Football;
struct GameMatch;
struct MatchStatiticsData;
struct PassiveGameChecker;
struct Player;
struct RebattleTeamInfo;
struct RedCardPlayer;
struct RuntimeAutoAttackBackLine;
struct RuntimeAutoDefenceBackLine;
struct RuntimeBoostLine;
struct RuntimeCross;
struct RuntimeDefenceControllerScoreRank;
struct RuntimeDefenceCornerKickData;
struct RuntimeDefenceFreeKickData;
struct RuntimeDefenderBlocker;
struct RuntimeDefenseDeployByOffsideData;
struct RuntimeDefenseMatrixData;
struct RuntimeDefensiveArea;
struct RuntimeNoControllerMatch;
struct RuntimeSelectBestDefenceController;
struct RuntimeSupply;
struct RuntimeThrowInObstructData;
struct RuntimeThrowInSupportData;
struct TeamInfo;

/// Who it is. Written when the match loads; `position` changes at half-time, the score with each goal.
struct TeamIdentityKept {
    std::string name;
    TeamCamp camp{};
    TeamPosition position{};                           ///< the half that it defends
    ControllerType controllerType{};                   ///< changes when the computer takes over for a user
    bool ActiveInputSoon = false;                      ///< the user is back: his commands start anew
    TeamInfo* info = nullptr;                          ///< the set-up, which lives as long as the match
    int formationID = 0;
    int score = 0;
    std::vector<Player*> playerList;                   ///< on the pitch; its order decides every tie
    std::vector<Player*> defencerList;                 ///< the line-up's defenders
    std::vector<GoalInfo> goalInfoList;
    std::vector<int> redCardPlayerList;                ///< `uniqID`s of the men sent off
    FIELDS(TeamIdentityKept,
        name, camp, position, controllerType, ActiveInputSoon, formationID, score, playerList, defencerList,
        goalInfoList, redCardPlayerList)
};

/// Whether it attacks. Written by the match's attack state, which follows the ball's owner, and by the search for who
/// gets the ball; both run right before and after the team's own update.
struct TeamAttack {
    bool isAttacking = false, isAttackStateLast = false;   ///< now, and before it was last set
    bool isAttackingPre = false, isAttackStatePreLast = false;   ///< foreseen, and a frame ago
    bool haveGetBallPlayer = false, haveGetBallPlayerLast = false;
    bool isAttackOperateMode = false;                  ///< set by a tree
    XNumber attackStateSetTime;                        ///< match time of the last change
    bool ballIsKeepFastAttacking = false;              ///< the ball goes fast towards the other goal
    bool superGetBall = false;                         ///< it has just taken the ball off the other side
    bool isPKWin = false;                              ///< it may win the header that is contested
    FIELDS(TeamAttack,
        isAttacking, isAttackStateLast, isAttackingPre, isAttackStatePreLast, haveGetBallPlayer, haveGetBallPlayerLast,
        isAttackOperateMode, attackStateSetTime, ballIsKeepFastAttacking, superGetBall, isPKWin)
};

struct TeamAttackKept {
    XVector2 attackStateChangeBallPosition;            ///< the ball at the last change
    XNumber attackStateDelayX;                         ///< metres it may go from there before all footballers follow
    XNumber attheat, variation_v;                      ///< how hot an attack is, 0 to 100, and how that changes
    bool needUpdateControllerAI = false;               ///< the steered footballer's tree runs in this frame
    bool shouldGetBallNegative = false;                ///< its men wait for the ball where it comes
    bool ballPathPreHard = false;                      ///< the ball's foreseen path does not count for it any more
    FIELDS(TeamAttackKept,
        attackStateChangeBallPosition, attackStateDelayX, attheat, variation_v, needUpdateControllerAI,
        shouldGetBallNegative, ballPathPreHard)
};

/// Whom the user or the tree steers next. Written by the choice of the controlled footballer in the team's update, and
/// by trees.
struct TeamControl {
    bool isNeedManualSwitch = false;                   ///< the user wants another footballer,
    std::optional<XVector2> switchStickInputDirection; ///< and points at him
    bool isNeedTreeSwitch = false;                     ///< the defence's own tree wants one
    XNumber switchCoolTimer = -SyncSetting::ms3333;    ///< match time of the last change
    /// Why he was last changed: 0 automatic, 1 by the user, 2 foreseen, 3 for a high ball, 4 to the helper by a tree.
    int defenceSwitchType = 0;
    XNumber readyControllerTime;                       ///< seconds until the ready one takes over in attack
    Player* futureController = nullptr;                ///< a defender who will take over if the attack goes on
    Player* FutureControllerFirstPlayer = nullptr;     ///< the first choice for that, even when he is steered already
    Player* futureControllerInAtt = nullptr;           ///< whom a through ball was played past, once it is on its way
    Player* futureControllerInAttBuff = nullptr;       ///< the same, from the moment when it was decided
    Player* PassHighFutureController = nullptr;        ///< who takes over under a high ball
    Player* PassTimeDefenceController = nullptr;       ///< who was steered when it was played
    bool GKIsBusy = false;                             ///< the goalkeeper gets a back header: leave him alone
    XNumber time_defenceChange;                        ///< match time at which the buttons became those of defence
    XNumber time_attackMode;                           ///< match time at which they were last due to be those of attack
    // After an automatic change the new footballer may go on as the old one was steered.
    Player* controller_auto_before = nullptr;
    Player* controller_auto_after = nullptr;
    XNumber changeControllerTime, changeControllerKeepInputTime;   ///< since when, until when, by match time
    FIELDS(TeamControl,
        isNeedManualSwitch, switchStickInputDirection, isNeedTreeSwitch, switchCoolTimer, defenceSwitchType, readyControllerTime,
        futureController, FutureControllerFirstPlayer, futureControllerInAtt, futureControllerInAttBuff,
        PassHighFutureController, PassTimeDefenceController, GKIsBusy, time_defenceChange, time_attackMode, controller_auto_before,
        controller_auto_after, changeControllerTime, changeControllerKeepInputTime)
};

struct TeamControlKept {
    Player* controllPlayer = nullptr;                  ///< who is steered; `SetControllPlayer` changes him
    XProperty<int> pControllPlayerId;                  ///< his `ID`, for those who watch
    int pLastControllPlayerId = 0;                     ///< who was before him
    bool isControllerChange = false;                   ///< he has taken over in this frame
    int manualSwitchId = 0;                            ///< his `ID` when the user chose him, else 0
    XProperty<Player*> _readyController;               ///< see `readyController`
    XProperty<ControllMode> pControllMode{ControllMode::Attack};
    XProperty<XVector2> pControllerForward;            ///< from the steered footballer to the ball, of length 1
    XProperty<int> bestAuxiliaryDefenderProperty;      ///< the `ID` of `bestAuxiliaryDefender`, or 0
    int BestDefenceX2 = 0;                             ///< whom he displaced as the best defender in front
    int twoTeaseOneId = 0;                             ///< who runs on for a give-and-go
    bool matchNewbieStopUpdateController = false;      ///< the tutorial keeps the steered one
    int aiLogicIdForController = 0;                    ///< what he does in the tutorial
    FIELDS(TeamControlKept,
        controllPlayer, pControllPlayerId, pLastControllPlayerId, isControllerChange, manualSwitchId, _readyController,
        pControllMode, pControllerForward, bestAuxiliaryDefenderProperty, BestDefenceX2, twoTeaseOneId,
        matchNewbieStopUpdateController, aiLogicIdForController)
};

/// Who goes for the ball. Written by the possession arbiter, right after both teams' updates. A reset puts the steered
/// footballer into both places.
struct TeamGetBallKept {
    Player* suitGetBallPlayer = nullptr;               ///< who suits best
    Player* betterSuitGetBallPlayer = nullptr;         ///< he or the steered one, whoever is better placed
    TeamGetBallData getballData;
    FIELDS(TeamGetBallKept, suitGetBallPlayer, betterSuitGetBallPlayer, getballData)
};

/// Who helps to defend. Written by trees and the routines that they share.
struct TeamDefence {
    Player* defenderHelper = nullptr;
    Player* oldDefenderHelper = nullptr;               ///< the one before, until the new one has arrived
    Player* areaBestPlayer = nullptr;                  ///< the last answers of the two searches for a helper,
    Player* oldBestPlayer = nullptr;                   ///< which prefer them
    bool isInDefenceFightBack = false;                 ///< more than one of its back line is far from his place
    bool isDefenceBlockerEmergency = false;            ///< the steered footballer cannot defend alone
    bool AlisDefender = false;                         ///< a mark that trees set for each other
    FIELDS(TeamDefence,
        defenderHelper, oldDefenderHelper, areaBestPlayer, oldBestPlayer, isInDefenceFightBack,
        isDefenceBlockerEmergency, AlisDefender)
};

struct TeamDefenceKept {
    Player* mainMarkedPlayer = nullptr;                ///< the attacker on whom the defence gathers,
    Player* pLastMainMaker = nullptr;                  ///< and a frame ago
    Player* bestAuxiliaryDefender = nullptr;           ///< helps the steered footballer to defend
    FIELDS(TeamDefenceKept, mainMarkedPlayer, pLastMainMaker, bestAuxiliaryDefender)
};

/// Where its defence stands. Written by the team's update; the first two restart whenever it loses the ball.
struct TeamLinesKept {
    XNumber runtimeNeedGoDefenseBackLine;              ///< the line to which its defenders drop back or step up
    XNumber runtimeDefenseBackLine;                    ///< the line now, on its way there
    XNumber realBackLine;                              ///< where the men of the back line are
    XNumber defenceLagLine;                            ///< the last outfield man
    XNumber bearPressureLine, lastBearPressureLine;    ///< the second last one, 200 ms ahead, and a frame ago
    Player* lastPlayer = nullptr;                      // who these two are: they change only for a clear difference
    Player* secondLastPlayer = nullptr;
    BearPressure bearPressure = BearPressure::SuperHigh;
    bool oppPlayerThreat = false;                      ///< an opponent breaks through the line
    XNumber oppPlayerThreatTime = -1;                  ///< match time for which this holds
    XNumber lastOffsideCursor, lastGetOffsideCursorTime;   ///< an answer, and the match time for which it holds
    XVector2 lastAttackDir;
    XNumber lastAttackDirTime;
    FIELDS(TeamLinesKept,
        runtimeNeedGoDefenseBackLine, runtimeDefenseBackLine, realBackLine, defenceLagLine, bearPressureLine,
        lastBearPressureLine, lastPlayer, secondLastPlayer, bearPressure, oppPlayerThreat, oppPlayerThreatTime,
        lastOffsideCursor, lastGetOffsideCursorTime, lastAttackDir, lastAttackDirTime)
};

/// Passes. Written by the goals that play them.
struct TeamPassing {
    Player* readyReceiver = nullptr;                   ///< of the pass just played; until both teams have seen it
    std::vector<PrepareStopBall> prepareStopBallData;  ///< of a kick that is being prepared
    Player* targetController = nullptr;
    std::vector<Player*> readyTargetPlayerList;        ///< who is ready for a pass; the match fills it every frame
    int kickedCount = 0;                               ///< the ball's touches when the steered one was last chosen
    FIELDS(TeamPassing, readyReceiver, prepareStopBallData, targetController, readyTargetPlayerList, kickedCount)
};

struct TeamPassingKept {
    Player* passTargetBeforeGet = nullptr;             ///< to whom the steered footballer is about to pass
    XGoalTypeEnum lastPassGoalType{};
    XNumber PassTargetChangeTime;                      ///< match time when a pass in progress got another target
    FIELDS(TeamPassingKept, passTargetBeforeGet, lastPassGoalType, PassTargetChangeTime)
};

/// Runs into the box and around the ball. Written by the calculators of supports and crosses.
struct TeamSupport {
    std::vector<Player*> VacancyPlayerList;            ///< opponents between whom a cross finds room
    std::vector<Player*> SurroundDefencePlayer;        ///< its men who close in on the marked attacker; kept by a tree
    bool isTrunk_Exist = false;                        ///< the ball is level with its front line or beyond,
    bool isTrunk_Count = false;                        ///< and in the middle of the pitch's width
    FIELDS(TeamSupport, VacancyPlayerList, SurroundDefencePlayer, isTrunk_Exist, isTrunk_Count)
};

/// The goal that it is about to score. Written when a shot is on its way in.
struct TeamScoring {
    Player* prepareGoalMan = nullptr;                  ///< who touched it last; he may be an opponent
    Player* assistGoalMan = nullptr;
    XNumber assistGoalTime = -1;
    EGoalType goalType = EGoalType::NormalGoal;
    Player* celebratePlayer = nullptr;
    XVector2 cheerPoint;
    FIELDS(TeamScoring, prepareGoalMan, assistGoalMan, assistGoalTime, goalType, celebratePlayer, cheerPoint)
};

/// Set pieces. Written by the match states.
struct TeamSetPiece {
    XVector3 cameraForward = XVector3::forward, cameraRight = XVector3::right;   ///< what the stick's axes mean
    int cornerKickSupplyNearPlayerId = 0;              ///< who comes short at a corner; 0 for nobody
    FIELDS(TeamSetPiece, cameraForward, cameraRight, cornerKickSupplyNearPlayerId)
};

struct TeamSetPieceKept {
    /// Seconds that the user has left for each; below 0: none are counted. A reset stops them.
    XProperty<XNumber> pGoalKeeperTimeCountDown, pThrowInTimeCountDown, pGoalKickTimeCountDown,
        pCornerKickTimeCountDown, pFreeKickTimeCountDown, pPenaltyKickTimeCountDown;
    std::vector<int> defaultKickBallLocationIndexes;   ///< the points of the takers, by `FoulGoalType`
    /// Where its men go, by their points in the formation.
    std::vector<XVector2> runtimeCornerKickOffAttackPositions, runtimePenaltyKickAttackPosition,
        runtimeFreeKickAttackPosition, runtimeFreeKickDefencePosition;
    // The penalty shoot-out.
    std::vector<Player*> penaltyList;                  ///< the takers in their order
    XProperty<int> penaltyGoal1;                       ///< the first five kicks as decimal digits: 10100 for two goals
    XProperty<bool> penaltyGoal2;                      ///< the last kick after these went in
    int penaltyGoal2Score = 0;                         ///< goals after these
    int penaltyBattleCount = 0, penaltyBattleScore = 0;   ///< all kicks and all goals
    XProperty<int> penaltyBattleScoreProperty;
    FIELDS(TeamSetPieceKept,
        pGoalKeeperTimeCountDown, pThrowInTimeCountDown, pGoalKickTimeCountDown, pCornerKickTimeCountDown,
        pFreeKickTimeCountDown, pPenaltyKickTimeCountDown, defaultKickBallLocationIndexes,
        runtimeCornerKickOffAttackPositions, runtimePenaltyKickAttackPosition, runtimeFreeKickAttackPosition,
        runtimeFreeKickDefencePosition, penaltyList, penaltyGoal1, penaltyGoal2, penaltyGoal2Score, penaltyBattleCount,
        penaltyBattleScore, penaltyBattleScoreProperty)
};

/// How a computer side plays. Written when it is set up; the automatic difficulty changes it while the match runs.
struct TeamTacticsKept {
    AutoDifficultData _autoDiff;                       ///< see `autoDiff`
    int dynamicDefControlLast = 0;
    std::vector<AttackStyle> attackStyle;              ///< set by a tree
    FIELDS(TeamTacticsKept, _autoDiff, dynamicDefControlLast, attackStyle)
};

/// Changing footballers. Written by the substitution board's commands.
struct TeamSubstitutionKept {
    int subsRestCount = 0;                             ///< how many it still may change
    XProperty<XNumber> restSubstitutionTime;           ///< seconds that it still may spend on the board
    XProperty<XNumber> subsCountdown;                  ///< seconds spent this time
    XProperty<SubstitutionState> substitutionState;
    XProperty<SubsAutoMode> subsAutoMode;
    std::vector<SubstitutionPlayerInfo> mainPlayers, subPlayers;   ///< the slots of line-up and bench
    std::vector<SubsJob> subsRecord;                   ///< all changes so far; between two exchanges a `Switch` from 0 to 0
    std::vector<changePlayerInBattle> subsLogs;        ///< the same for the server
    FIELDS(TeamSubstitutionKept,
        subsRestCount, restSubstitutionTime, subsCountdown, substitutionState, subsAutoMode, mainPlayers, subPlayers,
        subsRecord, subsLogs)
};

struct MatchTeam
    : Grouped<
          TeamIdentityKept, TeamAttack, TeamAttackKept, TeamControl, TeamControlKept, TeamGetBallKept, TeamDefence,
          TeamDefenceKept, TeamLinesKept, TeamPassing, TeamPassingKept, TeamSupport, TeamScoring, TeamSetPiece,
          TeamSetPieceKept, TeamTacticsKept, TeamSubstitutionKept> {
    MatchTeam() = default;
    MatchTeam(const MatchTeam&) = delete;

    GameMatch* match = nullptr;
    MatchTeam* oppTeam = nullptr;
    GoalDoor* OwnDoor = nullptr;                       ///< the goal that it defends

    // ---- from its formation and the pitch; they change with the formation or the side ----

    const GroundDataConfig::FormationData* formationLayout = nullptr;   ///< as it was drawn
    std::vector<XVector2> kickoffAttackPositionList, kickoffDefensePositionList, goalKickoffAttackPositionList,
        goalKickoffDefensePositionList, cornerKickoffAttackPositionList, cornerKickoffDefensePositionList,
        penaltyKickAttackPositionList, penaltyKickDefensePositionList;   ///< by point, as they were drawn
    /// Where its men stand in open play. These follow the ball with a delay, so that no touch makes the team jump;
    GroundDataConfig::RuntimeSnapShootBlender attackPositionData, defencePositionData;
    /// these at once: where the team is heading;
    GroundDataConfig::RuntimeSnapShootBlender noDelayedAttackPositionData, noDelayedDefencePositionData;
    /// and these are what a back line of three, four or five would do.
    GroundDataConfig::RuntimeSnapShootBlender defencePositionData3, defencePositionData4, defencePositionData5;
    GroundDataConfig::ThrowInSnapSet throwInAttackPositionData, throwInDefensePositionData;
    std::vector<GroundDataConfig::RegionData> regionList;   ///< parts of the pitch, as seen from its own half
    XVector2 penaltyPosition;                          ///< the spot before its own goal
    XVector2 openStartPosition, openEndPosition;       ///< how it walks on,
    std::vector<XVector2> openPositionList;            ///< and lines up

    // ---- what its update works out about both teams; `InitRuntimeData` makes them ----

    Owned<RuntimeDefenseMatrixData> defenseMatrixData;
    Owned<RuntimeDefenceCornerKickData> defenceCornerKickData;
    Owned<RuntimeDefenceFreeKickData> defenceFreeKickData;
    Owned<RuntimeDefenseDeployByOffsideData> defenseDeployByOffsideData;
    Owned<RuntimeThrowInSupportData> throwInSupportData;
    Owned<RuntimeThrowInObstructData> throwInObstructData;
    Owned<RuntimeDefenceControllerScoreRank> defenceControllerScoreRank;
    Owned<RuntimeSelectBestDefenceController> selectBestDefenceController;
    Owned<RuntimeDefensiveArea> runtimeDefensiveAreaData;
    Owned<RuntimeSupply> runtimeSupply;
    Owned<RuntimeCross> runtimeCross;
    Owned<RuntimeAutoDefenceBackLine> runtimeAutoDefenceBackLine;
    Owned<RuntimeAutoAttackBackLine> runtimeAutoAttackBackLine;
    Owned<RuntimeBoostLine> runtimeBoostLine;
    Owned<RuntimeDefenderBlocker> runtimeDefenderBlcoker;
    Owned<RuntimeNoControllerMatch> runtimeNoControllerMatch;

    // ---- its other parts ----

    const AutoDifficultData* usersDiff = nullptr;      ///< see `autoDiff`
    Owned<MatchStatiticsData> statiticsData;
    Owned<PassiveGameChecker> passiveGameChecker;
    std::vector<SubsUpDownInfo> subsUpInfos, subsDownInfos;   ///< changes still to be announced
    std::vector<int> defaultKickBallLocationIndexesSub;   ///< scratch of a substitution
    Event<int> EventOnGoal;                            ///< with the new score

    // ---- small questions ----

    TeamCamp oppositeCamp() const { return camp == TeamCamp::A ? TeamCamp::B : TeamCamp::A; }
    bool isLeft() const { return position == TeamPosition::Left; }
    std::string ToString() const { return name; }
    bool IsAttackStateChange() const { return isAttacking != isAttackStateLast; }
    bool IsAttackStatePreChange() const { return isAttackingPre != isAttackStatePreLast; }
    bool haveGetBallPlayerChange() const { return haveGetBallPlayer != haveGetBallPlayerLast; }
    ::SwitchMode SwitchMode() const;
    bool IsDefenceHelp() const;
    /// How well it plays. A user's side plays by values that all such sides share.
    const AutoDifficultData& autoDiff() const { return controllerType == ControllerType::AI ? _autoDiff : *usersDiff; }
    XNumber GetAutoDiffLevel(LevelType type) const;    ///< what a level means
    int GetAutoDiffId(LevelType type) const;           ///< which one it is

    // ---- changes ----

    /// Its men, its formation and its part of the pitch. DRAWS, as its men do. Throws std::runtime_error for a formation
    /// that nobody has drawn.
    void createTeam(TeamInfo& setUp);
    void SetAiLevel(int id);                           ///< how well the computer plays it; unknown levels change nothing
    void setFormationData();                           ///< the layouts of `formationID`, if there are any
    /// Once both teams and their men are there.
    void InitRuntimeData();
    void LogicUpdate(XNumber deltaTime);               ///< once a frame, side A first
    void ResetRuntimeData();                           ///< some of it survives
    void DisposePlayerRuntimeData(const Player& player);   ///< he has left the pitch
    void RedCardShutPlayer(const RedCardPlayer& redCard);   ///< if he is one of its men, he leaves
    /// It and its footballers forget what has been going on, before play restarts.
    void Reset();
    void KickReset();                                  ///< the ball was played: all look anew where to get it
    void changeSide();                                 ///< half-time
    void resetCamera() {
        cameraForward = XVector3::forward;
        cameraRight = XVector3::right;
    }
    void InitControllMode() {
        pControllMode.setProperty(isAttacking ? ControllMode::Attack : ControllMode::Defend);
    }
    void ResetAllPlayerAIChance();                     ///< their trees draw their chances anew
    /// The team has won or lost the ball. Its men follow one by one, unless `syncAllPlayer`.
    void SetAttackState(bool attack, bool syncAllPlayer = false);
    // Once a frame each, in this order.
    void UpdateBallIsKeepFastAttacking();
    void UpdateAttackHeat();
    void UpdateAttention();                            ///< how much each of its men notices the play around the ball
    void UpdateShowState();                            ///< see `GameMatch::isShowState`
    void UpdateKeepInput();                            ///< how long a newly steered man runs on as the old one did
    void updatePrepareGoalMan();                       ///< who scores, if the last kick goes in
    void updateCountdown(XNumber deltaTime);
    void saveRebattleData(RebattleTeamInfo& into) const;
    void initRebattleData(const RebattleTeamInfo& from);
    void FireScoreEvent() { EventOnGoal(score); }
    // ---- changing footballers: team_substitutions.cpp ----

    void initSubstitution();
    void reqEnterSubs();                               ///< its user asks for a break, or doesn't want it any more
    void reqSubstitution(SubstitutionState state);     ///< his command has come
    void susbLogicUpdate(XNumber deltaTime);           ///< once a frame of the break
    int getSubsRestTime() const;                       ///< whole seconds that are left on the board
    void checkAutoSubs();                              ///< the computer changes tired men. DRAWS
    void subsPlayer(const std::vector<SubsJob>& jobs, bool needTips);
    void switchFormation(int formationId);

    void Goal(HalfType halfType, int counts);          ///< it has scored. In a shoot-out the score stays
    void GiveUp();

    // ---- its footballers. The first in `playerList` comes before others that suit as well; null: nobody ----

    Player* GetPlayer(int playerId) const;
    Player* GetPlayer(FormationPoint running) const;   ///< whose place in the running play this is
    Player* GetPlayer(XGoalHeadTypeEnum goal) const;
    Player* GetPlayer(XVector3 position, XNumber distance) const;   ///< somebody nearer than that
    Player* GetFormationPlayer(FormationState state, FormationPoint point) const;
    Player* GetFormationPlayer(FormationState state, FormationLine line, FormationSide side) const;
    Player* GetFormationPlayer(const FormationConfig& cell) const {
        return GetFormationPlayer(cell.state, cell.line, cell.side);
    }
    Player* GetFormationPlayerCurrent(FormationPoint point) const {
        return GetFormationPlayer(FormationState::FormationCurrent, point);
    }
    Player* GetGoalkeeper() const;                     ///< without one, whoever is nearest to the goal
    Player* GetNearest(XVector3 position, const Player* ignorePlayer = nullptr,
                       FormationPoint ignorePosition = FormationPoint::None) const;
    Player* GetNearest(XVector3 position, FormationPoint ignorePosition) const {
        return GetNearest(position, nullptr, ignorePosition);
    }
    Player* GetNearestAfter200ms(XVector3 position) const;
    Player* GetNearest(XVector3 position, XNumber& minDistance) const;
    Player* GetFarest(XVector3 position, const Player* ignorePlayer) const;

    // ---- who is steered ----

    Player* GetControllPlayer() const { return controllPlayer; }
    /// Who will be steered next. Somebody else ends a wish of the user to switch.
    Player* readyController() const { return _readyController.getProperty(); }
    void setReadyController(Player* player);
    /// Hands the user's or the tree's input to another man of the team. The only way to change him.
    void SetControllPlayer(Player* player);
    void SetControllPlayer(int playerId);
    /// Its trees see that he is about to touch the ball.
    bool checkAdvanceDefenceFrame(const Player* toucher) const;
    /// The nearest to the ball, but neither the goalkeeper nor a man in the wall.
    void updateController_minDis2Ball();
    void RequestManualSwitch(bool need) { isNeedManualSwitch = need; }
    void SetManualSwitchStickDirection(XVector2 direction) { switchStickInputDirection = direction; }

    // ---- where its men belong. What counts is the match state that tactics follow: `baseMatchState` ----

    using FormationType = GroundDataConfig::FormationData::FormationType;

    XVector2 GetAttackPosition(FormationPoint location) const { return placeOf(location, FormationType::Attack); }
    XVector2 GetDefencePosition(FormationPoint location) const { return placeOf(location, FormationType::Defense); }
    XVector2 GetAttackPosition(const Player& player) const;
    XVector2 GetDefencePosition(const Player& player) const;
    XVector2 GetBasePosition(FormationPoint location, bool useAttack) const {
        return placeOf(location, useAttack ? FormationType::Attack : FormationType::Defense);
    }
    XVector2 GetBasePosition(const Player& player) const;   ///< as he himself attacks or defends
    XVector2 GetRunningOriginalBasePosition(const Player& player) const;
    // Where the formation is heading, without the delay.
    XVector2 GetNoDelayedAttackBasePosition(FormationPoint location) const;
    XVector2 GetNoDelayedDefenceBasePosition(FormationPoint location) const;
    XVector2 GetNoDelayedBasePosition(FormationPoint location) const {
        return isAttacking ? GetNoDelayedAttackBasePosition(location) : GetNoDelayedDefenceBasePosition(location);
    }
    XVector2 GetNoDelayedBasePosition(const Player& player) const;

    XVector2 GetKickoffPosition(int index, FormationType type) const;
    XVector2 GetGoalKickFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetCornerKickFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetThrowInFormationPosition(FormationPoint location, FormationType type) const;
    XVector2 GetPenaltyKickPosition(int index, FormationType type) const;
    /// Both sets for a throw-in there. Gives the point of the man who is nearest to it.
    FormationPoint UpdateThrowInRuntimePositions(XVector2 ballOutPosition);
    void UpdateThrowInData();                          ///< who offers himself, and who marks whom. DRAWS
    void InitRuntimePeneltyKickAttackPositionList(const Player& kickPlayer);
    /// Where its men wait for the corner that the man at this point takes. DRAWS
    void InitCornerKickAttackFormationPosition(FormationPoint kickerFp);
    /// Whom the taker at the centre spot plays the ball to: towards his stick, if he points anywhere.
    Player* GetMiddleFieldKickOffPlayer(const Player& taker) const;
    /// The takers of a shoot-out: the `count` - 1 best, then the goalkeeper.
    void UpdatePenaltyPlayers(int count);
    FormationPoint GetMirrorFormationPoint(FormationPoint location) const;
    int GetSwapRecommendIndex(int index) const;        ///< who plays there on the ball's side of the pitch, in throw-ins
    int GetDefaultKickPlayerPoint(FoulGoalType type) const { return defaultKickBallLocationIndexes[int(type)]; }
    void SetDefaultKickPlayerPoint(FoulGoalType type, int index) { defaultKickBallLocationIndexes[int(type)] = index; }
    /// Somebody comes short for the corner. The first call decides.
    void CallForCornerKickSupplyNear();
    void ClearFormationCurrent();                      ///< all go back to their places in the running play
    void CheckFormation();                             ///< to those in the line-up. Covers fill gaps after red cards
    // Once a frame of open play.
    void UpdateFormationCommonChange();                ///< men who have got far from their places change them
    void UpdateFormationAttackChange();                ///< others step in for the man on the ball, while he has it

    // ---- its lines, along the pitch ----

    XNumber GetFrontLine() const { return GetFrontLine(isAttacking); }
    XNumber GetMiddleLine() const { return GetMiddleLine(isAttacking); }
    XNumber GetMiddleBackLine() const { return GetMiddleBackLine(isAttacking); }
    XNumber GetBackLine() const { return GetBackLine(isAttacking); }
    XNumber GetFrontLine(bool useAttack) const { return snap(useAttack).front; }
    XNumber GetMiddleLine(bool useAttack) const { return snap(useAttack).middle; }
    XNumber GetMiddleBackLine(bool useAttack) const { return snap(useAttack).middleBack; }
    XNumber GetBackLine(bool useAttack) const {
        return useAttack ? attackPositionData.snapRuntime.back : runtimeNeedGoDefenseBackLine;
    }
    XNumber GetAttackBackLine() const { return attackPositionData.snapRuntime.back; }
    XNumber GetDefenseBackLine() const { return defencePositionData.snapRuntime.back; }
    XNumber GetDefenseNeedGoBackLine() const { return runtimeNeedGoDefenseBackLine; }
    XNumber GetDefenseCurrentBackLine() const { return runtimeDefenseBackLine; }
    const GroundDataConfig::FormationSnapShoot& GetDefenceSnapShoot() const { return defencePositionData.snapRuntime; }
    XNumber GetLineByType(AILineType type);            ///< WRITES as `GetOffsideCursor` does

    XNumber GetBottomLine() const;                     ///< its own goal line
    XNumber getLeftSideLine() const;                   ///< the touch line to its left (z), as it attacks
    XNumber getRightSideLine() const { return -getLeftSideLine(); }
    XVector2 GetForwardDir() const { return isLeft() ? XVector2::right : XVector2::left; }
    /// From a place towards the other goal: along the pitch while that is far, straight at it when it is near.
    XVector2 GetAttackDir(XVector2 basePos) const;
    /// From the ball. WRITES the answer down for the rest of the frame.
    XVector2 GetAttackDir();
    /// Beyond this line its men are offside. WRITES the answer down for the rest of the frame.
    XNumber GetOffsideCursor();
    XNumber GetOffsideCursor2() const;                 ///< the same, worked out anew
    XNumber GetOffsideCursor_After200ms() const;       ///< the line that ITS OWN last two men will form
    XNumber GetOffside_speed() const;                  ///< how fast that line drops back now

    // ---- the areas that its men guard while it defends; see `GuardedPlace` ----

    DefenceAreaResult GetPlayerDefenceActiveArea(const Player& player) const;
    DefenceAreaResult GetPlayerDefenceTriggeringArea(const Player& player) const;
    DefenceAreaResult GetPlayerDefenceDispenseArea(const Player& player) const;
    /// The side on which he defends: that of his place in the back line, or of his point in the formation.
    FormationSide GetDefenceCalRealSide(const Player& player) const;

    // ---- parts of the pitch ----

    const GroundDataConfig::RegionData* GetRegion(int nameHash) const;   ///< null when there is none
    const GroundDataConfig::RegionData* GetRegion(std::string_view regionName) const;
    bool IsInRegion(int nameHash, XVector2 place) const;   ///< never, when there is none
    bool IsInPenltyArea(XVector2 place) const;         ///< in either penalty area

    // ---- receivers ----

    void SetPrepareStopBallPlayer(Player* player, XVector2 place) {
        prepareStopBallData.push_back({player, {place.x, 0, place.y}});
    }
    Player* GetPrepareStopBallPlayer(int id) const {
        return prepareStopBallData.empty() ? nullptr : prepareStopBallData[id].player;
    }
    XVector3 GetPrepareStopBallPosition(int id) const {
        return prepareStopBallData.empty() ? XVector3() : prepareStopBallData[id].position;
    }
    const std::vector<PrepareStopBall>& GetPrePareStopballList() const { return prepareStopBallData; }
    void ClearPrepareStopBallPlayer() { prepareStopBallData.clear(); }
    /// A pass has been played.
    void SetRecivePassPlayer(Player* passer, Player* passTo, XGoalTypeEnum passGoal);
    /// How well somebody is placed to receive the ball: best 15 m from it, with nobody nearer on either side.
    XNumber GetPlayerSecruityControllBallValue(const Player& player) const;
    XNumber GetSecurityControlBallValue() const;       ///< of all men but the steered one together

  private:
    template <class Test> Player* first(Test test) const;
    template <class Measure> Player* least(Measure measure) const;
    void recordGoal(const Player& scorer, bool isShootOut);
    void subsMainPlayerModified(const SubsJob& job, const SubstitutionPlayerInfo& man);
    void switchKickIndex(int to, int from);
    void reportChange(const SubstitutionPlayerInfo& man, SubsJobType type, std::vector<SubsUpDownInfo>* tips,
                      size_t line);
    std::optional<int> chooseSubstitute(int slot, const std::vector<bool>& isChosen, bool prefersFit) const;
    const GroundDataConfig::FormationSnapShoot& snap(bool useAttack) const {
        return useAttack ? attackPositionData.snapRuntime : defencePositionData.snapRuntime;
    }
    XVector2 placeOf(FormationPoint location, FormationType type) const;
    void setFollowDelays();
    EGoalType typeOfGoal() const;
    int attentionGain(XVector2 place);
    void createPlayers();
    void placePenaltySpot();
    void updateFormations();
    void followAttackState();
};
