/*
 * Keeps the figure of one person in step with the match: it loads the model, poses it for each
 * picture and can swap it for a piece. load() may run again when the player's onSubsModified is
 * called, and until it is through, posing and swapping do nothing.
 */
#include "presentation/player_render.h"

#include "config/settings/switches.h"
#include "core/tasks.h"
#include "football/match_info.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "presentation/figure.h"
#include "presentation/scene_parts.h"

using namespace engine;

PlayerRender::PlayerRender(Player& player, TeamLooks* side, Asset<Material> officialKit)
    : mPlayer(player), side(side), officialKit(std::move(officialKit)) {
    // The callback holds this object, so the destructor has to clear it.
    mPlayer.onSubsModified = [this] { XCoroutineManager::Singleton().startCoroutine(load()); };
    if (side) signs = std::make_unique<PlayerSigns>(player);
}

PlayerRender::~PlayerRender() {
    mPlayer.onSubsModified = nullptr;
    if (figure) destroyNow(figure);
}

Routine PlayerRender::load() {
    loaded = false;
    const bool isKeeper = mPlayer.formationOrigion.formationPoint == FormationPoint::Zero;
    const Handle<Node> made = makeFigure({mPlayer.info->config, mPlayer.scale(), side, isKeeper, officialKit});
    if (figure) destroy(figure);
    figure = made;
    if (!figure) co_return;
    figure->setActive(!PerformanceTestConfig::Singleton().ClosePlayerModel);
    rig = FootballerRig(figure);
    loadProgress->setValue(1);
    // Set last, when the rig belongs to the new figure. If no figure could be made it stays false.
    loaded = true;
}

void PlayerRender::showPiece(bool isPiece) {
    if (!loaded || !figure || isPiece == (piece && piece->active())) return;
    if (!piece) piece = makePiece(figure, mPlayer.team->info->cloth.colors);
    // Returns before the skins are hidden, so without a piece the footballer stays visible.
    if (!piece) return;
    piece->setActive(isPiece);
    for (const Handle<ShownSkin>& shown : figure->all<ShownSkin>(Inactive::see)) shown->setOn(!isPiece);
}

void PlayerRender::setForEditor() {
    PlayerFlag::AttachInfo(figure, mPlayer);
    const FormationPoint place = mPlayer.formationCurrent.formationPoint;
    const bool isOfficial = mPlayer.type != PlayerType::Player;
    figure->name = isOfficial ? std::string(nameOf(mPlayer.type)) : formatText("{0}_{1}", mPlayer.ID, place);
}

void PlayerRender::onRenderUpdate(float lerp) {
    if (!loaded || !figure) return;
    // Someone who rests is only moved; his pose and signs are left as they were.
    if (mPlayer.resting) return figure->setPosition(toFloat(mPlayer.position()));
    if (mPlayer.rootAniCtrl->LastData.HipY == 0) return;               // who has only rested till now would lie there
    rig.pose(*mPlayer.rootAniCtrl, lerp);
    if (signs) signs->onRenderUpdate(figure);
}
