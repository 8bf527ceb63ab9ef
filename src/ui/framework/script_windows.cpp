#include "ui/framework/script_windows.h"

#include "engine/animation.h"
#include "engine/extensions.h"
#include "modules/show/cloth.h"
#include "presentation/showroom.h"
#include "resources/manager.h"
#include "scripting/script_class.h"
#include "ui/effects/films.h"
#include "ui/framework/figures.h"
#include "ui/framework/ui_manager.h"
#include "ui/lists/container.h"
#include "ui/widgets/drag_item.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/widgets/movers.h"
#include "ui/widgets/text_checks.h"

using engine::Component;
using engine::Handle;
using engine::Node;

namespace {

std::map<int, ScriptSide*>& open() {
    static std::map<int, ScriptSide*> sides;
    return sides;
}

/// What a script holds of its view.
struct LuaView {
    int number = 0;
    FIELDS(LuaView, number)

    ScriptSide& side() const {
        if (ScriptSide* const found = ScriptSide::find(number)) return *found;
        throw std::runtime_error("the window has closed");
    }
    UIView& view() const { return side().view; }
    /// Templates differ: scripts ask for parts that only some have.
    static Handle<Component> partOf(Handle<Node> node, const std::string& type) { return node ? node->get(type) : Handle<Component>(); }

    Handle<Component> getComponent(const std::string& type, int index) { return partOf(getGameObject(index), type); }
    Handle<Component> getComponent2(const std::string& type, const std::string& key) { return partOf(getGameObject2(key), type); }
    Handle<Node> getGameObject(int index) { return view().node(index); }
    Handle<Node> getGameObject2(const std::string& key) { return view().context()->getGameObject2(key); }
    void closeSelf() { view().closeSelf(); }
    void showView(const ScriptTable& table, Handle<UIContext> context) { view().showView<CSView>(context, table); }
    void hideView() { view().hideAllView(); }
    Handle<UIContext> getUIPrefab(int index) { return view().context()->getUIPrefab(index); }
    Handle<UIContext> getUIPrefab2(const std::string& key) {
        const Handle<UIPrefab> place = view().context()->getComponent2<UIPrefab>(key);
        const Handle<Node> child = place ? place->checkChild() : Handle<Node>();
        return child ? child->get<UIContext>() : Handle<UIContext>();
    }
    engine::Asset<engine::Sprite> getSprite(const std::string& name) { return GetSprite(name); }
    engine::Asset<engine::Texture> getTexture2D(const std::string& name) { return GetTexture2D(name); }
    ScriptTable getLuaTable() { return side().table; }
    /// Names that begin with "mat_" are those of materials.
    void setSprite(Handle<engine::SpritePicture> picture, const std::string& name) {
        if (!picture || name.empty()) return;
        const bool isMaterial = name.starts_with("mat_");
        picture->material = isMaterial ? ResManger::loadMaterial("material/" + name) : nullptr;
        picture->sprite = isMaterial ? engine::Asset<engine::Sprite>() : GetSprite(name);
    }
    void setTexture2D(Handle<engine::TexturePicture> picture, const std::string& name) {
        if (!picture || name.empty()) return;
        picture->texture = GetTexture2D(name);
        picture->markAll();
    }
    Handle<Node> instantiate(Handle<Node> original, const std::string& path, Handle<Node> parent) { return ResManger::instantiate(original, path, parent); }
    void destroy(Handle<Node> node) { ResManger::Destroy(node); }
    Handle<Node> load(const std::string& path) { return ResManger::loadGameObject(path); }
    engine::Asset<engine::Material> loadMaterial(const std::string& path) { return ResManger::loadMaterial(path); }
    void unloadMaterial(const engine::Asset<engine::Material>& material) { ResManger::unloadMaterial(material); }
    void playAnimatorClip(const std::string& name) {
        if (const Handle<engine::ClipPlayer> player = view().node()->get<engine::ClipPlayer>()) player->play(name);
    }
    void localMoveTransform(Handle<Node> node, vec3 end, float seconds) { if (node->localPosition() != end) engine::tween::move(node, end, seconds); }
    void scaleTransform(Handle<Node> node, vec3 end, float seconds) { engine::tween::scale(node, end, seconds); }
    void localRotateTransform(Handle<Node> node, vec3 end, float seconds) {
        if (node->localEuler() == end) return;
        engine::tween::killAll(node, true);
        engine::tween::rotate(node, end, seconds);
    }
    void addDropDownOption(Handle<engine::ChoiceBox> down, const std::vector<std::string>& texts, bool needClear) {
        if (!down) return;
        std::vector<engine::ChoiceOption> options = needClear ? std::vector<engine::ChoiceOption>() : down->options();
        for (const std::string& text : texts) options.push_back({text, {}});
        down->options = options;
        const Handle<Node> item = down->itemText ? down->itemText->node->parent() : Handle<Node>();
        if (down->list && item && item->box()) down->list->setSize({down->list->size().x, item->box()->size().y * float(texts.size())});
    }

