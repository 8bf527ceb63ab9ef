#include "match/requirements.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "ai/tree_files.h"
#include "config/check.h"
#include "core/format.h"
#include "core/lists.h"
#include "football/coach_records.h"
#include "match/goals/goal_config.h"
#include "match/pitch/grounds.h"
#include "match/trees.h"
#include "modules/formations.h"
#include "serialization/data_files.h"

namespace {

using Faults = std::vector<std::string>;

void checkPitch(Faults& faults) {
    const GroundDataModule& ground = GroundDataModule::Instance();
    faults.insert(faults.end(), ground.faults.begin(), ground.faults.end());
    if (!ground.faults.empty()) return;
    const GroundData& pitch = ground.groundData;
    if (pitch.openLinePositions.size() < GroundDataConfig::eleven)
        faults.push_back("otherdata/part_open.json: openLinePositions: there is no place for everybody");
    for (const char* name : {"PenaltyArea", "PenaltyAreaBig", "Match_All", "Match_All_Big"}) {
        const auto region = std::ranges::find(pitch.regions, name, &GroundDataConfig::Region::name);
        if (region == pitch.regions.end() || region->quadrangle.empty())
            faults.push_back(formatText("otherdata/part_region.json: there is no region {0}", name));
    }
}

/// The first layout of a formation that lacks places for eleven, by the name of its field.
std::string brokenLayout(const GroundDataConfig::FormationData& formation) {
    constexpr size_t eleven = GroundDataConfig::eleven;
    const std::pair<const char*, const std::vector<XVector2>&> restarts[] = {
        {"kickoffAttackPositionList", formation.kickoffAttackPositionList},
        {"kickoffDefensePositionList", formation.kickoffDefensePositionList},
        {"goalKickoffAttackPositionList", formation.goalKickoffAttackPositionList},
        {"goalKickoffDefensePositionList", formation.goalKickoffDefensePositionList},
        {"cornerKickoffAttackPositionList", formation.cornerKickoffAttackPositionList},
        {"cornerKickoffDefensePositionList", formation.cornerKickoffDefensePositionList},
        {"penaltyKickAttackPositionList", formation.penaltyKickAttackPositionList},
        {"penaltyKickDefensePositionList", formation.penaltyKickDefensePositionList}};
    for (const auto& [name, places] : restarts) if (places.size() != eleven) return name;

    const auto isGrid = [](const auto& set, int rows) {
        return set.widthNum >= 2 && set.heightNum >= rows &&
               set.dataList.size() == size_t(set.widthNum) * size_t(set.heightNum);
    };
    const auto isWhole = [&](const auto& grid) {
        const auto hasAll = [](const auto& snap) { return snap.positionList.size() == eleven; };
        return isGrid(grid, 2) && std::ranges::all_of(grid.dataList, hasAll);
    };
    if (!isWhole(formation.attackDatumSnapSet)) return "attackDatumSnapSet";
    if (!isWhole(formation.defenseDatumSnapSet)) return "defenseDatumSnapSet";
    if (!isGrid(formation.throwInAttackSnapSet, 1)) return "throwInAttackSnapSet";
    if (!isGrid(formation.throwInDefenseSnapSet, 1)) return "throwInDefenseSnapSet";

    const auto isPoint = [](int point) { return point >= 1 && point <= int(eleven); };
    const auto isPair = [&](const auto& pair) { return isPoint(pair.leftIndex) && isPoint(pair.rightIndex); };
    return std::ranges::all_of(formation.symmetryPlayerList, isPair) ? "" : "symmetryPlayerList";
}

void checkGoals(Faults& faults) {
    const std::string file = "goalconfig.json";
    try {
        XGoalConfig::parse(DataFiles::loadRawString(file).value_or(""), file);
    } catch (const std::runtime_error& wrong) {
        faults.push_back(formatText("{0}: {1}", file, wrong.what()));
    }
}

void checkTrees(Faults& faults) {
    MatchTrees trees;
    trees.load();
    for (const MatchTrees::Tree& tree : {trees.controllerMode, trees.steered, trees.others, trees.defenceController,
                                         trees.moveType, trees.music})
        if (tree) AICreator::addFaults(*tree, faults);
}

void checkFormation(int id, Faults& faults) {
    if (!FormationModule::Instance().GetFormationById(id))
        return faults.push_back(formatText("match/Formation/FormationPlayersRank: there is no formation {0}", id));
    const std::string file = GroundDataModule::formationFile(id);
    try {
        const auto* const layout = GroundDataModule::Instance().GetFormationConfig(id);
        const std::string broken = layout ? brokenLayout(*layout) : "";
        if (!layout) faults.push_back(file + ": there is no such file");
        if (!broken.empty()) faults.push_back(formatText("{0}: {1}: there is no place for everybody", file, broken));
    } catch (const std::runtime_error& wrong) {
        faults.push_back(wrong.what());
    }
}

/// Drills and lessons do with fewer, down to nobody.
bool needsBothSides(MatchTypeEnum type) {
    using enum MatchTypeEnum;
    return contains(std::array{Local_11v11, Online_11v11, AI_11v11, Practice_11v11, Practice_Local, StoryStage}, type);
}

void checkTeam(const std::optional<TeamInfo>& team, TeamCamp camp, bool needsMen, Faults& faults) {
    const auto refuse = [&](std::string_view why) {
        const std::string fault = formatText("side {0} {1}", nameOf(camp), why);
        if (!std::ranges::count(faults, fault)) faults.push_back(fault);
    };
    if (!team) return refuse("has no team");
    if (team->camp != camp) return refuse("has the other one's team");
    checkFormation(team->formationID, faults);
    // Numbers tell where somebody plays, and everybody has his own.
    std::set<int> numbers;
    const auto check = [&](const auto& men, int first, int places) {
        for (const auto& man : men) {
            if (!man || man->config.ID == 0) continue;
            const int place = man->uniqID - first;
            if (place < 0 || place >= places || !numbers.insert(place).second)
                refuse(formatText("has somebody with the number {0}", man->uniqID));
        }
    };
    check(team->playerList, int(camp) * 1000, GroundDataConfig::eleven);
    if (needsMen && numbers.empty()) refuse("has no footballers");
    numbers.clear();
    check(team->benchPlayerList, int(camp) * 1000 + 2000, 1000);
}

}  // namespace

