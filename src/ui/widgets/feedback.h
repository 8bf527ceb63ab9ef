#pragma once
// What controls show and sound like under a finger.
#include "engine/animation.h"
#include "engine/ui_controls.h"

/// Knows which of four values counts now: at rest, with a finger on it, pressed, or switched off.
struct PointerFeedback : engine::Component {
    void pointerEnter(engine::Touch&) override { isPointerInside = true; }
    void pointerExit(engine::Touch&) override { isPointerInside = false; }
    void pointerDown(engine::Touch&) override { isPointerDown = true; }
    void pointerUp(engine::Touch&) override { isPointerDown = false; }

  protected:
    template <class T> const T& wanted(const T& normal, const T& highlight, const T& press, const T& disable) const {
        return !active() ? disable : !isPointerInside ? normal : isPointerDown ? press : highlight;
    }
    bool isPointerInside = false, isPointerDown = false;
};

/// Moves something a little.
struct UIOffseter : PointerFeedback {
    engine::Handle<engine::Box> target;
    vec2 normalOffset, highlightOffset, pressOffset, disableOffset;
    float speed = 100;                                 ///< units a second
    void started() override;
    void everyFrame() override;
    void switchedOff() override;
    FIELDS(UIOffseter, target, normalOffset, highlightOffset, pressOffset, disableOffset, speed)

  private:
    void put(vec2 offset);
    vec2 curOffset;
    std::optional<vec2> initTransPosition;             // none until it has begun
};

/// Makes something larger or smaller.
struct UIScaler : PointerFeedback {
    engine::Handle<engine::Node> target;
    float normalScale = 1, highlightScale = 1, pressScale = 1, disableScale = 1;
    engine::Curve curve = engine::Curve::flat(1);      ///< how quickly, by the seconds since it began; the last second goes on
    float speed = 1;                                   ///< a second
    void created() override { curScale = normalScale; }
    void everyFrame() override;
    void switchedOff() override;
    FIELDS(UIScaler, target, normalScale, highlightScale, pressScale, disableScale, curve, speed)

  private:
    void show() const;
    float curScale = 1, deletaTime = 0;                // seconds since the glide began
};

struct PressShowGameObject : engine::Component {
    engine::Handle<engine::Node> activeGameobjectWhenPressed, inactiveGameObjectWhenPressed;
    engine::Handle<engine::ClipPlayer> activeAnimation;
    bool defaultPressState = false;                    ///< looks pressed all the time
    bool responseExit = true;                          ///< the finger only has to leave
    void toggleGameObject(bool pressed) const;
    void pointerDown(engine::Touch&) override { toggleGameObject(true); }
    void pointerUp(engine::Touch&) override { toggleGameObject(false); }
    void pointerExit(engine::Touch&) override { if (responseExit) toggleGameObject(false); }
    void switchedOn() override { toggleGameObject(false); }
    void switchedOff() override { toggleGameObject(false); }
    FIELDS(PressShowGameObject, activeGameobjectWhenPressed, inactiveGameObjectWhenPressed, activeAnimation, defaultPressState, responseExit)
};

struct ClickShowGameObject : engine::Component {
    std::vector<engine::Handle<engine::Node>> targets;
    bool dVisible = false;                             ///< before the first click
    void created() override { show(dVisible); }
    void pointerClick(engine::Touch&) override { show(true); }
    FIELDS(ClickShowGameObject, targets, dVisible)

  private:
    void show(bool isSeen) const { for (const auto& target : targets) if (target) target->setActive(isSeen); }
};

struct UIClickSound : engine::Component {
    int soundID = 37;
    void pointerClick(engine::Touch&) override;
    FIELDS(UIClickSound, soundID)
};

/// Each button and switch of a template clicks, as far as the template doesn't say how.
void giveClickSounds(engine::Handle<engine::Node> instance);

void registerFeedback();
