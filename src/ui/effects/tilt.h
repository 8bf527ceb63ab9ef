#pragma once
// What moves as the player tilts his phone.
#include "engine/node.h"

/// Turns the tilt to the left and right into a value for all `UIGyroRotaterY`. It follows in small steps; once the phone
/// has been still for a second, it glides back to the middle, and what the phone shows then counts as straight.
struct UIGyroManager : engine::Component {
    static engine::Handle<UIGyroManager> GetInstance();
    static float GetTouchX();
    static inline float beginMoveThreshold = 0.05f;    ///< tilt that begins a movement
    float moveMaxDelta = 0.03f;                        ///< in a fixed step
    float value() const { return curX; }
    void fixedStep() override;
    FIELDS(UIGyroManager, moveMaxDelta)

  private:
    enum class EGyroState { eNormal, eMoving, eReach, eBeginWaitForPullBack, eWaitingForPullBack, ePullBackStart,
                            ePullBackMove, ePullBackReach, ePullBackEnteringNormal };
    bool stepTo(float goal);                           ///< whether it has arrived
    EGyroState eState = EGyroState::eNormal;
    float targetX = 0, curX = 0, lastX = 0, lastPullbackX = 0, waitPullTimer = 0, waitPullEnterNormalTimer = 0;
};

/// Swings a node around an upright axis with the phone: the background behind the lobby's footballers.
struct UIGyroRotaterY : engine::Component {
    vec3 centerLocalOffset;                            ///< from the node to the axis
    vec2 centerRotateRange{-15, 15};                   ///< degrees around the axis, from left to right
    vec2 selfRotateRange;                              ///< and around itself
    float targetOffsetZ = 2;                           ///< it stands so far back

    static void SetGyroValue(float x, float /*smoothFactor*/) { magnitude = (x + 1) / 2; }
    void BindTrans(engine::Handle<engine::Node>);      ///< another node than its own, or none
    void Clear();                                      ///< the node stands as before
    void InitByOtherComponent(const UIGyroRotaterY& other);

    void created() override { pureTrans = node; }
    void started() override { begin(); }
    void everyFrame() override;
    void switchedOn() override { ++activeCounter; }
    void switchedOff() override { --activeCounter; }
    static int enabledCount() { return activeCounter; }
    FIELDS(UIGyroRotaterY, centerLocalOffset, centerRotateRange, selfRotateRange, targetOffsetZ)

  private:
    void begin();
    static inline int activeCounter = 0;
    static inline float magnitude = 0;
    bool isBegun = false;
    engine::Handle<engine::Node> pureTrans;
    vec3 worldOffset, rotateCenterPos, pureTransInitPos;
    quat localRotateCenterRot, pureTransInitRot;
};

/// Drifts and leans with gravity. Each range: its ends, and how fast it follows; 0: not at all.
struct UINeedGyro : engine::Component {
    vec3 hPositionRange{-0.5f, 0.5f, 15}, vPositionRange{1.5f, 0.5f, 15};
    vec3 xRotationRange{-2, 2, 15}, yRotationRange, zRotationRange;
    engine::Handle<engine::Node> target;

    void setTarget(engine::Handle<engine::Node>);
    void resetRunningTarget();
    void started() override { setTarget(target); }
    void lateFrame() override;
    void switchedOff() override { resetRunningTarget(); }
    FIELDS(UINeedGyro, hPositionRange, vPositionRange, xRotationRange, yRotationRange, zRotationRange, target)

  private:
    engine::Handle<engine::Node> runningTarget;
    vec3 targetOriginPos, targetOriginEuler;
};
