#pragma once
// Where a man can be, and when.
#include "football/sync_setting.h"
#include "match/player/player.h"

/// For a moment he runs on as he does, then his legs give up that way for the new one by and by: at any time the places that he can reach
/// fill a circle, round where his old run would have carried him.
struct Reach {
    XVector2 centre, old;
    XNumber radius, reacts, fastest = 7, time, speed;  ///< metres, seconds, m/s
    static Reach of(const Player& man, XNumber radius, XNumber reacts = 0.15_x) {
        return {man.position2D(), man.motionEntity.recordVelocity, radius, reacts};
    }

    bool has(XVector2 place) const { return XVector2::Distance(centre, place) <= radius; }
    void goOn() {
        const XNumber grip = 3.3_x * SyncSetting::interval;        // the share of his speed that he changes in a frame
        centre += old * SyncSetting::interval;
        time += SyncSetting::interval;
        if (time <= reacts) return;
        old -= old * grip;
        speed += (fastest - speed) * grip;
        radius += speed * SyncSetting::interval;
    }
};
