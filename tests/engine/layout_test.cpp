// Rectangles of windows: where anchors, groups and contents put them, on screens of different shapes.
#include <gtest/gtest.h>

#include <random>

#include "engine/engine.h"
#include "engine/ui_graphic.h"

using namespace engine;

namespace {

// A canvas under a sheet, with boxes hung into it by the tests. The engine is declared first
// because the nodes made by the next members need it, and it is therefore also the last to go.
struct Windows : testing::Test {
    Engine engine{{.step = 0.02}};
    Handle<Sheet> sheet = newNode("sheet")->add<Sheet>();
    Handle<Box> canvas = sheet->node->add<Box>();

    void setScreen(int width, int height) {
        screen().width = width, screen().height = height;
        // Compares the screen's shape with 1334 : 750 without dividing. Wider screens scale by
        // height, the others by width: 2400 x 1080 gives 1080 / 750 = 1.44, and 1024 x 768 gives
        // 1024 / 1334, about 0.77. The frame afterwards lets the sheet take up the new size.
        sheet->match = width * 750 > height * 1334 ? 1.0f : 0.0f;
        engine.frame();
    }
    static Handle<Box> box(Handle<Box> parent) { return newNode("box", parent->node)->add<Box>(); }
};

std::string text(const Area& a) {
    return std::to_string(toInt(a.x)) + " " + std::to_string(toInt(a.y)) + " " + std::to_string(toInt(a.width)) + " " + std::to_string(toInt(a.height));
}
/// On the screen, in pixels: left, bottom, width, height.
std::string seen(const Box& box) {
    // toInt cuts off the fraction, so the added half rounds positive values to the nearest pixel.
    const auto corners = box.corners();
    return text({corners[0].x + 0.5f, corners[0].y + 0.5f, corners[2].x - corners[0].x + 0.5f, corners[2].y - corners[0].y + 0.5f});
}

}  // namespace

TEST_F(Windows, AnchorsHoldOnEveryScreen) {
    const Handle<Box> corner = box(canvas), stretched = box(canvas), inner = box(stretched);
    corner->anchorLow = corner->anchorHigh = vec2{1, 1};
    corner->pivot = vec2{1, 1};
    // With anchors and pivot all in the upper right corner, the offset is the gap to that corner.
    // At scale 1.44 the right edge lies at 2400 - 28.8 and the width is 144, so the left edge is
    // 2227.2, shown as 2227.
    corner->offset = vec2{-20, -10};
    corner->extra = vec2{100, 50};
    stretched->fill({100, 0, 100, 75});
    // Half the parent's width and half its height, starting from the middle of its lower edge. At
    // 1334 x 750 that is 1134 / 2 = 567 wide from 100 + 567 = 667.
    inner->anchorLow = vec2{0.5f, 0}, inner->anchorHigh = vec2{1, 0.5f}, inner->extra = vec2{};
    struct Case { int width, height; const char *corner, *stretched, *inner; };
    for (const Case& one : {Case{1334, 750, "1214 690 100 50", "100 0 1134 675", "667 0 567 338"},
                            Case{2400, 1080, "2227 994 144 72", "144 0 2112 972", "1200 0 1056 486"},
                            Case{1024, 768, "932 722 77 38", "77 0 870 710", "512 0 435 355"}}) {
        setScreen(one.width, one.height);
        EXPECT_EQ(seen(*corner), one.corner) << one.width;
        EXPECT_EQ(seen(*stretched), one.stretched) << one.width;
        EXPECT_EQ(seen(*inner), one.inner) << one.width;
    }
}

TEST_F(Windows, GroupsPlaceTheirChildrenAndGrowWithThem) {
    const Handle<Box> panel = box(canvas), list = box(panel);
    panel->extra = vec2{400, 300};
    panel->node->add<GridLayout>()->cell = vec2{90, 40};
    const Handle<GridLayout> grid = panel->node->get<GridLayout>();
    grid->gap = vec2{10, 10};
    grid->margin = vec4{5, 0, 5, 20};
    const Handle<Box> second = box(panel), hidden = box(panel), last = box(panel), below = box(panel);
    hidden->node->setActive(false);
    const auto placeIn = [](const Box& box) {
        // Measured from the parent's pivot, so values left of it or below it are negative. There
        // the half and the cut towards zero show one more than the true whole number: -195 becomes
        // -194.
        const vec3 low = box.node->parent()->toLocal(box.corners()[0]);
        return text({low.x + 0.5f, low.y + 0.5f, box.size().x, box.size().y});
    };
    // The panel reaches from -200 to 200 and up to 150. The left margin of 5 gives x = -195, and
    // the upper margin of 20 with a cell of 40 gives y = 150 - 20 - 40 = 90.
    EXPECT_EQ(placeIn(*list), "-194 90 90 40");
    EXPECT_EQ(placeIn(*second), "-94 90 90 40");
    // The hidden box takes no cell, so the last one stands third, at -195 + 2 * 100 = 5.
    EXPECT_EQ(placeIn(*last), "5 90 90 40");
    grid->columns = 2;
    // Two columns push the fourth visible box into the second row, 40 + 10 below the first.
    EXPECT_EQ(placeIn(*below), "-94 40 90 40");
    panel->node->add<FitContent>();
    // Width 5 + 90 + 10 + 90 + 5 = 200, height 20 + 40 + 10 + 40 = 110, spread evenly around the
    // pivot. The fifth box shown below opens a third row and adds 50.
    EXPECT_EQ(text(panel->rect()), "-100 -55 200 110");
    hidden->node->setActive(true);
    EXPECT_EQ(text(panel->rect()), "-100 -80 200 160");

    // A column in which one entry grows pushes the others down.
    destroyNow(panel->node);
    const Handle<Box> column = box(canvas), upper = box(column), lower = box(column);
    column->node->add<FitContent>();
    column->node->add<LineLayout>()->vertical = true;
    EXPECT_EQ(text(column->rect()), "-50 -100 100 200");
    upper->extra = vec2{160, 150};
    // The column is as wide as its widest entry and as high as both together, 150 + 100. No frame
    // is drawn in between: reading the rectangle is enough to bring it up to date.
    EXPECT_EQ(text(column->rect()), "-80 -125 160 250");
    EXPECT_EQ(placeIn(*lower), "-79 -124 100 100");
}

