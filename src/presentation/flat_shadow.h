#pragma once
#include "engine/shown.h"

/// Where no shadow map is drawn, a figure's own mesh lies on the ground as its shadow. Does nothing where one is.
void addFlatShadow(engine::Handle<engine::Node> figure);
/// On the pitch the user chooses between that, a spot under each man, and nothing. Floodlights throw four faint shadows.
void addShadowOnPitch(engine::Handle<engine::Node> figure);
inline bool hasFloodlights = false;                    ///< on the pitch of the match
