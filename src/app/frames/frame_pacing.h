#pragma once
// Turns the time of pictures into logic frames, for every match that is watched. One that lags a little runs a little
// fast. One that lags far behind hurries: it runs all frames that wait, in each picture.
#include "core/property.h"

class FramePacing {
  public:
    static constexpr int tooManyFrames = 30;           ///< that wait: from then on the match hurries

    /// For a new match. `longestPicture`: seconds that a picture may last at most, as the match sees it. `mostFrames`:
    /// that run in one, unless it hurries.
    void begin(float longestPicture, int mostFrames);
    float lasted(float picture) const { return std::min(picture, maxDeltaTime); }
    /// Runs what is due after so many seconds. Gives back how many of them the picture goes on.
    float run(int waiting, float deltaTime, const std::function<void()>& runFrame);
    /// How far the picture is on the way from the last logic frame to the next: 0 to 1.
    float lerp() const;
    void end();                                        ///< the match is left: what was measured of its frames goes out

    XProperty<bool> isFastForwarding{false};           ///< it hurries
    float deltaTimeRender = 0;                         ///< seconds since the last logic frame

  private:
    float maxDeltaTime = 0;
    int mostFrames = 0;
};
