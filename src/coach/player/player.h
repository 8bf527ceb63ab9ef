#pragma once
// A footballer or official of a coach match: a point that runs over the pitch. He has no animations; what he looks like
// is only known in recorded clips.
//
// What he does follows from one wish: `ExpectHeadGoalType`. His side's tree sets it, and what the goal needs beside it;
// in the same frame the goals carry it out.
#include <optional>
#include <span>

#include "coach/fields.h"
#include "coach/player/clip_pose.h"
#include "core/owned.h"
#include "football/coach.h"
#include "football/footballer_card.h"
#include "football/formation.h"
#include "football/moves.h"
#include "football/player_state.h"
#include "football/sides.h"

class GoalDoor;
struct CFootball;
struct CGameMatch;
struct CoachGoalNode;
struct DefenceAreaResult;

/// Where he is, and where he runs. Written by goals; places by shoves and restarts, too.
struct CPlayerMoves {
    XVector3 position, lastPosition;                   ///< now, and at the start of the frame. On the grass
    XVector3 forward = -XVector3::forward;             ///< to where he looks. Written when a set piece is laid out
    XVector2 lastOffset;                               ///< his way in the last frame; of a shove no more than a sprint
    XNumber moveSpeed, lastMoveSpeed, targetMoveSpeed; ///< metres per second
    XVector2 targetMovePoint, lastTargetMovePoint;
    XVector2 targetForward;                            ///< from where he was when the target was set
    bool IsHoldingBallNow = false, IsArrive = false;
    FIELDS(CPlayerMoves,
        position, lastPosition, forward, lastOffset, moveSpeed, lastMoveSpeed, targetMoveSpeed, targetMovePoint,
        lastTargetMovePoint, targetForward, IsHoldingBallNow, IsArrive)
};

/// What he is to do. Written by trees, states, and his own goals.
struct CPlayerWish {
    CXGoalHeadTypeEnum ExpectHeadGoalType = CXGoalHeadTypeEnum::Top_None;
    bool IsKickBallSuccessfully = false;               ///< how the script wants it to end
    CPlayer* AITarget = nullptr;                       ///< whom he marks
    CPlayer* passTarget = nullptr;
    XVector2 passPosition, dribbleDirection, shootDirection;
    bool dribbleSpeedUp = false;
    XNumber shootForce;                                ///< 0 to 100
    std::optional<int> supplyName;                     ///< the support point that he has chosen: see `CRuntimeSupply`
    FIELDS(CPlayerWish,
        ExpectHeadGoalType, IsKickBallSuccessfully, AITarget, passTarget, passPosition, dribbleDirection,
        shootDirection, dribbleSpeedUp, shootForce, supplyName)
};

/// What he does. Written when he decides.
struct CPlayerGoals {
    CXGoalHeadTypeEnum CurrentHeadGoalType{}, LastHeadGoalType{};
    XNumber TimeEnterHeadGoal;                         ///< match time
    XNumber KeepStandTime_Start;                       ///< since when he stands after a tackle
    FIELDS(CPlayerGoals, CurrentHeadGoalType, LastHeadGoalType, TimeEnterHeadGoal, KeepStandTime_Start)
};

/// What goals and conditions remember about him, so that a decision holds. Forgotten at every restart.
struct CPlayerMemory {
    StableState stableState = StableState::StableIdle;
    XNumber defenceActive;                             ///< -100 to 120: positive while he runs upfield
    bool deleteCrossArea = false, shouldRunHorizontal = false, offsideCross = false;   ///< his run for a cross
    bool IGetBall = false;                             ///< his tackle has won the ball
    bool isAvoidDefenceControllerCorrect = false;      ///< he keeps out of the way of his side's first defender
    bool manualDefence_meetDefender = false, isLastFPPredictDir = false, isExistAttackerInMyDefenceArea = false;
    bool isFpInAreaLast = false;                       ///< the attack was where he may help
    int keepDefenceNoneController = 0;                 ///< 1: the matrix leaves him with his man
    int canDefenceNoBallPlayer = 0;                    ///< a bit for each opponent whom he covered when last asked
    int defenceHelpLastPointType = 0;
    FIELDS(CPlayerMemory,
        stableState, defenceActive, deleteCrossArea, shouldRunHorizontal, offsideCross, IGetBall,
        isAvoidDefenceControllerCorrect, manualDefence_meetDefender, isLastFPPredictDir, isExistAttackerInMyDefenceArea,
        isFpInAreaLast, keepDefenceNoneController, canDefenceNoBallPlayer, defenceHelpLastPointType)
};

