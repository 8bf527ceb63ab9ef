#pragma once
// How footballers run without the ball.
#include "config/tables/columns.h"
#include "football/moves.h"

/// A kind of run (`id`, a `MoveType`): its speeds in m/s, accelerations and animations. `movetype_sector` holds
/// sectors, "0,90,0,90,2;...": two angles in, two angles out, and the `MoveState`.
struct FreeMovesDataConfigItem {
    COLUMNS(FreeMovesDataConfigItem,
        (int, id), (std::string, name),
        (XNumber, forwardSpeed, forwardSpeedupgrade, hovermoveSpeed, hovermoveSpeedupgrade, backSpeed, backSpeedupgrade,
         crossSpeed, crossSpeedupgrade, backcrossSpeed, backcrossSpeedupgrade, addSpeed, addSpeedNormal, addSpeedHigh,
         slowSpeed, slowSpeedNromal, slowSpeedHigh, vigilant_addSpeed, vigilant_addSpeedNormal, vigilant_addSpeedHigh,
         vigilant_slowSpeed, vigilant_slowSpeedNromal, vigilant_slowSpeedHigh, xf_adspeed, s_adspeed, xb_adspeed,
         b_adspeed, xf_minusspeed, s_minusspeed, xb_minusspeed, b_minusspeed, slowdownRange),
        (TextList, animName, animSmallStepName), (std::string, backMoveName, idle_turn_anim), (TextList, standType),
        (std::string, Hovermove_L_anim, Hovermove_R_anim, Cross_L_anim, Cross_R_anim, BackCross_L_anim,
         BackCross_R_anim), (int, MultiMove, isUrgencySlowDown),
        (XNumber, slowDownSpeedForward, SlowDownSpeedHover, slowDownSpeedBackMove, slowDownSpeedCross,
         slowDownSpeedBackCross), (bool, urgency), (int, isBallOrPlayer), (std::string, movetype_sector),
        (XNumber, idle_limit_speed, disIdle), (int, isTransIdle), (XNumber, protect_time),
        (int, need_move2point, need_multimove), (XVector2, multi_enter_dis), (int, touchbreak_enbale, down_id),
        (IntList, tension_id), (int, need_nervous), (XNumber, slowDownBigAngle), (int, justForwardTrans),
        (IntList, changeToStop),
        (XNumber, turnCoefficient, turnCoefficient_max, slowdown_positive_acceleration, slowdown_passive_acceleration),
        (int, tensityType, runType, isTrans, breakForAimMoveType, stop_shift_enable, stop_speed_reduce),
        (bool, isSuperRun), (int, transType))

    struct AreaType { int in_angle1 = 0, in_angle2 = 0, out_angle1 = 0, out_angle2 = 0, moveType = 0; };
    std::vector<AreaType> listArea;
    bool isTransMove = false;                          ///< some sector is not run forwards
    IntList anims_forward, anims_forward_small, anim_stands;
    int anim_backmove = 0, anim_idle_turn_anim = 0, anim_hovermoveLeft = 0, anim_hovermoveRight = 0;
    int anim_crossLeft = 0, anim_crossRight = 0, anim_crossBackLeft = 0, anim_crossBackRight = 0;
    /// Works these out, once, and drops the texts. Throws std::invalid_argument for a broken sector.
    void DataExtern();
    void Init() { DataExtern(); }

    XNumber GetSpeedNormal(MoveState state) const;     ///< his speed with his legs in this direction,
    XNumber GetSpeedUpgrade(MoveState state) const;    ///< when he hurries,
    XNumber GetSpeedSlowDown(MoveState state) const;   ///< and when he has slowed down; 0 for one who stands
    bool IsNeedMultiMove() const { return need_multimove == 1; }
    bool IsBreakTouchAction() const { return touchbreak_enbale == 1; }
};

/// The kinds of run by speed, from slow to fast; `InitialValue` is the list and the speed to begin with.
TABLE_ROW(FreeMovesCategoryConfigItem,
    (int, category), (std::string, name),
    (IntList, TransMoves, NoTransMoves, TransSideMoves, TransAttackMoves, InitialValue));

/// How far a runner still goes: until he stands (`goalType` 1) or runs slower (0).
TABLE_ROW(FreeMovesStopDisConfigItem,
    (int, goalType, moveType), (XNumber, speedMin, speedMax, stopDistanceMin, stopDistanceMax));

TABLE_ROW(LinesmanMovesDataConfigItem, (int, id), (std::string, name), (XNumber, crossSpeed, addSpeed, slowSpeed));

/// How a footballer with a head goal runs: the first row of his goal whose conditions all hold. Lists hold tests such
/// as "2|5.5": at most 5.5 (1 <, 2 <=, 3 =, 4 >=, 5 >, 6 not equal).
TABLE_ROW(PlayerMoveTypeDataConfigItem,
    (std::string, topGoal),
    (TextList, dis_self2moveTargetPoint, dis_ball2moveTargetPoint, dis_moveTargetPoint2basePoint),
    (std::string, ballInGroundArea, checkSight, checkFuelBall),
    (TextList, ball_v_attackDir, ballSpeed, dis_h_ball2SelfDoorCenter), (std::string, moveType));

