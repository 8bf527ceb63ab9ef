// Nobody includes upward: reads every include below src/ and holds it against src/floors.txt.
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

TEST(Floors, NoIncludeGoesUp) {
    const House house;
    ASSERT_FALSE(house.folders.empty());
    const fs::path source = "src";
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const std::string extension = entry.path().extension();
        if (extension != ".h" && extension != ".cpp") continue;
        const fs::path path = entry.path().lexically_relative(source);
        if (*path.begin() == "main") continue;             // the programs put everything together
        const std::string library = house.libraryOf(path);
        ASSERT_NE(library, "") << path << " lies in no library's folder";
        std::ifstream file(entry.path());
        int number = 0;
        for (std::string line; std::getline(file, line);) {
            ++number;
            std::erase(line, ' ');
            if (!line.starts_with("#include\"")) continue;
            const std::string included = line.substr(9, line.find('"', 9) - 9);
            const std::string other = house.libraryOf(included);
            EXPECT_TRUE(house.mayUse.at(library).count(other))
                << path.string() << ":" << number << " (" << library << ") includes " << included << " ("
                << (other.empty() ? "write the path from src/" : other) << ")";
        }
    }
}
