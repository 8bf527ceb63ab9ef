#include "ui/windows/demo.h"

#include "core/format.h"
#include "engine/extensions.h"
#include "ui/framework/windows.h"
#include "ui/lists/container.h"
#include "ui/widgets/movers.h"
#include "ui/windows/colour_panel.h"

using engine::Asset;
using engine::Handle;
using engine::Texture;
using engine::TexturePicture;

namespace DemoPathEnum {
constexpr const char *DemoMainWindow = "Demo/DemoMainWindow", *DemoTextWindow = "Demo/DemoTextWindow", *DemoListWindow = "Demo/DemoListWindow",
    *DemoColorWindow = "Demo/DemoColorWindow", *DemoGestureWindow = "Demo/DemoGestureWindow";
}

namespace {

struct DemoRunner : engine::Component {
    void started() override { UIManager::Singleton().open(DemoPathEnum::DemoMainWindow); }
};

/// Its buttons for texts, lists and colours open a window each; the others are there to be pressed.
struct DemoMainUsageView : UIView {
    void onAddListeners() override {
        constexpr std::pair<int, const char*> windows[] = {
            {0, DemoPathEnum::DemoTextWindow}, {4, DemoPathEnum::DemoListWindow}, {7, DemoPathEnum::DemoColorWindow}};
        for (const auto& [button, path] : windows) onClick(button, [path = path] { UIManager::Singleton().open(path); });
    }
};
struct DemoMainWindow : UIWindow {
    void onOpened() override { showView<DemoMainUsageView>(component<UIContext>(0)); }
};

/// The first thing in each is the button that closes it.
struct ClosableWindow : UIWindow {
    void onAddListeners() override { onClick(0, [this] { closeSelf(); }); }
};

struct DemoListCellView : UIView {
    int mModel = 0;
    void setParam(int model) { mModel = model; }
    void onOpened() override { component<engine::Label>(0)->text = std::to_string(mModel); }
};
struct DemoListWindow : ClosableWindow {
    void onOpened() override {
        constexpr int cells = 1000;
        const Handle<engine::Node> pattern = node(1);
        pattern->setActive(false);
        for (int list = 2; list <= 5; ++list) {        // down, down in a grid, across, across in a grid
            const auto numbers = std::make_shared<UIListCells>();
            for (int i = 0; i < cells; ++i) numbers->push_back(UIListView<DemoListCellView, int>::create(pattern, i));
            component<UIListContainer>(list)->setDatas(numbers);
            component<UIListContainer>(list)->display();
        }
    }
};

/// A square of one hue, from grey to full and from black to bright, and beside it all hues.
struct DemoColorWindow : ClosableWindow {
    float mHValue = 0;
    Asset<Texture> mTextureSB;

    static vec2 sizeOf(const Handle<TexturePicture>& picture) { return picture->node->box()->size(); }
    void onCacheComponents() override {
        const Handle<TexturePicture> hues = component<TexturePicture>(3), square = component<TexturePicture>(1);
        hues->texture = engine::getHTexture2D(toInt(sizeOf(hues).x), toInt(sizeOf(hues).y));
        mTextureSB = engine::makeAsset<Texture>(toInt(sizeOf(square).x), toInt(sizeOf(square).y));
        square->texture = mTextureSB;
    }
    void onAddListeners() override {
        ClosableWindow::onAddListeners();
        listen(component<UITouch>(1)->OnTouch, [this](vec2 at) { chooseShade(at); });
        listen(component<UITouch>(3)->OnTouch, [this](vec2 at) { chooseHue(at); });
    }
    void onOpened() override { chooseShade({}), chooseHue({}); }

    void chooseShade(vec2 at) { component<engine::Box>(2)->node->setLocalPosition(place(1, at)); }
    void chooseHue(vec2 at) {
        mHValue = at.y * 360;
        component<engine::Box>(4)->node->setLocalPosition(place(3, {0, at.y}));
        const int wide = mTextureSB->width(), high = mTextureSB->height();
        std::vector<colour> pixels;
        for (int y = 0; y < high; ++y)
            for (int x = 0; x < wide; ++x) pixels.push_back(Hsv{mHValue / 360, float(x) / float(wide - 1), float(y) / float(high - 1)});
        mTextureSB->setBlock(0, 0, wide, high, pixels);
        mTextureSB->apply();
    }
    vec3 place(int picture, vec2 share) const {
        const engine::Area area = component<TexturePicture>(picture)->node->box()->rect();
        return {area.x + share.x * area.width, area.y + share.y * area.height, 0};
    }
};

}  // namespace

void registerDemoWindows() {
    engine::registerType<DemoRunner>("DemoRunner");
    registerWindow<DemoMainWindow>(DemoPathEnum::DemoMainWindow);
    registerWindow<ClosableWindow>(DemoPathEnum::DemoTextWindow);
    registerWindow<ClosableWindow>(DemoPathEnum::DemoGestureWindow);
    registerWindow<DemoListWindow>(DemoPathEnum::DemoListWindow);
    registerWindow<DemoColorWindow>(DemoPathEnum::DemoColorWindow);
}
