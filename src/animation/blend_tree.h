#pragma once
// Animation states. Each is a tree: parameters choose one or two children of a node and share its weight out between
// them, down to the clips. A run at 6 m/s is so much of the clip of a run at 5 and so much of that at 7.
#include <optional>
#include <set>
#include <span>

#include "animation/clips.h"
#include "core/ordered_map.h"

struct QAVAnimator;

/// What trees are blended by. Goals and motion states set them by slot.
ENUM(QAVParameter,
    MoveSpeed, direction, dribbleDirection, dribbleSpeed, TurnAmount, freq, upOnDirection, sideMove, switchAngle,
    playerForwardToBallAngle, avoidAngle, xOffset, zOffset, GK_Save_X, GK_Save_Z, GK_Save_Y, tackle_getup_angle,
    throw_in_angle, throw_in_fire_force, GK_Trun_Angle, Dribble_X, Dribble_Y, Angle, yOffset, Acceleration, BodyAngle,
    protectdis, push, RunPose, pushhard, AngleToAttack)
using QAVParameters = std::array<XNumber, 31>;

/// Seconds played and the length of it all. Kept apart, so that the length can change and the share stays.
struct QAVNormalizedTime {
    XNumber Numerator, Denominator;

    bool operator==(const QAVNormalizedTime&) const = default;
    /// The point of `length` that is reached.
    XNumber operator*(XNumber length) const {
        return Denominator == 0 ? 0 : XNumber::create_row(exactProduct(Numerator, length) / Denominator.raw);
    }
    void SetNormalizedTime(XNumber norTime) { *this = {norTime, 1}; }
    bool isOver() const { return Numerator > Denominator; }
    /// Past the end a loop begins again, once, and everything else stands still.
    void stayWithin(bool loops) { if (isOver()) Numerator = loops ? Numerator - Denominator : Denominator; }
    void SetDenominator(XNumber nLen) {
        const int product = Numerator.raw * nLen.raw;
        *this = {Denominator == 0 ? 0 : XNumber::create_row(product / Denominator.raw), nLen};
    }
};

/// What a clip, or a blend of clips, shows at one moment. Places are those of the clip: see MotionFrame.
struct QAVBlendPose {
    XVector2 Position;
    XNumber Yaw, HipY;
    XVector3 Ball;
    std::array<XQuaternion, QAVBoneIndex::RotCount> LocalRotations;    // zeros at first, which are no rotations

    void Mirror();
};

/// The clips that play now, with their weights.
struct QAVBlendWeight {
    static constexpr int capacity = 32;                ///< of a whole body
    static constexpr int bodyCapacity = 2;             ///< of an upper body alone
    struct Entry {
        int clip;                                      ///< index in the clip table
        XNumber weight, scale;
    };

    const QAVAnimator* animator = nullptr;             ///< whose clips they are
    int CurCount = 0;
    std::array<Entry, capacity> entries;
    QAVBlendPose data;                                 ///< the last result of `GetBlendPose`
    struct Moment { QAVNormalizedTime time; bool mirror; bool operator==(const Moment&) const = default; };
    std::optional<Moment> shown;                       ///< what `data` shows, if it is whole and the clips are the same

    void addClip(int clip, XNumber weight, XNumber scale);
    std::span<const Entry> used() const { return std::span(entries).first(size_t(CurCount)); }
    void CopyFrom(const QAVBlendWeight& from);         ///< without `data`
    XNumber GetTotalLen() const;                       ///< seconds
    struct Root { XVector2 pos; XNumber yaw; };
    Root GetBlendPosAndYaw(QAVNormalizedTime norTime, bool mirror) const;
    /// The next call overwrites the result. Who asks only for the core gets the hips' height and `coreBones`.
    const QAVBlendPose& GetBlendPose(QAVNormalizedTime norTime, bool mirror, bool onlyCore = false);
};

/// A clip, or children between which a parameter chooses.
struct QAVBlendNode {
    int ClipIndex = -1;                                ///< -1: it has children
    int ParameterIndex = 0;
    std::vector<QAVBlendNode> Children;
    std::span<const XNumber> Thresholds, TimeScales;   ///< one for each child; equal lists are one list

    /// Adds its clips.
    void GetBlendWeight(QAVBlendWeight& r, const QAVParameters& parameters, XNumber weight, XNumber scale) const;
    int GetFirstClip() const { return ClipIndex >= 0 ? ClipIndex : Children[0].GetFirstClip(); }
};

struct QAVBlendState {
    int NameHash = 0;
    bool Loop = false;
    bool Mirror = false;                               ///< played left for right
    XNumber HipY;                                      ///< at its start: what tells how far it is from another pose
    XVector3 LFoot, RFoot;
    XNumber Speed;
    QAVBlendNode Node;

    void GetBlendWeight(QAVBlendWeight& r, const QAVParameters& parameters) const;
};

/// The motion set: all states, and the clips that they play. One serves everybody.
struct QAVAnimator {
    static constexpr int fps = 30;

    OrderedMap<int, QAVBlendState> NodesMap;           ///< by the hashes of their names
    std::vector<QAVClip> clips;

    /// Null for an unknown one, which is logged.
    const QAVBlendState* GetState(int hash) const;
    static int parse2frame(XNumber time) { return (time * fps).round(); }
    static int parse2frame(std::string_view text) { return parse2frame(XNumber::Parse(text)); }

    // What the clips are made of.
    std::vector<QAVClipFrame> frames;
    std::vector<QAVClipPose> poses;                    ///< what several frames show is kept once
    std::set<std::vector<XNumber>> numberLists;        ///< of the nodes
};
