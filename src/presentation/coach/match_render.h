#pragma once
// The scene side of a coach match: the board with its pieces, and the figures that take their place in recorded clips.
// It reads the match and never writes into it.
#include "core/routine.h"
#include "presentation/coach/ball_render.h"
#include "presentation/coach/plan_markers.h"
#include "presentation/coach/player_render.h"
#include "presentation/looks/team_looks.h"
#include "presentation/officials.h"
#include "presentation/pitch_effects.h"

struct CGameMatch;

class CMatchRender {
  public:
    CMatchRender(CGameMatch& match, std::string sceneName);
    ~CMatchRender();

    /// Over several frames: a phone needs a while for all these figures. `camera` sees them.
    Routine load(engine::Handle<engine::Camera> camera);
    void onRenderUpdate(float lerp);
    float progress() const { return loadProgress; }

  private:
    void onMatchStateChange();
    void OnRenderStateChanged(CRenderState state);

    CGameMatch& match;
    const std::string sceneName;
    float loadProgress = 0;
    TeamLooks looksOfA, looksOfB;
    CBallRender ball;
    std::vector<std::unique_ptr<CPlayerRender>> players, officials;      // the latter: referee, left and right linesman
    OfficialsThings things;
    std::optional<PitchEffects> effects;               // once all have loaded
    engine::Handle<engine::Node> coachSceneObj;        // the board
    CMatchPlanRender planRender;
    Connection listening, listeningToStates;
};
