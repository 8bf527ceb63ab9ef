#pragma once
// The animations of passes and clearances, and the speeds at which the ball leaves.
//
// `dir` is the direction of the kick in eighths of a turn from where the footballer looks, 1 to 8. Lists of animations
// ("anims" and the like) hold touches, by the id of `Area3DDataConfigItem`; `emanims` serve in an emergency, when no
// other touch fits.
#include "config/tables/columns.h"

/// Ground and through passes.
TABLE_ROW(PassActionDataConfigItem, (int, dir), (IntList, emanims, anims, changeanims, backPassAnims, animsPassFast));

/// High passes.
TABLE_ROW(PassHighActionDataConfigItem, (int, dir), (IntList, emanims, anims));

/// High passes whose end is decided before they are played.
TABLE_ROW_AS(PassCenterActionDataConfigItem, PassHighActionDataConfigItem);

TABLE_ROW(PassHeadActionDataConfigItem, (int, dir), (IntList, anims));

/// High headers. `force` is 1 beyond 25 m.
TABLE_ROW(PassHeadHighActionDataConfigItem, (int, dir, force), (IntList, anims));

TABLE_ROW_AS(PassHeadCenterActionDataConfigItem, PassHeadHighActionDataConfigItem);

/// Feigned headers. The first three of `anim_params` grow with how high the footballer jumps.
TABLE_ROW(FakeHeadActionDataConfigItem, (int, dir), (IntList, anims), (NumberList, anim_params));

// Grids of speeds: the place of a row alone says for which height, distance and speed it is, so that rows are computed,
// never written. Their axes stand in `FootballConfig`.

/// By height of the ball, then distance, then arrival speed.
TABLE_ROW(PassThroughSpeedDataConfigItem, (XNumber, distance, ahSpeed, v_x, v_y, time, arriveSpeed, height));

/// By height of the ball, then distance.
TABLE_ROW(PassThroughHighSpeedDataConfigItem, (XNumber, height, distance, realDistance, v_x, v_y, time, ahSpeed, ax));

/// What is left of the way of a pass whose end is decided, by height of the ball, then distance.
TABLE_ROW(PassHighSpeedDataBioConfigItem, (XNumber, height, distance, distanceLeft));

/// Headers that bounce twice, at `firstPoint` and `secondPoint`. Not a grid: rows of equal height belong together.
TABLE_ROW(passHighHeadSpeedConfigItem, (int, id), (XNumber, force, height, vx, vy, firstPoint, secondPoint));

/// Clearances by foot; `acanims` are acrobatic ones.
TABLE_ROW(ClearanceActionDataConfigItem, (int, dir), (IntList, emanims, anims, acanims));

TABLE_ROW(ClearanceHeadActionDataConfigItem, (int, dir), (IntList, anims));
