#pragma once
// Steps of the tutorial, played by a pupil who does what a few lines in situations/lessons/ say: see docs/tutorial.md.
#include <functional>

#include "football/snapshots.h"
#include "match/headless/situation.h"

struct Lesson {
    std::string it;                                    ///< what it shows
    int step = 1;                                      ///< of "match/StoryList", with which he begins
    int stage = 0;                                     ///< 0: not one that he has passed
    bool newcomer = false;                             ///< the game has sent him here
    std::vector<Thumb> thumbs;                         ///< in each attempt
    int frames = 600;
    std::vector<std::string> then, never;              ///< as in situations
    std::vector<SituationPlace> ends;
    std::string saves;                                 ///< its guided run becomes a demonstration of this name
    FIELDS(Lesson, it, step, stage, newcomer, thumbs, frames, then, never, ends, saves)
};

/// Throws std::runtime_error, which names the place, for a file that is no list of lessons.
std::vector<Lesson> readLessons(const std::string& file);

/// Plays it and gives what is wrong, with all that has happened; empty when it is as it should be. `tell` also hears it,
/// and `guidedRun` gets what there was to see.
std::string play(const Lesson& lesson, const std::function<void(const std::string&)>& tell = {}, MatchSnapVideo* guidedRun = nullptr);
/// Among the data that people edit. Throws std::runtime_error.
void saveSnapVideo(const MatchSnapVideo& video, const std::string& name);
