#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Tweener;
class TweenSize;
class Widget;
}

// A frame around what was chosen. It goes from one widget to the next and plays its tweens anew on each.
class SelectionMarker : public engine::Component {
public:
    void Set(engine::ui::Widget& target, const engine::Vec3& offset = engine::Vec3(0));

    REFLECTED_COMPONENT(SelectionMarker)

private:
    std::vector<engine::Ref<engine::ui::Tweener>> _tweens;
    engine::Ref<engine::ui::TweenSize> _tweenSize;  // from a share of the target's size, down or up to all of it
    float _startSize = 1.3f;
};
