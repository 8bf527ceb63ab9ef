#pragma once
// A plan of the pitch with everybody on it, in the colours of the kits. It is a small scene of flat marks far below the
// grass, seen by a camera of its own in a corner of the picture, so that places need no conversion. Its looks are those of
// data/minimap/ and the view "UI/Minimap/mini_map_cam".
#include <vector>

#include "engine/shown.h"

class BallRender;
class PlayerRender;
struct MatchInfo;

class Minimap {
  public:
    /// Builds it, unless the game's switches close it.
    Minimap(const MatchInfo& match, const BallRender& ball, const std::vector<std::unique_ptr<PlayerRender>>& players);
    ~Minimap();
    Minimap(const Minimap&) = delete;

    void SetActive(bool active) { isWanted = active, show(); }
    void setCovered(bool covered) { isCovered = covered, show(); } ///< something else shows the whole pitch
    void setBackActive(bool active) { if (back) back->setActive(active); }
    void addPlayer(const PlayerRender& player);
    void removePlayer(const PlayerRender& player);
    void onRenderUpdate();                             ///< after the footballers and the ball

  private:
    struct Marker { const PlayerRender* player; engine::Handle<engine::Node> node, focus; };
    void show() { if (instance) instance->setActive(isWanted && !isCovered); }
    void fit();

    const BallRender& ball;
    engine::Handle<engine::Node> instance, back, ballMark;
    engine::Handle<engine::Camera> miniCam;
    float usualX = 0;                                  // of its area
    std::array<engine::Asset<engine::Material>, 2> sides;          // of side A and side B
    engine::Asset<engine::Material> control;
    std::vector<Marker> players;
    bool isWanted = true, isCovered = false;
};
