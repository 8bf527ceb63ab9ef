#pragma once
// What floats over a footballer: marks of the tutorial, a hint in matches that long shots decide, and the special move
// that he uses. The match only says what there is to show.
#include "engine/ui_graphic.h"
#include "engine/ui_text.h"

struct Player;

/// A special move's picture and name. It hangs before the camera, and stays in view when its footballer has left it.
struct MeshFightSpmove : engine::Component {
    float dis2Camera = 30, dis2CameraPenalty = 10;     ///< metres; the second one for the narrow view of penalties
    float dis2Root = 3;                                ///< over his feet
    float nameWidth = 2.6f;                            ///< longer names go on below
    engine::Handle<engine::ShownSprite> icon, iconbg;
    engine::Handle<engine::ShownText> name;
    FIELDS(MeshFightSpmove, dis2Camera, dis2CameraPenalty, dis2Root, nameWidth, icon, iconbg, name)

    /// A row of the lobby's scripts.
    void ShowSpmove(const std::string& picture, const std::string& back, const std::string& title);
    void follow(const Player& player, vec3 root);      ///< in each picture, half of the way

  private:
    vec3 placeOver(const Player& player, vec3 root) const;
    vec3 clearOfOthers(vec3 place) const;
    bool isNew = true;
};

class PlayerSigns {
  public:
    explicit PlayerSigns(Player& player) : player(player) {}
    ~PlayerSigns();
    PlayerSigns(const PlayerSigns&) = delete;
    void onRenderUpdate(engine::Handle<engine::Node> figure);

  private:
    void showNewbieSuccess(engine::Handle<engine::Node> figure);
    void showNewbieDefendTips(engine::Handle<engine::Node> figure);
    void showLongShootTips(engine::Handle<engine::Node> figure);
    void showSpmoveId(vec3 root);

    Player& player;
    engine::Handle<engine::Node> success, newbieDefendTips, longShootTips;     // made when they are first shown
    engine::Handle<MeshFightSpmove> spmove;
    int shownSpmove = 0;
};
