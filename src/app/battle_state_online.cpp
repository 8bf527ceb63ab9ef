// A match that servers follow, and that another player may see at the same time.
#include <cmath>

#include "app/battle_state.h"
#include "core/clock.h"
#include "core/timers.h"
#include "match/team/match_team.h"
#include "net/services/battle_room.h"
#include "ui/framework/windows.h"
#include "ui/windows/notices.h"

bool GameBattleState::isOnline() const {
    return !isPlayBack && setUp.pSyncType == FrameSyncType::PVP && BattleService::Singleton().room;
}

/// The lobby's servers follow the match. One that is watched, or that began without the lobby, interests nobody.
void GameBattleState::enterRoom() {
    BattleService& service = BattleService::Singleton();
    if (isPlayBack) service.release();
    if (!service.room) return;
    service.room->info = setUp;
    service.played = {.match = nullptr, .record = record.get()};
    service.C2SStartPVEGame();
}

/// Both devices play what the server sends.
std::unique_ptr<FrameSyncManager> GameBattleState::joinRoom() {
    BattleService& service = BattleService::Singleton();
    auto source = std::make_unique<PVPManager>(*record, PVPManager::Room{
        .input = [this] { return nextInput(); },
        .send = [&service](const FrameInput& now) { service.C2RsClientInput(now.Operation, now.Command); },
        .isOver = [&service] { return !service.room || service.room->state.getProperty() == msg_struct::RoomStateE::KEndBattle; },
        .onlySkip = [this] { return input->GetCurrentLocalInputOnlySkip(); },
        .own = setUp.mySide});
    service.room->frames.callback = [frames = source.get()](const FrameInfo& frame) { frames->OnPlayFrameData(frame); };
    listening = XTimeManager::Singleton().tickUpdate([&service] { service.update(); });
    return source;
}

/// Who comes late to a match plays at once what he has missed, and neither sees nor hears it. What ends the match while
/// it loads has to wait for that too.
Routine GameBattleState::catchUp() {
    BattleService& service = BattleService::Singleton();
    mMatch->isFastReach = true;
    for (double rested = Clock::real(); mMatch->isFastReach && frameSync->FrameCount() > FramePacing::tooManyFrames;) {
        runFrame();
        if (Clock::real() - rested < 1) continue;
        otherInit = std::lerp(0.6f, 0.99f, std::min(float(FramePacing::tooManyFrames) / float(frameSync->FrameCount() + 1), 1.f));
        co_await nextFrame();
        rested = Clock::real();
    }
    if (!std::exchange(mMatch->isFastReach, false)) frameSync->clearAll();     // it has ended meanwhile
    service.game.end = [this](msg_struct::Rs2CNotice_EndBattle::Reason reason, bool byOther) {
        endByServer(reason, byOther);
    };
    service.judgeAdmit();
}

/// The other one has given up or is gone, or the devices no longer play the same match.
void GameBattleState::endByServer(msg_struct::Rs2CNotice_EndBattle::Reason reason, bool byOther) {
    const bool differs = reason == msg_struct::Rs2CNotice_EndBattle::Reason::VerifyDataNotEqual;
    const MatchTeam &own = *mMatch->GetPlayTeam(), &other = *mMatch->GetOpponentTeam();
    if (!differs) (byOther ? mMatch->GetOpponentTeam() : mMatch->GetPlayTeam())->GiveUp();
    if (differs || byOther)
        UIManager::Singleton().open(
            Notice::one, NoticeParam{.content = differs ? GetLocalizedText("CODETEXT_FIGHT_UNSYNC")
                                                        : formatText(GetLocalizedText("CODETEXT_PVP_OPPONENT_GIVEUP"),
                                                                     own.score, other.score),
                                     .time2AutoClose = 3});
    screen.closeWindow("Fight_waiting_uiup");          // it may end before it has begun
    endMatch();
}

/// Against another player the server ends the match, as long as there is one.
void GameBattleState::giveUp() {
    if (mMatch->halfState == HalfType::Over) return;   // the result stands
    BattleService& service = BattleService::Singleton();
    const bool hasServer = service.room && service.room->state.getProperty() != msg_struct::RoomStateE::KEndBattle;
    if (hasServer && !service.room->isPve()) return service.C2RsAdmitDefeat();
    mMatch->GetPlayTeam()->GiveUp();
    endMatch();
    screen.closeWindow("FightSkip");
}
