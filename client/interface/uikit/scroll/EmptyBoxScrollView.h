#pragma once

#include "uikit/scroll/KScrollViewBase.h"

// Base of lists of equal boxes that draw their contents themselves.
class EmptyBoxScrollView : public KScrollViewBase {
public:
    virtual float Size() = 0;  // of every box, along the list

    float GetNodeOffset(int index) override { return static_cast<float>(index) * Size(); }
    float GetNodeSize(int) override { return Size(); }

protected:
    int CalcNodeIndex(float offset) override { return Size() > 0 ? static_cast<int>(offset / Size()) : 0; }
    float OnUpdateLayout(bool) override { return static_cast<float>(GetNodeCount()) * Size(); }
    engine::ui::Widget* GetNode(int) override { return nullptr; }
};
