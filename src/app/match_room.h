#pragma once
// Where a match is played that is also seen: what it reports goes to the lobby's servers and windows. Its answers are those
// that the server hears, too, see `BattleAnswers`.
#include "net/services/battle_answers.h"

class GameBattleState;

struct MatchRoom final : BattleAnswers {
    explicit MatchRoom(GameBattleState& state) : state(state) {}

    bool isPlayBack() override;
    void sendCommand(std::shared_ptr<ICommand> command) override;
    void saveRebattle(const RebattleInfo& point) override;
    void reportScore(int frame, int scoreA, int scoreB) override;
    void offerEarlyWin(int score, int others, std::function<void(bool, bool)> answer) override;
    void admitDefeatForFouls() override;
    void admitDefeatForPassivePlay(const std::string& text) override;
    void endBattle() override;                         ///< the tutorial has no other end
    void leaveBattle() override;

  private:
    void endLesson();
    GameBattleState& state;
};
