// Buttons and other widgets, as fingers find them.
#include "engine/engine.h"
#include "ui/effects/masks.h"
#include "ui/effects/pictures.h"
#include "ui/widgets/drag_item.h"
#include "ui/widgets/gates.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/widgets/holders.h"
#include "ui/widgets/move_wheel.h"
#include "ui/widgets/movers.h"
#include "ui/widgets/stick.h"
#include "ui/widgets/text_checks.h"
#include "ui/widgets/toggles.h"
#include "ui/widgets/zone_button.h"
#include "ui/windows/notices.h"
#include "ui/windows/toggle_menu.h"

using namespace engine;

struct Widgets : testing::Test {
    Engine engine{{.step = 0.02}};
    Handle<Node> sheet = newNode("sheet");
    std::string told;
    Widgets() {
        registerWidgets();
        sheet->add<Box>();
        sheet->add<Sheet>();
        engine.frame();
    }
    Handle<Box> box(vec2 offset, vec2 size, Handle<Node> parent = {}) {
        const Handle<Box> made = newNode("box", parent ? parent : sheet)->add<Box>();
        made->extra = size;
        made->offset = offset;
        return made;
    }
    template <class T> Handle<T> make(vec2 offset = {}, vec2 size = {100, 100}) { return box(offset, size)->node->add<T>(); }
    void pass(int frames) { for (int i = 0; i < frames; ++i) engine.frame(); }
    std::function<void(bool)> tellPress() { return [this](bool pressed) { told += pressed ? "+" : "-"; }; }
    std::string news() { return std::exchange(told, ""); }
    static Touch touch(Handle<Node> node, vec2 from) {
        const vec3 at = node->toWorld({from.x, from.y, 0});
        return {.at = {at.x, at.y}, .start = {at.x, at.y}};
    }
};

TEST_F(Widgets, AHeldButtonLetsGoALittleLaterAndSurvivesBeingSwitchedOffForAMoment) {
    const Handle<UIHoldButton> button = make<UIHoldButton>();
    button->pressFunc = tellPress();
    button->DELAYFRAMECOUNT = 3;
    Touch finger;
    const auto press = [&] { button->pointerEnter(finger), button->pointerDown(finger); };
    const auto lift = [&] { button->pointerUp(finger), button->pointerExit(finger); };
    press(), lift(), pass(2);
    EXPECT_EQ(news(), "+");
    press(), lift(), pass(4);                          // again before it was released
    EXPECT_EQ(news(), "+-");
    press();
    button->node->setActive(false), button->node->setActive(true);
    EXPECT_EQ(news(), "+-+");
    button->node->setActive(false), pass(1), button->node->setActive(true);
    EXPECT_EQ(news(), "-");
    press(), lift();
    button->node->setActive(false), button->node->setActive(true), pass(4);
    EXPECT_EQ(news(), "+-") << "the finger had gone before";
}

TEST_F(Widgets, APressIsEitherAClickOrHeld) {
    const Handle<UIClickOrPressButton> button = make<UIClickOrPressButton>();
    const Connection presses = button->addListener(tellPress()), clicks = button->clicked.add([&] { told += "c"; });
    Touch finger;
    const auto press = [&](int frames) {
        button->pointerDown(finger);
        pass(frames);
        button->pointerUp(finger), button->pointerClick(finger), button->pointerExit(finger);
        return news();
    };
    EXPECT_EQ(press(10), "c");
    EXPECT_EQ(press(11), "+-");
    button->needMultiInvokePress = true;
    EXPECT_EQ(press(42), "++c");                       // after 30 frames, and after 11 more
}

TEST_F(Widgets, TheBackKeyPressesTheButtonThatCameLast) {
    std::vector<Connection> clicks;
    std::vector<Handle<Node>> nodes;
    for (const char* name : {"a", "b"}) {
        const Handle<PushButton> button = make<PushButton>();
        clicks.push_back(button->clicked.add([this, name] { told += name; }));
        button->node->add<UIEscButton>();
        nodes.push_back(button->node);
    }
    UIEscButton::Excute();
    nodes[1]->setActive(false);
    UIEscButton::Excute();
    destroy(nodes[0]), pass(1);
    UIEscButton::Excute();
    EXPECT_EQ(news(), "ba");
}

TEST_F(Widgets, TheBackKeyThatEndsTypingLeadsNowhere) {
    const Handle<TextField> field = make<TextField>();
    const auto isAsked = [](bool presses) {            // in the order of a frame
        if (presses) input::inject({.kind = InputEvent::keyDown, .text = "escape"});
        else input::inject({.kind = InputEvent::keyUp, .text = "escape"});
        input::beginFrame();
        ui::takeInput();
        return UIEscButton::isAsked();
    };
    field->focus();
    EXPECT_FALSE(isAsked(false));
    EXPECT_FALSE(isAsked(true));
    EXPECT_FALSE(field->isFocused());
    EXPECT_FALSE(isAsked(false));
    EXPECT_TRUE(isAsked(true));
    input::reset();
}

