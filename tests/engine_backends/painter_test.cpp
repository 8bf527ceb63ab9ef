// What the painter puts into a picture, seen pixel by pixel. Drawn in memory, so it runs anywhere.
#include <fstream>

#include "core/log.h"
#include "engine/backends/backends.h"

using namespace engine;

// Makes a new material at each call, so that a test can change one, as with the hair below,
// without touching another of the same colour.
static Asset<Material> paint(Colour colour, const char* shader = "unlit") {
    const Asset<Material> material = makeAsset<Material>(shader);
    material->set("_Color", colour);
    return material;
}

// The fixture is built anew for each test, so changes to the stage and the view do not reach the
// next one. The painter is a reference into backends, which must therefore stay declared before
// it.
struct Painted : testing::Test {
    Backends backends = openOffscreen();
    Painter& painter = *backends.painter;
    Stage stage;
    View view;

    static void SetUpTestSuite() {
        // Paths are taken below data/ in the working directory. A file that does not open gives an
        // empty optional, not an empty list of bytes.
        setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            std::ifstream file("data/" + path, std::ios::binary);
            if (!file) return {};
            return std::vector<uint8_t>(std::istreambuf_iterator<char>(file), {});
        });
    }
    // The camera stands ten units before the plane z = 0, and a larger z is further away. The
    // clear colour is black so that a pixel on which nothing was painted can be compared exactly.
    Painted() {
        view.size = {64, 64};
        view.position = {0, 0, -10};
        view.clear = Clear::colour;
        view.colour = Colour::black();
    }
    // Draws one whole frame and reads it after end(). The size given to begin() is that of the
    // view, which at() relies on.
    Texture see() {
        painter.begin(64, 64);
        painter.draw(view, stage);
        painter.end();
        return Texture(painter.read());
    }
    /// The pixel that shows a point of the world.
    Colour at(const Texture& picture, vec3 point) const {
        // The point is projected with the view as it is now, so the view must not move between
        // see() and at().
        const vec3 screen = view.toScreen(point);
        return picture.pixel(toInt(screen.x), toInt(screen.y));
    }
};

static const Colour red = Colour::rgb(0xff0000), green = Colour::rgb(0x00ff00), blue = Colour::rgb(0x0000ff);

TEST_F(Painted, ThingsStandWhereTheCameraSaysAndHideWhatIsBehind) {
    const Asset<Mesh> quad = Mesh::quad();
    const mat4 turnedAway = mat4::place({-2, 0, 0}, quat::euler(0, 180, 0));
    stage.items = {{.mesh = quad, .material = paint(red), .place = mat4::place({2, 1, 0})},
                   {.mesh = quad, .material = paint(green), .place = mat4::place({2.75f, 1, 1})},
                   {.mesh = quad, .material = paint(blue), .place = turnedAway},
                   {.mesh = quad, .material = paint(blue), .place = mat4::place({-2, 2, 0}), .layer = 5}};
    // It is turned away just like the blue quad before it, so the cull mode is what makes the
    // difference.
    const Asset<Material> hair = paint(green);
    hair->set("_CullMode", 0);
    stage.items.push_back({.mesh = quad, .material = hair, .place = mat4::place({-2, -2, 0}, quat::euler(0, 180, 0))});
    // One bit for each layer: this mask has all of them except 5, the layer of the last blue quad.
    view.sees = ~(1u << 5);
    // With one sample or four, points well inside a shape must keep their exact colour; smoothing
    // may change edges alone.
    for (const int samples : {1, 4}) {
        view.samples = samples;
        const Texture picture = see();
        EXPECT_EQ(at(picture, {2, 1, 0}), red) << samples;
        // The green quad stands one unit further back. The line from the camera to x = 3.1 crosses
        // the plane of the red quad at 3.1 * 10 / 11, about 2.82, which must lie past the red
        // edge.
        EXPECT_EQ(at(picture, {3.1f, 1, 1}), green) << samples;
        EXPECT_EQ(at(picture, {-2, 0, 0}), Colour::black()) << "its back is never seen";
        EXPECT_EQ(at(picture, {-2, -2, 0}), green) << "unless its material shows both sides";
        EXPECT_EQ(at(picture, {-2, 2, 0}), Colour::black()) << "in a layer that the camera does not see";
    }
}

