#pragma once
// Shots: their animations, as in pass.h, and how fast the ball flies.
#include "config/tables/columns.h"

TABLE_ROW(ShootActionDataConfigItem,
    (int, dir),
    (IntList, emanims, anims_shoot_push, anims_shoot_flip, anims, anims_shoot_virtuosity, hightoleranceanims,
     shootAcrobatics));

TABLE_ROW(ShootHeadActionDataConfigItem,
    (int, dir), (IntList, anims_shoot_push, anims_shoot_flip, anims, anims_shoot_virtuosity));

/// From force to speed, for one kind of shot (`id`, a goal type) in one variant (`identify`, 0 or 1). A list that
/// begins with F holds rising forces, the list behind it the speeds at these.
TABLE_ROW(ShootSpeedConfigItem,
    (int, id, identify),
    (NumberList, Flist_vHor, vHorList, Flist_vVer, vVerList, vRefList, aAirList, curlList_hor, curlList_ver),
    (XNumber, paramA, s_a, s_b, F_a, F_b, s_Z_max, s_Z_min, speed_vHor, speed_vVer, maxRotateRatio));

/// Gestures after a shot that was no goal, by how the footballer stands to the shooter.
struct ShootingNoGoalActionDataConfigItem {
    COLUMNS(ShootingNoGoalActionDataConfigItem, (int, animType), (TextList, animName))
    IntList hashs;
    void Init() { hashs = animationHashes("Base.Relax.", std::exchange(animName, {})); }
};
