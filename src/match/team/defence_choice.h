#pragma once
// Who of a team defends around the ball.
#include <vector>

#include "match/fields.h"
#include "math/vectors.h"

// Its update chooses them anew in each frame; whoever was chosen stays until somebody else is clearly better.

/// How well each man would defend against whoever has the ball, the best one first. Updated while the team defends.
struct RuntimeDefenceControllerScoreRank {
    struct PlayerScore {
        Player* p = nullptr;
        XNumber score;
        XNumber b;                                     ///< how well he stands goal-side, 0.2 to 1
        FIELDS(PlayerScore, p, score, b)
    };
    std::vector<PlayerScore> rankList;
    FIELDS(RuntimeDefenceControllerScoreRank, rankList)

    explicit RuntimeDefenceControllerScoreRank(const MatchTeam& team);
    void LogicUpdate();
    void Reset() { for (PlayerScore& entry : rankList) entry.score = 0; }
    void DisposePlayer(const Player* player) {
        std::erase_if(rankList, [&](const PlayerScore& entry) { return entry.p == player; });
    }
    int GetRank(const Player* player) const;           ///< from 1; 0 for a stranger
    XNumber GetScore(const Player* player) const;
    XNumber GetTopScore() const { return rankList.front().score; }
};

/// The men who suit best to defend in front of the ball. The first one of a list stays until another is clearly better.
struct RuntimeSelectBestDefenceController {
    std::vector<Player*> bestFrontDefencer;            ///< without the points 1 to 4, the back four
    std::vector<Player*> bestFrontDefencerWB;          ///< with them
    FIELDS(RuntimeSelectBestDefenceController, bestFrontDefencer, bestFrontDefencerWB)

    void Reset() {
        bestFrontDefencer.clear();
        bestFrontDefencerWB.clear();
    }
    void LogicUpdate(const MatchTeam& team);           ///< by the ranks above
    bool IsBestDefenceInFront(const Player* player) const;
};

/// Who stands in the attackers' way to the goal. Stays as he is while the team attacks.
struct RuntimeDefenderBlocker {
    Player* defenderBlocker = nullptr;
    /// While a user's man runs at the goal with the ball: who gets into his way first, and who covers behind that one.
    Player *cutsOff = nullptr, *covers = nullptr;
    XVector2 cutOffPlace, coverPlace;                  ///< where they go
    FIELDS(RuntimeDefenderBlocker, defenderBlocker, cutsOff, covers, cutOffPlace, coverPlace)
    void Reset() { *this = {}; }
    void Update(MatchTeam& team);                      ///< WRITES as judgements of defenders do
    Player* GetDefenderBlocker() const { return defenderBlocker; }

  private:
    void cutOff(const MatchTeam& team);
};

/// Who helps the steered footballer to defend. WRITES him down in the team.
void updateAuxiliaryDefender(MatchTeam& team);