TEST_F(Painted, SkinsFollowTheirBonesAndCopiesTheirPlaces) {
    // The left half of the square hangs on one bone, the right half on the other.
    const Asset<Mesh> flag = makeAsset<Mesh>(*Mesh::quad());
    // The inverse takes a vertex into the space of its bone, and the bone then places it. A vertex
    // at x = -0.5 becomes 0 beside the first bone and lands at -3; one at 0.5 lands at 3. The
    // square is stretched between them, and so -2.7, 0 and 2.7 are all red.
    flag->bindPoses = {mat4::place({-0.5f, 0, 0}).inverse(), mat4::place({0.5f, 0, 0}).inverse()};
    // Each vertex gives its full weight to a single bone, so a limit of 1, 2 or 4 weights must
    // lead to the same picture.
    for (const vec3 vertex : flag->vertices) flag->weights.push_back({{1, 0, 0, 0}, {uint8_t(vertex.x > 0), 0, 0, 0}});
    const mat4 bones[] = {mat4::place({-3, 0, 0}), mat4::place({3, 0, 0})};
    stage.items.push_back({.mesh = flag, .material = paint(red), .bones = stage.keep(bones)});
    const mat4 places[] = {mat4::place({-2, 3, 0}), mat4::place({2, 3, 0})};
    // One item is drawn at both places. The gap at x = 0 shows that the copies stay separate and
    // that none is left at the origin.
    stage.items.push_back({.mesh = Mesh::quad(), .material = paint(green), .copies = stage.keep(places)});
    for (const int weights : {1, 2, 4}) {
        stage.quality.skinWeights = weights;
        const Texture picture = see();
        for (const float x : {-2.7f, 0.0f, 2.7f}) EXPECT_EQ(at(picture, {x, 0, 0}), red) << x << " with " << weights;
        EXPECT_EQ(at(picture, {-2, 3, 0}), green);
        EXPECT_EQ(at(picture, {2, 3, 0}), green);
        EXPECT_EQ(at(picture, {0, 3, 0}), Colour::black());
    }
}

TEST_F(Painted, ShadowsFallAlongTheLight) {
    // The quad is turned flat to be the floor, and the camera looks straight down on it.
    stage.items.push_back({.mesh = Mesh::quad(), .place = mat4::place({}, quat::euler(90, 0, 0), {20, 20, 1})});
    stage.items.push_back({.mesh = Mesh::sphere(), .place = mat4::place({0, 2, 0})});
    // The light goes one unit sideways for each unit down. From the sphere at height 2 the shadow
    // therefore falls around x = 2, while x = -2 on the other side stays lit.
    stage.lamps.push_back({.direction = {1, -1, 0}, .strength = 0.4f});
    view.position = {0, 10, 0};
    view.rotation = quat::euler(90, 0, 0);
    for (const Shadow kind : {Shadow::none, Shadow::hard, Shadow::soft}) {
        stage.lamps[0].shadow = kind;
        const Texture picture = see();
        const float inShadow = at(picture, {2, 0, 0}).g, inLight = at(picture, {-2, 0, 0}).g;
        // Without shadows the two points must match, which shows that the difference in the other
        // rounds comes from the shadow and not from the place.
        if (kind == Shadow::none) EXPECT_NEAR(inShadow, inLight, 0.02f);
        else EXPECT_LT(inShadow, inLight - 0.2f) << nameOf(kind);
    }
    stage.lamps[0].lights = 2;                                                 // another layer's
    // This is the point that was lit in every round, so a low value here means that the lamp's
    // light is gone, not that a shadow lies on it.
    EXPECT_LT(at(see(), {-2, 0, 0}).g, 0.6f);
}

TEST_F(Painted, SeeThroughThingsMixFromFarToNearAndMasksCutThem) {
    const auto glass = [](Colour colour) { return paint(colour.withAlpha(0.5f), "ui"); };
    const vec3 large{9, 9, 1};
    // The nearer pane is listed first on purpose. Far to near, green over black gives 0.5 green,
    // and red over that gives 0.5 red and 0.25 green. Drawn as listed, the two values would change
    // places.
    stage.items = {{.mesh = Mesh::quad(), .material = glass(red), .place = mat4::place({0, 0, -1}, {}, large)},
                   {.mesh = Mesh::quad(), .material = glass(green), .place = mat4::place({0, 0, 1}, {}, large)}};
    const Colour mixed = at(see(), {0, 0, 0});
    EXPECT_NEAR(mixed.r, 0.5f, 0.01f);
    EXPECT_NEAR(mixed.g, 0.25f, 0.01f);

    // A mask is a pair of items with the same shape, one that opens it and one that closes it.
    // What it cuts must have an order between the two.
    const auto mask = [&](MaskStep step, int order) {
        return DrawItem{.mesh = Mesh::quad(), .material = glass(blue), .order = order, .maskStep = step};
    };
    // Scaled by five, this quad would cover x = 1.5 too. With a mask depth of 1 it appears just
    // where the mask is open, so that point stays black.
    DrawItem inside{.mesh = Mesh::quad(), .material = paint(blue, "ui"), .place = mat4::place({}, {}, {5, 5, 1}),
                    .order = 1, .maskDepth = 1};
    DrawItem after = inside;
    // Its order comes after the closing step and its depth is 0 again, so the mask at the origin
    // no longer cuts it, although it lies outside.
    after.order = 3, after.maskDepth = 0, after.place = mat4::place({3, 0, 0});
    stage.items = {mask(MaskStep::open, 0), inside, mask(MaskStep::close, 2), after};
    const Texture masked = see();
    EXPECT_EQ(at(masked, {0, 0, 0}), blue);
    EXPECT_EQ(at(masked, {1.5f, 0, 0}), Colour::black());
    EXPECT_EQ(at(masked, {3, 0, 0}), blue);
}

