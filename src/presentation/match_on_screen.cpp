/*
 * Turns what the match asks for into camera work, marks on the grass, commentary and sound. begin
 * makes the parts for one match, logic frames then drive the play camera and the commentary, and
 * pictures drive the camera first and the rest after it. A camera of the stadium may take over:
 * the play camera is then switched off but keeps its states, and seenBy tells which one is
 * looking.
 */
#include "presentation/match_on_screen.h"

#include "config/tables/camera.h"
#include "core/clock.h"
#include "football/sync_setting.h"
#include "match/game_match.h"
#include "presentation/gamepad.h"
#include "presentation/render_time.h"
#include "presentation/team_emblems.h"
#include "resources/settings.h"

using namespace engine;

void MatchOnScreen::vibrate() {
    playSound2D(cheering);
    // Asked again at each call, so a gamepad plugged in during the match counts.
    GameSettingModule::supportsVibration = JoystickManager::HasJoystick();     // nothing else here can shake
    if (GameSettingModule::Instance().isGoalVibrateEnabled()) JoystickManager::Vibrate();
}

// ---- cameras of the stadium ----

void CameraFlight::play(std::string_view way) {
    // `flown` points into `ways`, so that list must not change while a flight is under way.
    const auto found = std::ranges::find(ways, way, &Way::name);
    flown = found == ways.end() ? nullptr : &*found;
    age = 0;
    // Moves the camera now, so that it is not first seen where its last flight ended.
    everyFrame();
}

void CameraFlight::everyFrame() {
    if (!flown) return;
    age += frameClock.delta;
    // Slow at both ends: of 10 seconds, 2.5 give a share of 0.25 and an eased one of about 0.16.
    // Past the end the share stays 1, which holds the camera there.
    const float share = clamp01(age / flown->seconds), eased = share * share * (3 - 2 * share);
    node->setPosition(lerp(flown->from, flown->to, eased));
    node->lookAt(lerp(flown->looksFrom, flown->looksTo, eased));
}

// No shot, or one whose camera is not found beside the play camera, gives the view back to play.
// The former stadium camera goes off first, so two shots in a row do not leave both active. A
// negative movement means no flight; any other must be an index into the shot's anims.
void MatchOnScreen::useStadiumCamera(const OpeningCameraConfigItem* shot, int movement) {
    if (!camera || !camera->camera) return;
    if (stadiumCamera) stadiumCamera->setActive(false);
    stadiumCamera = shot ? camera->camera->node->parent()->child(shot->camera) : Handle<Node>();
    camera->camera->setOn(!stadiumCamera);
    if (!stadiumCamera) return;
    stadiumCamera->setActive(true);
    const Handle<CameraFlight> flight = stadiumCamera->get<CameraFlight>();
    if (flight && movement >= 0) flight->play(shot->anims[size_t(movement)]);
}

Handle<Camera> MatchOnScreen::seenBy() const {
    return stadiumCamera ? stadiumCamera->get<Camera>() : camera->GetCamera();
}

// ---- the match's own ----

void MatchOnScreen::begin(GameMatch& match, const BattleCameraConfigConfigItem& view) {
    camera = std::make_unique<GameCamera>(match, view);
    cover = std::make_unique<PictureCover>(*match.matchInfo->teamA, *match.matchInfo->teamB);
    marks = std::make_unique<GroundMarks>(match);
    commentary = std::make_unique<Commentary>(match);
    grass = GrassSimulator::grow(match.IsMatchNewbie());
}

void MatchOnScreen::end() {
    playCrowd(0);
    commentary = nullptr;
    uncover();
    camera = nullptr;
    marks = nullptr;
}

void MatchOnScreen::onLogicUpdate(const GameMatch& match) {
    if (camera && match.playMode == PlayMode::Normal) camera->onLogicUpdate(SyncSetting::interval);
    // A replay at half speed passes half an interval, so the commentary keeps pace with the slowed
    // play.
    if (commentary && match.playMode != PlayMode::Pause)
        commentary->logicUpdate(SyncSetting::interval * (match.playMode == PlayMode::Replay ? match.replayTimeScale : 1));
}

void MatchOnScreen::onRenderUpdate(float sinceLogicFrame) {
    if (!camera) return;
    // Comes before the grass, which is given the camera that looks at it.
    camera->onLateUpdate(sinceLogicFrame);
    if (grass) grass->onRenderUpdate(seenBy());
    cover->onRenderUpdate(renderTime);
    marks->onRenderUpdate(std::min(1.f, sinceLogicFrame / SyncSetting::intervalFloat()));
}

void MatchOnScreen::showTeamEmblems() {
    if (camera) Fight_emblem::show(*camera->match.matchInfo->teamA, *camera->match.matchInfo->teamB);
}

void MatchOnScreen::changeCamera(const CameraShot& shot) {
    if (!camera || !camera->camera) return;
    // In lessons the step says whom it follows.
    if (shot.state == CameraStateEnum::Normal && !camera->match.IsMatchNewbie()) camera->followed = shot.player;
    switch (shot.state) {
        using enum CameraStateEnum;
        // A repeated request for play changes nothing, so the camera is not reset on its way.
        case Normal: camera->changeState_NotEqual(Normal); break;
        case Replay_GoalAB: if (shot.replay) camera->changeState(Replay_GoalAB, shot.replay); break;
        case Replay_OffSide: camera->changeState(Replay_OffSide, shot.player); break;
        case FollowPlayer: camera->changeState(FollowPlayer, shot.player); break;
        case FollowPlayerPlus: camera->changeState(FollowPlayerPlus, Chase{shot.player, stadiumCamera}); break;
        case Feature: camera->changeState(Feature, CloseUp{shot.player, shot.close}); break;
        // seenBy is asked before the change, so the new state gets the camera that was showing the
        // match until now.
        case FightSettlement: camera->changeState(FightSettlement, seenBy()); break;
        default: shot.onlyIfNew ? camera->changeState_NotEqual(shot.state) : camera->changeState(shot.state);
    }
    if (stadiumCamera) camera->camera->setOn(false);   // play may have switched it on
}
