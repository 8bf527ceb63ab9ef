#include "presentation/coach/match_render.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "presentation/coach/camera.h"
#include "presentation/match_render.h"
#include "resources/manager.h"

using namespace engine;

CMatchRender::CMatchRender(CGameMatch& match, std::string sceneName)
    : match(match), sceneName(std::move(sceneName)), looksOfA(*match.matchInfo.teamA),
      looksOfB(*match.matchInfo.teamB), ball(*match.ball), planRender(match) {
    for (const CPlayer* player : match.playerList) {
        TeamLooks& looks = player->camp == TeamCamp::A ? looksOfA : looksOfB;
        players.push_back(std::make_unique<CPlayerRender>(*player, &looks));
    }
    const RefereeKit kit(*match.matchInfo.teamA, *match.matchInfo.teamB);
    for (const CPlayer* official : {match.refereeMan.get(), match.leftLinesman.get(), match.rightLinesman.get()})
        officials.push_back(std::make_unique<CPlayerRender>(*official, nullptr, kit.of(official->info->config)));
}

CMatchRender::~CMatchRender() { if (coachSceneObj) ResManger::Destroy(coachSceneObj); }

Routine CMatchRender::load(Handle<Camera> camera) {
    ball.load();
    planRender.load();
    const float all = float(players.size() + officials.size());
    double rested = Clock::real();
    for (const auto* some : {&players, &officials})
        for (const auto& one : *some) {
            one->load(camera);
            loadProgress += 0.9f / all;
            if (Clock::real() - rested < MatchRender::longestSlice) continue;
            co_await nextFrame();
            rested = Clock::real();
        }
    things.load();
    for (size_t i = 0; i < 2; ++i)
        OfficialsThings::hold(things.flags[i], officials[i + 1]->bone(QAVBoneType::RightHand));
    coachSceneObj = ResManger::loadGameObject("Prefabs/coach/coach_01");
    if (coachSceneObj) coachSceneObj->setLayer("coach", Reach::tree);
    effects.emplace(sceneName);
    listening = match.RenderState.addListener([this](CRenderState state) { OnRenderStateChanged(state); });
    listeningToStates = match.onMatchStateChange.add([this] { onMatchStateChange(); });
    OnRenderStateChanged(match.RenderState.getProperty());
    loadProgress = 1;
}

void CMatchRender::onMatchStateChange() { effects->showGoal(match.GameStateType() == MatchStateEnum::Cheers); }

void CMatchRender::OnRenderStateChanged(CRenderState state) {
    if (coachSceneObj) coachSceneObj->setActive(state == CRenderState::Normal);
    ball.OnRenderStateChanged(state);
    for (const auto* all : {&players, &officials})
        for (const auto& one : *all) one->OnRenderStateChanged(state);
    things.show(match.needShowYellowCard ? ReferManCard::YellowCard : ReferManCard::None);
    const QAVBoneType hand = isReflected(match) ? QAVBoneType::LeftHand : QAVBoneType::RightHand;
    OfficialsThings::hold(things.card, officials[0]->bone(hand));
}

void CMatchRender::onRenderUpdate(float lerp) {
    if (match.needShowYellowCard) things.show(ReferManCard::YellowCard);
    if (match.playMode == coach::PlayMode::Pause) return;
    const bool isPlayed = match.playMode == coach::PlayMode::Normal;
    if (effects->showsGoal() && !isPlayed) effects->showGoal(false);
    const bool isClip = match.RenderState.getProperty() == CRenderState::HD;
    ball.onRenderUpdate(lerp);
    for (const auto& one : players) isClip ? one->onRenderUpdateHD(lerp) : one->onRenderUpdate(lerp);
    if (isClip) for (const auto& one : officials) one->onRenderUpdateHD(lerp);
    planRender.onRenderUpdate(match.RenderState.getProperty());
}