TEST_F(Painted, TargetsAreTexturesForOthers) {
    const Asset<Target> target = takeTarget(32, 32, true, 4);
    View second = view;
    second.target = target;
    second.size = {32, 32};
    second.colour = green;
    // White leaves the colours of the texture as they are, so the green arrives unchanged.
    const Asset<Material> screen = paint(Colour::white());
    screen->set("_MainTex", target);
    stage.items.push_back({.mesh = Mesh::quad(), .material = screen});
    painter.begin(64, 64);
    // The target has to be filled before the view that shows it is drawn; both happen in one
    // frame. The stage is empty, so the target holds nothing but its green clear colour.
    painter.draw(second, {});
    painter.draw(view, stage);
    painter.end();
    EXPECT_EQ(at(Texture(painter.read()), {}), green);
    // A part of 2 by 3 pixels with four bytes each makes 24 bytes.
    EXPECT_EQ(painter.read(target.get(), {4, 4, 2, 3}).pixels.size(), 2u * 3 * 4);
}

TEST_F(Painted, BrokenThingsAreNamedOnceAndLeaveAStandIn) {
    std::vector<std::string> lines;
    // The sink writes into a local list, so the old one is put back before ASSERT_EQ can leave the
    // test.
    const LogSink before = setLogSink([&](LogType, std::string_view line) { lines.emplace_back(line); });
    const Asset<Shader> shader = Shader::parse("broken", "{\n}\nvoid main() {\n    nonsense;\n}\n");
    const Asset<Mesh> mesh = makeAsset<Mesh>(*Mesh::quad());
    mesh->name = "hat";
    // This changes a copy of the quad, so that the other items keep a whole one.
    mesh->sections[0][0] = 77;
    const Asset<Material> material = makeAsset<Material>(shader);
    stage.items = {{.mesh = Mesh::quad(), .material = material, .place = mat4::place({-2, 0, 0})},
                   {.mesh = mesh, .material = paint(red), .place = mat4::place({2, 0, 0})}};
    // The broken things are drawn twice, yet two lines are expected in all: one for the mesh and
    // one for the shader.
    see();
    const Texture picture = see();
    setLogSink(before);
    EXPECT_NE(at(picture, {-2, 0, 0}), Colour::black());
    EXPECT_EQ(at(picture, {2, 0, 0}), red);
    ASSERT_EQ(lines.size(), 2u);
    // Sorting makes the checks independent of which of the two is reported first.
    std::ranges::sort(lines);
    EXPECT_NE(lines[0].find("mesh hat: corner 77"), std::string::npos) << lines[0];
    EXPECT_NE(lines[1].find("shaders/broken.glsl:4"), std::string::npos) << lines[1];
}

TEST_F(Painted, TheDebugGuiLiesOverThePicture) {
    GuiPort& gui = *backends.gui;
    int pressed = 0;
    // The gui is described anew in each frame, between the drawing of the view and the end of the
    // painter's frame, so that it lies on top. The button answers in the frame whose events
    // complete the press.
    const auto frame = [&](const std::vector<InputEvent>& events) {
        painter.begin(64, 64);
        painter.draw(view, stage);
        gui.begin({64, 64}, 0.02f, events);
        if (gui.button({8, 8, 48, 48}, "")) ++pressed;
        gui.line({0, 2}, {64, 2}, red);
        gui.end();
        painter.end();
        return Texture(painter.read());
    };
    const vec2 middle{32, 32};
    const Texture picture = frame({});
    EXPECT_GT(picture.pixel(32, 32).b, 0.1f);
    // The gui counts y from the top and the picture counts its rows from below: the line at 2 lies
    // at 64 - 2 = 62, and row 61 is just under that edge.
    EXPECT_GT(picture.pixel(32, 61).r, 0.4f);                                  // from the upper left
    frame({{.kind = InputEvent::fingerMove, .at = middle}});
    frame({{.kind = InputEvent::fingerDown, .at = middle}});
    EXPECT_TRUE(gui.wantsInput());
    // Down and up come in frames of their own, and the whole press counts once, however many
    // frames it takes.
    frame({{.kind = InputEvent::fingerUp, .at = middle}});
    EXPECT_EQ(pressed, 1);
    frame({{.kind = InputEvent::fingerMove, .at = {3, 3}}});
    frame({{.kind = InputEvent::fingerDown, .at = {3, 3}}});
    frame({});
    EXPECT_FALSE(gui.wantsInput()) << "a finger beside the buttons belongs to the game, also while it moves";
}
