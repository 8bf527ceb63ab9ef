#pragma once
// Play for footballers what they cannot do by themselves yet, so that whole matches can be tried: they shoot
// and take set pieces, as children do. Goals and trees replace them one by one.
#include <array>

#include "core/event.h"
#include "football/kicks.h"
#include "math/random.h"

struct GameMatch;
struct MatchTeam;
struct Player;

class Understudies {
  public:
    /// From now on, in each frame. The seed gives them chances of their own, apart from the match's.
    Understudies(GameMatch& match, int seed);

  private:
    void playFrame();
    Player* whoRestarts() const;                       ///< null: nobody has to, or not yet
    void shoot(Player& player);
    void play(Player& player);
    /// The footballer whom a user steers, while he does.
    Player* steeredByUser(const MatchTeam& team);
    BallKickType typeOfKick(BallKickType inPlay) const;

    GameMatch& match;
    RandomSequence chance;
    std::array<XNumber, 2> idleSince{-10, -10};        // match times at which users last moved their thumbs
    Connection playing;
};
