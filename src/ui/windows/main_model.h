#pragma once
#include "engine/ui_controls.h"

/// The figures behind the lobby's first window. Its scripts know them.
struct ModelMainView {
    static void hide();
    static void show();
};

/// On a window before which they would be in the way: they come back with its end, or with a press of the button beside
/// it.
struct ModelMainViewVisibleController : engine::Component {
    void started() override;
    void ending() override;

  private:
    bool attachClickFunc = false;
    Connection pressed;
};
