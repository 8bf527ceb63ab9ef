#pragma once
// The field types of the coach match: its footballers and teams stand for their numbers, as in `match/fields.h`.
#include "match/fields.h"

MATCH_POINTER(CPlayer)
MATCH_POINTER(CMatchTeam)
