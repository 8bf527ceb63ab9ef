#pragma once
// Cameras.
#include "config/tables/columns.h"

/// A view that the player can choose.
TABLE_ROW(BattleCameraConfigConfigItem,
    (int, id), (XVector3, rotation, offset), (XNumber, ground_x, width_max, width_min, height_max, height_min));

/// `match_state` is "Entry", "Leave" or "Cheer".
TABLE_ROW(OpeningCameraConfigItem,
    (int, id), (std::string, camera), (TextList, anims), (int, end_time), (std::string, match_state),
    (int, change_type, camera_type, focusing_who));

/// Windows that open during "Entry" or "Leave".
TABLE_ROW(OpeningUIConfigItem, (std::string, res), (int, start_time, end_time), (std::string, match_state));

/// Rows with one `CameraState` and `cameraTeam` are a sequence. `CameraState`: cheers (1), a goal kick (2), an offside
/// (3), a sliding foul (4).
TABLE_ROW(LockCameraDataConfigItem,
    (int, playerType, CameraState, cameraTeam, cameraOrder), (XVector3, relativeCoordinates), (int, cameraTime),
    (XVector2, fieldOfView), (XNumber, speedLimit), (bool, lockPlayer));

/// `cameras` are drawn from for replays of a type, in an area.
TABLE_ROW(ReplayLensConfigItem,
    (int, replayType, area, group), (IntList, cameras), (int, replayPoint),
    (XNumber, timeBefore, ratioBefore, timeAfter, ratioAfter));
