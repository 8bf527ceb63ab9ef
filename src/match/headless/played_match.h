#pragma once
// A match that is played without a screen, a lobby or users: for the runner, for tests and for measurements.
//
//     startMatchModules();
//     PlayedMatch played(readSetUp("derby"));
//     for (int frame = 0; frame < 3000; ++frame) played.step();
#include "football/frame.h"
#include "football/match_info.h"
#include "match/audience.h"
#include "match/kinds/full_match.h"

/// All that matches look up, once in a process. Throws std::runtime_error when the motion set cannot be read.
void startMatchModules();

struct PlayedMatch {
    MatchInfo setUp;
    MatchLocal_11v11 match;
    FrameInfo frame;

    /// Ready for its first frame. Footballers are changed only where the room allows it.
    explicit PlayedMatch(MatchInfo setUp, BattleRoom& room = BattleRoom::none);
    /// A logic frame without input.
    void step();
    /// Play is open, and everybody stands where his formation wants him.
    void openPlay();
    /// Nobody does: the ball flies off by itself, from where it is or from another place.
    void kick(XVector3 velocity, std::optional<XVector3> from = {});
};

/// What happens in a match, in the words of the code: "eRunning", "Pass 1007", "Collision 1007", "goal A", "out", "Up 1007".
class MatchDiary {
  public:
    MatchDiary(GameMatch& match, std::function<void(const std::string&)> tell);
    void afterFrame();

  private:
    GameMatch& match;
    std::function<void(const std::string&)> tell;
    Connection goals, outs, penalties;
    MatchStateEnum state{};
    std::array<size_t, 2> changes{};                   // of both sides that have been told
    int kicks = -1;                                    // of the ball, and what the last one was
    BallKickType kick{};
    bool begun = false;
};

/// Notices that nothing goes on any more.
class StandstillWatch {
  public:
    /// After each frame. Says what is wrong, once, and nothing while all is well.
    std::string afterFrame(const GameMatch& match);

  private:
    XVector3 ball;
    std::vector<XVector2> places;
    XNumber since, ballSince;                          // match time of the last movement of anybody, of a ball in play
    int frame = -1, replayed = 0;                      // the last one; how often since: its clock rests in a replay
    bool told = false;
};

/// Who stands where, and what he is doing: a line for each.
std::string whereabouts(const GameMatch& match);
