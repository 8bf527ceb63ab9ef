#pragma once
// The body of somebody on the pitch: plays animation states, says how far they carry him, and knows where his bones
// are. Rules read his feet, hips and hands, so it is exact, and runs where nothing is drawn.
//
// Once a logic frame its owner calls, in this order:
//
//     UpdateLastData, UpdateBlendWeight, UpdateExtraData, UpdateHFreqTmpData
//     UpdateDelay and UpdateMotion, or UpdatePatchTime       // time goes on; the owner moves and turns the body
//     UpdateBoneLimit, UpdateBody, SetIkTouchFoot, UpdatePosition
//     EnableTarselIk, UpdateIK, UpdateHFreqData, RecordBlend
//
// Between the first call and `UpdatePosition` the bones' places are stale. Goals run before all this: they see the pose
// of the last frame.
#include "animation/blend_tree.h"
#include "football/moves.h"

struct IKDataConfig;
struct InterruptData;

/// A pose with its place on the pitch. Screens read it, too.
struct QAVRenderData {
    XVector3 Position3D;
    XNumber Yaw;                                       ///< degrees, clockwise from +z
    XQuaternion Rotation = XQuaternion::identity;      ///< the same as a rotation
    XNumber HipYInMotion;                              ///< as the animation has it, before corrections
    OfBones<XQuaternion> LocalRotationsInMotion = OfBones<XQuaternion>(QAVBoneIndex::RotCount);
    // The corrected pose: bones against their parents, and in the world.
    OfBones<XQuaternion> LocalRotations = OfBones<XQuaternion>(QAVBoneIndex::RotCount, XQuaternion::identity),
                         Rotations = LocalRotations;
    /// The chest hangs on a joint of its own beside `Spine1`, which turns less hastily.
    XQuaternion LocalRotation_UpSpine1 = XQuaternion::identity, Rotation_UpSpine1 = XQuaternion::identity;
    XVector3 TarselSpeed;                              ///< degrees a second of that joint
    OfBones<XVector3> Positions = OfBones<XVector3>(QAVBoneIndex::AllCount);
    XNumber HipY;
};

struct QAVAvatar : QAVRenderData {
    /// `matchTime` is the clock by which hands rise and sink. Both must outlive the avatar.
    QAVAvatar(int id, const QAVAnimator& controller, const XNumber& matchTime);

    const int id;
    QAVRenderData LastData;                            ///< the last frame's
    XVector2 Position2D;                               ///< where the bones hang; his owner writes it with `Position3D`
    XVector3 Forward3D, Right3D;
    XVector2 Forward2D;
    XVector3 BallLast, Ball;                           ///< as the animation carries it: right, up, ahead of him
    XNumber Scale;                                     ///< of his steps. Nobody moves before it is set

    // ---- what he plays ----

    const QAVBlendState* CurState;                     ///< never null: a state without clips at first
    /// An unknown state is logged, and changes nothing.
    void Play(int stateHash, XNumber normalizedTime);
    void SetParam(int paramIdx, XNumber value);        ///< by QAVParameter
    void SetParams(const QAVParameters& values);
    XNumber GetParam(int paramIdx) const { return Parameters[size_t(paramIdx)]; }
    void UpdateBlendWeight();                          ///< parameters take effect
    XNumber CurTime() const { return NormalizedTime.Numerator; }
    XNumber CurLength() const { return NormalizedTime.Denominator; }
    XNumber CurNormalizedTime() const { return CurTime() / CurLength(); }
    XNumber RestLen() const { return CurLength() - CurTime(); }
    bool IsInEndTime() const;                          ///< it ends within this frame
    int pCurAnimationHash() const { return CurState->NameHash; }
    bool pCurStateLoop() const { return CurState->Loop; }

    // ---- a frame ----

    /// How far an animation carries him, seen from where he faced before, and by how much it turns him.
    struct Step { XVector3 dPos; XNumber dYaw; };
    void UpdateLastData();
    void UpdateExtraData();
    Step UpdateMotion(XNumber motionTime);
    Step UpdateDelay(XNumber motionTime);              ///< the state before goes on; in the clip's directions, unscaled
    void UpdatePatchTime(XNumber lerp);                ///< stands still at the new state's start; 0 is the old pose
    void UpdateBoneLimit();
    void UpdateBody();
    void UpdatePosition();
    void RecordBlend();
    void SetYaw(XNumber value);
    void SetForward(XVector3 value);

    // ---- where the animation will carry him ----

    // Those that may apply new parameters first are not const.
    XVector3 GetVelocityCurTime();                     ///< metres a second, in the clip's directions
    XVector3 GetVelocityEndTime();
    XVector3 GetDeltaPosAtTime(XNumber motionTime);    ///< from the clip's start, in its directions
    Step GetMotionEndPosAndYaw();                      ///< until the last whole frame,
    Step GetMotionEndPosAndYaw_Continuous();           ///< until the very end
    Step GetMotionDelayPosAndYaw(XNumber delay);
    Step GetMotionNextPosAndYaw();                     ///< in the next frame, in the clip's directions
    const QAVBlendPose& GetBlendPose(XNumber time);

    // ---- his bones ----

    XVector3 getNodeWorldPos(QAVBoneType type) const { return Positions[type]; }
    XVector3 getNodeWorldPosLast(QAVBoneType type) const { return LastData.Positions[type]; }
    /// To the right, up, ahead of him.
    XVector3 getNodeRelativePos(QAVBoneType type) const { return relative(*this, type); }
    XVector3 getNodeRelativePosLast(QAVBoneType type) const { return relative(LastData, type); }
    XVector3 GetBallWorldPos() const { return Position3D + Ball.rotate(Yaw); }

