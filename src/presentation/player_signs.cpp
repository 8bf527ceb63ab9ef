#include "presentation/player_signs.h"

#include "core/utf8.h"
#include "football/lobby_looks.h"
#include "match/game_match.h"
#include "match/player/player.h"
#include "presentation/head_bar.h"
#include "resources/manager.h"
#include "resources/pictures.h"
#include "scripting/script.h"

using namespace engine;

PlayerSigns::~PlayerSigns() {
    if (spmove) destroyNow(spmove->node);              // the others end with his figure
}

/// Where its template says, over his feet.
static Handle<Node> signOver(Handle<Node> figure, const char* name) {
    const Handle<Node> sign = ResManger::loadViewObj(std::string("UI/NewPlayer/") + name);
    if (sign) sign->setParent(figure, Keep::local);
    return sign;
}

void PlayerSigns::onRenderUpdate(Handle<Node> figure) {
    showNewbieSuccess(figure);
    showNewbieDefendTips(figure);
    showLongShootTips(figure);
    showSpmoveId(figure->position());
    const Handle<Camera> camera = mainCamera();
    for (const Handle<Node>& sign : {success, newbieDefendTips, longShootTips})
        if (camera && sign && sign->active()) sign->setRotation(camera->node->rotation());    // for whoever looks
}

// ---- the tutorial ----

void PlayerSigns::showNewbieSuccess(Handle<Node> figure) {
    if (!std::exchange(player.needShowNewbieSuccess, false)) return;
    if (success) ResManger::Destroy(success);
    success = signOver(figure, "Newbie_Success_Headbar");
    if (success) ResManger::Destroy(success, float(player.newbieSuccessShowTime));
}

void PlayerSigns::showNewbieDefendTips(Handle<Node> figure) {
    const bool isWanted = player.needShowNewbieDefendTips;
    if (isWanted && !newbieDefendTips) newbieDefendTips = signOver(figure, "Newbie_DefendTips");
    if (!newbieDefendTips) return;
    newbieDefendTips->setActive(isWanted);
    if (const int status = std::exchange(player.newbieDefendTipPressOnStatus, 0); isWanted && status) {
        newbieDefendTips->child("presson")->setActive(status == 1);
        newbieDefendTips->child("pressoff")->setActive(status == 2);
    }
}

// ---- matches that long shots decide ----

void PlayerSigns::showLongShootTips(Handle<Node> figure) {
    const bool isWanted = player.match->needShowLongShootTips(player);
    if (isWanted && !longShootTips) longShootTips = signOver(figure, "LongShootTips");
    if (longShootTips) longShootTips->setActive(isWanted);
}

// ---- special moves ----

/// The match says which, and for how long: it must go the same way when nobody watches.
void PlayerSigns::showSpmoveId(vec3 root) {
    if (std::exchange(shownSpmove, player.showSpmoveId) != player.showSpmoveId) {
        const Handle<Camera> camera = mainCamera();
        const auto row = callService<SpmoveConfigItem>("TeamManageService", "GetStuntConfigById", shownSpmove);
        const bool isShown = shownSpmove && camera && row;
        if (isShown && !spmove) {
            const Handle<Node> made = ResManger::loadViewObj("UI/Spmove/SpmovePrefab");
            spmove = made ? made->get<MeshFightSpmove>() : Handle<MeshFightSpmove>();
            if (made) made->setParent(camera->node, Keep::local);
        }
        if (spmove && isShown) spmove->ShowSpmove(row->icon, row->bg, row->name);
        if (spmove && !isShown) spmove->node->setActive(false);
    }
    if (spmove && shownSpmove) spmove->follow(player, root);
}

/// Between two words, or inside one that has no room on a line of its own.
static void setWrapText(ShownText& label, const std::string& content, float width) {
    std::string text;
    size_t line = 0, blank = std::string::npos;        // where this line begins, and its last blank
    for (size_t at = 0; at < content.size();) {
        const size_t begin = at, end = text.size();
        const char32_t letter = nextCharacter(content, at);
        text.append(content, begin, at - begin);
        if (letter == ' ') {
            blank = end;
            continue;
        }
        label.text = text.substr(line);
        if (label.size().x <= width || end == line) continue;
        if (blank != std::string::npos) text[blank] = '\n', line = blank + 1;
        else text.insert(end, "\n"), line = end + 1;
        blank = std::string::npos;
    }
    label.text = text;
}

void MeshFightSpmove::ShowSpmove(const std::string& picture, const std::string& back, const std::string& title) {
    if (icon) icon->sprite = GetSprite(picture);
    if (iconbg) iconbg->sprite = GetSprite(back);
    if (name) setWrapText(*name, title, nameWidth);
    isNew = !node->active();
    node->setActive(true);
}

vec3 MeshFightSpmove::placeOver(const Player& player, vec3 root) const {
    const View view = node->parent()->get<Camera>()->view();
    const vec2 seen = placeInView(root + vecUp * (dis2Root * float(player.scale())), view);
    const bool isPenalty = player.match->GameStateType() == MatchStateEnum::PenaltyKick;
    const float height = 2 * (isPenalty ? dis2CameraPenalty : dis2Camera) * std::tan(view.fov * radians / 2);
    const vec2 at{height * view.aspect() * (clamp01(seen.x) - 0.5f), height * (clamp01(seen.y) - 0.5f)};
    // All of it stays in view, and below the score.
    const float top = dis2Camera * std::tan(view.fov * radians / 2), side = std::max(0.0f, top * view.aspect() - nameWidth / 2);
    return {std::clamp(at.x, -side, side), std::clamp(at.y, std::min(0.0f, 0.5f - top), std::max(0.0f, 0.7f * top - 1.3f)), dis2Camera};
}

/// Men beside each other, or out of view on the same side, would have one label over the other: the later one makes room.
vec3 MeshFightSpmove::clearOfOthers(vec3 place) const {
    constexpr float height = 1.4f;
    const Node& camera = *node->parent();
    for (int i = 0; i < camera.childCount() && camera.child(i) != node; ++i) {
        const Handle<MeshFightSpmove> other = camera.child(i)->get<MeshFightSpmove>();
        if (!other || !other->node->active()) continue;
        const vec3 taken = other->node->localPosition();
        const bool isFree = std::abs(taken.x - place.x) >= nameWidth || std::abs(taken.y - place.y) >= height;
        if (!isFree) place.y = taken.y + (taken.y > 0 ? -height : height);       // towards the middle, where there is room
    }
    return place;
}

void MeshFightSpmove::follow(const Player& player, vec3 root) {
    if (!node->parent() || !node->parent()->get<Camera>()) return;
    const vec3 to = clearOfOthers(placeOver(player, root));
    node->setLocalPosition(std::exchange(isNew, false) ? to : (node->localPosition() + to) / 2);
}
