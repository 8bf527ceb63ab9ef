#pragma once
// The wheel of special moves. It appears under the finger; who slides towards one of its pictures and lifts has chosen it.
#include "engine/ui_controls.h"

struct UIDragButton_Spmove : engine::Component {
    struct Unit {
        engine::Handle<engine::SpritePicture> img;
        engine::Handle<engine::Label> name;
        int code_logic = 0;                            ///< what is told
        FIELDS(Unit, img, name, code_logic)

        float angle = 0;                               ///< degrees from the top, to the left
        bool overlaps(float direction, float halfAngle) const {
            const float beside = wrapAngle(direction - angle);
            return -halfAngle <= beside && beside < halfAngle;
        }
        void setAlpha(float alpha) const;
    };
    engine::Handle<engine::Node> childRoot;            ///< the wheel
    std::vector<Unit> units;
    float normalAlpha = 0.5f;                          ///< of those that are not chosen
    float minRadius = 66, maxRadius = 163;             ///< of the ring in which a finger chooses
    float limitRadius = 160;                           ///< stays free between the wheel's middle and the screen's edges
    Event<int> Handler_Code;                           ///< 0: nothing was chosen

    void hide();
    void created() override;
    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch& touch) override { follow(touch); }
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch&) override {}
    FIELDS(UIDragButton_Spmove, childRoot, units, normalAlpha, minRadius, maxRadius, limitRadius)

  private:
    void follow(const engine::Touch&);
    const Unit* chosen() const;
    float halfAngle = 180, scale = 1;
    vec2 centerPos;
    std::optional<float> selectAngle;
};
