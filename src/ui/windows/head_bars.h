#pragma once
// Bars over the heads of those whom users steer, and of the man whom this user would steer next. A bar hangs before the
// camera, so that it is as large far away as near, and stays at the picture's edge when its footballer has left it: there
// its arrow points at him.
#include "presentation/head_bar.h"
#include "presentation/player_render.h"
#include "ui/windows/banners.h"

struct MeshFightHeadBarWindow final : MatchWindow {
    static constexpr const char* path = "UI/Fight/FightHeadBarWindow";

  private:
    struct HeadCell {
        HeadCell(const PlayerRender& render, const MeshFightHeadBarWindow& window);
        ~HeadCell();
        void update(bool enabledByMatch);
        void showAnew() { mShowFlag = false; }

        const Player& player;
        const PlayerRender& render;

      private:
        bool isWanted() const;
        void place();
        void colourArrow();
        const MeshFightHeadBarWindow& window;
        engine::Handle<engine::Node> node;
        engine::Handle<MeshFightHeadBar> bar;
        bool mShowFlag = false;
        Connection charging;
    };

    void onOpened() override;
    void onLateUpdate() override;
    void onClose() override { headCellList.clear(); }
    void useSettings();
    bool namesStay() const;

    std::vector<std::unique_ptr<HeadCell>> headCellList;
    bool DefenceFutureControllerState = false;         // as the user has set it
};
