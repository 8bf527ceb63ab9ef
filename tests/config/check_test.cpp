// Faults in the data are found, and named as people need it.
#include "config/check.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "config/table.h"
#include "serialization/files.h"

namespace fs = std::filesystem;

TEST(Data, AreSound) { EXPECT_EQ(checkData().faults, std::vector<std::string>()); }

namespace {

/// A copy of the game's data, to be spoilt.
struct DataCheck : testing::Test {
    const fs::path home = fs::current_path();
    const fs::path folder = fs::temp_directory_path() / ("football_data_" + std::to_string(getpid()));
    DataCheck() {
        for (const char* part : {"config", "LocalSettings"}) {
            fs::create_directories(folder / "data" / part);
            fs::copy(home / "data" / part, folder / "data" / part, fs::copy_options::recursive);
        }
        fs::current_path(folder);
    }
    ~DataCheck() override {
        fs::current_path(home);
        fs::remove_all(folder);
    }
};

}  // namespace

TEST_F(DataCheck, NamesFileLineAndColumnOfAFault) {
    struct Case { const char *table, *rows, *fault; };
    const Case cases[] = {
        // Cells that cannot be read, among them those that the game would take for 0.
        {"match/InterrupGoalList", "a", ":4: column goal_type: \"a\" is no whole number"},
        {"match/InterrupGoalList", "3000\t1,x", ":4: column inter_anim_type_list_before: \"x\" is no whole number"},
        {"match/ActionSpeedData", "run\t1.", ":4: column ActionSpeed: Number.Parse: Illegal format:1."},
        {"match/ActionSpeedData", "run\t1\t1,2,", ":4: column ModiffiedSpeed: Number.Parse: Illegal format:"},
        {"LockCameraData", "1\t1\t1\t1\t1,2",
         ":4: column relativeCoordinates: The input text must contains 3 elements."},
        {"LockCameraData", "1\t1\t1\t1\t\t1\t\t1\tyes", ":4: column lockPlayer: \"yes\" is neither yes nor no"},
        {"match/MatchStateDead", "eCorner", ":4: column state: \"eCorner\" is not one of the names"},
        {"match/FreeMoveLoopActionCutinPoint", "2\t1,1\t0,1", ":4: too few values"},
        {"coach/CoachScriptReplacement", "0\t201\t\t\t\t\t\t3,-1;", ":4: \"\" is no whole number"},
        // Rows that contradict others.
        {"match/ActionSpeedData", "run\n#walk\n\nwalk\nrun", ":8: column name: the same as in line 4"},
        {"match/InterrupGoalList", "1", ":4: column goal_type: 1 has no name"},
        {"match/InterruptData", "run\t0.5,1\t1\t1,1", ":4: column interruptline: not as long as timeline"},
        {"match/InterruptData", "run\t1,0.5\t1,1\t1,1", ":4: column timeline: the values do not rise"},
        {"match/PredictSteal", "1\t-7", ":4: column idlist: -7 is not in Area3DData.id"},
        {"match/FakeHeadActionData", "1\t\t1,2", ":4: column anim_params: 2 entries, where 3 are needed"},
        {"match/FreeMoveLoopActionCutinPoint", "1\t1,1,1\t0,1", ": no row has move_type 2"},
        {"match/BodyCapsule", "29\t2\t0.15\t1\t4\t6\t7\t9\t10\t13\t2\t6", ":4: column opp_capsules: 1 is not within 0 to 0"},
        {"match/ShootSpeed", "5800\t0\t0,9\t1,33\t\t\t9\t1,1\t0,0\t0,0", ":4: column vHorList: a value above 32"},
        {"match/ShootSpeed", "5800\t0\t\t\t\t\t9,9\t1,1,1\t0,0,0\t0,0,0", ":4: column vRefList: the values do not fall"},
        {"match/ShootSpeed", "5800\t0\t\t\t\t\t9\t1\t0,0\t0,0",
         ":4: column aAirList: not one entry longer than vRefList"},
        {"coach/CanKickBallDis", "1\n#2", ": its rows are found by their place, so that it must not have comments"},
    };
    for (const auto& [table, rows, fault] : cases) {
        const std::string path = std::string("data/config/") + table + ".csv", old = XFile::ReadAllText(path).value();
        const std::string_view keys = tableLines(old)[2];
        XFile::WriteAllText(path, old.substr(0, size_t(keys.data() + keys.size() - old.data())) + "\n" + rows);
        EXPECT_EQ(checkData().faults, std::vector{path + fault});
        XFile::WriteAllText(path, old);
    }
}

TEST_F(DataCheck, KnowsTheColumns) {
    const std::string path = "data/config/coach/CanKickBallDis.csv";
    XFile::WriteAllText(path, "t\nt\nid\tdis_kickBall\n");
    EXPECT_EQ(checkData().faults, (std::vector{path + ": column \"dis_KickBall\" is missing",
                                               path + ": nobody reads column \"dis_kickBall\""}));
    fs::remove(path);
    EXPECT_EQ(checkData().faults, std::vector{path + ": there is no such file, or it has no keys"});
}

TEST_F(DataCheck, KnowsTheSettings) {
    const std::string path = "data/LocalSettings/FootballConfig.json";
    XFile::WriteAllText(path, R"({"passThrough1": {"heigth_min": 1}, "unheardOf": 2})");
    EXPECT_EQ(checkData().faults.size(), 2u);
    for (const std::string& fault : checkData().faults) EXPECT_EQ(fault.find(path), 0u) << fault;
    XFile::Delete(path);
    EXPECT_EQ(checkData().faults,
              (std::vector{path + ": ballAftering*.vxMax: formations would not follow the ball",
                           path + ": passThroughRollAccelerate: curled passes would lose a third of their speed at the foot"}));
}
