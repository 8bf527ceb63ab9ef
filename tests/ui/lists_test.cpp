#include "core/clock.h"
#include "engine/engine.h"
#include "ui/lists/cards.h"
#include "ui/lists/lines.h"
#include "ui/widgets/stick.h"

using namespace engine;

static std::string seen;                               // the cells that have a view, as they come and go
struct NumberView : UIView {
    int number = 0;
    void setParam(int given) { number = given; }
    void onOpened() override { seen += "+" + std::to_string(number); }
    void onClose() override { seen += "-" + std::to_string(number); }
};
using NumberCell = UIListView<NumberView, int>;

struct Lists : testing::Test {
    Engine engine{{.step = 0.02}};
    Handle<Node> sheet = newNode("sheet");
    Handle<Box> pattern;
    Lists() {
        registerUIViews();
        registerLists();
        sheet->add<Box>();
        sheet->add<Sheet>();
        engine.frame();
        seen.clear();
    }
    template <class List> Handle<List> make(vec2 window, vec2 cell) {
        const Handle<Box> place = newNode("list", sheet)->add<Box>();
        place->extra = window;
        place->node->add<ScrollView>();
        const Handle<Box> content = newNode("content", place->node)->add<Box>();
        pattern = newNode("cell", content->node)->add<Box>();
        pattern->extra = cell;
        pattern->node->setActive(false);
        return place->node->add<List>();
    }
    std::shared_ptr<UIListCells> cells(int count) const {
        auto all = std::make_shared<UIListCells>();
        for (int i = 0; i < count; ++i) all->push_back(NumberCell::create(pattern->node, i));
        return all;
    }
    void pass(int frames) { for (int i = 0; i < frames; ++i) engine.frame(); }
    static std::string news() { return std::exchange(seen, ""); }
    /// Where a cell's node stands, from the content's upper left corner.
    static vec2 at(const UIListCells& all, int index) { return all[size_t(index)]->getPos(); }
};

TEST_F(Lists, HaveViewsOnlyForWhatIsSeenAndUseTheirNodesAgain) {
    const auto list = make<UIListVerticalContainer>({100, 100}, {80, 50});
    const auto all = cells(10);
    list->setDatas(all);                               // before its first frame: both count from then on
    list->goToIndex(4);
    EXPECT_EQ(news(), "");
    pass(2);
    EXPECT_EQ(news(), "+0+1-0-1+4+5");
    const int nodes = list->RtContent->node->childCount();
    list->Scroll->setAt({0, 0});
    pass(2);
    EXPECT_EQ(news(), "-4-5+8+9");
    EXPECT_EQ(list->RtContent->node->childCount(), nodes);

    all->pop_back();                                   // the same list again: the others keep their views
    all->push_back(NumberCell::create(pattern->node, 77));
    list->setDatas(all);
    EXPECT_EQ(news(), "-9");
    list->setDatas(cells(1));                          // another list
    list->display();
    EXPECT_EQ(news(), "-8+0");
    list->goToIndex(1);
    destroy(list->node);
    pass(1);
    EXPECT_EQ(news(), "-0");
}

