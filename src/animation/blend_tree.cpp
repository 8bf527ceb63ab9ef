#include "animation/blend_tree.h"

#include "animation/mirror.h"
#include "core/log.h"

namespace {

/// A moment between two frames of a clip: `t` of the way from one to the next.
struct ClipMoment {
    const QAVClipFrame *a, *b;
    const QAVClipPose *turnsA, *turnsB;
    int rawT;                                          // no XNumber, or room for 32 of these would be filled with zeros
    XNumber t() const { return XNumber::create_row(rawT); }
};
ClipMoment momentOf(const QAVAnimator& set, const QAVBlendWeight::Entry& entry, QAVNormalizedTime norTime) {
    const QAVClip& clip = set.clips[size_t(entry.clip)];
    const int last = clip.FramesLen - 1;
    const XNumber place = XIntMath::Clamp(norTime * XNumber(last), 0, last);
    const int frame = int(place);
    const QAVClipFrame &a = clip.frames[frame], &b = clip.frames[std::min(frame + 1, last)];
    return {&a, &b, &set.poses[size_t(a.pose)], &set.poses[size_t(b.pose)], (place - frame).raw};
}

/// Has a pose brought from memory while something else is worked out: there are many megabytes of them.
void sendFor(const QAVClipPose& pose) {
    constexpr size_t line = 64;                        // bytes that come together
    for (size_t at = 0; at < sizeof pose; at += line) __builtin_prefetch(reinterpret_cast<const char*>(&pose) + at);
}

// Loops over all bones, which compilers turn into instructions that serve eight at once: so all parts have 16 bits.
// They do exactly what XNumber and XQuaternion do, for weights from 0 to 1.
constexpr size_t lanes = QAVClipPose::lanes, coreLanes = QAVClipPose::coreLanes;

/// To the nearest step, halves up. Clips keep parts below 2, so that both factors have three bits to spare: then the
/// upper half of their product is the result, and the first bit of the lower half rounds it.
int16_t product(int16_t part, int16_t weight) {
    const auto a = int16_t(part * 8), b = int16_t(weight * 8);
    return int16_t(int16_t(a * b >> 16) + (uint16_t(a * b) >> 15));
}
int16_t negatedIf(int16_t mask, int16_t part) { return int16_t((part ^ mask) - mask); }      // by a mask of ones
/// Ones where the two lie in different hemispheres.
int16_t opposite(int dot) { return int16_t(dot >> 31); }

/// XQuaternion::Lerp, from a lane on.
template <size_t begin> QAVClipPose lerp(const QAVClipPose& a, const QAVClipPose& b, int16_t t) {
    QAVClipPose turns;
    for (size_t i = begin; i < lanes; ++i) {
        const auto dot = int16_t(product(a.x[i], b.x[i]) + product(a.y[i], b.y[i]) + product(a.z[i], b.z[i]) +
                                 product(a.w[i], b.w[i]));
        const auto mask = int16_t(dot >> 15);
        const auto part = [&](int16_t from, int16_t to) {
            return int16_t(from + product(int16_t(negatedIf(mask, to) - from), t));
        };
        turns.x[i] = part(a.x[i], b.x[i]);
        turns.y[i] = part(a.y[i], b.y[i]);
        turns.z[i] = part(a.z[i], b.z[i]);
        turns.w[i] = part(a.w[i], b.w[i]);
    }
    return turns;
}

/// a * wa + b * wb
QAVClipPose weighted(const QAVClipPose& a, int16_t wa, const QAVClipPose& b, int16_t wb) {
    QAVClipPose turns;
    for (size_t i = 0; i < coreLanes; ++i) {
        const int16_t ax = product(a.x[i], wa), ay = product(a.y[i], wa);
        const int16_t az = product(a.z[i], wa), aw = product(a.w[i], wa);
        const int16_t bx = product(b.x[i], wb), by = product(b.y[i], wb);
        const int16_t bz = product(b.z[i], wb), bw = product(b.w[i], wb);
        const int16_t mask = opposite(ax * bx + ay * by + az * bz + aw * bw);
        turns.x[i] = int16_t(ax + negatedIf(mask, bx));
        turns.y[i] = int16_t(ay + negatedIf(mask, by));
        turns.z[i] = int16_t(az + negatedIf(mask, bz));
        turns.w[i] = int16_t(aw + negatedIf(mask, bw));
    }
    return turns;
}
void add(QAVClipPose& sum, const QAVClipPose& more) {
    for (size_t i = 0; i < coreLanes; ++i) {
        const int16_t mask = opposite(sum.x[i] * more.x[i] + sum.y[i] * more.y[i] + sum.z[i] * more.z[i] +
                                      sum.w[i] * more.w[i]);
        sum.x[i] = int16_t(sum.x[i] + negatedIf(mask, more.x[i]));
        sum.y[i] = int16_t(sum.y[i] + negatedIf(mask, more.y[i]));
        sum.z[i] = int16_t(sum.z[i] + negatedIf(mask, more.z[i]));
        sum.w[i] = int16_t(sum.w[i] + negatedIf(mask, more.w[i]));
    }
}

}  // namespace

void QAVBlendPose::Mirror() {
    Position.x = -Position.x;
    Yaw = -Yaw;
    Ball.x = -Ball.x;
    QAVPose::MirrorRotations(LocalRotations);
}

