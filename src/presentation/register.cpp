#include "presentation/register.h"

#include "presentation/goal_net.h"
#include "presentation/match_on_screen.h"

void registerPresentationTypes() {
    engine::registerType<XClothDoor>("XClothDoor");
    engine::registerType<CameFollowParam>("CameFollowParam");
    engine::registerType<CameraFlight>("CameraFlight");
}
