#pragma once

/// For developers, who want to see what follows a match: it ends before it begins. 0: it is played. 1: the user wins,
/// 2: he loses, any other number: nobody wins.
inline int fastEndBattle = 0;
