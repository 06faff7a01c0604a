/*
 * Declares a widget that gets its text and font size as a preset and fits itself and its
 * background to them.
 */
#pragma once

#include "engine/ui/Sprite.h"
#include "ui/UISpriteLabel.h"

// A text on a plate, inside another text.
class LabelBoxDecoration : public engine::ui::Widget, public ISpriteLabelPreset {
public:
    void SetPresetValue(const std::string& value, int fontSize) override;

    REFLECTED_COMPONENT(LabelBoxDecoration)

private:
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Sprite> _background;
    // Added once to the width of the widget, while _vPadding goes to the height of the background
    // only.
    int _hPadding = 0;
    int _vPadding = 0;
};
