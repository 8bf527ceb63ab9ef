#pragma once
// The tactics of the user's side, drawn on the board: while the script lets it play the wings, arrows run along them.
#include "coach/settings.h"
#include "engine/node.h"

struct CGameMatch;
struct CoachScriptData;

class CMatchPlanRender {
  public:
    explicit CMatchPlanRender(const CGameMatch& match);
    ~CMatchPlanRender();
    CMatchPlanRender(const CMatchPlanRender&) = delete;

    void load();
    void onRenderUpdate(CRenderState state);

  private:
    void show(const CoachScriptData& plan);
    void hide();

    const CGameMatch& match;
    std::vector<engine::Handle<engine::Node>> objs;    // by `PlanEventTipType`
    engine::Handle<engine::Node> curObj;
    int curChapterId = 0, curPlanId = 0;               // of the entry that was shown last; 0: none
    double lastTime = 0;                               // real time, when
    const double cd;                                   // seconds before another one is shown
};
