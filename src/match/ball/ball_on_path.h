#pragma once
// A ball at one moment of its path. The balls of both match modes answer questions with it; times are seconds from then.
#include "football/kicks.h"
#include "match/ball/ball_predictor.h"

struct BallOnPath {
    const BallPredictor& path;
    XNumber elapsed;                                   ///< since the path began; below zero just before it does
    XVector3 position;

    XVector3 GetPredictPos(XNumber time) const { return path.GetPredictPos(elapsed + time); }
    XVector3 GetPredictVelocity(XNumber time) const;
    XVector3 GetBallVelocity(XNumber time) const;      ///< over the frame that begins then
    const PredictEquation* GetPredictEquation(XNumber time) const;
    XNumber restOfPath() const { return path.GetDuration() - elapsed; }

    /// When it will be so far from where it is. 0 for a ball at rest.
    XNumber GetBallRunTimeByDistance(XNumber distance) const;
    /// Where it will have slowed down to a speed over the ground, and when.
    XVector3 GetBallPositionBySpeed(XNumber speed, XNumber& time) const;
    /// Where the `index`th segment from now ends, and when.
    XVector2 GetBouncePointByIndex(int index, XNumber& time_left) const;
    /// Where somebody can meet it who runs with a speed already. `rest`: until it lies still.
    XVector2 GetSpeedPoint(XNumber speed, XVector2 place, XNumber rest) const;
};

/// How a ball turns that has moved in this frame. Kicks with spin turn it by that; any other ball turns as it rolls.
XNumber turnOfBall(const PredictEquation* segment, BallKickType kick, XNumber way, XNumber radius, XNumber deltaTime);

/// Halves a stretch of time until `compare` finds what is wanted (0), which lies earlier (1) or later (-1). `probe` is
/// the last time that was tried, `next` the middle of what is left: the probe itself when it hit.
struct Halved { XNumber probe, next; };
template <class Compare> Halved halve(XNumber end, int probes, Compare compare) {
    XNumber from = 0, middle = (from + end) / 2;
    Halved found{0, middle};
    while (probes-- > 0) {
        found = {middle, middle};
        const int side = compare(middle);
        if (side == 0) break;
        (side > 0 ? end : from) = middle;
        found.next = middle = (from + end) / 2;
    }
    return found;
}
inline int sideOf(XNumber value, XNumber wanted) { return value > wanted ? 1 : value < wanted ? -1 : 0; }
