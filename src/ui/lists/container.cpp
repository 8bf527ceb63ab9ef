#include "ui/lists/container.h"

#include "ui/lists/cards.h"
#include "ui/lists/lines.h"

using engine::Area;
using engine::Handle;

// ---- what is in the list ----

void UIListContainer::started() {
    if (inited) return XLogger::LogError("不正确的使用方式");
    inited = true;
    if (!MaskContent) MaskContent = node->get<engine::Box>();
    if (!Scroll) Scroll = node->get<engine::ScrollView>();
    if (!RtContent) RtContent = node->child(0)->get<engine::Box>();
    if (!Scroll->content) Scroll->content = RtContent;
    scrolled = Scroll->changed.add([this](vec2) { if (mCells) display(); });
    if (const auto first = std::exchange(initCells, nullptr)) {
        setDatas(first);
        display();
    }
    if (const auto index = std::exchange(initIndex, {})) goToIndex(*index);
    onStart();
}

void UIListContainer::setDatas(std::shared_ptr<UIListCells> cells) {
    if (!inited) {
        if (initCells && initCells != cells) for (const auto& each : *initCells) each->clear();
        initCells = std::move(cells);
        return;
    }
    take(std::move(cells));
    setAnchor();
    layOut();
}

void UIListContainer::hold(std::shared_ptr<UIListCells> cells) {
    const bool isSame = cells == mCells;
    const UIListCells before = std::exchange(mOldCells, *cells);
    for (auto old = before.rbegin(); old != before.rend(); ++old)
        if (!isSame || std::ranges::find(*cells, *old) == cells->end()) (*old)->clear();
    mCells = std::move(cells);
    for (int i = 0; i < Count(); ++i) {
        cell(i).setPool(mPool);
        cell(i).setIndex(i);
    }
}

void UIListContainer::ending() {
    for (const auto& list : {std::exchange(initCells, nullptr), std::exchange(mCells, nullptr)})
        if (list) for (const auto& each : *list) each->clear();
}

// ---- what is seen of it ----

Area UIListContainer::viewport() const {
    const vec2 seen = room(), hidden = RtContent->size() - seen, at = Scroll->at();
    return {Scroll->horizontal ? hidden.x * at.x : 0, Scroll->horizontal ? 0 : hidden.y * (1 - at.y), seen.x, seen.y};
}

void UIListContainer::display() { showCells(); }

void UIListContainer::showCells(bool all) {
    if (!inited || !mCells) return;
    const Area seen = viewport();
    const auto walked = mCells;                        // a cell that wakes up may bring another list
    for (int i = 0; mCells == walked && i < Count(); ++i) cell(i).display(seen, RtContent, all);
    updateFadeMask();
}

/// Cells that have just come must fade at the edges too.
void UIListContainer::updateFadeMask() {
    for (const auto& part : node->components()) if (part->type().name == "FadeMask") part->fieldsSet();
}

void UIListContainer::updateArrowVisible() {
    if (!Scroll) return;
    constexpr float margin = 0.01f;
    const vec2 at = Scroll->at();
    const auto show = [moves = Scroll->on()](const Handle<engine::Node>& arrow, bool isMore) { if (arrow) arrow->setActive(moves && isMore); };
    show(leftArrow, at.x > margin);
    show(rightArrow, at.x < 1 - margin);
    show(downArrow, at.y > margin);
    show(upArrow, at.y < 1 - margin);
    if (Scroll->on() && downArrow) onEndChange(at.y <= margin);
}

void UIListContainer::PlayAnim(bool inverse) {
    stopMovement();
    for (int i = 0; i < Count(); ++i) cell(i).playAnim(inverse);
}

// ---- how it moves ----

void UIListContainer::goToIndex(int index) {
    if (!inited) return void(initIndex = index);
    if (index < 0 || index >= Count()) return;
    moveToIndex(index);
    display();
}

void UIListContainer::moveToSearlization(float value, bool isHorizon) {
    (isHorizon ? normalizedValueH : normalizedValueV) = clamp01(value);
    isScroll = false;
}

