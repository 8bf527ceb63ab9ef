#include "presentation/coach/player_render.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "engine/engine.h"
#include "presentation/looks/team_looks.h"
#include "resources/settings.h"

using namespace engine;

CPlayerRender::CPlayerRender(const CPlayer& player, TeamLooks* side, Asset<Material> officialKit)
    : mPlayer(player), side(side), officialKit(std::move(officialKit)) {}

CPlayerRender::~CPlayerRender() {
    for (const Handle<Node>& node : {piece, figure}) if (node) destroyNow(node);
    for (const Handle<MeshFightHeadBar>& one : {bar, tip}) if (one) destroyNow(one->node);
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
    bar = hangBar("head_bar", isOwn);
    tip = hangBar("coach_event_tips", false);
    news = mPlayer.match.onCoachActionEvent.add([this](auto type, const CPlayer* player) { showNews(type, player); });
}

Handle<MeshFightHeadBar> CPlayerRender::hangBar(std::string_view name, bool hasArrow) const {
    const Handle<MeshFightHeadBar> made = newNode(name)->add<MeshFightHeadBar>();
    made->hang(camera->node);
    made->node->setLayer("coach", Reach::node);
    made->ShowArrow(hasArrow);
    made->setEnabled(false);
    return made;
}

void CPlayerRender::showNews(CoachActionEventType type, const CPlayer* player) {
    const auto& tips = CUIConfig::Singleton().eventTips;
    const auto row = std::ranges::find(tips, type, &CUIConfig::CoachEventTipConf::type);
    if (player != &mPlayer || row == tips.end()) return;
    tip->SetText(LocalizationDataModule::Instance().GetLocalizedText(row->key));
    tip->appear(true);
    hideEventTipsDelay = float(CCommonConfig::Singleton().coachTipsShowTime);
}

void CPlayerRender::OnRenderStateChanged(CRenderState state) {
    if (piece) piece->setActive(state == CRenderState::Normal);
    if (figure) figure->setActive(state == CRenderState::HD);
    for (const Handle<MeshFightHeadBar>& one : {bar, tip}) if (one) one->node->setActive(state == CRenderState::Normal);
}

void CPlayerRender::onRenderUpdate(float t) {
    if (!piece) return;
    piece->setPosition(lerp(toFloat(mPlayer.lastPosition), toFloat(mPlayer.position), t));
    const bool isSteered = mPlayer.team->GetControllPlayer() == &mPlayer;
    if (circle->active() != isSteered) circle->setActive(isSteered);
    if (bar) updateBar(isSteered);
}

/// What he has just done takes the place of his bar, but only where he is seen.
void CPlayerRender::updateBar(bool isSteered) {
    if (hideEventTipsDelay > 0) hideEventTipsDelay -= frameClock.delta;
    constexpr float above = 7;                         // metres
    const vec3 head = piece->position() + vecUp * above, seen = camera->view().toView(head);
    const bool isTip = hideEventTipsDelay > 0, isInPicture = seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
    const auto show = [&](MeshFightHeadBar& one, bool isShown) {
        if (isShown != one.isEnabled()) {
            one.setEnabled(isShown);
            if (isShown) one.appear(true);
        }
        if (!isShown) return;
        one.placeOver(head, camera->view());
        one.DoUpdate();
    };
    bar->SetText(mPlayer.info->config.name);
    bar->SetPhysicalPower(mPlayer.curPhysical.round());
    show(*bar, isSteered && !isTip);
    show(*tip, isTip && isInPicture);
}

/// Some clips were recorded without officials.
void CPlayerRender::onRenderUpdateHD(float t) {
    if (!figure) return;
    const bool isInClip = mPlayer.LastHDData.HipY != 0 && mPlayer.CurHDData.HipY != 0;
    if (figure->active() != isInClip) figure->setActive(isInClip);
    if (isInClip) rig.pose(ShownPose(mPlayer.LastHDData), ShownPose(mPlayer.CurHDData), t);
}
