#include "presentation/player_render.h"

#include "core/tasks.h"
#include "engine/template.h"
#include "football/match_info.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "presentation/flat_shadow.h"
#include "presentation/scene_parts.h"

using namespace engine;

// ---- kits ----

/// The pictures that kits are cut from, by `clothId`. The first one also serves unknown kits.
static constexpr const char* patterns[] = {"models/kit_plain", "models/kit_stripes", "models/kit_sash"};
/// Places in a kit's list of colours, behind those of its pattern.
static constexpr size_t patternColours = 7, numberColour = 7;

Asset<Material> makeKit(const ClothInfo& kit) {
    Asset<Material> cloth = makeAsset<Material>(*load<Material>("models/kit"));
    const bool isKnown = kit.clothId >= 1 && size_t(kit.clothId) <= std::size(patterns);
    cloth->set("_Albedo", load<Texture>(patterns[isKnown ? kit.clothId - 1 : 0]));
    std::vector<Colour> colours;
    for (const colour& one : kit.colors) colours.push_back(one);
    if (colours.size() > numberColour) cloth->set("_NumberUpColor", colours[numberColour]);
    if (colours.size() >= patternColours) {
        colours.resize(patternColours);
        cloth->set("_clothColors", colours);
    }
    return cloth;
}

/// Nobody has described the footballers' faces, so their numbers choose among a few.
static Asset<Material> skinOf(int footballer) {
    static constexpr const char* skins[] = {"models/fair", "models/tan", "models/brown", "models/dark"};
    return load<Material>(skins[unsigned(footballer) * 7 % 11 % std::size(skins)]);
}

// ---- the figure ----

PlayerRender::PlayerRender(Player& player) : mPlayer(player) {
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

void PlayerRender::dress() {
    const PlayerPropertyConfigData& card = mPlayer.info->config;
    Asset<Material> cloth = engine::load<Material>("models/referee");
    if (mPlayer.type == PlayerType::Player) {
        const TeamInfo& team = *mPlayer.team->info;
        const bool isKeeper = mPlayer.formationOrigion.formationPoint == FormationPoint::Zero;
        cloth = makeKit(isKeeper ? team.clothGK : team.cloth);
        cloth->set("_NumberTex", engine::load<Texture>(formatText("models/numbers/{0}", card.model_number)));
    }
    for (const Handle<ShownSkin>& shown : figure->all<ShownSkin>(Inactive::see))
        shown->materials = {skinOf(card.ID), cloth};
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
