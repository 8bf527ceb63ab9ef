#include "modules/register.h"

#include "modules/abilities.h"
#include "modules/animation_lists.h"
#include "modules/arrivals.h"
#include "modules/avoiding.h"
#include "modules/ball_stops.h"
#include "modules/cameras.h"
#include "modules/celebration.h"
#include "modules/contacts.h"
#include "modules/corner_kicks.h"
#include "modules/defending.h"
#include "modules/difficulty.h"
#include "modules/dribble_touches.h"
#include "modules/formations.h"
#include "modules/free_move.h"
#include "modules/gestures.h"
#include "modules/goal_tables.h"
#include "modules/goalkeeping.h"
#include "modules/ground_data.h"
#include "modules/local_settings.h"
#include "modules/match_data.h"
#include "modules/motion.h"
#include "modules/passes.h"
#include "modules/relaxing.h"
#include "modules/replays.h"
#include "modules/shots.h"
#include "modules/supports.h"
#include "modules/tackles.h"
#include "modules/touch_areas.h"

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
