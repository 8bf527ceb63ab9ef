#pragma once
// A footballer or official of the match, as he is seen.
//
// Between two logic frames he is shown on the way from his last pose to his present one. Nothing here writes into the
// match.
#include "core/containers.h"
#include "core/routine.h"
#include "engine/shown.h"
#include "presentation/player_signs.h"
#include "presentation/rig.h"

struct Player;
class TeamLooks;

class PlayerRender {
  public:
    /// Officials belong to no side: they wear what they are given.
    PlayerRender(Player& player, TeamLooks* side, engine::Asset<engine::Material> officialKit = {});
    ~PlayerRender();
    PlayerRender(const PlayerRender&) = delete;

    /// His figure in his kit. Also when another man takes his place: the old figure stays until the new one is there.
    Routine load();
    void onRenderUpdate(float lerp);                   ///< 0: as he was a logic frame ago, 1: as he is
    void showPiece(bool isPiece);                      ///< from high above he is a piece on a board
    std::shared_ptr<const LoadProgress> progress() const { return loadProgress; }

    void setForEditor();                               ///< for whoever looks through the scene: who is who

    bool isLoaded() const { return loaded && figure; }
    const Player& player() const { return mPlayer; }
    engine::Handle<engine::Node> root() const { return figure; }
    engine::Handle<engine::Node> bone(QAVBoneType type) const { return rig.bone(type); }

  private:
    Player& mPlayer;
    TeamLooks* const side;                             // null for officials
    const engine::Asset<engine::Material> officialKit;
    std::shared_ptr<LoadProgress> loadProgress = std::make_shared<LoadProgress>();
    bool loaded = false;
    engine::Handle<engine::Node> figure, piece;        // the latter is made when it is first shown
    FootballerRig rig;
    std::unique_ptr<PlayerSigns> signs;                // null for officials
};
