#pragma once
// Scroll lists that cost only what is seen: of a thousand cells, those in the viewport have nodes. `lines.h` lays cells out
// in columns, rows and grids, `cards.h` around a current one.
//
// The container stands beside a `ScrollView`; its first child is the content. What it is given before its first frame
// counts from then on. The cells' template, mostly a hidden child of the content, gets the anchors that the layout needs.
//
// Places in the content count from its upper left corner, to the right and down. Positions of the scroll view run from 0,
// left or bottom, to 1.
#include "engine/animation.h"
#include "engine/ui_scroll.h"
#include "scripting/script_callbacks.h"
#include "scripting/table.h"
#include "ui/lists/cell.h"

struct UIListContainer : engine::Component {
    engine::Handle<engine::Box> MaskContent, RtContent;        ///< the viewport, if it is not the container itself; the content
    engine::Handle<engine::ScrollView> Scroll;
    engine::Handle<engine::Node> leftArrow, rightArrow, upArrow, downArrow;    ///< seen while there is more in that direction
    bool isOpenAutoDrag = false;                       ///< the list comes to rest on a cell

    ScriptEvent<int> oncurIndexChange;
    ScriptEvent<bool> onEndChange;                     ///< every frame, if there is a `downArrow`: whether the end is reached
    ScriptEvent<int> onScrollTo;                       ///< the list has come to rest there

    /// The list stays the caller's. Given once more with other cells in it, it keeps the nodes of those that remain; a new
    /// list must have new cells.
    void setDatas(std::shared_ptr<UIListCells> cells);
    /// Rows from a script: tables with a `prefab`, a `size` if they want one, and the functions of a view.
    void setLuaDatas(const std::vector<ScriptTable>& rows);
    /// Adds those rows whose `idx` is higher than all before, so that a script can hand over its growing list again.
    void setLuaDatasCache(const std::vector<ScriptTable>& rows);
    int Count() const { return mCells ? static_cast<int>(mCells->size()) : 0; }

    virtual void display();                            ///< whenever the list has moved, too
    void goToIndex(int index);
    virtual int getCurIndex() { return 0; }
    virtual void scrollToIndex(int /*nextIndex*/) {}   ///< glides there, unless the cell is in view
    virtual bool nearEnd() { return true; }            ///< time to bring more cells
    void moveToSearlization(float value, bool isHorizon);      ///< glides to that position
    void stopMovement();
    void PlayAnim(bool inverse);                       ///< all cells slide in, or out
    virtual void onDraged() {}                         ///< every frame of a drag

    Connection onAddlistenr(std::function<void(int)> callback) { return oncurIndexChange.add(std::move(callback)); }
    Connection sendEndChangeState(std::function<void(bool)> callback) { return onEndChange.add(std::move(callback)); }
    void setIndexChangeValue(int index) { oncurIndexChange(index); }
    void RemoveAllListeners() { oncurIndexChange.clear(), onEndChange.clear(); }
    void setMaxIndex(int value) { maxIndex = value; }  ///< kept for scripts
    int getMaxIndex() const { return maxIndex; }

    void started() override;
    void everyFrame() override;
    void ending() override;
    void pointerDragStart(engine::Touch&) override { OnBeginDrag(); }
    void pointerDragEnd(engine::Touch&) override { OnEndDrag(); }
    FIELDS(UIListContainer, MaskContent, RtContent, Scroll, leftArrow, rightArrow, upArrow, downArrow, isOpenAutoDrag)

  protected:
    // What a layout decides.
    virtual void onStart() {}
    virtual void take(std::shared_ptr<UIListCells> cells) { hold(std::move(cells)); }
    virtual void setAnchor() {}                        ///< anchors, and whether there is anything to scroll
    virtual void layOut() {}                           ///< the cells' rectangles and the content's size
    virtual void moveToIndex(int) {}
    virtual bool onScrollEnd() { return true; }        ///< asked every frame after a release, until the list rests
    virtual void OnBeginDrag();
    virtual void OnEndDrag();

    // What layouts are made of.
    void hold(std::shared_ptr<UIListCells> cells);
    UIListCell& cell(int index) const { return *(*mCells)[static_cast<size_t>(index)]; }
    /// Scrolls across or down, with content and cells anchored there.
    void hang(bool isAcross, vec2 anchor, std::optional<vec2> cellPivot = {});
    /// How far the cells reach with their gaps, if only each `step`th counts.
    float stretch(float begin, float gap, float end, int step = 1) const;
    void setContentSize(vec2 beyondLast);              ///< from the last cell's lower right corner
    void showCells(bool all = false);
    engine::Area viewport() const;
    vec2 room() const { return MaskContent->size(); }
    float position() const;                            ///< along the list's own direction
    void setPosition(float, std::optional<bool> isAcross = {});
    void settle(bool isWanted);                        ///< once a frame
    /// One step of a glide; gives the position before it.
    float approach(float to, const engine::Curve& curve, int stepFrame);
    void updateArrowVisible();
    void updateFadeMask();

    std::shared_ptr<UIListCells> mCells;
    bool inited = false, isDrag = false;
    bool isScroll = false;                             // let go, and not at rest yet
    RoutineId slowMoving;

  private:
    void glide(std::optional<float>& target, bool isAcross, float step);
    std::shared_ptr<UIListCells> initCells;
    std::optional<int> initIndex;
    UIListCells mOldCells;                             // as they were last handed over
    UIListCell::Pool mPool = std::make_shared<engine::XObjectPool>();
    std::optional<float> normalizedValueH, normalizedValueV;   // where glides lead
    int maxIndex = 0, cacheIdx = -1;
    Connection scrolled;
};

void registerLists();
/// Before the scripts start.
void offerListsToScripts();
