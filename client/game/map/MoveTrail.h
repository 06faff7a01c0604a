#pragma once

#include <deque>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Widget;
}

// The way that the player has come lately, as dots on the map that fade with age.
class MoveTrail : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MoveTrail)

private:
    bool Remember(const engine::Vec2& tile);
    void Draw();

    engine::Ref<engine::ui::Widget> _dot;
    int _maxCount = 20;
    int _trailDistance = 4;  // tiles; there are two dots for each

    ListObjectPool<engine::ui::Widget> _moveHistorySprites;
    std::deque<engine::Vec2> _moveHistory;  // tiles, the newest first
    engine::Vec2 _lastPlayerTile{0};
    bool _isDirty = true;
};
