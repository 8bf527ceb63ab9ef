#pragma once
// A person on the pitch: a footballer, the referee or a linesman.
//
// All rules reach him through this class. What he measured and where he runs is `motionEntity`, what he was asked to
// do is `executionCom`, what he can do is `property`. His body, the avatar `rootAniCtrl`, follows his place and facing,
// and `animation` says how far it is. So rules can be tried on a footballer without a body.
//
// Four ideas of attacking are distinct: `isAttacking()` is his own, and follows his team's `isAttackingPre` after a
// delay; the team's `isAttackOperateMode` says how the user's buttons work, its `haveGetBallPlayer` that one of it can
// get the ball.
#include <array>
#include <functional>

#include "core/event.h"
#include "core/owned.h"
#include "football/officials.h"
#include "football/properties.h"
#include "football/substitution.h"
#include "match/player/execution.h"
#include "match/player/input.h"
#include "match/player/motion.h"

struct ActionFitRes;
struct AIParam;
struct Area3DChecker_Dribble;
struct Area3DChecker_SlideTackle;
struct Area3DChecker_Stop;
struct Area3DChecker_StopProtected;
struct CommonRunToPoint;
struct Football;
struct GameMatch;
struct JudgeGKCatchingBallMovePoint;
struct JudgePositionToPassTo;
struct MatchPlayerInfo;
struct PlayerProperty;
struct PlayerSnapData;
struct PlayerPropertyConfigData;
struct PlayerStateMachine;
struct PracticeData_Dribble;
struct PracticeData_RunSpeed;
struct PracticeData_Shoot;
struct PracticeData_ShoveEvent;
struct QAVAvatar;
struct XGoalManager;

/// Who he is. Written when he is created; a substitution gives the same object another man's card.
struct PlayerIdentityKept {
    /// 1000 and his place for side A, 2000 and his place for side B; place 0 is the goalkeeper's. The match numbers its
    /// officials.
    int ID = 0;
    int Index = 0;                                     ///< in the match's list of footballers
    int subsIdx = 0;                                   ///< in his team's list of men on the pitch
    PlayerType type = PlayerType::Player;
    MatchTeam* team = nullptr;                         // officials have no sides
    MatchTeam* oppTeam = nullptr;
    TeamCamp camp{}, oppositeCamp{};
    std::string name;
    MatchPlayerInfo* info = nullptr;
    PlayerPropertyConfigData* propertyA = nullptr;     ///< his card, `info->config`
    FormationPosition location4UI = FormationPosition::None;   ///< the position that windows show
    FeetStatus usedFoot = FeetStatus::Right;           ///< with which he plays the ball
    int yellowCard = 0;                                ///< a red one counts two
    bool resting = false;                              ///< he sits out a practice
    bool enableMoveType = false;                       ///< a tree chooses his kind of run; not for officials
    int aiLogicId = 0;                                 ///< what he does in a practice
    FIELDS(PlayerIdentityKept,                         // not the name: devices show it in their own languages
        ID, Index, subsIdx, type, camp, oppositeCamp, info, location4UI, usedFoot, yellowCard, resting, enableMoveType,
        aiLogicId)
};

/// Where he is and which way he looks. Written by `Player::setPosition`, `setForward` and `setYaw` alone, since these
/// fields go together.
struct PlayerPlaceKept {
    XVector3 Position3D;
    XVector2 Position2D;
    XVector3 Forward3D = XVector3::forward, Right3D = XVector3::right;
    XVector2 Forward2D = XVector2::up;
    XNumber Yaw;                                       ///< degrees, clockwise from +z
    XNumber Scale = 1;                                 ///< of his body, and so of his steps
    FIELDS(PlayerPlaceKept, Position3D, Position2D, Forward3D, Right3D, Forward2D, Yaw, Scale)
};

/// How his animation goes. Written by the motion driver whenever it has started one or led it on.
struct PlayerAnimationKept {
    struct Now {
        int hash = 0;                                  ///< of the animation's name
        bool loops = false;
        XNumber time, length;                          ///< seconds
        std::optional<ActionInterruptType> interrupt;  ///< where the animation's own table says who may break it off
        FIELDS(Now, hash, loops, time, length, interrupt)

        /// 0 at its start, 1 at its end.
        XNumber share() const { return time == 0 || length == 0 ? 0 : time / length; }
    } animation;
    /// Set by goals and motion states, see `Player::AnimationParameter`. The avatar takes them over whenever it starts
    /// an animation, leads one on or is asked about it.
    std::array<XNumber, 31> parameters;
    FIELDS(PlayerAnimationKept, animation, parameters)
};

