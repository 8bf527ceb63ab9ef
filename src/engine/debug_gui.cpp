/*
 * Passes widget calls on to the port last given to `setPort`; without one they do nothing, and
 * `button` and `textArea` return false. Rows, columns and scrolls close in their destructors, so
 * scopes keep them nested.
 */
#include "engine/debug_gui.h"

namespace engine::gui {

// Not owned: it must outlive its use here.
static GuiPort* port = nullptr;
void setPort(GuiPort* open) { port = open; }

void label(const std::string& text, const Style& style, Area area) { if (port) port->label(area, text, style); }
bool button(const std::string& text, Area area) { return port && port->button(area, text); }
bool textArea(std::string& text, Area area) { return port && port->textArea(area, text); }
void line(vec2 from, vec2 to, Colour colour) { if (port) port->line(from, to, colour); }
void space(float pixels) { if (port) port->space(pixels); }

Row::Row() { if (port) port->openRow(); }
Row::~Row() { if (port) port->closeRow(); }
Column::Column() { if (port) port->openColumn(); }
Column::~Column() { if (port) port->closeColumn(); }
Scroll::Scroll(Area area) { if (port) port->openScroll(area); }
Scroll::~Scroll() { if (port) port->closeScroll(); }

}  // namespace engine::gui
