#pragma once

/// All components of this folder, for templates and scripts. Before the scripts start.
void registerEffects();
