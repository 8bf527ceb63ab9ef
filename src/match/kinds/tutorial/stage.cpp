#include "match/kinds/tutorial/stage.h"

#include "config/config_reader.h"
#include "config/settings/match.h"
#include "config/tables/story.h"
#include "core/lists.h"

namespace {

/// Slots of the line-up that take part.
struct StoryMen { IntList own, others; };

StoryMen menOf(int firstStep) {
    const auto steps = ConfigReader::ReadCSV<StoryListConfigItem>("match/StoryList");
    IntList visited, setUps;
    for (int id = firstStep; id != -1 && !contains(visited, id);) {
        const auto step = std::ranges::find(steps, id, &StoryListConfigItem::id);
        if (step == steps.end()) break;
        visited.push_back(id);
        for (const int setUp : step->storyLogicIds) addIfNotExist(setUps, setUp);
        if (step->guideStoryLogicId > 0) addIfNotExist(setUps, step->guideStoryLogicId);
        id = step->next_id;
    }
    StoryMen men;
    for (const auto& setUp : ConfigReader::ReadCSV<StoryLogicConfigItem>("match/StoryLogic")) {
        if (!contains(setUps, setUp.id)) continue;
        for (const int place : setUp.a_playerIds) addIfNotExist(men.own, place);
        for (const int place : setUp.b_playerIds) addIfNotExist(men.others, place);
    }
    return men;
}

void keepOnly(TeamInfo& team, const IntList& slots, int ability) {
    for (auto* men : {&team.playerList, &team.benchPlayerList})
        for (size_t slot = 0; slot < men->size(); ++slot) {
            auto& man = (*men)[slot];
            if (!contains(slots, int(slot))) man.reset();
            if (man) man->config.setValue(ability), man->recordConfig = man->config;
        }
}

}  // namespace

void beginTutorial(MatchInfo& setUp, const MatchStageInfo& stage) {
    constexpr int nextToNothing = 5;
    setUp.stageInfo = stage;
    setUp.pMatchType = MatchTypeEnum::Practice_Newbie;
    setUp.pGameType = GameType::StoryStateNewBie;
    const StoryMen men = menOf(stage.sub_stageId);
    keepOnly(*setUp.teamA, men.own, MatchCommonConfig::Singleton().property_param_O.floor());
    keepOnly(*setUp.teamB, men.others, nextToNothing);
    setUp.teamB->controllerAIID = -1;                  // of no certain level: a beginner shall beat them
}
