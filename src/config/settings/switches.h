/*
 * Gathers the switches that decide how a match is played, drawn, logged and measured.
 * FuncSwitchConfig, DebugSwichConfig, TempSwitchConfig and PerformanceTestConfig are settings in
 * their own right, derived from XBaseLocalSetting. Switches is not: it is a part of
 * DebugSwichConfig, held in matchToolsSwitches. None of the types contains logic; each declares
 * its members with their starting values and names them again in FIELDS, in the same order. A new
 * switch therefore needs two edits, the declaration with an initialiser and the entry in FIELDS.
 */
#pragma once
#include "config/setting.h"
#include "football/coach.h"
#include "football/controls.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/match_state.h"
#include "football/sides.h"
#include "football/team_ai.h"

/// Features that can be switched on and off.
struct FuncSwitchConfig : XBaseLocalSetting<FuncSwitchConfig> {
    // Most features start off, but not all: Toggle_RecordUpload and
    // Toggle_FreeMoveConfortableBreak start on. Some names are worded in the negative, such as
    // Toggle_CloseOppSpmoveIcon, so read the name before taking false to mean that something is
    // absent.
    bool GKfoul = false, Toggle_CloseOppSpmoveIcon = false, Toggle_FreeMoveFarDistanceSpeed = false,
        Toggle_AttackBeneficialYellow = false, Toggle_CloseAttackBeneficial = false, Toggle_UseNewBioPassPoint = false,
        Toggle_OnlyUseFoot = false, Toggle_RecordUpload = true, Toggle_FreeMoveConfortableBreak = true;
    // A number among the switches. It stands between two runs of bools because the declarations
    // follow the order of FIELDS, not the types.
    int FreeMoveCount = 0;
    bool Toggle_OpenDribbleFixble = false, Toggle_RollBallStop = false, Toggle_CloseAudienceSound = false,
        Toggle_BlendPosOffset = false, Toggle_HideTeamBHeadBar = false, EnableRealtimeShadowInHall = false;
    // A choice among several values, not a yes or no, so it cannot be tested like the flags around
    // it. It starts at All.
    MatchVenueShowType Match_ShowType = MatchVenueShowType::All;
    bool MakeFreeMoveResponseData = false, SkinCombine = false, GPUSkinning = false,
        open_CloseAfterBallWithInputInDribble = false, EnableGuidance = false, HideInvisibleUI = false,
        MeshCombine_SameMaterial = false, MeshCombine_DifferentMaterial = false;
    // Has no initialiser here, so its starting value is whatever XNumber's default constructor
    // gives. The bools and ints in this file do need theirs: without one, a default-initialised
    // object would hold indeterminate values.
    XNumber lod;
    bool CloseRefereeMan = false, UseFreemoveProtectTime = false, UseMultiThreadAnimation = false,
        UseHighModelOnTheMatch = false, UseLua = false, disableQuillet = false, enableClientLog = false,
        use3DModelCamera = false, forceLowBXanim = false, useNewPassChoosePlayer = false, usePassArrow = false,
        enableSyncChecker = false;
    // The one XNumber in this struct with a starting value of its own. The integer 10 is converted
    // to XNumber, so no floating-point literal is involved.
    XNumber intervalTimeForRebattle = 10;
    // Five flags in this group start on: enable_through_stopBall, inputVerifyUseiOSRule,
    // useMatchTVInfo, UseNewPassThroughSelectPlayer and UseNewPassThroughaggrAvateRotate. When
    // regrouping the list, carry the `= true` along with the name, since a flag moved without it
    // would silently change the default behaviour.
    bool enableNarrator = false, useNarratorAITree = false, Close_RedCard = false, upLoadDetectSdkInfo = false,
        enable_google_play_giftcard_logic = false, enable_through_stopBall = true, log_fullCommonMsg2 = false,
        useZIVClothTypeInBattle = false, inputVerifyUseiOSRule = true, useMatchTVInfo = true,
        trusteeshipHoldScore = false, UseNewPassThroughSelectPlayer = true, UseNewPassThroughaggrAvateRotate = true,
        UseHighFreqMotion = false;
    // The macro gets only the members named here. One that is declared above but left out still
    // compiles and keeps its starting value, yet whatever FIELDS provides does not cover it.
    // Renaming a member means renaming it here too.
    FIELDS(FuncSwitchConfig, GKfoul, Toggle_CloseOppSpmoveIcon, Toggle_FreeMoveFarDistanceSpeed,
        Toggle_AttackBeneficialYellow, Toggle_CloseAttackBeneficial, Toggle_UseNewBioPassPoint, Toggle_OnlyUseFoot,
        Toggle_RecordUpload, Toggle_FreeMoveConfortableBreak, FreeMoveCount, Toggle_OpenDribbleFixble,
        Toggle_RollBallStop, Toggle_CloseAudienceSound, Toggle_BlendPosOffset, Toggle_HideTeamBHeadBar,
        EnableRealtimeShadowInHall, Match_ShowType, MakeFreeMoveResponseData, SkinCombine, GPUSkinning,
        open_CloseAfterBallWithInputInDribble, EnableGuidance, HideInvisibleUI, MeshCombine_SameMaterial,
        MeshCombine_DifferentMaterial, lod, CloseRefereeMan, UseFreemoveProtectTime, UseMultiThreadAnimation,
        UseHighModelOnTheMatch, UseLua, disableQuillet, enableClientLog, use3DModelCamera, forceLowBXanim,
        useNewPassChoosePlayer, usePassArrow, enableSyncChecker, intervalTimeForRebattle, enableNarrator,
        useNarratorAITree, Close_RedCard, upLoadDetectSdkInfo, enable_google_play_giftcard_logic,
        enable_through_stopBall, log_fullCommonMsg2, useZIVClothTypeInBattle, inputVerifyUseiOSRule, useMatchTVInfo,
        trusteeshipHoldScore, UseNewPassThroughSelectPlayer, UseNewPassThroughaggrAvateRotate, UseHighFreqMotion)
};