/// What survives restarts.
struct CPlayerKept {
    bool isAttacking = false, isAttackingLast = false; // these two and the next one are cleared by `Reset`
    bool isConditionInNeedStopArea = false;
    Formation formationCurrent;
    int yellowCard = 0;
    XNumber cross_p1, cross_p2;
    // stamina: 0 to 100
    XNumber upperPhysical, curPhysical;                ///< what he could have, and what he has
    bool canSpeedUp = false;
    XNumber ManualSwitchReadyControllerTime;           ///< until then his side does not switch to him again,
    int ManualSwitchReadyControllerActiveLevel = 0;    ///< longer each time
    FIELDS(CPlayerKept,
        isAttacking, isAttackingLast, isConditionInNeedStopArea, formationCurrent, yellowCard, cross_p1, cross_p2,
        upperPhysical, curPhysical, canSpeedUp,
        ManualSwitchReadyControllerTime, ManualSwitchReadyControllerActiveLevel)
};

/// Answers that hold for a frame, or help the next one. `time...` says for which match time.
struct CPlayerAnswers {
    bool isFpCloseBackLine = false, isHas = false, isCanBe = false, canDefend_fp = false, meetDefence = false;
    XNumber cacheTime_isFpCloseBackLine, time_Has, time_CanBe, cacheTime_defenceCanDefend, cacheTime_defencePointClassic;
    XVector2 defencePointClassic, defenceDirClassic;
    XNumber disOld_defencePointClassic;
    int attackerLast_defencePointClassic = 0;          ///< an `ID`
    FIELDS(CPlayerAnswers,
        isFpCloseBackLine, isHas, isCanBe, canDefend_fp, meetDefence, cacheTime_isFpCloseBackLine, time_Has, time_CanBe,
        cacheTime_defenceCanDefend, cacheTime_defencePointClassic, defencePointClassic, defenceDirClassic,
        disOld_defencePointClassic, attackerLast_defencePointClassic)
};

struct CPlayer : Grouped<CPlayerMoves, CPlayerWish, CPlayerGoals, CPlayerMemory, CPlayerKept, CPlayerAnswers> {
    CPlayer(CMatchTeam& team, MatchPlayerInfo& info);
    /// An official. DRAWS one of the models that are left, and takes it out.
    CPlayer(CGameMatch& match, PlayerType type, std::vector<int>& models);
    CPlayer(const CPlayer&) = delete;

    // ---- who he is ----

    CGameMatch& match;
    int ID = 0;                                        ///< as in `Player`; of officials their type
    int index = 0, posIdx = 0;                         ///< in the match's list and in that of his side
    PlayerType type = PlayerType::Player;
    CMatchTeam* team = nullptr;                        ///< null for officials, as the next one
    CMatchTeam* oppTeam = nullptr;
    TeamCamp camp{}, oppositeCamp{};
    MatchPlayerInfo* info = nullptr;
    Owned<MatchPlayerInfo> ownInfo;                    ///< of an official
    XNumber scale = 1;                                 ///< of his model
    FormationPosition location4UI = FormationPosition::None;
    const PlayerPropertyConfigData& propertyA() const; ///< his card
    XNumber GetPropertyValueByType(PropertyType type) const;
    std::string ToString() const;

    // ---- a frame, in this order ----

