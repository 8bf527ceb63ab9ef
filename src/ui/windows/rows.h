#pragma once
// Short lists in windows of a match: copies of a hidden row, one below the other.
#include "engine/ui_text.h"
#include "resources/manager.h"
#include "ui/framework/view.h"

class Rows {
  public:
    explicit Rows(engine::Handle<engine::Node> pattern) : pattern(pattern) { pattern->setActive(false); }
    /// Its texts by their places in the row.
    engine::Handle<UIContext> add(const std::vector<std::string>& texts) {
        const auto row = ResManger::instantiate(pattern, "row", pattern->parent());
        const engine::Handle<engine::Box> box = row->get<engine::Box>();
        box->offset = box->offset() - vec2{0, box->size().y * float(count++)};
        const engine::Handle<UIContext> parts = row->get<UIContext>();
        for (size_t i = 0; i < texts.size(); ++i) parts->getComponent<engine::Label>(int(i))->text = texts[i];
        row->setActive(true);
        return parts;
    }

  private:
    engine::Handle<engine::Node> pattern;
    int count = 0;
};