// ---- which clips, and how much of each ----

void QAVBlendNode::GetBlendWeight(QAVBlendWeight& r, const QAVParameters& parameters, XNumber weight,
                                  XNumber scale) const {
    if (weight == 0) return;
    if (ClipIndex >= 0) return r.addClip(ClipIndex, weight, scale);
    if (Children.empty()) return;
    const auto give = [&](size_t child, XNumber share) {
        Children[child].GetBlendWeight(r, parameters, share, TimeScales[child]);
    };
    const XNumber p = parameters[size_t(ParameterIndex)];
    const size_t last = Children.size() - 1;
    size_t i = 0;
    while (i < last && p > Thresholds[i]) ++i;
    if (p >= Thresholds[i] || i == 0) return give(i, weight);

    const XNumber low = Thresholds[i - 1], high = Thresholds[i];
    const XNumber above = (p - low) / (high - low) * weight, below = weight - above;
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
    r.CurCount = 0;
    r.shown.reset();
    Node.GetBlendWeight(r, parameters, 1, 1);
}

void QAVBlendWeight::addClip(int clip, XNumber weight, XNumber scale) {
    for (Entry& entry : std::span(entries).first(size_t(CurCount)))
        if (entry.clip == clip && entry.scale == scale) {
            entry.weight += weight;
            return;
        }
    entries[size_t(CurCount++)] = {clip, weight, scale};
}

void QAVBlendWeight::CopyFrom(const QAVBlendWeight& from) {
    CurCount = from.CurCount;
    shown.reset();
    std::copy_n(from.entries.begin(), from.CurCount, entries.begin());
}

// ---- what they show ----

XNumber QAVBlendWeight::GetTotalLen() const {
    XNumber frames;
    for (const Entry& entry : used())
        frames += (animator->clips[size_t(entry.clip)].FramesLen - 1) * entry.weight / entry.scale;
    return frames / XNumber(QAVAnimator::fps);
}

QAVBlendWeight::Root QAVBlendWeight::GetBlendPosAndYaw(QAVNormalizedTime norTime, bool mirror) const {
    Root sum;
    for (const Entry& entry : used()) {
        const ClipMoment now = momentOf(*animator, entry, norTime);
        const XVector2 pos = XVector2::LerpNoClamp(now.a->position, now.b->position, now.t());
        const XNumber yaw = XIntMath::LerpNoClamp(now.a->yaw, now.b->yaw, now.t());
        sum = CurCount == 1 ? Root{pos, yaw} : Root{sum.pos + pos * entry.weight, sum.yaw + yaw * entry.weight};
    }
    return mirror ? Root{{-sum.pos.x, sum.pos.y}, -sum.yaw} : sum;
}

const QAVBlendPose& QAVBlendWeight::GetBlendPose(QAVNormalizedTime norTime, bool mirror, bool onlyCore) {
    const Moment wanted{norTime, mirror};
    if (shown == wanted) return data;                  // a frame begins with the pose in which the last one has ended
    shown = onlyCore ? std::nullopt : std::optional(wanted);
    const auto show = [this](const QAVClipPose& turns, auto&& bones) {
        for (const size_t bone : bones) data.LocalRotations[bone] = turns[bone];
    };
    std::array<ClipMoment, capacity> moments;
    for (int i = 0; i < CurCount; ++i) {
        moments[size_t(i)] = momentOf(*animator, entries[size_t(i)], norTime);
        sendFor(*moments[size_t(i)].turnsA);
        sendFor(*moments[size_t(i)].turnsB);
    }
    const ClipMoment& first = moments[0];
    if (CurCount == 1) {
        const XNumber t = first.t();
        data.Position = XVector2::Lerp(first.a->position, first.b->position, t);
        data.Yaw = XIntMath::Lerp(first.a->yaw, first.b->yaw, t);
        data.HipY = XIntMath::Lerp(first.a->hip, first.b->hip, t);
        data.Ball = XVector3::Lerp(first.a->ball, first.b->ball, t);
        show(lerp<0>(*first.turnsA, *first.turnsB, int16_t(first.rawT)), allBones);
    } else {
        data.Position = {};
        data.Yaw = data.HipY = 0;
        data.Ball = {};
        QAVClipPose sum{};
        for (int i = 0; i < CurCount; ++i) {
            const ClipMoment& now = moments[size_t(i)];
            const XNumber weight = entries[size_t(i)].weight, wb = weight * now.t(), wa = weight - wb;
            data.HipY += XNumber(now.a->hip) * wa + XNumber(now.b->hip) * wb;
            if (!onlyCore) {
                data.Position += XVector2(now.a->position) * wa + XVector2(now.b->position) * wb;
                data.Yaw += now.a->yaw * wa + now.b->yaw * wb;
                data.Ball += XVector3(now.a->ball) * wa + XVector3(now.b->ball) * wb;
            }
            const QAVClipPose turns = weighted(*now.turnsA, int16_t(wa.raw), *now.turnsB, int16_t(wb.raw));
            if (i == 0) sum = turns;
            else add(sum, turns);
        }
        show(sum, coreBones);                          // fingers and toes are those of the first clip
        if (!onlyCore) {
            if (CurCount > 0) sum = lerp<QAVClipPose::firstDetailLane>(*first.turnsA, *first.turnsB, int16_t(first.rawT));
            show(sum, detailBones);
        }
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