TEST_F(Widgets, AWheelOfMovesTellsTheOneThatTheFingerWentTo) {
    const Handle<Box> place = box({}, {10, 10}), wheel = box({}, {400, 400}, place->node);
    std::vector<UIDragButton_Spmove::Unit> units;
    for (const vec2 at : {vec2{0, 100}, {-100, 0}, {0, -100}, {100, 0}}) {
        const Handle<SpritePicture> picture = box(at, {40, 40}, wheel->node)->node->add<SpritePicture>();
        units.push_back({.img = picture, .code_logic = int(units.size()) + 1});
    }
    place->node->setActive(false);                     // it measures its pictures when it wakes up
    const Handle<UIDragButton_Spmove> moves = place->node->add<UIDragButton_Spmove>();
    moves->childRoot = wheel->node;
    moves->units = units;
    place->node->setActive(true);
    int code = -1;
    const Connection listening = moves->Handler_Code.add([&](int now) { code = now; });
    const struct { vec2 way; int code; } cases[] = {
        {{0, 100}, 1}, {{20, 100}, 1}, {{-20, 100}, 1}, {{-100, 0}, 2}, {{0, -163}, 3}, {{100, -5}, 4}, {{0, 66}, 0}, {{0, 170}, 0}};
    for (const auto& each : cases) {
        Touch finger{.at = {600, 300}};
        moves->pointerDown(finger);
        finger.at = finger.at + each.way;
        moves->pointerDrag(finger);
        moves->pointerUp(finger);
        EXPECT_EQ(code, each.code) << each.way.x << ", " << each.way.y;
    }
}

TEST_F(Widgets, WhatAFingerPicksUpFallsWhereItIsLetGoAndAFlickPicksUpNothing) {
    const Handle<UIDragItem> card = make<UIDragItem>();
    const Handle<UIDragDrop> place = make<UIDragDrop>({200, 0});
    card->onGetParam = [] { return std::any(std::string("Muller")); };
    place->onDragDrop = [&](const std::any& what) { told += std::any_cast<std::string>(what); };
    for (const auto& [way, dropped] : {std::pair(30, "Muller"), std::pair(80, "")}) {      // pixels until the drag begins
        pass(1);
        Touch finger{.dragged = card->node, .time = float(frameClock.unscaledNow) - 1};
        card->pointerDown(finger);
        finger.at.x += float(way);
        card->pointerDragStart(finger);
        place->pointerDrop(finger);
        card->pointerUp(finger);
        EXPECT_EQ(news(), dropped) << way;
    }
}

TEST_F(Widgets, APanelStaysInItsArea) {
    const Handle<UIDragMover2> panel = make<UIDragMover2>({}, {100, 50});
    panel->dragArea = box({}, {300, 200});
    vec2 place;
    const Connection moves = panel->dragFunc.add([&](float x, float y) { place = {x, y}; });
    Touch finger = touch(panel->node, {40, 0});
    panel->pointerDown(finger);
    finger.at = finger.at + vec2{30, 500};
    panel->pointerDrag(finger);
    EXPECT_EQ(place, vec2(30, 75));
    EXPECT_EQ(panel->node->box()->offset(), place);
}

TEST_F(Widgets, TextsLoseTheLettersThatNobodyMayWrite) {
    const Handle<InputFieldVerify> check = make<TextField>()->node->add<InputFieldVerify>();
    check->ignoreSpaceChar = check->noSpecialSymbol = true;
    check->created();
    const struct { const char *text, *allowed; } cases[] = {
        {"a;b c", "abc"}, {"\u00e9\u4e01", "\u00e9\u4e01"}, {"x\U0001F600y", "xy"}, {"\u2701\u2702\u27B0\u27B1", "\u2701\u27B1"}};
    for (const auto& each : cases) EXPECT_EQ(check->cleaned(each.text), each.allowed) << each.text;
}

TEST_F(Widgets, OneOfSeveralIsSeen) {
    const Handle<UIMutexGroup> group = make<UIMutexGroup>();
    for (int i = 0; i < 3; ++i) group->Childs.push_back(box({}, {10, 10})->node);
    const auto seen = [&] {
        pass(1);
        std::string all;
        for (const Handle<Node>& child : group->Childs) all += child->active() ? "1" : "0";
        return all;
    };
    EXPECT_EQ(seen(), "000");
    group->CurrentState = 2;
    EXPECT_EQ(seen(), "010");
    group->Childs[0]->setActive(true);                 // nothing changes until the state does
    EXPECT_EQ(seen(), "110");
    group->CurrentState = 4;
    EXPECT_EQ(seen(), "000");
}

TEST_F(Widgets, AButtonForALockedFunctionOnlySaysSo) {
    const Handle<FunctionButton> button = make<FunctionButton>();
    const Connection clicks = button->clicked.add([&] { told += "c"; });
    const Connection tips = NoticeModule::Instance().floatTipsContent.addListener([&](const std::string&) { told += "t"; });
    Touch finger;
    button->pointerClick(finger);                      // nobody has opened it
    button->pointerSubmit(finger);
    EXPECT_EQ(news(), "tt");
}

