/*
 * Fits a tooltip for texts to what it holds. Set stores the title, the subtitle, the text and the
 * width limits; FillData writes them into the labels, and UpdateLayout measures those labels,
 * picks one width and sizes the areas by it. The labels must therefore be filled before they are
 * measured. Both methods do nothing while the title label, the text area or the text label is not
 * linked.
 */
#include "uikit/popups/WidgetTooltipControl.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"
#include "uikit/labels/KeyValueLabel.h"

REFLECT_COMPONENT(WidgetTooltipControl, TooltipBase, FIELDS(_titleLabel, _spaceWidget, _textArea, _textLabel, _layout),
                  CALLS())

namespace {
constexpr int TextPadding = 40;

// Leaves the label wrapped at wrapWidth, so the last call decides how the text is printed.
int WidthOf(engine::ui::Label& label, int wrapWidth) {
    label.SetWrapWidth(wrapWidth);
    return static_cast<int>(std::ceil(label.PrintedSize().x));
}
}

void WidgetTooltipControl::Set(SyncString title, SyncString subtitle, std::string text, int maxWidth, int minWidth) {
    _title = std::move(title);
    _subtitle = std::move(subtitle);
    _text = std::move(text);
    _maxWidth = maxWidth < 1 ? UIManager::SafeWidth() : maxWidth;
    _minWidth = minWidth;
}

void WidgetTooltipControl::FillData() {
    if (!_titleLabel || !_textArea || !_textLabel)
        return;
    _titleLabel->Object().SetActive(HasTitle());
    if (HasTitle())
        _titleLabel->Set(_title, _subtitle);
    _textArea->Object().SetActive(!_text.empty());
    _textLabel->IsWrittenByPlayer = IsTextByPlayer;
    _textLabel->SetText(_text);
}

void WidgetTooltipControl::UpdateLayout() {
    if (!_titleLabel || !_textArea || !_textLabel)
        return;
    const bool hasText = !_text.empty();
    int body = hasText ? WidthOf(*_textLabel, 0) + TextPadding : 0;
    int head = HasTitle() ? static_cast<int>(std::ceil(_titleLabel->GetPreferredSize().x)) : 0;
    int width = std::max({body, head, _minWidth});
    if (std::max(body, head) > _maxWidth && _maxWidth >= 1) {
        if (hasText)
            body = WidthOf(*_textLabel, _maxWidth - TextPadding) + TextPadding;
        if (HasTitle())
            head = static_cast<int>(std::ceil(_titleLabel->GetPreferredSize(_maxWidth).x));
        // Say the limit is 400 and the text 900 wide: it wraps at 360, and if its longest line
        // then prints 345 wide, body is 385. With a narrower title the tooltip becomes 385 wide,
        // not 400.
        width = std::min(width, std::max(body, head));
        if (hasText)
            WidthOf(*_textLabel, width - TextPadding);
    }
    if (HasTitle())
        _titleLabel->UpdateLayout(width);
    if (hasText) {
        const engine::Vec2 size = _textLabel->PrintedSize();
        _textArea->SetDimensions(static_cast<int>(std::ceil(size.x)) + TextPadding,
                                 static_cast<int>(std::ceil(size.y)));
    }
    if (_spaceWidget)
        _spaceWidget->Object().SetActive(hasText && HasTitle());
    _layout.UpdateLayout(static_cast<float>(width), 0);
    UIUtility::UpdateAnchors(&Object());
}

// What is written on a thing is read while its menu can be touched.
void WidgetTooltipControl::OnShow() {
    TooltipBase::OnShow();
    if (ModalBox())
        ModalBox()->SetActive(!IsTextByPlayer);
}

void WidgetTooltipControl::OnHide() {
    TooltipBase::OnHide();
    // The flag holds for one showing, so that the next text does not inherit it.
    IsTextByPlayer = false;
}
