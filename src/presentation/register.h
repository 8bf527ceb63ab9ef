#pragma once

/// The scene's components that show a match. Before a scene with them is loaded.
void registerPresentationTypes();
