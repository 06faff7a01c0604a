#pragma once

#include "engine/ui/Label.h"

namespace engine::ui {
class Sprite;
}

// How many new things there are: "3", or "99+".
class CountableNotificationLabel : public engine::ui::Label {
public:
    void Set(int count);  // hides itself at 0
    void SetBackgroundColor(const engine::Color& color);

    REFLECTED_COMPONENT(CountableNotificationLabel)

private:
    engine::Ref<engine::ui::Sprite> _backgroundSprite;
    int _maxCount = 99;  // 0 for any
    int _horizontalMargin = 5;
    int _verticalMargin = 5;
    int _minSize = 0;
};
