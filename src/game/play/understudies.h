#pragma once
// Play for footballers what they cannot do by themselves yet, so that whole matches can be tried: they go to the ball,
// pass, shoot and take set pieces, as children do. Goals and trees replace them one by one.
#include "math/random.h"

struct GameMatch;
struct MatchTeam;
struct Player;

class Understudies {
  public:
    /// The seed gives them chances of their own, apart from the match's.
    Understudies(GameMatch& match, int seed) : match(match) { chance.setSeed(uint64_t(seed)); }
    void beforeFrame();

  private:
    void run(MatchTeam& team);
    void play(Player& player);

    GameMatch& match;
    RandomSequence chance;
};
