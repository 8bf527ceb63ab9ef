#pragma once
// What a match was like, in numbers: for comparing many before a change of rules or data with as many after it.
#include <array>
#include <map>
#include <string>
#include <vector>

#include "football/goal_types.h"
#include "math/vectors.h"

struct GameMatch;
struct Player;

class MatchFigures {
  public:
    explicit MatchFigures(const GameMatch& match) : match(match) {}
    /// After each frame that goes on, not while a replay is shown.
    void afterFrame();

    /// One line for each, the same in all matches. A heading stands before the first of a group.
    struct Title { std::string text, heading{}; };
    static const std::vector<Title>& titles();
    /// For each title side A's and side B's; not a number where a side has nothing to divide.
    std::vector<std::array<double, 2>> values() const;

    /// What the match itself does not count.
    struct Side {
        int shotsFromBox = 0, headers = 0, dribbleTouches = 0, steals = 0, slides = 0, changes = 0;
        int possessions = 0, passes = 0, longPossessions = 0;   ///< passes that arrived in them; those with three and more
        int moments = 0, helpers = 0;                  ///< with the ball; men near it then, summed up
        int attackers = 0, freeAttackers = 0;          ///< near the other goal, in the same moments
        struct Share { int of = 0, all = 0; };
        Share helped, met, filled;                     ///< when pressed, by a mate; running at the goal, by a second defender; gaps in the centre
        double run = 0, minutes = 0;                   ///< metres and time of all outfield men together
        std::map<XGoalHeadTypeEnum, int> headGoals;    ///< how often each began
        std::map<XGoalTypeEnum, int> goals;
    };

  private:
    struct Before { XVector2 place; XGoalHeadTypeEnum headGoal{}; };

    Side& sideOf(const Player& man);
    void noteTouch();
    void noteGoals(const Player& man, const Before& before);
    void notePlaces();
    void endPossession();

    const GameMatch& match;
    std::array<Side, 2> sides;
    std::map<const Player*, Before> men;               // a frame ago
    int frames = 0;                                    // of open play
    const Player* lastToucher = nullptr;               // since play was open
    int lastTouchKind = 0, lastTouchFrame = 0, passesBefore = 0;
};
