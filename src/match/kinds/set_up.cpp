/*
 * Reads match set-ups from JSON and completes them for play. `readSetUp` lays one file over the
 * one it is like, then gives the men their numbers and cards. It throws at the first thing wrong,
 * and `checkSetUps` turns those exceptions into a list of messages for the names that `setUpNames`
 * finds. `playAs` thins out a finished set-up for a drill, while `getRebattleInfo` turns the
 * opening score and ball position of a stage into the data of a resumed match.
 */
#include "match/kinds/set_up.h"

#include <stdexcept>

#include "config/config_reader.h"
#include "config/tables/lobby.h"
#include "core/format.h"
#include "match/pitch/grounds.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace {

constexpr std::string_view folder = "matches/";

std::string pathOf(std::string_view name) { return formatText("{0}{1}.json", folder, name); }

[[noreturn]] void refuse(std::string_view name, std::string_view what) {
    throw std::runtime_error(formatText("{0}{1}: {2}", ResPath::ResEditor, pathOf(name), what));
}

Json parse(const std::string& name) {
    const std::optional<std::string> text = DataFiles::loadRawString(pathOf(name));
    if (!text) refuse(name, "there is no such file");
    return parseJson(*text, pathOf(name));
}

// Writes over what `setUp` already holds, so the order of calls decides who wins. Keys that end up
// in `unknown` make the file invalid, and the first of them is named.
void merge(const Json& written, MatchInfo& setUp, std::string_view name) {
    std::vector<std::string> unknown;
    mergeJson(written, typeOf<MatchInfo>, &setUp, pathOf(name), &unknown);
    if (!unknown.empty()) refuse(name, unknown.front() + ": nobody reads this");
}

// An empty `cloth_name` marks a card with just a number. The table's card then replaces it as a
// whole, including anything else written on it. `card` is a reference, so `recordConfig` and
// `config` end up equal.
void deal(MatchPlayerInfo& man, const std::vector<FootballerConfigItem>& footballers, std::string_view setUp) {
    PlayerPropertyConfigData& card = man.recordConfig;
    if (card.cloth_name.empty()) {
        const auto found = std::ranges::find(footballers, card.ID, &FootballerConfigItem::ID);
        if (found == footballers.end()) refuse(setUp, formatText("there is no footballer {0}", card.ID));
        card = found->card();
    }
    man.config = card;
}

}  // namespace

MatchInfo readSetUp(const std::string& name) {
    Json written = parse(name);
    MatchInfo setUp;
    // The base goes in first and this file over it. Just one level is followed: a "like" inside
    // the base is not looked up.
    if (const std::string like = written["like"].asText(); !like.empty()) {
        merge(parse(like), setUp, like);
        // The key has done its work and must go before the merge, which refuses keys that it
        // cannot place.
        std::erase_if(std::get<Json::Object>(written.value), [](const JsonMember& member) { return member.key == "like"; });
    }
    merge(written, setUp, name);

    const auto footballers = ConfigReader::ReadCSV<FootballerConfigItem>("lobby/footballers");
    for (auto* side : {&setUp.teamA, &setUp.teamB}) {
        if (!*side) continue;
        TeamInfo& team = **side;
        // The camp comes from the place in the file, whatever the file says about it.
        team.camp = side == &setUp.teamA ? TeamCamp::A : TeamCamp::B;
        if (!GroundDataModule::Instance().GetFormationConfig(team.formationID))
            refuse(name, formatText("nobody has drawn formation {0}", team.formationID));
        // Slot 3 of the line-up gets camp * 1000 + 3, and slot 3 of the bench camp * 1000 + 2003.
        // An empty slot leaves a gap.
        int number = int(team.camp) * 1000;            // the bench has numbers of its own
        for (auto* men : {&team.playerList, &team.benchPlayerList}) {
            for (size_t slot = 0; slot < men->size(); ++slot)
                if (auto& man = (*men)[slot]) {
                    man->uniqID = number + int(slot);
                    deal(*man, footballers, name);
                }
            number += 2000;
        }
    }
    return setUp;
}

void playAs(MatchInfo& setUp, MatchTypeEnum type) {
    using enum MatchTypeEnum;
    struct Places { int first, last; };                // of the line-up
    // Places count from 0 and both ends are included, so {0, -1} keeps nobody and {10, 10} just
    // the eleventh man.
    static constexpr Places nobody{0, -1}, two{0, 1};
    static constexpr struct { MatchTypeEnum type; Places own, others; } drills[] = {
        {Practice_1v1, {10, 10}, two},       {Practice_1, {10, 10}, nobody},     {Practice_GoalKeeper, {0, 0}, nobody},
        {AI_test, {10, 10}, nobody},         {Practice_StopBall, {10, 10}, nobody}, {Practice_2, {0, 2}, nobody},
        {Practice_FreeMove, {0, 3}, nobody}, {Practice_Ball, {0, 0}, nobody},    {TestPass, {0, 0}, {0, 2}},
        {Practice_Defense, {9, 9}, {9, 9}},  {ShootTrain, two, {0, 0}},          {Practice_Property, two, two},
        {QorShootTrain, two, two},           {QorPassTrain, two, two}};
    setUp.pMatchType = type;
    const auto drill = std::ranges::find(drills, type, [](const auto& row) { return row.type; });
    // A type without a row keeps both line-ups whole; its `pMatchType` has been set by then.
    if (drill == std::end(drills)) return;
    const auto keep = [](std::optional<TeamInfo>& team, Places places) {
        // Men are emptied in place, not erased, so the others keep their slots. The bench is left
        // alone.
        for (int place = 0; team && place < int(team->playerList.size()); ++place)
            if (place < places.first || place > places.last) team->playerList[size_t(place)].reset();
    };
    keep(setUp.teamA, drill->own);
    keep(setUp.teamB, drill->others);
}

RebattleInfo getRebattleInfo(TeamCamp mySide, const MatchStageInfo& stage) {
    RebattleInfo point{.state = RebattleState(stage.openMatchState), .start_time = stage.start_time,
                       .ballPosX = stage.openBallPosX, .ballPosZ = stage.openBallPosZ, .kickCamp = stage.openTeam};
    // The stage counts in "my" and "opponent", the result in A and B. For a user on side B,
    // `myScore` lands in `teamB`.
    RebattleTeamInfo &own = mySide == TeamCamp::A ? point.teamA : point.teamB,
                     &others = mySide == TeamCamp::A ? point.teamB : point.teamA;
    own = {.score = stage.myScore, .scoreInfos = stage.myScoreInfo};
    others = {.score = stage.oppScore, .scoreInfos = stage.opScoreInfo};
    return point;
}

std::vector<std::string> setUpNames() {
    std::vector<std::string> names;
    const std::string in = ResPath::ResEditor + std::string(folder);
    // The last 5 characters are ".json": "derby.json" below the folder becomes "derby".
    for (const std::string& file : XDirectory::GetFiles(in, "*.json", SearchOption::TopDirectoryOnly))
        names.push_back(file.substr(in.size(), file.size() - in.size() - 5));
    std::ranges::sort(names);
    return names;
}

std::vector<std::string> checkSetUps() {
    std::vector<std::string> faults;
    for (const std::string& name : setUpNames()) {
        try {
            // Just the exceptions matter here. One bad file adds one message and the loop goes on
            // to the next.
            readSetUp(name);
        } catch (const std::exception& wrong) {
            faults.push_back(wrong.what());
        }
    }
    return faults;
}
