#pragma once
// Highlight clips of the coach mode, as the tables list them: what they show, with whom, and how the camera follows. And
// the script that serves when none comes from the server.
#include <array>

#include "config/tables/camera.h"
#include "config/tables/coach.h"
#include "core/ordered_map.h"
#include "modules/module.h"

/// A clip is played with footballers of this match in the places of those who were recorded.
struct CoachPlaybackConf {
    struct KeyPlayer {
        int idx = 0;                                   ///< 1, 2: the attacking side's man and his opponent; 3, 4: the others'
        int weight = 0;                                ///< how much his place counts when a clip is chosen
    };
    std::array<KeyPlayer, 4> players;
    int player_count = 0;                              ///< as listed, also beyond four
    int sound = 0;
};

struct CoachModule : ModuleSingleton<CoachModule> {
    std::vector<CoachTemporaryScriptConfigItem> plans;
    OrderedMap<int, std::vector<CoachRecorderConfigItem>> recorders;              ///< by `CoachRecorderType`
    OrderedMap<int, BattleCameraConfigConfigItem> cameraConfigs;
    OrderedMap<int, CoachPlaybackConf> playbacks;
    std::array<std::vector<CoachRecorderConfigItem>, 2> KickOffRecorders;         ///< by the kicking side's `TeamPosition`
    OrderedMap<int, std::vector<CoachRecorderCameraConfigItem>> coachCameraConfigDict;

    void OnGameStart() override;
    /// The script as its text stands now, so that one can be tried without a restart. A broken one changes nothing.
    void readPlansAgain();
    // Null when there is none; without a playback it says so in the log.
    const std::vector<CoachRecorderCameraConfigItem>* GetCoachRecorderCameraConfig(int cameraType) const;
    const CoachPlaybackConf* GetPlayback(int type) const;
    const BattleCameraConfigConfigItem* GetCameraCfg(int id) const { return cameraConfigs.find(id); }

    static std::vector<int> ParseIntList(std::string_view text);                  ///< "3,,7"; throws std::invalid_argument
    static std::vector<int> ParseEventPlayerlist(std::string_view text);          ///< "ATeamPlayer,BTeamPlayer_Opp"
};
