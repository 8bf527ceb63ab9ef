#pragma once
// The ball of a coach match. On the board it is drawn larger than it is, and never half in the ground.
#include "engine/node.h"
#include "football/coach.h"

struct CFootball;

class CBallRender {
  public:
    explicit CBallRender(const CFootball& ball) : ball(ball) {}
    ~CBallRender();
    CBallRender(const CBallRender&) = delete;

    void load();
    void OnRenderStateChanged(CRenderState state);
    void onRenderUpdate(float lerp);                   ///< 0: where it was a logic frame ago, 1: where it is

  private:
    const CFootball& ball;
    engine::Handle<engine::Node> seen;
    float minBallPosY = 0;
};