TEST_F(Windows, PositionAndOffsetAreOneTruth) {
    setScreen(1334, 750);
    const Handle<Box> one = box(canvas);
    one->anchorLow = one->anchorHigh = vec2{0, 0};
    one->offset = vec2{10, 20};
    // The lower left corner of the canvas lies at (-667, -375) from its middle, and the offset is
    // added to that. Setting the position to zero below must turn the sum around and give (667,
    // 375).
    EXPECT_EQ(one->node->localPosition(), (vec3{-657, -355, 0}));
    one->node->setLocalPosition({0, 0, 5});
    EXPECT_EQ(one->offset(), (vec2{667, 375}));
    setScreen(2668, 1500);                             // twice the size: the offset stays
    EXPECT_EQ(one->offset(), (vec2{667, 375}));
    EXPECT_EQ(clone(one->node, canvas->node, Keep::local)->box()->offset(), (vec2{667, 375}));
    // The middle of the doubled screen, which is where the box has its pivot.
    EXPECT_EQ(*toLocal(*one, {1334, 750}), vec2{});
    one->node->setLocalScale({0, 1, 1});
    EXPECT_FALSE(toLocal(*one, {1334, 750}));          // squeezed flat: no screen point shows it
}

/// Whatever is written, and in whichever order it is read: a fresh layout of everything comes to the same.
TEST_F(Windows, ReadingAfterEachWriteEqualsTheDrawnFrame) {
    // The fixed seed repeats the same run, so a step and box named in a failure can be found
    // again.
    std::mt19937 random(4);
    const auto roll = [&](int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); };
    const auto number = [&] { return static_cast<float>(roll(200) - 50); };
    std::vector<Handle<Box>> boxes{canvas};
    for (int i = 0; i < 60; ++i) {
        // The parent is drawn from the boxes made so far, so the tree can grow deep but not into a
        // circle.
        boxes.push_back(box(boxes[static_cast<size_t>(roll(static_cast<int>(boxes.size())))]));
        // No box gets both kinds of group: i % 6 == 1 leaves 1 when divided by 3, while i % 9 == 2
        // leaves 2. FitContent may join either, as at 1 and 29, or stand alone, as at 8.
        if (i % 6 == 1) boxes.back()->node->add<LineLayout>()->vertical = i % 4 == 1;
        if (i % 9 == 2) boxes.back()->node->add<GridLayout>();
        if (i % 7 == 1) boxes.back()->node->add<FitContent>();
    }
    constexpr int sizes[][2] = {{1334, 750}, {2400, 1080}, {1024, 768}};
    for (int step = 0; step < 600; ++step) {
        if (step % 50 == 0) setScreen(sizes[step / 50 % 3][0], sizes[step / 50 % 3][1]);
        // Index 0 is the canvas, which the sheet sizes, so writes go to the 60 boxes below it.
        const Handle<Box> one = boxes[1 + static_cast<size_t>(roll(60))];
        switch (roll(7)) {
            // number() runs from -50 to 149, so the extra size lies between 10 and 209.
            case 0: one->extra = vec2{number() + 60, number() + 60}; break;
            case 1: one->offset = vec2{number(), number()}; break;
            // The low anchor is written with at most 0.5 upwards and the high one with at least
            // 0.5, so these writes cannot cross them.
            case 2: one->anchorLow = vec2{0, 0.25f * static_cast<float>(roll(3))}; break;
            case 3: one->anchorHigh = vec2{1, 0.5f + 0.25f * static_cast<float>(roll(3))}; break;
            case 4: one->pivot = vec2{0.5f * static_cast<float>(roll(3)), 0.5f}; break;
            case 5: one->node->setActive(!one->node->active()); break;
            case 6: one->node->setIndex(roll(3)); break;
        }
        (void)boxes[static_cast<size_t>(roll(61))]->rect();
        // Nine writes out of ten go unchecked, so that changes pile up with just one random read
        // after each.
        if (step % 10) continue;
        std::vector<vec3> now, fresh;
        // These corners must be read before everything is marked, for they are what the layout
        // makes of the piled-up changes. Marking every box and drawing a frame then gives the
        // fresh layout to compare with.
        for (const Handle<Box>& each : boxes) now.push_back(each->corners()[2]);
        for (const Handle<Box>& each : boxes) each->mark();
        engine.frame();
        for (const Handle<Box>& each : boxes) fresh.push_back(each->corners()[2]);
        for (size_t i = 0; i < boxes.size(); ++i) ASSERT_LT(distance(now[i], fresh[i]), 0.05f) << "step " << step << ", box " << i;
    }
}
