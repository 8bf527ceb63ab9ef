/*
 * Moves, plays and hides nodes over time: a carousel of clips, windows that come and go, turning,
 * camera shake and a curved path. The components keep their own timers, which a frame method moves
 * on. RotateAnimation instead lays out a whole round of timed actions and runs those that are due.
 * UIHide works only when called: it parks nodes under a common root and remembers where they came
 * from.
 */
#include "ui/effects/motions.h"

#include <cstdlib>

#include "core/clock.h"
#include "ui/framework/windows.h"

using engine::Camera;
using engine::ClipPlayer;
using engine::Handle;
using engine::Node;

// ---- the carousel ----

void RotateAnimation::ChangeLayer(const Handle<ClipPlayer>& animation, int layer) { animation->node->setIndex(layer); }

// Each target goes through all steps, beginning with its own: of three, target 1 takes steps 1, 2
// and 0. So at any time the targets stand at different places of the carousel.
void RotateAnimation::Play() {
    actions.clear();
    const double now = Clock::real();
    for (size_t i = 0; i < stateList.size(); ++i) {
        const Handle<ClipPlayer> target = stateList[i].initTraget;
        if (!target) continue;
        double sum = now;
        for (size_t k = 0; k < stateList.size(); ++k) {
            const Data& step = stateList[(i + k) % stateList.size()];
            // A step without both clips ends the plan of this target. The steps before it stay in
            // the list.
            if (!step.stayClip || !step.moveClip) break;
            const auto queue = [target](const std::string& clip) { return [target, clip] { if (target) target->queue(clip); }; };
            actions.push_back({sum, queue(step.stayClip->name)});
            actions.push_back({sum + step.stayTime, queue(step.moveClip->name)});
            // changeFrames counts thirtieths of a second from the start of the move. With a stay
            // of 2 seconds, 15 frames and a move of 1 second, the move starts at 2, the layer
            // changes at 2.5 and the next step begins at 3.
            actions.push_back({sum + step.stayTime + step.changeFrames / 30., [target, layer = step.changeLayer] { if (target) ChangeLayer(target, layer); }});
            sum += step.stayTime + step.moveClip->length;
        }
    }
}

void RotateAnimation::everyFrame() {
    const double now = Clock::real();
    std::vector<Due> due;
    // Due actions are first taken out and then run in the order they were planned. After a long
    // frame several may run at once. When none is left, the next round is planned from the present
    // time.
    std::erase_if(actions, [&](Due& action) {
        const bool isDue = action.time <= now;
        if (isDue) due.push_back(std::move(action));
        return isDue;
    });
    for (const Due& action : due) action.act();
    if (actions.empty()) Play();
}

// ---- in and out ----

void UIPlayAnimation::created() {
    // Hidden until enter() is called. If wake() has caused this call, the node is off again
    // afterwards, which is why enter() activates it a second time.
    node->setActive(false);
    dealWithMultiLanguageText(node);
    isReady = true;
}
/// What was never active has not been translated yet.
void UIPlayAnimation::wake() { if (!isReady) node->setActive(true); }

void UIPlayAnimation::enter() {
    wake();
    node->setActive(true);
    // Stops the countdown of an exit that is still playing, which would otherwise switch the node
    // off in the middle of the entrance.
    timeCounter = 0;
    if (const Handle<ClipPlayer> player = node->get<ClipPlayer>()) player->play(enterName);
}
void UIPlayAnimation::exit() {
    wake();
    const Handle<ClipPlayer> player = node->get<ClipPlayer>();
    if (!player) return;
    player->play(exitName);
    // The node has to stay active while the clip plays, so everyFrame() switches it off after this
    // time.
    timeCounter = player->length();
}
void UIPlayAnimation::everyFrame() {
    // At 0 nothing is counted, so the node is switched off once, in the frame where the time runs
    // out.
    if (timeCounter > 0 && (timeCounter -= frameClock.delta) <= 0) node->setActive(false);
}

// ---- turning ----

void UIRotate::created() {
    lastRotateTime = Clock::real();
    if (rotateInterval <= 0) rotateInterval = 1 / 30.f;
}
void UIRotate::everyFrame() {
    // One step at most in a frame: missed intervals are not made up for. An interval of 0.1
    // seconds and an angle of 10 degrees turn it by no more than 100 degrees a second.
    if (Clock::real() - lastRotateTime < rotateInterval) return;
    lastRotateTime = Clock::real();
    node->setLocalEuler(node->localEuler() + rotateAngle);
}
void UIAutoRotation::everyFrame() { node->setRotation(node->rotation() * quat::euler(OffsetRotationPerFrame)); }

// ---- shaking ----

void ShakeCamera::switchedOn() {
    cameras.clear();
    if (const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton())) cameras = {windows->getUICamera(), windows->stage().camera};
    shakeTime = setShakeTime;
    // Starts almost full, so the first shift comes early: at 30 shifts a second it waits for
    // little more than 0.003 seconds instead of 0.033.
    frameTime = 0.03f;
}

void ShakeCamera::everyFrame() {
    constexpr float reach = 0.005f;
    // Switching off leads to switchedOff(), which puts the cameras' areas back.
    if ((shakeTime -= frameClock.delta) <= 0) return setOn(false);
    if ((frameTime += frameClock.delta) <= 1 / shakeFps) return;
    frameTime = 0;
    // A random shift from -reach to reach * (shakeLevel - 1). Level 2 shakes evenly to both sides,
    // level 3 goes from -0.005 to 0.01.
    const auto aside = [this] { return reach * (shakeLevel * float(std::rand()) / float(RAND_MAX) - 1); };
    for (const Handle<Camera>& camera : cameras) {
        if (!camera) continue;
        camera->lens.area.x = aside();
        camera->lens.area.y = aside();
    }
}
void ShakeCamera::switchedOff() { for (const Handle<Camera>& camera : cameras) if (camera) camera->lens.area = {}; }

void SimpleDoPath::everyFrame() {
    if (curTime < 0 || curTime >= duration) return;
    curTime += frameClock.fixedDelta;
    const float t = curTime / duration, left = 1 - t;
    // A quadratic Bezier curve from path[0] to path[2], pulled towards path[1], so path needs
    // three points. Halfway the weights are 0.25, 0.5 and 0.25.
    node->setPosition(path[0] * (left * left) + path[1] * (2 * t * left) + path[2] * (t * t));
}

// ---- hiding ----

void UIHide::hide(Handle<Node> object) {
    if (!root) root = engine::findNode("[UIHide]");
    // An object that is hidden twice keeps its first entry. Otherwise the root itself would be
    // remembered as its parent, and show() would leave it there.
    map.try_emplace(object, object->parent());
    object->setParent(root, engine::Keep::local);
}
void UIHide::show(Handle<Node> object) {
    // Takes the entry out as well, so isHided() is false from now on and the next hide() notes the
    // parent of that time.
    const auto found = map.extract(object);
    object->setParent(found ? found.mapped() : Handle<Node>(), engine::Keep::local);
}
bool UIHide::isHided(Handle<Node> object) { return root && object && map.contains(object); }

void UIAutoEnable::lateFrame() {
    // Counts unscaled time, so a changed time scale does not delay the target. Then it switches
    // itself off and its work is done.
    if ((passedTime += frameClock.unscaledDelta) <= duration) return;
    if (target) target->setOn(true);
    setOn(false);
}