    /// On a spot that the window marks, or at a place in the world.
    static void SetUIModel(ScriptCall& call) {
        const LuaView& self = call.self<LuaView>();
        const auto model = call.take<Handle<Node>>();
        if (!model) return;
        if (call.nextIsSceneObject()) {
            const auto spot = call.take<Handle<Node>>();
            return call.give(UIFigures::SetUIModel(self.view(), model, spot, call.take<float>()));
        }
        const auto place = call.take<vec3>();
        const auto scale = call.take<float>();
        const auto turn = call.take<vec3>();
        const auto layer = call.take<int>();
        call.give(UIFigures::SetUIModel(model, place, scale, turn, layer, call.take<bool>()));
    }
    void SetPlayerModelClothTexture(const engine::Asset<engine::Material>& kit, const std::string& mask,
                                    const std::string& normal, const std::string& specular,
                                    const std::string& classic) {
        UIFigures::SetPlayerModelClothTexture(kit, mask, normal, specular, classic);
    }
    void LoadHighModel(const std::string& modelName, bool isGK, int clothNeckId, const ScriptFunction& callback, int clothTemplateId,
                       const std::vector<int>& replaceIds, const std::string& shoesResName) {
        const ModelRequest asked{.modelName = modelName, .isGK = isGK, .clothNeckId = clothNeckId, .clothTemplateId = clothTemplateId,
                                 .replaceIds = replaceIds, .shoesResName = shoesResName};
        UIFigures::LoadHighModel(view(), asked, onArrival(callback));
    }
    /// What comes in a later frame may find the script gone, or only the window that was at work when it was asked for,
    /// like a list in which the user has just chosen. A row that has scrolled away shows nothing, or something else.
    std::function<void(Handle<Node>)> onArrival(const ScriptFunction& callback) const {
        side().gc.take(callback);
        return [number = number, callback, asked = view().context()](Handle<Node> model) {
            ScriptSide* const side = ScriptSide::find(number);
            if (!side || side->view.context() != asked || !callback) return ResManger::Destroy(model);
            const LuaUDataGC::Scope scope(side->gc);
            callback(model);
        };
    }
    void LoadHallShoesModel(const std::string& name, const ScriptFunction& callback) {
        if (callback) UIFigures::LoadHallShoesModel(view(), name, onArrival(callback));
    }
    /// As a part of the template says, or as the script does: rotation, position and the lamp's template.
    static void LoadUIModelLight(ScriptCall& call) {
        UIView& view = call.self<LuaView>().view();
        if (call.nextIsSceneObject()) {
            const auto lamp = call.take<Handle<UILightParam>>();
            return call.give(lamp ? UIFigures::LoadUIModelLight(view, *lamp) : Handle<Node>());
        }
        const vec3 rotation = call.take<vec3>(), position = call.take<vec3>();
        call.give(UIFigures::LoadUIModelLight(view, rotation, position, view.node()->layer, call.take<std::string>()));
    }
    void MarkAsNotHideModel() { view().MarkAsNotHideModel(); }
    void SetPlayerColors(const engine::Asset<engine::Material>& material, Handle<Node> model, const std::vector<colour>& colors) {
        if (model) UIFigures::SetPlayerColors(material, colors);
    }
    void SetHighModelClothNameAndNumTex(Handle<Node> root, int fontId, int number, const std::string& name, int nameFontId) {
        UIFigures::SetHighModelClothNameAndNumTex(root, fontId, number, name, nameFontId);
    }
    void SetHighModelClothNameAndNumColor(Handle<Node> root, colour name, colour number, colour numberDown) {
        UIFigures::SetHighModelClothNameAndNumColor(root, name, number, numberDown);
    }
    /// The patch on a figure's chest, or a picture for the kit itself.
    static void SetHighModelClothSponsorTex(ScriptCall& call) {
        call.self<LuaView>();
        if (call.nextIsSceneObject()) {
            const auto root = call.take<Handle<Node>>();
            return UIFigures::SetHighModelClothSponsorTex(root, call.take<std::string>());
        }
        const auto kit = call.take<engine::Asset<engine::Material>>();
        const auto picture = call.take<engine::Asset<engine::Texture>>();
        if (kit) engine::MaterialExtension::setTexture(*kit, "_TeamSponsor", picture);
    }
    void SetHighModelClothSponsorColor(Handle<Node> root, colour color) { UIFigures::SetHighModelClothSponsorColor(root, color); }
    void setHighModelClothOtherTexture(const engine::Asset<engine::Material>& kit,
                                       const engine::Asset<engine::Texture>& emblem,
                                       const engine::Asset<engine::Texture>& sponsor, int clothId) {
        if (!kit) return;
        engine::MaterialExtension::setTexture(*kit, "_TeamEmblemTex", emblem);
        engine::MaterialExtension::setTexture(*kit, "_TeamSponsor", sponsor);
        UIFigures::SetHighModelClothOtherTexture(kit, ClothModule::Instance().GetClothConfigById(clothId));
    }
    void SetModelBlack(Handle<Node> model, bool isRevert) { UIFigures::SetModelBlack(model, isRevert); }

