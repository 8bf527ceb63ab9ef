#include "ui/lists/lines.h"

using engine::Area;

/// How far the content may move before its end comes into view.
static float reach(float content, float window) { return std::max(0.0f, content - window); }

// ---- a column ----

void UIListVerticalContainer::setAnchor() {
    hang(false, {0.5f, 1});
    if (showAllItems) MaskContent->pivot = {0.5f, 1};
    const float spare = room().y - stretch(BeginOffset, CellSpace, EndOffset);
    constexpr float shares[] = {0, 0.5f, 1};
    RtContent->offset = {0, spare > 0 ? -spare * shares[static_cast<int>(showType)] : 0};
    Scroll->setOn(spare <= 0 && !showAllItems);
}

void UIListVerticalContainer::layOut() {
    float y = BeginOffset;
    for (int i = 0; i < Count(); ++i) {
        cell(i).setRect({0, y});
        y += cell(i).getSize().y + CellSpace;
    }
    setContentSize({0, EndOffset});
    if (showAllItems) MaskContent->setSize({room().x, RtContent->size().y});
}

void UIListVerticalContainer::display() {
    showCells();
    if (inited && Scroll->on() && showType == EShowType::Bottom2Top && Count() > 0) moveToIndex(Count() - 1);
}

void UIListVerticalContainer::moveToIndex(int index) {
    const vec2 at = cell(index).getPos();
    RtContent->offset = {-at.x, std::min(at.y - BeginOffset, reach(RtContent->size().y, room().y))};
}

// ---- a row ----

float UIListHorizonContainer::calcCellSpace() const {
    const float spare = room().x - stretch(BeginOffset, 0, EndOffset);
    if (CellSpace >= CellSpaceMax || Count() <= 1 || spare <= 0) return CellSpace;
    return std::clamp(spare / static_cast<float>(Count() - 1), CellSpace, CellSpaceMax);
}

void UIListHorizonContainer::setAnchor() {
    hang(true, {0, 1});
    const float spare = room().x - stretch(BeginOffset, calcCellSpace(), EndOffset);
    constexpr float shares[] = {0, 0.5f, 1};
    RtContent->offset = {spare >= 0 ? spare * shares[static_cast<int>(showType)] : 0, 0};
    Scroll->setOn(spare < 0);
}

void UIListHorizonContainer::layOut() {
    const float gap = calcCellSpace();
    float x = BeginOffset;
    for (int i = 0; i < Count(); ++i) {
        cell(i).setRect({x, 0});
        x += cell(i).getSize().x + gap;
    }
    setContentSize({EndOffset, 0});
}

void UIListHorizonContainer::display() {
    showCells();
    if (inited && Scroll->on() && showType == EShowType::Right2Left && Count() > 0) moveToIndex(Count() - 1);
}

void UIListHorizonContainer::moveToIndex(int index) {
    const vec2 at = cell(index).getPos();
    RtContent->offset = {-std::min(at.x, reach(RtContent->size().x, room().x)), at.y};
}

// ---- grids ----

void UIListGrid::scrollToIndex(int nextIndex) {
    stopMovement();
    if (nextIndex < 0 || nextIndex >= Count()) return;
    const Area& wanted = cell(nextIndex).getRect();
    const vec2 moved = RtContent->offset;
    const bool isHidden = Scroll->horizontal ? room().x < wanted.x + wanted.width + moved.x || wanted.x < -moved.x
                                             : room().y < wanted.y + wanted.height - moved.y || wanted.y < moved.y;
    if (!isHidden) return;
    targetIndex = nextIndex;
    isOpenAutoDrag = isScroll = true;
}

bool UIListGrid::onScrollEnd() {
    constexpr float near = 0.003f;
    const int line = perLine(), lines = Count() / line, index = targetIndex >= 0 ? targetIndex : getCurIndex();
    const float share = index >= line * (lines - 1) ? 1 : index < line ? 0 : static_cast<float>((index + 1) / line) / static_cast<float>(lines);
    const float wanted = Scroll->horizontal ? share : 1 - clamp01(share);
    if (std::abs(wanted - approach(wanted, curve, stepFrame)) > near) return false;
    setPosition(wanted);
    targetIndex = -1;
    isOpenAutoDrag = false;
    settled(index);
    onScrollTo(index);
    return true;
}

void UIListGridHorizonContainer::setAnchor() {
    hang(true, {0, 1});
    const bool fits = stretch(BeginOffset, CellSpace, EndOffset, perLine()) <= room().x;
    if (fits) RtContent->offset = {};
    Scroll->setOn(!fits);
}

void UIListGridHorizonContainer::layOut() {
    vec2 at{BeginOffset, 0};
    for (int i = 0; i < Count(); ++i) {
        cell(i).setRect(at);
        const vec2 size = cell(i).getSize();
        at = (i + 1) % perLine() ? vec2{at.x, at.y + size.y + CellSpaceY} : vec2{at.x + size.x + CellSpace, 0};
    }
    setContentSize({EndOffset, 0});
}

void UIListGridHorizonContainer::moveToIndex(int index) {
    curIndex = index / perLine() * perLine();
    const vec2 at = cell(curIndex).getPos();
    RtContent->offset = {-std::min(at.x - BeginOffset, reach(RtContent->size().x, room().x)), at.y};
    onScrollTo(curIndex);
}

void UIListGridVerticalContainer::setAnchor() {
    hang(false, {0, 1});
    if (autoCalRowNum) calRowNum();
    else usedRowNum = rowNum;
    const bool fits = stretch(BeginOffset, CellSpaceY, EndOffset, perLine()) <= room().y;
    if (fits) RtContent->offset = {};
    else if (!Scroll->on()) force2end = true;
    Scroll->setOn(!fits);
}

void UIListGridVerticalContainer::calRowNum() {
    if (defaultSpaceX && room().x == lastRtContentWidth) return;
    if (!defaultSpaceX) defaultSpaceX = CellSpaceX;
    const float size = Count() > 0 ? cell(0).getSize().x : 0, gap = *defaultSpaceX;
    if (size <= 0) return;
    const float width = lastRtContentWidth = room().x;
    const int fitting = static_cast<int>(std::floor((width - BeginOffset + std::max(gap, 0.0f)) / (size + gap)));
    usedRowNum = fitting < 2 ? 1 : std::max(fitting, rowNum);
    if (usedRowNum > 1) CellSpaceX = (width - BeginOffset - size * static_cast<float>(usedRowNum)) / static_cast<float>(usedRowNum - 1);
}

void UIListGridVerticalContainer::layOut() {
    vec2 at{0, BeginOffset};
    for (int i = 0; i < Count(); ++i) {
        cell(i).setRect(at);
        const vec2 size = cell(i).getSize();
        at = (i + 1) % perLine() ? vec2{at.x + size.x + CellSpaceX, at.y} : vec2{0, at.y + size.y + CellSpaceY};
    }
    const float others = static_cast<float>(perLine() - 1);
    setContentSize({Count() ? others * (cell(Count() - 1).getSize().x + CellSpaceX) : 0, EndOffset});
}

void UIListGridVerticalContainer::moveToIndex(int index) {
    const vec2 at = cell(index / perLine() * perLine()).getPos();
    RtContent->offset = {BeginOffset - at.x, std::min(at.y - BeginOffset, reach(RtContent->size().y, room().y))};
}

bool UIListGridVerticalContainer::nearEnd() {
    if (Count() < 2) return false;
    if (std::exchange(force2end, false)) {
        displayCount = Count();
        return true;
    }
    return displayCount >= Count() || position() <= 2 / static_cast<float>(Count() - displayCount);
}
