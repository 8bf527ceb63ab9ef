/*
 * Binds the name of each table file to the C++ row class that its contents are read into, and
 * makes these row classes known to the serialization registry. Two small templates build an entry
 * at compile time from a row class and a name. An entry carries type-erased means to create the
 * vector of rows and to finish a single row, so code that walks the list needs no row class.
 * `tableFiles` hands the list out, and `registerTables` takes the types from the same list, then
 * adds further row classes by name. A new table thus needs its header here and one line in the
 * list.
 */
#include "config/tables/files.h"

#include "config/tables/animation.h"
#include "config/tables/camera.h"
#include "config/tables/celebration.h"
#include "config/tables/coach.h"
#include "config/tables/contact.h"
#include "config/tables/difficulty.h"
#include "config/tables/dribble.h"
#include "config/tables/energy.h"
#include "config/tables/flags.h"
#include "config/tables/formation.h"
#include "config/tables/free_move.h"
#include "config/tables/goalkeeper.h"
#include "config/tables/lobby.h"
#include "config/tables/moves.h"
#include "config/tables/pass.h"
#include "config/tables/shot.h"
#include "config/tables/stop_ball.h"
#include "config/tables/story.h"
#include "config/tables/support.h"
#include "config/tables/surroundings.h"
#include "config/tables/tackle.h"
#include "config/tables/training.h"
#include "config/tables/unread.h"
#include "serialization/registry.h"

// Builds the entry for a file whose rows are of class `Row`. It is where the row class is last
// known: what leaves is a description of the type and plain functions that work through `void`
// pointers. `array` is only recorded in the entry. It does not change the container, which is a
// `std::vector<Row>` either way. The function must remain usable in constant expressions, because
// the list below is `constexpr`; a lambda with a capture, for example, would no longer convert to
// the function pointers stored here.
template <class Row, bool array> constexpr TableFile fileOf(const char* name) {
    using Rows = std::vector<Row>;
    // Makes an empty vector on each call, so two loads of one file never share rows. The
    // `shared_ptr<void>` hides the type but keeps the deleter of `std::make_shared<Rows>`, so the
    // vector and its rows are destroyed properly by an owner that knows nothing of `Row`. Whoever
    // casts the pointer back must cast to `std::vector<Row>` with the row class of the same entry;
    // nothing checks this at run time.
    const auto make = []() -> std::shared_ptr<void> { return std::make_shared<Rows>(); };
    // The initialisers go by position, so their order must match the members of `TableFile`. The
    // type described is that of the whole vector, not of one row; `registerTables` gets from it to
    // the row through `item`. The last member starts as null, which stands for rows that need no
    // work after loading.
    TableFile file{name, &typeOf<Rows>, make, array, nullptr};
    // Only row classes with an `Init` get this function. For others, such as
    // `AgileTimeConfigItem`, the branch is dropped at compile time and `init` stays null, so it
    // must be tested before a call. An inherited `Init` counts too. The argument is the address of
    // one row, not of the vector that `make` returns. It may run just once for a row:
    // `FoulShowActionDataConfigItem` moves its `animName` out while hashing, so a second call
    // would hash "Base.Relax." alone and overwrite the good value. Exceptions, such as that for
    // half a place in `CoachScriptReplacementConfigItem`, pass through to the caller.
    if constexpr (requires(Row row) { row.Init(); }) file.init = [](void* row) { static_cast<Row*>(row)->Init(); };
    return file;
}
// An entry with the `array` flag off. `Row` has to be named at each use, since nothing in the
// argument lets the compiler deduce it; the file name is not checked against it, so a wrong
// pairing still compiles.
template <class Row> constexpr TableFile listOf(const char* name) { return fileOf<Row, false>(name); }
// The same with the flag on, as for "match/Area3DData". The flag belongs to the file and not to
// the row class, so it has to be chosen anew for each name, even where a class is used again.
template <class Row> constexpr TableFile arrayOf(const char* name) { return fileOf<Row, true>(name); }