    /// An event calls a function of the view's script, as long as the view is there.
    template <class... Values> void listen(Event<Values...>& event, const ScriptFunction& function) {
        if (!function) return;
        side().gc.addEvent(event.add([number = number, function](const std::type_identity_t<Values>&... values) {
            ScriptSide* const side = ScriptSide::find(number);
            if (!side) return;
            const LuaUDataGC::Scope scope(side->gc);
            function(side->table, values...);
        }));
    }
    /// Without a function, nobody listens any more.
    template <class... Values> void listenAlone(Event<Values...>& event, const ScriptFunction& function) {
        event.clear();
        listen(event, function);
    }
    void setButtonListener(Handle<engine::PushButton> button, const ScriptFunction& function) { listenAlone(button->clicked, function); }
    void setToggleValueChangedLisener(Handle<engine::Switch> toggle, const ScriptFunction& function) { listen(toggle->changed, function); }
    void setSliderValueChangeLinsener(Handle<engine::Slider> slider, const ScriptFunction& function) { listenAlone(slider->changed, function); }
    void setDropDownValueChanged(Handle<engine::ChoiceBox> box, const ScriptFunction& function) { listen(box->changed, function); }
    void setInputChangedListener(Handle<engine::TextField> field, const ScriptFunction& function) { listenAlone(field->changed, function); }
    void SetVideoPlayEndListener(Handle<UIVideo> video, const ScriptFunction& function) { listenAlone(video->onPlayEnd, function); }
    void setInputEndListener(Handle<engine::TextField> field, const ScriptFunction& function) { listenAlone(field->ended, function); }
    void setInputFoucesd(Handle<InputFieldExtend> field, const ScriptFunction& function) { if (function) listenAlone(field->foucesChanged, function); }
    void setUIClickOrPressButtonListener(Handle<UIClickOrPressButton> button, const ScriptFunction& function) { if (function) listenAlone(button->clicked, function); }
    void setUIClickOrPressButtonListener_bool(Handle<UIClickOrPressButton> button, const ScriptFunction& function) { if (function) listenAlone(button->pressFunc, function); }
    void setPressButtonListener(Handle<PressButton> button, const ScriptFunction& function) { if (function) listenAlone(button->pressFunc, function); }
    void setUITouchListener(Handle<UITouch> area, const ScriptFunction& function) { listen(area->OnTouch, function); }
    void setUIListIndexChangeListener(Handle<UIListContainer> list, const ScriptFunction& function) { listen(list->oncurIndexChange, function); }
    void setUIListOnDragChangeListener(Handle<UIListContainer> list, const ScriptFunction& function) { listen(list->onEndChange, function); }
    void setUIListScrollToListener(Handle<UIListContainer> list, const ScriptFunction& function) { listenAlone(list->onScrollTo, function); }
    void setDragButtonListener(Handle<UIDragButton2> button, const ScriptFunction& drag, const ScriptFunction& down, const ScriptFunction& end, const ScriptFunction& click) {
        listenAlone(button->onDragCallback, drag);
        if (down) listenAlone(button->onPointerDownCallback, down);
        if (end) listenAlone(button->onEndDragCallback, end);
        if (click) listenAlone(button->onClick, click);
    }

