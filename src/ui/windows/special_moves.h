#pragma once
// Who does something that only few can is told to everybody: over his head, and for the user's own man on the screen too.
#include "engine/camera.h"
#include "engine/ui_graphic.h"
#include "engine/ui_text.h"
#include "football/lobby_looks.h"
#include "ui/framework/view.h"

/// Hangs before the camera and stays in its picture. Of the template "UI/Spmove/SpmovePrefab".
struct MeshFightSpmove : engine::Component {
    static constexpr const char* path = "UI/Spmove/SpmovePrefab";
    float dis2Camera = 30, dis2CameraPenalty = 10;     ///< metres; the second makes its part of the picture smaller
    float dis2Root = 3;                                ///< over the feet of a man of usual size
    engine::Handle<engine::ShownSprite> spmoveSpriteRender, spmoveSpriteBgRender;
    engine::Handle<engine::ShownText> spmoveNameRender;

    void ShowSpmove(int id);                           ///< 0: none
    void follow(vec3 root, float scale, const engine::View& view, bool isPenalty);
    FIELDS(MeshFightSpmove, dis2Camera, dis2CameraPenalty, dis2Root, spmoveSpriteRender, spmoveSpriteBgRender, spmoveNameRender)

  private:
    int shown = 0;
    std::optional<vec3> lastPos;
};

/// The more important a move, the lower its order. One waits at most; what comes right after another is dropped.
struct StunkIconOrder final : UIView {
    void SetStunkInfo(int order, int id);

  private:
    enum Part { panel, icon, name };
    struct Move { int order = -1, id = 0; };
    void onOpened() override { node(panel)->setActive(false); }
    void onLateUpdate() override;
    void ShowStunk(Move move);
    Move now, next;
    float curTime = 0;                                 ///< seconds that the present one is seen
};

void registerSpecialMoves();
