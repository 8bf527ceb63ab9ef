#pragma once
// Where the club plays and with which ball. Its scripts know; without them it has the first ball and the first pitch.
#include <map>
#include <optional>
#include <string>

#include "match/pitch/grounds.h"

/// What is special to see in a stadium.
struct PlaygroundEffectConfigData {
    std::string res;
    int player_shadow_type = 0;
    std::string effect_show, effect_goal, extra_window, tv_info;
    FIELDS(PlaygroundEffectConfigData, res, player_shadow_type, effect_show, effect_goal, extra_window, tv_info)
};

class ClubGroundModule : public ModuleSingleton<ClubGroundModule> {
  public:
    enum class GROUND_TYPE { NORMAL = 1, PRACTICE, STAGEPRACTICE };
    int GetCurBallID() const;
    int GetCurGroundID(GROUND_TYPE type) const;
    /// A pitch at a time, in seconds since 1970 and hours of time zone. Nothing, with a warning, when there is none.
    std::optional<PlaygroundConfigData> GetGround(int id, int64_t timestamp, int timezone) const;
    /// Null for a scene without any.
    const PlaygroundEffectConfigData* GetGroundEffectConfig(const std::string& sceneName);

  private:
    std::map<std::string, PlaygroundEffectConfigData> effects;             // by scene
};
