/*
 * Splits a preset value into a link and its text, sizes the widget to the text and opens the link
 * on a click.
 */
#include "uikit/labels/LinkText.h"

#include <cmath>

#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "ui/TooltipBase.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(LinkText, engine::ui::Widget, FIELDS(_textLabel, _linkBorder), CALLS())

void LinkText::SetPresetValue(const std::string& value, int fontSize) {
    SetFontSize(fontSize);
    const std::size_t comma = value.find(',', value.find_first_not_of(','));
    const std::string_view text =
        comma == std::string::npos ? "" : Utils::Extensions::Trim(std::string_view(value).substr(comma + 1));
    _link = text.empty() ? "" : Utils::Extensions::Trim(std::string_view(value).substr(0, comma));
    Set(text.empty() ? value : std::string(text));
}

void LinkText::SetFontSize(int size) {
    if (_textLabel)
        _textLabel->SetFontSize(size);
    SetHeight(size);
}

void LinkText::Set(const std::string& text) {
    if (!_textLabel)
        return;
    _textLabel->SetText(text);
    _textLabel->Place().SetLocalPosition({10, 0, 0});
    // Uses the height, so SetFontSize has to come first: a text 100 wide at a height of 24 makes
    // 156.
    SetWidth(static_cast<int>(std::ceil(_textLabel->PrintedSize().x)) + Height() + 32);
    if (_linkBorder) {
        _linkBorder->Object().SetActive(true);
        UIUtility::UpdateAnchors(&_linkBorder->Object());
    }
}

// A popup that it stands in would lie over the page.
void LinkText::OnClick() {
    if (_link.empty())
        return;
    // Copied before the popup hides, so that hiding can't change them.
    const std::string link = _link, title = _textLabel ? _textLabel->Text() : std::string();
    if (auto* popup = Object().GetInParent<TooltipBase>())
        popup->Hide();
    UIUtility::OpenUri(title, link);
}
