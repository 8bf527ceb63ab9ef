#include "presentation/coach/on_screen.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "config/tables/coach.h"
#include "engine/input.h"
#include "presentation/team_emblems.h"

void CoachOnScreen::begin(CGameMatch& match) {
    playMusic(murmur);
    camera = std::make_unique<CGameCamera>(match);
    cover = std::make_unique<PictureCover>(*match.matchInfo.teamA, *match.matchInfo.teamB);
    grass = GrassSimulator::grow(false);
    const engine::Handle<engine::Node> set = engine::findNode("cameraset");
    const engine::Handle<engine::Node> node = set ? set->child("cameraAnim") : set;
    const auto cameras = node ? node->all<engine::Camera>(engine::Inactive::see) : std::vector<engine::Handle<engine::Camera>>();
    flying = cameras.empty() ? engine::Handle<engine::Camera>() : cameras.front();
}

engine::Handle<engine::Camera> CoachOnScreen::seenBy() const {
    const bool isOff = !camera->camera || !camera->camera->on();
    return isOff && flying && flying->node->activeInTree() ? flying : camera->camera;
}

void CoachOnScreen::end() {
    playCrowd(0);
    uncover();
    camera = nullptr;
}

void CoachOnScreen::onRenderUpdate(float lerp, float deltaTime) {
    if (!camera) return;
    const CoachRecorderConfigItem* const clip = camera->match.playMode == coach::PlayMode::HD ? camera->match.HDConf : nullptr;
    hasPressed = engine::input::anyDown() && clip && clip->type == int(CoachRecorderType::Entry);
    camera->onRenderUpdate(lerp, deltaTime);
    if (grass) grass->onRenderUpdate(seenBy());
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