/// What is drawn over the match for developers. The values choose whose data it is.
struct Switches {
    // Each overlay has its own flag and they are independent, so several can be on at once. All of
    // them start off, which leaves a default-constructed Switches asking for no drawing.
    bool showTeamInput = false, showPlayerPosition = false, showPlayerInfoExpect = false, showPlayerInfoCurrent = false,
        showCtlPlayerInfoCurrent = false, showPlayerWhetherGetBall = false, showPlayerLocation = false,
        showPlayerDefenceScore = false, showDefenceTeamDeploy = false, showBestAuxiliaryDefender = false,
        showDefenceTeamDeployOffside = false, showCouldDefenceArea = false;
    // Selects by goal and draws nothing by itself. Top_None is the starting value, so turning on a
    // flag above does not choose a goal as well.
    XGoalHeadTypeEnum goal = XGoalHeadTypeEnum::Top_None;
    // The coach has goals of his own type, CXGoalHeadTypeEnum, separate from the footballers'
    // XGoalHeadTypeEnum. The two enumerators called Top_None belong to different enums and are not
    // interchangeable.
    CXGoalHeadTypeEnum coachGoal = CXGoalHeadTypeEnum::Top_None;
    // Unlike the goals, this has no neutral starting value: until it is set, side A is the one
    // selected.
    TeamCamp camp = TeamCamp::A;
    bool showSupplyPosition = false;
    // Starts at a real kind of support, SupplySafe, and not at an empty choice. Turning on
    // showSupplyPosition alone therefore leaves SupplySafe selected.
    SupplyType supplyType = SupplyType::SupplySafe;
    // Several names here differ only in their endings, such as showBallBasePosition and
    // showBallBasePositionOld, or the showBallAfterImgPos flags for attack and defence, A and B,
    // with and without MB. They are separate members, so setting one leaves its neighbours as they
    // were.
    bool showPreBasePosition = false, showAttackAttention = false, showBasePosition = false,
        showDefenceBasePosition = false, showDefenceRuntimeGoBackLine = false, showFMBLine = false,
        showBoostLint = false, showRuntimeNeedGoDefenseBackLine = false, showAttackStyle = false,
        showPlayerConflictRange = false, showBallInfo = false, showBallToDoor = false, showThrowInSupportPoint = false,
        showPositionConflictRange = false, showPlayerMovePath = false, showTeamBDefenceLine = false,
        showPassThroughPoint = false, showBestFrontDefencer = false, showDefenceReadyController = false,
        showPlayerMoveTypeAndTopGoal = false, showPassThrowInfo = false, showTeamAttackDir = false,
        showPassPoint = false, showPositionAfter200ms = false, showBallBasePosition = false,
        showBallBasePositionOld = false, showBallAfterImgPosAttackA = false, showBallAfterImgPosAttackB = false,
        showBallAfterImgPosDefenceA = false, showBallAfterImgPosDefenceB = false, showBallAfterImgPosDefenceAMB = false,
        showBallAfterImgPosDefenceBMB = false, showBallAveVector = false, showFreeMoveTargetPoint = false,
        showFreeMoveTempPoint = false;
    // Selects by place in the formation. None is the starting value, so no position is singled out
    // until one is set.
    FormationPoint pfp = FormationPoint::None;
    bool showPlayerDefenceActiveArea = false, showPlayerDefenceTriggeringArea = false,
        showPlayerDefenceDispenseArea = false, enableVVDebug = false, enableReadyAttackPlayer = false,
        showPlayerAttackerScore = false, showFreeKickAndCornerKickMatchPlayer = false;
    // Selectors and flags are listed together, each at its place in the declaration.
    // DebugSwichConfig names this whole struct as one member, so a new overlay has to be entered
    // here and its own list stays unchanged.
    FIELDS(Switches, showTeamInput, showPlayerPosition, showPlayerInfoExpect, showPlayerInfoCurrent,
        showCtlPlayerInfoCurrent, showPlayerWhetherGetBall, showPlayerLocation, showPlayerDefenceScore,
        showDefenceTeamDeploy, showBestAuxiliaryDefender, showDefenceTeamDeployOffside, showCouldDefenceArea, goal,
        coachGoal, camp, showSupplyPosition, supplyType, showPreBasePosition, showAttackAttention, showBasePosition,
        showDefenceBasePosition, showDefenceRuntimeGoBackLine, showFMBLine, showBoostLint,
        showRuntimeNeedGoDefenseBackLine, showAttackStyle, showPlayerConflictRange, showBallInfo, showBallToDoor,
        showThrowInSupportPoint, showPositionConflictRange, showPlayerMovePath, showTeamBDefenceLine,
        showPassThroughPoint, showBestFrontDefencer, showDefenceReadyController, showPlayerMoveTypeAndTopGoal,
        showPassThrowInfo, showTeamAttackDir, showPassPoint, showPositionAfter200ms, showBallBasePosition,
        showBallBasePositionOld, showBallAfterImgPosAttackA, showBallAfterImgPosAttackB, showBallAfterImgPosDefenceA,
        showBallAfterImgPosDefenceB, showBallAfterImgPosDefenceAMB, showBallAfterImgPosDefenceBMB, showBallAveVector,
        showFreeMoveTargetPoint, showFreeMoveTempPoint, pfp, showPlayerDefenceActiveArea,
        showPlayerDefenceTriggeringArea, showPlayerDefenceDispenseArea, enableVVDebug, enableReadyAttackPlayer,
        showPlayerAttackerScore, showFreeKickAndCornerKickMatchPlayer)
};

