/*
 * Loads the coach mode's scripts, clips, cameras and playbacks at game start and keeps them by
 * type or id, so later lookups read no files. Cells with several values are split at commas on the
 * way in. The scripts alone can be read again later. The getters return pointers into the stored
 * rows, or null for an unknown type.
 */
#include "coach/clips.h"

#include "config/cells.h"
#include "config/config_reader.h"
#include "core/log.h"
#include "football/coach.h"
#include "football/sides.h"
#include "modules/rows_by.h"

std::vector<int> CoachModule::ParseIntList(std::string_view text) {
    std::vector<int> numbers;
    // Empty parts are dropped and leave no gap: "5,,7" gives 5 and 7, so 7 moves up to second
    // place.
    for (const std::string_view part : splitAt(text, ',')) if (!part.empty()) numbers.push_back(listedNumber(part));
    return numbers;
}

std::vector<int> CoachModule::ParseEventPlayerlist(std::string_view text) {
    // The order matters: a role's number is its place here plus one, so "BTeamPlayer" becomes 3.
    // Unknown names are skipped.
    static constexpr std::string_view roles[] = {"ATeamPlayer", "ATeamPlayer_Opp", "BTeamPlayer", "BTeamPlayer_Opp"};
    std::vector<int> players;
    for (const std::string_view part : splitAt(text, ','))
        if (const auto role = std::ranges::find(roles, part); role != std::end(roles))
            players.push_back(int(role - roles) + 1);
    return players;
}

static CoachPlaybackConf playbackOf(const CoachPlayBackConfigItem& row) {
    const std::vector<int> weights = CoachModule::ParseIntList(row.player_weight);
    const std::vector<int> players = CoachModule::ParseEventPlayerlist(row.event_player);
    CoachPlaybackConf playback{.player_count = int(players.size()), .sound = row.sound};
    // Players and weights belong together by position. Where one list is shorter, the default of
    // that field stays.
    for (size_t i = 0; i < playback.players.size(); ++i) {
        if (i < players.size()) playback.players[i].idx = players[i];
        if (i < weights.size()) playback.players[i].weight = weights[i];
    }
    return playback;
}

/// Whether the side that kicks off defends the right half. Of a clip that is shown mirrored, the other one.
static bool kicksFromRight(const CoachRecorderConfigItem& clip) {
    // Mirroring swaps the halves: a `key0_id` of 14 gives true unmirrored, but false with a
    // `mirror_type` of 2.
    const bool isSideB = clip.key0_id > 10, isMirrored = clip.mirror_type == 2 || clip.mirror_type == 3;
    return isSideB != isMirrored;
}

static constexpr std::string_view scriptTable = "coach/CoachTemporaryScript";

void CoachModule::readPlansAgain() {
    try {
        const std::string text = ConfigReader::ReadText(scriptTable);
        if (text.empty()) throw std::runtime_error("it is missing");
        // Assigned only after parsing has succeeded, so a missing or broken table leaves the
        // former plans in use.
        plans = parseTable<CoachTemporaryScriptConfigItem>(text, scriptTable);
        XLogger::Log("CoachTemporaryScript 剧本记载成功");
    } catch (const std::exception& error) {
        XLogger::LogErrorFormat("config/coach/CoachTemporaryScript 加载失败 \n error = {0}", error.what());
    }
}

void CoachModule::OnGameStart() {
    plans = ConfigReader::ReadCSV<CoachTemporaryScriptConfigItem>(scriptTable);
    for (const auto& clip : ConfigReader::ReadCSV<CoachRecorderConfigItem>("coach/CoachRecorder")) {
        // Clips are appended, so a second call would list each one twice.
        recorders[clip.type].push_back(clip);
        // Kick-offs are also filed by half: index 1 for the right one, 0 for the left.
        if (clip.type == int(CoachRecorderType::KickOff)) KickOffRecorders[size_t(kicksFromRight(clip))].push_back(clip);
    }
    cameraConfigs = readRowsBy<BattleCameraConfigConfigItem>(&BattleCameraConfigConfigItem::id, "coach/CameraConfig");
    for (const auto& row : ConfigReader::ReadCSV<CoachPlayBackConfigItem>("coach/CoachPlayBack"))
        playbacks[row.type] = playbackOf(row);
    for (const auto& shot : ConfigReader::ReadCSV<CoachRecorderCameraConfigItem>("coach/CoachRecorderCamera"))
        coachCameraConfigDict[shot.cameraType].push_back(shot);
}

const std::vector<CoachRecorderCameraConfigItem>* CoachModule::GetCoachRecorderCameraConfig(int cameraType) const {
    return coachCameraConfigDict.find(cameraType);
}

const CoachPlaybackConf* CoachModule::GetPlayback(int type) const {
    const CoachPlaybackConf* const playback = playbacks.find(type);
    // A missing playback is logged, whereas the camera getter above returns its null silently.
    if (!playback) XLogger::LogErrorFormat("教练模式播放没找到对应类型的配置 : {0}", type);
    return playback;
}
