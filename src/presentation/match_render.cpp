/*
 * Builds a figure for each footballer and official of a match, loads them over several frames and
 * then moves them with each picture. Ball, teams and figures are drawn first, and flags, card and
 * minimap follow, as they depend on where those stand. Two events of the match keep it up to date:
 * a changed player list removes and adds figures, and a changed state switches the goal effect.
 * Flags, minimap and effects exist only after load has reached them, so the code tests for them
 * before use.
 */
#include "presentation/match_render.h"

#include "config/settings/switches.h"
#include "core/lists.h"
#include "match/game_match.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/team/match_team.h"
#include "presentation/advertising.h"
#include "presentation/audio.h"
#include "presentation/scene_parts.h"
#include "presentation/stadium_screen.h"
#include "presentation/texture_animation.h"
#include "resources/club_grounds.h"

using namespace engine;

// The figures keep pointers to the looks in this object, so it has to stay where it is. The two
// connections are its last members and are therefore destroyed first, before what their callbacks
// use.
MatchRender::MatchRender(GameMatch& match, std::string sceneName)
    : match(match), sceneName(std::move(sceneName)), looksOfA(*match.TeamA->info), looksOfB(*match.TeamB->info), ball(*match.ball), teamA(*match.TeamA), teamB(*match.TeamB),
      listening(match.onPlayerListChanged.add([this] { onPlayerListChanged(); })),
      listeningToStates(match.onMatchStateChange.add([this] { onMatchStateChange(); })) {
    for (Player* player : match.playerList) players.push_back(std::make_unique<PlayerRender>(*player, &looksOf(player->team->camp)));
    if (FuncSwitchConfig::Singleton().CloseRefereeMan) return;
    const RefereeKit kit(*match.matchInfo->teamA, *match.matchInfo->teamB);
    // A missing official is skipped, which shifts the ones behind him. That is why load hands out
    // card and flags only if there are three.
    for (Player* official : {match.refereeMan, match.leftLinesman, match.rightLinesman})
        if (official) officials.push_back(std::make_unique<PlayerRender>(*official, nullptr, kit.of(official->info->config)));
}

template <class Marked> static void hideAll() {
    for (const Handle<Marked>& part : everywhere<Marked>(Inactive::see)) part->node->setActive(false);
}

Routine MatchRender::load() {
    const PerformanceTestConfig& test = PerformanceTestConfig::Singleton();
    if (test.CloseAudio) AudioModule::Instance().enable = false;
    if (test.CloseScene) hideAll<AnimatedTextureUVController>(), hideAll<AdvertisingBoardController>();        // stands and boards
    // Lasts for the whole match: onRenderUpdate then returns at once, and progress goes straight
    // to 1 so that nobody waits.
    isOff = test.CloseDisplay;
    if (isOff) co_return loadProgress.setValue(1);
    loadProgress.setValue(0.05f, ball.progress());
    co_await ball.load();
    teamA.load();
    teamB.load();
    const float all = float(players.size() + officials.size());
    float loaded = 0;
    double rested = Clock::real();
    for (const auto* some : {&players, &officials})
        for (const auto& one : *some) {
            // The count rises before it is used: of 25 figures the first gives 0.132 and the last
            // 0.9. The rest is for what follows the loop.
            loadProgress.setValue(0.1f + 0.8f * ++loaded / all, one->progress());
            co_await one->load();
            // Figures that load quickly share a frame. Once 0.05 seconds have passed since the
            // last rest, one frame is let through and the count of time begins anew.
            if (Clock::real() - rested < longestSlice) continue;
            co_await nextFrame();
            rested = Clock::real();
        }
    if (officials.size() == 3) {
        // Must come before `hold`, which needs the card.
        things.load();
        OfficialsThings::hold(things.card, officials[0]->bone(QAVBoneType::RightHand));
        showFlagsAndCard();
    }
    effects.emplace(sceneName);
    if (effects->config && FuncSwitchConfig::Singleton().useMatchTVInfo && !effects->config->tv_info.empty())
        if (const auto screen = effects->add(effects->config->tv_info))
            for (const auto& info : screen->all<MatchTVInfo>(Inactive::see)) info->show(match);
    // Takes whoever is in `players` now. Later changes reach it through onPlayerListChanged, which
    // leaves the map alone until it exists.
    map = std::make_unique<Minimap>(*match.matchInfo, ball, players);
    if (match.IsMatchNewbie()) lesson = std::make_unique<LessonMarks>(tutorial(match));
    loadProgress.setValue(1);
}

