#pragma once
// A team that only plays the ball about in its own half heats up with each pass, and cools down with others. Each time
// it boils over it is punished, at first with a warning.
#include "match/fields.h"
#include "math/vectors.h"

struct PassiveGameChecker {
    explicit PassiveGameChecker(MatchTeam& team);

    XNumber hotValue;
    int teamNegetivePassTimes = 0;                     ///< how often it has boiled over
    FIELDS(PassiveGameChecker, hotValue, teamNegetivePassTimes)

    /// One of the team has passed to a man, or to nobody. It may stop play, or end the match.
    void PassKickCheck(const Player& passer, const Player* receiver, XVector2 getBallPoint);

  private:
    void HotValueCalc(const Player& passer, const Player* receiver, XVector2 getBallPoint);
    void boilOver();
    XNumber HotStartValueCheck() const;
    XNumber HotValueMaxCheck() const;

    MatchTeam& team;
};
