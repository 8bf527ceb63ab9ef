#include <gtest/gtest.h>

#include <cmath>

#include "core/clock.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "platform/sdk.h"
#include "resources/manager.h"
#include "ui/effects/colours.h"
#include "ui/effects/fades.h"
#include "ui/effects/language.h"
#include "ui/effects/pictures.h"
#include "ui/effects/rich_text.h"
#include "ui/effects/shapes.h"
#include "ui/effects/states.h"
#include "ui/effects/tilt.h"

using namespace engine;

struct Effects : testing::Test {
    Engine engine{{.step = 0.05}};
    Handle<Node> sheet;
    Effects() {
        registerResourceTypes();
        sheet = newNode("sheet");
        sheet->add<Box>();
        sheet->add<Sheet>();
        engine.frame();
    }
    ~Effects() override { input::reset(); }
    /// A picture of 100 by 50 around its place.
    Handle<SpritePicture> picture(Handle<Node> parent = {}) {
        const Handle<Node> node = newNode("picture", parent ? parent : sheet);
        node->add<Box>()->setSize({100, 50});
        return node->add<SpritePicture>();
    }
    void frames(int count) { for (int i = 0; i < count; ++i) engine.frame(); }
};

TEST_F(Effects, ColoursRunOverPictures) {
    const Handle<SpritePicture> strips = picture();
    strips->colour = Colour{1, 1, 1, 0.5f};
    const Colour red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    strips->node->add<ColorImage>()->colors = {{red, red, blue, blue}, {blue, blue, red, red}};
    strips->markShape();
    ASSERT_EQ(strips->shape().vertices.size(), 8u);
    EXPECT_EQ(strips->shape().vertices[3].position.x, 0);        // the strips meet in the middle
    for (const Vertex& vertex : strips->shape().vertices) EXPECT_EQ(vertex.colour.a, 0.5f);

    const Handle<SpritePicture> across = picture();
    const Handle<UIGradient> gradient = across->node->add<UIGradient>();
    gradient->colorSpace = ColorSpace::AsIs, gradient->angle = 90;
    gradient->topColor = red, gradient->bottomColor = blue;
    for (const Vertex& vertex : across->shape().vertices) EXPECT_NEAR(vertex.colour.r, vertex.position.x < 0 ? 0 : 1, 1e-5f);

    const Handle<SpritePicture> stops = picture();
    const Handle<UIMultiGradient> many = stops->node->add<UIMultiGradient>();
    many->colorSpace = ColorSpace::AsIs;
    many->colors = {{red, 0}, {Colour::white(), 0.5f}, {blue, 1}};
    stops->markShape();
    EXPECT_EQ(stops->shape().triangles().size(), 24u);
    for (const Vertex& vertex : stops->shape().vertices)
        EXPECT_EQ(vertex.colour, vertex.position.y > 1 ? red : vertex.position.y < -1 ? blue : Colour::white());
}

TEST_F(Effects, AHexagonHasACornerForEachValue) {
    const Handle<SpritePicture> shown = picture();
    shown->node->box()->setSize({100, 86.6f});
    const Handle<HexagonImage> chart = shown->node->add<HexagonImage>();
    for (int i = -1; i < 7; ++i) chart->SetValue(i, 1.7f);
    EXPECT_EQ(shown->shape().vertices.size(), 18u);
    EXPECT_NEAR(shown->shape().vertices[0].position.x, -25, 0.01f);
    EXPECT_NEAR(shown->shape().vertices[0].position.y, 43.3f, 0.01f);

    chart->type = HexagonImage::Type::Line;
    ASSERT_EQ(shown->shape().vertices.size(), 36u);
    const vec3 outer = shown->shape().vertices[0].position, inner = shown->shape().vertices[2].position;
    EXPECT_NEAR(distance(outer, inner), 2 / std::sin(60 * radians), 0.01f);
    EXPECT_LT(length(inner), length(outer));

    chart->type = HexagonImage::Type::Multi;
    for (int i = 0; i < 6; ++i) chart->SetValue(i, 0);           // a footballer who can do nothing
    EXPECT_EQ(shown->shape().vertices.size(), 54u);
    for (const Vertex& vertex : shown->shape().vertices) EXPECT_TRUE(std::isfinite(vertex.position.x));
}

