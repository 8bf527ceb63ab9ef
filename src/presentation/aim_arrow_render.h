#pragma once
// The arrow before the ball while the user aims a set piece. It points where the kick will go, fills with its charge,
// rises for a high ball, and bends as his swipe will bend the ball's way.
#include "engine/shown.h"

struct GameMatch;

class AimArrowRender {
  public:
    explicit AimArrowRender(const GameMatch& match) : match(match) {}
    ~AimArrowRender() { if (node) engine::destroyNow(node); }
    AimArrowRender(const AimArrowRender&) = delete;
    void onRenderUpdate();

  private:
    /// Of one direction over the arrow's way: a parabola, which eases towards another one.
    struct CurveData {
        float a = 0, b = 0, c = 0;
        void ease(float peakAt, float peak, float share);
        float at(float t) const;
    };
    void bend();
    void build(float energy, float bestEnergy);
    void addPiece(int section, float from, float to, float halfWidth, float halfWidthAtEnd);

    const GameMatch& match;
    engine::Handle<engine::Node> node;                 // made when it is first seen
    engine::Asset<engine::Mesh> mesh;
    CurveData aside, upward;
};
