#include "ui/windows/main_model.h"

#include "scripting/script.h"

static constexpr const char* figures = "Main/ModelMainView";
void ModelMainView::hide() { callService(figures, "hide"); }
void ModelMainView::show() { callService(figures, "show"); }

void ModelMainViewVisibleController::started() {
    ModelMainView::hide();
    const auto button = node->get<engine::PushButton>();
    if (!button) return;
    attachClickFunc = true;
    pressed = button->clicked.add(ModelMainView::show);
}
void ModelMainViewVisibleController::ending() {
    if (!attachClickFunc) ModelMainView::show();
}
