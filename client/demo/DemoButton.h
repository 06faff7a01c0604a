#pragma once

#include "engine/ui/TouchHandler.h"

// The button of the toolkit's demo screen: it darkens under the finger, lights up under the mouse and counts its
// clicks.
class DemoButton : public engine::Component, public engine::ui::TouchHandler {
public:
    void OnCreate() override;
    void OnPress(bool isDown) override;
    void OnHover(bool isOver) override;
    void OnClick() override;

    REFLECTED_COMPONENT(DemoButton)

private:
    void Tint(float light);

    engine::Color _color;
    int _clicks = 0;
    std::string _text;
};

// Fills the demo screen's list from its first row.
class DemoList : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(DemoList)

private:
    engine::Ref<engine::SceneObject> _row;
    int _count = 0;
};
