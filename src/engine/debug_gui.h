#pragma once
// Widgets for developers, to be called from `debugGui()` of a component. Anywhere else, and headless, they do nothing.
//
//     void debugGui() override {
//         gui::Row row;
//         gui::label("speed");
//         if (gui::button("faster")) speed += 1;
//     }
//
// Pixels count from the upper left. Without an area, a widget takes the next place in the row, column or scroll around
// it. Lines in the world: `debugLine` in `engine.h`.
#include "engine/backend.h"

namespace engine::gui {

using Style = GuiPort::Style;
constexpr Area next{0, 0, 0, 0};

void label(const std::string& text, const Style& style = {}, Area area = next);
bool button(const std::string& text, Area area = next);        ///< true in the frame in which it was pressed
bool textArea(std::string& text, Area area = next);            ///< true when it was edited
void line(vec2 from, vec2 to, Colour colour = Colour::white());
void space(float pixels);

/// What is called while one of these lives stands beside each other, below each other, or in a window that scrolls.
struct Row { Row(); ~Row(); Row(const Row&) = delete; };
struct Column { Column(); ~Column(); Column(const Column&) = delete; };
struct Scroll { explicit Scroll(Area area); ~Scroll(); Scroll(const Scroll&) = delete; };

/// For the frame loop: null outside the debug GUI's turn.
void setPort(GuiPort*);

}  // namespace engine::gui
