#pragma once
// To whom a user passes: the man who stands best where he aims, for the strength that he has charged.
#include "math/vectors.h"

struct Player;

struct PassParam {
    Player* targetPlayer = nullptr;                    ///< null: nobody is there
    XVector3 targetPos;                                ///< where the ball would go by the stick alone
};
/// `energy`: 0 to 1. A through ball may go to anybody within `maxDistance`, however weak the charge is.
PassParam getAutoSelectPassTargetParam(Player& passer, XNumber energy, XNumber maxDistance, bool isPassThrough);

/// By how many degrees the stick misses a mate. To within half a metre of him it doesn't: who is near takes up more of the picture.
XNumber besideLine(const Player& mate, XVector2 from, XVector2 stick);

struct LoftedTarget { Player* receiver = nullptr; XVector2 place; };
/// Who gets a lofted pass, and where it comes down. DRAWS once or twice if somebody can be there before the ball.
LoftedTarget chooseLoftedTarget(Player& passer, XNumber energy, XNumber maxDistance);

/// Who really gets a ground pass to him: somebody who stands in its way, or, where it is not safe, somebody near it. Only with
/// the switch `useNewPassChoosePlayer`. DRAWS the speed of each pass that it thinks of.
Player* CorrectPassTarget(Player& passer, Player* passTarget);

// These WRITE their choice down for the passer's goals.
/// By the stick if `manual`, else the nearest team-mate.
void SelectThrowInTarget(Player& player, XNumber energy, bool manual);
/// With `useBiography` it is a cross where one can be played. `meant`: to him, whoever would fit. DRAWS the place for the receiver.
void SelectPassHighTarget(Player& player, XNumber energy, bool needPass, bool useBiography, XNumber maxDistance, Player* meant = nullptr);