TEST_F(Lists, PlaceTheirCells) {
    const auto fill = [&](auto list, int count) {
        pass(1);
        const auto all = cells(count);
        list->setDatas(all);
        list->display();
        return all;
    };
    {   // too short for the viewport, a column may hang in the middle or at the bottom
        const auto list = make<UIListVerticalContainer>({100, 500}, {100, 100});
        for (const auto& [type, y] : {std::pair(0, 0), {1, -100}, {2, -200}}) {
            list->showType = UIListVerticalContainer::EShowType(type);
            fill(list, 3);
            EXPECT_EQ(list->RtContent->offset(), vec2(0, float(y)));
            EXPECT_FALSE(list->Scroll->on());
        }
        fill(list, 5);                                 // as high as the viewport: it scrolls
        EXPECT_TRUE(list->Scroll->on());
    }
    {   // the gaps of a row grow until they fill the viewport
        const auto list = make<UIListHorizonContainer>({400, 100}, {100, 50});
        list->CellSpace = 10;
        for (const auto& [most, gap] : {std::pair(5, 10), {40, 40}, {80, 50}}) {
            list->CellSpaceMax = float(most);
            EXPECT_EQ(at(*fill(list, 3), 1).x, float(100 + gap)) << most;
        }
    }
    {
        const auto list = make<UIListGridHorizonContainer>({300, 400}, {200, 50});
        const auto all = fill(list, 10);
        EXPECT_EQ(at(*all, 9), vec2(400, 50));
        EXPECT_EQ(list->RtContent->size().x, 600);
    }
    {
        const auto list = make<UIListGridVerticalContainer>({1000, 100}, {200, 50});
        list->autoCalRowNum = true;
        list->CellSpaceX = 20;
        fill(list, 4);
        EXPECT_FALSE(list->Scroll->on());
        const auto all = fill(list, 9);
        EXPECT_NEAR(at(*all, 1).x, 200 + 200 / 3.0f, 0.01f);
        EXPECT_EQ(at(*all, 4), vec2(0, 50));
        EXPECT_TRUE(list->nearEnd());                  // it has just begun to scroll
        for (int i = 9; i < 18; ++i) all->push_back(NumberCell::create(pattern->node, i));
        list->setDatas(all);
        EXPECT_FALSE(list->nearEnd());
        list->scrollToIndex(17);
        pass(100);
        EXPECT_TRUE(list->nearEnd());
    }
}

TEST_F(Lists, OfCardsRestOnACard) {
    const auto row = make<UIListHorizonCardContainer>({600, 200}, {200, 200});
    row->PosScale = 1;
    row->needGray = false;                             // needs its effect
    row->isOpenAutoDrag = true;
    int told = -1;
    row->onScrollTo.set([&](int index) { told = index; });
    row->setDatas(cells(5));
    pass(2);
    EXPECT_EQ(row->getCurIndex(), 0);
    row->Scroll->setAt({0.55f, 0});
    Touch finger;
    row->pointerDragEnd(finger);
    pass(3);
    EXPECT_EQ(told, 2);
    EXPECT_NEAR(row->Scroll->at().x, 0.5f, 0.001f);

    const auto column = make<UIListVerticalCardContainer>({200, 600}, {200, 200});
    column->setDatas(cells(5));
    pass(2);
    column->goToIndex(1);                              // from the top, where the first card is
    EXPECT_NEAR(column->Scroll->at().y, 0.75f, 0.001f);
    EXPECT_EQ(column->getCurIndex(), 1);
}

/// Whichever way it turns, the next card is always there.
TEST_F(Lists, WithoutEndGoRound) {
    const auto ring = make<UIListHorizonLoopContainer>({600, 200}, {200, 200});
    const Handle<PushButton> next = newNode("next", sheet)->add<PushButton>();
    ring->btnNext = next;
    ring->curve = Curve::flat(1);
    std::vector<int> stops;
    ring->onScrollTo.set([&](int index) { stops.push_back(index % 4); });
    ring->setDatas(cells(4));
    pass(2);
    EXPECT_EQ(ring->Count(), 12);
    for (int i = 0; i < 9; ++i) next->press(), pass(60);
    ASSERT_EQ(stops.size(), 9u);
    for (size_t i = 1; i < stops.size(); ++i) EXPECT_EQ(stops[i], (stops[i - 1] + 1) % 4) << i;
}

TEST_F(Lists, WithoutEndShowALoneCardInTheMiddle) {
    const Handle<UIListContainer> ring = make<UIListHorizonLoopContainer>({800, 200}, {200, 200});
    ring->setDatas(cells(1));
    pass(2);
    const int current = ring->getCurIndex();
    EXPECT_EQ(ring->RtContent->offset().x + 200 * static_cast<float>(current), 300);
    EXPECT_EQ(current, 1) << "another copy of it lies on either side";
}
