#pragma once
// Values that glide. A tween ends with its node; by itself it is linear and counts scaled time.
//
//     tween::move(ball, {0, 2, 0}, 0.5f);
//     tween::value(0, 1, 0.3f, [=](float t) { bar->filled = t; }, bar->node).onDone([] { ... });
#include <functional>

#include "engine/node.h"

namespace engine {

struct TweenId { int number = 0; };

/// What a new tween is told beside its way; each call gives it back for the next.
class Tween {
  public:
    Tween& snap();                                               ///< whole numbers only
    Tween& keep();                                               ///< stays when it has arrived, to be played again
    Tween& paused();                                             ///< waits for `play`
    Tween& unscaled();                                           ///< runs on while the game is paused
    Tween& onStep(std::function<void()>);
    Tween& onDone(std::function<void()>);
    operator TweenId() const { return id; }
    TweenId id;
};

namespace tween {

Tween move(Handle<Node>, vec3 to, float seconds);                ///< within its parent, as the others
Tween scale(Handle<Node>, vec3 to, float seconds);
Tween rotate(Handle<Node>, vec3 degrees, float seconds);         ///< the shortest way
Tween value(float from, float to, float seconds, std::function<void(float)>, Handle<Node> owner = {});

void play(TweenId);
void playBack(TweenId);
void complete(TweenId);                                          ///< jumps to its end
void kill(TweenId);                                              ///< stays where it is
void killAll(Handle<Node>, bool complete);                       ///< that move this node
bool alive(TweenId);

/// For the frame loop.
void advance(float scaled, float unscaled);
void clear();

}  // namespace tween
}  // namespace engine
