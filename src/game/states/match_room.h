#pragma once
// Where a match is played that is also seen: its rules and the players' cards come from the lobby, and what it reports
// goes to the lobby's servers and windows.
#include "net/services/battle_answers.h"

class GameBattleState;

struct MatchRoom final : BattleAnswers {
    explicit MatchRoom(GameBattleState& state) : state(state) {}

    bool isPlayBack() override;
    bool couldExchange() override { return rules.couldExchange(); }
    int getDefaultValueInt(int id) override;
    std::string getDefaultValueStr(int id) override;
    FormationPosition shownPosition(int formationId, FormationPoint place) override;
    int scoreInPlace(const PlayerPropertyConfigData& card, int formationId, int place) override;

    void sendCommand(std::shared_ptr<ICommand> command) override;
    void saveRebattle(const RebattleInfo& point) override;
    void reportScore(int frame, int scoreA, int scoreB) override;
    void admitDefeatForFouls() override;
    void admitDefeatForPassivePlay(const std::string& text) override;
    void endBattle() override;                         ///< the tutorial has no other end
    void leaveBattle() override;

  private:
    GameBattleState& state;
};
