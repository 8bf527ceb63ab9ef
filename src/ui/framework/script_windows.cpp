#include "ui/framework/script_windows.h"

#include "resources/manager.h"
#include "scripting/script_class.h"
#include "ui/framework/ui_manager.h"

using engine::Component;
using engine::Handle;
using engine::Node;

namespace {

std::map<int, CSWindow*>& open() {
    static std::map<int, CSWindow*> windows;
    return windows;
}

/// What a script holds of its window.
struct LuaView {
    int number = 0;
    FIELDS(LuaView, number)

    CSWindow& window() const {
        if (CSWindow* const found = CSWindow::find(number)) return *found;
        throw std::runtime_error("the window has closed");
    }

    Handle<Component> getComponent(const std::string& type, int index) { return window().node(index)->get(type); }
    Handle<Component> getComponent2(const std::string& type, const std::string& key) { return window().context()->getGameObject2(key)->get(type); }
    Handle<Node> getGameObject(int index) { return window().node(index); }
    Handle<Node> getGameObject2(const std::string& key) { return window().context()->getGameObject2(key); }
    void closeSelf() { window().closeSelf(); }
    void setSprite(Handle<engine::SpritePicture> picture, const std::string& name) { if (picture && !name.empty()) picture->sprite = GetSprite(name); }
    void setTexture2D(Handle<engine::TexturePicture> picture, const std::string& name) {
        if (!picture || name.empty()) return;
        picture->texture = GetTexture2D(name);
        picture->markAll();
    }
    Handle<Node> instantiate(Handle<Node> original, const std::string& path, Handle<Node> parent) { return ResManger::instantiate(original, path, parent); }
    void destroy(Handle<Node> node) { ResManger::Destroy(node); }

    /// An event calls a function of the window's script, as long as the window is open.
    template <class... Values> void listen(Event<Values...>& event, const ScriptFunction& function) {
        if (!function) return;
        window().gc.addEvent(event.add([number = number, function](const std::type_identity_t<Values>&... values) {
            CSWindow* const window = CSWindow::find(number);
            if (!window) return;
            const LuaUDataGC::Scope scope(window->gc);
            function(ScriptModule{window->module}, values...);
        }));
    }
    void setButtonListener(Handle<engine::PushButton> button, const ScriptFunction& function) { listen(button->clicked, function); }
    void setToggleValueChangedLisener(Handle<engine::Switch> toggle, const ScriptFunction& function) { listen(toggle->changed, function); }
    void setSliderValueChangeLinsener(Handle<engine::Slider> slider, const ScriptFunction& function) { listen(slider->changed, function); }
    void setDropDownValueChanged(Handle<engine::ChoiceBox> box, const ScriptFunction& function) { listen(box->changed, function); }
    void setInputChangedListener(Handle<engine::TextField> field, const ScriptFunction& function) { listen(field->changed, function); }
    void setInputEndListener(Handle<engine::TextField> field, const ScriptFunction& function) { listen(field->ended, function); }
};

void openWindow(const std::string& path) { UIManager::Singleton().openLuaWindow(path); }
void closeWindow(const std::string& path) { UIManager::Singleton().close("UI/" + path); }

}  // namespace

CSWindow* CSWindow::find(int number) {
    const auto found = open().find(number);
    return found == open().end() ? nullptr : found->second;
}

std::unique_ptr<UIWindow> CSWindow::make(const std::string& path) {
    constexpr std::string_view folder = "UI/";
    if (!path.starts_with(folder)) return nullptr;
    std::unique_ptr<CSWindow> window(new CSWindow(path.substr(folder.size())));
    if (!setServiceField(window->module, "cs", LuaView{window->number})) return nullptr;
    return window;
}

static int windowsMade = 0;
CSWindow::CSWindow(std::string module) : module(std::move(module)), number(++windowsMade) { open()[number] = this; }
CSWindow::~CSWindow() { open().erase(number); }

void CSWindow::call(const char* function) {
    const LuaUDataGC::Scope scope(gc);
    callModule(module, function);
}

void CSWindow::onCacheComponents() {
    call("onCacheComponents");
    setServiceField(module, "hadClosed", false);
}

void CSWindow::onClearComponents() {
    gc.onGcUdatas();
    setServiceField(module, "hadClosed", true);
    call("onGCudatas");
}

void offerWindowsToScripts() {
    offerFunctions("LuaUIHelper", {method<&openWindow>("open"), method<&closeWindow>("close")});
    offerRecord<LuaView>({
        method<&LuaView::getComponent>("getComponent"), method<&LuaView::getComponent2>("getComponent2"),
        method<&LuaView::getGameObject>("getGameObject"), method<&LuaView::getGameObject2>("getGameObject2"),
        method<&LuaView::closeSelf>("closeSelf"), method<&LuaView::setSprite>("setSprite"), method<&LuaView::setTexture2D>("setTexture2D"),
        method<&LuaView::instantiate>("instantiate"), method<&LuaView::destroy>("destroy"),
        method<&LuaView::setButtonListener>("setButtonListener"),
        method<&LuaView::setToggleValueChangedLisener>("setToggleValueChangedLisener"),
        method<&LuaView::setSliderValueChangeLinsener>("setSliderValueChangeLinsener"),
        method<&LuaView::setDropDownValueChanged>("setDropDownValueChanged"),
        method<&LuaView::setInputChangedListener>("setInputChangedListener"),
        method<&LuaView::setInputEndListener>("setInputEndListener")});
}
