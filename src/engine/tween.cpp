/*
 * Runs gliding values from one shared list of tweens, each known by a number. Making a tween lists
 * it without showing anything yet; advance() then moves it by the frame's time, calls show with a
 * share from 0 to 1, and its listeners after that. Number 0 marks a tween as ended: its id no
 * longer finds it, and advance() sweeps it out once the round is done.
 */
#include "engine/tween.h"

namespace engine {
namespace {

struct Running {
    int number = 0;
    Handle<Node> node;
    bool hasNode = false;
    std::function<void(float)> show;                   // at a share of the way
    std::function<void()> onStep, onDone;
    float seconds = 0, at = 0;                         // at: seconds from the start of the way
    int direction = 1;                                 // 0: waits
    bool keeps = false, unscaled = false, snaps = false;
};
struct All {
    std::vector<std::shared_ptr<Running>> running;
    int last = 0;
};
All& all() { static All only; return only; }

std::shared_ptr<Running> find(TweenId id) {
    const auto found = std::ranges::find(all().running, id.number, [](const auto& one) { return one->number; });
    return found == all().running.end() ? nullptr : *found;
}

Tween begin(Running tween) {
    tween.number = ++all().last;
    all().running.push_back(std::make_shared<Running>(std::move(tween)));
    Tween made;
    made.id = {all().last};
    return made;
}

void step(Running& tween, float seconds) {
    if (tween.direction == 0) return;
    // A tween whose node is gone ends without onDone. The check also covers glide(), which uses
    // the node unasked.
    if (tween.hasNode && !tween.node) return void(tween.number = 0);
    // With a way of 0.5 seconds, at 0.4 and a frame of 0.2, the clamp gives 0.5, so the last share
    // is exactly 1.
    tween.at = std::clamp(tween.at + seconds * static_cast<float>(tween.direction), 0.0f, tween.seconds);
    const bool arrived = tween.direction > 0 ? tween.at >= tween.seconds : tween.at <= 0;
    if (arrived) tween.direction = 0;
    const Node* const node = tween.node.get();
    guarded(node, [&] { tween.show(tween.seconds > 0 ? tween.at / tween.seconds : 1); });
    if (tween.onStep) guarded(node, tween.onStep);
    if (!arrived) return;
    const int number = tween.number;                   // the listener may play it again, or kill it
    // Ended before onDone runs, so a listener can play only a kept tween again. If show or onStep
    // killed it, the number is already 0 and onDone is not called.
    if (!tween.keeps) tween.number = 0;
    if (tween.onDone && number) guarded(node, tween.onDone);
}

template <class V> auto glide(V from, V to, void (Node::*set)(V), Handle<Node> node) {
    return [=](float share) { (node.get()->*set)(from + (to - from) * share); };
}

}  // namespace

Tween& Tween::snap() { if (auto one = find(id)) one->snaps = true; return *this; }
Tween& Tween::keep() { if (auto one = find(id)) one->keeps = true; return *this; }
Tween& Tween::paused() { if (auto one = find(id)) one->direction = 0; return *this; }
Tween& Tween::unscaled() { if (auto one = find(id)) one->unscaled = true; return *this; }
Tween& Tween::onStep(std::function<void()> call) { if (auto one = find(id)) one->onStep = std::move(call); return *this; }
Tween& Tween::onDone(std::function<void()> call) { if (auto one = find(id)) one->onDone = std::move(call); return *this; }

namespace tween {

Tween move(Handle<Node> node, vec3 to, float seconds) {
    return begin({.node = node, .hasNode = true, .show = glide(node->localPosition(), to, &Node::setLocalPosition, node), .seconds = seconds});
}
Tween scale(Handle<Node> node, vec3 to, float seconds) {
    return begin({.node = node, .hasNode = true, .show = glide(node->localScale(), to, &Node::setLocalScale, node), .seconds = seconds});
}
Tween rotate(Handle<Node> node, vec3 degrees, float seconds) {
    // The goal is from plus the wrapped differences, not `degrees` itself: from 350 to 10 the
    // difference -340 becomes 20, and the glide ends at 370.
    const vec3 from = node->localEuler(), way{wrapAngle(degrees.x - from.x), wrapAngle(degrees.y - from.y), wrapAngle(degrees.z - from.z)};
    return begin({.node = node, .hasNode = true, .show = glide(from, from + way, &Node::setLocalEuler, node), .seconds = seconds});
}
Tween value(float from, float to, float seconds, std::function<void(float)> show, Handle<Node> owner) {
    Tween made = begin({.node = owner, .hasNode = bool(owner), .seconds = seconds});
    const std::shared_ptr<Running> one = find(made);
    // Set after begin(), because it needs the address of the listed tween to see a later snap().
    // The pointer is raw since the tween owns this function: a shared one would keep the tween
    // alive for good.
    one->show = [from, to, show = std::move(show), tween = one.get()](float share) {
        const float now = share >= 1 ? to : from + (to - from) * share;
        show(tween->snaps ? std::round(now) : now);
    };
    return made;
}

void play(TweenId id) {
    const auto one = find(id);
    if (!one) return;
    if (one->at >= one->seconds) one->at = 0;
    one->direction = 1;
}
void playBack(TweenId id) { if (const auto one = find(id)) one->direction = -1; }
void complete(TweenId id) {
    const auto one = find(id);
    if (!one) return;
    one->direction = 1;
    // A step as long as the whole way reaches the end from anywhere, for a paused tween too, and
    // calls the listeners as usual.
    step(*one, one->seconds);
}
void kill(TweenId id) { if (const auto one = find(id)) one->number = 0; }
void killAll(Handle<Node> node, bool completes) {
    // A copy, since listeners may start tweens and so move the list's memory under the loop.
    for (const auto& one : std::vector(all().running)) {
        if (!one->number || !one->hasNode || one->node != node) continue;
        if (completes) complete({one->number});
        one->number = 0;
    }
}
// An ended tween holds 0 until it is swept out, so an id of 0 could find one.
bool alive(TweenId id) { return id.number && find(id); }

void advance(float scaled, float unscaled) {
    for (const auto& one : std::vector(all().running))            // what begins meanwhile moves from the next frame on
        if (one->number) step(*one, one->unscaled ? unscaled : scaled);
    std::erase_if(all().running, [](const auto& one) { return one->number == 0; });
}
// Calls no onDone. The count goes on, so old ids match no later tween.
void clear() { all().running.clear(); }

}  // namespace tween
}  // namespace engine
