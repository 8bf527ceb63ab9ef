#pragma once
// A user's man does what every footballer does, but for six points:
//
// 1. Who has the ball or gets the pass is steered, else who can do something about it clearly sooner (`match/team/steering.h`).
// 2. Who gets a user's pass goes for it from the kick on.
// 3. A button means what the mode of its word says, and a kick waits a second and a half (`match/input/`).
// 4. He goes for a ball that is his to get, or that nobody has and he can have soon; else he goes where the stick points.
// 5. He is prompt.
// 6. He runs, turns and touches the ball in ways of his own. They stand where that happens, above all in `in_stride`, `stopping`,
//    `dribbling` and `free_moves` (`match/goals/`), and in `match/touches/touch_fit`.
//
// Here is what the rest of the match asks about him, about who gets his pass, and about computers' men who play against a user.
#include "math/number.h"

struct MatchTeam;
struct Player;

// ---- what his user asks of him ----

/// By the user who steers him, right now, with the stick or a button.
bool isAskedByUser(const Player& player);
bool isAskedInPlay(const Player& player);              ///< and not on his way to a set piece or a ceremony
bool runsWhereAsked(const Player& player);             ///< and not to the ball
/// In open play a user steers him, who expects to be obeyed at once.
bool isSteeredInPlay(const Player& player);
/// His user has asked for a kick in open play, and expects it at once: the first touch that does is good enough. So it is for a
/// computer's man who means to pass, and plays against a user: until he had put the ball right it would be gone.
bool kicksAtOnce(const Player& player);
bool isToRun(const Player& player);                    ///< his user has him run, and wants no kick
bool tacklesAtOnce(const Player& player);              ///< his user has asked for a tackle: he stretches for the ball, too

// ---- a user's pass ----

bool isUsersInPlay(const MatchTeam& team);             ///< a user plays for that side, and the ball is in play
/// Somebody of that side has played the ball to a mate, also as he put it back into play.
bool isOwnPass(const MatchTeam& team);
/// A user's pass is on its way to him, and in a moment he has his user. Until then he goes to meet it.
bool getsUsersPass(const Player& player);
/// He is a user's man, or is about to be: he runs, and turns, as one.
bool runsForUser(const Player& player);
/// Who runs ahead, and will meet it there, just runs on.
bool awaitsUser(const Player& player);

// ---- computers' men against a user ----

/// How much better than a beginner's opponent a computer's side plays against a user's: 0 up to level 4, 1 at 15.
XNumber skillAgainstUser(const MatchTeam& side);
/// The same for how it guards its goal: 0 up to level 2. Duels that are easily won are fun for longer than goals are.
XNumber guardAgainstUser(const MatchTeam& side);
/// He has the ball, or goes for it, in a computer's side that is better than that, against a user's.
bool runsAtUser(const Player& man);
/// A computer's man against a user's side, whose men run at every ball: he can't take his time as he does among computers.
bool isHurriedByUser(const Player& man);

// ---- prompt ----

/// Which men of a computer's side are as prompt as the user's against whom they play: those who `runsAtUser`, all, or who is at
/// the ball, but the better his side is, the more of them, from its forwards back.
enum class Rivals { Steered, All, ByRank };
/// A user's man does at once what he is asked for, and keeps his pace at the ball. So does who gets his pass, from the kick on: a
/// short one is half way there when the user is given him.
bool isPrompt(const Player& man, Rivals rivals = Rivals::ByRank);
