#pragma once
#include "math/vectors.h"

struct Player;

/// A pass that is at his feet while he is to sprint on, and no touch takes it in his stride: he sends it ahead, to where he can
/// soon be.
bool takeAlong(Player& man);

/// His running feet take a ball along that somebody else has touched and nobody has. Else he would run over it: the touch that he
/// has begun, if any, was for its old way. That movement plays on, and may still find the ball before his feet. With a user's man
/// who sets off or turns they do so with his own ball, too.
void takeInStride(Player& man);

/// A high ball comes to a user's man as he runs: his next steps knock it on, and his body does not send it back first, also if
/// the stick turns at the last moment.
bool knocksOn(const Player& man);

/// He sprints on the way that his user asks for, or at a user's side, and has no kick in mind.
bool sprintsOn(const Player& man);
/// Who sprints on needs the ball before his feet at his next step, too: it leaves faster than he is, the more so if he has caught
/// up with it. After a softer touch he would run past his own ball.
XNumber speedToStayAhead(const Player& man, XVector3 forward);
/// See `keptInPlay`.
void keepInPlay(const Player& man, XVector3& forward, XNumber& speed);
/// He runs on where the stick points, and his feet take the ball along: no touch is needed.
bool runsWithBall(Player& man);