    // Widgets with one callback of a kind drop it when the view ends.
    template <class Widget> void endWithView(Handle<Widget> widget) { side().gc.addEventGC([widget] { if (widget) widget->RemoveAllListeners(); }); }
    auto call(const ScriptFunction& function) const {
        return [number = number, function](const auto&...) {
            ScriptSide* const side = ScriptSide::find(number);
            if (!side) return;
            const LuaUDataGC::Scope scope(side->gc);
            function(side->table);
        };
    }
    void setDragItemEvents(Handle<UIDragItem> item, const ScriptFunction& drag, const ScriptFunction& begin, const ScriptFunction& end, const ScriptFunction& click) {
        endWithView(item);
        if (drag) item->onDrag = call(drag);
        if (begin) item->onBeginDrag = [act = call(begin), item] { return act(), item->node; };
        if (end) item->onEndDrag = call(end);
        if (click) item->onClick = call(click);
    }
    void setDragDropEvents(Handle<UIDragDrop> place, const ScriptFunction& drop, const ScriptFunction& enter, const ScriptFunction& exit) {
        endWithView(place);
        if (drop) place->onDragDrop = call(drop);
        if (enter) place->onDragEnter = call(enter);
        if (exit) place->onDragExit = call(exit);
    }
};

void openWindow(const std::string& path) { UIManager::Singleton().openLuaWindow(path); }
void openGM() { UIManager::Singleton().open("UI/GM/WindowGM"); }           // the developers' console
void closeWindow(const std::string& path) { UIManager::Singleton().close(path); }

}  // namespace

ScriptSide* ScriptSide::find(int number) {
    const auto found = open().find(number);
    return found == open().end() ? nullptr : found->second;
}

static int sidesMade = 0;
ScriptSide::ScriptSide(UIView& view, ScriptTable given) : view(view), table(std::move(given)), number(++sidesMade) {
    open()[number] = this;
    table.set("cs", LuaView{number});
}
ScriptSide::~ScriptSide() { open().erase(number); }

void ScriptSide::call(const char* function) {
    const LuaUDataGC::Scope scope(gc);
    table.call(function);
}

void ScriptSide::end() {
    gc.onGcUdatas();
    table.set("hadClosed", true);
    call("onGCudatas");
}

std::unique_ptr<UIWindow> CSWindow::make(const std::string& path) {
    constexpr std::string_view folder = "UI/";
    if (!path.starts_with(folder)) return nullptr;
    const ScriptTable table = ScriptTable::ofScript(path.substr(folder.size()));
    return table ? std::make_unique<CSWindow>(table) : nullptr;
}

/// A cell's node goes on to another cell, whose script alone must hear it then.
void CSView::onClearComponents() {
    if (!manualGC) return script.end();
    script.gc.endEvents();
    script.table.set("hadClosed", true);
}

// ---- figures that move ----

/// With the state alone, with how far it has come (0 to 1), or with the number of the movement in between.
static void playFigure(ScriptCall& call) {
    auto& figure = call.self<HighModelAnimatorController>();
    const auto state = call.take<std::string>();
    const auto second = call.take<std::optional<float>>(), third = call.take<std::optional<float>>();
    if (third) figure.Play(state, static_cast<int>(*second), *third);
    else figure.Play(state, second.value_or(0));
}
/// Until its movements have been read, a figure does nothing.
template <auto question> static auto askFigure(Handle<HighModelAnimatorController> figure) {
    using Answer = std::decay_t<decltype((figure->playing()->*question)())>;
    return figure->playing() ? Answer((figure->playing()->*question)()) : Answer();
}
template <auto question> static bool figurePlays(Handle<HighModelAnimatorController> figure, const std::string& name) {
    return figure->playing() && (figure->playing()->*question)(name);
}

