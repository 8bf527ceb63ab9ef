#pragma once
// Chooses a colour: a strip of all hues, and beside it a square of the chosen one, from white to full and from dark to
// bright. "ui/parts/colour_panel" is a template for it.
//
//     auto& panel = showView<ColorPanelView>(component<UIContext>(2));
//     listening = panel.RegisterColorChangeEvent([](colour chosen) { ... });
#include "ui/effects/colours.h"
#include "ui/framework/view.h"
#include "ui/widgets/movers.h"

/// Hue, saturation and brightness, each 0 to 1.
struct Hsv {
    float h = 0, s = 0, v = 0;
    static Hsv of(colour);
    operator colour() const;  ///< opaque
};

class ColorPanelView final : public UIView {
  public:
    enum Part { hueStrip, hueCursor, square, squareCursor };
    Connection RegisterColorChangeEvent(std::function<void(colour)> callback) {
        return changed.add(std::move(callback));
    }
    void SetColor(colour);
    colour currentColor() const { return now; }

  private:
    void onAddListeners() override;
    void onClose() override { changed.clear(); }
    /// Where a finger touches the strip: 0 at its left end.
    void chooseHue(float place);
    void chooseShade(vec2 place);
    std::optional<colour> stripColour(float place) const;
    void publish();
    Hsv chosen;      // its brightness as the square shows it
    float maxV = 1;  // of the strip's colour
    colour now = colour::white();
    Event<colour> changed;
};
