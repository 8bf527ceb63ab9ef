#pragma once
// What matches of both kinds need before they are seen.
#include <optional>
#include <string>

#include "resources/club_grounds.h"

struct TeamInfo;

/// The pitch at the hour of a match, by its set-up.
template <class SetUp> PlaygroundConfigData sceneOf(const SetUp& match) {
    return ClubGroundModule::Instance().GetGround(match.pSceneId, match.pSceneTimestamp, match.pSceneTimezone)
        .value_or(PlaygroundConfigData{.res = "pitch"});
}
/// Nothing in a match depends on names, so each device has them in its user's language.
void translateNames(std::optional<TeamInfo>& team);
void setQuality(const std::string& scene);             ///< of the pictures, for so many figures on this pitch
void restoreQuality();                                 ///< after the match