void offerWindowsToScripts() {
    engine::registerType<UILightParam>("UILightParam");
    engine::registerType<HighModelAnimatorController>("HighModelAnimatorController");
    using Figure = HighModelAnimatorController;
    offerComponent<Figure>({method<&Figure::PlayAnimation>("PlayAnimation"), method<&Figure::SetNoOnlyHallAnim>("SetNoOnlyHallAnim"), {"Play", playFigure},
                            method<&askFigure<&XPlayableGraphic::GetCurAnimationName>>("GetCurAnimationName"),
                            method<&askFigure<&XPlayableGraphic::GetCurAnimationTime>>("GetCurAnimationTime"),
                            method<&askFigure<&XPlayableGraphic::GetCurChildIndex>>("GetCurAnimationChildIndex"),
                            method<&figurePlays<&XPlayableGraphic::IsPlayingState>>("IsPlayingState"),
                            method<&figurePlays<&XPlayableGraphic::IsPlaying>>("IsPlaying")},
                           {property<&Figure::isMirror, &Figure::setMirror>("isMirror"), property<&Figure::canDragModel>("canDragModel")});
    offerComponent<UILightParam>({method<&UILightParam::getLightResName>("getLightResName")});
    offerFunctions("LuaUIHelper", {method<&openWindow>("open"), method<&closeWindow>("close"), method<&openGM>("openGM")});
#define OFFER(_, name) method<&LuaView::name>(#name),
    offerRecord<LuaView>({
        EACH(OFFER, , getUIPrefab, getLuaTable, load, loadMaterial, unloadMaterial, playAnimatorClip, localMoveTransform, scaleTransform,
             localRotateTransform, addDropDownOption, LoadHighModel, LoadHallShoesModel,
             MarkAsNotHideModel, getUIPrefab2, getSprite, getTexture2D, setHighModelClothOtherTexture, SetPlayerColors,
             SetHighModelClothNameAndNumTex, SetHighModelClothNameAndNumColor, SetPlayerModelClothTexture,
             SetHighModelClothSponsorColor, SetModelBlack, SetVideoPlayEndListener)
        ScriptMethod{"SetUIModel", LuaView::SetUIModel}, ScriptMethod{"LoadUIModelLight", LuaView::LoadUIModelLight},
        // What a script gives while its view is at work belongs to the view without that; and sponsors have their own colours.
        withoutEffect("onPushUdatas"), withoutEffect("onPopUdatas"), withoutEffect("setHighModelClothSponsorColor"),
        ScriptMethod{"SetHighModelClothSponsorTex", LuaView::SetHighModelClothSponsorTex},
        method<&LuaView::getComponent>("getComponent"), method<&LuaView::getComponent2>("getComponent2"),
        method<&LuaView::getGameObject>("getGameObject"), method<&LuaView::getGameObject2>("getGameObject2"),
        method<&LuaView::closeSelf>("closeSelf"), method<&LuaView::showView>("showView"), method<&LuaView::hideView>("hideView"),
        method<&LuaView::setSprite>("setSprite"), method<&LuaView::setTexture2D>("setTexture2D"),
        method<&LuaView::instantiate>("instantiate"), method<&LuaView::destroy>("destroy"),
        method<&LuaView::setButtonListener>("setButtonListener"),
        method<&LuaView::setToggleValueChangedLisener>("setToggleValueChangedLisener"),
        method<&LuaView::setSliderValueChangeLinsener>("setSliderValueChangeLinsener"),
        method<&LuaView::setDropDownValueChanged>("setDropDownValueChanged"),
        method<&LuaView::setInputChangedListener>("setInputChangedListener"),
        method<&LuaView::setInputEndListener>("setInputEndListener"),
        method<&LuaView::setInputFoucesd>("setInputFoucesd"), method<&LuaView::setPressButtonListener>("setPressButtonListener"),
        method<&LuaView::setUIClickOrPressButtonListener>("setUIClickOrPressButtonListener"),
        method<&LuaView::setUIClickOrPressButtonListener_bool>("setUIClickOrPressButtonListener_bool"),
        method<&LuaView::setUITouchListener>("setUITouchListener"),
        method<&LuaView::setUIListIndexChangeListener>("setUIListIndexChangeListener"),
        method<&LuaView::setUIListOnDragChangeListener>("setUIListOnDragChangeListener"),
        method<&LuaView::setUIListScrollToListener>("setUIListScrollToListener"),
        method<&LuaView::setDragButtonListener>("setDragButtonListener"), method<&LuaView::setDragItemEvents>("setDragItemEvents"),
        method<&LuaView::setDragDropEvents>("setDragDropEvents")});
#undef OFFER
}
