#pragma once
// What a device has computed, frame by frame, for developers who look for the frame in which two devices part: both write
// such a file, and the files are compared. `FuncSwitchConfig.enableSyncChecker` switches it on for the next match.
//
// It only reads the match.
#include "core/owned.h"
#include "football/goal_types.h"
#include "football/sides.h"
#include "serialization/values.h"

struct GameMatch;
struct MatchInfo;

class SyncChecker {
  public:
    // Numbers that stand for many are their parts' sums, wrapped to 32 bits.
    struct PlayerInfo {
        int playerId = 0, posAndRoa = 0;
        XGoalHeadTypeEnum headGoal{};
        XGoalTypeEnum goal{};
        int anim_parameter = 0, property = 0;
        FIELDS(PlayerInfo, playerId, posAndRoa, headGoal, goal, anim_parameter, property)
    };
    struct BallInfo { int pos = 0; FIELDS(BallInfo, pos) };
    struct SMatchInfo {
        std::vector<PlayerInfo> playerInfos;
        BallInfo ballInfo;
        FIELDS(SMatchInfo, playerInfos, ballInfo)
    };
    struct KickInfo { XVector3 initPos, initVel; XNumber deltaTime; FIELDS(KickInfo, initPos, initVel, deltaTime) };
    struct ShootInfo {
        XVector2 kickDir;
        XNumber kickEnergy;
        XVector2 tempDir;                              ///< the place at which it was aimed
        XVector3 kickVel;
        FIELDS(ShootInfo, kickDir, kickEnergy, tempDir, kickVel)
    };
    struct ShootDirCal {
        XNumber successRate;
        bool isSuccess = false;
        XVector2 shootPoint;
        XNumber xPos, s_Z;
        FIELDS(ShootDirCal, successRate, isSuccess, shootPoint, xPos, s_Z)
    };
    struct ShootHorizonRange { XVector2 v2_left, v2_right; XNumber x_D, maxX; FIELDS(ShootHorizonRange, v2_left, v2_right, x_D, maxX) };
    struct FrameInfo {
        int frameIndex = 0;
        uint64_t randomSeed = 0;
        SMatchInfo sMatchInfo;
        std::optional<std::vector<KickInfo>> kickInfos;
        std::optional<std::vector<ShootInfo>> shootInfos;
        std::optional<std::vector<ShootDirCal>> shootDirCals;
        std::optional<std::vector<ShootHorizonRange>> shootHors;
        std::optional<std::vector<std::string>> logs;
        FIELDS(FrameInfo, frameIndex, randomSeed, (sMatchInfo, .json = "SMatchInfo"), kickInfos, shootInfos, shootDirCals, shootHors, logs)
    };
    struct SyncInfo {
        TeamCamp camp{};                               ///< of this device's user
        std::vector<FrameInfo> frameInfos;
        FIELDS(SyncInfo, camp, frameInfos)
    };

    /// Null unless it is switched on.
    static Owned<SyncChecker> begin(const MatchInfo& setUp);
    SyncInfo info;

    void nextFrame(const GameMatch& match);            ///< before anything has moved
    // What happens during the frame.
    void kickBall(const KickInfo& kick) { add(&FrameInfo::kickInfos, kick); }
    void shootCal(const ShootInfo& shot) { add(&FrameInfo::shootInfos, shot); }
    void shootDirCal(const ShootDirCal& shot) { add(&FrameInfo::shootDirCals, shot); }
    void shootHor(const ShootHorizonRange& range) { add(&FrameInfo::shootHors, range); }
    void log(std::string text) { add(&FrameInfo::logs, std::move(text)); }
    /// The match is over: writes "FrameInfos/20240101_120000_A.json", beside the records. Says whether that worked.
    bool end() const;

  private:
    template <class T> void add(std::optional<std::vector<T>> FrameInfo::*list, T entry) {
        if (info.frameInfos.empty()) return;
        auto& entries = info.frameInfos.back().*list;
        if (!entries) entries.emplace();
        entries->push_back(std::move(entry));
    }
};
