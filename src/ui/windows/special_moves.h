#pragma once
// When the user's own man does something that only few can, the screen says what.
#include "ui/framework/view.h"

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
