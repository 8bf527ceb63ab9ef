#pragma once
#include "config/setting.h"

struct CameraFollowPlayer {
    XVector3 rotation, offset;
    FIELDS(CameraFollowPlayer, rotation, offset)
};

/// A shot of a replay.
struct CameraReplay {
    /// The focal length at a distance.
    struct FocusSeg {
        XNumber distance, focus;
        FIELDS(FocusSeg, distance, focus)
    };

    int id = 0;
    XVector3 pos_start;
    XNumber pos_speed_limt;
    XVector3 pos_min, pos_max;
    XNumber angle_speed = 1;
    XVector3 angle_min, angle_max;
    XNumber focus_speed_limt;
    XVector2 focus_param;
    std::vector<FocusSeg> focus_segs;
    bool usePlayerInfo = false, useCameraShake = false;
    FIELDS(CameraReplay, id, pos_start, pos_speed_limt, pos_min, pos_max, angle_speed, angle_min, angle_max,
        focus_speed_limt, focus_param, focus_segs, usePlayerInfo, useCameraShake)
};

/// The cameras of replays.
struct CameraConfig : XBaseLocalSetting<CameraConfig> {
    XVector3 replay_left_rotation{35, 0, 0}, replay_left_offset{0, 19, -30}, replay_right_rotation{35, 0, 0},
        replay_right_offset{0, 19, -30};
    XNumber replay_widthLimit = 40, replay_zMaxLimit = -10, replay_zMinLimit = -45, replay_yMaxLimit = 20,
        replay_yMinLimit = 19;
    CameraFollowPlayer followPlayer;
    // Shots of a goal, by the quarter of the pitch from which the ball came. One of the list is chosen.
    std::vector<CameraReplay> type_A_01, type_A_02, type_A_03, type_A_04, type_B_01, type_B_02, type_B_03, type_B_04;
    FIELDS(CameraConfig, replay_left_rotation, replay_left_offset, replay_right_rotation, replay_right_offset,
        replay_widthLimit, replay_zMaxLimit, replay_zMinLimit, replay_yMaxLimit, replay_yMinLimit, followPlayer,
        type_A_01, type_A_02, type_A_03, type_A_04, type_B_01, type_B_02, type_B_03, type_B_04)
};

/// The models of footballers and officials.
struct PlayerModelConfig : XBaseLocalSetting<PlayerModelConfig> {
    struct ModelScaleData {
        int maxHeight = 200, minHeight = 160;
        XNumber maxScale = 1, minScale = 0.95_x;
        FIELDS(ModelScaleData, maxHeight, minHeight, maxScale, minScale)
    };
    struct LowModelAvatarToSpecialRoot {
        std::string avatarName, specialRoot;
        FIELDS(LowModelAvatarToSpecialRoot, avatarName, specialRoot)
    };

    std::vector<int> refereeModelIdList;
    std::vector<LowModelAvatarToSpecialRoot> specialRoots;
    ModelScaleData modelScaleData;
    std::string lowModelLeftHand = "LeftHand", lowModelRightHand = "RightHand";

    /// The bone at which a simple model hangs, in lower case; empty for one that hangs as usual.
    std::string avatarNameToLowModelSpecialRoot(std::string_view avatarName) const;
    /// Tall footballers are larger, within limits.
    XNumber getModelScaleByHeight(int height) const;
    FIELDS(PlayerModelConfig, refereeModelIdList, specialRoots, modelScaleData, lowModelLeftHand, lowModelRightHand)
};

/// Bones of the drawn avatar that follow softly: how far, and how fast.
struct XAvatarConfig : XBaseLocalSetting<XAvatarConfig> {
    struct XBone {
        std::string name;
        float maxValue = 0, speedValue = 0;
        FIELDS(XBone, name, maxValue, speedValue)
    };

    XBone body, neck_follow;
    std::vector<XBone> bones;
    FIELDS(XAvatarConfig, body, neck_follow, bones)
};

/// The teams walk on before the kick-off.
struct StartShowConfig : XBaseLocalSetting<StartShowConfig> {
    XNumber walkInterval = 1, JudgeSecondTime = 21, firstStepTime = 10, secondStepTime = 15, thirdStepTime = 35,
        fourStepTime = 50;
    XVector2 gotoCirclePoint{-30, 0};
    XNumber gotoCircleDistance = 10;
    FIELDS(StartShowConfig, walkInterval, JudgeSecondTime, firstStepTime, secondStepTime, thirdStepTime, fourStepTime,
        gotoCirclePoint, gotoCircleDistance)
};

/// Sizes in picture points of what players upload.
struct UIParameterConfig : XBaseLocalSetting<UIParameterConfig> {
    XVector2 TeamSponsorMaxSize{600, 120}, TeamEmblemMaxSize{512, 512};
    std::string QualifyingSeasonTime = "2017.08 - 2017.10";
    FIELDS(UIParameterConfig, TeamSponsorMaxSize, TeamEmblemMaxSize, QualifyingSeasonTime)
};
