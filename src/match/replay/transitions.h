#pragma once
// Cuts between two scenes. The picture is covered, the match changes the scene underneath, and the cover goes away.
// These two say when; what covers the picture is up to the audience. They run with the logic frames, also in replays.
#include <functional>

#include "serialization/exact_values.h"

struct MatchAudience;

/// A curtain crosses the picture, and the scene changes while nothing can be seen.
struct MatchTransitionAnim {
    ENUM_INSIDE(State, None, Wait2Play, Wait2Excute)
    using Callback = std::function<void()>;

    explicit MatchTransitionAnim(MatchAudience& audience);

    State mStatus = State::None;
    XNumber restTime;                                  ///< seconds until the next state
    XNumber secondRestTime;                            ///< that the curtain needs to cover the picture
    bool black = false;
    FIELDS(MatchTransitionAnim, mStatus, restTime, secondRestTime, black)

    /// One that still waits starts its delay anew and keeps its curtain. The callback is replaced in any case.
    void open(bool useBlack, XNumber delayTime, Callback callback);
    void onLogicUpdate(XNumber deltaTime);
    void skip();                                       ///< both users want to go on: it ends with the next frame
    void fastSkip();                                   ///< at once
    void stop() { mCallback = nullptr; }               ///< the curtain crosses, but the scene stays
    bool isRunning() const { return mStatus != State::None; }

  private:
    void cover();
    void finish();

    MatchAudience& audience;
    Callback mCallback;
};

/// A photograph of the old scene fades out over the new one.
struct MatchTransitionCrossFade {
    ENUM_INSIDE(State, None, Wait2Play, Wait2Exit)
    using Callback = std::function<void()>;

    explicit MatchTransitionCrossFade(MatchAudience& audience) : audience(audience) {}

    State mStatus = State::None;
    XNumber restTime, fadeTime;                        ///< seconds
    bool photo = false;                                ///< it has been taken
    FIELDS(MatchTransitionCrossFade, mStatus, restTime, fadeTime, photo)

    void open(XNumber delayTime, Callback callback, XNumber fadeTime = 1);
    void onLogicUpdate(XNumber deltaTime);
    void stop() { mCallback = nullptr; }
    bool isRunning() const { return mStatus != State::None; }

  private:
    void takePhoto();

    MatchAudience& audience;
    Callback mCallback;
};
