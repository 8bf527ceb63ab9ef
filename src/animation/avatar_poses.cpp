// What lies over the pose of an animation: gestures of the upper body, and the poses between frames.
#include "animation/avatar.h"
#include "animation/mirror.h"
#include "football/sync_setting.h"

// ---- the upper body alone ----

void QAVAvatar::PlayBody(int animHash) {
    if (IsPlayingBody()) return;
    bodyState = Controller.GetState(animHash);
    if (!bodyState) return;
    bodyRest = Controller.clips[size_t(bodyState->Node.GetFirstClip())].TotalLen();
    bodyDirty = true;
}

void QAVAvatar::StopBody() {
    bodyState = nullptr;
    bodyCurTime = bodyWeight = 0;
    bodyDirty = false;
}

void QAVAvatar::SetBodyAngle(XNumber value) {
    Parameters[size_t(QAVParameter::BodyAngle)] = value;
    bodyDirty = true;
}

void QAVAvatar::UpdateBody() {
    if (!IsPlayingBody()) return;
    bodyRest -= SyncSetting::interval;
    if (bodyRest <= 0) return StopBody();
    bodyWeight = std::min(bodyWeight + SyncSetting::interval * 6, XNumber::one);
    if (bodyDirty) bodyState->GetBlendWeight(bodyBlend, Parameters);
    bodyDirty = false;

    const std::span entries = bodyBlend.used();
    if (entries.empty()) return;
    const auto clipOf = [&](const QAVBlendWeight::Entry& entry) { return Controller.clips[size_t(entry.clip)]; };
    const XNumber length = clipOf(entries[0]).TotalLen();
    bodyCurTime += SyncSetting::interval;
    if (bodyCurTime > length) bodyCurTime -= length;
    // The first clip says which frame all of them show.
    const XNumber place = (clipOf(entries[0]).FramesLen - 1) * bodyCurTime / length;
    const int frame = int(place);
    const XNumber t = place - frame;

    constexpr size_t first = size_t(QAVBoneType::LeftShoulder), last = size_t(QAVBoneType::RightHandMiddle2);
    for (size_t bone = first; bone <= last; ++bone) LocalRotations[bone] = LocalRotations[bone] * (1 - bodyWeight);
    for (const QAVBlendWeight::Entry& entry : entries) {
        const QAVClip clip = clipOf(entry);
        const auto add = [&](int at, XNumber weight) {
            const QAVClipPose& pose = Controller.poses[size_t(clip.frames[std::min(at, clip.FramesLen - 1)].pose)];
            for (size_t bone = first; bone <= last; ++bone) {
                const XQuaternion turn = bodyState->Mirror ? QAVPose::mirroredUp(pose, int(bone)) : pose[bone];
                LocalRotations[bone] = LocalRotations[bone] + turn * weight;
            }
        };
        const XNumber weight = entry.weight * bodyWeight;
        if (t == 0) {
            add(frame, weight);
        } else {
            add(frame, weight * (1 - t));
            add(frame + 1, weight * t);
        }
    }
}

// ---- poses between frames ----

/// The middle of this frame may lie in the old state, in the bridge to the new one, or in that.
void QAVAvatar::UpdateHFreqTmpData(bool isController, XNumber delayEndTime, XNumber patchTime, XNumber patchTotalTime) {
    if (!hasMiddlePose(isController)) {
        HighFreqValid = false;
        return;
    }
    const XNumber half = SyncSetting::interval / 2;
    if (delayEndTime <= 0 && patchTime > half) {
        const XNumber t = 1 - (patchTime - half) / patchTotalTime;
        const QAVBlendPose& pose = Blend.GetBlendPose(NormalizedTime, CurState->Mirror);
        HFreqHip = XIntMath::Lerp(LastData.HipYInMotion, pose.HipY, t);
        const OfBones<XQuaternion>& last = LastData.LocalRotationsInMotion;
        for (const size_t bone : allBones)
            HFreqRotations[bone] = XQuaternion::Lerp(last[bone], pose.LocalRotations[bone], t);
        return;
    }
    const bool isOld = delayEndTime > half;
    QAVBlendWeight& blend = isOld ? LastBlend : Blend;
    const QAVBlendState& state = isOld ? *LastState : *CurState;
    QAVNormalizedTime time = isOld ? LastNorTime : NormalizedTime;
    const XNumber before = isOld ? 0 : delayEndTime > 0 ? delayEndTime : std::max(patchTime, XNumber::zero);
    time.Numerator += half - before;
    time.stayWithin(state.Loop);
    const QAVBlendPose& pose = blend.GetBlendPose(time, state.Mirror);
    HFreqHip = pose.HipY;
    std::ranges::copy(pose.LocalRotations, HFreqRotations.begin());
}

/// The middle pose is corrected by the mean of what the poses around it are corrected by.
void QAVAvatar::UpdateHFreqData(bool isController) {
    if (!hasMiddlePose(isController)) return;
    HFreqHip += XIntMath::Lerp(ExtraHip, HipY - HipYInMotion, XNumber::half);
    for (const size_t bone : coreBones) {
        const XQuaternion now = LocalRotations[bone] * XQuaternion::Inverse(LocalRotationsInMotion[bone]);
        HFreqRotations[bone] = XQuaternion::Lerp(ExtraRotations[bone], now, XNumber::half) * HFreqRotations[bone];
    }
    HighFreqValid = true;
}