TEST_F(Effects, AGlowFadesWithTheDistanceAndACornerCanBePulled) {
    const Handle<SpritePicture> letter = picture();
    const Handle<UIFadeShadow> glow = letter->node->add<UIFadeShadow>();
    glow->left = 5;
    const std::vector<Vertex>& all = letter->shape().vertices;
    ASSERT_EQ(all.size(), 24u);
    const std::pair<float, float> copies[] = {{-52, 0.6f}, {-54, 0.2f}, {-56, 0}, {-50, 1}};
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_EQ(all[6 * i].position.x, copies[i].first);
        EXPECT_NEAR(all[6 * i].colour.a, copies[i].second, 1e-5f);
    }

    const Handle<SpritePicture> bent = picture();
    bent->node->add<UIMeshMod>();
    bent->shape();
    bent->node->child("__MOD__2")->setLocalPosition({60, 25, 0});
    frames(1);
    EXPECT_EQ(bent->shape().vertices[2].position, (vec3{60, 25, 0}));
    destroyNow(bent->node->child("__MOD__0"));
    frames(1);
    bent->shape();
    EXPECT_TRUE(bent->node->child("__MOD__0"));
}

TEST_F(Effects, GroupsInsideGroups) {
    const Handle<Node> window = newNode("window", sheet), part = newNode("part", window);
    const Handle<SpritePicture> outside = picture(window), inside = picture(part);
    inside->setDrawAlpha(0.8f);
    const Handle<UIAlpha> outer = window->add<UIAlpha>(), inner = part->add<UIAlpha>();
    outer->Value = inner->Value = 0.5f;
    frames(3);
    EXPECT_NEAR(outside->drawAlpha(), 0.5f, 1e-5f);
    EXPECT_NEAR(inside->drawAlpha(), 0.8f * 0.25f, 1e-5f);
    outer->disable = true;
    frames(2);
    EXPECT_NEAR(inside->drawAlpha(), 0.8f * 0.5f, 1e-5f);
    inside->setDrawAlpha(1);                                     // the mark of a switch that is on now
    inner->Value = 1;
    frames(1);
    EXPECT_NEAR(inside->drawAlpha(), 1, 1e-5f);
    inner->Value = 0;
    frames(1);
    inside->setDrawAlpha(0);                                     // off again, while nobody sees it
    inner->Value = 1;
    frames(1);
    EXPECT_EQ(inside->drawAlpha(), 0);
    inside->setDrawAlpha(0.8f);
    destroyNow(inner);
    EXPECT_NEAR(inside->drawAlpha(), 0.8f, 1e-5f);

    UIFadeOut::fadeOut(part, 0.5f);
    frames(5);
    EXPECT_GT(inside->drawAlpha(), 0.2f);
    UIFadeOut::fadeAuto(part, 0.5f);                             // back again, half-way
    frames(14);
    EXPECT_NEAR(inside->drawAlpha(), 0.8f, 1e-5f);
}

TEST_F(Effects, ARowThatCannotBeChosenIsDarkFromTheStart) {
    const Handle<SpritePicture> row = picture();
    row->colour = Colour{1, 0.5f, 0, 1};
    const Handle<UIDark> dark = row->node->add<UIDark>();
    dark->value = 1;
    frames(2);
    EXPECT_NEAR(row->colour().g, 0.3f, 1e-5f);
    EXPECT_NEAR(row->colour().a, 0.1f, 1e-5f);
    dark->value = 0;
    frames(1);
    EXPECT_EQ(row->colour(), (Colour{1, 0.5f, 0, 1}));
}

TEST_F(Effects, OneMaterialWinsAndTheGraphicGetsItsOwnBack) {
    const Handle<SpritePicture> shown = picture();
    const Asset<Material> own = makeAsset<Material>(Shader::plain()), mask = makeAsset<Material>(*own), tint = makeAsset<Material>(*own);
    shown->material = own;
    UICustomMaterial& custom = UICustomMaterial::of(*shown);
    custom.setUIColorMaterial(tint);
    custom.setFadeMaskMaterial(mask);
    EXPECT_EQ(shown->material, tint);
    custom.setUIColorMaterial(nullptr);
    EXPECT_EQ(shown->material, mask);
    custom.setFadeMaskMaterial(nullptr);
    EXPECT_EQ(shown->material, own);
}

TEST_F(Effects, APartThatOpensLaterIsTintedAndGetsItsOwnMaterialBack) {
    const Handle<Node> part = newNode("part", sheet);
    const Handle<SpritePicture> shown = picture(part);
    const Asset<Material> own = makeAsset<Material>(Shader::plain());
    shown->material = own;
    part->setActive(false);
    const Handle<UIColor> tint = part->add<UIColor>();
    tint->color = Colour{1, 0.5f, 0, 1};
    part->setActive(true);
    frames(2);
    EXPECT_NE(shown->material, own);
    tint->setOn(false);
    frames(1);
    EXPECT_EQ(shown->material, own);
}

