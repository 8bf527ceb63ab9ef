#pragma once
// How well the computer plays, by levels. During a match they can follow the score, so that it comes out as expected.
#include "config/tables/difficulty.h"
#include "match/team/records.h"
#include "modules/module.h"

struct GameMatch;

struct AutoDifficultyModule : ModuleSingleton<AutoDifficultyModule> {
    std::vector<PropertyDifficultyLimitConfigItem> list_DifficultyLimit;
    std::vector<AiTeamLevelConfigItem> list_AiTeamLevel;
    std::vector<LevelAttConfigItem> list_LevelAtt;
    std::vector<DynamicDifficultyConfigItem> list_DynamicDifficulty;
    int maxLevel = 0;                                  ///< the highest of a team
    AutoDifficultData DefaultData;                     ///< by which all sides play that a user steers

    void OnGameStart() override;
    int GetMaxLevel() const { return maxLevel; }
    // The first row with that key, or null.
    const PropertyDifficultyLimitConfigItem* GetPropertyDifficultyById(int id) const;
    const AiTeamLevelConfigItem* GetAITeamLevelById(int id) const;
    const LevelAttConfigItem* GetLevelAttByLevelAtt(int levelAtt) const;
    const DynamicDifficultyConfigItem* GetDynamicConfigByDiff(int scoreDiffAbs) const;
    /// What a team's level means. An unknown one changes nothing.
    void setLevel(AutoDifficultData& difficulty, int id) const;
    void setAttackLevel(AutoDifficultData& difficulty, int levelAtt) const;

    // ---- in a match ----

    void AutoDifficulty(GameMatch& match) const;       ///< once a frame; every few minutes it adjusts both sides
    /// `difficultyLimit`: no further than the team's own level allows.
    void AutoDifficultyCalc(MatchTeam& team, bool difficultyLimit) const;
    bool AIAutoPenltyKick(const GameMatch& match) const;   ///< the computer takes its penalty by itself
};
