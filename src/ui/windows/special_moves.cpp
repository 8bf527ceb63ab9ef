#include "ui/windows/special_moves.h"

#include <cmath>

#include "core/clock.h"
#include "resources/pictures.h"
#include "scripting/script.h"

static SpmoveConfigItem GetStuntConfig(int id) {
    return callService<SpmoveConfigItem>("TeamManageService", "GetStuntConfigById", id).value_or(SpmoveConfigItem());
}

// ---- over his head ----

void MeshFightSpmove::ShowSpmove(int id) {
    if (std::exchange(shown, id) == id) return;
    lastPos.reset();
    node->setActive(id != 0);
    if (id == 0) return;
    const SpmoveConfigItem move = GetStuntConfig(id);
    spmoveSpriteRender->sprite = GetSprite(move.icon);
    spmoveSpriteBgRender->sprite = GetSprite(move.bg);
    spmoveNameRender->text = GetLocalizedText(move.name);
}

void MeshFightSpmove::follow(vec3 root, float scale, const engine::View& view, bool isPenalty) {
    if (!shown) return;
    const float distance = isPenalty ? dis2CameraPenalty : dis2Camera;
    const float height = 2 * distance * std::tan(view.fov * radians / 2), width = height * view.aspect();
    const vec3 at = view.toView(root + vecUp * (dis2Root * scale));
    const vec3 target{width * (clamp01(at.x) - 0.5f), height * (clamp01(at.y) - 0.5f), dis2Camera};
    node->setLocalPosition((target + lastPos.value_or(target)) * 0.5f);
    lastPos = target;
}

// ---- of the user's own man ----

constexpr float seen = 1.5f, tooSoon = 0.7f;           // seconds

void StunkIconOrder::SetStunkInfo(int order, int id) {
    if (order == -1 || GetStuntConfig(id).id == 0) return;
    if (now.order == -1 || order < now.order) ShowStunk({order, id});
    else if (curTime >= tooSoon) next = {order, id};
}

void StunkIconOrder::ShowStunk(Move move) {
    const SpmoveConfigItem config = GetStuntConfig(move.id);
    now = move;
    curTime = 0;
    component<engine::SpritePicture>(icon)->sprite = GetSprite(config.icon);
    component<engine::Label>(name)->text = GetLocalizedText(config.name);
    node(panel)->setActive(true);
}

void StunkIconOrder::onLateUpdate() {
    if (now.order == -1 || (curTime += frameClock.delta) < seen) return;
    if (next.order != -1) return ShowStunk(std::exchange(next, {}));
    now = {};
    node(panel)->setActive(false);
}

void registerSpecialMoves() { engine::registerType<MeshFightSpmove>("MeshFightSpmove"); }
