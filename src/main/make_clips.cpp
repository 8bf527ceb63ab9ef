// Records highlight clips for coach matches, and takes chosen ones into the game's data.
#include <iostream>

#include "coach/set_up.h"
#include "config/cells.h"
#include "tools/clips/clips.h"

constexpr const char* usage =
    "usage: make_clips record MATCH SEED...     plays this set-up of data/matches/ with each seed; writes clips to\n"
    "                                           CoachRecords/, with a table of what they show\n"
    "       make_clips rare PIECE MATCH SEED... the same, with one set piece after the other: PenaltyKick,\n"
    "                                           FreeKick_Direct, eCornerKick\n"
    "       make_clips keep CLIP NAME CAMERAS   takes one of them into the game's data under that name; CAMERAS are\n"
    "                                           kinds of shots, such as 1,2\n";

// The exit code is 0 when the work is done, 1 when something throws, and 2 when the words fit none
// of the three commands. `keep` needs exactly four words, so one word too many also leads to the
// usage text.
int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const std::string folder = "CoachRecords/";
    try {
        if (words.size() >= 3 && words[0] == "record") {
            startCoachModules();
            // Seeds begin at the third word: `record derby 7 8` plays `derby` with 7, then with 8.
            // A seed is read when its turn comes, so an exception at 8 comes after 7 has been
            // played.
            for (size_t i = 2; i < words.size(); ++i) recordClips(words[1], listedNumber(words[i]), folder);
        } else if (words.size() >= 4 && words[0] == "rare") {
            // The name is looked up before the coach modules start, so a misspelt piece ends the
            // run early with its own message.
            const auto piece = enumNames(MatchStateEnum()).valueOf(words[1]);
            if (!piece) throw std::runtime_error("there is no " + words[1]);
            startCoachModules();
            for (size_t i = 3; i < words.size(); ++i) recordClips(words[2], listedNumber(words[i]), folder, MatchStateEnum(*piece));
        } else if (words.size() == 4 && words[0] == "keep") {
            std::vector<int> cameras;
            // `1,2` becomes the numbers 1 and 2, in the order in which they were typed.
            for (const std::string_view camera : splitAt(words[3], ',')) cameras.push_back(listedNumber(camera));
            keepClip(folder, words[1], words[2], cameras);
        } else {
            std::cerr << usage;
            return 2;
        }
    } catch (const std::exception& failure) {
        std::cerr << "make_clips: " << failure.what() << "\n";
        return 1;
    }
}
