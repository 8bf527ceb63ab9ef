#pragma once
// The scene side of a running match: ball, footballers and officials. Whoever runs the match tells it in each frame how
// much of the logic interval has passed. It reads the match and never writes into it.
#include "core/event.h"
#include "presentation/ball_render.h"
#include "presentation/player_render.h"

struct GameMatch;

class MatchRender {
  public:
    explicit MatchRender(GameMatch& match);
    ~MatchRender();

    /// Over several frames: a phone needs a while for all these figures.
    Routine load();
    void onRenderUpdate(float lerp);
    float progress() const { return loadProgress; }

    PlayerRender* getPlayerRender(const Player& player) const;   ///< null for somebody who is not on the pitch

  private:
    void onPlayerListChanged();
    void showFlagsAndCard();

    GameMatch& match;
    LoadProgress loadProgress;
    BallRender ball;
    std::vector<std::unique_ptr<PlayerRender>> players, officials;       // the referee, the left and the right linesman
    std::array<engine::Handle<engine::Node>, 2> flags; // of the linesmen
    engine::Handle<engine::Node> card;
    Connection listening;
};
