#pragma once

/// Gives the modules of this folder their places in the order of the start. Those without one start when somebody asks.
void joinMatchModules();