/// Where his joints are: to the right of him, up, ahead. Written by the avatar whenever it has moved; until then he
/// stands.
struct PlayerPoseKept {
    struct Joints {
        XVector3 hip{0, 0.95_x, 0}, chest{0, 1.3_x, 0}, foot_left{-0.1_x, 0.05_x, 0}, foot_right{0.1_x, 0.05_x, 0};
        FIELDS(Joints, hip, chest, foot_left, foot_right)
    } pose;
    FIELDS(PlayerPoseKept, pose)
};

/// His places in the formation. Written by his team.
struct PlayerFormationKept {
    Formation formationCurrent;                        ///< now; a reset takes it from the next
    Formation formationOrigionRuning;                  ///< since men have changed places
    Formation formationOrigion;                        ///< in the line-up
    XNumber lastResetPositionTime;                     ///< match time at which he last left the spot to a team-mate
    FIELDS(PlayerFormationKept, formationCurrent, formationOrigionRuning, formationOrigion, lastResetPositionTime)
};

/// His part in the play around him. Written by his team, by the match and by the search for who gets the ball.
struct PlayerPlay {
    bool _isAttaking = false;                          ///< see `Player::isAttacking`
    bool isAttackingLast = false;                      ///< a frame ago
    XNumber attackStateChangeDelay;                    ///< seconds after which he follows his team's change
    ::WhetherGetBall WhetherGetBall = ::WhetherGetBall::NotGetBall;
    bool getBallActive = true;                         ///< he may take the ball
    XNumber unStableTime;                              ///< match time until which a lost ball unsettles him
    bool canReact = false;                             ///< even so he may react
    bool enableAI = true;
    bool isFreeLocation = false;                       ///< he may leave his place in the formation, for one frame
    int waitPlayerId = 0;                              ///< team-mate for whom he waits; 0 for none
    XNumber waitPlayerTime;                            ///< match time since when
    XNumber time_lastGesture;                          ///< match time of his last trick
    XNumber roll_percentage;                           ///< the goalkeeper's chance against his last shot, 0 to 1
    // The user defends with him: how far he was from the attacker's way a frame ago, and how far ahead he cuts it.
    std::optional<XNumber> dis_m_fp;
    XNumber s4 = 4;
    int lastNeighbor4FixPositoinWithRelativeDistance = 0;   ///< bits for those by whom he aligned himself in the line
    int canDefenceNoBallPlayer = 0;                    ///< a bit for each attacker whom he could mark when last asked
    bool needKeepDisValue = false;                     ///< he keeps off his man instead of closing him down
    bool amIOffsider = false;                          ///< as a tree sees it
    bool newbieGetBallVirtuosity = false;              ///< the tutorial: he has shown his trick
    FIELDS(PlayerPlay,
        _isAttaking, isAttackingLast, attackStateChangeDelay, WhetherGetBall, getBallActive, unStableTime, canReact,
        enableAI, isFreeLocation, waitPlayerId, waitPlayerTime, time_lastGesture, roll_percentage, dis_m_fp, s4,
        lastNeighbor4FixPositoinWithRelativeDistance, canDefenceNoBallPlayer, needKeepDisValue, amIOffsider,
        newbieGetBallVirtuosity)
};

/// Where he will be if he runs on. Written when he has decided; `afterBallDir` before that.
struct PlayerForecast {
    XVector3 positionAfter166ms, positionAfter200ms, positionAfter333ms, positionAfter400ms;
    XVector2 afterBallDir;                             ///< from the ball to him, as it was when he began to go after it
    FIELDS(PlayerForecast, positionAfter166ms, positionAfter200ms, positionAfter333ms, positionAfter400ms, afterBallDir)
};

/// How fast he is. Written by the kinematics step and by his motion state, the wish by his goals.
struct PlayerSpeedKept {
    XNumber SpeedValue;
    XNumber _targetMoveSpeed;                          ///< see `Player::setTargetMoveSpeed`
    FIELDS(PlayerSpeedKept, SpeedValue, _targetMoveSpeed)
};

/// Written by the stamina step, once a frame; the buff by the match state of open play.
struct PlayerStaminaKept {
    XNumber upperPhysical, curPhysical;                ///< 0 to 100; the second never exceeds the first
    int upperPhysicalBuffId = 0;                       ///< the buff of a tired man; 0 for none
    bool canSpeedUp = false;                           ///< he may sprint
    FIELDS(PlayerStaminaKept, upperPhysical, curPhysical, upperPhysicalBuffId, canSpeedUp)
};

