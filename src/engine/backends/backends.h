#pragma once
// Opens the engine's backends. The one header that programs include from here.
#include "engine/backend.h"

namespace engine {

/// Draws into memory, by software, without a display. Throws std::runtime_error with the reason.
Backends openOffscreen();
/// Opens a window. Throws std::runtime_error where there is no display.
Backends openWindow(const std::string& title, int width, int height);

}  // namespace engine
