#pragma once
// The ball of the match, as it is seen, and the mark where a high one will come down. Nothing here writes into the
// match.
#include "core/containers.h"
#include "core/routine.h"
#include "engine/node.h"

struct Football;

/// Grows out of the grass, and sinks back where it was.
class BallLandRender {
  public:
    explicit BallLandRender(const Football& ball) : ball(ball) {}
    ~BallLandRender();
    BallLandRender(const BallLandRender&) = delete;

    void load();
    void onRenderUpdate();

  private:
    const Football& ball;
    engine::Handle<engine::Node> mark;
    float shown = 0;                                   // 0 to 1
};

/// A ball that clubs know by this number, with its shadow. The nets of the goals bulge around it. Null without a model.
engine::Handle<engine::Node> makeBall(int ballId);
/// On its way along the ground it turns forward.
void turnBall(engine::Handle<engine::Node> ball, vec3 way, float degrees);

class BallRender {
  public:
    explicit BallRender(const Football& ball) : ball(ball), land(ball) {}
    ~BallRender();
    BallRender(const BallRender&) = delete;

    Routine load();
    void onRenderUpdate(float lerp);                   ///< 0: where it was a logic frame ago, 1: where it is
    void showLarge(bool isLarge) { if (seen) seen->setLocalScale(vecOne * (isLarge ? 5.0f : 1.0f)); }
    std::shared_ptr<const LoadProgress> progress() const { return loadProgress; }
    engine::Handle<engine::Node> node() const { return seen; }

  private:
    void roll(vec3 way);

    const Football& ball;
    BallLandRender land;
    std::shared_ptr<LoadProgress> loadProgress = std::make_shared<LoadProgress>();
    engine::Handle<engine::Node> seen;
};
