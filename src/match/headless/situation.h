#pragma once
// Small situations in a few lines each, in situations/: see docs/situations.md.
#include "football/goal_types.h"
#include "football/kicks.h"
#include "match/headless/thumb.h"
#include "serialization/values.h"

struct GameMatch;

/// A footballer on the pitch, or, with number 0, the ball.
struct SituationPlace {
    int who = 0;
    std::vector<XNumber> at;                           ///< x along the pitch, z across it; 0, 0 is the middle
    std::vector<XNumber> runs;                         ///< to there
    XGoalHeadTypeEnum wants = XGoalHeadTypeEnum::Top_None;   ///< in each frame, whatever his tree says
    XNumber within = 1;                                ///< metres that he may be off at the end
    FIELDS(SituationPlace, who, at, runs, wants, within)
};

struct Situation {
    std::string it;                                    ///< what it shows
    std::vector<SituationPlace> men;                   ///< beside the goalkeepers
    std::vector<XNumber> ball, flies;                  ///< from where, and how fast: along, up, across
    int kicker = 0;                                    ///< who sends it; 0: nobody
    BallKickType kick = BallKickType::Pass;            ///< and what he means by it
    bool all = false;                                  ///< everybody is there
    bool play = false;                                 ///< they go for the ball
    std::vector<Thumb> thumbs;                         ///< steer the first of `men` of side A, and all play
    std::string restart;                               ///< side A begins with this state, where the ball is, and all play
    int level = 0;                                     ///< of the computer that plays side B; 0: as in the set-up
    int frames = 60;
    int tries = 1;                                     ///< it ends like this in one of them: they begin 10 cm apart, with other chances
    std::vector<std::string> then, never;              ///< what the diary says, in this order; what it must not say
    std::vector<SituationPlace> ends;                  ///< who is where at the end
    int seed = 0;                                      ///< so much more than the set-up's: for variants, and in no file
    FIELDS(Situation,
        it, men, ball, flies, kicker, kick, all, play, thumbs, restart, level, frames, tries, then, never, ends)
};

/// What is wrong with the news of a match; empty when all of `then` came, in this order, and nothing of `never`.
std::string wrongNews(const std::vector<std::string>& told, const std::vector<std::string>& then,
                      const std::vector<std::string>& never);

/// Who is elsewhere than he should be.
std::string wrongPlaces(GameMatch& match, const std::vector<SituationPlace>& ends);

/// Throws std::runtime_error, which names the place, for a file that is no list of situations.
std::vector<Situation> readSituations(const std::string& file);

/// Others in which it has to end like this, unless that is luck: two with other chances, then the whole scene 10 cm further
/// along the pitch, and 10 cm across it to either side. A restart is where the rules want it, and is not moved.
std::vector<Situation> variantsOf(const Situation& situation);

/// Plays it and gives what is wrong with its end, with the diary; empty when all is as it should be.
std::string play(const Situation& situation);