void UIListContainer::glide(std::optional<float>& target, bool isAcross, float step) {
    if (!target) return;
    const float at = isAcross ? Scroll->at().x : Scroll->at().y, left = *target - at;
    const bool isThere = std::abs(left) <= step;
    setPosition(isThere ? *target : at + std::copysign(step, left), isAcross);
    if (!isThere) return;
    target.reset();
    isScroll = true;
}

/// Whoever hears that the list rests may move it again.
void UIListContainer::settle(bool isWanted) {
    if (!isScroll || !isWanted) return;
    isScroll = false;
    if (!onScrollEnd()) isScroll = true;
}

void UIListContainer::everyFrame() {
    settle(isOpenAutoDrag);
    if (isDrag) onDraged();
    glide(normalizedValueH, true, 0.05f);
    glide(normalizedValueV, false, 0.1f);
    updateArrowVisible();
}

void UIListContainer::OnBeginDrag() {
    stopMovement();
    isDrag = true;
    isScroll = false;
}
void UIListContainer::OnEndDrag() {
    isDrag = false;
    isScroll = true;
}

void UIListContainer::stopMovement() {
    if (Scroll) Scroll->stop();
    if (slowMoving) stop(std::exchange(slowMoving, {}));
}

float UIListContainer::position() const { return Scroll->horizontal ? Scroll->at().x : Scroll->at().y; }

/// The other direction keeps its place: content that is smaller than the viewport may stand anywhere there.
void UIListContainer::setPosition(float to, std::optional<bool> isAcross) {
    const vec2 before = RtContent->offset;
    Scroll->setAt({to, to});
    const vec2 after = RtContent->offset;
    RtContent->offset = isAcross.value_or(Scroll->horizontal) ? vec2{after.x, before.y} : vec2{before.x, after.y};
}

float UIListContainer::approach(float to, const engine::Curve& curve, int stepFrame) {
    constexpr float framesPerSecond = 30;              // for which `stepFrame` is given
    const float before = position();
    setPosition(before + (to - before) * curve.at(frameClock.delta) * static_cast<float>(stepFrame) / framesPerSecond);
    return before;
}

// ---- for layouts ----

void UIListContainer::hang(bool isAcross, vec2 anchor, std::optional<vec2> cellPivot) {
    Scroll->horizontal = isAcross;
    Scroll->vertical = !isAcross;
    RtContent->anchorLow = RtContent->anchorHigh = RtContent->pivot = anchor;
    for (int i = 0; i < Count(); ++i) cell(i).setAnchor(anchor, anchor, cellPivot.value_or(anchor));
}

float UIListContainer::stretch(float begin, float gap, float end, int step) const {
    float all = begin;
    for (int i = 0; i < Count(); i += step) {
        const vec2 size = cell(i).getSize();
        all += (Scroll->horizontal ? size.x : size.y) + gap;
    }
    return (all > begin ? all - gap : all) + end;
}

void UIListContainer::setContentSize(vec2 beyondLast) {
    if (Count() == 0) return RtContent->setSize({});
    const Area& last = cell(Count() - 1).getRect();
    RtContent->setSize(vec2{last.x + last.width, last.y + last.height} + beyondLast);
}

// ---- names ----

void registerLists() {
    engine::registerType<UIListCellAnim>("UIListCellAnim");
    engine::registerType<UIListContainer>("UIListContainer");
    engine::registerType<UIListVerticalContainer>("UIListVerticalContainer");
    engine::registerType<UIListHorizonContainer>("UIListHorizonContainer");
    engine::registerType<UIListGridHorizonContainer>("UIListGridHorizonContainer");
    engine::registerType<UIListGridVerticalContainer>("UIListGridVerticalContainer");
    engine::registerType<UIListHorizonCardContainer>("UIListHorizonCardContainer");
    engine::registerType<UIListVerticalCardContainer>("UIListVerticalCardContainer");
    engine::registerType<UIListHorizonContainer2>("UIListHorizonContainer2");
    engine::registerType<UIListHorizonLoopContainer>("UIListHorizonLoopContainer");
}
