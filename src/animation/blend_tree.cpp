#include "animation/blend_tree.h"

#include "animation/mirror.h"
#include "core/log.h"

namespace {

/// A moment between two frames: `t` of the way from one to the next.
struct Between {
    int frame;
    XNumber t;
};
Between between(const QAVClip& clip, QAVNormalizedTime norTime) {
    const int last = clip.FramesLen - 1;
    const XNumber place = XIntMath::Clamp(norTime * XNumber(last), 0, last);
    const int frame = int(place);
    return {frame, place - frame};
}

XQuaternion turnOf(const QAVAnimator& set, const QAVClipFrame& frame, int bone) {
    return bone < QAVBoneIndex::UpCount ? set.posesUp[size_t(frame.up)].bones[size_t(bone)]
                                        : set.posesDown[size_t(frame.down)].bones[size_t(bone - QAVBoneIndex::UpCount)];
}

/// One clip alone.
void show(QAVBlendPose& data, const QAVAnimator& set, const QAVClip& clip, QAVNormalizedTime norTime, bool callAll) {
    const auto [frame, t] = between(clip, norTime);
    const QAVClipFrame &a = clip.frames[frame], &b = t == 0 ? a : clip.frames[frame + 1];
    data.Position = XVector2::Lerp(a.position, b.position, t);
    data.Yaw = XIntMath::Lerp(a.yaw, b.yaw, t);
    data.HipY = XIntMath::Lerp(a.hip, b.hip, t);
    data.Ball = XVector3::Lerp(a.ball, b.ball, t);
    const auto turn = [&](int bone) {
        data.LocalRotations[size_t(bone)] = XQuaternion::Lerp(turnOf(set, a, bone), turnOf(set, b, bone), t);
    };
    for (const int bone : coreBones) turn(bone);
    if (callAll) for (const int bone : detailBones) turn(bone);
}

/// One of several, by its weight.
void add(QAVBlendPose& data, const QAVAnimator& set, const QAVClip& clip, QAVNormalizedTime norTime, XNumber weight,
         bool calAll) {
    const auto [frame, t] = between(clip, norTime);
    const QAVClipFrame& a = clip.frames[frame];
    if (t == 0) {
        data.Position += XVector2(a.position) * weight;
        data.Yaw += a.yaw * weight;
        data.HipY += XNumber(a.hip) * weight;
        data.Ball += XVector3(a.ball) * weight;
        for (const int bone : coreBones) {
            XQuaternion& turn = data.LocalRotations[size_t(bone)];
            turn = turn + turnOf(set, a, bone) * weight;
        }
    } else {
        const QAVClipFrame& b = clip.frames[frame + 1];
        const XNumber wb = weight * t, wa = weight - wb;
        data.Position += XVector2(a.position) * wa + XVector2(b.position) * wb;
        data.Yaw += a.yaw * wa + b.yaw * wb;
        data.HipY += XNumber(a.hip) * wa + XNumber(b.hip) * wb;
        data.Ball += XVector3(a.ball) * wa + XVector3(b.ball) * wb;
        for (const int bone : coreBones) {
            XQuaternion& turn = data.LocalRotations[size_t(bone)];
            turn = turn + (turnOf(set, a, bone) * wa + turnOf(set, b, bone) * wb);
        }
    }
    if (!calAll) return;                               // nor for the others: they show what the first clip has
    const QAVClipFrame& b = t == 0 ? a : clip.frames[frame + 1];
    for (const int bone : detailBones)
        data.LocalRotations[size_t(bone)] = XQuaternion::Lerp(turnOf(set, a, bone), turnOf(set, b, bone), t);
}

}  // namespace

void QAVBlendPose::Mirror() {
    Position.x = -Position.x;
    Yaw = -Yaw;
    Ball.x = -Ball.x;
    QAVPose::MirrorRotations(LocalRotations);
}

// ---- which clips, and how much of each ----