std::vector<std::string> damagedMatchData() {
    Faults faults = checkPackedTables();
    checkPitch(faults);
    for (const auto& [id, row] : FormationModule::Instance().mDict_Formation) checkFormation(id, faults);
    checkGoals(faults);
    checkTrees(faults);
    return faults;
}

static void requireNone(const Faults& faults) {
    if (faults.empty()) return;
    constexpr size_t most = 20;                        // one damaged table can break a rule in each row
    std::string all = "this match cannot be played:";
    for (size_t i = 0; i < std::min(faults.size(), most); ++i) all += "\n  " + faults[i];
    if (faults.size() > most) all += formatText("\n  and {0} more", faults.size() - most);
    throw std::runtime_error(all);
}

/// The game reads its data once, too.
static const Faults& sharedFaults() {
    static const Faults shared = damagedMatchData();
    return shared;
}

void requireMatchData() { requireNone(sharedFaults()); }

void requireAll(const MatchInfo& setUp) {
    Faults faults = sharedFaults();
    const bool needsMen = needsBothSides(setUp.pMatchType);
    checkTeam(setUp.teamA, TeamCamp::A, needsMen, faults);
    checkTeam(setUp.teamB, TeamCamp::B, needsMen, faults);
    requireNone(faults);
}

void requireSides(const CMatchInfo& setUp) {
    Faults faults;
    const auto check = [&](const std::optional<TeamInfo>& team, TeamCamp camp) {
        checkTeam(team, camp, true, faults);
        if (!team) return;
        int keepers = 0, others = 0;
        for (const auto& man : team->playerList)
            if (man && man->config.ID != 0) ++(man->uniqID == int(camp) * 1000 ? keepers : others);
        if (keepers == 0) faults.push_back(formatText("side {0} has no goalkeeper", nameOf(camp)));
        else if (others == 0) faults.push_back(formatText("side {0} has nobody but a goalkeeper", nameOf(camp)));
    };
    check(setUp.teamA, TeamCamp::A);
    check(setUp.teamB, TeamCamp::B);
    requireNone(faults);
}