/// Where he meets the ball and whether he can stop it: answers with the match time for which they hold. The queries
/// that give them write here, and some take the old answer into account.
struct PlayerGetBallKept {
    XNumber StopBallTime = -1;                         ///< -1: work it out again
    XVector2 StopBallPoint, StopBallPointLast;
    XNumber useNew = 100;                              ///< a new point replaces the old one from 100 on
    XNumber ballTargetTime = -1;
    XVector2 ballTargetPoint;
    XNumber isCanStopBallTime = -1;
    bool isCanStopBall = false, isCanStopBallA = false, isCanStopBallB = false;
    XNumber cacheTime_judgeRun2Point_RollBall = -1;
    std::optional<XVector3> point_judgeRun2Point_RollBall;
    int ballKickCount = -1;                            ///< the ball's touches for which that point holds
    int keepPointType = -1, keepPointTypeLast = -1;    ///< the way of meeting it that he chose, and right after a kick
    XNumber lastCalKeepBallTime;
    bool lastNeedKeepBall = false;
    Player* lastKeepBallOpp = nullptr;                 ///< against whom he keeps it
    XNumber passThrougScore;                           ///< how well a through ball would suit him
    FIELDS(PlayerGetBallKept,
        StopBallTime, StopBallPoint, StopBallPointLast, useNew, ballTargetTime, ballTargetPoint, isCanStopBallTime,
        isCanStopBall, isCanStopBallA, isCanStopBallB, cacheTime_judgeRun2Point_RollBall, point_judgeRun2Point_RollBall,
        ballKickCount, keepPointType, keepPointTypeLast, lastCalKeepBallTime, lastNeedKeepBall, lastKeepBallOpp,
        passThrougScore)
};

/// His valid-defence level: how well he stands between an attacker and the goal.
struct ValidDefencer {
    XNumber lastTime;                                  ///< match time for which it holds
    XNumber stableTime;                                ///< match time until which a change is held back
    int level = 0, minLevel = 0;
    bool suitfollow = false, suitControl = false;
    FIELDS(ValidDefencer, lastTime, stableTime, level, minLevel, suitfollow, suitControl)
    void Reset() {
        *this = {};
        level = 4;
    }
};

/// The same for defending, stealing and saving.
struct PlayerDefenceKept {
    ValidDefencer validDefencer;
    XNumber cacheTime_defencePointClassic;
    XVector2 defencePointClassic, defenceDirClassic;   ///< where and how he stands when the user defends with him
    int attackerLast_defencePointClassic = 0;          ///< against whom
    XNumber disOld_defencePointClassic;                ///< metres from the attack to that point
    XNumber cacheTime_isFpCloseBackLine, time_CanBe, time_Has, cacheTime_defenceCanDefend, timecouldSteal;
    bool isFpCloseBackLine = false;                    ///< the attacker is near the back line
    bool isCanBe = false;                              ///< he can get into the area from which he defends well
    bool isHas = false;                                ///< he is in it
    bool canDefend_fp = false;                         ///< he can defend from where he stands
    bool lastCheckCouldStealResult = false;            ///< as it was drawn
    XNumber CheckEmergencyTime;
    bool CheckEmergencyResult = false;                 ///< an opponent is at him: he has to play at once
    bool catchsuccessValue = false, catchoffValue = false;   ///< drawn for a shot: he holds it, he gets to it at all
    bool meetDefence = false;                          ///< he can meet the attacker, with some hysteresis
    bool defenseMiddleFrontIsArriveLine = false;       ///< he has reached his line in front of the defence
    bool defenderHelperReserve = false, IsStandDefence = false;   ///< a tree: he helps next; he stays put
    FIELDS(PlayerDefenceKept,
        validDefencer, cacheTime_defencePointClassic, defencePointClassic, defenceDirClassic,
        attackerLast_defencePointClassic, disOld_defencePointClassic, cacheTime_isFpCloseBackLine, time_CanBe, time_Has,
        cacheTime_defenceCanDefend, timecouldSteal, isFpCloseBackLine, isCanBe, isHas, canDefend_fp,
        lastCheckCouldStealResult, CheckEmergencyTime, CheckEmergencyResult, catchsuccessValue, catchoffValue,
        meetDefence, defenseMiddleFrontIsArriveLine, defenderHelperReserve, IsStandDefence)
};

/// Corrections of the running motion. A motion state or goal switches them on for one motion; they add up.
ENUM(MotionReviseType,
    None = 0, DirForce = 1, DirApprox = 2, DirLock = 4, NoPatchMotion = 8, SpeedScaleAfterKick = 16, SpeedScale = 32,
    FakeTrans = 64, DelayRotate = 128, CircleAroundAdjust = 512, ForwardApprox = 1024, OffsetExtra = 2048,
    AssignPatchTime = 4096)
