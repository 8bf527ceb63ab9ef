#include "match/register.h"

#include "animation/motions.h"
#include "match/pitch/grounds.h"
#include "match/running/arrival_times.h"
#include "match/running/free_move.h"
#include "match/team/difficulty.h"
#include "match/touches/ball_stops.h"
#include "match/touches/contacts.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/gestures.h"
#include "match/touches/goalkeeping.h"
#include "match/touches/passes.h"
#include "match/touches/shots.h"
#include "match/touches/sidesteps.h"
#include "match/touches/tackles.h"
#include "match/touches/touch_areas.h"
#include "modules/abilities.h"
#include "modules/animation_lists.h"
#include "modules/cameras.h"
#include "modules/celebration.h"
#include "modules/corner_kicks.h"
#include "modules/defending.h"
#include "modules/formations.h"
#include "modules/goal_tables.h"
#include "modules/local_settings.h"
#include "modules/match_data.h"
#include "modules/relaxing.h"
#include "modules/replays.h"
#include "modules/supports.h"

template <class... Modules> static void joinAll() { (ModuleManager::join<Modules>(), ...); }

void joinMatchModules() {
    joinAll<QAVMotionModule>();                        // the rest needs it, and it takes longest
    joinAll<LocalSettingModule, GroundDataModule, MatchDataModule, SpmoveModule, BufferModule, IKDataModule,
            AgileTimeDataModule, FixdTurnWhiteListModule,
            FreeMoveTypeMoudle, LinesmanMovesDataMoudle, FreeMovesStopDisMoudle, TransMoveActionData2Module, FormationModule,
            XGoalTypeEnumModule, PlayerDataModule,
            InterruptDataModule, Area3DDataModule, Area2DDataModule, CollisionDataModule, BlockOutModule,
            AvoidBallDataModule, AvoidDataModule, StepBlockModule, BodyCapsuleModule, AutoDifficultyModule,
            RunToPointModule, FreeMoveVagueTopGoalModule,
            CameraModule, BattleCameraConfigModule, CornerKickAttackPositionModule, GestureDataModule,
            RelaxActionModule, SupplyPointModule, DribbleAreaDataModule, StopBallActionDataModule,
            StopBallProtectedActionDataModule, StopBallSpeedDataModule, PassActionDataModule, PassHighActionDataModule,
            PassHeadActionDataModule, PassHighHeadActionDataModule>();
    joinAll<StealActionDataModule, InterceptActionDataModule, SlideTackleActionDataModule>();
    joinAll<ShootActionDataModule, ShootHeadModule, ShootSpeedModule, ShootingNoGoalModule, ClearanceActionDataModule,
            ClearanceHeadActionDataModule>();
    joinAll<GkSaveAreaModule, GKSavePenaltyModule, GKDataModule, DefendModule, ReplayDataModule>();
}
