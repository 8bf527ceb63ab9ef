#include "ui/lists/cards.h"

#include "engine/ui_controls.h"

using engine::Handle;
using engine::PushButton;

/// A half goes to the even number.
static int rounded(float value) { return static_cast<int>(std::nearbyint(value)); }

static void enable(Handle<PushButton> button, bool on) {
    if (!button) return;
    button->setOn(on);
    if (const auto graphic = button->node->get<engine::Graphic>()) graphic->setOn(on);
}

// ---- what all have ----

void UIListCards::makeRoom(float shareOfCard) {
    const auto along = [this](vec2 size) { return Scroll->horizontal ? size.x : size.y; };
    ExtraOffset = Count() ? (along(room()) - along(cell(Count() - 1).getSize()) * shareOfCard) / 2 : 0;
}

void UIListCards::layOut() {
    const bool isAcross = Scroll->horizontal;
    float at = BeginOffset + ExtraOffset;
    for (int i = 0; i < Count(); ++i) {
        cell(i).setRect(isAcross ? vec2{at, 0} : vec2{0, at});
        const vec2 size = cell(i).getSize();
        at += (isAcross ? size.x : size.y) * PosScale + CellSpace;
    }
    const vec2 last = Count() ? cell(Count() - 1).getSize() * (PosScale - 1) : vec2();     // across, it is as small as it looks
    const float end = EndOffset + ExtraOffset;
    setContentSize(isAcross ? vec2{end, last.y} : vec2{last.x, end});
}

float UIListCards::shareOf(float index) const { return Count() > 1 ? index / static_cast<float>(Count() - 1) : 0; }
float UIListCards::indexAt(float share) const { return std::max(share, 0.0f) * static_cast<float>(std::max(Count() - 1, 0)); }
int UIListCards::nearest() const { return inList(rounded(indexAt(position()))); }

void UIListCards::showCards(bool all, vec2 currentOffset) {
    if (!inited || !mCells) return;
    const float middle = indexAt(position());
    if (std::abs(static_cast<float>(curIndex) - middle) >= 1) curIndex = rounded(middle);
    for (int i = 0; i < Count(); ++i) {
        UIListCell& card = cell(i);
        const float steps = std::abs(middle - static_cast<float>(i));
        const bool isCurrent = i == curIndex;
        card.setScale(std::pow(SizeScale, steps));
        card.setDark(1 - std::pow(DarkScale, steps));
        card.setSiblingIndex(i <= curIndex ? UIListCell::Order::above : UIListCell::Order::below);
        if (needGray) card.setNeedGray(!isCurrent);
        card.setSelectable(isCurrent);
        card.setOffsetPos(isCurrent ? currentOffset : vec2());
    }
    showCells(all);
}

// ---- a row and a column ----

static Routine glideTo(std::function<float()> position, std::function<void(float)> set, float target) {
    float left = 0.4f;
    const float speed = (target - position()) / left;
    for (; left > 0; co_await nextFrame()) {
        left -= frameClock.delta;
        set(position() + speed * frameClock.delta);
    }
    set(target);
}

void UIListStillCards::moveToIndex(int index) {
    curIndex = inList(index);
    const float target = Count() < 2 ? 1 : shareOf(static_cast<float>(curIndex));
    if (slowMoving) stop(std::exchange(slowMoving, {}));
    if (!slowMove || Count() < 2) return setPosition(target);
    slowMoving = engine::start(glideTo([this] { return position(); }, [this](float to) { setPosition(to); }, target), Handle<Component>(this));
}

void UIListHorizonCardContainer::onStart() {
    const auto push = [this](Handle<PushButton> button, float speed) {
        if (button) button->clicked.set([this, speed] {
            isScroll = true;
            Scroll->velocity = {speed, 0};
        });
    };
    constexpr float speed = 800;
    push(btnPrev, speed);
    push(btnNext, -speed);
    enable(btnPrev, false);
    enable(btnNext, true);
}

