#pragma once
// Inside of the resource manager: what its files ask of one another.
#include "resources/manager.h"

ResStrategy_CacheQueue<engine::Texture>& textureCache();
/// Each lists what is in use.
void logMaterials();
void logSceneObjects();
