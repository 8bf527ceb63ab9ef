#pragma once
#include "engine/shown.h"

/// A figure's own mesh lies on the ground as its shadow: where no shadow map is drawn, as in windows.
void addFlatShadow(engine::Handle<engine::Node> figure);
void setFlatShadowHeight(engine::Handle<engine::Node> figure, float height);           ///< of the ground
/// On the pitch the user chooses between that, a spot under each man, and nothing. Floodlights throw four faint shadows.
void addShadowOnPitch(engine::Handle<engine::Node> figure);
inline bool hasFloodlights = false;                    ///< on the pitch of the match
