#pragma once
// The debug GUI, on Dear ImGui. Its triangles go through the painter like everything else.
#include "engine/backend.h"

namespace engine {

/// The painter must outlive it.
std::unique_ptr<GuiPort> makeGui(Painter&);

}  // namespace engine
