#pragma once

#include "engine/ui/UiCamera.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

// Puts its object on a side or corner of the screen or of another rectangle, without resizing anything. Enabling it
// places the object. Rectangles that follow sides of others use their own Anchor.
class EdgeAnchor : public Component {
public:
    Ref<engine::Camera> Camera;  // whose part of the screen counts; the whole display unless given
    Ref<SceneObject> Container;  // a widget or panel that takes the screen's place
    Pivot Side = Pivot::Center;
    bool RunOnlyOnce = true;  // otherwise in every frame
    Vec2 RelativeOffset{0};   // times the size of the screen or container
    Vec2 PixelOffset{0};      // units of the interface

    void Update();

    void OnEnable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(EdgeAnchor)
};
}
