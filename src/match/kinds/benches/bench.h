#pragma once
// Matches for developers: a few footballers do one thing over and over, so that somebody can measure or tune it. All
// others stand in a row beside the pitch.
#include "football/match_info.h"
#include "match/game_match.h"

struct BenchMatch : GameMatch {
    static constexpr int firstView = 2;                ///< a row of the cameras' table
    void Back2Init() override;
    bool PlayerHasInfiniteStrength() const override { return true; }   // breath would change what is measured

  protected:
    void rest();                                       ///< nobody plays until the match runs again
    void Loading() override { createTeams(); }
    virtual TeamCamp whoAttacks() const { return TeamCamp::A; }
    virtual TeamCamp whoBegins() const { return matchInfo->kickoffSide; }
};

/// A bench that needs no user. Tools set it up and begin; whoever only wants to see it work begins with `tryOut`.
struct BalancingRun : BenchMatch {
    virtual void tryOut() = 0;                         ///< with its usual settings
    virtual bool isOver() const = 0;
    virtual std::string report() const = 0;            ///< what has come of it so far
};

/// Null for other kinds of match.
std::unique_ptr<GameMatch> createBench(MatchTypeEnum type);

// ---- placing them ----

/// He forgets what he was doing, and nobody decides for him.
void putTo(Player& player, XVector2 place);
void putAllAside(GameMatch& match);
/// His side's user or tree steers him. Null changes nothing.
void steer(Player* player);
/// All abilities get one value, and some of them another.
void equip(Player& player, int all, std::initializer_list<std::pair<PropertyType, XNumber>> others);
/// Before his goal, as the ball lies. He decides for himself.
void guardGoal(Player& keeper);
/// For angles from 0, straight at the right goal, to 90 degrees.
XVector2 AngleToDir(XNumber angle);