void UIListHorizonCardContainer::setAnchor() {
    hang(true, {0, 1});
    makeRoom(1);
    const float spare = room().x - stretch(BeginOffset + ExtraOffset, CellSpace, EndOffset + ExtraOffset);
    RtContent->offset = {spare > 0 && showType == EShowType::Center_Left2Right ? spare / 2 : 0, 0};
    Scroll->setOn(spare <= 0);
}

void UIListHorizonCardContainer::moveToIndex(int index) {
    UIListStillCards::moveToIndex(index);
    enable(btnPrev, curIndex > 0);
    enable(btnNext, curIndex < Count() - 1);
}

bool UIListHorizonCardContainer::onScrollEnd() {
    constexpr float quick = 450, slow = 100, near = 0.2f;      // units a second; and a share of a card
    const float speed = length(Scroll->velocity);
    if (speed > quick) return false;
    const bool isNear = std::abs(indexAt(position()) - static_cast<float>(curIndex)) < near;
    if (speed >= slow && !isNear) return false;
    moveToIndex(speed < slow ? nearest() : curIndex);
    onScrollTo(curIndex);
    return true;
}

void UIListVerticalCardContainer::setAnchor() {
    hang(false, {0.5f, 1});
    makeRoom(1);
    RtContent->offset = {};
    Scroll->setOn(stretch(BeginOffset + ExtraOffset, CellSpace, EndOffset + ExtraOffset) >= room().y);
}

float UIListVerticalCardContainer::shareOf(float index) const {
    const float share = UIListCards::shareOf(index);
    return showType == EShowType::Top2End ? 1 - share : share;
}
float UIListVerticalCardContainer::indexAt(float share) const {
    return UIListCards::indexAt(showType == EShowType::Top2End ? 1 - share : share);
}

void UIListVerticalCardContainer::display() {
    if (!inited || !mCells) return;
    showCards(false, {selectOffsetX, selectOffsetY});
    oncurIndexChange(curIndex);
}

bool UIListVerticalCardContainer::onScrollEnd() {
    if (length(Scroll->velocity) > static_cast<float>(stopVelocityMag)) return false;
    const int index = nearest();
    goToIndex(index);
    onScrollTo(index);
    return true;
}

// ---- gliding rows ----

void UIListGlidingCards::onStart() {
    const auto turn = [this](Handle<PushButton> button, int step) {
        if (button) button->clicked.set([this, step] {
            isScroll = true;
            turned();
            scrollTo(curIndex + step);
        });
    };
    turn(btnPrev, -1);
    turn(btnNext, 1);
}

void UIListGlidingCards::moveToIndex(int index) {
    curIndex = inList(index);
    if (Count() > 1) setPosition(shareOf(static_cast<float>(curIndex)));
}

bool UIListGlidingCards::onScrollEnd() {
    if (!mCells) return true;
    const int index = targetIndex >= 0 ? targetIndex : getCurIndex();
    const float wanted = shareOf(static_cast<float>(index)), before = approach(wanted, curve, stepFrame);
    gliding(index, std::abs(wanted - position()));
    if (std::abs(wanted - before) > closeEnough) return false;
    curIndex = index;
    targetIndex = -1;
    arrived(index);
    return true;
}

// ---- pages ----

void UIListHorizonContainer2::setAnchor() {
    hang(true, {0, 1}, vec2{0.5f, 1});
    makeRoom(0);
    const float spare = room().x - stretch(BeginOffset + ExtraOffset, CellSpace, EndOffset + ExtraOffset);
    RtContent->offset = {spare > 0 && showType == EShowType::Center_Left2Right ? spare / 2 : 0, 0};
    Scroll->setOn(Count() != 1);
    if (Count() == 1) for (const Handle<PushButton>& button : {btnPrev, btnNext}) if (button) button->node->setActive(false);
}

