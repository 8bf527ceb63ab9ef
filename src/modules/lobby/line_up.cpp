/*
 * Fetches player cards, scores, colours and formation layouts from the team service and gives each
 * caller something usable when no answer comes. Every request goes through callService, and its
 * missing result is replaced by a default, a zero or a value from the card in hand. Lists that
 * callers read by index are brought to a fixed length first. Nothing is cached here, so each call
 * asks again.
 */
#include "modules/lobby/line_up.h"

#include "config/settings/constants.h"
#include "core/log.h"
#include "resources/settings.h"

static constexpr const char* service = "TeamManageService";

// The reference leads into the card and is good only as long as the card lives. A Chinese player
// sees cloth_name too if the card has no name.
const std::string& getName(const PlayerPropertyConfigData& card, bool isReviewed) {
    if (isReviewed) return card.name_exam;
    const bool isChinese = GameSettingModule::getCurrentLanguageKey() == ConstConfig::defaultLanguageKeyCN;
    return isChinese && !card.name.empty() ? card.name : card.cloth_name;
}

void learn(PlayerPropertyConfigData& card, const std::vector<int>& skills) {
    // Looks at the growing list, so a move that is repeated in skills is added once: 5, 2 with
    // skills 3, 5, 3 becomes 2, 3, 5 after the sort.
    for (const int move : skills) if (!std::ranges::count(card.spmove_list, move)) card.spmove_list.push_back(move);
    std::ranges::sort(card.spmove_list);
    // Leaves only two values: 1 stays, and anything else becomes 2.
    if (card.expert_foot != 1) card.expert_foot = 2;
}

PlayerPropertyConfigData GetPlayerConfig(int templateId, int level, int grade, const std::vector<int>& skills,
                                         const std::string& place, const std::string& coach) {
    auto card = callService<PlayerPropertyConfigData>(service, "CSGetPlayerPropertyConfigData", templateId, level, grade, place, coach);
    // The caller gets a default card without the skills, so a failure shows only in the log and in
    // the card's empty fields.
    if (!card) {
        XLogger::LogErrorFormat("找不到ID为【{0}】的球员配置表", templateId);
        return {};
    }
    learn(*card, skills);
    return *card;
}

PlayerPropertyConfigData GetOfficialConfig(int templateId) {
    // Asks for the card at level 1 and grade 0. Unlike GetPlayerConfig it adds no skills and logs
    // nothing when the answer is missing.
    return callService<PlayerPropertyConfigData>(service, "CSGetPlayerPropertyConfigData", templateId, 1, 0, "", "")
        .value_or(PlayerPropertyConfigData());
}

FormationPosition GetPlayerFormationPositionInLineup(int formationId, int place) {
    const auto layout = callService<FormationUIConfigData>(service, "CSGetFormationUIConfigData", formationId);
    return layout ? layout->GetPlayerFormationPositionByIndex(place) : FormationPosition::None;
}

int GetPlayerScoreInLineup(const PlayerPropertyConfigData& card, int formationId, int place) {
    // The numbers are told apart by position alone, and grade comes before level here, the other
    // way round than in GetPlayerConfig. Without an answer the card's own score stands in.
    return callService<int>(service, "CSGetPlayerScoreInLineup", std::vector<int>{card.ID, card.grade, card.level, formationId, place})
        .value_or(card.score);
}

int GetPlayerPropertyValue(int templateId, int level, int grade, const std::string& name) {
    // A missing answer looks the same as a property of 0.
    return callService<int>(service, "CSGetPlayerPropertyValue", templateId, level, grade, name).value_or(0);
}

colour GetScoreColor(int templateId) {
    return callService<colour>(service, "CSGetScoreColor", templateId).value_or(colour::white());
}

std::vector<int> getScoreInLineup(const std::vector<const PlayerPropertyConfigData*>& men, int formationId) {
    // One flat list: the formation, then three numbers for each man, so 11 men make 34 numbers.
    // None of the pointers may be null.
    std::vector<int> asked{formationId};
    for (const PlayerPropertyConfigData* man : men) asked.insert(asked.end(), {man->ID, man->grade, man->level});
    std::vector<int> scores = callService<std::vector<int>>(service, "CSGetLineupAverageScores", asked, false).value_or(std::vector<int>{});
    // Callers can count on four scores: missing ones become 0 and surplus ones are cut off.
    scores.resize(4);
    return scores;
}

PlayerUIPropertys getProp(const PlayerPropertyConfigData& card, int formationId, int place) {
    PlayerUIPropertys found = callService<PlayerUIPropertys>(service, "GetPlayerUIPropertys", card.ID, card.level, card.grade, formationId, place)
                                  .value_or(PlayerUIPropertys{});
    // The three lists belong together by index, so each gets exactly six entries, even after a
    // failed call.
    found.points.resize(6), found.names.resize(6), found.colors.resize(6);
    return found;
}

std::vector<FormationUIConfigData> GetFormationUIDataConfigList() {
    // An empty list can mean that there are no layouts or that the service gave no answer.
    return callService<std::vector<FormationUIConfigData>>(service, "CSGetFormationUIConfigDataList").value_or(std::vector<FormationUIConfigData>{});
}
