#include "ui/windows/special_moves.h"

#include "core/clock.h"
#include "engine/ui_graphic.h"
#include "engine/ui_text.h"
#include "football/lobby_looks.h"
#include "resources/pictures.h"
#include "scripting/script.h"

static SpmoveConfigItem GetStuntConfig(int id) {
    return callService<SpmoveConfigItem>("TeamManageService", "GetStuntConfigById", id).value_or(SpmoveConfigItem());
}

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