    /// Who may break off what he plays, and on which foot he stands then; null where no table says so.
    const InterruptData* pInterruptData = nullptr;
    /// `planCount`: steps of a plan that are left, by which feet alternate; below 0 without a plan.
    void updateInterruptType(FeetStatus usedFoot, int planCount);
    FeetStatus getFeetStaus(XNumber distanceThreshold) const;          ///< which feet are down
    FeetStatus getShotFoot() const;                    ///< the one that swings forward less

    // ---- the upper body alone: whistles, waves, shoves ----

    void PlayBody(int animHash);                       ///< once; ignored while another one plays
    void StopBody();
    bool IsPlayingBody() const { return bodyState; }
    void SetBodyAngle(XNumber value);

    // ---- corrections ----

    void UpdateIK(XNumber playedTime);
    void EnableTarselIk(bool enable) { enableTarselIk = enable; }
    void cancelTarselIk() {}
    void cancelLockFootIk() {}
    void CancelLookAtIk();
    void CancelIKHand() { leftHand = rightHand = {}; }
    void cancelIK();                                   ///< none in this frame
    void cancelIkAndBlend() { cancelIK(); }
    void LookAtTarget(XVector3 tarPos);
    void StopLookAt() { needLookAt = false; }
    /// Leads a hand to a place seen from the chest: x to the right, y up, z ahead. Metres.
    void UpLeftHand(XNumber x, XNumber y, XNumber z) { raise(leftHand, {x, y, z}); }
    void UpRightHand(XNumber x, XNumber y, XNumber z) { raise(rightHand, {x, y, z}); }
    void DownLeftHand() { leftHand = {}; }
    void DownRightHand() { rightHand = {}; }
    bool IsIkHanding() const { return leftHand.offset != XVector3::zero || rightHand.offset != XVector3::zero; }
    /// The foot that touches the ball goes there by this way: 1 left, 2 right, else none.
    void SetIkTouchFoot(int touchFoot, XVector3 offset);

    // ---- poses between frames, for screens ----

    /// 0: none. 1: for the user's man. 2: for everybody. The user's setting; avatars take it over when they are made.
    static inline int HFreqFrame = 0;
    bool HighFreqValid = false;
    XNumber HFreqHip;
    OfBones<XQuaternion> HFreqRotations;
    void UpdateHFreqTmpData(bool isController, XNumber delayEndTime, XNumber patchTime, XNumber patchTotalTime);
    void UpdateHFreqData(bool isController);

  private:
    static XVector3 relative(const QAVRenderData& pose, QAVBoneType type) {
        return (pose.Positions[type] - pose.Position3D).rotate(-pose.Yaw);
    }

    /// A way from one moment of a state to another, as the clips have it.
    struct Way {
        QAVBlendWeight::Root from, to;
        /// In the directions of the clip, or as seen by him who faces the way he did at its start.
        XVector3 straight() const { return (to.pos - from.pos).x0z(); }
        XVector3 turned() const { return (to.pos - from.pos).rotate(-from.yaw).x0z(); }
        XNumber dYaw() const { return to.yaw - from.yaw; }
    };
    QAVBlendWeight::Root rootAt(XNumber time) const {
        return Blend.GetBlendPosAndYaw({time, NormalizedTime.Denominator}, CurState->Mirror);
    }
    static QAVBlendWeight::Root advance(const QAVBlendWeight& blend, const QAVBlendState& state,
                                        QAVNormalizedTime& time, XNumber motionTime);
    Way wayBetween(XNumber start, XNumber end) const { return {rootAt(start), rootAt(end)}; }

    const QAVAnimator& Controller;
    const XNumber& matchTime;
    QAVParameters Parameters;
    QAVBlendWeight Blend, LastBlend;                   ///< what plays, and what played at the end of the last frame
    const QAVBlendState* LastState;
    QAVNormalizedTime NormalizedTime, LastNorTime;
    bool dirty = false;                                ///< `Blend` is to be worked out anew

    /// What the last frame's pose had over its animation: a part of it lives on.
    XNumber ExtraHip;
    OfBones<XQuaternion> ExtraRotations = OfBones<XQuaternion>(QAVBoneIndex::RotCount);
    bool cancelIk = false, ikFootNeedPatchTimeFlow = false;

    const QAVBlendState* bodyState = nullptr;          ///< what the upper body plays by itself
    XNumber bodyWeight, bodyCurTime, bodyRest;         ///< seconds played, and until its end
    bool bodyDirty = false;
    QAVBlendWeight bodyBlend;

    bool enableTarselIk = true;
    XVector3 lookAtPos;
    bool needLookAt = false;
    bool lookAtFirst = false;                          ///< he begins to look: from where his head is
    XNumber curHorAngle, curVerAngle;                  ///< of his look, against his facing and the ground
    struct Hand {
        XVector3 offset;                               ///< zero: it is down
        XNumber since;                                 ///< match time at which it rose
    };
    Hand leftHand, rightHand;
    void raise(Hand& hand, XVector3 offset);
    int ikTouchFoot = 0;
    XVector3 ikTouchFootOffset;

    void UpdateTarselIK();
    void UpdateLookAtIk();
    void applyLookAt(XNumber horAngle, XNumber verAngle);
    void UpdateIKHand();
    void UpdateLockFootIk();
    void SetIKFoot(int footId, QAVBoneType foot);
    void reach(QAVBoneType first, XVector3 target, XNumber longest);
    bool hasMiddlePose(bool isController) const {
        return !HFreqRotations.empty() && HFreqFrame >= (isController ? 1 : 2);
    }
};
