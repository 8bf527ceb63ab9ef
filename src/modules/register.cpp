#include "modules/register.h"

#include "modules/abilities.h"
#include "modules/animation_lists.h"
#include "modules/contacts.h"
#include "modules/difficulty.h"
#include "modules/formations.h"
#include "modules/free_move.h"
#include "modules/goal_tables.h"
#include "modules/ground_data.h"
#include "modules/match_data.h"
#include "modules/motion.h"
#include "modules/touch_areas.h"

void joinMatchModules() {
    ModuleManager::join<QAVMotionModule>();
}
