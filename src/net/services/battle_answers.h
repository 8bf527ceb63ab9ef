#pragma once
// What counts of the answers to a match. The phone that plays it and the server that plays it again must hear the same, so
// all of it comes from the lobby's scripts and the set-up, and nothing from what only one device knows.
#include "match/audience.h"
#include "net/services/battle_rules.h"

struct BattleAnswers : BattleRoom {
    BattleRules rules;                                 ///< of its kind of game

    PlaygroundConfigData groundOf(int sceneId) override;
    bool couldExchange() override { return rules.couldExchange(); }
    int getDefaultValueInt(int id) override;
    std::string getDefaultValueStr(int id) override;
    std::optional<StoryGuideConfigData> guideOf(int id, bool isSetUp) override;
    bool isStageCompleted(int stageId) override;
    bool canStageFailed(int stageId) override;
    PlayerPropertyConfigData cardOf(int templateId) override;
    FormationPosition shownPosition(int formationId, FormationPoint place) override;
    int scoreInPlace(const PlayerPropertyConfigData& card, int formationId, int place) override;
    void fitToPlace(MatchPlayerInfo& man, int formationId, int place) override;
};
