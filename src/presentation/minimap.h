#pragma once
// A plan of the pitch with everybody on it. It is a small scene of flat discs far below the grass, seen by a camera of its
// own in a corner of the picture, so that places need no conversion.
#include <vector>

#include "engine/shown.h"

class BallRender;
class PlayerRender;

class Minimap {
  public:
    /// Builds it, unless the game's switches close it.
    Minimap(const BallRender& ball, const std::vector<std::unique_ptr<PlayerRender>>& players);
    ~Minimap();
    Minimap(const Minimap&) = delete;

    void SetActive(bool active) { if (instance) instance->setActive(active); }
    void setBackActive(bool active) { if (back) back->setActive(active); }
    void addPlayer(const PlayerRender& player);
    void removePlayer(const PlayerRender& player);
    void onRenderUpdate();                             ///< after the footballers and the ball

  private:
    struct Marker { const PlayerRender* player; engine::Handle<engine::Node> node, focus; };
    engine::Handle<engine::Node> disc(const char* name, float radius, float height, colour, engine::Handle<engine::Node> parent);

    const BallRender& ball;
    engine::Handle<engine::Node> instance, back, ballMark;
    std::vector<Marker> players;
};
