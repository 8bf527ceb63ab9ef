#pragma once
// Scroll lists whose cells stand beside or below each other as large as they are: a column, a row, and two grids.
#include "ui/lists/container.h"

struct UIListVerticalContainer : UIListContainer {
    /// Where cells stand that don't fill the viewport. A column that grows from the bottom stays at its last cell.
    ENUM_INSIDE(EShowType, Top2Bottom, Center_Top2Bottom, Bottom2Top)
    float CellSpace = 0, BeginOffset = 0, EndOffset = 0;
    EShowType showType = EShowType::Top2Bottom;
    bool showAllItems = false;                         ///< the viewport grows with the cells, and nothing scrolls
    void display() override;
    FIELDS_WITH_BASE(UIListVerticalContainer, UIListContainer, CellSpace, BeginOffset, EndOffset, showType, showAllItems)

  protected:
    void setAnchor() override;
    void layOut() override;
    void moveToIndex(int) override;
};

struct UIListHorizonContainer : UIListContainer {
    ENUM_INSIDE(EShowType, Left2Right, Center_Left2Right, Right2Left)
    float CellSpace = 0, CellSpaceMax = 0;             ///< gaps grow to the second if that fills the viewport
    float BeginOffset = 0, EndOffset = 0;
    EShowType showType = EShowType::Left2Right;
    float calcCellSpace() const;
    void display() override;
    FIELDS_WITH_BASE(UIListHorizonContainer, UIListContainer, CellSpace, CellSpaceMax, BeginOffset, EndOffset, showType)

  protected:
    void setAnchor() override;
    void layOut() override;
    void moveToIndex(int) override;
};

/// What both grids have: they glide to the line of a cell that is not in view.
struct UIListGrid : UIListContainer {
    float BeginOffset = 0, EndOffset = 0;
    int rowNum = 4;                                    ///< cells in a line
    engine::Curve curve = engine::Curve::line(0, 1, 1, 1);     ///< how quickly, by the length of a frame
    int stepFrame = 8;
    void scrollToIndex(int nextIndex) override;
    FIELDS_WITH_BASE(UIListGrid, UIListContainer, BeginOffset, EndOffset, rowNum, curve, stepFrame)

  protected:
    bool onScrollEnd() override;
    virtual int perLine() const { return std::max(rowNum, 1); }
    virtual void settled(int /*index*/) {}
    int targetIndex = -1;
};

/// Columns of `rowNum` cells, beside each other.
struct UIListGridHorizonContainer : UIListGrid {
    float CellSpace = 0, CellSpaceY = 0;               ///< between columns, and in them
    int getCurIndex() override { return curIndex; }
    FIELDS_WITH_BASE(UIListGridHorizonContainer, UIListGrid, CellSpace, CellSpaceY)

  protected:
    void setAnchor() override;
    void layOut() override;
    void moveToIndex(int) override;
    void settled(int index) override { curIndex = index; }

  private:
    int curIndex = 0;
};

/// Rows of `rowNum` cells, below each other.
struct UIListGridVerticalContainer : UIListGrid {
    float CellSpaceX = 0, CellSpaceY = 0;              ///< in a row, and between rows
    bool autoCalRowNum = false;                        ///< as many as fit, if more than `rowNum`, spread over the width
    bool nearEnd() override;
    FIELDS_WITH_BASE(UIListGridVerticalContainer, UIListGrid, CellSpaceX, CellSpaceY, autoCalRowNum)

  protected:
    void setAnchor() override;
    void layOut() override;
    void moveToIndex(int) override;
    int perLine() const override { return std::max(usedRowNum, 1); }

  private:
    void calRowNum();
    int usedRowNum = 4, displayCount = 1;
    bool force2end = false;                            // it has just begun to scroll
    float lastRtContentWidth = 0;
    std::optional<float> defaultSpaceX;                // the template's gap
};
