#include "presentation/player_render.h"

#include "core/tasks.h"
#include "engine/template.h"
#include "football/match_info.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "modules/show/player_models.h"
#include "presentation/flat_shadow.h"
#include "presentation/looks/faces.h"
#include "presentation/looks/team_looks.h"
#include "presentation/scene_parts.h"

using namespace engine;

PlayerRender::PlayerRender(Player& player, TeamLooks* side, Asset<Material> officialKit)
    : mPlayer(player), side(side), officialKit(std::move(officialKit)) {
    mPlayer.onSubsModified = [this] { XCoroutineManager::Singleton().startCoroutine(load()); };
}

PlayerRender::~PlayerRender() {
    mPlayer.onSubsModified = nullptr;
    if (figure) destroyNow(figure);
}

Routine PlayerRender::load() {
    loaded = false;
    const Handle<Node> made = instantiate(engine::load<Template>("models/poses/stand"));
    if (figure) destroy(figure);
    figure = made;
    if (!figure) {
        XLogger::LogError("加载球员模型失败：" + mPlayer.info->config.name);
        co_return;
    }
    figure->name = mPlayer.info->config.cloth_name;
    figure->setLayer("player", Reach::tree);
    figure->setPosition({0, -100, 0});                 // out of sight until the first update
    figure->setLocalScale(vecOne * float(mPlayer.scale()));
    rig = FootballerRig(figure);
    loadProgress->setValue(0.7f);
    dress();
    addFlatShadow(figure);
    loadProgress->setValue(1);
    loaded = true;
}

/// Whom nobody has described looks like one of the sample figures, always the same.
static std::string modelOf(const PlayerPropertyConfigData& card) {
    constexpr unsigned figures = 24;
    return card.low_model.empty() ? std::to_string(1001 + unsigned(card.ID) * 7 % figures) : card.low_model;
}

void PlayerRender::dress() {
    const PlayerPropertyConfigData& card = mPlayer.info->config;
    const bool isKeeper = mPlayer.formationOrigion.formationPoint == FormationPoint::Zero;
    const Asset<Material> cloth = side ? side->dress(isKeeper, card) : officialKit ? officialKit : engine::load<Material>("models/referee");
    const PlayerModelDataPack* const model = PlayerModelModule::Instance().getPlayerModelData(modelOf(card));
    for (const Handle<ShownSkin>& shown : figure->all<ShownSkin>(Inactive::see)) {
        shown->materials = {engine::load<Material>("models/skin"), cloth};
        if (!model || !model->low.faceData) continue;
        const Handle<PinchFaceTextureHelper> face = shown->node->add<PinchFaceTextureHelper>();
        face->data = *model->low.faceData;
        face->Init();
    }
    if (!side) return;
    PinchFaceBodyHelper::checkIfGK(figure, isKeeper);
    const TeamInfo& team = *mPlayer.team->info;
    const int neck = (isKeeper ? team.clothGK : team.cloth).clothNeckId;
    if (neck > 1) PinchFaceBodyHelper::setClothNeck(figure, neck);             // the first one is that of the shirt itself
}

void PlayerRender::makePiece() {
    piece = instantiate(engine::load<Template>("models/piece"), figure);
    if (!piece || mPlayer.type != PlayerType::Player) return;
    const std::vector<Colour>& colours = mPlayer.team->info->cloth.colors;
    for (size_t i = 0; i < 2 && i < colours.size(); ++i)
        piece->child(int(i))->get<ShownMesh>()->ownMaterial().set("_AlbedoColor", colours[i]);
}

void PlayerRender::showPiece(bool isPiece) {
    if (!loaded || !figure || isPiece == (piece && piece->active())) return;
    if (!piece) makePiece();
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
    if (mPlayer.resting) return figure->setPosition(toFloat(mPlayer.position()));
    rig.pose(*mPlayer.rootAniCtrl, lerp);
}
