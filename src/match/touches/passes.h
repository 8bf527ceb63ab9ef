#pragma once
// Passes: how hard they must be played, and the animations for them.
#include "config/settings/ball.h"
#include "config/tables/pass.h"
#include "core/ordered_map.h"
#include "match/ball/kick_result.h"
#include "match/touches/touch_results.h"
#include "modules/module.h"

/// The eighth of a turn in which an angle lies, clockwise from 1 on.
constexpr int AngleToDrection(XNumber angle) { return std::min((angle < 0 ? angle + 360 : angle).floor() / 45 + 1, 8); }

/// Tries a search with his facing turned by each angle that he may turn for a touch, until one fits.
template <class Search> bool tryCheatAngles(Search search) {
    for (const int angle : CheatAngles) if (search(angle)) return true;
    return false;
}

struct PassActionDataModule : ModuleSingleton<PassActionDataModule> {
    struct SpeedData {
        XNumber time;                                  ///< seconds to the target
        XNumber v_x, v_y;                              ///< over the ground, upwards
        XNumber ax;                                    ///< what slows a lofted pass over the ground
    };
    /// Whose speeds of arrival count: those of passes to somebody, into space, or hard ones.
    enum class Curve { pass, through, fast };
    /// How a ground pass is meant.
    struct Manner {
        bool forward = true;                           ///< false: played behind him, which is harder
        bool isFault = false, slowDown = false, aggravateRotate = false, smartFlip = false, isPassFast = false;
    };

    void OnGameStart() override;

    // ---- along the ground. Those for a passer DRAW twice, but for a failed pass ----

    /// With which speed it should arrive.
    static XNumber GetPassArriveSpeed(const Player& player, XVector2 ballPos, XVector2 passPosition,
                                      bool aggravateRotate, Curve curve);
    static XNumber GetFailureArrivedSpeed(XNumber distance, const Player& kicker, bool isPassFast);
    SpeedData GetPassSpeedData(const Player& player, XVector3 ballPos, XVector2 passPosition,
                               const Manner& manner) const;
    XVector3 GetPassVelocity(const Player& player, XVector3 ballPos, XVector2 passPosition, const Manner& manner) const;
    XVector3 GetPassThroughVelocity(const Player& player, XVector3 ballPos, XVector2 passPosition, XNumber arriveSpeed,
                                    const Manner& manner) const;
    // For nobody in particular, without chance. `scalpel`: what a special move adds to the speed of arrival.
    static XNumber GetPassArriveSpeed(XVector2 ballPos, XVector2 passPosition, XNumber scalpel, bool aggravateRotate);
    SpeedData GetPassSpeedData(XVector3 ballPos, XVector2 passPosition, XNumber scalpel, const Manner& manner) const;
    SpeedData GetPassThroughSpeedData(XVector3 ballPos, XVector2 passPosition, XNumber arriveSpeed,
                                      bool aggravateRotate, bool smartFlip) const;
    XVector3 GetPassThroughVelocity(XVector3 ballPos, XVector2 passPosition, XNumber arriveSpeed,
                                    bool aggravateRotate) const {
        return velocity(GetPassThroughSpeedData(ballPos, passPosition, arriveSpeed, aggravateRotate, false), ballPos,
                        passPosition);
    }

    // ---- through the air ----

    /// `isCard`: the special move that plays it, 1 for a goalkeeper's punt, or 0.
    SpeedData GetPassThroughHighSpeedData(XNumber distance, XNumber height, BiographyPointType biographyPointType,
                                          int isCard) const;
    /// How much of the way is left of a pass whose end is decided.
    XNumber GetPassHighSpeedBioDistance(XNumber height, XNumber distance) const;
    static XVector3 velocity(const SpeedData& data, XVector3 ballPos, XVector2 passPosition);

    // ---- the animation ----

    PassActionResult SelectAnimationByPosition(XGoalTypeEnum goal, Player& player, XVector2 position,
                                               XNumber kickSpeed) const;
    PassActionResult SelectKickoffAnimationByPlayer(const Player& player, const Player& target) const;
    /// Null for a direction without any.
    const PassActionDataConfigItem* getAnims(int direction) const;

  private:
    /// What is needed of a row, by height, distance and speed of arrival; the last goes fastest.
    struct PassSpeedData {
        XNumber distance, v_x;
        int16_t v_y = 0, time = 0;                     // raw
    };
    struct Grid {
        FootballConfig::PassThroughSpeed FootballConfig::*axes = nullptr;
        std::vector<PassSpeedData> rows;
        SpeedData find(XVector3 ballPos, XVector2 passPosition, XNumber ahSpeed) const;   ///< between the two next distances
    };
    std::array<Grid, 12> grids;
    std::vector<PassActionDataConfigItem> passActionDataConfigs;
    using LoftedRows = std::vector<PassThroughHighSpeedDataConfigItem>;
    LoftedRows passThroughHighSpeedConfigs, passHighSpeedConfigs, passHighLowPuntMiddle, passHighLowPuntBigFoot;
    std::vector<PassHighSpeedDataBioConfigItem> passHighSpeedDataBio;

    SpeedData blend(const Player& player, XVector3 ballPos, XVector2 passPosition, XNumber arriveSpeed,
                    const Manner& manner) const;
    void selectFor(XGoalTypeEnum goal, Player& player, XVector2 position, XNumber kickSpeed, PassActionResult& result,
                   int cheatAngle) const;
};

/// Lofted passes. Those whose end is decided have animations of their own.
struct PassHighActionDataModule : ModuleSingleton<PassHighActionDataModule> {
    void OnGameStart() override;
    static XNumber Distance2InputEnergy(XNumber distance) { return distance <= 10 ? 0 : (distance - 10) / 0.3_x; }
    /// Null for a direction without any.
    const PassHighActionDataConfigItem* getAnims(int direction) const;
    const PassCenterActionDataConfigItem* getAnimsBio(int direction) const;
    PassActionResult SelectAnimationByPosition(XGoalTypeEnum goal, Player& player, XVector2 position, XNumber kickSpeed,
                                               BiographyPointType biographyPointType, bool needInstepKick) const;

  private:
    std::vector<PassHighActionDataConfigItem> configs;
    std::vector<PassCenterActionDataConfigItem> passCenterConfigs;
};

/// Headed passes, and feigned ones.
struct PassHeadActionDataModule : ModuleSingleton<PassHeadActionDataModule> {
    void OnGameStart() override;
    PassActionResult SelectAnimation(XGoalTypeEnum goal, Player& player, XVector2 position, XNumber kickSpeed) const;
    PassActionResult getFakeResult(Player& player, int key) const;   ///< `canPass` is false where the table has none

  private:
    std::vector<PassHeadActionDataConfigItem> passHeadActionDataConfigList;
    OrderedMap<int, FakeHeadActionDataConfigItem> mEmptyMap;
};

/// Long headed passes.
struct PassHighHeadActionDataModule : ModuleSingleton<PassHighHeadActionDataModule> {
    void OnGameStart() override;
    static int Distance2Force(XNumber distance) { return distance > 25 ? 1 : 0; }
    static int GetID(int dir, int force) { return force + 10 * dir; }
    PassActionResult SelectAnimationByPosition(XGoalTypeEnum goal, Player& player, XVector2 position,
                                               BiographyPointType biographyPointType, XNumber kickSpeed) const;

  private:
    OrderedMap<int, PassHeadHighActionDataConfigItem> configItemDict;
    OrderedMap<int, PassHeadCenterActionDataConfigItem> passHeadCenterConfigItemDict;
};
