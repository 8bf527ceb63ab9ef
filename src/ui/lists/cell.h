#pragma once
// Cells of scroll lists. A cell is data with a place in the list. Only while it is seen does it have a node: a copy of its
// template that the list's pool lends it, and on which its view then lives.
//
//     struct TeamRow : UIView { ... void setParam(const Team&); ... };
//     auto rows = std::make_shared<UIListCells>();
//     for (const Team& team : teams) rows->push_back(UIListView<TeamRow, Team>::create(node(rowTemplate), team));
//     component<UIListContainer>(list)->setDatas(rows);
//     component<UIListContainer>(list)->display();
#include "engine/scene_helpers.h"
#include "ui/framework/view.h"

/// On a cell's template: its copies can slide in and out.
struct UIListCellAnim : engine::Component {
    float xOffset = 0, yOffset = 0;                    ///< how far
    float duration = 0.3f, animDelay = 0;              ///< seconds

    void Play(bool inverse);
    vec2 positionOffset() const { return now; }
    void ending() override;
    FIELDS(UIListCellAnim, xOffset, yOffset, duration, animDelay)

  private:
    void shift(vec2 offset);
    std::optional<engine::TweenId> along[2];           // x and y; made at the first use
    vec2 now;
};

class UIListCell : public std::enable_shared_from_this<UIListCell> {
  public:
    enum class Order { leave, above, below };          ///< among the other cells, when it is drawn
    using Pool = std::shared_ptr<engine::XObjectPool>;

    UIListCell() = default;
    UIListCell(const UIListCell&) = delete;
    virtual ~UIListCell() = default;

    /// Shows the cell if it overlaps that part of the content, and otherwise gives its node back. Rectangles that only
    /// touch don't overlap. With `disableFade` it is shown wherever it is.
    void display(const engine::Area& maskRect, engine::Handle<engine::Box> parent, bool disableFade);
    bool IsDisplaying() const { return mObjInstance && mObjInstance->active(); }
    /// It leaves its list for good.
    void clear();
    void playAnim(bool inverse) const { if (mAnimCom) mAnimCom->Play(inverse); }
    /// For lists that show each cell more than once. Cells without data of their own are their own copy.
    virtual std::shared_ptr<UIListCell> clone() { return shared_from_this(); }

    void setPrefab(engine::Handle<engine::Node> pattern) { mObjPrefab = pattern; }
    void setSize(std::optional<vec2> size) { mSize = size; }   ///< in place of the template's
    vec2 getSize() const;
    /// Its upper left corner in the content, where y grows downward.
    void setRect(vec2 point);
    const engine::Area& getRect() const { return mRect; }
    vec2 getPos() const { return {mRect.x, mRect.y}; }
    /// Of the template, which keeps its size.
    void setAnchor(vec2 anchorMin, vec2 anchorMax, vec2 pivot) const;

    void setPool(Pool pool) { mPool = std::move(pool); }
    void setIndex(int index) { mIndex = index; }
    int getIndex() const { return mIndex; }

    // How it will look at the next display. Without a value, greyness and selection stay as they are.
    void setScale(float scale) { mScale = scale; }
    void setSiblingIndex(Order order) { mSiblingIndex = order; }
    void setNeedGray(std::optional<bool> gray) { mNeedGray = gray; }
    void setDark(float value) { mDark = value; }
    void setSelectable(std::optional<bool> selected) { mSelectable = selected; }
    void setOffsetPos(vec2 offset) { offsetPos = offset; }     ///< to the right, and down

  protected:
    virtual void onDisplay(engine::Handle<UIContext>) {}       ///< it has got a node
    virtual void onHide() {}                           ///< and given it back, to come again
    virtual void onClear() {}
    engine::Handle<engine::Node> prefab() const { return mObjPrefab; }
    std::optional<vec2> ownSize() const { return mSize; }

  private:
    void takeNode(engine::Handle<engine::Box> parent);
    void giveBack();
    void place(const engine::Area& maskRect) const;
    void showLook() const;

    engine::Area mRect{0, 0, 0, 0};
    float mScale = 1, mDark = 0;
    engine::Handle<engine::Node> mObjPrefab, mObjInstance;
    Pool mPool;
    std::optional<vec2> mSize;
    int mIndex = 0;
    Order mSiblingIndex = Order::leave;
    std::optional<bool> mNeedGray, mSelectable;
    vec2 offsetPos;
    engine::Handle<UIListCellAnim> mAnimCom;
};
using UIListCells = std::vector<std::shared_ptr<UIListCell>>;

/// A cell shown by a view of class `View`, which takes its data when it is made, or through `setParam`. The view lives as
/// long as it is seen.
template <class View, class Data> class UIListView final : public UIListCell {
  public:
    static std::shared_ptr<UIListView> create(engine::Handle<engine::Node> pattern, Data data) {
        auto cell = std::make_shared<UIListView>();
        cell->setPrefab(pattern);
        cell->setData(std::move(data));
        return cell;
    }
    void setWindow(UIWindow* window) { mWindow = window; }
    void setData(Data data) { mData = std::move(data); }
    View* getView() const { return mView.get(); }      ///< null while it is not seen

    std::shared_ptr<UIListCell> clone() override {
        auto copy = create(prefab(), mData);
        copy->setSize(ownSize());
        copy->setWindow(mWindow);
        return copy;
    }

  private:
    void onDisplay(engine::Handle<UIContext> context) override {
        if constexpr (std::is_constructible_v<View, Data&>) mView = std::make_unique<View>(mData);
        else (mView = std::make_unique<View>())->setParam(mData);
        mView->onCreated(context, mWindow);
    }
    void onHide() override { if (const auto view = std::move(mView)) view->onRecycle(); }
    void onClear() override { onHide(); }

    std::unique_ptr<View> mView;
    UIWindow* mWindow = nullptr;
    Data mData{};
};