/// What developers have logged and drawn, and what they force to happen.
struct DebugSwichConfig : XBaseLocalSetting<DebugSwichConfig> {
    /// Of two footballers, the ball always goes to the same one.
    struct ChooseOneGetBall {
        // Whether the rule applies is kept in a flag of its own and not in a special id. The zeros
        // below are therefore just starting values, and filling in the ids without setting this
        // leaves the rule off.
        bool switchOn = false;
        // The beginning is given as a frame number, not a time, so it is a whole number and
        // depends on how frames are counted.
        int beginFrame = 0, playerIdA = 0, playerIdB = 0;
        FIELDS(ChooseOneGetBall, switchOn, beginFrame, playerIdA, playerIdB)
    };

    // showRuntimeNeedGoDefenseBackLine, in the group after next, also exists in Switches. They are
    // two members: one is read directly from this config, the other through matchToolsSwitches,
    // and setting one does not set the other.
    bool logInterferePlayer = false, showShootDefenceDebug = false, IsShowPassFastStopLog = false,
        Toggle_PassFastStopFault = false, usePieceModelInBattle = false, draw_needGoBackLineCalReferLine = false;
    // These two carry the id of a footballer in place of a bool, so each can name one man at most.
    // Both start at 0.
    int log_fixPositionWithRelativeDistance_PlayerId = 0, log_fixPositionWithKeepMiddle_PlayerId = 0;
    bool pveAIUseManualDefenceAllTheTime = false, showRuntimeNeedGoDefenseBackLine = false,
        Open_OwnStrategyDefence = false, Log_ReadyControllerShake = false, Log_BackCountChange = false,
        log_defencelevel = false, stopBallLogNoInput = false, GUIDisplay_FrameIndex = false,
        Log_DribbleGestureFeintBallDir = false, LogInputCmdPress = false;
    // Goes with LogInputCmdPress, the last flag above. The option starts at Attack_Hold, so
    // setting only the flag leaves that command selected; for another command both have to be set.
    CmdType LogInputCmdPress_Option = CmdType::Attack_Hold;
    // Starts at -1 where the other ints of this struct start at 0 or above, so test it by
    // comparison. Used as a condition, -1 would count as true.
    int LogPlayerAutoMotionBlend02 = -1;
    bool LogShootGK = false, LogFreeMoveActionCount = false, LogFreeMoveTransAnyOneBreak = false,
        LogDribbleKickTargetSpeed = false, LogFaceDefenceChangeTime = false, LogThourghTimeChange = false,
        LogCapsuleKick = false, LogPassCount = false;
    // Strings need no initialiser: std::string's default constructor makes them empty.
    std::string appChannelTest, usedNarrator;
    bool Open_MusicListener = false, Open_EnergyLog = false, Open_StopInputCorrect = false,
        hidePlayerNameAndArrowInBattle = false, Open_DefenceLevel = false;
    // An int although its name begins with Open_ like the flags around it. It holds a whole number
    // and starts at 0.
    int Open_DefenceGoalSpeed = 0;
    bool Open_BuffLog = false, useNbrBaseShaderInMatch = false, Open_StopPropertySpeedCorrect = false,
        Open_Run2ShoveLine = false;
    int Log_DefenderHelp_ID = 0, Log_MeetPoint_ID = 0;
    bool Open_ShoveDefenderHelper = false, Open_DefenceArea = false, Open_ShootShove = false,
        Open_PenaltyKickMode = false, Log_FreeMoveTransFake = false;
    // Starts at 10, while the other ids in this struct start at 0. Log_FreeMoveTransFake above is
    // a separate flag and starts off, so the id being set does not mean that the flag is.
    int Log_FreeMoveTransID = 10, Log_FreeMoveFreeStopID = 0;
    bool Open_SupplyCrossRegion = false, Open_CardYellowTest = false, Open_FoulTest = false, Log_AttackHeat = false,
        Log_Dribble = false, Display_GKSaveArea = false, Line_PlayerForward = false, Line_PlayerTargetForward = false,
        Line_PlayerSpeedForward = false, Toggle_ShowArea2DBox = false, Toggle_ShowArea3DBox = false,
        Toggle_ShowArea3DBox_yellow = false, Toggle_LogBlueBox = false, Toggle_LogArea3DPatchTime = false;
    // One string, not a vector like the lists in other settings, so more than one entry would have
    // to be split out of it by whoever reads it.
    std::string Area3DWhiteList;
    bool Toggle_ShowBallBlockedBasePositionCalculate = false, Toogle_DebugGUI = false,
        Toggle_ShootPositionDebugLine = false, Toggle_BallTrack = false, Toggle_AIControll = false,
        Toggle_ShowDefenceFreeMoveArea = false, Toggle_ShutOurGetBall = false, Toggle_ShutAIGetBall = false,
        Toggle_ShowBasePoint = false, Toggle_LogSpeedOffset = false, Toggle_DisplayName_Pos = false,
        ChecKBallPredictTime = false, EnableQuickKickBall = false, IsDebugPassThrougPointCorrect = false,
        Toggle_XReseter = false, Toggle_NewAvoidPlayerLog = false, Toggle_PassKickFaultReasonLog = false,
        Toggle_DefenceNoController = false, Toggle_FreeMoveVagueCircle = false, Log_SpeedRateInfo = false,
        Log_PassTarget = false, closeTBAI = false, Toggle_ProtectedStopball = false, Toggle_BallPathSafetyDebug = false,
        Toggle_DisplayArrow = false, Toggle_DribbleDelayLog = false, Log_X1X2 = false, Log_AIGetBall = false,
        Log_AccelerateInfo = false, Log_ExpectGoalChange = false;
    // From here each Log_ flag for a change is followed by a Time_ value of the same name,
    // starting at 6. Flag and value are stored separately: with Log_ExpectGoalChange false and
    // this at 6, the logging is still switched off.
    XNumber Time_ExpectGoalChange = 6;
    bool Log_CurrentGoalChange = false;
    XNumber Time_CurrentGoalChange = 6;
    bool CloseControllerLogGoalChange = false, Log_TargetPointChange = false;
    XNumber Time_TargetPointChange = 6;
    bool Log_ActionChange = false;
    XNumber Time_ActionChange = 6;
    // Changes of action and of move type have a third part, an id that starts at 0. The goal and
    // target point changes above have only the flag and the time, so there is no id to set for
    // them.
    int ID_ActionChange = 0;
    bool Log_MoveTypeChange = false;
    XNumber Time_MoveTypeChange = 6;
    int ID_MoveTypeChange = 0;
    bool Log_KickSpeedLimit = false, Open_IKDraw = false, Open_GKCatch = false, Open_AvoidBallCircle = false,
        Toggle_ShowClickUIComponentPath = false;
    // Held by value, so every copy of this config has its own set of overlays, and a change made
    // in a copy does not reach the original. Its flags are read in two steps, as in
    // matchToolsSwitches.showBallInfo.
    Switches matchToolsSwitches;
    bool log_passThroughPoint = false, Log_PassThroughTarget = false;
    int debugScreenOrientation = 0;
    bool Log_GKCatchingBallPoint = false, collectPlayerVelocity = false, collectPlayerAnimationChangeInfo = false,
        ChangeDefenceController = false, PassPointSafe = false, PassRetract = false, log_PassSafeJudge = false,
        infinityGuide = false, isAttackingPreChange = false, SupplyUnreasonable = false,
        debugNewPassChoosePlayer = false, printGetBallPoint = false, FutureControllerInAttacker = false,
        passChangeSpeed = false, Dribble_ForceCloseDefender = false, Dribble_ForceUrgency = false,
        Test_AnimatorStateSync = false, Random_Input = false, Log_StopAngleSpeed = false, showAdjustAngle = false,
        EnableSdkDetectLog = false, LockFarCamera = false, openConditionInNeedStopArea = false, closePhysical = false,
        LogLumenoPostResult = false, UseDynamicAILevel = false, Log_StopLastAnimMiss = false;
    // A negative start, unlike the times above, which start at 6. Code that adds this to another
    // time or compares it must expect -1 as long as nothing has been set.
    XNumber timeTouch = -1;
    bool farBallShoot = false, PSSBreakByAuthor = false, enableNarratorDebug = false, logXHttpRequestResponse = false,
        RunInTimeSpeedExpect = false, ProtectPassLineTempPoint = false, useInterruptAheadTime = false,
        passUseRetract = false, superGetBall = false, passPointOrigin = false;
    // Also held by value, with its own switchOn inside. It is off by default along with the rest.
    ChooseOneGetBall chooseOneGetBall;
    // Flags that show something and flags that force something are mixed here:
    // showPassAggravateRotate stands beside passMustAggravateRotate and
    // passMustNotAggravateRotate. The last two are separate bools and the struct does not compare
    // them, so both being false, the default, asks for neither outcome.
    bool showLeak = false, showWaitPlayer = false, showOutriding = false, showUrgencyAction = false,
        passMustFailure = false, showRetractTarget = false, showFayAwayDefencer = false,
        passMustAggravateRotate = false, passMustNotAggravateRotate = false, showPassAggravateRotate = false,
        useBlindPass = false, showPassChangeToPassThrough = false, showSupplyCrossRunHorizontal = false,
        passWithoutAggravateRotate = false, showSmartFlipPass = false, passMustSmartFlip = false,
        Coach_Display_EventAxis = false, Coach_Display_EventCurrent = false, LogArea3DCheckCount = false,
        CompareHighFreqMotion = false;
    // Nested structs appear here under their member names, matchToolsSwitches and
    // chooseOneGetBall, and list their own contents in their own FIELDS.
    FIELDS(DebugSwichConfig, logInterferePlayer, showShootDefenceDebug, IsShowPassFastStopLog, Toggle_PassFastStopFault,
        usePieceModelInBattle, draw_needGoBackLineCalReferLine, log_fixPositionWithRelativeDistance_PlayerId,
        log_fixPositionWithKeepMiddle_PlayerId, pveAIUseManualDefenceAllTheTime, showRuntimeNeedGoDefenseBackLine,
        Open_OwnStrategyDefence, Log_ReadyControllerShake, Log_BackCountChange, log_defencelevel, stopBallLogNoInput,
        GUIDisplay_FrameIndex, Log_DribbleGestureFeintBallDir, LogInputCmdPress, LogInputCmdPress_Option,
        LogPlayerAutoMotionBlend02, LogShootGK, LogFreeMoveActionCount, LogFreeMoveTransAnyOneBreak,
        LogDribbleKickTargetSpeed, LogFaceDefenceChangeTime, LogThourghTimeChange, LogCapsuleKick, LogPassCount,
        appChannelTest, usedNarrator, Open_MusicListener, Open_EnergyLog, Open_StopInputCorrect,
        hidePlayerNameAndArrowInBattle, Open_DefenceLevel, Open_DefenceGoalSpeed, Open_BuffLog, useNbrBaseShaderInMatch,
        Open_StopPropertySpeedCorrect, Open_Run2ShoveLine, Log_DefenderHelp_ID, Log_MeetPoint_ID,
        Open_ShoveDefenderHelper, Open_DefenceArea, Open_ShootShove, Open_PenaltyKickMode, Log_FreeMoveTransFake,
        Log_FreeMoveTransID, Log_FreeMoveFreeStopID, Open_SupplyCrossRegion, Open_CardYellowTest, Open_FoulTest,
        Log_AttackHeat, Log_Dribble, Display_GKSaveArea, Line_PlayerForward, Line_PlayerTargetForward,
        Line_PlayerSpeedForward, Toggle_ShowArea2DBox, Toggle_ShowArea3DBox, Toggle_ShowArea3DBox_yellow,
        Toggle_LogBlueBox, Toggle_LogArea3DPatchTime, Area3DWhiteList, Toggle_ShowBallBlockedBasePositionCalculate,
        Toogle_DebugGUI, Toggle_ShootPositionDebugLine, Toggle_BallTrack, Toggle_AIControll,
        Toggle_ShowDefenceFreeMoveArea, Toggle_ShutOurGetBall, Toggle_ShutAIGetBall, Toggle_ShowBasePoint,
        Toggle_LogSpeedOffset, Toggle_DisplayName_Pos, ChecKBallPredictTime, EnableQuickKickBall,
        IsDebugPassThrougPointCorrect, Toggle_XReseter, Toggle_NewAvoidPlayerLog, Toggle_PassKickFaultReasonLog,
        Toggle_DefenceNoController, Toggle_FreeMoveVagueCircle, Log_SpeedRateInfo, Log_PassTarget, closeTBAI,
        Toggle_ProtectedStopball, Toggle_BallPathSafetyDebug, Toggle_DisplayArrow, Toggle_DribbleDelayLog, Log_X1X2,
        Log_AIGetBall, Log_AccelerateInfo, Log_ExpectGoalChange, Time_ExpectGoalChange, Log_CurrentGoalChange,
        Time_CurrentGoalChange, CloseControllerLogGoalChange, Log_TargetPointChange, Time_TargetPointChange,
        Log_ActionChange, Time_ActionChange, ID_ActionChange, Log_MoveTypeChange, Time_MoveTypeChange,
        ID_MoveTypeChange, Log_KickSpeedLimit, Open_IKDraw, Open_GKCatch, Open_AvoidBallCircle,
        Toggle_ShowClickUIComponentPath, matchToolsSwitches, log_passThroughPoint, Log_PassThroughTarget,
        debugScreenOrientation, Log_GKCatchingBallPoint, collectPlayerVelocity, collectPlayerAnimationChangeInfo,
        ChangeDefenceController, PassPointSafe, PassRetract, log_PassSafeJudge, infinityGuide, isAttackingPreChange,
        SupplyUnreasonable, debugNewPassChoosePlayer, printGetBallPoint, FutureControllerInAttacker, passChangeSpeed,
        Dribble_ForceCloseDefender, Dribble_ForceUrgency, Test_AnimatorStateSync, Random_Input, Log_StopAngleSpeed,
        showAdjustAngle, EnableSdkDetectLog, LockFarCamera, openConditionInNeedStopArea, closePhysical,
        LogLumenoPostResult, UseDynamicAILevel, Log_StopLastAnimMiss, timeTouch, farBallShoot, PSSBreakByAuthor,
        enableNarratorDebug, logXHttpRequestResponse, RunInTimeSpeedExpect, ProtectPassLineTempPoint,
        useInterruptAheadTime, passUseRetract, superGetBall, passPointOrigin, chooseOneGetBall, showLeak,
        showWaitPlayer, showOutriding, showUrgencyAction, passMustFailure, showRetractTarget, showFayAwayDefencer,
        passMustAggravateRotate, passMustNotAggravateRotate, showPassAggravateRotate, useBlindPass,
        showPassChangeToPassThrough, showSupplyCrossRunHorizontal, passWithoutAggravateRotate, showSmartFlipPass,
        passMustSmartFlip, Coach_Display_EventAxis, Coach_Display_EventCurrent, LogArea3DCheckCount,
        CompareHighFreqMotion)
};

