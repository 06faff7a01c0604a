#pragma once

#include "engine/ui/Sprite.h"
#include "uikit/scroll/KScrollView.h"

class ScrollViewGridBackground;

// Rows of nodes that fill the view's breadth.
class KGridScrollView : public KScrollView {
public:
    engine::Vec2 GridSize() const;  // of a cell
    void RefreshGridBackground();

    float GetNodeOffset(int index) override;

    REFLECTED_COMPONENT(KGridScrollView)

protected:
    int CalcNodeIndex(float offset) override;
    int ToIntOffset(int currentIndex, int sign) override;
    float OnUpdateLayout(bool instant) override;

private:
    int _rowMargin = 0;                            // between the nodes of a row; Margin lies between rows
    engine::Ref<engine::ui::Sprite> _spliterBase;  // lines between rows
    engine::Ref<ScrollViewGridBackground> _gridBackground;
    float _rowPivot = 0;  // where a short last row lies

    ListObjectPool<engine::ui::Sprite> _spliter;
    float _rowSize = 0;  // of a cell, across the list and along it
    float _colSize = 0;
    int _rowItemCount = 0;
};
