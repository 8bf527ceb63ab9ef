#include "game/states/register.h"

#include "ai/register.h"
#include "animation/motion_files.h"
#include "coach/set_up.h"
#include "config/tables/files.h"
#include "engine/model_files.h"
#include "football/register.h"
#include "game/console/window_gm.h"
#include "resources/manager.h"
#include "ui/effects/register.h"
#include "ui/framework/view.h"
#include "ui/framework/windows.h"
#include "ui/scouting/scout_scene.h"
#include "ui/widgets/marquee.h"
#include "ui/widgets/safe_area.h"
#include "ui/windows/demo.h"
#include "ui/windows/match_screen.h"
#include "ui/windows/matching.h"
#include "ui/windows/notices.h"
#include "ui/windows/opening_video.h"
#include "ui/windows/signal_view.h"
#include "ui/windows/waiting.h"

void registerAllRecords() {
    registerFootballRecords();
    registerTables();
    registerTreeNodes();
    joinCoachMode();
    registerMotionRecords();
    engine::registerModelForms();
    registerResourceTypes();
    registerUIViews();
    registerEffects();
    registerNotices();
    registerWaitingWindows();
    registerMatchWindows();
    registerDemoWindows();
    registerScouting();
    registerMatchingWindows();
    registerWindow<Openning_Video>(Openning_Video::path);
    engine::registerType<SignalStrip>("SignalStrip");
    engine::registerType<IPhoneXAdaptive>("IPhoneXAdaptive");
    registerMarquee();
    registerConsole();
}
