/*
 * Holds the state of a grid background that one container carries: the cell size, the alignment
 * and the clip offset that scrolling is counted from. ResetGrid has to be called again when the
 * cells or the size of the view change, as OnLateFrame only moves what was built.
 */
#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class DragScrollView;
}

// Cells and lines behind a grid. They cover the view alone and seem to scroll with it.
class ScrollViewGridBackground : public engine::Component {
public:
    enum class Horizontal { Left, Right };
    enum class Vertical { Bottom, Top };

    void Init();
    void ResetGrid(engine::Vec2 gridSize, engine::Vec2 offset) { ResetGrid(gridSize, offset, _hPivot, _vPivot); }
    void ResetGrid(engine::Vec2 gridSize, engine::Vec2 offset, Horizontal horizontal, Vertical vertical);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(ScrollViewGridBackground)

private:
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::Ref<engine::ui::Sprite> _bgSprite;
    engine::Ref<engine::ui::Sprite> _separatorSprite;

    engine::Vec2 _gridSize{0};
    Horizontal _hPivot = Horizontal::Left;
    Vertical _vPivot = Vertical::Bottom;
    engine::Vec2 _offset{0};
    // Clip offset at the last ResetGrid, less the offset given there.
    engine::Vec2 _baseClip{0};
    engine::Ref<engine::SceneObject> _container;
    ListObjectPool<engine::ui::Sprite> _separators;
};
