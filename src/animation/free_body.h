#pragma once
// A body that belongs to no footballer and goes where its animations carry it: for tests, benchmarks, and whoever looks
// at motions.
#include "animation/avatar.h"
#include "football/sync_setting.h"

struct FreeBody {
    XNumber time;
    QAVAvatar avatar;

    explicit FreeBody(const QAVAnimator& controller, int id = 0) : avatar(id, controller, time) {
        avatar.Scale = 1;
        avatar.SetYaw(0);
        avatar.cancelIK();                             // else he rises from the ground in the first frames
    }
    FreeBody(const FreeBody&) = delete;                // his avatar looks at his clock

    /// One logic frame. For `delay` seconds of it the last state goes on; `patch` is how far the new one's first pose has
    /// come, if he is still on his way there.
    void frame(XNumber delay = 0, std::optional<XNumber> patch = {}) {
        time += SyncSetting::interval;
        avatar.UpdateLastData();
        avatar.UpdateBlendWeight();
        avatar.UpdateExtraData();
        avatar.UpdateHFreqTmpData(false, delay, patch ? SyncSetting::interval : 0, 1);
        QAVAvatar::Step old, step;
        if (delay > 0) old = avatar.UpdateDelay(delay);
        if (patch) avatar.UpdatePatchTime(*patch);
        else step = avatar.UpdateMotion(SyncSetting::interval - delay);
        avatar.Position3D += old.dPos.rotate(avatar.Yaw) + step.dPos.rotate(avatar.Yaw + old.dYaw);
        avatar.Position2D = avatar.Position3D.xz();
        avatar.SetYaw(QAVBoneUtils::AddYaw(avatar.Yaw, old.dYaw + step.dYaw));
        avatar.UpdateBoneLimit();
        avatar.UpdateBody();
        avatar.UpdatePosition();
        avatar.UpdateIK(time);
        avatar.UpdateHFreqData(false);
        avatar.RecordBlend();
    }
};

/// Of all that rules and screens see of a pose. Equal ones have equal values on every device.
int32_t checkValue(const QAVRenderData& pose);
/// Of two seconds of each state. `make_motions` keeps it beside the set, and tests compare it with what they compute.
int32_t checkValue(const QAVAnimator& set);
