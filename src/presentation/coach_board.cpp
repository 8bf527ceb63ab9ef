#include "presentation/coach_board.h"

#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "engine/engine.h"
#include "engine/template.h"
#include "modules/settings.h"
#include "presentation/ball_render.h"
#include "presentation/match_camera.h"

using namespace engine;

/// A ring on the grass.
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

CoachBoard::CoachBoard(CGameMatch& match) : match(match), camera(cameraOfScene()), board(newNode("coach board")) {
    placeCamera();
    for (const CPlayer* player : match.playerList) addPiece(*player);
    ball = makeBall(match.matchInfo.pBallId);
    if (ball) ball->setParent(board, Keep::local), ball->setLocalScale(vecOne * 4);
    news = match.onCoachActionEvent.add([this](CoachActionEventType type, CPlayer* player) { showNews(type, player); });
}

CoachBoard::~CoachBoard() {
    for (const Piece& piece : pieces) if (piece.bar) destroyNow(piece.bar->node);
    if (board) destroyNow(board);
}

/// The whole pitch fits into the picture, whatever its shape.
void CoachBoard::placeCamera() const {
    constexpr int boardView = 4;
    const BattleCameraConfigConfigItem* const view = CoachModule::Instance().GetCameraCfg(boardView);
    if (!camera || !view) return;
    const CCommonConfig& config = CCommonConfig::Singleton();
    const XNumber shape = XNumber(int(screen().width)) / int(screen().height);
    camera->node->setLocalPosition({float(view->offset.x), float(config.cameraY.GetInterpolation(shape)), float(config.cameraZ.GetInterpolation(shape))});
    camera->node->setEuler(toFloat(view->rotation));
    camera->lens.sees &= ~hiddenInPlay();
}

void CoachBoard::addPiece(const CPlayer& player) {
    Piece& piece = pieces.emplace_back(Piece{.player = &player, .node = newNode(player.ToString(), board)});
    if (const Handle<Node> shown = instantiate(load<Template>("models/piece"), piece.node)) {
        const ClothInfo& kit = player.IsGk() ? player.team->info.clothGK : player.team->info.cloth;
        for (size_t i = 0; i < 2 && i < kit.colors.size(); ++i) shown->child(int(i))->get<ShownMesh>()->ownMaterial().set("_AlbedoColor", kit.colors[i]);
    }
    const bool isOwn = player.camp == match.matchInfo.mySide;
    piece.circle = newNode("circle", piece.node);
    piece.circle->setLocalPosition({0, 0.03f, 0});
    const auto ring = piece.circle->add<ShownMesh>();
    const Asset<Material> paint = makeAsset<Material>("marking");
    paint->set("_Color", isOwn ? Colour{0.02f, 0.91f, 1, 1} : Colour{0.85f, 0.12f, 0.11f, 1});
    ring->mesh = circleMesh();
    ring->materials = {paint};
    ring->castShadow = false;
    if (!camera) return;
    piece.bar = newNode("head_bar")->add<MeshFightHeadBar>();
    piece.bar->hang(camera->node);
    piece.bar->ShowArrow(isOwn);
    piece.bar->setEnabled(false);
}

void CoachBoard::showNews(CoachActionEventType type, const CPlayer* player) {
    const auto& tips = CUIConfig::Singleton().eventTips;
    const auto tip = std::ranges::find(tips, type, &CUIConfig::CoachEventTipConf::type);
    const auto piece = std::ranges::find(pieces, player, &Piece::player);
    if (tip == tips.end() || piece == pieces.end() || !piece->bar) return;
    piece->bar->SetText(LocalizationDataModule::Instance().GetLocalizedText(tip->key));
    piece->bar->appear(true);
    piece->tipLeft = float(CCommonConfig::Singleton().coachTipsShowTime);
}

void CoachBoard::update(Piece& piece, float t) const {
    const CPlayer& player = *piece.player;
    piece.node->setPosition(lerp(toFloat(player.lastPosition), toFloat(player.position), t));
    const bool isSteered = player.team->GetControllPlayer() == &player;
    if (piece.circle->active() != isSteered) piece.circle->setActive(isSteered);
    if (!piece.bar) return;
    if (piece.tipLeft > 0) piece.tipLeft -= frameClock.delta;
    const bool isTip = piece.tipLeft > 0, isSeen = isTip || isSteered;
    if (isSeen != piece.bar->isEnabled()) {
        piece.bar->setEnabled(isSeen);
        if (isSeen) piece.bar->appear(true);
    }
    if (!isSeen) return;
    constexpr float above = 7;                         // metres
    if (!isTip) piece.bar->SetText(player.info->config.name);
    piece.bar->SetPhysicalPower(player.curPhysical.round());
    piece.bar->placeOver(piece.node->position() + vecUp * above, camera->view());
    piece.bar->DoUpdate();
}

/// It is drawn larger than it is, and never half in the grass.
void CoachBoard::updateBall(float t) {
    constexpr float lowest = 0.4f;
    const vec3 at = lerp(toFloat(match.ball->lastPosition), toFloat(match.ball->position), t);
    const vec3 way = vec3{at.x, 0, at.z} - vec3{ball->position().x, 0, ball->position().z};
    ball->setPosition({at.x, std::max(at.y, lowest), at.z});
    if (length(way) < 1e-4f) return;
    const float degrees = length(way) * 57.29578f / (2 * float(match.ball->radius));
    ball->setRotation(quat::turn(cross(vecUp, normalized(way)), degrees) * ball->rotation());
}

void CoachBoard::onRenderUpdate(float t) {
    for (Piece& piece : pieces) update(piece, t);
    if (ball) updateBall(t);
}
