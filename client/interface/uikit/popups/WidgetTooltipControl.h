#pragma once

#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"
#include "uikit/SyncString.h"

class KeyValueLabel;
class UISpriteLabel;

// The tooltip for texts: a title, something beside it, and a body.
class WidgetTooltipControl : public TooltipBase {
public:
    // A width below 1 is the whole safe area's.
    void Set(SyncString title, SyncString subtitle, std::string text, int maxWidth = 0, int minWidth = 0);
    void Set(SyncString title, std::string text, int maxWidth = 0, int minWidth = 0) {
        Set(std::move(title), {}, std::move(text), maxWidth, minWidth);
    }
    bool IsTextByPlayer = false;  // in the next showing: nothing in it leads anywhere
    bool HasTitle() const { return _title.HasText() || _subtitle.HasText(); }

    REFLECTED_COMPONENT(WidgetTooltipControl)

protected:
    void OnAwake() override { SoundType = UISound::GroupType::NoSound; }
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    engine::Ref<KeyValueLabel> _titleLabel;
    engine::Ref<engine::ui::Widget> _spaceWidget;  // between title and body
    engine::Ref<engine::ui::Widget> _textArea;
    engine::Ref<UISpriteLabel> _textLabel;
    RectLayout _layout;

    SyncString _title;
    SyncString _subtitle;
    std::string _text;
    int _maxWidth = 0;
    int _minWidth = 0;
};
