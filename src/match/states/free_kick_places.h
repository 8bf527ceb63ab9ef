#pragma once
// Who takes a free kick, who stands in the wall, and where everybody else goes.
#include <optional>
#include <vector>

#include "match/fields.h"
#include "math/vectors.h"

struct GameMatch;

/// From 40 metres on both sides keep to their formations, nearer they set up around the goal. DRAWS.
struct FreeKickPlan {
    GameMatch& match;
    MatchTeam &kickTeam, &defenceTeam;
    XVector2 kickPos;
    Player* taker = nullptr;                           ///< null: the plan chooses him
    std::vector<Player*>& wall;                        ///< gets the men in it, the tallest first

    /// Writes both teams' places for this free kick.
    void make();

  private:
    enum class GivesWay { BackDir, FrontDir, AttackDir, InsideDir };           ///< as the tables number them
    using Places = std::array<XVector2, 10>;
    using Men = std::array<Player*, 10>;

    void makeFar();
    void makeNear();
    Player* chooseTaker() const;

    XVector2 gridPoint(const MatchTeam& team, int line, int row) const;
    XVector2 tablePoint(const Player& player) const;
    /// Far enough from the ball, and within the pitch.
    XVector2 keepDistance(MatchTeam& team, XVector2 place, GivesWay way) const;
    XVector2 runUpPoint() const;

    struct Extra {
        int line, side;                                ///< of the defender who gets it
        XVector2 place;
    };
    std::optional<Extra> extraDefender(int call) const;

    Places attackPlaces() const;
    Places defencePlaces(const Places& attack) const;
    Men chooseAttackers() const;
    Men chooseDefenders(int wallSize);
    void chooseWall(int size, const Men& others);
    int wallSize(XNumber distance) const;
    void placeWallAndKeeper();
};
