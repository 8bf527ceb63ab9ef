#include "net/services/battle_answers.h"

#include "config/settings/match.h"
#include "match/game_match.h"
#include "modules/lobby/line_up.h"
#include "resources/club_grounds.h"
#include "scripting/script.h"
#include "serialization/json.h"

PlaygroundConfigData BattleAnswers::groundOf(int sceneId) {
    constexpr int noon = 12 * 3600;
    return ClubGroundModule::Instance().GetGround(sceneId, noon, 0).value_or(BattleRoom::groundOf(sceneId));
}

int BattleAnswers::getDefaultValueInt(int id) { return ::getDefaultValueInt(id); }
std::string BattleAnswers::getDefaultValueStr(int id) { return ::getDefaultValueStr(id); }

static constexpr const char* lessons = "StageService";
std::optional<StoryGuideConfigData> BattleAnswers::guideOf(int id, bool isSetUp) {
    return callService<StoryGuideConfigData>(lessons, "CSGetStoryGuideConfig", id, isSetUp);
}
/// A newcomer's lesson is shown as he played it, though he has passed it since.
bool BattleAnswers::isStageCompleted(int stageId) {
    if (isPlayBack() && GameMatch::current->matchInfo->newbieGuiding) return false;
    return callService<int>(lessons, "getStageAchivementNum", stageId).value_or(0) > 0;
}
bool BattleAnswers::canStageFailed(int stageId) { return callService<bool>(lessons, "canStageFailed", stageId).value_or(false); }

PlayerPropertyConfigData BattleAnswers::cardOf(int templateId) { return GetOfficialConfig(templateId); }

FormationPosition BattleAnswers::shownPosition(int formationId, FormationPoint place) {
    return GetPlayerFormationPositionInLineup(formationId, int(place));
}

int BattleAnswers::scoreInPlace(const PlayerPropertyConfigData& card, int formationId, int place) {
    return GetPlayerScoreInLineup(card, formationId, place);
}

/// Only his ratings: what he is called and the moves that he has learnt stay.
void BattleAnswers::fitToPlace(MatchPlayerInfo& man, int formationId, int place) {
    const MatchInfo& match = *GameMatch::current->matchInfo;
    const bool isOfA = man.uniqID / 1000 % 2 == 1;     // like the men of the bench, see `MatchPlayerInfo`
    std::optional<CoachInfo> coach = (isOfA ? match.teamA : match.teamB)->coach;
    if (coach) coach->UID = 0;                         // which only his club knows
    const std::string coachText = coach ? XJsonUtility::ToJson(*coach) : "";
    const FormationPosition position = GetPlayerFormationPositionInLineup(formationId, place);
    const std::string_view name = position == FormationPosition::None ? "NONE" : nameOf(position);
    PlayerPropertyConfigData& card = man.config;
    PlayerPropertyConfigData there = GetPlayerConfig(card.ID, card.level, card.grade, {}, std::string(name), coachText);
    if (there.ID == 0) return;
    there.LimitParam(MatchCommonConfig::Singleton().property_param_O.floor());
    for (int type = 0; type < int(PropertyType::max); ++type)
        card.rating(PropertyType(type)) = there.rating(PropertyType(type));
}
