#pragma once
// The boards around the pitch and the nets of both goals: a ball springs back from a board, and footballers who have run
// off the pitch slide along both.
#include <vector>

#include "serialization/exact_values.h"

struct GameMatch;

/// A rectangle that stands upright: Pos01 to Pos02 is its height, Pos04 to Pos01 its width. Its normal points to where
/// the pitch is.
struct GoalWall {
    XVector3 Pos01, Pos02, Pos03, Pos04;
    FIELDS(GoalWall, Pos01, Pos02, Pos03, Pos04)

    XVector3 normal, right, up, center;                ///< follow from the corners, see `onInit`
    XNumber width, height;

    void onInit();
    /// Whether the ball has gone through, from either side.
    bool crossWall(XVector3 lastPos, XVector3 curPos) const;
    /// A footballer may come out from behind it.
    bool crossWall_player(XVector2 lastPos, XVector2 curPos) const;
    XVector3 inverseDir(XVector3 dir) const;           ///< as from a mirror
};

struct MatchWall {
    /// The boards are those of the match's pitch, if it has any.
    explicit MatchWall(GameMatch& match);
    /// When all have moved. WRITES the places of the ball and of footballers.
    void onLogicUpdate();

  private:
    GameMatch& match;
    std::vector<GoalWall> mWalls;                      ///< boards, in the order of their file
    std::vector<GoalWall> mDoorWalls;                  ///< of the goals, without their mouths
};
