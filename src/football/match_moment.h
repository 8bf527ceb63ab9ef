#pragma once
#include <functional>
#include <string>
#include <vector>

#include "football/match_state.h"
#include "football/sides.h"
#include "math/number.h"

struct MatchPlayerInfo;

/// A moment of the running match that is worth showing again.
struct MatchMoment {
    struct PlayerData {
        int formationPoint = 0;                        ///< his slot at kick-off
        MatchPlayerInfo* info = nullptr;               ///< lives as long as the match
    };

    int id = 0;                                        ///< counted from 1
    std::string time;                                  ///< 05'30" on the match clock
    MomentType type{};
    int avatarBoxID = 0;
    std::string roleName, roleIcon, location;          ///< whose moment it is, and the key of his position's name
    TeamCamp camp{};
    bool isOwnMoment = false;
    std::vector<PlayerData> teamAInfos, teamBInfos;
    ReplayType replayType{};
    int area = 0;                                      ///< the quarter of the pitch from which the ball came, 1 to 4
    XNumber fromTime, toTime, lastKickTime, eventTime, matchTimePassed;      ///< seconds of the match
    int random = 0;                                    ///< chooses the cameras
    std::function<void()> endCallback;                 ///< its lenses are shown once, then this
};
