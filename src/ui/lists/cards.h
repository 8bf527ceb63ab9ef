#pragma once
// Scroll lists with a current cell in the middle. The further a card is from it, the smaller and darker it is, and the
// deeper it lies. Let go, the list comes to rest on a card.
#include "ui/lists/container.h"

struct UIListCards : UIListContainer {
    float CellSpace = 0, BeginOffset = 0, EndOffset = 0;
    float PosScale = 0.6f;                             ///< the next card begins after this share of a card
    float SizeScale = 0.9f, DarkScale = 0.5f;          ///< for each step away from the current card
    bool needGray = true;                              ///< for all but the current one
    engine::Handle<engine::PushButton> btnPrev, btnNext;
    int getCurIndex() override { return curIndex; }
    FIELDS_WITH_BASE(UIListCards, UIListContainer, CellSpace, BeginOffset, EndOffset, PosScale, SizeScale, DarkScale, needGray, btnPrev, btnNext)

  protected:
    void layOut() override;
    /// Cards around one that is at the middle, or between two.
    void showCards(bool all = false, vec2 currentOffset = {});
    virtual float shareOf(float index) const;          ///< the position at which that card is in the middle
    virtual float indexAt(float share) const;
    int nearest() const;                               ///< to the middle
    /// Room before the first and behind the last card, so that these can stand in the middle.
    void makeRoom(float shareOfCard);
    int inList(int index) const { return std::clamp(index, 0, std::max(Count() - 1, 0)); }
    int curIndex = 0;
    float ExtraOffset = 0;
};

/// A row or a column that rests where it is let go.
struct UIListStillCards : UIListCards {
    bool slowMove = false;                             ///< glides to the card that it is sent to
    FIELDS_WITH_BASE(UIListStillCards, UIListCards, slowMove)

  protected:
    void moveToIndex(int) override;
};

struct UIListHorizonCardContainer final : UIListStillCards {
    ENUM_INSIDE(EShowType, Left2Right, Center_Left2Right)
    EShowType showType = EShowType::Left2Right;
    void display() override { showCards(); }
    FIELDS_WITH_BASE(UIListHorizonCardContainer, UIListStillCards, showType)

  protected:
    void onStart() override;
    void setAnchor() override;
    void moveToIndex(int) override;
    bool onScrollEnd() override;
};

struct UIListVerticalCardContainer final : UIListStillCards {
    ENUM_INSIDE(EShowType, Top2End, End2Top)
    EShowType showType = EShowType::Top2End;           ///< which end belongs to the first card
    int stopVelocityMag = 50;                          ///< units a second: slower, it comes to rest
    float selectOffsetX = 0, selectOffsetY = 0;        ///< of the current card
    UIListVerticalCardContainer() { PosScale = SizeScale = DarkScale = 1, needGray = false; }
    void display() override;
    FIELDS_WITH_BASE(UIListVerticalCardContainer, UIListStillCards, showType, stopVelocityMag, selectOffsetX, selectOffsetY)

  protected:
    void setAnchor() override;
    bool onScrollEnd() override;
    void onDraged() override { setPosition(clamp01(position())); }
    float shareOf(float index) const override;
    float indexAt(float share) const override;
};

/// A row that always glides to a card.
struct UIListGlidingCards : UIListCards {
    engine::Curve curve = engine::Curve::line(0, 1, 1, 1);     ///< how quickly, by the length of a frame
    int stepFrame = 8;
    int getCurIndex() override { return nearest(); }
    void scrollTo(int index) { if (isScroll) targetIndex = inList(index); }
    void everyFrame() override { settle(true); }
    FIELDS_WITH_BASE(UIListGlidingCards, UIListCards, curve, stepFrame)

  protected:
    void onStart() override;
    void moveToIndex(int) override;
    bool onScrollEnd() override;
    virtual void turned() {}                           ///< a button has asked for the next card
    virtual void gliding(int /*index*/, float /*left*/) {}
    virtual void arrived(int index) { onScrollTo(index); }
    float closeEnough = 0.003f;                        // of the way
    int targetIndex = -1;
};

/// A quick swipe turns one card on, like a page.
struct UIListHorizonContainer2 final : UIListGlidingCards {
    ENUM_INSIDE(EShowType, Left2Right, Center_Left2Right)
    EShowType showType = EShowType::Left2Right;
    bool needFade = false;                             ///< only cards in the viewport have nodes
    int speed = 800;                                   ///< units a second that make a swipe
    void display() override { showCards(!needFade); }
    void everyFrame() override;
    FIELDS_WITH_BASE(UIListHorizonContainer2, UIListGlidingCards, showType, needFade, speed)

  protected:
    void setAnchor() override;
    void layOut() override;
    void moveToIndex(int) override;
    void OnBeginDrag() override;
    void OnEndDrag() override;
    void turned() override { isInvoke = false; }
    void gliding(int index, float left) override;
    void arrived(int index) override;

  private:
    void updateButtons();
    bool isInvoke = false;                             // it has told where this glide leads
    double dragTime = 0;
    float dragStart = 0;
};

/// A row without end: its cards are there three times, and it is moved back by a third whenever it leaves the middle.
struct UIListHorizonLoopContainer final : UIListGlidingCards {
    UIListHorizonLoopContainer() { PosScale = 1, needGray = false, closeEnough = 0.01f; }
    void display() override;
    void everyFrame() override { settle(turns()); }
    FIELDS_WITH_BASE(UIListHorizonLoopContainer, UIListGlidingCards)

  protected:
    void take(std::shared_ptr<UIListCells> cells) override;
    void setAnchor() override;
    void layOut() override;

    float shareOf(float index) const override;
    float indexAt(float share) const override;

  private:
    bool turns() const { return Count() > 3; }         // a single card rests
    void moveBack(int cards);
    float pitch() const { return width * PosScale + CellSpace; }
    float rectContentMinPosX = 0, centerSize = 0;      // where the middle third begins, and how wide it is
    float width = 0;                                   // of a card
};
