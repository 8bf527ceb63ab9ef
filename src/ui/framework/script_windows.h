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
// onClose, unBindProperties, onRemoveListeners, onGCudatas. docs/windows.md lists what `cs` can do.
#include "scripting/owner.h"
#include "ui/framework/view.h"

class CSWindow final : public UIWindow {
  public:
    /// Null when there is no such script.
    static std::unique_ptr<UIWindow> make(const std::string& path);
    ~CSWindow() override;

    LuaUDataGC gc;                                     ///< what the script has given to the program for this window
    const std::string module;

    /// What `cs` stands for: an open window by its number; null when it has closed.
    static CSWindow* find(int number);

  private:
    explicit CSWindow(std::string module);
    void call(const char* function);
    void onCacheComponents() override;
    void onAddListeners() override { call("onAddListeners"); }
    void onOpened() override { call("onOpen"); }
    void onStart() override { call("onStart"); }
    void onClose() override { call("onClose"); }
    void onRemoveListeners() override { call("unBindProperties"), call("onRemoveListeners"); }
    void onClearComponents() override;
    const int number;
};

/// Before the scripts start.
void offerWindowsToScripts();
