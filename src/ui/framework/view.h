#pragma once
// Views are the logic behind a part of a window's template; a window is the view of a whole one.
//
//     struct Scoreboard : UIWindow {
//         XProperty<int>& score;
//         void onOpened() override { bindProperty(score, [this](int goals) { component<Label>(0)->text = toText(goals); }); }
//     };
//
// Hooks, in their order: `setParam` (windows), `onCacheComponents`, `onAddListeners`, `onOpened`; a frame later `onStart`;
// `onLateUpdate` in every frame; at the end `onClose`, `onRemoveListeners`, `onClearComponents`. What a view has bound and
// what it listens to through `listen` ends with it.
#include <any>

#include "core/property_binding.h"
#include "core/routine.h"
#include "engine/ui_controls.h"
#include "resources/pictures.h"
#include "ui/framework/markers.h"

class UIWindow;
struct CoachInfo;
struct PlayerPropertyConfigData;
struct ScriptTable;

/// Names the nodes of a template that its view needs: by their places, or by what is written beside them. A place below 0,
/// or an empty name, is the context's own node.
struct UIContext : engine::Component {
    struct Data {
        engine::Handle<engine::Node> pComponent;
        std::string pDescription;
        FIELDS(Data, pComponent, pDescription)
    };
    std::vector<Data> pComponents;

    engine::Handle<engine::Node> getGameObject(int id) const;
    engine::Handle<engine::Node> getGameObject2(std::string_view key) const;
    template <class T> engine::Handle<T> getComponent(int id) const { return partOf<T>(getGameObject(id)); }
    template <class T> engine::Handle<T> getComponent2(std::string_view key) const { return partOf<T>(getGameObject2(key)); }
    /// Of the child template that stands there, which is loaded if need be.
    engine::Handle<UIContext> getUIPrefab(int index) const;

    /// Far away it is not seen, and costs no new layout when it comes back.
    void showByScale() { moveTo(0); }
    void hideByScale() { moveTo(100000); }
    FIELDS(UIContext, pComponents)

  private:
    void moveTo(float z);
    template <class T> static engine::Handle<T> partOf(engine::Handle<engine::Node> node) { return node ? node->get<T>() : engine::Handle<T>(); }
};

/// Stands for a child template that is loaded when it is needed.
struct UIPrefab : engine::Component {
    std::string prefabPath, description;
    engine::Handle<engine::Node> child;
    bool autoLoad = false;
    /// The child, loaded if it is not there; none when there is no such template.
    engine::Handle<engine::Node> checkChild();
    void created() override { if (autoLoad) checkChild(); }
    FIELDS(UIPrefab, prefabPath, description, child, autoLoad)
};

/// For components that must know when a view begins and ends over them.
struct UIViewBehaviour : engine::Component {
    virtual void viewBegins() = 0;
    virtual void viewEnds() = 0;
};

class UIView {
  public:
    UIView() = default;
    UIView(const UIView&) = delete;
    virtual ~UIView();

    void onCreated(engine::Handle<UIContext> context, UIWindow* owner);
    void LateUpdate();
    virtual void onRecycle();

    virtual std::string getLanguage(int id) const;     ///< texts that the window's template brings
    virtual std::string getParam(int id) const;
    virtual void closeSelf();                          ///< the whole window

    engine::Handle<UIContext> context() const { return mContext; }
    engine::Handle<engine::Node> node(int id = -1) const { return mContext->getGameObject(id); }
    template <class T> engine::Handle<T> component(int id) const { return mContext->getComponent<T>(id); }
    template <class T> engine::Handle<T> component(std::string_view key) const { return mContext->getComponent2<T>(key); }

    /// A view over a part of this one; it ends with it.
    template <class T, class... Arguments> T& showView(engine::Handle<UIContext> context, Arguments&&... arguments) {
        auto made = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T& view = *made;
        mChilds.push_back(std::move(made));
        view.onCreated(context, mOwner);
        return view;
    }
    void hideView(UIView& child);
    void hideAllView();
    void refresh() { onClose(), onOpened(); }