/// Who was sent off has left, and who came on must be there at once.
void MatchRender::onPlayerListChanged() {
    std::erase_if(players, [&](const auto& one) {
        const bool hasLeft = !contains(match.playerList, &one->player());
        // The map keeps a pointer to the figure, so its mark has to go before the figure is
        // destroyed.
        if (hasLeft && map) map->removePlayer(*one);
        return hasLeft;
    });
    for (Player* player : match.playerList)
        if (!getPlayerRender(*player)) {
            // Runs the whole loading here instead of spreading it over frames, so the list and the
            // map get a finished figure.
            syncRun(players.emplace_back(std::make_unique<PlayerRender>(*player, &looksOf(player->team->camp)))->load());
            if (map) map->addPlayer(*players.back());
        }
}

void MatchRender::onRenderUpdate(float lerp) {
    if (isOff) return;
    if (lesson) lesson->onRenderUpdate();              // some of it is only seen while the match stands still
    const bool isReplay = match.playMode == PlayMode::Replay;      // a record may begin with one
    // Before the first logic frame there is nothing to show, unless a replay is running.
    if (match.playMode == PlayMode::Pause || (match.FrameIndex == 0 && !isReplay)) return;
    if (match.FrameIndex == 1) lerp = 1;               // before that nobody had a pose
    if (effects && effects->showsGoal() && match.playMode != PlayMode::Normal) effects->showGoal(false);      // a replay begins
    ball.onRenderUpdate(lerp);
    teamA.onRenderUpdate(lerp);
    teamB.onRenderUpdate(lerp);
    for (const auto* all : {&players, &officials})
        for (const auto& one : *all) one->onRenderUpdate(lerp);
    // The card is there only with three officials, so this test also covers the fixed places 1 and
    // 2 in `officials`.
    if (things.card) showFlagsAndCard();
    // Copies positions, so ball and figures must have moved first.
    if (map) map->onRenderUpdate();
    if (DebugSwichConfig::Singleton().usePieceModelInBattle) showPieces();
}

/// For developers: from high above, tactics are seen best without legs.
void MatchRender::showPieces() {
    constexpr float high = 30;                         // metres
    const Handle<Camera> camera = mainCamera();
    // Told to ball, map and figures in each picture, so they change back as soon as the camera is
    // at 30 metres or below.
    const bool isHigh = camera && camera->node->localPosition().y > high;
    ball.showLarge(isHigh);
    if (map) map->setCovered(isHigh);
    for (const auto& one : players) one->showPiece(isHigh);
}

void MatchRender::showFlagsAndCard() const {
    using enum QAVBoneType;
    const auto handOf = [](LinesManHandFlag hand) { return hand == LinesManHandFlag::Right ? RightHand : LeftHand; };
    // Repeated in each picture, since a linesman may change the hand that holds his flag. Any
    // value but Right means the left hand.
    OfficialsThings::hold(things.flags[0], officials[1]->bone(handOf(match.handFlag_leftMan)));
    OfficialsThings::hold(things.flags[1], officials[2]->bone(handOf(match.handFlag_rightMan)));
    things.show(match.handCard_referMan);
}

PlayerRender* MatchRender::getPlayerRender(const Player& player) const {
    const auto found = std::ranges::find(players, &player, [](const auto& one) { return &one->player(); });
    return found == players.end() ? nullptr : found->get();
}

void MatchRender::onMatchStateChange() {
    // The state is tested first, because there may be none. In any state but Cheers the effect is
    // switched off.
    if (effects) effects->showGoal(match.CurrentState() && match.GameStateType() == MatchStateEnum::Cheers);
    if (match.GameStateType() == MatchStateEnum::Leave) BoundsScaler::apply();
}
