#pragma once
// Two devices that play the same coach match must agree in each frame. For developers who look for the first one in which
// they don't: with `enableSyncChecker` a match leaves a file of all its frames in "FrameInfos", beside the game's folder.
#include <string>
#include <vector>

#include "football/coach.h"
#include "serialization/values.h"

struct CGameMatch;

struct CSyncChecker {
    struct PlayerInfo {
        int PlayerId = 0;
        XVector2 Position;
        XNumber Rotation;                              ///< degrees
        CXGoalHeadTypeEnum TopGoal{};
        CXGoalTypeEnum ActionGoal{};
        FIELDS(PlayerInfo, PlayerId, Position, Rotation, TopGoal, ActionGoal)
    };
    struct FrameInfo {
        int FrameIdx = 0;
        uint64_t RandomSeed = 0;
        XVector3 BallPos;
        std::vector<PlayerInfo> PlayerInfos;
        FIELDS(FrameInfo, FrameIdx, RandomSeed, BallPos, PlayerInfos)
    };
    std::vector<FrameInfo> FrameInfos;
    FIELDS(CSyncChecker, FrameInfos)

    void nextFrame(const CGameMatch& match);           ///< after each logic frame
    void write() const;                                ///< when the match is left
};
