// Pictures that the game puts together itself: kits, shirt numbers and names, emblems and faces.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "match/small_match.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "modules/show/player_models.h"
#include "presentation/looks/faces.h"
#include "presentation/looks/shirt_numbers.h"
#include "presentation/stadium_screen.h"
#include "presentation/texture_animation.h"

struct Looks : testing::Test {
    engine::Engine engine{{.step = 1.0 / 60}};
    Looks() { engine::readAssetsFrom("data"); }
};

TEST_F(Looks, AKitIsPaintedInItsSevenColours) {
    std::vector<Colour> colours;
    for (int i = 0; i < 7; ++i) colours.push_back({float(i) / 10, 1, 0, 1});
    XCloth2D kit(2, 4);
    kit.setLayers(0, 0, std::array{1.f, 0.f, 0.f});
    kit.setLayers(1, 0, std::array{0.8f, 0.f, 0.2f});
    kit.setLayers(0, 2, std::array{0.f, 0.f, 0.f, 1.f});            // shares its word with the shirt's first pixel
    const Bytes file = kit.toBytes();
    const ResManger::Texture painted = XCloth2D(file).parseWithoutCompressAndReadable(colours);
    EXPECT_NEAR(painted->pixel(0, 0).r, 0, 0.01f);
    EXPECT_NEAR(painted->pixel(1, 0).r, 0.04f, 0.01f);              // a fifth of the third colour
    EXPECT_NEAR(painted->pixel(0, 2).r, 0.6f, 0.01f);
    EXPECT_EQ(painted->pixel(1, 3), Colour::white());               // nobody has dyed it

    std::vector<Colour> pixels = painted->pixels();
    colours[0] = colours[6] = {0, 0, 1, 1};
    kit.parse(colours, pixels, 6);
    EXPECT_EQ(pixels[0].b, 0) << "a change of the socks leaves the shirt alone";
    kit.parse(colours, pixels, 0);
    EXPECT_EQ(pixels[0].b, 1);

    EXPECT_THROW(XCloth2D(std::span(file).first(file.size() - 1)), std::runtime_error);
    EXPECT_THROW(XCloth2D(Bytes{255, 255, 255, 255, 1, 0, 0, 0}), std::runtime_error);
}

TEST_F(Looks, DigitsStandInTheMiddleOfTheShirt) {
    const auto edges = [](int number) {
        const ResManger::Texture picture = XClothNumber2DNoGC::Get(1, number).AlbedoTex;
        int first = 256, last = -1;
        for (int x = 0; x < 256; ++x)
            for (int y = 0; y < 256; ++y)
                if (picture->pixel(x, y).a > 0) first = std::min(first, x), last = x;
        return std::pair(first, last);
    };
    for (const int number : {8, 88, 188}) {            // of three digits, the last two
        const auto [first, last] = edges(number);
        EXPECT_NEAR(first + last, 255, 2) << number;
        EXPECT_NEAR(last - first, number < 10 ? 70 : 165, 12) << number;
    }
    const std::weak_ptr ten = XClothNumber2DNoGC::Get(1, 10).AlbedoTex;
    XClothNumber2DNoGC::Get(1, 11);
    EXPECT_EQ(XClothNumber2DNoGC::Get(1, 10).AlbedoTex, ten.lock());
    XClothNumber2DNoGC::Get(1, 12);
    EXPECT_FALSE(ten.expired()) << "it was asked for after 11";
    XClothNumber2DNoGC::Get(1, 13);
    EXPECT_TRUE(ten.expired());
}

TEST_F(Looks, NamesAreWrittenWithoutTheLobby) {
    ClothModule& cloth = ClothModule::Instance();
    const ResManger::Texture name = cloth.GetClothNameTexture2D(1, "Ana-Lu. Ro");
    EXPECT_EQ(name->width(), 7 * cloth.GetClothNameTexture2D(1, "A")->width());
    EXPECT_FALSE(cloth.GetClothNameTexture2D(1, ""));
    EXPECT_FALSE(ClothModule::GetCloth2D("../matches/derby"));
}

TEST_F(Looks, NoShirtShowsThroughAnEmblem) {
    const std::vector<colour> floor{{1, 0, 0, 1}, {0, 0, 1, 1}}, pattern{{1, 1, 1, 1}, {0, 1, 0, 1}};
    const ResManger::Texture emblem = TeamEmblemModule::loadEmblemfloor("roundel", "lighthouse", floor, pattern, 250, 0, 0, 0.72f, true);
    ASSERT_TRUE(emblem);
    ASSERT_EQ(emblem->width(), 256);
    for (int x = 64; x < 192; ++x)
        for (int y = 64; y < 192; ++y) ASSERT_EQ(emblem->pixel(x, y).a, 1) << x << ' ' << y;
    EXPECT_EQ(emblem->pixel(2, 2).a, 0);
    for (const auto& [asked, given] : {std::pair(192, 128), {400, 512}, {1, 128}, {20000, 0}}) EXPECT_EQ(TeamEmblemModule::getNearSize(asked), given);
}

TEST_F(Looks, HairHasItsColourAndSkinKeepsIts) {
    const PlayerModelDataPack* const model = PlayerModelModule::Instance().getPlayerModelData("101");
    ASSERT_TRUE(model && model->low.faceData);
    PlayerModelFaceTexData face = *model->low.faceData;
    const auto at = [&](int x, int y) { return PinchFaceTextureHelper::getTexture(face.colorTexPack, face, false)->pixel(x, y); };
    constexpr vec2 brow{207, 199}, arm{10, 90};
    const auto seen = [&](vec2 place) { return at(int(place.x), int(place.y)); };
    const Colour skin = seen(arm);
    face.colorShortHair = {100, 50, 25};
    EXPECT_NEAR(seen(brow).r, 200 / 255.f, 0.01f);
    EXPECT_NEAR(seen(brow).b, 50 / 255.f, 0.01f);
    EXPECT_EQ(seen(arm), skin);
}

TEST_F(Looks, FlipBooksWrapOrTurnRound) {
    const auto frames = [](bool isPingpong) {
        AnimatedTextureUVController::Data strip{4, 2, isPingpong, {}, {}, {1, 1}, 0};
        std::string seen;
        for (int tick = 0; tick < 16; ++tick, strip.tick()) seen += char('0' + strip.frame());
        return seen;
    };
    EXPECT_EQ(frames(false), "0011223300112233");
    EXPECT_EQ(frames(true), "0011223221100011");
}

TEST_F(Looks, TheBigScreenFollowsTheGoalsOfItsMatches) {
    engine::registerType<MatchTVInfo>("MatchTVInfo");
    SmallMatch match;
    const auto screen = engine::newNode("screen")->add<MatchTVInfo>();
    const auto a = engine::newNode("a")->add<engine::ShownText>(), b = engine::newNode("b")->add<engine::ShownText>();
    screen->teamAScore = {a, {}}, screen->teamBScore = {b};
    screen->show(match);
    match.TeamB->EventOnGoal(3);
    EXPECT_EQ(std::string(a->text), "0");
    EXPECT_EQ(std::string(b->text), "3");
    screen->validMatchTypes = {MatchTypeEnum::Practice_Newbie};
    screen->show(match);
    match.TeamB->EventOnGoal(4);
    EXPECT_EQ(std::string(b->text), "") << "a dark screen stays dark";
}
