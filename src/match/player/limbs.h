#pragma once
// Limbs, against which the ball and other bodies are tested: rows of match/BodyCapsule.
#include "animation/avatar.h"
#include "config/tables/contact.h"
#include "match/player/player.h"
#include "math/capsule.h"

/// A limb now and a frame ago.
struct Limb {
    /// `margin`: metres by which it is thicker than the table says.
    Limb(const Player& player, const BodyCapsuleConfigItem& row, XNumber margin = 0) {
        const QAVAvatar& body = *player.rootAniCtrl;
        const auto first = QAVBoneType(row.node01), second = QAVBoneType(row.node02);
        const XNumber radius = row.radius * player.scale() + margin;
        now = {body.getNodeWorldPos(first), body.getNodeWorldPos(second), radius};
        last = {body.getNodeWorldPosLast(first), body.getNodeWorldPosLast(second), radius};
    }
    XCapsule3D now, last;

    /// Both tests go through a frame in steps of 10 ms.
    static int parts() { return (SyncSetting::interval / 0.01_x).round(); }
    static XVector3 middle(const XCapsule3D& limb) { return (limb.Point01 + limb.Point02) / 2; }
    XVector3 velocity() const { return (middle(now) - middle(last)) * SyncSetting::logic_fps; }
    XCapsule3D at(XNumber share) const { return XCapsule3D::lerp(last, now, share); }
};
