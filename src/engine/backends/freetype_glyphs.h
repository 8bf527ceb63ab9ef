#pragma once
// Letters, on FreeType.
#include "engine/backend.h"

namespace engine {

std::unique_ptr<GlyphSource> makeGlyphs();

}  // namespace engine
