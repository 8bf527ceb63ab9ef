#pragma once
// A menu of tabs with a page for each. Templates carry it; pages are loaded when they are first chosen. Scripts fill it:
//
//     menu:setFunction(function(page, number) return self:showPage(page, number) end, function(shown) shown:hide() end)
//     menu:display({})
#include <any>

#include "scripting/owner.h"
#include "ui/lists/container.h"

class Toggle_Main;

struct UIToggle final : engine::Component {
    struct unit {
        std::string name;                              ///< of a text
        int functionId = 0;                            ///< that a `FunctionButton` asks for
        std::string prefabPath;                        ///< the page
        std::string description = "预制件描述";
        engine::Handle<engine::Node> prefabParent;     ///< where the page stands; none: in the menu
        FIELDS(unit, name, functionId, prefabPath, description, prefabParent)
    };
    /// A tab that is displayed.
    struct RunTimeUnitData {
        int refIndex = 0;                              ///< in `units`
        unit refData;
        XProperty<bool> redPointState;
        engine::Handle<UIContext> context;             ///< of the page
        engine::Handle<engine::Node> refObj;
        std::any refView;                              ///< what `onShow` has made of it
        bool loaded = false;
    };
    std::vector<unit> units;
    int defaultIndex = 0;
    XProperty<int> selectedToggleId;
    /// A page appears or goes. Without a page, the context is empty.
    std::function<std::any(engine::Handle<UIContext> page, int index)> onShow;
    std::function<void(const std::any& shown)> onHide;

    /// With those units alone, if any are named.
    void display(const std::vector<int>& validIds);
    void setFunction(const ScriptFunction& show, const ScriptFunction& hide);
    void setRedPointState(int index, bool state);
    engine::Handle<UIContext> getContext(int index);   ///< of a page
    engine::Handle<engine::Node> bar() const { return child; }         ///< with the tabs, once they are displayed
    engine::Handle<UIContext> context() const;         ///< of the bar
    int selected() const { return selectedToggleId.getProperty(); }
    void select(int index) { selectedToggleId.setProperty(index); }
    /// Null without a path, and where there is no template.
    engine::Handle<engine::Node> LoadPrefab(const std::string& path);
    /// Puts it there, or into the menu; it keeps the rectangle that its template has.
    void MakeChild(engine::Handle<engine::Node> go, engine::Handle<engine::Node> parent);
    void release();
    void ending() override { release(); }
    FIELDS(UIToggle, units, defaultIndex)

  private:
    void onSelectedToggleIdChanged(int index);
    void showPage(RunTimeUnitData&);
    void hidePage(RunTimeUnitData&);
    void releaseUnitContext();
    std::shared_ptr<RunTimeUnitData> find(int index) const;

    engine::Handle<engine::Node> child;                // the bar with the tabs
    std::unique_ptr<Toggle_Main> toggleMain;
    std::vector<std::shared_ptr<RunTimeUnitData>> usedUnitData;        // shared: a page's callback may display others
    std::shared_ptr<RunTimeUnitData> curShowUnitData;
    Connection selecting;
    LuaUDataGC gc;
};

void registerToggleMenu();
void offerToggleMenuToScripts();
