#pragma once

#include <functional>
#include <limits>
#include <string>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}

// A number with a button up and one down; held, they go on faster and faster.
class IntSelector : public engine::Component {
public:
    static IntSelector* Current;  // whose ValueChanged runs now

    std::function<void()> ValueChanged;

    int Value() const { return _value; }
    void SetValue(int value);
    void SetMin(int min);
    void SetMax(int max);
    int Min() const { return _min; }
    int Max() const { return _max; }
    // These tell nobody. Without bounds any number goes; where bounds cross, the lower one holds.
    void Set(int value);
    void Set(int value, int min, int max);
    void Refresh();

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(IntSelector)

private:
    struct Button {
        float Interval = 0.2f;  // seconds until the next step
        float NextAt = 0;       // 0 while it is not held
    };
    void Hold(Button& button, bool isDown, int direction);
    void Step(Button& button, int direction);
    static void Allow(engine::SceneObject* object, bool isAllowed);

    engine::Ref<engine::SceneObject> _up;
    engine::Ref<engine::SceneObject> _down;
    engine::Ref<engine::ui::Label> _label;
    int _interval = 1;
    std::string _format;  // "{0}개"
    int _value = 0;
    int _min = std::numeric_limits<int>::min();
    int _max = std::numeric_limits<int>::max();
    Button _upButton;
    Button _downButton;
};

// For scenes that others make: the plate of a selector that lies over other things. It does nothing by itself.
class IntSelectPopup : public engine::Component {
public:
    REFLECTED_COMPONENT(IntSelectPopup)
};
