#include "presentation/register.h"

#include "presentation/goal_net.h"

void registerPresentationTypes() {
    engine::registerType<XClothDoor>("XClothDoor");
}
