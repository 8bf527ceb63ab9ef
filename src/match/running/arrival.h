#pragma once
// When a footballer can be somewhere, as he moves now. Seconds.
//
// By that both sides judge who is first at the ball: `timeToBall` (`match/ball/possession.h`) says when he will have it. Two more
// answers are for a user's side alone, whose men go for it at once: `timeToMeet` (`match/decisions/get_ball.h`), and `timeToHelp`
// (`match/team/steering.cpp`), by which the user gets another man. That one also counts who can be in a dribbler's way.
#include "math/vectors.h"

struct Player;

/// What he does now binds him for a while: then he is free, at this place. `ahead33ms` asks for a frame later.
struct Freed {
    XNumber time;
    XVector2 place;
};
Freed getLeftTime(const Player& man, bool ahead33ms);
/// In how many seconds he can break off what he does, if he wants to so much ahead. His touch of the ball comes first.
XNumber GetInterruptAheadTime(const Player& man, XNumber timeInterruptAhead);

// By the sampled runs of `FreeMoveVagueTopGoalModule`: behind the ball; onto a through ball; the same with all that turns
// cost. `refProperty`: who sprints slowly needs longer for long ways.
XNumber getFreeMoveArriveTimeNegative(const Player& man, XVector2 target, bool ahead33ms);
XNumber getFreeMoveArriveTimePassThrough(const Player& man, XVector2 target, bool refProperty, bool ahead33ms);
XNumber getFreeMoveArriveTimePassThroughReal(const Player& man, XVector2 target, bool refProperty, bool ahead33ms);
/// The earlier of the first two.
XNumber earliestArrival(const Player& man, XVector2 target, bool refProperty, bool ahead33ms);
/// That of them which fits the ball that is played now.
XNumber getFreemoveArriveTimeTable(const Player& man, XVector2 target, bool ahead33ms);
/// By way and speed alone, though never earlier than that if `isUseTable`.
XNumber getFreemoveArriveTimeTableAndSpeed(const Player& man, XVector2 target, bool isUseTable);

/// Where he will be if he runs on as he does.
XVector2 ForesightPositionBySpeed(const Player& man, XNumber time);
XVector2 expectDir(const Player& man);                 ///< in which others expect him to run, of length 1
