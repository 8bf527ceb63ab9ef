#include "ui/windows/toggle_menu.h"

#include "resources/manager.h"
#include "ui/effects/language.h"
#include "ui/widgets/gates.h"

using engine::Handle;
using engine::Node;

// ---- the bar with the tabs ----

struct TabParam {
    UIToggle* menu = nullptr;
    UIToggle::RunTimeUnitData* tab = nullptr;
};

struct CellUnit final : UIView {
    enum Part { name, selectedName, selected, redPoint, notSelected = 6 };
    TabParam param;
    void setParam(const TabParam& given) { param = given; }

    void onOpened() override {
        const int id = param.tab->refIndex;
        context()->node->name = std::to_string(id);    // guides and scripts point at it
        for (const Part label : {name, selectedName}) component<engine::Label>(label)->text = MultiLanguageTextHelper::translate(param.tab->refData.name);
        const Handle<engine::PushButton> button = context()->node->get<engine::PushButton>();
        button->clicked.set([menu = param.menu, id] { menu->selectedToggleId.setProperty(id); });
        if (const Handle<FunctionButton> gated = context()->node->get<FunctionButton>()) gated->setFunctionId(param.tab->refData.functionId);
        bindProperty(param.menu->selectedToggleId, [this, id](int now) {
            node(selected)->setActive(now == id);
            node(notSelected)->setActive(now != id);
        });
        bindProperty(param.tab->redPointState, [this](bool isNew) { node(redPoint)->setActive(isNew); });
    }
};

class Toggle_Main final : public UIView {
  public:
    enum Part { list, unit };
    explicit Toggle_Main(std::vector<TabParam> tabs) : tabs(std::move(tabs)) {}

  private:
    void onCacheComponents() override { node(unit)->setActive(false); }
    void onOpened() override {
        auto cells = std::make_shared<UIListCells>();
        for (const TabParam& tab : tabs) cells->push_back(UIListView<CellUnit, TabParam>::create(node(unit), tab));
        component<UIListContainer>(list)->setDatas(cells);
        component<UIListContainer>(list)->display();
    }
    void onClose() override { component<UIListContainer>(list)->setDatas(std::make_shared<UIListCells>()); }
    std::vector<TabParam> tabs;
};

// ---- the menu ----

Handle<Node> UIToggle::LoadPrefab(const std::string& path) {
    const Handle<Node> made = path.empty() ? Handle<Node>() : ResManger::loadViewObj(path);
    if (made) dealWithMultiLanguageText(made);
    return made;
}

void UIToggle::MakeChild(Handle<Node> go, Handle<Node> parent) {
    if (go) go->setParent(parent ? parent : node, engine::Keep::local);
}

std::shared_ptr<UIToggle::RunTimeUnitData> UIToggle::find(int index) const {
    const auto found = std::ranges::find(usedUnitData, index, [](const auto& each) { return each->refIndex; });
    return found == usedUnitData.end() ? nullptr : *found;
}

void UIToggle::display(const std::vector<int>& validIds) {
    if (!child) MakeChild(child = LoadPrefab("UI/Main/Toggle_Main"), {});
    releaseUnitContext();
    std::vector<TabParam> tabs;
    for (int i = 0; i < static_cast<int>(units.size()); ++i) {
        if (!validIds.empty() && !std::ranges::count(validIds, i)) continue;
        auto& made = usedUnitData.emplace_back(std::make_shared<RunTimeUnitData>());
        made->refIndex = i;
        made->refData = units[static_cast<size_t>(i)];
        tabs.push_back({this, made.get()});
    }
    selecting = selectedToggleId.addListener([this](int index) { onSelectedToggleIdChanged(index); });
    selectedToggleId.setProperty(defaultIndex);
    if (!child || toggleMain) return;                  // a page's callback has displayed others
    toggleMain = std::make_unique<Toggle_Main>(std::move(tabs));
    toggleMain->onCreated(child->get<UIContext>(), nullptr);
}

void UIToggle::onSelectedToggleIdChanged(int index) {
    if (const auto before = std::exchange(curShowUnitData, nullptr)) hidePage(*before);
    if (curShowUnitData) return;                       // its callback has led on
    if (const auto now = curShowUnitData = find(index)) showPage(*now);
}

void UIToggle::showPage(RunTimeUnitData& tab) {
    if (!std::exchange(tab.loaded, true)) {
        MakeChild(tab.refObj = LoadPrefab(tab.refData.prefabPath), tab.refData.prefabParent);
        if (tab.refObj) tab.context = tab.refObj->get<UIContext>();
    }
    if (onShow) {
        const LuaUDataGC::Scope scope(gc);
        tab.refView = onShow(tab.context, tab.refIndex);
    }
    if (curShowUnitData.get() != &tab) return hidePage(tab);           // the callback has led on
    if (tab.refObj) tab.refObj->setActive(true);
}

void UIToggle::hidePage(RunTimeUnitData& tab) {
    if (tab.refObj) tab.refObj->setActive(false);
    const std::any shown = std::exchange(tab.refView, {});
    if (!shown.has_value() || !onHide) return;
    const LuaUDataGC::Scope scope(gc);
    onHide(shown);
}

void UIToggle::releaseUnitContext() {
    selecting = {};
    if (const auto bar = std::exchange(toggleMain, nullptr)) if (child) bar->onRecycle();
    curShowUnitData = nullptr;
    for (const auto& tab : std::exchange(usedUnitData, {})) {
        hidePage(*tab);
        ResManger::Destroy(tab->refObj);
    }
    gc.onGcUdatas();
}

void UIToggle::release() {
    releaseUnitContext();
    if (child) ResManger::Destroy(std::exchange(child, {}));
}

void UIToggle::setRedPointState(int index, bool state) { if (const auto tab = find(index)) tab->redPointState.setProperty(state); }
Handle<UIContext> UIToggle::getContext(int index) {
    const auto tab = find(index);
    return tab ? tab->context : Handle<UIContext>();
}

/// What a script's function gives for a page comes back to it when that goes.
void UIToggle::setFunction(const ScriptFunction& show, const ScriptFunction& hide) {
    setCallback(onShow, show);
    setCallback(onHide, hide);
}
Handle<UIContext> UIToggle::context() const { return child ? child->get<UIContext>() : Handle<UIContext>(); }

void registerToggleMenu() { engine::registerType<UIToggle>("UIToggle"); }

void offerToggleMenuToScripts() {
    offerComponent<UIToggle>({method<&UIToggle::display>("display"), method<&UIToggle::setFunction>("setFunction"),
                              method<&UIToggle::setRedPointState>("setRedPointState"), method<&UIToggle::getContext>("getContext"),
                              method<&UIToggle::release>("release"), method<&UIToggle::LoadPrefab>("LoadPrefab"),
                              method<&UIToggle::MakeChild>("MakeChild")},
                             {property<&UIToggle::bar>("child"), property<&UIToggle::context>("context"),
                              property<&UIToggle::selected, &UIToggle::select>("selectedToggleId")});
    offerRecord<UIToggle::unit>({}, "UIToggle.unit");
}
