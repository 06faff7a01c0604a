#pragma once

#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine::ui {

class Panel;

// Makes its object touchable: TouchHandler and EventListener tell what happens. It needs no picture. What is hit is
// the topmost one: by camera, then the panel's depth, then the widget's. Nothing goes on to parents.
class HitBox : public Component {
public:
    // A box that follows the widget of its object covers all of it, and at least Size: small buttons stay easy to hit.
    // Beside a DragScrollView it lies behind the contents, so that the gaps between them can be dragged, too.
    bool FollowWidget = true;
    Vec2 Size{0};
    Vec2 Center{0};  // in the object's own space; of boxes that follow nothing

    Rect Area() const;       // in the object's own space
    Panel* OnPanel() const;  // whose depth and clipping hold for it
    int Depth() const;       // of its widget, else of the topmost one below it

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(HitBox)
};
}