    template <class T, class Callback> IPropertybinder* bindProperty(XProperty<T>& property, Callback&& callback, bool callOnFirst = true) {
        return mPropertyBinderMgr.bindProperty(&property, std::forward<Callback>(callback), callOnFirst);
    }
    void unbindProperties() { mPropertyBinderMgr.unbindProperties(); }
    template <class... Arguments, class Callback> void listen(Event<Arguments...>& event, Callback&& callback) {
        listening.push_back(event.add(std::forward<Callback>(callback)));
    }
    void onClick(int id, std::function<void()> callback) { listen(component<engine::PushButton>(id)->clicked, std::move(callback)); }

    /// Objects elsewhere in the scene that belong to the view, such as lights and effects: they are seen and end with it.
    void addViewObjects(engine::Handle<engine::Node>);
    /// Figures that are seen with it, and live on.
    void addModel(engine::Handle<engine::Node> model) { modelObjects.push_back(model); }
    void setModelVisible(bool visible);
    void setAllViewModelVisible(bool visible);
    /// What the lobby's scripts draw in that place of the window. Not without such a script and its template: then the
    /// window draws something itself.
    bool ShowSmallCardView(engine::Handle<UIPrefab> place, const PlayerPropertyConfigData& player, int formationID,
                           int lineupPos, bool enableDrag);
    bool ShowCoachCard(engine::Handle<UIPrefab> place, const std::optional<CoachInfo>& coach);
    bool ShowTeamScoreStar(engine::Handle<UIPrefab> place, int score);

    void MarkAsNotHideModel() { if (mContext) mContext->node->add<UIViewNotHideModel>(); }

    bool closed = false;

  protected:
    virtual void onCacheComponents() {}
    virtual void onClearComponents() {}
    virtual void onAddListeners() {}
    virtual void onRemoveListeners() {}
    virtual void onOpened() {}
    virtual void onStart() {}
    virtual void onLateUpdate() {}
    virtual void onClose() {}

    engine::Handle<UIContext> mContext;
    UIWindow* mOwner = nullptr;                        // a window is its own
    std::vector<std::unique_ptr<UIView>> mChilds;

  private:
    bool showLobbyCard(engine::Handle<UIPrefab> place, const char* script, const std::function<void(const ScriptTable&)>& tell);
    std::vector<std::unique_ptr<UIView>> mEnded;       // until the next frame: one of their own buttons may have ended them
    XPropertyBingderMgr mPropertyBinderMgr;
    std::vector<Connection> listening;
    std::vector<engine::Handle<engine::Node>> viewObjects, modelObjects;
    std::vector<engine::Handle<UIViewBehaviour>> _mBehaviours;
    RoutineId onStartRoutine;
};

class UIWindow : public UIView {
  public:
    /// What the opener hands over. It comes before all other hooks.
    virtual void setParam(const std::any& /*param*/) {}

    void onCreated(const std::string& winName, engine::Handle<engine::Node> instance);
    /// The window leaves its sheet at once. With a way out of its own it stays until that has ended.
    void onRecycle() override;
    bool isGone() const { return !mContext; }          ///< nothing of it is left in the scene

    void showOrHide(bool show) { show ? mContext->showByScale() : mContext->hideByScale(); }
    bool checkLoadingAction() const;
    std::string getLanguage(int id) const override;
    std::string getParam(int id) const override;
    void closeSelf() override;

    std::string WinName;
    ELayer pLayer = ELayer::Active;
    bool isInGroup = false;                            ///< only once those that it excludes have gone
    engine::Handle<engine::Node> mTransform;

  private:
    void onResRecycle();
};

/// The fonts and texts of a new template in the player's language.
extern std::function<void(engine::Handle<engine::Node>)> dealWithMultiLanguageText;
void registerUIViews();