/// New rules on trial.
struct TempSwitchConfig : XBaseLocalSetting<TempSwitchConfig> {
    // All start off, so a new rule applies only after it has been turned on. transPropertyAngle is
    // a flag like the others, despite a name that sounds like a number.
    bool tempSwitchGKIsBusy = false, tempSwitchPassBreak = false, tempSwitchSupplyCrossDisturbBall = false,
        tempSwitchPassSafeCross = false, tempSwitchPassFastAnimSelect = false,
        tempSwitchConservatismNotUnhurried = false, tempSwitchPassThroughCirculation = false,
        tempSwitchPassThroughAvoidOppGK = false, tempSwitchParryAfterBall = false,
        tempSwitchPassSafeControllerCrossRefTime = false, transPropertySwitch = false, transPropertyAngle = false;
    FIELDS(TempSwitchConfig, tempSwitchGKIsBusy, tempSwitchPassBreak, tempSwitchSupplyCrossDisturbBall,
        tempSwitchPassSafeCross, tempSwitchPassFastAnimSelect, tempSwitchConservatismNotUnhurried,
        tempSwitchPassThroughCirculation, tempSwitchPassThroughAvoidOppGK, tempSwitchParryAfterBall,
        tempSwitchPassSafeControllerCrossRefTime, transPropertySwitch, transPropertyAngle)
};

