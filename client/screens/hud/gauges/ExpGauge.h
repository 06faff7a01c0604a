#pragma once

#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Label;
class Widget;
}

// The player's level, and how far he is on the way to the next one.
class ExpGauge : public engine::Component {
public:
    void Show(bool show);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ExpGauge)

private:
    void Set(bool init);
    void DrawBar(engine::ui::Widget& bar, float share) const;

    engine::Ref<engine::ui::Widget> _background;  // as wide as a full bar
    engine::Ref<engine::ui::Widget> _upper;       // grows towards the other
    engine::Ref<engine::ui::Widget> _fill;
    engine::Ref<engine::ui::Widget> _fillEffect;  // glows while it grows
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Label> _ratioLabel;
    int _fillSpeed = 60;  // units a second

    float _ratio = 0;  // of the level that is done
    float _shownRatio = 0;
    float _glow = 0;
};
