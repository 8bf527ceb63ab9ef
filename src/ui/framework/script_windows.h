#pragma once
// Windows whose logic is a script. The path of such a window below "UI/" is also the name of its script:
//
//     local MainWindow = {}
//     function MainWindow:onAddListeners()
//         self.cs:setButtonListener(self.cs:getComponent("PushButton", 0), self.play)
//     end
//     function MainWindow:play() self.cs:closeSelf() end
//     return MainWindow
//
// Hooks, each of which may be missing: onCacheComponents, onAddListeners, onOpen; a frame later onStart; at the end
// onClose, unBindProperties, onRemoveListeners, onGCudatas. docs/windows.md lists what `cs` can do. Cells of lists and
// parts of windows are tables of the same kind.
#include "scripting/owner.h"
#include "scripting/table.h"
#include "ui/framework/view.h"

/// What a view has of its script: the table with its functions, which knows the view as `cs`.
class ScriptSide {
  public:
    ScriptSide(UIView& view, ScriptTable table);
    ~ScriptSide();
    ScriptSide(const ScriptSide&) = delete;

    void call(const char* function);
    /// All that the script has given to the program ends, and the script hears of it.
    void end();

    UIView& view;
    ScriptTable table;
    LuaUDataGC gc;

    /// What `cs` stands for; null once the view has ended.
    static ScriptSide* find(int number);

  private:
    const int number;
};

template <class View> class ScriptedView : public View {
  public:
    explicit ScriptedView(ScriptTable table) : script(*this, std::move(table)) {}
    ScriptSide script;

  protected:
    void onCacheComponents() override {
        script.call("onCacheComponents");
        script.table.set("hadClosed", false);
    }
    void onAddListeners() override { script.call("onAddListeners"); }
    void onOpened() override { script.call("onOpen"); }
    void onStart() override { script.call("onStart"); }
    void onClose() override { script.call("onClose"); }
    void onRemoveListeners() override { script.call("unBindProperties"), script.call("onRemoveListeners"); }
    void onClearComponents() override { script.end(); }
};

struct CSWindow final : ScriptedView<UIWindow> {
    using ScriptedView::ScriptedView;
    /// Null when there is no such script.
    static std::unique_ptr<UIWindow> make(const std::string& path);
};

/// A part of a window, or what a list shows of a row.
struct CSView final : ScriptedView<UIView> {
    using ScriptedView::ScriptedView;
    bool manualGC = false;                             ///< whoever owns the view ends its script
  protected:
    void onClearComponents() override;
};

/// Before the scripts start.
void offerWindowsToScripts();
