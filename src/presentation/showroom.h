#pragma once
// Figures among the windows move, too: they stand about, and show off when somebody taps them. They play movements of
// the match, on a body of their own that goes nowhere.
#include "animation/free_body.h"
#include "football/lobby_looks.h"
#include "presentation/rig.h"

/// Movements in a row, by the names of their animation states.
struct XPlayableState {
    enum XPlayableMode { Single, Loop, EndLoop };      ///< only the first, all of them in turn, or on with the last
    std::string name;
    int mode = Single;
    std::vector<std::string> clipNames;
    FIELDS(XPlayableState, name, mode, clipNames)
};
/// The file "xplayable/config.json".
struct XPlayableStateMachine {
    std::vector<XPlayableState> states;
    FIELDS(XPlayableStateMachine, states)
    static const XPlayableStateMachine& usual();
};

/// Plays such states on a figure, which stays where it stands. The movements of matches must have been read.
class XPlayableGraphic {
  public:
    XPlayableGraphic(engine::Handle<engine::Node> figure, const XPlayableStateMachine& machine,
                     const std::string& defaultState);

    /// An unknown state or movement changes nothing. One that is playing already goes on as it is.
    void play(const std::string& stateName, float normalizedTime) { play(stateName, 0, normalizedTime); }
    void play(const std::string& stateName, int childIdx, float normalizedTime);
    void update();                                     ///< by the time that has passed since the last call

    const std::string& GetCurAnimationName() const { return curState->name; }
    const std::string& GetCurAnimationClipName() const { return clip; }
    float GetCurAnimationTime() const { return normalizeTime; }
    int GetCurChildIndex() const { return curChildIdx; }
    bool IsPlayingState(const std::string& stateName) const { return curState->name == stateName; }
    bool IsPlaying(const std::string& clipName) const { return clip == clipName; }
    float length() const { return std::max(float(body.avatar.CurLength()), 0.05f); }       ///< seconds, of the movement

  private:
    bool loops() const;
    void advance(float seconds);

    const XPlayableStateMachine& machine;
    const XPlayableState* curState;                    // never null
    std::string clip;
    int curChildIdx = 0;
    float normalizeTime = 0;
    double lastTime;
    float sinceFrame = 0;                              // seconds since the body's last frame
    FreeBody body;
    FootballerRig rig;
};

/// What the figure does next is drawn from rows of the script "GamePlayerService", by their weights.
struct HighModelAnimatorController : engine::Component {
    bool switchAnim = false;                           ///< it shall do something else
    /// The figure's own; it gets one if it has none. Null, with a line in the log, without a figure.
    static engine::Handle<HighModelAnimatorController> GetOrAdd(engine::Handle<engine::Node> model);

    bool isMirror() const { return mirrored; }
    void setMirror(bool yes) { mirrored = yes, nextRandomTime = 0; }
    bool canDragModel() const { return part == Part::main || !playingConfig || !playingConfig->limitDrag; }
    void SetNoOnlyHallAnim(bool yes);                  ///< all that it can do, in place of what it does in the lobby
    void PlayAnimation(const std::string& animationName) { Play(animationName, 0); }
    void Play(const std::string& stateName, float normalizedTime) { Play(stateName, 0, normalizedTime); }
    void Play(const std::string& stateName, int childIdx, float normalizedTime);
    const XPlayableGraphic* playing() const { return playable.get(); } ///< null until the movements have been read
    void created() override { step(); }                ///< nobody sees him before his first pose
    void everyFrame() override { step(); }
    FIELDS(HighModelAnimatorController, switchAnim)

    /// One of those that may follow on what it does now, by a number from 0 to the sum of their weights; null for none.
    using Rows = std::vector<PlayerUIAnimationConfigData>;
    static const PlayerUIAnimationConfigData* choose(const Rows& rows, const std::string& current, bool mirror,
                                                     bool onlyInHall, const std::function<int(int sum)>& draw);

  private:
    enum class Part { before, main, after };
    void step();
    const PlayerUIAnimationConfigData* getRandomActionData() const;
    std::unique_ptr<XPlayableGraphic> playable;
    const PlayerUIAnimationConfigData* playingConfig = nullptr;
    Part part = Part::main;
    double nextRandomTime = 0;                         // nothing changes before
    bool noOnlyHallAnim = false, mirrored = false;
};
