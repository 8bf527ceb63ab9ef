#pragma once
// Saves, throws and waiting. Animations as in pass.h.
#include "config/tables/columns.h"
#include "config/tables/contact.h"

/// `areaJudgeType`: touches that hold the ball (1), push it away (2) or miss it (3).
TABLE_ROW(GkSaveActionDataConfigItem, (int, areaJudgeType, dir), (IntList, idlist));

/// How far he moves while he catches.
TABLE_ROW(GkCatchBallMoveConfigItem, (std::string, animName), (PointList, offsets));

TABLE_ROW(GKCatchSuccessValueConfigItem, (int, id), (XNumber, speedValue, timeValue));

/// How he gets up after a ball that he let slip, by the direction of what comes next.
struct GkCatchBallFailConfigItem {
    COLUMNS(GkCatchBallFailConfigItem,
        (std::string, animName), (XNumber, breakTime), (Texts<6>, (getupAnim, .column = "getupAnim1")))
    int srcAnimHash = 0;
    std::array<int, 6> upAnimHash{};
    void Init() {
        srcAnimHash = animationHash("Base.", std::exchange(animName, {}));
        for (size_t i = 0; i < 6; ++i) upAnimHash[i] = animationHash("Base.", std::exchange(getupAnim[i], {}));
    }
    int GetUpAnimHashByAngle(XNumber angle) const {    ///< degrees, -180 to 180
        if (angle >= 0) return upAnimHash[angle <= 45 ? 0 : angle < 90 ? 1 : 2];
        return upAnimHash[angle > -45 ? 3 : angle >= -90 ? 4 : 5];
    }
};

/// Rising in height, then in distance. The ball bounces at `distance` and again at `secondDistance`.
TABLE_ROW(GKHandThrowSpeedDataConfigItem,
    (XNumber, height, distance, realDistance, secondDistance, v_x, v_y, time1, time2, ahSpeed1, ahSpeed2));

/// A row for each part of the goal, in order.
struct GkSavePenalty2ConfigItem {
    COLUMNS(GkSavePenalty2ConfigItem, (int, area), (IntList, ids_failure))
    std::vector<const Area3DDataConfigItem*> MissZones; ///< null where there is no such touch
    template <class Find> void Init(Find&& touchById) {
        MissZones.clear();
        for (int id : ids_failure) MissZones.push_back(touchById(id));
    }
};

/// Gestures, which he plays one after another.
struct WaitingForFreeKickGKActionDataConfigItem {
    COLUMNS(WaitingForFreeKickGKActionDataConfigItem, (int, animType), (std::string, animName))
    int hash = 0;
    void Init() { hash = animationHash("Base.Dance.", std::exchange(animName, {})); }
};
