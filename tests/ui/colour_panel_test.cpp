#include "ui/windows/colour_panel.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "resources/manager.h"
#include "ui/effects/register.h"

using namespace engine;

static float apart(colour a, colour b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
}

TEST(ColourPanel, FindsEachColourAndTellsWhatAFingerChooses) {
    for (const colour one :
         {colour{0, 0, 0, 1}, colour{0.5f, 0.5f, 0.5f, 1}, colour{0.2f, 0.9f, 0.4f, 1}, colour{0.7f, 0.1f, 0.6f, 1}})
        EXPECT_LT(apart(colour(Hsv::of(one)), one), 1e-5f);

    readAssetsFrom("data");
    Engine engine{{.step = 0.05}};
    registerResourceTypes();
    registerUIViews();
    registerEffects();
    registerMovers();
    const Handle<Node> sheet = newNode("sheet");
    sheet->add<Box>();
    sheet->add<Sheet>();
    const Handle<Node> made = instantiate(load<Template>("ui/parts/colour_panel"), sheet);
    ColorPanelView panel;
    panel.onCreated(made->get<UIContext>(), nullptr);
    colour heard;
    const Connection listening = panel.RegisterColorChangeEvent([&](colour chosen) { heard = chosen; });
    for (const colour wanted : {colour{0.2f, 0.4f, 0.9f, 1}, colour{1, 0.5f, 0, 1}, colour{0.3f, 0.3f, 0.3f, 1}}) {
        panel.SetColor(wanted);
        EXPECT_LT(apart(heard, wanted), 0.01f);
    }
    made->child("hues")->get<UITouch>()->OnTouch(vec2{0.5f, 0.5f});  // the middle of the strip
    made->child("square")->get<UITouch>()->OnTouch(vec2{1, 1});
    EXPECT_LT(apart(heard, colour{0, 1, 1, 1}), 0.01f);
    panel.onRecycle();
}
