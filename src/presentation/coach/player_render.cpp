#include "presentation/coach/player_render.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "engine/engine.h"
#include "modules/settings.h"
#include "presentation/looks/team_looks.h"

using namespace engine;

CPlayerRender::CPlayerRender(const CPlayer& player, TeamLooks* side, Asset<Material> officialKit)
    : mPlayer(player), side(side), officialKit(std::move(officialKit)) {}

CPlayerRender::~CPlayerRender() {
    for (const Handle<Node>& node : {piece, figure, bar ? bar->node : Handle<Node>()}) if (node) destroyNow(node);
}

void CPlayerRender::load(Handle<Camera> seenBy) {
    camera = seenBy;
    if (side) loadPiece();
    figure = makeFigure({mPlayer.info->config, mPlayer.scale, side, side && mPlayer.IsGk(), officialKit});
    rig = FootballerRig(figure);
}

/// A ring on the board.
static Asset<Mesh> circleMesh() {
    static const Asset<Mesh> shared = [] {
        constexpr int corners = 32;
        constexpr float inner = 1.5f, outer = 1.9f;
        Mesh mesh;
        mesh.name = "circle";
        std::vector<uint32_t>& triangles = mesh.sections.emplace_back();
        for (uint32_t i = 0; i < corners; ++i) {
            const float turn = float(i) * 2 * std::numbers::pi_v<float> / corners;
            const vec3 way{std::cos(turn), 0, std::sin(turn)};
            mesh.vertices.push_back(way * inner);
            mesh.vertices.push_back(way * outer);
            const uint32_t here = 2 * i, next = 2 * ((i + 1) % corners);
            triangles.insert(triangles.end(), {here, next + 1, here + 1, here, next, next + 1});
        }
        mesh.normals.assign(mesh.vertices.size(), vecUp);
        mesh.uv[0].assign(mesh.vertices.size(), vec2());       // all of it is paint
        return makeAsset<Mesh>(std::move(mesh));
    }();
    return shared;
}

void CPlayerRender::loadPiece() {
    piece = newNode(mPlayer.ToString());
    makePiece(piece, side->clothOf(mPlayer.IsGk()).colors);
    const bool isOwn = mPlayer.camp == mPlayer.match.matchInfo.mySide;
    circle = newNode("circle", piece);
    circle->setLocalPosition({0, 0.03f, 0});
    const auto ring = circle->add<ShownMesh>();
    const Asset<Material> paint = makeAsset<Material>("marking");
    paint->set("_Color", isOwn ? Colour{0.02f, 0.91f, 1, 1} : Colour{0.85f, 0.12f, 0.11f, 1});
    ring->mesh = circleMesh();
    ring->materials = {paint};
    ring->castShadow = false;
    piece->setLayer("player", Reach::tree);
    if (!camera) return;
    bar = newNode("head_bar")->add<MeshFightHeadBar>();
    bar->hang(camera->node);
    bar->node->setLayer("coach", Reach::node);
    bar->ShowArrow(isOwn);
    bar->setEnabled(false);
    news = mPlayer.match.onCoachActionEvent.add([this](auto type, const CPlayer* player) { showNews(type, player); });
}

void CPlayerRender::showNews(CoachActionEventType type, const CPlayer* player) {
    const auto& tips = CUIConfig::Singleton().eventTips;
    const auto tip = std::ranges::find(tips, type, &CUIConfig::CoachEventTipConf::type);
    if (player != &mPlayer || tip == tips.end()) return;
    bar->SetText(LocalizationDataModule::Instance().GetLocalizedText(tip->key));
    bar->appear(true);
    hideEventTipsDelay = float(CCommonConfig::Singleton().coachTipsShowTime);
}

void CPlayerRender::OnRenderStateChanged(CRenderState state) {
    if (piece) piece->setActive(state == CRenderState::Normal);
    if (figure) figure->setActive(state == CRenderState::HD);
    if (bar) bar->node->setActive(state == CRenderState::Normal);
}

void CPlayerRender::onRenderUpdate(float t) {
    if (!piece) return;
    piece->setPosition(lerp(toFloat(mPlayer.lastPosition), toFloat(mPlayer.position), t));
    const bool isSteered = mPlayer.team->GetControllPlayer() == &mPlayer;
    if (circle->active() != isSteered) circle->setActive(isSteered);
    if (bar) updateBar(isSteered);
}

void CPlayerRender::updateBar(bool isSteered) {
    if (hideEventTipsDelay > 0) hideEventTipsDelay -= frameClock.delta;
    const bool isTip = hideEventTipsDelay > 0, isSeen = isTip || isSteered;
    if (isSeen != bar->isEnabled()) {
        bar->setEnabled(isSeen);
        if (isSeen) bar->appear(true);
    }
    if (!isSeen) return;
    constexpr float above = 7;                         // metres
    if (!isTip) bar->SetText(mPlayer.info->config.name);
    bar->SetPhysicalPower(mPlayer.curPhysical.round());
    bar->placeOver(piece->position() + vecUp * above, camera->view());
    bar->DoUpdate();
}

/// Some clips were recorded without officials.
void CPlayerRender::onRenderUpdateHD(float t) {
    if (!figure) return;
    const bool isInClip = mPlayer.LastHDData.HipY != 0 && mPlayer.CurHDData.HipY != 0;
    if (figure->active() != isInClip) figure->setActive(isInClip);
    if (isInClip) rig.pose(ShownPose(mPlayer.LastHDData), ShownPose(mPlayer.CurHDData), t);
}