constexpr MotionReviseType operator|(MotionReviseType a, MotionReviseType b) {
    return MotionReviseType(int(a) | int(b));
}

/// How the next motion begins. Set by whoever starts one, used up by the motion driver.
struct PlayerRevise {
    MotionReviseType motionReviseType = MotionReviseType::NoPatchMotion;
    bool flagNoFade = true;                            ///< it starts without a bridge from the old movement
    XNumber delayEndTime;                              ///< seconds for which the old motion goes on beside it
    FIELDS(PlayerRevise, motionReviseType, flagNoFade, delayEndTime)
};

/// The running motion and its corrections; speeds of turning in degrees a second, times in seconds. Written by the
/// motion driver and by the functions that switch corrections on.
struct PlayerReviseKept {
    XNumber motionPlayedTime;                          ///< since it was started
    XNumber patchTime, patchTotalTime;                 ///< of the bridge from the old movement: left, in all
    XVector3 patchStartVel, patchEndVel;
    XNumber AssignPatchTime;                           ///< its length, where one was given
    XNumber delayRotateTime, delayRotateTotalTime, delayRotateYaw;   ///< a slow turn: left, in all, its speed
    XVector3 fakeTransStartVel;                        ///< with which a pretended turn began
    XNumber circleAroundAngle, circleAroundTime, circleAroundRate;   ///< an arc round
    XVector3 circleAroundCenter;                       ///< this point
    XNumber beginSpeedRateTime, endSpeedRate;          ///< the clip's speed changes since a touch, up to this factor,
    XVector3 tarSpeedRateDir;                          ///< in this direction
    XVector3 renderPosition, lastRenderPosition;       ///< before the motion step of this frame, of the last
    XQuaternion renderRotation;
    XNumber LogicTime;                                 ///< match time to which the last step has led him
    bool isPlayerFreeMoveAction = false;               ///< a run began in this frame
    Area3DResult LastArea3DRes;                        ///< of the touch that plays now,
    XNumber lastAred3DResPrejudgeTime;                 ///< and the match time at which it meets the ball
    bool couldBreakAfterDribbleKickOut = false;        ///< he wants to run so fast that it only holds him up
    XNumber FitKickBallTime;                           ///< seconds to the ball that the search for a touch prefers
    ShotFoot mShotFoot;                                ///< written by the avatar, once a frame
    Vec3Cache pos_afterAnimEnd;
    IKHeadComponent ikHeadComponent;
    FIELDS(PlayerReviseKept,
        motionPlayedTime, patchTime, patchTotalTime, patchStartVel, patchEndVel, AssignPatchTime, delayRotateTime,
        delayRotateTotalTime, delayRotateYaw, fakeTransStartVel, circleAroundAngle, circleAroundTime, circleAroundRate,
        circleAroundCenter, beginSpeedRateTime, endSpeedRate, tarSpeedRateDir, renderPosition, lastRenderPosition,
        renderRotation, LogicTime, isPlayerFreeMoveAction, LastArea3DRes, lastAred3DResPrejudgeTime,
        couldBreakAfterDribbleKickOut, FitKickBallTime, mShotFoot, pos_afterAnimEnd, ikHeadComponent)
};

/// What is shown at him. No rule of the match reads these.
struct PlayerShown {
    bool needShowNewbieSuccess = false, needShowNewbieDefendTips = false;   // marks of the tutorial
    int newbieDefendTipPressOnStatus = 0;              ///< 1 while the user holds the button, else 2
    FIELDS(PlayerShown, needShowNewbieSuccess, needShowNewbieDefendTips, newbieDefendTipPressOnStatus)
};

struct PlayerShownKept {
    XNumber newbieSuccessShowTime;
    bool forceSetHeadArrowYellow = false;              ///< cleared before each frame
    int showSpmoveId = 0;                              ///< the special move on show
    std::vector<int> showSpmoveIds;                    ///< it and those that wait: see `Player::AddShowSpmoveId`
    XNumber showSpmoveUntil;                           ///< match time
    std::vector<int> showGoldDefenceList;              ///< those that work from the start
    bool isShowBattleSpirit = false, isShowSuperCandidate = false;   ///< has been announced; is to be
    FIELDS(PlayerShownKept,
        newbieSuccessShowTime, forceSetHeadArrowYellow, showSpmoveId, showSpmoveIds, showSpmoveUntil, showGoldDefenceList,
        isShowBattleSpirit, isShowSuperCandidate)
};

/// His part when the referee deals with a foul. Written by that match state, played by his goals.
struct PlayerFoulShowKept {
    const FoulShowActionDataConfigItem* showTypeConf = nullptr;
    FoulShowType showType = FoulShowType::NoCardWarning_Referee;
    FIELDS(PlayerFoulShowKept, showTypeConf, showType)
};

