#include "presentation/coach/on_screen.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "engine/input.h"
#include "presentation/team_emblems.h"

void CoachOnScreen::begin(CGameMatch& match) {
    camera = std::make_unique<CGameCamera>(match);
    cover = std::make_unique<PictureCover>();
}

void CoachOnScreen::end() {
    playCrowd(-1);
    camera = nullptr;
    cover = nullptr;
}

void CoachOnScreen::onRenderUpdate(float lerp, float deltaTime) {
    if (!camera) return;
    hasPressed = engine::input::anyDown() || (hasPressed && camera->match.GameStateType() == MatchStateEnum::eEntry);
    camera->onRenderUpdate(lerp, deltaTime);
    cover->onRenderUpdate(deltaTime);
}

/// Into a clip the picture draws near to the ball.
void CoachOnScreen::photographPicture() {
    SceneOnScreen::photographPicture();
    if (!camera || !camera->camera) return;
    const CGameMatch& match = camera->match;
    if (match.playMode != coach::PlayMode::HD || match.HDState != coach::HDModeState::CrossIn) return;
    const vec3 at = camera->camera->toView(toFloat(match.ball->position));
    cover->zoomTo({at.x, at.y});
}

void CoachOnScreen::showTeamEmblems() {
    if (camera) Fight_emblem::show(*camera->match.matchInfo.teamA, *camera->match.matchInfo.teamB);
}
