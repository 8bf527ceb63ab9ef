#include "presentation/match_render.h"

#include "config/cells.h"
#include "config/settings/switches.h"
#include "core/format.h"
#include "core/lists.h"
#include "engine/template.h"
#include "football/lobby_records.h"
#include "game/match/game_match.h"
#include "game/tutorial/tutorial_match.h"
#include "match/team/match_team.h"
#include "modules/ground_data.h"
#include "modules/show/cloth.h"
#include "presentation/scene_parts.h"
#include "presentation/stadium_screen.h"

using namespace engine;

/// The officials wear what nobody can mistake for a side's kit. Null where no script chooses for them.
static Asset<Material> makeRefereeKit(const MatchInfo& match) {
    const ClothInfo &a = match.teamA->cloth, &b = match.teamB->cloth;
    const auto chosen = callService<RefereeClothColors>("TeamManageService", "CSGetRefereeClothDatas", a.clothId, a.colors, b.clothId, b.colors);
    if (!chosen) return {};
    const ClothInfo kit{.colors = chosen->colors, .clothId = chosen->clothId};
    const ClothConfigData layout = ClothModule::Instance().GetClothConfigById(kit.clothId);
    return makeKit(kit, layout, TeamLooks::getClothTexture(kit, "N"));
}

MatchRender::MatchRender(GameMatch& match, std::string sceneName)
    : match(match), sceneName(std::move(sceneName)), looksOfA(*match.TeamA->info), looksOfB(*match.TeamB->info), ball(*match.ball), teamA(*match.TeamA), teamB(*match.TeamB),
      listening(match.onPlayerListChanged.add([this] { onPlayerListChanged(); })),
      listeningToStates(match.onMatchStateChange.add([this] { onMatchStateChange(); })) {
    for (Player* player : match.playerList) players.push_back(std::make_unique<PlayerRender>(*player, &looksOf(player->team->camp)));
    if (FuncSwitchConfig::Singleton().CloseRefereeMan) return;
    const Asset<Material> kit = makeRefereeKit(*match.matchInfo);
    for (Player* official : {match.refereeMan, match.leftLinesman, match.rightLinesman})
        if (official) officials.push_back(std::make_unique<PlayerRender>(*official, nullptr, kit));
}

MatchRender::~MatchRender() {
    for (const auto* all : {&effects, &goalEffects})
        for (const auto& one : *all) destroyNow(one);
}

Routine MatchRender::load() {
    loadProgress.setValue(0.05f, ball.progress());
    co_await ball.load();
    teamA.load();
    teamB.load();
    const float all = float(players.size() + officials.size());
    float loaded = 0;
    for (const auto* some : {&players, &officials})
        for (const auto& one : *some) {
            loadProgress.setValue(0.1f + 0.8f * ++loaded / all, one->progress());
            co_await one->load();
            co_await nextFrame();
        }
    if (officials.size() == 3) {
        for (Handle<Node>& flag : flags) flag = instantiate(engine::load<Template>("models/officials/flag"));
        card = instantiate(engine::load<Template>("models/officials/card"), officials[0]->bone(QAVBoneType::RightHand));
        showFlagsAndCard();
    }
    makeEffects();
    map = std::make_unique<Minimap>(ball, players);
    if (match.IsMatchNewbie()) lesson = std::make_unique<LessonMarks>(tutorial(match));
    loadProgress.setValue(1);
}

/// Who was sent off has left, and who came on must be there at once.
void MatchRender::onPlayerListChanged() {
    std::erase_if(players, [&](const auto& one) {
        const bool hasLeft = !contains(match.playerList, &one->player());
        if (hasLeft && map) map->removePlayer(*one);
        return hasLeft;
    });
    for (Player* player : match.playerList)
        if (!getPlayerRender(*player)) {
            syncRun(players.emplace_back(std::make_unique<PlayerRender>(*player, &looksOf(player->team->camp)))->load());
            if (map) map->addPlayer(*players.back());
        }
}

