#pragma once
// Who of a side fits a ball best that goes, or will go, in some direction: the receiver of a pass, or who should go for a
// loose ball.
#include <vector>

#include "football/kicks.h"
#include "math/vectors.h"

struct Football;
struct MatchTeam;
struct Player;

struct CalPassTarget {
    /// Somebody to pass to; who is best placed to get the ball; the same, with an advantage for who goes for it already.
    enum class ChoosePlayer { PassTarget, SuitNoSmoothness, SuitSmoothness };

    struct Ball {
        XVector2 kickDir;                              ///< the way that it takes,
        XVector2 fromPos;                              ///< from here
        XVector2 theoryPoint;                          ///< where it should get to
        XNumber PassTarget_MaxAngleParam;              ///< how much distance counts for those far aside
        bool quickPass = false, isPassThrough = false;
    };
    /// Null: nobody. `from` does not count. Lower scores win, the first of equal ones, but only among men who fit alike:
    /// any man in the ball's way comes before those who would have to run across. WRITES as `MatchTeam::GetOffsideCursor`.
    static Player* Choose(MatchTeam& team, const Player* from, const Ball& ball, ChoosePlayer choosePlayer);

    /// By the normal score alone; null for an empty list.
    static Player* GetBestPlayerByScoreNormal(const std::vector<Player*>& players, const Football& ball,
                                              const Player* suitPlayerNow);
};

/// That value of `Ball` as the team's user has set it.
XNumber GetPassTarget_MaxAngleParam(const MatchTeam& team);

/// Who of the attacking team goes for the ball: who stops it, who is about to be steered, who is steered.
Player* GetAttSuitPlayer(const MatchTeam& team);
