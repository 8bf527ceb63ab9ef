#pragma once
// Which buttons lie on the screen in each control mode, where, and what they ask for. The user lays them out in the
// lobby's settings; the script "SettingService" keeps that.
#include "football/controls.h"
#include "football/lobby_looks.h"
#include "serialization/binary.h"

class MatchUILayout {
  public:
    /// `forTutorial`: those that everybody has.
    static MatchUILayout load(bool forTutorial);
    /// One that a designer sends to a running match. Nothing, with a line in the log, for other bytes.
    static std::optional<MatchUILayout> fromBytes(std::span<const uint8_t> bytes);
    /// Null for a mode without buttons of its own: then those on the screen stay.
    const LuaCmdTables* getState(ControllMode mode) const;

    /// Where the stick lies, and its look; zeros leave it as the window has it.
    vec2 stickPos;
    float stickScale = 0, stickAlpha = 0;
    bool useFixedStick = false;
    std::string guesture;                              ///< "1": shapes are drawn with a finger, "2": a wheel of special moves

  private:
    std::vector<LuaCmdTables> states;
};

/// Makes the parts of a stored layout known by their names.
void registerControlLayouts();
