#include "presentation/match_render.h"

#include "config/settings/switches.h"
#include "engine/template.h"
#include "game/match/game_match.h"

MatchRender::MatchRender(GameMatch& match)
    : match(match), ball(*match.ball), listening(match.onPlayerListChanged.add([this] { onPlayerListChanged(); })) {
    for (Player* player : match.playerList) players.push_back(std::make_unique<PlayerRender>(*player));
    if (FuncSwitchConfig::Singleton().CloseRefereeMan) return;
    for (Player* official : {match.refereeMan, match.leftLinesman, match.rightLinesman})
        if (official) officials.push_back(std::make_unique<PlayerRender>(*official));
}

MatchRender::~MatchRender() = default;

Routine MatchRender::load() {
    loadProgress.setValue(0.05f, ball.progress());
    co_await ball.load();
    size_t loaded = 0;
    for (const auto* all : {&players, &officials})
        for (const auto& one : *all) {
            loadProgress.setValue(0.1f + 0.8f * float(++loaded) / float(players.size() + officials.size()), one->progress());
            co_await one->load();
            co_await nextFrame();
        }
    if (officials.size() == 3) {
        for (engine::Handle<engine::Node>& flag : flags) flag = engine::instantiate(engine::load<engine::Template>("models/officials/flag"));
        card = engine::instantiate(engine::load<engine::Template>("models/officials/card"), officials[0]->bone(QAVBoneType::RightHand));
        showFlagsAndCard();
    }
    loadProgress.setValue(1);
}

/// Who was sent off has left, and who came on must be there at once.
void MatchRender::onPlayerListChanged() {
    std::erase_if(players, [&](const auto& one) { return std::ranges::find(match.playerList, &one->player()) == match.playerList.end(); });
    for (Player* player : match.playerList)
        if (!getPlayerRender(*player)) syncRun(players.emplace_back(std::make_unique<PlayerRender>(*player))->load());
}

void MatchRender::onRenderUpdate(float lerp) {
    if (match.playMode == PlayMode::Pause || match.FrameIndex == 0) return;
    if (match.FrameIndex == 1) lerp = 1;               // before that nobody had a pose
    ball.onRenderUpdate(lerp);
    for (const auto* all : {&players, &officials})
        for (const auto& one : *all) one->onRenderUpdate(lerp);
    if (card) showFlagsAndCard();
}

void MatchRender::showFlagsAndCard() {
    const LinesManHandFlag hands[] = {match.handFlag_leftMan, match.handFlag_rightMan};
    for (size_t i = 0; i < flags.size(); ++i) {
        const auto hand = officials[i + 1]->bone(hands[i] == LinesManHandFlag::Right ? QAVBoneType::RightHand : QAVBoneType::LeftHand);
        if (flags[i] && flags[i]->parent() != hand) flags[i]->setParent(hand, engine::Keep::local);
    }
    card->child("yellow")->setActive(match.handCard_referMan == ReferManCard::YellowCard);
    card->child("red")->setActive(match.handCard_referMan == ReferManCard::RedCard);
}

PlayerRender* MatchRender::getPlayerRender(const Player& player) const {
    const auto found = std::ranges::find(players, &player, [](const auto& one) { return &one->player(); });
    return found == players.end() ? nullptr : found->get();
}
