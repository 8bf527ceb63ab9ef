#pragma once
// Inside of the resource manager: what its files ask of one another.
#include "resources/manager.h"

ResStrategy_CacheQueue<engine::Texture>& textureCache();
/// Hardly anybody gives back what he has loaded or made. Ownership is shared, so what only the lists still hold is unused. To
/// look for it takes far less time than to load something, so it is done whenever the lists grow.
void releaseUnheld();
/// Each lists what is in use.
void logMaterials();
void logSceneObjects();
