#pragma once
// What the templates of windows tell the window manager: small components without behaviour of their own, most of them
// without a field. Their presence is the message.
#include <functional>

#include "engine/ui_text.h"

/// Windows of a higher layer are drawn above all of the lower ones.
ENUM(ELayer, Active = 1, HUD = 2, Popup = 3, Loading = 4, Guide = 5, Notice = 6, Share = 99)

/// On the root of every window.
struct UILayer : engine::Component {
    ELayer pLayer = ELayer::Active;
    FIELDS(UILayer, pLayer)
};

/// Windows that go together, or not at all.
struct UIGroup : engine::Component {
    int pGroup = 0;
    std::vector<int> pMutexGroups;                     ///< closed when this one opens
    std::vector<int> pDependGroups;                    ///< closed when this one closes
    FIELDS(UIGroup, pGroup, pMutexGroups, pDependGroups)
};

/// Texts that a window's logic reads by their places.
struct UIParam : engine::Component {
    struct Data { std::string pContent, pDescription; FIELDS(Data, pContent, pDescription) };
    std::vector<Data> pParams;
    std::string GetContent(int index) const { return size_t(index) < pParams.size() ? pParams[size_t(index)].pContent : ""; }
    FIELDS(UIParam, pParams)
};
struct UILanguage : engine::Component {
    struct Data { int pLanguageId = 0; std::string pDescription; FIELDS(Data, pLanguageId, pDescription) };
    std::vector<Data> pLanguages;
    FIELDS(UILanguage, pLanguages)
};

/// 1 or more: the window fills the screen, and popups behind it are hidden. 0: one sees through it.
struct UIWidth : engine::Component {
    int width = 1;
    FIELDS(UIWidth, width)
};

/// The window, and all behind it, are drawn by the camera of the windows and not straight onto the screen.
struct UINeedCamera : engine::Component {
    bool useDepthCamera = false;                       ///< the model stage shows behind it
    FIELDS(UINeedCamera, useDepthCamera)
};

struct UIHideBackWindow : engine::Component {};        ///< nothing behind the window need be drawn
struct UICloseNotHide : engine::Component {};          ///< it stays on its sheet while it animates out
struct UIIgnoreEventDelayCall : engine::Component {};  ///< fingers work at once when it opens
struct UIViewNotHideModel : engine::Component {};      ///< its models stay when windows cover it

/// On a window that animates out: it hides nothing any more.
struct UIWindowIsClosed : engine::Component { void created() override; };

/// What scenes and templates from elsewhere may carry: a value that is only kept.
struct ScriptLink : engine::Component {
    std::string probes;                                ///< the scene's data of light
    FIELDS(ScriptLink, probes)
};
struct UIRaycastTargetTest : engine::Component {
    bool showRaycastTarget = false;
    FIELDS(UIRaycastTargetTest, showRaycastTarget)
};

/// Texts that are looked up when the template comes to life.
struct UILocalization : engine::Component {
    struct Data { std::string localization_key; engine::Handle<engine::Label> textComponent; FIELDS(Data, localization_key, textComponent) };
    std::vector<Data> components;
    void created() override;
    FIELDS(UILocalization, components)
};

/// The window can stand in for the loading screen: it hears how far the next state has loaded.
struct UILoadingAction : engine::Component {
    std::function<void(float)> HookProgress;
    void Listen(const std::string& winName);           ///< the last one to listen does
    void ending() override;

    static inline std::function<void(float progress)> LoadingAction;
    static inline std::string LoadingWinName;
    static void CheckAndClose();
    FIELDS(UILoadingAction)
};

/// Plays the clip for its trigger "Exit" before the window goes. The clip calls "onResRecycle" at its end.
struct UIAnimator : engine::Component {
    void onClose(std::function<void()> callback);
    void onResRecycle();
    void SetTrigger(const std::string& trigger);
    void everyFrame() override;

  private:
    std::function<void()> mCallback;
    float mTimeCounter = 0;
};

std::string GetLocalizedText(const std::string& key);  ///< the key itself where no script knows it
void registerUIMarkers();