void QAVBlendNode::GetBlendWeight(QAVBlendWeight& r, const QAVParameters& parameters, XNumber weight, XNumber scale) const {
    if (weight == 0) return;
    if (ClipIndex >= 0) return r.add(ClipIndex, weight, scale);
    if (Children.empty()) return;
    const auto give = [&](size_t child, XNumber share) {
        Children[child].GetBlendWeight(r, parameters, share, TimeScales[child]);
    };
    const XNumber p = parameters[size_t(ParameterIndex)];
    const size_t last = Children.size() - 1;
    size_t i = 0;
    while (i < last && p > Thresholds[i]) ++i;
    if (p >= Thresholds[i] || i == 0) return give(i, weight);

    const XNumber above = (p - Thresholds[i - 1]) / (Thresholds[i] - Thresholds[i - 1]) * weight, below = weight - above;
    // What counts for hardly anything is left out.
    const auto counts = [](XNumber share) { return share.raw >= 24 && share.raw <= 1000; };
    if (counts(above) && counts(below)) {
        give(i - 1, below);
        give(i, above);
    } else {
        give(below > above ? i - 1 : i, weight);
    }
}

void QAVBlendState::GetBlendWeight(QAVBlendWeight& r, const QAVParameters& parameters) const {
    r.Clear();
    Node.GetBlendWeight(r, parameters, 1, 1);
}

void QAVBlendWeight::Clear() {
    CurCount = 0;
    CurWeight = 0;
    data.Clear();
}

void QAVBlendWeight::add(int clip, XNumber weight, XNumber scale) {
    CurWeight += weight;
    for (Entry& entry : std::span(entries.data(), size_t(CurCount)))
        if (entry.clip == clip && entry.scale == scale) {
            entry.weight += weight;
            return;
        }
    entries[size_t(CurCount++)] = {clip, weight, scale};
}

void QAVBlendWeight::CopyFrom(const QAVBlendWeight& from) {
    CurCount = from.CurCount;
    CurWeight = from.CurWeight;
    std::copy_n(from.entries.begin(), from.CurCount, entries.begin());
}

// ---- what they show ----

XNumber QAVBlendWeight::GetTotalLen() const {
    XNumber frames;
    for (int i = 0; i < CurCount; ++i) {
        const Entry& entry = entries[size_t(i)];
        frames += (animator->clips[size_t(entry.clip)].FramesLen - 1) * entry.weight / entry.scale;
    }
    return frames / XNumber(QAVAnimator::fps);
}

QAVBlendWeight::Root QAVBlendWeight::GetBlendPosAndYaw(QAVNormalizedTime norTime, bool mirror) const {
    Root sum;
    for (int i = 0; i < CurCount; ++i) {
        const QAVClip& clip = animator->clips[size_t(entries[size_t(i)].clip)];
        const auto [frame, t] = between(clip, norTime);
        const QAVClipFrame &a = clip.frames[frame], &b = t == 0 ? a : clip.frames[frame + 1];
        const XVector2 pos = XVector2::LerpNoClamp(a.position, b.position, t);
        const XNumber yaw = XIntMath::LerpNoClamp(a.yaw, b.yaw, t), weight = entries[size_t(i)].weight;
        if (CurCount == 1) sum = {pos, yaw};
        else sum = {sum.pos + pos * weight, sum.yaw + yaw * weight};
    }
    return mirror ? Root{{-sum.pos.x, sum.pos.y}, -sum.yaw} : sum;
}

const QAVBlendPose& QAVBlendWeight::GetBlendPose(QAVNormalizedTime norTime, bool mirror, bool calAll) {
    const auto clipOf = [&](int i) -> const QAVClip& { return animator->clips[size_t(entries[size_t(i)].clip)]; };
    if (CurCount == 1) {
        show(data, *animator, clipOf(0), norTime, calAll);
    } else {
        data.Clear();
        for (int i = 0; i < CurCount; ++i)
            ::add(data, *animator, clipOf(i), norTime, entries[size_t(i)].weight, calAll && i == 0);
    }
    if (mirror) data.Mirror();
    return data;
}

// ---- the set ----

const QAVBlendState* QAVAnimator::GetState(int hash) const {
    const QAVBlendState* const state = NodesMap.find(hash);
    if (!state) XLogger::LogErrorFormat("找不到动作：{0}", hash);
    return state;
}
