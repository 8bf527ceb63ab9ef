/*
 * Asks the ClubService scripts for the current ball, pitch and stadium effects, and makes do with
 * id 1 for ball and pitch when no answer comes.
 */
#include "resources/club_grounds.h"

#include "core/log.h"
#include "scripting/script.h"

int ClubGroundModule::GetCurBallID() const { return callService<int>("ClubService", "CSGetCurBallID").value_or(1); }

int ClubGroundModule::GetCurGroundID(GROUND_TYPE type) const {
    return callService<int>("ClubService", "CSGetCurGroundIDByType", int(type)).value_or(1);
}

std::optional<PlaygroundConfigData> ClubGroundModule::GetGround(int id, int64_t timestamp, int timezone) const {
    auto ground = callService<PlaygroundConfigData>("ClubService", "CSGetGround", id, std::to_string(timestamp), timezone);
    if (!ground) XLogger::LogWarning("not found playground config: " + std::to_string(id));
    return ground;
}

const PlaygroundEffectConfigData* ClubGroundModule::GetGroundEffectConfig(const std::string& sceneName) {
    if (const auto known = effects.find(sceneName); known != effects.end()) return &known->second;
    const auto effect = callService<PlaygroundEffectConfigData>("ClubService", "CSGetGroundEffect", sceneName);
    // An empty answer is not stored, so the scripts are asked again next time. Map nodes stay put,
    // so the pointer survives later insertions.
    return effect ? &effects.emplace(sceneName, *effect).first->second : nullptr;
}
