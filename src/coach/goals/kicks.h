#pragma once
// Kicks of the coach mode. There are no animations: the ball leaves in the frame in which somebody decides to kick it.
// What he aims at stands on him: `passTarget`, `passPosition`, `shootDirection`, `shootForce`.
#include "coach/goals/goal.h"

struct CFootball;

void kickBallByPass(CPlayer& host);
void kickBallByPassHigh(CPlayer& host);
void kickBallByPassThrough(CPlayer& host);
void kickBallByShoot(CPlayer& host);

bool isBallInReach(const CPlayer& host);               ///< to pass it on, shoot or stop it
/// The last kick is meant for somebody, who will get it at `place`.
void sendTo(CPlayer& kicker, CPlayer& receiver, XVector2 place);
void playSound(const CPlayer& host, int id);
/// A ball that has been won or parried runs on to somebody near, and arrives so fast.
void playOnTo(CPlayer& host, CPlayer& receiver, XNumber arriveSpeed, bool isKick = true);