    void RecordUpdate();
    void UpdateAI();                                   ///< his side's tree for those whom it does not steer
    void LogicUpdate();                                ///< his goal, his stamina, his mind
    const CoachGoalNode* CurrentActionGoal = nullptr;  ///< what he has just done, and did a frame ago
    const CoachGoalNode* LastActionGoal = nullptr;
    CXGoalTypeEnum CurrentActionGoalType() const;
    bool isInShootTopGoal() const;

    void Reset();                                      ///< a restart
    void resetGoalData() { clearGroups<CPlayerMemory>(); }
    void updatePhysicalNext();                         ///< half-time does him good

    // ---- recorded clips ----

    CPlayerHDRenderData CurHDData, LastHDData;         ///< in this frame and the one before
    void ApplySnapShootData(const ClipMoment& previous, const ClipMoment& current);    ///< he is where the clip has him

    // ---- moving ----

    XVector2 position2D() const { return position.xz(); }
    void TransportTo(XVector2 place);                  ///< he has been there all the time
    void MoveTo(XVector2 place) { position = {place.x, 0, place.y}; }
    void SetTargetMovePoint(XVector2 point);
    void SetTargetMoveSpeed(XNumber speed) { targetMoveSpeed = speed; }
    void SetTargetMoveSpeed(coach::MoveSpeedType type);
    void SetMoveSpeed(XNumber speed) { moveSpeed = speed; }
    void SetMoveSpeed(coach::MoveSpeedType type);
    XVector2 targetVelocity() const { return targetForward * moveSpeed; }
    XVector2 PredictPoint() const;                     ///< in 0.2 s
    XNumber GetTime2Point(XVector2 point) const;       ///< the greatest number while he stands
    XNumber GetTime2Point(XVector2 point, coach::MoveSpeedType type) const;
    bool HasLostedPosition() const;                    ///< he still has a way to his place

    // ---- his place in the side ----

    GoalDoor& GetShootDoor() const;
    GoalDoor& GetDefenseDoor() const;
    XVector2 GetBasePosition() const;
    XVector2 GetAttackDir() const;
    XVector2 getAttackForwardDir() const;
    XVector2 getAttackSideDir() const { return {0, position.z > 0 ? -1 : 1}; }   ///< towards the middle
    XVector2 FailPoint() const;                        ///< where he runs whose defending the script lets fail
    bool IsFormation(FormationLine line, FormationSide side) const;
    bool IsFormation(const FormationConfig& config) const { return IsFormation(config.line, config.side); }
    bool IsFormation(FormationPoint point) const { return formationCurrent.formationPoint == point; }
    bool IsFormationMatch(std::span<const FormationConfig> configs) const;
    void FormationChange(CPlayer& other) { std::swap(formationCurrent, other.formationCurrent); }
    bool IsGk() const { return IsFormation(FormationPoint::Zero); }
    bool IsCenterBack() const;
    bool IamDF() const;                                ///< a defender, by his formation
    bool IsCanStopBall() const;                        ///< he is steered, or nearest to the ball
    CPlayer* GetNearestTeammate() const;
    DefenceAreaResult GetDefenceActiveArea() const;
    DefenceAreaResult GetDefenceTriggeringArea() const;
    DefenceAreaResult GetDefenceDispenseArea() const;

    // ---- how he stands to the attack. They WRITE their answers, which hold for the frame. Without a point they mean the
    // one where the ball will be played next ----

    bool IsFpCloseBackLine(std::optional<XVector2> point = {});
    bool CheckHas(std::optional<XVector2> point = {});
    bool CheckCanBe(std::optional<XVector2> point = {});
    XVector2 GetDefencePointClassic();                 ///< where he would meet the attacker
    XVector2 GetFuturePoint() const;                   ///< where he can be when the ball arrives
    bool CanDefend_Fp(XVector2 fp);
    bool CanDefend_Point(XVector2 point, bool isIn);
    bool CanMeetAttack(XVector2 fp, bool isFp);        ///< he can still get in front of it. WRITES if `isFp`

  private:
    void updateGoal();
    void updatePhysical();
    void updateDefenceActive();
};
