#pragma once
// The coach mode, whose matches follow a script.
#include "config/tables/columns.h"
#include "config/tables/flags.h"
#include "football/formation.h"

TABLE_ROW(CoachHightLightConfigItem, (int, type, zone));

/// `player_weight` runs beside `event_player`.
TABLE_ROW(CoachPlayBackConfigItem,
    (int, type), (std::string, screen_params, player_weight, event_player), (int, sound));

/// A recorded clip, "coachrhds/<name>.snap". Four footballers are known by where they stand at its start.
TABLE_ROW(CoachRecorderConfigItem,
    (int, type), (std::string, name), (int, mirror_type, penalty_area, teamA_formation, teamB_formation),
    (XVector2, ball_pos), (int, key0_id), (XVector2, key0_pos), (int, key1_id), (XVector2, key1_pos), (int, key2_id),
    (XVector2, key2_pos), (int, key3_id), (XVector2, key3_pos), (IntList, cameraType));

/// Shots of one `cameraType` are played one after another.
TABLE_ROW(CoachRecorderCameraConfigItem,
    (int, cameraType), (bool, useNormalCamera), (int, cameraOrder), (XNumber, cameraTime), (int, startReference),
    (bool, lockReference), (XNumber, lookHeight), (XVector3, startCoordinates, relativeCoordinates),
    (bool, followReference), (XVector2, fieldOfView), (XNumber, cameraStopTime),
    (bool, aroundReference, clockwiseRotation), (XNumber, angularVelocity, replySpeed), (bool, setCameraPosNow));

/// What may stand in an entry of the script, and what fills in where it leaves something open. Positions are "line,side;...",
/// -1 for any; `limit_zone` holds "line,side,zone,zone...;...".
struct CoachScriptReplacementConfigItem {
    COLUMNS(CoachScriptReplacementConfigItem,
        (int, team, event1), (IntList, event1_player, event1_zone, event2_player, event2_zone, event2_fail),
        (std::string, event1_player_position, event2_player_position, limit_zone))

    struct PreferredZones {
        FormationConfig who;
        std::vector<int> zones;
    };
    std::vector<FormationConfig> event1Places, event2Places;   ///< in the formation; without any, everybody suits
    std::vector<PreferredZones> preferredZones;                ///< of who plays in a place
    void Init();                                       ///< throws std::invalid_argument for half a place
};

/// As `ShootSpeedConfigItem`. `id` is ten times the head goal, plus 1 for headers.
TABLE_ROW(CoachShootSpeedConfigItem,
    (int, id), (NumberList, Flist_vHor, vHorList, Flist_vVer, vVerList, vRefList, aAirList, curlList_hor, curlList_ver),
    (XNumber, paramA, s_a, s_b, F_a, F_b, s_Z_max, s_Z_min, speed_vHor, speed_vVer, maxRotateRatio));

/// The script that serves when none comes from outside.
TABLE_ROW(CoachTemporaryScriptConfigItem,
    (int, chapter, team, event1), (bool, event1_result), (int, event1_player, event1_zone, event2),
    (bool, event2_result), (int, event2_player, event2_fail, event2_zone, highlight));

TABLE_ROW_AS(CoachXGoalHeadTypeEnumConfigItem, XGoalHeadTypeEnumConfigItem);

TABLE_ROW_AS(CoachXGoalTypeEnumConfigItem, XGoalTypeEnumConfigItem);

/// How near is near enough, by head goal.
TABLE_ROW(FreeMoveArriveDisConfigItem, (int, id), (XNumber, dis_ArriveGoalMin, dis_ArriveGoalMax));

TABLE_ROW(CanKickBallDisConfigItem, (int, id), (XNumber, dis_KickBall));
