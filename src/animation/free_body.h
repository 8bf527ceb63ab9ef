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

    struct Wish {
        XNumber delay;                                 ///< seconds for which the last state goes on
        std::optional<XNumber> patch;                  ///< he is on his way to the new one's first pose: so far, 0 to 1
        int touchFoot = 0;                             ///< see `SetIkTouchFoot`
        XVector3 touchOffset;
    };
    /// One logic frame.
    void frame() { frame(Wish()); }
    void frame(const Wish& wish) {
        const auto& [delay, patch, touchFoot, touchOffset] = wish;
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
        avatar.SetIkTouchFoot(touchFoot, touchOffset);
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
