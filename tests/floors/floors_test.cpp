// Nobody includes upward: reads every include below src/ and holds it against src/floors.txt. The page about the house is whole.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

struct House {
    std::map<std::string, std::string> folders;            // folder below src/ to library
    std::map<std::string, std::set<std::string>> mayUse;   // library to all that it may include, itself too

    House() {
        std::ifstream file("src/floors.txt");           // tests run in the project folder
        for (std::string line; std::getline(file, line);) {
            std::string name, rooms, uses, item;
            if (line.empty() || line[0] == '#' || !(std::istringstream(line) >> name >> rooms >> uses)) continue;
            for (std::istringstream list(rooms); std::getline(list, item, ',');) folders[item] = name;
            std::set<std::string>& below = mayUse[name] = {name};
            for (std::istringstream list(uses); std::getline(list, item, ',');) {
                if (item == "-") continue;
                EXPECT_TRUE(mayUse.count(item)) << name << " stands on " << item << ", which is not below it";
                below.insert(mayUse[item].begin(), mayUse[item].end());
            }
        }
    }

    /// The library of a path below src/: the one that names the longest part of it.
    std::string libraryOf(fs::path path) const {
        for (path = path.parent_path(); !path.empty(); path = path.parent_path())
            if (auto found = folders.find(path.generic_string()); found != folders.end()) return found->second;
        return "";
    }
};

/// What a file below src/ includes, with the number of the line.
static std::map<int, std::string> includesOf(const fs::path& path) {
    std::map<int, std::string> found;
    std::ifstream file("src" / path);
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        std::erase(line, ' ');
        if (line.starts_with("#include\"")) found[number] = line.substr(9, line.find('"', 9) - 9);
    }
    return found;
}

static std::vector<fs::path> sourcesIn(const fs::path& folder) {
    std::vector<fs::path> found;
    for (const auto& entry : fs::recursive_directory_iterator("src" / folder))
        if (entry.path().extension() == ".h" || entry.path().extension() == ".cpp") found.push_back(entry.path().lexically_relative("src"));
    return found;
}

TEST(Floors, NoIncludeGoesUp) {
    const House house;
    ASSERT_FALSE(house.folders.empty());
    for (const fs::path& path : sourcesIn("")) {
        if (*path.begin() == "main") continue;             // the programs put everything together
        const std::string library = house.libraryOf(path);
        ASSERT_NE(library, "") << path << " lies in no library's folder";
        for (const auto& [line, included] : includesOf(path)) {
            const std::string other = house.libraryOf(included);
            EXPECT_TRUE(house.mayUse.at(library).count(other))
                << path.string() << ":" << line << " (" << library << ") includes " << included << " ("
                << (other.empty() ? "write the path from src/" : other) << ")";
        }
    }
}

/// Rules get numbers and give answers: they can be tried without a match, and serve both kinds.
TEST(Floors, RulesReachNoMatch) {
    const std::set<std::string> matches = {"match/game_match.h", "match/team/match_team.h", "match/player/player.h", "match/ball/football.h"};
    for (const std::string& each : matches) ASSERT_TRUE(fs::exists("src/" + each)) << each;
    for (const fs::path& rule : sourcesIn("match/rules")) {
        std::map<std::string, std::string> seen{{rule.string(), ""}};      // a file to who includes it
        std::vector<std::string> open{rule.string()};
        while (!open.empty()) {
            const std::string file = open.back();
            open.pop_back();
            EXPECT_FALSE(matches.count(file)) << rule << " reaches " << file << " through " << seen[file];
            for (const auto& [line, included] : includesOf(file)) if (seen.emplace(included, file).second) open.push_back(included);
        }
    }
}

TEST(Floors, EachFolderStandsOnThePage) {
    std::stringstream page;
    page << std::ifstream("docs/architecture.md").rdbuf();
    for (const auto& [folder, library] : House().folders)
        EXPECT_NE(page.str().find("`" + folder + "/`"), std::string::npos) << "docs/architecture.md says nothing of " << folder << "/";
}
