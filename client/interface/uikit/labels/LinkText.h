/*
 * Declares a text widget that can be clicked and takes its link from a preset value.
 */
#pragma once

#include <string>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "ui/UISpriteLabel.h"

// A link inside a text: "[preset=link?ui://Shop, 상점으로]".
class LinkText : public engine::ui::Widget, public ISpriteLabelPreset, public engine::ui::TouchHandler {
public:
    // Changes the text and the width only; the link stays as it was.
    void Set(const std::string& text);
    void SetFontSize(int size);
    void SetPresetValue(const std::string& value, int fontSize) override;
    void OnClick() override;

    REFLECTED_COMPONENT(LinkText)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Widget> _linkBorder;
    // Empty if the preset had no link; a click then does nothing.
    std::string _link;
};
