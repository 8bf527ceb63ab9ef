// Cuts between scenes, what happens when play stops, and the end.
#include "core/format.h"
#include "football/input_word.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/data_collector.h"
#include "match/game_match.h"
#include "match/replay/transitions.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/relaxing.h"

// Starts and stops the cuts between scenes, puts news of the match before the audience, takes a
// sent-off player out and brings the match to its end. A cut carries a callback that changes the
// scene; except after a foul, a transition runs it in a later logic frame. Leaving a replay and
// ending the match both drop such callbacks. TerminateAndLeave only moves the match to its Leave
// state, while GameOver saves the collected data and ends the battle in the room.
bool GameMatch::wantsToSkip(TeamCamp camp) const { return InputWord{getClientInput(camp)}.getSkip(); }

// ---- cuts ----

void GameMatch::playTransition(std::function<void()> callback, XNumber delay) {
    mTransitionAnim->open(IsTransitionUseBlack(), delay, std::move(callback));
}

/// After a foul the scene stays the same, so there is nothing to cover. A cut that only pleases the eye gives way to
/// one that is under way.
void GameMatch::crossTransition(std::function<void()> callback) {
    if (lastMatchState == MatchStateEnum::FoulSliding) {
        if (callback) callback();
    } else if (callback || !mTransitionCrossFade->isRunning()) {
        // Opening replaces a callback that still waits, so a call without one must stay away from
        // a running fade, or it would wipe out that scene change. With a delay of 0 the photograph
        // is taken here and the callback follows in the next logic frame.
        mTransitionCrossFade->open(0, std::move(callback));
    }
}

void GameMatch::stopTransition() {
    mTransitionAnim->stop();
    mTransitionCrossFade->stop();
}

Player* GameMatch::getLockCameraPlayer(LockPlayerType type) const {
    switch (type) {
        case LockPlayerType::Scorer: return celebratePlayer;
        case LockPlayerType::LinesMan: return ball->position.x > 0 ? rightLinesman : leftLinesman;
        case LockPlayerType::LastKicker:
            return ball->pLastKickPlayer() ? ball->pLastKickPlayer() : ball->lastLastKickPlayer;
        case LockPlayerType::Fouler: return mFoulSliding.player_foul;
        default: return refereeMan;
    }
}

// ---- when play stops ----

std::string GameMatch::clockText() const {
    // The fraction is cut off, not rounded: 75.9 seconds give 01'15", and 5400 give 90'00".
    const int seconds = int(matchTimePassed);
    return formatText("{0:D2}'{1:D2}\"", seconds / 60, seconds % 60);
}

void GameMatch::showBattleInfo(BattleInfo info, const Player* player) {
    if (halfState == HalfType::PenaltyGoalBattle) return;
    if (info.time.empty()) info.time = clockText();
    // This also wipes a time that the caller has set.
    if (wholeTime() < 1) info.time.clear();
    if (info.goalType.empty()) info.goalType = "CODETEXT_SPECIALMATCH_MATCHTYPE1";
    if (player) {
        info.name = player->name;
        info.location = "CODETEXT_PLAYER_FORMATION_" + std::string(nameOf(player->location4UI));
        info.positionType = int(GetPlayerFormationPositionSimple(player->location4UI));
    }
    audience->showBattleInfo(info);
}

void GameMatch::RedCardShutPlayer() {
    if (redCardData.index_math == -1) return;
    std::erase(playerList, playerList[size_t(redCardData.index_math)]);
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) team->RedCardShutPlayer(redCardData);
    // Emptied only after both teams have read it.
    redCardData = {};
    onPlayerListChanged();
}

int GameMatch::GetRelaxAction(const Player& player) const {
    const bool isOver = GameStateType() == MatchStateEnum::Leave || GameStateType() == MatchStateEnum::eHalfTimeBreak;
    const int lead = player.team->score - player.team->oppTeam->score;
    // At half time and at the end the score decides: 2-1 gives mood 1 to the leaders and 2 to the
    // others, a level score gives 3. During play the score does not count, and only the newbie
    // match asks for 1 or 2.
    const int emotion = IsMatchPractice11v11() ? 3
                        : isOver               ? (lead > 0 ? 1 : lead < 0 ? 2 : 3)
                        : IsMatchNewbie()      ? (IsPracticeSuccess() ? 1 : 2) : 3;
    const XNumber speed = player.motionEntity.playerRealVelocity.magnitude();
    const auto draw = [&](int mood) {
        return RelaxActionModule::Instance().GetRelaxAction(RelaxActionModule::GetKey(
            isOver ? 2 : 1, int(player.motionEntity.moveState),
            int(TransMoveActionData2Module::GetFreeMoveSpeedType(speed)), mood));
    };
    int action = draw(emotion);
    // A 0 means that nothing was drawn. Only mood 3 then tries 1 and 2 in turn; the others return
    // the 0.
    for (int mood = 1; emotion == 3 && action == 0 && mood <= 2; ++mood) action = draw(mood);
    return action;
}

void GameMatch::UpdateRelex() {
    relaxList.clear();
    for (const Player* player : playerList) relaxList.push_back(player->ID);
}
void GameMatch::UpdateRelaxData() { for (Player* player : playerList) player->motionEntity.UpdateLeaveData(); }

// ---- the end ----

void GameMatch::TerminateAndLeave() {
    isFastReach = false;
    if (halfState == HalfType::Over) return;
    if (playMode == PlayMode::Substitution) forceLeaveSubs();
    if (playMode == PlayMode::Replay) {
        OnReplayEnd();
        stopTransition();
        replayNeedBack2Normal = false;
        replayRealEndCallBack = replayEndCallback = nullptr;
    }
    enableSubs = false;
    changeState(MatchStateEnum::Leave, TeamCamp::A);
}

void GameMatch::GameOver() {
    for (const MatchTeam* team : {TeamA.get(), TeamB.get()}) team->statiticsData->RecordExBattleInfoControlTime();
    stopTransition();
    for (const Owned<IDataCollector>& collector : dataCollectors) collector->Save();
    dataCollectors.clear();
    // Comes last: the collectors have saved by now, and nothing of the match is touched after it.
    room->endBattle();
}
