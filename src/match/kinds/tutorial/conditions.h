#pragma once
// What an attempt of the tutorial is judged by: small objects that look at the match once a frame.
//
// A step has one for the whole attempt, made anew each time. Obstacles have their own, for as long as they stand.
#include <memory>

#include "football/sides.h"
#include "match/fields.h"

struct GameMatch;
struct MatchPractice_Newbie;
struct ObstacleBase;

namespace MatchNewbie {

ENUM(ConditionResult, Continue, Fail, Success)

struct ConditionBase {
    virtual ~ConditionBase() = default;

    const Record& (*memory)() = nullptr;               ///< its field list, by which matches are compared
    bool active = false;                               ///< its obstacle is on: lines and areas wait for that
    ConditionResult result = ConditionResult::Continue;   ///< what it has come to, for trees and later obstacles
    int refObstacleId = 0;                             ///< whose it is; 0: the step's
    Player* initPlayer = nullptr;                      ///< who has the ball when the attempt begins
    int checkType = 0;                                 ///< what it watches: see `getCheckPoint`
    FIELDS(ConditionBase, active, result, refObstacleId, initPlayer, checkType)

    virtual ConditionResult check(MatchPractice_Newbie& match) = 0;    ///< may DRAW
    virtual void onGoal(TeamCamp /*scorers*/) {}
    // How an obstacle's answer bears on the attempt: whatever it is, or only when he succeeds or fails.
    virtual bool affectResult() const { return true; }
    virtual bool affectSuccess() const { return true; }
    virtual bool affectFail() const { return true; }
    void reset() {
        result = ConditionResult::Continue;
        onReset();
    }

  protected:
    virtual void onReset() {}
    /// 0: the ball; 1: the man whom the user steers; 2: where the ball will be played next; else who has this `ID`.
    XVector2 getCheckPoint(const GameMatch& match) const;
};

/// The condition with a number of the table "match/StoryList"; null for numbers that mean nothing.
std::unique_ptr<ConditionBase> getConditionById(int conId, Player* ballPlayer);
bool judgesOffside(int conId);

// ---- those of obstacles. Points are on the ground ----

struct LineRules {
    int checkSide = 2;                                 ///< 0: only from its left, 1: only from its right, 2: either way
    int author = 2;                                    ///< 0: only a ball that nobody has, 1: only one that is carried
    int affect = 1;                                    ///< 1: counts for the attempt; 2: only success, 3: only failure
};
std::unique_ptr<ConditionBase> crossesLine(XVector2 from, XVector2 to, int checkType, LineRules rules);
std::unique_ptr<ConditionBase> staysInArea(const ObstacleBase& area, int checkType);
std::unique_ptr<ConditionBase> misses(const ObstacleBase& board);                  ///< the ball does not come off it
std::unique_ptr<ConditionBase> scoresThrough(XVector3 topLeft, XVector3 downRight);    ///< a part of a goal
std::unique_ptr<ConditionBase> scoresIn(ObstacleBase& smallGoal);
/// The attackers' watched point stays ahead of somebody's line, from one obstacle's success to another one's.
struct FollowLineRules { XNumber lazyOffset; int obstacleId = 0, obstacleIdEnd = 0; };
std::unique_ptr<ConditionBase> keepsPaceWith(Player* followed, int checkType, FollowLineRules rules);

}  // namespace MatchNewbie
