#include "presentation/register.h"

#include "presentation/free_move_point.h"
#include "presentation/goal_net.h"
#include "presentation/match_on_screen.h"
#include "presentation/scene_parts.h"

void registerPresentationTypes() {
    engine::registerType<XClothDoor>("XClothDoor");
    engine::registerType<CameFollowParam>("CameFollowParam");
    engine::registerType<CameraFlight>("CameraFlight");
    engine::registerType<FreeMoveShow>("FreeMoveShow");
    engine::registerType<PlayerFlag>("PlayerFlag");
    engine::registerType<PlayerMainLight>("PlayerMainLight");
    engine::registerType<BoundsScaler>("BoundsScaler");
}