TEST_F(Widgets, AColumnIsAsHighAsWhatIsSeenInIt) {
    const Handle<RectTransformResizer> column = make<RectTransformResizer>();
    column->vertical = true;
    std::vector<Handle<Box>> parts;
    for (int i = 0; i < 3; ++i) parts.push_back(box({}, {60, 40}, column->node));
    pass(1);
    EXPECT_EQ(parts[2]->node->localPosition().y, -100);
    EXPECT_EQ(column->node->box()->size(), vec2(100, 150));
    parts[1]->node->setActive(false);
    pass(1);
    EXPECT_EQ(parts[2]->node->localPosition().y, -50);
    EXPECT_EQ(column->node->box()->size(), vec2(100, 100));
}

TEST_F(Widgets, APictureThatATemplateOnlyNamesGoesWithItsView) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        if (path != "ui/stadium.png") return {};
        const std::string png = Texture(1, 1).png();
        return std::vector<uint8_t>(png.begin(), png.end());
    });
    const Handle<TexturePicture> picture = make<TexturePicture>();
    picture->node->setActive(false);
    const Handle<ResourceHolder> holder = picture->node->add<ResourceHolder>();
    holder->texturePath = "ui/stadium";
    picture->node->setActive(true);
    EXPECT_TRUE(picture->texture);
    holder->viewEnds();
    EXPECT_FALSE(picture->texture);
    holder->viewBegins();                              // the window opens again
    EXPECT_TRUE(picture->texture);
    setAssetSource({});
}

TEST_F(Widgets, APictureIsThatOfThePlayersLanguage) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        if (path != "ui/sprite/flag/flag_en.png") return {};
        const std::string png = Texture(1, 1).png();
        return std::vector<uint8_t>(png.begin(), png.end());
    });
    const Handle<SpritePicture> picture = make<SpritePicture>();
    picture->node->setActive(false);
    picture->node->add<ResourceHolder>()->spritePath = "flag_{0}";
    picture->node->setActive(true);
    EXPECT_TRUE(picture->sprite());
    setAssetSource({});
}

/// A template may name the pictures for what stands before the holder, and hold others itself.
TEST_F(Widgets, AHolderBringsWhatItNamesAndLeavesTheRest) {
    setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
        if (!path.ends_with(".png")) return {};
        const std::string png = Texture(1, 1).png();
        return std::vector<uint8_t>(png.begin(), png.end());
    });
    const Handle<SpritePicture> picture = make<SpritePicture>();
    picture->node->setActive(false);
    const Handle<ImageSwitcher> switcher = picture->node->add<ImageSwitcher>();
    picture->node->add<ResourceHolder>()->spritePaths = {"ui/sprite/a/a_1", "ui/sprite/a/a_2"};
    picture->node->setActive(true);
    EXPECT_TRUE(picture->sprite());
    EXPECT_TRUE(switcher->on());

    const Handle<UIParticleSystem> sparks = make<UIParticleSystem>();
    sparks->node->setActive(false);
    sparks->particleTexture = makeAsset<Texture>(1, 1);
    const Handle<ResourceHolder> holder = sparks->node->add<ResourceHolder>();
    holder->spritePath = "ui/sprite/a/a_1";
    sparks->node->setActive(true);
    EXPECT_TRUE(sparks->particleTexture);
    EXPECT_TRUE(sparks->particleSprite);
    setAssetSource({});
}

TEST_F(Widgets, APageOfAMenuMayLeadOnToAnother) {
    registerToggleMenu(), registerUIViews();
    const Handle<Box> place = box({}, {500, 100});
    place->node->add(*findType("UIToggle"));
    const Handle<UIToggle> menu = place->node->get<UIToggle>();
    menu->units.resize(3);
    std::vector<int> open;
    std::function<void()> atShow, atHide;
    const auto once = [](std::function<void()>& act) { if (const auto now = std::exchange(act, nullptr)) now(); };
    menu->onShow = [&](Handle<UIContext>, int index) {
        open.push_back(index);
        once(atShow);
        return std::any(index);
    };
    menu->onHide = [&](const std::any& shown) {
        std::erase(open, std::any_cast<int>(shown));
        once(atHide);
    };
    atShow = [&] { menu->select(2); };
    menu->display({});
    EXPECT_EQ(open, std::vector{2});
    atHide = [&] { menu->select(0); };
    menu->select(1);
    EXPECT_EQ(open, std::vector{0});
    readAssetsFrom("data");                            // with a bar of tabs
    atShow = [&] { menu->defaultIndex = 1, menu->display({0, 1}); };
    menu->display({});
    pass(2);
    EXPECT_EQ(open, std::vector{1});
    EXPECT_EQ(menu->bar()->find("content", Inactive::see)->childCount(), 3) << "the template, and two tabs";
    menu->onHide = nullptr;                            // the menu outlives "open"
    setAssetSource({});
}
