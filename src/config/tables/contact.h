#pragma once
// Where the body meets the ball, and where it meets others.
#include "config/tables/columns.h"

/// What he does with the ball in a touch: `anim_type`, by which other tables name it too.
struct TouchType {
    enum : int {
        Steal = 1, Catch, Parry, Miss,                 ///< the last three are a goalkeeper's
        Stop, ChestStop, Pass, Head,
        Unblocked,                                     ///< by the legs of others. No row has it yet
        Dribble = 11, DribbleOn,                       ///< the first depends on how flexible he is
        HighPass, Shot, Intercept, Evade               ///< he hops over the ball
    };
};

/// A touch: an animation in which foot, head or hands meet the ball. The ball must be in the box `x_min` to `z_max`,
/// in metres from the footballer. Most other tables name touches by their `id`.
struct Area3DDataConfigItem {
    COLUMNS(Area3DDataConfigItem,
        (int, id), (std::string, name), (bool, AutoInputMask),
        (XNumber, preJudgeTime, preJudgeTimeOut, interruptTime, vaguepreJudgeTime, x_min, x_max, y_min, y_max, z_min,
         z_max, x_comfortable, y_comfortable, z_comfortable, speedLimitMax, speedLimitMin, animSpeedMax, animSpeedMin,
         totalLen, fit_tolerance), (int, anim_type),
        (XNumber, speed_tolerance_fix, speed_tolerance_radius, speed_tolerance_radius_slowdown),
        (bool, left15_deflection_enable, right15_deflection_enable, left30_deflection_enable, right30_deflection_enable,
         left45_deflection_enable, right45_deflection_enable, left60_deflection_enable, right60_deflection_enable,
         danger), (int, radian_type), (XNumber, MaxAddTime), (XVector2, rootPos_kickFrame, rootPos_endFrame),
        (int, touchFoot), (XVector3, touchFoot2ball), (XNumber, rootYaw_KickOutFrame), (XVector3, kickOutDir),
        (int, suit))
    int animHash = 0;
    void Init() { animHash = animationHash("Base.", std::exchange(name, {})); }

    bool isGoalkeepers() const { return anim_type >= TouchType::Catch && anim_type <= TouchType::Miss; }
    bool isDribble() const { return anim_type == TouchType::Dribble || anim_type == TouchType::DribbleOn; }
    bool isStop() const { return anim_type == TouchType::Stop || anim_type == TouchType::ChestStop; }
    /// With the foot, to somebody or at the goal.
    bool isKick() const { return anim_type == TouchType::Pass || anim_type == TouchType::HighPass || anim_type == TouchType::Shot; }
    /// He catches the ball, stops it or plays it on.
    bool isForBall() const { return (anim_type >= TouchType::Catch && anim_type <= TouchType::Head) || isKick(); }
};

/// A step out of the way, in a rectangle on the ground.
struct Area2DDataConfigItem {
    COLUMNS(Area2DDataConfigItem,
        (int, id), (std::string, name), (int, foot), (XNumber, x1, x2, z1, z2, time), (IntList, list_cheatAngle),
        (XNumber, speed_tolerance, speed_tolerance_radius), (XVector2, direction))
    int hash = 0;
    void Init() { hash = animationHash("Base.", std::exchange(name, {})); }
};

/// `name` holds ids of `Area2DDataConfigItem`.
TABLE_ROW(AvoidActionDataConfigItem, (int, whyAvoidType, oppEnergy, foot, oppAngle), (IntList, name));

/// Pushes, by how they end (`AvoidPushType`).
struct BufferAndPushActionDataConfigItem {
    COLUMNS(BufferAndPushActionDataConfigItem, (int, id), (TextList, name))
    IntList list_hashs;
    void Init() { list_hashs = animationHashes("Base.BlockOut.", std::exchange(name, {})); }
};

TABLE_ROW(AvoidBallDataConfigItem, (int, moveType, foot), (IntList, idlist));

struct AvoidJumpActionDataConfigItem {
    COLUMNS(AvoidJumpActionDataConfigItem, (std::string, name), (int, foot, avoidjump_Speed, avoidjump_Cross_Angle))
    int hash = 0;
    void Init() { hash = animationHash("Base.Avoid.", name); }
};

TABLE_ROW(blockoutmoveactiondataConfigItem,
    (int, pusher, directionmin, directionmax, directionmin_out, directionmax_out), (std::string, name));

/// A limb between two joints. `opp_capsules` are the limbs of an opponent that it can hit, by their place in this
/// table, and the lists of forces run beside it.
TABLE_ROW(BodyCapsuleConfigItem,
    (int, node01, node02), (XNumber, radius), (IntList, opp_capsules),
    (NumberList, force_small_min, force_small_max, force_mid_min, force_mid_max, force_big_min, force_big_max),
    (int, high_body), (XNumber, speed_lowest), (bool, onlyGK),
    (XNumber, deliberateSpeed, undeliberateSpeed, deliberateAngle, undeliberateAngle));

/// `AnimationName` holds names with a comma between them.
TABLE_ROW(CollisionDataConfigItem, (int, CollisionRegion, ForceSize, ForceFrom), (std::string, AnimationName));

/// How much a footballer weighs in a shove while he follows a head goal.
TABLE_ROW(PhysicShoveDataConfigItem, (int, goalid), (XNumber, weight1, weight2));