void MatchRender::onRenderUpdate(float lerp) {
    if (lesson) lesson->onRenderUpdate();              // some of it is only seen while the match stands still
    if (match.playMode == PlayMode::Pause || match.FrameIndex == 0) return;
    if (match.FrameIndex == 1) lerp = 1;               // before that nobody had a pose
    if (showGoalEffect && match.playMode != PlayMode::Normal) showGoalEffects(false);      // a replay begins
    ball.onRenderUpdate(lerp);
    teamA.onRenderUpdate(lerp);
    teamB.onRenderUpdate(lerp);
    for (const auto* all : {&players, &officials})
        for (const auto& one : *all) one->onRenderUpdate(lerp);
    if (card) showFlagsAndCard();
    if (map) map->onRenderUpdate();
    if (DebugSwichConfig::Singleton().usePieceModelInBattle) showPieces();
}

/// For developers: from high above, tactics are seen best without legs.
void MatchRender::showPieces() {
    constexpr float high = 30;                         // metres
    const Handle<Camera> camera = mainCamera();
    const bool isHigh = camera && camera->node->localPosition().y > high;
    ball.showLarge(isHigh);
    for (const auto& one : players) one->showPiece(isHigh);
}

void MatchRender::showFlagsAndCard() {
    const LinesManHandFlag hands[] = {match.handFlag_leftMan, match.handFlag_rightMan};
    for (size_t i = 0; i < flags.size(); ++i) {
        using enum QAVBoneType;
        const Handle<Node> hand = officials[i + 1]->bone(hands[i] == LinesManHandFlag::Right ? RightHand : LeftHand);
        if (flags[i] && flags[i]->parent() != hand) flags[i]->setParent(hand, Keep::local);
    }
    card->child("yellow")->setActive(match.handCard_referMan == ReferManCard::YellowCard);
    card->child("red")->setActive(match.handCard_referMan == ReferManCard::RedCard);
}

PlayerRender* MatchRender::getPlayerRender(const Player& player) const {
    const auto found = std::ranges::find(players, &player, [](const auto& one) { return &one->player(); });
    return found == players.end() ? nullptr : found->get();
}

// ---- what a pitch shows besides the match ----

vec3 MatchRender::parseEffectVector3(std::string_view value, vec3 defaultValue) {
    if (value.empty()) return defaultValue;
    std::vector<float> numbers;
    for (const std::string_view part : splitAt(value, ';'))
        numbers.push_back(std::strtof(std::string(part).c_str(), nullptr));
    numbers.resize(3, numbers.back());
    return {numbers[0], numbers[1], numbers[2]};
}

/// Names with commas between them. Those for goals also say where: "fire|0;2;0|0;90;0|1.5".
void MatchRender::makeEffects() {
    const PlaygroundEffectConfigData* const config = GroundDataModule::Instance().GetGroundEffectConfig(sceneName);
    if (!config) return;
    const auto make = [](std::string_view name) {
        const auto found = engine::load<Template>(formatText("models/effects/{0}", name));
        return found ? instantiate(found) : Handle<Node>();
    };
    for (const std::string_view name : splitAt(config->effect_show, ','))
        if (const auto effect = make(name)) effects.push_back(effect);
    if (FuncSwitchConfig::Singleton().useMatchTVInfo && !config->tv_info.empty())
        if (const auto screen = make(config->tv_info)) {
            effects.push_back(screen);
            for (const auto& info : screen->all<MatchTVInfo>(Inactive::see)) info->show(match);
        }
    for (const std::string_view entry : splitAt(config->effect_goal, ',')) {
        std::vector<std::string_view> parts = splitAt(entry, '|');
        parts.resize(4);
        const auto effect = make(parts[0]);
        if (!effect) continue;
        effect->setLocalPosition(parseEffectVector3(parts[1], {}));
        effect->setLocalEuler(parseEffectVector3(parts[2], {}));
        effect->setLocalScale(parseEffectVector3(parts[3], vecOne));
        effect->setActive(false);
        goalEffects.push_back(effect);
    }
}

void MatchRender::onMatchStateChange() {
    showGoalEffects(match.CurrentState() && match.GameStateType() == MatchStateEnum::Cheers);
    if (match.GameStateType() == MatchStateEnum::Leave) BoundsScaler::apply();
}

void MatchRender::showGoalEffects(bool shown) {
    showGoalEffect = shown;
    for (const auto& effect : goalEffects) effect->setActive(shown);
}