/// Parts of the game that are left out to measure the rest.
struct PerformanceTestConfig : XBaseLocalSetting<PerformanceTestConfig> {
    // True leaves the part out, so the starting values describe the complete game. Each part has
    // its own flag, and to measure one of them the others should stay as they are between two
    // runs.
    bool CloseDisplay = false, CloseCameraMain = false, CloseFightUI = false, CloseAudio = false;
    // An amount, not a switch, and the one member of this struct that does not start at false or
    // 0.
    int blendWeights = 4;
    bool CloseBodyAnimator = false, CloseCameraCull = false, CameraNoMove = false, CloseNarrator = false;
    // Starts at 0, and the struct has no flag that tells an unset seed from a seed of 0.
    int FixdRandomSeed = 0;
    // CloseAnimator and CloseBodyAnimator, like CloseCameraMiniMap and CloseMiniMap, are separate
    // flags. Setting one does not set the other in this struct.
    bool FpsUpload = false, CloseCloth = false, SkipEntry = false, CloseScene = false, ClosePlayerModel = false,
        CloseLogic = false, CloseAllUI = false, CloseMiniMap = false, CloseCameraMiniMap = false, CloseIK = false,
        CloseAnimator = false;
    FIELDS(PerformanceTestConfig, CloseDisplay, CloseCameraMain, CloseFightUI, CloseAudio, blendWeights,
        CloseBodyAnimator, CloseCameraCull, CameraNoMove, CloseNarrator, FixdRandomSeed, FpsUpload, CloseCloth,
        SkipEntry, CloseScene, ClosePlayerModel, CloseLogic, CloseAllUI, CloseMiniMap, CloseCameraMiniMap, CloseIK,
        CloseAnimator)
};