/// Something to do while standing, at most once in `ColdDownTime` seconds.
struct FreeMoveIdleActionDataConfigItem {
    COLUMNS(FreeMoveIdleActionDataConfigItem, (std::string, animName), (XNumber, ColdDownTime))
    int hash = 0;
    void Init() { hash = animationHash("Base.", std::exchange(animName, {})); }
};

/// Gestures while walking on.
struct EntryActionDataConfigItem {
    COLUMNS(EntryActionDataConfigItem, (std::string, animName), (XNumber, ColdDownTime))
    int hash = 0;
    void Init() { hash = animationHash("Body.", std::exchange(animName, {})); }
};

/// The `MoveState` that an animation shows.
TABLE_ROW(FreeMoveLoopActionDataConfigItem, (std::string, anim_name), (int, move_type));

/// Where in its stride a run can begin. `step_length` holds "speed,shortest step,step;...", `cutin_point` holds
/// "from,to;...".
struct FreeMoveLoopActionCutinPointConfigItem {
    COLUMNS(FreeMoveLoopActionCutinPointConfigItem, (int, move_type), (std::string, step_length, cutin_point))

    struct StepLengthAndLength { XNumber speed, stepLengthDown, stepLength; };
    struct StepRange { XNumber rangeDown, rangeUp; };
    std::vector<StepLengthAndLength> config_speed;
    std::vector<StepRange> config_range;
    void Init();                                       ///< throws std::invalid_argument for a broken text
};

/// How near is near enough, by goal (`id`).
TABLE_ROW(FreeMoveVagueTopGoalConfigItem,
    (int, id), (NumberList, inDir, outDir, dis, disX, disY), (XNumber, distance_return));

/// How long it takes to get to a point: a grid, as in pass.h. Its axes stand in `FreeMoveConfig`. Packed in 14 bytes,
/// with whole degrees.
TABLE_ROW(FreeMovesArrivePointDataConfigItem,
    (int, (moveState, .stored = Stored::uint8)),
    (XNumber, (speed, .stored = Stored::int16), (distance, .stored = Stored::int16),
     (angle, .stored = Stored::whole16)), (int, (feet, .stored = Stored::uint8)),
    (XNumber, (arriveTimePassThroughReal, .stored = Stored::int16), (arriveTimePassThrough, .stored = Stored::int16),
     (arriveTimeNegative, .stored = Stored::int16)));

TABLE_ROW(TransMoveEndSpeedDataConfigItem, (std::string, blendtreeName), (XNumber, (SpeedEnd, .column = "SpeedEnd ")));

// ---- turns and changes of speed ----

/// An animation that leads from one way of running to another, for turns between `angle1.x` and `angle1.y`.
struct TransMoveActionData1ConfigItem {
    COLUMNS(TransMoveActionData1ConfigItem,
        (int, id), (std::string, nameNew, name), (int, start_moveState, aim_moveState),
        (IntList, start_speedType, aim_speedType), (XVector2, angle1), (bool, nofacefit),
        (int, strictAction, faultAngle, justUseAfterStop),
        (XNumber, speedfix_start_min, speedfix_start_max, speedfix_start_min_highproperty,
         speedfix_start_max_highproperty, speedfix_stop_min, speedfix_stop_max, speedfix_stop_min_highproperty,
         speedfix_stop_max_highproperty, time_forward, time_back, time_leftHover, time_rightHover, time_leftCross,
         time_rightCross, time_leftCrossBack, time_rightCrossBack), (PointList, endPos, endVel), (int, ationCount))
    int hash = 0;
    void Init() { hash = animationHash("Base.", name); }
};

/// Which of those serve, by angle: `angleAreaId` has an entry for every 5 degrees from -180 on, ids with a comma
/// between them, or 0.
TABLE_ROW(TransMoveActionData2ConfigItem,
    (int, id, start_moveState, aim_moveState, start_speedType, aim_speedType), (std::string, angleAreaId));

struct multiActionConfigItem {
    COLUMNS(multiActionConfigItem, (int, id, type, angle_min, angle_max), (std::string, anim))
    int hash = 0;
    void Init() { hash = animationHash("Base.", std::exchange(anim, {})); }
};

/// Animations during which a footballer may turn on the spot.
TABLE_ROW(WhiteList_FixdTurnConfigItem, (std::string, name));

/// Heights at which he can meet the ball, and how far in front of him, by why he runs to it (`RunToPointType`).
TABLE_ROW(RuntoPointDataConfigItem,
    (int, type, heightOrder), (XNumber, heightmin, heightmax, z_stand, z_run, z_highspeed));
