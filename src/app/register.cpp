#include "app/register.h"

#include "animation/motion_files.h"
#include "app/console/record_player.h"
#include "app/console/window_gm.h"
#include "coach/set_up.h"
#include "config/tables/files.h"
#include "engine/model_files.h"
#include "football/register.h"
#include "match/leaves/register.h"
#include "presentation/looks/model_data.h"
#include "resources/manager.h"
#include "serialization/registry.h"
#include "ui/effects/register.h"
#include "ui/framework/view.h"
#include "ui/scouting/scout_scene.h"
#include "ui/windows/control_layout.h"
#include "ui/windows/demo.h"
#include "ui/windows/match_screen.h"
#include "ui/windows/notices.h"
#include "ui/windows/waiting.h"

static void registerLooks() {
    registerRecords<ColorRGB, PlayerModelDataUnit, PlayerModelFaceTexFilePathPack, PlayerModelFaceTexData, PlayerModelData,
                    PlayerModelDataPack, PlayerModelShoesDataPack, PinchFaceSrcData>();
    registerAs<PinchFaceColorRGB>("PinchFaceColorRGB");
    registerAs<PinchFaceColorRGBA>("PinchFaceColorRGBA");
}

void registerAllRecords() {
    registerFootballRecords();
    registerTables();
    registerTreeNodes();
    joinCoachMode();
    registerMotionRecords();
    engine::registerModelForms();
    registerLooks();
    registerControlLayouts();
    registerResourceTypes();
    registerUIViews();
    registerEffects();
    registerNotices();
    registerWaitingWindows();
    registerMatchWindows();
    registerDemoWindows();
    registerScouting();
    registerConsole();
    registerRecordPlayer();
}
