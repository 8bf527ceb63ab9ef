// A match that cannot be played is refused when it is made, and told in one error what is wrong with it.
#include "match/requirements.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "ai/tree_files.h"
#include "core/log.h"
#include "football/coach_records.h"
#include "match/kinds/set_up.h"
#include "match/leaves/register.h"
#include "match/pitch/grounds.h"
#include "modules/formations.h"
#include "serialization/files.h"

namespace fs = std::filesystem;

namespace {

/// A copy of what matches read, to be spoilt.
struct DamagedData : testing::Test {
    const fs::path home = fs::current_path();
    const fs::path folder = fs::temp_directory_path() / ("football_match_data_" + std::to_string(getpid()));
    LogSink before = setLogSink([](LogType, std::string_view) {});

    DamagedData() {
        registerTreeNodes();
        FormationModule::Instance().OnGameStart();
        for (const char* part : {"AI_configs", "LocalSettings", "otherdata", "goalconfig.json"}) {
            fs::create_directories(folder / "data");
            fs::copy(home / "data" / part, folder / "data" / part, fs::copy_options::recursive);
        }
        fs::current_path(folder);
    }
    ~DamagedData() override {
        fs::current_path(home);
        readAgain();
        setLogSink(before);
        fs::remove_all(folder);
    }
    static void readAgain() {
        AICreator::unloadBtrees();
        GroundDataModule::Instance().OnGameStart();
    }
    static void replace(const std::string& file, std::string_view what, std::string_view with) {
        std::string text = XFile::ReadAllText("data/" + file).value();
        ASSERT_NE(text.find(what), text.npos) << file;
        XFile::WriteAllText("data/" + file, text.replace(text.find(what), what.size(), with));
    }
};

}  // namespace

TEST_F(DamagedData, IsNamedFileByFileInOneGo) {
    readAgain();
    ASSERT_EQ(damagedMatchData(), std::vector<std::string>());

    replace("otherdata/part_region.json", "\"PenaltyArea\"", "\"PenaltyArex\"");
    replace("otherdata/formation/formation34300.json", "\"leftIndex\": ", "\"leftIndex\": 9");
    fs::remove("data/otherdata/formation/formation53200.json");
    replace("goalconfig.json", "\"Top_None\"", "\"Top_Nobody\"");
    fs::remove("data/AI_configs/TakeRestart.json");
    replace("AI_configs/HelpDefence.json", "\"BackLine\"", "77");
    readAgain();
    const std::vector<std::string> faults = damagedMatchData();
    const char* const files[] = {"otherdata/part_region.json", "formation34300.json", "formation53200.json",
                                 "goalconfig.json", "TakeRestart", "HelpDefence"};
    ASSERT_EQ(faults.size(), std::size(files)) << testing::PrintToString(faults);
    for (size_t i = 0; i < faults.size(); ++i) EXPECT_NE(faults[i].find(files[i]), std::string::npos) << faults[i];
}

TEST_F(DamagedData, LeavesTheOtherPartsOfThePitch) {
    replace("otherdata/part_door.json", "{", "");
    readAgain();
    EXPECT_EQ(GroundDataModule::Instance().faults.size(), 1u);
    EXPECT_FALSE(GroundDataModule::Instance().groundData.regions.empty());
}

TEST(SetUps, ThatNobodyCanPlayAreRefused) {
    registerTreeNodes();
    FormationModule::Instance().OnGameStart();
    GroundDataModule::Instance().OnGameStart();
    const struct { const char* fault; void (*spoil)(MatchInfo&); bool onlyOnAScript = false; } cases[] = {
        {"side A has no team", [](MatchInfo& info) { info.teamA.reset(); }},
        {"side A has no footballers", [](MatchInfo& info) { info.teamA->playerList.clear(); }},
        {"side B has the other one's team", [](MatchInfo& info) { info.teamB = info.teamA; }},
        {"side B has somebody with the number 2050", [](MatchInfo& info) { info.teamB->playerList[8]->uniqID = 2050; }},
        {"side B has somebody with the number 2001", [](MatchInfo& info) { info.teamB->playerList[8]->uniqID = 2001; }},
        {"side B has no goalkeeper", [](MatchInfo& info) { info.teamB->playerList[0].reset(); }, true},
        {"side B has nobody but a goalkeeper", [](MatchInfo& info) { info.teamB->playerList.resize(1); }, true},
        {"there is no formation 7", [](MatchInfo& info) { info.teamA->formationID = 7; }}};
    const auto refusal = [](const auto& require, const auto& setUp) -> std::string {
        try {
            require(setUp);
        } catch (const std::runtime_error& refused) { return refused.what(); }
        return "";
    };
    for (const auto& [fault, spoil, onlyOnAScript] : cases) {
        MatchInfo info = readSetUp("derby");
        CMatchInfo scripted;
        const auto refusals = [&] {
            scripted.teamA = info.teamA;
            scripted.teamB = info.teamB;
            return std::pair(refusal(requireAll, info), refusal(requireSides, scripted));
        };
        EXPECT_EQ(refusals(), std::pair(std::string(), std::string()));
        spoil(info);
        const auto [full, coach] = refusals();
        EXPECT_EQ(full.find(fault) == std::string::npos, onlyOnAScript) << fault << ": " << full;
        EXPECT_NE(coach.find(fault), std::string::npos) << fault << ": " << coach;
    }
}
