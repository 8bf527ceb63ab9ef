#pragma once
// What a pitch shows besides the match, as its row of effects says: things that are always there, such as flags, and
// others while a goal is cheered.
#include "engine/node.h"

struct PlaygroundEffectConfigData;

class PitchEffects {
  public:
    explicit PitchEffects(const std::string& sceneName);
    ~PitchEffects();
    PitchEffects(const PitchEffects&) = delete;

    const PlaygroundEffectConfigData* const config;    ///< null for a pitch without any
    /// Another thing that is always there. Null when nobody has made it.
    engine::Handle<engine::Node> add(std::string_view name);

    void showGoal(bool shown);
    bool showsGoal() const { return showGoalEffect; }

    /// "1;2" is 1, 2, 2; what is missing repeats the last one, and no text gives the default.
    static vec3 parseEffectVector3(std::string_view value, vec3 defaultValue);

  private:
    std::vector<engine::Handle<engine::Node>> effects, goalEffects;
    bool showGoalEffect = false;
};