struct Player
    : Grouped<
          PlayerIdentityKept, PlayerPlaceKept, PlayerAnimationKept, PlayerPoseKept, PlayerFormationKept, PlayerPlay,
          PlayerForecast, PlayerSpeedKept, PlayerStaminaKept, PlayerGetBallKept, PlayerDefenceKept, PlayerRevise,
          PlayerReviseKept, PlayerShown, PlayerShownKept, PlayerFoulShowKept> {
    Player() = default;
    /// A footballer of the running match, which is being set up: it has a ball, and his team its difficulty. DRAWS: his
    /// special moves may fire.
    Player(MatchTeam& team, MatchPlayerInfo& info);
    /// The referee or a linesman. DRAWS his looks, and takes them out of the list that all three share.
    Player(PlayerType type, std::vector<int>& looks);
    Player(const Player&) = delete;

    // ---- his parts ----

    GameMatch* match = nullptr;
    Football* ball = nullptr;
    Motion motionEntity{this};
    Execution executionCom{this};
    PlayerInput pInputInfo{this};
    RoundData roundData;                               ///< what his last decision to run was based on
    DelayPhysicShove delayUpdatePhysicShove;           ///< a reset empties it
    StatisticsMemory statistics;
    Owned<QAVAvatar> rootAniCtrl;                      ///< his body, with its place, facing and pose
    Owned<PlayerStateMachine> stateMachine;            ///< what his body plays
    Owned<XGoalManager> pXGoalManager;                 ///< what he does
    Owned<PlayerProperty> property;                    ///< his abilities
    Owned<AIParam> aiParam;
    Owned<ActionFitRes> mActionFitData;
    Owned<JudgePositionToPassTo> judgePositionToPassTo;
    Owned<JudgeGKCatchingBallMovePoint> judgeGKCatchingBallMovePoint;
    Owned<CommonRunToPoint> run2stopPoint;
    Owned<Area3DChecker_Dribble> A3DChecker_Dribble;
    Owned<Area3DChecker_SlideTackle> A3DChecker_SlideTackle;
    Owned<Area3DChecker_Stop> A3DChecker_Stop;
    Owned<Area3DChecker_StopProtected> A3DChecker_StopProtected;
    ObstacleWallBlock obstacleWallBlockData;
    Owned<PracticeData_RunSpeed> practice__runSpeed;   ///< see `measuredRun`; these four in practices only
    Owned<PracticeData_ShoveEvent> practice_shoveEvent;
    Owned<PracticeData_Dribble> practice_dribble;
    Owned<PracticeData_Shoot> practice_shoot;
    std::vector<FreeMoveResponseTime> responseData;
    /// Where a run of each kind begins so that the feet fit. Holds for one frame.
    std::array<std::optional<XNumber>, int(MoveState::Max)> dicCommonNormalizedTime;
    std::function<void()> onSubsModified;              ///< after a substitution gave him another man's card
    Owned<MatchPlayerInfo> ownInfo;                    ///< an official's; footballers' stand in the set-up
    std::array<Connection, 4> heard;                   ///< news of the match that end something in `motionEntity`

    // ---- a frame. The match calls each of these for everybody before it goes on to the next ----

    void KinematicsLogicUpdate();                      ///< how he has moved, and whether he may do something else
    void LogicUpdate();                                ///< what he does. DRAWS
    void onLateLogicUpdate();                          ///< head and hands follow the others
    void onPredictUpdate1();                           ///< his animation carries him on, to where he is a frame later
    void onPredictUpdate2();                           ///< what his motion state adds to that
    void onPredictUpdate3();                           ///< once the match has kept him apart from others

    // ---- who he is and what he does ----

    bool IsGk() const { return formationCurrent.formationPoint == FormationPoint::Zero; }
    bool IsGKAndInPenaltyArea() const;                 ///< his own one
    bool IsManualControll() const;                     ///< a user steers him now
    bool IsControllingBall() const;                    ///< the match has given him the ball
    bool isAttacking() const { return _isAttaking; }
    void setIsAttacking(bool attacking);               ///< a change is announced to the match

    /// The leaf of his goals that runs now.
    bool isInActionGoal(XGoalTypeEnum goal) const { return executionCom.mCurrentActionGoalType == goal; }
    bool isInExpectGoal(XGoalHeadTypeEnum goal) const { return executionCom.expectGoalType == goal; }
    XGoalHeadTypeEnum Goal() const { return executionCom.currentGoalType; }
    bool isInShootTopGoal() const;
    bool isInDribbleKickGoal() const;                  ///< his body plays a dribble touch
    bool isInDribbleGoal() const;                      ///< or he feints
    XGoalHeadTypeEnum GetBasicTopGoal() const;         ///< the head goal to which the running leaf belongs
    bool IsFreeMoveTypeGoal() const { return GetBasicTopGoal() == XGoalHeadTypeEnum::Top_FreeMoves; }
    XVector3 pSpeedForward() const;                    ///< the direction in which he means to run
    bool isInShoveEvent() const;                       ///< he presses into an opponent, or is pressed

    // ---- his special moves ----

    /// Draws. His moves for the situation may fire and bring their buffs; `isShow`: that is announced over his head.
    void ExecuteSpmoveBuff(SpmoveLogicId situation, bool isShow);
    /// Draws. The same for the best of some tricks.
    void ExecuteSpmoveBuff(std::span<const int> offered);
    void ShowSpmoveByLogicId(SpmoveLogicId situation); ///< announces the best one
    void AddShowSpmoveId(int id);                      ///< queues its icon
    void UpdateShownSpmove();                          ///< once a frame: each is on show for a second

    // ---- what the substitution board knows of him ----

    void onSubsYellowCard(ReferManCard card);
    void onSubsPowerChanged();
    void onSubsRelease() { onSubsModified = nullptr; }
    /// Another man takes his place: on a substitution, with what the bench knew of him. DRAWS as his creation does.
    void switchData(MatchPlayerInfo& info, SubsJobType type, XNumber power, int card);
    void switchFormation(int formationId);             ///< his team plays another one

    // ---- his stamina ----

    void ResetPhysicalPower();
    void updatePhysical();                             ///< once a frame
    void updatePhysicalNext();                         ///< half-time gives some of it back
    bool consumePhysical() const;                      ///< the match is in a state that tires

    // ---- replays ----

    void TakeSnapShootData(PlayerSnapData& data) const;
    /// Shows him as he was: `previous` is the pose a frame before `current`. Rules must not run until he is put back.
    void ApplySnapShootData(const PlayerSnapData& previous, const PlayerSnapData& current);

    // ---- what his tree decides ----

    /// The first decision of a pass is his goal; a later one goes before it while nobody steers him.
    void SetGoalByAI(XGoalHeadTypeEnum goalType, std::optional<XVector2> targetPosition = {});
    void SetEnergyChargingTime(XNumber time) { SetEnergyChargingaTime(time, time + 1.5_x); }
    /// Charges a kick for `time` seconds, and forgets it after `lifeTime` more.
    void SetEnergyChargingaTime(XNumber time, XNumber lifeTime);
    void StopEnergyCharging() { executionCom.energyChargingEnable = false; }

    // ---- his input ----

    static constexpr int INPUT_THRESHOLD = 300;        ///< raw: shorter directions are a trembling thumb
    XVector3 inputWorldDirection() const { return pInputInfo.inputWord; }
    bool HasInputDirection() const { return pInputInfo.inputWord.sqrMagnitude().raw > INPUT_THRESHOLD; }
    bool speedUpKeydown() const { return pInputInfo.pSpeedUp && canSpeedUp; }
    /// Degrees from the direction in which he last ran to the stick's; 45 where one of them is missing.
    XNumber getIntputChangedAngle() const;
    /// The stick has turned by less than `threshold` degrees since the last frame.
    bool getInputStable(XNumber threshold) const;

    /// Level: the way on which he sees the ball go. While he feints, what he pretends.
    XVector2 GetBallDirInEye() const;

    // Each frame he decides once at whom or what he looks.
    void lookAt(Player* target);                       ///< null: at the ball, where his goal lets him
    void lookAtBall();

    // ---- place and facing ----

    XVector3 position() const { return Position3D; }
    void setPosition(XVector3 position);
    XVector2 position2D() const { return Position2D; }
    XVector3 forward() const { return Forward3D; }
    void setForward(XVector3 forward);
    XVector3 right() const { return Right3D; }
    XNumber yaw() const { return Yaw; }
    void setYaw(XNumber yaw);
    void Rotate(XNumber yAngle) { if (yAngle != 0) setYaw(Yaw + yAngle); }
    XNumber scale() const { return Scale; }
    /// A place given from his own: to the right, up, ahead.
    XVector3 local2World(XVector3 relativePos) const { return Position3D + relativePos.rotate(Yaw); }
    XVector3 local2World(XVector2 relativePos) const { return local2World({relativePos.x, 0, relativePos.y}); }
    void setScale(XNumber scale);
    void TransportTo(XVector2 pos);                    ///< at once, without a trace of where he was
    /// Where he will be in so many seconds if he runs on like this.
    XVector3 GetPredictPosition(XNumber time) const {
        return Position3D + motionEntity.playerRealVelocity.normalized() * (motionEntity.lastAveSpeed * time);
    }
    /// Ready for a kick-off or set piece. Who he is, what he can do and where he stands stay.
    void Reset();
    void ResetMatchState() { validDefencer.lastTime = 0; }
    void KickReset() { StopBallTime = ballTargetTime = -1; }   ///< where he meets the ball is worked out again
    void clearKickHook() {
        motionEntity.kickBallCount = 0;
        motionEntity.kickBallPos = {0, -1, 0};
    }

    // ---- the running motion and its corrections ----

    /// Starts an animation at a part of it, 0 to 1. Motion states do this, nobody else.
    void PlayMotion(int stateHash, XNumber normalizedTime);
    void ResetMotion();                                ///< the next one starts afresh
    int MotionCurStateHash() const { return animation.hash; }
    // While he pretends a turn, the motion lasts as long as that.
    bool MotionIsLoop() const { return !IsInFakeTrans() && animation.loops; }
    XNumber CurMotionTime() const { return IsInFakeTrans() ? delayRotateTotalTime - delayRotateTime : animation.time; }
    XNumber MotionNorTime() const {
        return IsInFakeTrans() ? 1 - delayRotateTime / delayRotateTotalTime : animation.share();
    }
    XNumber MotionRestTime() const { return IsInFakeTrans() ? delayRotateTime : animation.length - animation.time; }
    /// The touch that the running animation plays; null when it is none.
    const Area3DDataConfigItem* getCurA3dCfg() const;
    /// His body as it was when somebody first asked in this frame.
    const ActionFitRes& getActionFitRes();
    XNumber hipsHeight() const { return Position3D.y + pose.hip.y; }
    FeetStatus getShotFoot() const { return mShotFoot.foot; }
    FeetStatus expertFoot() const;                     ///< his better one

    void ClearMotion() { motionReviseType = MotionReviseType::None; }
    void EnableMotionRevise(MotionReviseType type) { motionReviseType = motionReviseType | type; }
    bool NeedMotionRevise(MotionReviseType type) const { return (int(motionReviseType) & int(type)) == int(type); }
    void MotionRevise_DirForce() { EnableMotionRevise(MotionReviseType::DirForce); }   ///< where the state says
    void MotionRevise_DirApprox() { EnableMotionRevise(MotionReviseType::DirApprox); }   ///< bit by bit
    void MotionRevise_DirLock() { EnableMotionRevise(MotionReviseType::DirLock); }   ///< late in the animation
    void MotionRevise_NoPatchTime() { EnableMotionRevise(MotionReviseType::NoPatchMotion); }
    void MotionRevise_SpeedScale() { EnableMotionRevise(MotionReviseType::SpeedScale); }
    void MotionRevise_ForwardApprox() { EnableMotionRevise(MotionReviseType::ForwardApprox); }
    void MotionRevise_OffsetExtra() { EnableMotionRevise(MotionReviseType::OffsetExtra); }
    void MotionRevise_AssignPatchTime(XNumber patchTime);   ///< how long the bridge from the old movement is
    void MotionRevise_DelayRotate(XNumber dYaw, XNumber delayTime);   ///< turns by `dYaw` within that time
    /// He pretends to go on and turns by `dYaw`.
    void MotionRevise_FakeTrans(XNumber dYaw, XNumber delayTime);
    void MotionRevise_CircleAroundAdjust(XNumber angle, XVector3 center, XNumber adjustTime);
    /// From now to its end the animation gets as fast as he wants to be after a touch. Not where it leads elsewhere.
    void MotionRevise_SpeedScaleAfterKick(TarKickSpeedType tarSpeedType, XVector3 tarForward, XNumber speedLow,
                                          XNumber speedNormal, XNumber speedUp);
    bool IsInFakeTrans() const { return NeedMotionRevise(MotionReviseType::FakeTrans); }
    bool IsInFakeTransEnd() const { return IsInFakeTrans() && delayRotateTime == 0; }
    /// Degrees that a slow turn has still to go.
    XNumber getDelayYaw() const;

    /// Where in its stride a run of this kind begins so that his feet fit. REMEMBERS the answer for the frame.
    XNumber GetCommonNormalizedTime(MoveState moveState);

    // ---- where his motion will lead him, with its corrections. Parameters take effect, so these are not const ----

    struct PlaceAndYaw { XVector3 pos; XNumber yaw; };
    XVector3 MotionPredict_VelocityCurTime();          ///< metres a second
    XVector3 MotionPredict_VelocityAtEndTime();
    XVector3 MotionPredict_PosAtTime(XNumber motionTime);   ///< seconds from its start
    PlaceAndYaw MotionPredict_PosAndYawAtEndTime();    ///< in the last whole frame,
    PlaceAndYaw MotionPredict_PosAndYawAtEndTime_Continuous();   ///< at the very end
    PlaceAndYaw MotionPredict_PosAndYawAtNextTime();   ///< in the next frame
    PlaceAndYaw MotionPredict_DelayPosAndYaw(XNumber delay);
    /// The next motion begins, but this one still goes on for `delay` seconds. Gives where that leads him.
    PlaceAndYaw DelayEndMotion(XNumber delay);
    const Vec3Cache& getActionEndData();               ///< REMEMBERS it for the frame

    // ---- what his animation is blended from ----

    /// Parameters of his animation, by the names under which goals and motion states know them.
    enum AnimationParameter {
        pMoveSpeed = 0, pMoveDirection = 1, pMoveDirection_noLerp = 1, pAnim_DribbleDirection = 2,
        pAnim_DribbleSpeed = 3, pTurnAmount = 4, pFrequency = 5, pSideMove = 7, pSwitchAngle = 8,
        pPlayerForwardToBallAngle = 9, pAnim_Offset_X = 11, pAnim_Offset_Z = 12, pGKSave_X = 13, pGKSave_Z = 14,
        pGKSave_Y = 15, pAnim_Dribble_X = 20, pAnim_Dribble_Y = 21, pAngle = 22, pAnim_Offset_Y = 23,
        pAcceleration = 24, pBodyAngle = 25, pAnim_Protectdis = 26, pPush = 27, pHashRunPose = 28
    };
    XNumber parameter(AnimationParameter slot) const { return parameters[slot]; }
    void setParameter(AnimationParameter slot, XNumber value) { parameters[slot] = value; }
    /// Sets `SpeedValue` and the pace of his legs.
    void UpdateMoveSpeed(XNumber speed) {
        SpeedValue = speed;
        setParameter(pMoveSpeed, speed / Scale / parameter(pFrequency));
    }
    void setTargetMoveSpeed(XNumber speed);            ///< no faster than he can sprint, but in the running practice
    PracticeData_RunSpeed* measuredRun() const;        ///< null outside of that practice
    XNumber pTargetMoveSpeed() const { return _targetMoveSpeed; }

    // ---- for the motion driver alone ----

    QAVAvatar& avatar();                               ///< with his parameters as they are now
    void readAnimation();                              ///< what has become of it
    XVector3 predicted(XVector3 way) const;            ///< the place to which an animation's way leads

  private:
    void initComponents();

    // Steps of `KinematicsLogicUpdate`.
    void readInterrupt();
    void RefreshFootInfo();
    void CalcPlayerVelocity();
    XNumber calSpeedValue() const;
    MoveState calMoveState() const;

    // Steps of `LogicUpdate`.
    void slowDownNearBall();
    void measurePractice();
    void UpdateAfterBallDir();
    void updateKeeperUrgency();
    void UpdateWaitPlayer();
    bool IsInWaitRect(XVector2 point, XNumber oppBackLine) const;
    XGoalHeadTypeEnum chooseHeadGoal();
    void CheckGoalPositionBeTaken();
    XVector2 FindBackendPosition() const;
    void handleSafeFoot();
    void handleLookAtTarget();
    void updateCharging();

    // Steps of `onLateLogicUpdate`.
    bool mayTurnHead() const;
    IKHeadComponent::TType whatToSee(const Player* target);
    void raiseHands();
    void raiseHandAgainst(const Player& opponent);

    // Steps of `onPredictUpdate1`.
    void RecordLastTimeData();
    void recordResponse();
    void UpdateMotion();
    bool staysOnHisLine() const;
    void leadFootToBall(const Area3DDataConfigItem* touch);
    void carryBall();
    void readPose();
    void startPatch(int stateHash);                    ///< the bridge to an animation that begins
};

/// Calls `visit(record, address)` for all that makes two footballers differ. Their bodies are compared by what they
/// themselves know of them: `animation`, `parameters` and `pose`.
template <class Visit> void eachGroup(const Player& player, Visit&& visit) {
    const auto single = [&]<class T>(const T& part) { visit(T::fieldList(), static_cast<const void*>(&part)); };
    eachGroup<>(static_cast<const Player::AllGroups&>(player), visit);
    eachGroup<>(player.motionEntity, visit);
    eachGroup<>(player.executionCom, visit);
    single(player.pInputInfo);
    single(player.roundData);
    single(player.delayUpdatePhysicShove);
    single(player.statistics);
    single(player.obstacleWallBlockData);
}