/// The cards hang at their middles, so half of the last one is no room, nor half of the first.
void UIListHorizonContainer2::layOut() {
    UIListCards::layOut();
    if (Count() == 0) return;
    const float halves = cell(Count() - 1).getSize().x + (Count() > 1 ? cell(0).getSize().x : 0);
    RtContent->setSize(RtContent->size() - vec2{halves * PosScale / 2, 0});
}

void UIListHorizonContainer2::moveToIndex(int index) {
    UIListGlidingCards::moveToIndex(index);
    isScroll = false;
    updateButtons();
}

void UIListHorizonContainer2::everyFrame() {
    settle(true);
    updateButtons();
}

void UIListHorizonContainer2::updateButtons() {
    constexpr float margin = 0.01f;
    if (!Scroll) return;
    if (btnPrev) btnPrev->node->setActive(position() > margin);
    if (btnNext && Scroll->on()) btnNext->node->setActive(position() < 1 - margin);
}

void UIListHorizonContainer2::OnBeginDrag() {
    UIListContainer::OnBeginDrag();
    dragTime = frameClock.now;
    dragStart = RtContent->offset().x;
}

void UIListHorizonContainer2::OnEndDrag() {
    UIListContainer::OnEndDrag();
    isInvoke = false;
    const float way = RtContent->offset().x - dragStart, seconds = static_cast<float>(frameClock.now - dragTime);
    if (std::abs(way) > static_cast<float>(speed) * seconds) scrollTo(curIndex + (way < 0 ? 1 : -1));
}

/// Told a little before the end, so that what follows feels prompt.
void UIListHorizonContainer2::gliding(int index, float left) {
    if (isInvoke || left >= 1 / static_cast<float>(5 * Count() - 5)) return;
    isInvoke = true;
    onScrollTo(index);
}

void UIListHorizonContainer2::arrived(int index) { setPosition(shareOf(static_cast<float>(index))); }

// ---- without end ----

void UIListHorizonLoopContainer::take(std::shared_ptr<UIListCells> cells) {
    auto all = std::make_shared<UIListCells>();
    for (int copy = 0; copy < 3; ++copy) for (const auto& each : *cells) all->push_back(each->clone());
    for (const auto& each : *cells) each->clear();
    hold(all);
}

void UIListHorizonLoopContainer::setAnchor() {
    hang(true, {0, 0.5f});
    Scroll->ends = engine::Ends::open;
    Scroll->setOn(turns());
}

void UIListHorizonLoopContainer::layOut() {
    UIListCards::layOut();
    if (Count() == 0) return;
    width = cell(0).getSize().x;
    centerSize = pitch() * static_cast<float>(Count() / 3);
    rectContentMinPosX = -(width / 2 + centerSize);
    RtContent->offset = {turns() ? rectContentMinPosX : (room().x - width) / 2 - pitch(), 0};
}

/// By the cards' true places: one that has been moved back by a third must look as before.
float UIListHorizonLoopContainer::shareOf(float index) const {
    const float hidden = RtContent->size().x - room().x;
    return hidden != 0 ? (index * pitch() - (room().x - width) / 2) / hidden : 0;
}
float UIListHorizonLoopContainer::indexAt(float share) const {
    if (!turns()) return 1;                            // of a lone card's copies, the middle one
    return std::max((share * (RtContent->size().x - room().x) + (room().x - width) / 2) / pitch(), 0.0f);
}

void UIListHorizonLoopContainer::moveBack(int cards) {
    RtContent->offset = RtContent->offset() - vec2{pitch() * static_cast<float>(cards), 0};
    curIndex += cards;
    if (targetIndex >= 0) targetIndex = inList(targetIndex + cards);
}

void UIListHorizonLoopContainer::display() {
    constexpr float margin = 10;                       // so that a trembling finger doesn't throw it to and fro
    if (!inited || Count() == 0) return;
    if (!turns()) return showCards();
    const float at = RtContent->offset().x;
    if (at > rectContentMinPosX + margin) moveBack(Count() / 3);
    else if (at < rectContentMinPosX - centerSize - margin) moveBack(-Count() / 3);
    showCards();
}
