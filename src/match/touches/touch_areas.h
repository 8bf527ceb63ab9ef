#pragma once
// Touches: the box around a footballer in which the ball must be for his foot, head or hands to meet it, and how fast
// he has to run for the animation. All in his own frame: to the right, up, ahead; metres and seconds.
#include "config/tables/animation.h"
#include "config/tables/contact.h"
#include "core/ordered_map.h"
#include "match/ball/kick_records.h"
#include "match/touches/touch_results.h"
#include "math/short_forms.h"
#include "modules/module.h"

struct Player;

/// Whether the ball meets the box of a touch. If it does, `result` also says where in the box, and by how much the ball
/// has to be moved; if not, it is left alone. The ball is pulled down to a box, never up.
bool checkIn(const Area3DDataConfigItem& touch, const BallOffset& offset, Area3DResult& result);
Area3DResult checkIn(const Area3DDataConfigItem& touch, XVector3 offset);
/// Whether he may turn by so many degrees for it. Angles without a flag are always allowed.
bool couldCheatAngle(const Area3DDataConfigItem& touch, int cheatAngle);
/// How far his speed may be from the animation's: to suit well, and to suit at all.
XNumber Get_speed_tolerance_radius(const Area3DDataConfigItem& touch, const Player& player);
XNumber Get_speed_tolerance_radius_slown(const Area3DDataConfigItem& touch, const Player& player);
bool IsFootTouchType(int anim_type);

/// A step to the side, and whether somebody is in its way.
struct Area2DResult {
    bool InArea = false;
    XNumber XParam, ZParam;                            ///< where in the rectangle, 0 to 1
    const Area2DDataConfigItem* conf = nullptr;
    int cheatAngle = 0;                                ///< degrees by which he turns for it
};

/// With which velocity a touch begins and ends, by where in its box it meets the ball.
struct ActionFitData {
    struct Velocities {
        XVec2Short x0y0, x0y1, x1y0;                   ///< `x` to the right in the box, `y` ahead
        /// To the right by `x` alone, ahead by `z` alone.
        XVector2 at(XNumber x, XNumber z) const;
    } start, end;
    explicit ActionFitData(const ActionFitDataConfigItem& row);
    XVector2 getVelStart(XNumber x, XNumber z) const { return start.at(x, z); }
    XVector2 getVelEnd(XNumber x, XNumber z) const { return end.at(x, z); }
};

struct Area3DDataModule : ModuleSingleton<Area3DDataModule> {
    OrderedMap<int, Area3DDataConfigItem> mConfigMap;              ///< by `id`
    OrderedMap<int, ActionFitData> mActionFitMap;                  ///< by the animation's hash, as the next
    OrderedMap<int, ActionSpeedDataConfigItem> mActionSpeedMap;

    void OnGameStart() override;
    // Null for an unknown one.
    const Area3DDataConfigItem* getConfig(int id) const { return mConfigMap.find(id); }
    const ActionFitData* getActionFitData(int hash) const { return mActionFitMap.find(hash); }
    const ActionSpeedDataConfigItem* getActionSpeed(int hash) const { return mActionSpeedMap.find(hash); }
    std::vector<int> GetGKAnimHashs() const;           ///< of the goalkeeper's touches, in ascending order
};

struct Area2DDataModule : ModuleSingleton<Area2DDataModule> {
    OrderedMap<int, Area2DDataConfigItem> mDit_Area2D;
    void OnGameStart() override;
    const Area2DDataConfigItem* GetConfigById(int id) const { return mDit_Area2D.find(id); }
};
