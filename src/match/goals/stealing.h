#pragma once
// What all who win the ball have in common: steals, slide tackles, interceptions.
#include <optional>

#include "math/vectors.h"

struct Player;

inline constexpr int stealSound = 13;

/// The nearest team-mate who can have the loose ball, within 30 degrees of where it is played and away from the nearest
/// opponent: where he will be.
std::optional<XVector2> SecureStealOrInterceptKickDir(const Player& winner, XVector2 kickDir);
/// How fast it has to be played to him. `actionForward`: the winner's facing when he began. DRAWS as a pass does.
XNumber speedToTeamMate(const Player& winner, XVector2 place, XVector2 actionForward);
/// Slow balls hop over the loser's foot.
XVector3 hopping(XVector3 direction, XNumber speed, XVector3 ballVelocity);
/// The winner keeps his feet for half a second, and for a moment the ball passes through the man who had it.
void partAfterTackle(Player& winner);
/// His body has met the ball.
void takeWithBody(Player& winner);
/// A user's man goes on with his tackle though an opponent is quicker, or stands in the way: his user sees him try, and a leg in
/// the ball's way may still stop it. One that has only bounced off him he has not won yet: to begin anew at each bounce he would never touch
/// it. Against him, so do men of a computer's side above the easy levels.
bool keepsTackling(const Player& player);
void stopArms(Player& player);                         ///< whatever they were about