// One line for each file, grouped by the header that declares its row class. Names are paths
// without an extension, and some have no folder, such as "emoji". A name can't be derived from the
// class: "lobby/footballers" holds `FootballerConfigItem`, and "coach/CameraConfig" shares
// `BattleCameraConfigConfigItem` with "match/BattleCameraConfig". Files with the same columns
// share one class, so `PassThroughSpeedDataConfigItem` stands in twelve lines; a column added to
// it is a column of all twelve files. The list is a compile-time constant, ready before any code
// runs.
static constexpr TableFile files[] = {
    // pass.h
    arrayOf<PassActionDataConfigItem>("match/PassActionData"),
    listOf<PassHighActionDataConfigItem>("match/PassHighActionData"),
    listOf<PassCenterActionDataConfigItem>("match/PassCenterActionData"),
    listOf<PassHeadActionDataConfigItem>("match/PassHeadActionData"),
    listOf<PassHeadHighActionDataConfigItem>("match/PassHeadHighActionData"),
    listOf<PassHeadCenterActionDataConfigItem>("match/PassHeadCenterActionData"),
    listOf<FakeHeadActionDataConfigItem>("match/FakeHeadActionData"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassThroughSpeedData1"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassThroughSpeedData2"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassThroughSpeedData3"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassFastSpeedData1"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassFastSpeedData2"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassFastSpeedData3"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassThroughSpeedDataSlow1"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/PassThroughSpeedDataSlow2"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/SmartFlipPassSpeedData1"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/SmartFlipPassSpeedData2"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/AggravateRotateSmartFlipPassSpeedData1"),
    arrayOf<PassThroughSpeedDataConfigItem>("match/AggravateRotateSmartFlipPassSpeedData2"),
    arrayOf<PassThroughHighSpeedDataConfigItem>("match/PassThroughHighSpeedData"),
    arrayOf<PassThroughHighSpeedDataConfigItem>("match/PassHighSpeedData"),
    arrayOf<PassThroughHighSpeedDataConfigItem>("match/PassHighLowPuntMiddle"),
    arrayOf<PassThroughHighSpeedDataConfigItem>("match/PassHighLowPuntBigFoot"),
    arrayOf<PassHighSpeedDataBioConfigItem>("match/PassHighSpeedDataBio"),
    listOf<passHighHeadSpeedConfigItem>("match/passHighHeadSpeed"),
    listOf<ClearanceActionDataConfigItem>("match/ClearanceActionData"),
    listOf<ClearanceHeadActionDataConfigItem>("match/ClearanceHeadActionData"),
    // shot.h
    listOf<ShootActionDataConfigItem>("match/ShootActionData"),
    listOf<ShootHeadActionDataConfigItem>("match/ShootHeadActionData"),
    listOf<ShootSpeedConfigItem>("match/ShootSpeed"),
    listOf<ShootingNoGoalActionDataConfigItem>("match/ShootingNoGoalActionData"),
    // stop_ball.h
    listOf<StopBallActionDataConfigItem>("match/StopBallActionData"),
    listOf<StopBallActionDataConfigItem>("match/StopBallActionCloseLineData"),
    listOf<StopBallActionDataConfigItem>("match/StopBallHighSpeedActionData"),
    listOf<StopBallActionDataConfigItem>("match/StopBallThroughActionData"),
    listOf<StopBallProtectedActionDataConfigItem>("match/StopBallProtectedActionData"),
    listOf<StopBallSpeedDataConfigItem>("match/StopBallSpeedData"),
    listOf<StopActionConfigItem>("match/StopAction"),
    listOf<StopActionDataConfigItem>("match/StopActionData"),
    // tackle.h
    listOf<StealActionDataConfigItem>("match/StealActionData"),
    listOf<StealActionDirectionDataConfigItem>("match/StealActionDirectionData"),
    listOf<StealSpeedDataConfigItem>("match/StealSpeedData"),
    listOf<PredictStealConfigItem>("match/PredictSteal"),
    listOf<SlideTackleActionDataConfigItem>("match/SlideTackleActionData"),
    listOf<SlideTackleGetupDataConfigItem>("match/SlideTackleGetupData"),
    arrayOf<SlideTackleFakeActionDataConfigItem>("match/SlideTackleFakeActionData"),
    listOf<StepBlockDataConfigItem>("match/StepBlockData"),
    listOf<InterceptActionDataConfigItem>("match/InterceptActionData"),
    listOf<InterceptUrgencyActionDataConfigItem>("match/InterceptUrgencyActionData"),
    listOf<InterceptShootActionDataConfigItem>("match/InterceptShootActionData"),
    listOf<InterceptBallActiveActionDataConfigItem>("match/InterceptBallActiveActionData"),
    // goalkeeper.h
    listOf<GkSaveActionDataConfigItem>("match/GkSaveActionData"),
    listOf<GkCatchBallMoveConfigItem>("match/GkCatchBallMove"),
    listOf<GKCatchSuccessValueConfigItem>("match/GKCatchSuccessValue"),
    listOf<GkCatchBallFailConfigItem>("match/GkCatchBallFail"),
    arrayOf<GKHandThrowSpeedDataConfigItem>("match/GKHandThrowSpeedData"),
    arrayOf<GkSavePenalty2ConfigItem>("match/GkSavePenalty2"),
    listOf<WaitingForFreeKickGKActionDataConfigItem>("match/WaitingForFreeKickGKActionData"),
    // dribble.h
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleProtectKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleStopAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleCloseDefencerKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleCloselineKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleSkillKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleKickNoCtrlAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleshoveKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleTrainKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleCtrlSpdKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleToAttackKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleToAttackHoldKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleSpikeKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleSpikeNoCtrlKickAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleKickLowFreqAreaData"),
    listOf<DribbleKickAreaDataConfigItem>("match/DribbleKickAfterFakeAreaData"),
    arrayOf<DribbleAccelerationDataConfigItem>("match/DribbleAccelerationData"),
    listOf<DribbleReactionFrameConfigItem>("match/DribbleReactionFrame"),
    // free_move.h
    listOf<FreeMovesDataConfigItem>("match/FreeMovesData"),
    arrayOf<FreeMovesCategoryConfigItem>("match/FreeMovesCategory"),
    listOf<FreeMovesStopDisConfigItem>("match/FreeMovesStopDis"),
    listOf<LinesmanMovesDataConfigItem>("match/LinesmanMovesData"),
    listOf<PlayerMoveTypeDataConfigItem>("match/PlayerMoveTypeData"),
    listOf<FreeMoveIdleActionDataConfigItem>("match/FreeMoveIdleActionData"),
    listOf<FreeMoveIdleActionDataConfigItem>("match/WarmUpActionData"),
    listOf<EntryActionDataConfigItem>("match/EntryActionData"),
    listOf<FreeMoveLoopActionDataConfigItem>("match/FreeMoveLoopActionData"),
    listOf<FreeMoveLoopActionCutinPointConfigItem>("match/FreeMoveLoopActionCutinPoint"),
    listOf<FreeMoveVagueTopGoalConfigItem>("match/FreeMoveVagueTopGoal"),
    arrayOf<FreeMovesArrivePointDataConfigItem>("match/FreeMovesArrivePointData"),
    arrayOf<TransMoveEndSpeedDataConfigItem>("match/TransMoveEndSpeedData"),
    listOf<TransMoveActionData1ConfigItem>("match/TransMoveActionData1"),
    listOf<TransMoveActionData2ConfigItem>("match/TransMoveActionData2"),
    listOf<multiActionConfigItem>("match/multiAction"),
    listOf<WhiteList_FixdTurnConfigItem>("match/WhiteList_FixdTurn"),
    listOf<RuntoPointDataConfigItem>("match/RuntoPointData"),
    // moves.h
    listOf<SpmoveActionDataConfigItem>("match/SpmoveActionData"),
    listOf<SpmoveConfigConfigItem>("match/SpmoveConfig"),
    listOf<GestureConfigItem>("match/Gesture"),
    // contact.h
    arrayOf<Area3DDataConfigItem>("match/Area3DData"),
    listOf<Area2DDataConfigItem>("match/Area2DData"),
    listOf<AvoidActionDataConfigItem>("match/AvoidActionData"),
    listOf<BufferAndPushActionDataConfigItem>("match/BufferAndPushActionData"),
    listOf<AvoidBallDataConfigItem>("match/AvoidBallData"),
    listOf<AvoidJumpActionDataConfigItem>("match/AvoidJumpActionData"),
    listOf<blockoutmoveactiondataConfigItem>("match/blockoutmoveactiondata"),
    listOf<BodyCapsuleConfigItem>("match/BodyCapsule"),
    listOf<CollisionDataConfigItem>("match/CollisionData"),
    listOf<PhysicShoveDataConfigItem>("match/PhysicShoveData"),
    // animation.h
    listOf<ActionFitDataConfigItem>("match/ActionFitData"),
    listOf<ActionFitDataConfigItem>("match/ActionFitData_fixed"),
    listOf<ActionSpeedDataConfigItem>("match/ActionSpeedData"),
    listOf<AgileTimeConfigItem>("match/AgileTime"),
    listOf<IKDataConfigItem>("match/IKData"),
    listOf<ikup_nostable_animelistConfigItem>("match/ikup_nostable_animelist"),
    listOf<InterruptDataConfigItem>("match/InterruptData"),
    listOf<InterrupGoalListConfigItem>("match/InterrupGoalList"),
    // celebration.h
    listOf<RelaxDataConfigItem>("match/RelaxData"),
    listOf<RelaxActionDataConfigItem>("match/RelaxActionData"),
    listOf<FinalRelaxDataConfigItem>("match/FinalRelaxData"),
    listOf<FoulShowActionDataConfigItem>("match/FoulShowActionData"),
    listOf<PlayerFoulShowActionDataConfigItem>("match/PlayerFoulShowActionData"),
    listOf<CelebrateDefenceActionDataConfigItem>("match/CelebrateDefenceActionData"),
    listOf<CelebrateGetScorePlayerDataConfigItem>("match/CelebrateGetScorePlayerData"),
    listOf<CelebrateGetScorePlayerTypeConfigItem>("match/CelebrateGetScorePlayerType"),
    listOf<CelebrateAttackPlayerDataConfigItem>("match/CelebrateAttackPlayerData"),
    // formation.h
    listOf<FormationPlayersRankConfigItem>("match/Formation/FormationPlayersRank"),
    listOf<FormationAddedLogicConfigItem>("match/Formation/FormationAddedLogic"),
    listOf<FormationCoverConfigItem>("match/Formation/FormationCover"),
    listOf<FormationPhysicalConfigItem>("match/Formation/FormationPhysical"),
    listOf<FormationFreeKickPlayersPositionConfigItem>("match/Formation/FormationFreeKickPlayersPosition"),
    listOf<FormationFreeKickRankConfigItem>("match/Formation/FormationFreeKickRank"),
    listOf<PlayersSupplyDistanceConfigItem>("match/Formation/PlayersSupplyDistance"),
    listOf<FormationAttackTranspositionConfigItem>("match/Formation/FormationAttackTransposition"),
    listOf<FormationCommonTranspositionConfigItem>("match/Formation/FormationCommonTransposition"),
    // support.h
    listOf<PlayersCoordinatesOnCornerKickConfigItem>("match/PlayersCoordinatesOnCornerKick"),
    listOf<PlayersPositionOnCornerKickConfigItem>("match/PlayersPositionOnCornerKick"),
    listOf<SupplyHarmonizeDefenceConfigItem>("match/SupplyHarmonizeDefence"),
    listOf<SupplyJobBoddingConfigItem>("match/SupplyJobBodding"),
    listOf<SupplyPointKillRuleConfigItem>("match/SupplyPointKillRule"),
    listOf<DefenceFlashVagueConfigItem>("match/DefenceFlashVague"),
    // difficulty.h
    listOf<AiTeamLevelConfigItem>("match/Difficulty/AiTeamLevel"),
    listOf<LevelAttConfigItem>("match/Difficulty/LevelAtt"),
    listOf<DynamicDifficultyConfigItem>("match/Difficulty/DynamicDifficulty"),
    listOf<PropertyDifficultyLimitConfigItem>("match/Difficulty/PropertyDifficultyLimit"),
    listOf<aivsai_configConfigItem>("aivsai_config"),
    listOf<DoubleAIConfigItem>("match/DoubleAI"),
    // flags.h
    listOf<XGoalTypeEnumConfigItem>("match/XGoalTypeEnum"),
    listOf<XGoalHeadTypeEnumConfigItem>("match/XGoalHeadTypeEnum"),
    listOf<MatchStateConfigConfigItem>("match/MatchStateConfig"),
    listOf<MatchStateDeadConfigItem>("match/MatchStateDead"),
    // energy.h
    arrayOf<EnergyTypeConfigItem>("match/EnergyType"),
    listOf<BufferConfigItem>("match/Buffer"),
    // training.h
    arrayOf<MatchTrainConfigItem>("match/MatchTrain"),
    arrayOf<QorShootTrainPlayerPropConfigItem>("match/QorShootTrainPlayerProp"),
    arrayOf<QorShootTrainShootPropConfigItem>("match/QorShootTrainShootProp"),
    listOf<TestAccelerationConfigItem>("match/Practice/TestAcceleration"),
    listOf<TestSprintSpeedConfigItem>("match/Practice/TestSprintSpeed"),
    // coach.h
    arrayOf<CoachHightLightConfigItem>("coach/CoachHightLight"),
    listOf<CoachPlayBackConfigItem>("coach/CoachPlayBack"),
    listOf<CoachRecorderConfigItem>("coach/CoachRecorder"),
    listOf<CoachRecorderCameraConfigItem>("coach/CoachRecorderCamera"),
    arrayOf<CoachScriptReplacementConfigItem>("coach/CoachScriptReplacement"),
    arrayOf<CoachShootSpeedConfigItem>("coach/CoachShootSpeed"),
    listOf<CoachTemporaryScriptConfigItem>("coach/CoachTemporaryScript"),
    listOf<CoachXGoalHeadTypeEnumConfigItem>("coach/CoachXGoalHeadTypeEnum"),
    listOf<CoachXGoalTypeEnumConfigItem>("coach/CoachXGoalTypeEnum"),
    arrayOf<FreeMoveArriveDisConfigItem>("coach/FreeMoveArriveDis"),
    arrayOf<CanKickBallDisConfigItem>("coach/CanKickBallDis"),
    // camera.h
    listOf<BattleCameraConfigConfigItem>("match/BattleCameraConfig"),
    listOf<BattleCameraConfigConfigItem>("coach/CameraConfig"),
    listOf<OpeningCameraConfigItem>("OpeningCamera"),
    listOf<OpeningUIConfigItem>("OpeningUI"),
    listOf<LockCameraDataConfigItem>("LockCameraData"),
    listOf<ReplayLensConfigItem>("match/ReplayLens"),
    // surroundings.h
    arrayOf<advertising_boardConfigItem>("match/advertising_board"),
    listOf<SoundEffectConfigItem>("SoundEffect"),
    listOf<emojiConfigItem>("emoji"),
    listOf<NarratorEventConfigItem>("match/NarratorEvent"),
    // lobby.h
    listOf<FootballerConfigItem>("lobby/footballers"),
    listOf<AITeamConfigData>("lobby/t_ai_team_config"),
    listOf<AIClothColorConfigData>("lobby/ai_cloth_color_config"),
    listOf<DefaultValueData>("lobby/default_value"),
    listOf<MatchPropertyConfig>("lobby/match_property_config"),
    listOf<function_openConfigItem>("lobby/function_open"),
    // story.h
    arrayOf<StoryListConfigItem>("match/StoryList"),
    arrayOf<StoryLogicConfigItem>("match/StoryLogic"),
    arrayOf<StoryBarrierConfigItem>("match/StoryBarrier"),
};

// A view of the list itself, without a copy. The array has static storage, so the span and
// pointers to its entries stay valid for the whole run, and the entries can't be changed through
// it. The length comes from the array and grows with it.
std::span<const TableFile> tableFiles() { return files; }

// Makes the row classes known to the registry in two steps: first those that the file list names,
// then those that are given by name alone. It reads no file and creates no rows; it needs only the
// type descriptions.
void registerTables() {
    // A row class comes up once for each of its files, so the registry is handed the same type
    // repeatedly: `DribbleKickAreaDataConfigItem` sixteen times, with equal contents each time.
    // Nothing here filters such repeats.
    for (const TableFile& file : files) {
        // Puts together what the registry wants from the entry: the row's own name, the type of
        // one element of the vector, and its class description. The name is that of the row class
        // and not that of the file, which is why files that share a class also share this name.
        const Registered row{file.row().name, file.rows->item, file.row().cls};
        // The call takes a pointer and a count, here a single record. `row` is a local of this
        // pass of the loop, so the pointer is good only until the pass ends.
        registerTypes({&row, 1});
    }
    // Row classes that are registered directly, without going through the file list. Some have a
    // name much like that of a listed file which is read with another class:
    // "match/StopBallActionCloseLineData" yields `StopBallActionDataConfigItem`, while
    // `StopBallActionCloseLineDataConfigItem` is registered only here. Being in this list
    // therefore doesn't give a class a file; that takes a line in `files`. The two lists may
    // overlap, as they do for `function_openConfigItem`. Each class must be complete at this
    // point, so its header has to be included above.
    registerRecords<
        CameraConfigConfigItem, ai_cloth_color_configConfigItem, cloth_default_valueConfigItem,
        emblem_configConfigItem, emblem_listConfigItem, emblem_page_openConfigItem, emblem_team_configConfigItem,
        emblem_unit_openConfigItem, PlayerHighModelConfigItem, PlayerLowModelConfigItem,
        NarratorConditionConfigItem, NarratorEventListConfigItem, NarratorFunctionListConfigItem,
        guide_configConfigItem, PassSpeedDataConfigItem, passHighSpeedConfigItem,
        StopBallActionCloseLineDataConfigItem, StopBallThroughActionDataConfigItem, StealActionEmptyConfigItem,
        FakeStealConfigItem, FakeSlideTackleConfigItem, GkSavePenalty1ConfigItem,
        DribbleTrainKickAreaDataConfigItem, DribbleSpeedDataConfigItem, FreeMoveBlendTreeDataConfigItem,
        UrgencyStopActionConfigItem, BodyAnimationConfigItem, BallInOutDataConfigItem,
        ActionFitData_fixedConfigItem, AnimationClipExportConfigItem, AnimationClipMapSourceConfigItem,
        AnimationClipMapSource2ConfigItem, ExitTimeConfigItem, IKLockFootConfigItem, LevelDefControlConfigItem,
        LevelDefNoControlConfigItem, buff_dataConfigItem, PlayerAttributeConfigItem,
        QorShootTrainShootPosConfigItem, SpeedLimitTrainConfigItem, practice_infoConfigItem, account_expConfigItem,
        account_headiconConfigItem, growth_configConfigItem, vip_configConfigItem, title_dataConfigItem,
        reward_configConfigItem, active_rewardConfigItem, task_configConfigItem, mail_configConfigItem,
        post_configConfigItem, match_chatConfigItem, default_valueConfigItem, tacticscard_configConfigItem,
        eventConfigItem, event_local_matchConfigItem, time_eventConfigItem, ladder_battle_eventConfigItem,
        ladder_buy_timeConfigItem, ladder_rewardConfigItem, rank_configConfigItem, rank_placement_configConfigItem,
        localmatchConfigItem, localmatch_newsConfigItem, localmatch_scoreConfigItem, Scout_configConfigItem,
        Scout_pack_configConfigItem, footballer_quality_grade_dataConfigItem, sell_player_configConfigItem,
        train_configConfigItem, lineup_default_valueConfigItem, error_code_mapConfigItem, event_rankConfigItem,
        function_openConfigItem>();
}
