#pragma once
#include "engine/ui_box.h"

/// A window that another one covers lives on, but nobody sees or touches it: its sheet is switched off.
inline bool isCovered(const engine::Node& node) {
    const engine::Handle<engine::Sheet> sheet = engine::sheetOf(node);
    return sheet && !sheet->on();
}
