#pragma once
// A footballer or official of a coach match. On the board he is a piece, seen from high above: a circle lies under
// those whom both sides steer, over them hang their names, and now and then a word about what somebody has just done.
// In recorded clips he is a figure, posed as the clip has him. Officials are seen in clips only.
#include "core/event.h"
#include "engine/camera.h"
#include "football/coach.h"
#include "presentation/figure.h"
#include "presentation/head_bar.h"
#include "presentation/rig.h"

struct CPlayer;

class CPlayerRender {
  public:
    CPlayerRender(const CPlayer& player, TeamLooks* side, engine::Asset<engine::Material> officialKit = {});
    ~CPlayerRender();
    CPlayerRender(const CPlayerRender&) = delete;

    /// `camera`: over which his name hangs.
    void load(engine::Handle<engine::Camera> camera);
    void OnRenderStateChanged(CRenderState state);
    void onRenderUpdate(float lerp);                   ///< on the board. 0: as he was a logic frame ago, 1: as he is
    void onRenderUpdateHD(float lerp);                 ///< in a clip
    engine::Handle<engine::Node> bone(QAVBoneType type) const { return rig.bone(type); }

  private:
    void loadPiece();
    engine::Handle<MeshFightHeadBar> hangBar(std::string_view name, bool hasArrow) const;
    void updateBar(bool isSteered);
    void showNews(CoachActionEventType type, const CPlayer* player);

    const CPlayer& mPlayer;
    TeamLooks* const side;                             // null for officials
    const engine::Asset<engine::Material> officialKit;
    engine::Handle<engine::Camera> camera;
    engine::Handle<engine::Node> piece, circle, figure;
    engine::Handle<MeshFightHeadBar> bar, tip;         // the latter tells what he has just done
    float hideEventTipsDelay = 0;                      // and for how many more seconds
    FootballerRig rig;
    Connection news;
};
