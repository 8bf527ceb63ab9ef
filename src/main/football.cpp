// The game: reads the command line and starts.
#include <algorithm>
#include <iostream>
#include <string_view>

#include "game/states/register.h"
#include "serialization/registry.h"

constexpr std::string_view version = "football " FOOTBALL_VERSION "\n";
constexpr std::string_view usage =
    "usage: football [--mode MODE]\n"
    "  --mode window     plays on the screen; this is what it does unless told otherwise\n"
    "  --mode offscreen  draws without a display\n"
    "  --mode headless   computes and draws nothing\n"
    "  --missing-records lists the names in stored data that no class answers to yet\n"
    "  --help            prints this text\n";
constexpr std::string_view modes[] = {"window", "offscreen", "headless"};

int refuse(std::string_view what, std::string_view argument) {
    std::cerr << "football: " << what << " \"" << argument << "\"; --help lists what there is\n";
    return 2;
}

int main(int count, char** arguments) {
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        if (argument == "--help") {
            std::cout << version << usage;
            return 0;
        }
        if (argument == "--missing-records") {
            registerAllRecords();
            for (const auto& [family, name] : missingRecords()) std::cout << family << ": " << name << "\n";
            return 0;
        }
        if (argument != "--mode") return refuse("unknown argument", argument);
        const std::string_view mode = ++i < count ? arguments[i] : "";
        if (std::ranges::find(modes, mode) == std::end(modes)) return refuse("unknown mode", mode);
    }
    std::cout << version << "There is nothing to play yet.\n";
}