TEST_F(Effects, StarsStandInTheMiddle) {
    const Handle<UIStar> stars = newNode("stars", sheet)->add<UIStar>();
    stars->front = picture(stars->node)->node, stars->back = picture(stars->node)->node;
    const struct { float value; std::vector<float> places; float filled; } cases[] = {
        {2.5f, {-40, 0, 40}, 0.5f}, {3, {-40, 0, 40}, 0}, {0.3f, {0}, 0.3f}, {0, {}, 0}, {-1, {}, 0}};
    for (const auto& each : cases) {
        stars->setValue(each.value);
        std::vector<float> places;
        for (int i = 0; i < stars->node->childCount(); ++i)
            if (const Handle<Node> star = stars->node->child(i); star->active() && star != stars->back) places.push_back(star->box()->offset().x);
        std::ranges::sort(places);
        EXPECT_EQ(places, each.places) << each.value;
        EXPECT_EQ(stars->front->active(), each.filled > 0);
        EXPECT_NEAR(stars->front->active() ? stars->front->get<SpritePicture>()->filled() : 0, each.filled, 1e-5f);
    }
}

TEST_F(Effects, FramesOfASheetInTheirOrder) {
    const Handle<TexturePicture> shown = newNode("film", sheet)->add<TexturePicture>();
    shown->node->add<Box>();
    const Handle<UISeqRawImageUV> film = shown->node->add<UISeqRawImageUV>();
    film->row = film->column = 2, film->fps = 0;
    film->setOn(false), film->setOn(true);
    std::vector<vec2> cells;
    for (int i = 0; i < 5; ++i, frames(1)) cells.push_back({shown->part().x, shown->part().y});
    EXPECT_EQ(cells, (std::vector<vec2>{{0, 0}, {0.5f, 0}, {0, 0.5f}, {0.5f, 0.5f}, {0, 0}}));
}

TEST_F(Effects, TheBackgroundFollowsThePhoneAndComesBack) {
    newNode("background", sheet)->add<UIGyroRotaterY>();
    const Handle<UIGyroManager> manager = UIGyroManager::GetInstance();
    const auto hold = [&](float tilt, double seconds) {
        input::inject({.kind = InputEvent::tilted, .at = {tilt, -1}});
        input::beginFrame();
        frames(int(seconds / 0.05));
    };
    hold(0.05f, 0.5);
    EXPECT_EQ(manager->value(), 0);                              // a trembling hand
    hold(0.3f, 0.1);
    EXPECT_GT(manager->value(), 0.02f);
    EXPECT_LT(manager->value(), 0.3f);
    hold(0.3f, 0.5);
    EXPECT_NEAR(manager->value(), 0.3f, 1e-5f);
    hold(0.3f, 2.5);
    EXPECT_EQ(manager->value(), 0);                              // held still, this is straight
}

TEST_F(Effects, WhoSeesWhat) {
    using Data = UIVisible::VisibleData;
    SdkManager::triedEdition = "kp27xe";
    UIVisible::setRegion("tw");
    const std::pair<Data, bool> cases[] = {
        {{}, true},
        {{.visibileType = GameID::Kp27}, false}, {{.visibileType = GameID::Kp27xe}, true}, {{.visiblePlantform = Plantform::iOS}, false},
        {{.region = "cn,tw", .regionMatchPass = false}, false}, {{.region = "cn,us", .regionMatchPass = false}, true},
        {{.region = "cn,tw"}, true}, {{.region = "cn,t"}, false},
        {{.appChannelData = AppChannel{true, {"elsewhere"}}}, true}};   // shops count in the domestic edition only
    for (const auto& [data, isSeen] : cases) EXPECT_EQ(UIVisible::isSeen(data), isSeen) << &data - &cases[0].first;
    SdkManager::triedEdition = "kp27";
    EXPECT_FALSE(UIVisible::isSeen({.appChannelData = AppChannel{true, {"elsewhere"}}}));
    SdkManager::triedEdition = "", UIVisible::setRegion("");
}

TEST_F(Effects, EmojisStandForTheirCodes) {
    const struct { const char *text, *laidOut; std::vector<size_t> places; } cases[] = {
        {"Gut #01#02!", "Gut 口口!", {4, 5}}, {"#013", "口3", {0}}, {"#99", "#99", {}},
        {"<color=#012345>#03</color>", "<color=#012345>口</color>", {15}}, {"ö#01", "ö口", {1}}};
    for (const auto& each : cases) {
        std::map<size_t, EmojiTextEffect::EmojiInfo> places;
        EXPECT_EQ(EmojiTextEffect::withPlaceholders(each.text, places), each.laidOut);
        std::vector<size_t> found;
        for (const auto& [place, info] : places) found.push_back(place);
        EXPECT_EQ(found, each.places) << each.text;
    }
}
