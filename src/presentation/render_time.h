#pragma once

/// Seconds of the match that the picture which is being drawn shows on: a little more than have passed while the match
/// catches up. Whoever runs the match writes it before each picture.
inline float renderTime = 0;
