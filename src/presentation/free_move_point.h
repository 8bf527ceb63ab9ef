#pragma once
// The drill of runs without the ball shows one man on his way to a point, and beside him another point that moves as he
// ideally should: it turns, speeds up and brakes at fixed rates.
#include "core/property.h"
#include "engine/node.h"
#include "football/moves.h"
#include "math/vectors.h"

struct GameMatch;
struct CmdFreeMoveTrainPractice;

/// Metres, seconds and degrees; x and z of the pitch.
struct FreeMovePointMove : engine::Component {
    int frame = 0;                                     ///< pictures since the start
    vec2 v, point_target, point_now;
    float slowDonwRange = 0;                           ///< so near to the target it may brake
    float a1 = 5, a2 = 5;                              ///< how fast it loses what leads past the target, and gains and loses the rest

    void SetValue(XVector2 speed, XNumber angle, XNumber distance, FreeMoveTrainType trainType, XNumber A1, XNumber A2);
    bool CheckArrive() const;
    void SimulateFrame(float seconds);
    void everyFrame() override;
    FIELDS(FreeMovePointMove, frame, v, point_target, point_now, slowDonwRange, a1, a2)
};

/// Sends the man to one point after the other: in all directions, by each kind of run.
struct FreeMoveShow final : FreeMovePointMove {
    GameMatch* match = nullptr;
    void created() override;                           ///< a mark lies on the grass
    void everyFrame() override;
    FIELDS_WITH_BASE(FreeMoveShow, FreeMovePointMove)

  private:
    void begin();
    int run = -1;
    float seconds = 0;                                 // of this run
    std::shared_ptr<CmdFreeMoveTrainPractice> start;   // how he stood at first
};
