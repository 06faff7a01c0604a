#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {

// Lays its active children out in rows, each as large as its widgets. Columns are as wide as their widest child, rows
// as high as their highest. The first child's upper left corner lies on this object.
class TableLayout : public Component {
public:
    int Columns = 0;  // children in a row; 0 puts all of them into one
    Vec2 Padding{0};  // around each child

    void Reposition();
    Vec2 Size() const { return _size; }  // as of the last time

    void OnFirstFrame() override { Reposition(); }

    REFLECTED_COMPONENT(TableLayout)

private:
    Vec2 _size{0};
};
}
