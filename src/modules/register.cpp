#include "modules/register.h"

#include "modules/abilities.h"
#include "modules/animation_lists.h"
#include "modules/formations.h"
#include "modules/free_move.h"
#include "modules/ground_data.h"
#include "modules/match_data.h"

template <class... Modules> static void joinAll() { (ModuleManager::join<Modules>(), ...); }

void joinMatchModules() {
    joinAll<GroundDataModule, MatchDataModule, SpmoveModule, BufferModule, IKDataModule, FreeMoveTypeMoudle,
            FreeMovesStopDisMoudle, TransMoveActionData2Module, FormationModule>();
}
