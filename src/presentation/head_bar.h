#pragma once
// What floats over a footballer's head: his name, an arrow that is as full as he is fresh, and the charge of his kick.
// Measures are those of the bar's own plane; whoever shows it chooses its place and size.
#include "engine/camera.h"
#include "engine/shown.h"
#include "engine/ui_text.h"

/// In shares of the picture. What lies behind the camera is far outside, on the side to which one would turn.
vec2 placeInView(vec3 point, const engine::View&);

struct MeshFightHeadBar : engine::Component {
    static constexpr float fadeIn = 0.5f, fadeOut = 0.5f, maintain = 2;   ///< seconds; the last from the start of a fade in
    static constexpr float size = 20;                  ///< of the name
    static constexpr int quality = 40;                 ///< pixels in a letter's picture

    void SetText(const std::string& name) { change(text, name); }
    void SetSliderValue(float value) { change(sliderValue, clamp01(value)); }      ///< at 0 there is no slider
    void ShowArrow(bool shown) { change(showArrow, shown); }
    void SetPhysicalPower(int power) { change(physicalPower, power); }             ///< 0 to 100
    void SetArrowColor(Colour colour, bool withBack) { change(arrowColor, colour), change(showBackgroundColor, withBack); }
    void SetArrowAngle(float degrees) { change(arrowAngle, degrees); }

    /// The name appears now. `stays`: it doesn't fade away again.
    void appear(bool stays);
    void setEnabled(bool enabled);
    bool isEnabled() const { return shown && shown->on(); }
    void DoUpdate();                                   ///< in each picture in which it is seen
    /// A bar hangs before the camera, so that it is as large far away as near. One whose point has left the picture stays at
    /// its edge, and its arrow points there.
    void hang(engine::Handle<engine::Node> camera);
    void placeOver(vec3 head, const engine::View& view);

  private:
    enum class FadeType { Stay, In, WaitOut, Out };
    template <class T> void change(T& value, const T& wanted) {
        if (value == wanted) return;
        value = wanted;
        needUpdate = true;
    }
    void fade();
    void build();
    void addArrow();
    void addSlider();
    void addName();
    struct Quad { vec2 corners[4]; vec2 uvLow, uvHigh; float depth; Colour colour; };      // from the lower left, clockwise
    void add(const Quad& quad, int section);

    engine::Handle<engine::ShownMesh> shown;
    engine::Asset<engine::Mesh> mesh;
    engine::Asset<engine::Font> font;
    int fontVersion = -1;
    std::string text;
    float textAlpha = 1, sliderValue = 0, arrowAngle = 0, fadeStartTime = 0;
    int physicalPower = 100;
    Colour arrowColor{0, 1, 0, 1};
    bool showArrow = true, showBackgroundColor = true, needUpdate = true, stays = false;
    FadeType ft = FadeType::Stay;
};
