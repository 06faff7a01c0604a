#pragma once

#include "engine/objects/Component.h"
#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class DragScrollView;
}

// Lies over a list that scrolls sideways in one that scrolls up and down. Each drag moves the one along which it began.
class UICrossDragScrollView : public engine::Component, public engine::ui::TouchHandler {
public:
    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;
    void OnScroll(float steps) override;
    void OnDisable() override;

    REFLECTED_COMPONENT(UICrossDragScrollView)

private:
    engine::Ref<engine::ui::DragScrollView> hScrollView;
    engine::Ref<engine::ui::DragScrollView> vScrollView;
    bool mMovableH = false;
    bool mMovableV = false;
};
