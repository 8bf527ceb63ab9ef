#pragma once
// Which buttons a user has: those of attack or those of defence. Trees say whose the ball is, and that can change several times a
// second; a thumb needs buttons that stay for as long as a user takes the ball for his, or for theirs.
#include "football/controls.h"

struct MatchTeam;

/// A tree has chosen. The buttons follow, unless they had better stay as they are for now.
void setButtonMode(MatchTeam& team, ControllMode chosen);
