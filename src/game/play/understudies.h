#pragma once
// Play for footballers what they cannot do by themselves yet, so that whole matches can be tried: they restart for
// goalkeepers who stand too long, and kick a ball that nobody plays. Goals and trees replace them one by one.
#include "core/event.h"
#include "football/kicks.h"
#include "math/random.h"

struct GameMatch;
struct Player;

class Understudies {
  public:
    /// From now on, in each frame. The seed gives them chances of their own, apart from the match's.
    Understudies(GameMatch& match, int seed);

  private:
    void playFrame();
    Player* whoIsStuck();                              ///< null: nobody
    Player* whoRestarts() const;                       ///< null: nobody has to, or not yet
    void play(Player& player);

    GameMatch& match;
    RandomSequence chance;
    XVector3 restsAt;                                  ///< the ball in open play, unmoved
    XNumber restsSince;                                ///< match time
    Connection playing;
};
