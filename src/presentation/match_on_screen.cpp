#include "presentation/match_on_screen.h"

void MatchOnScreen::changeCamera(const CameraShot& shot) {
    if (!camera) return;
    using enum CameraStateEnum;
    if (shot.onlyIfNew || shot.state == Normal) return camera->changeState_NotEqual(shot.state);
    if (shot.state == FollowPlayer) return camera->changeState(shot.state, shot.player);
    if (shot.state == Feature) return camera->changeState(shot.state, CloseUp{shot.player, shot.close});
    camera->changeState(shot.state);
}
