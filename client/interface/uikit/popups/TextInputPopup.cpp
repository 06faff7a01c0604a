/*
 * Asks for a text in a panel that slides in from above, and passes it to a callback on
 * confirmation. Show stores the request before it calls the base, as FillData, OnShow and
 * UpdateLayout read it. The height follows the text through the input's Changed signal. OnHide and
 * OnShow together keep an unconfirmed multi-line text as a draft.
 */
#include "uikit/popups/TextInputPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Tweens.h"
#include "text/T.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(TextInputPopup, TooltipBase, FIELDS(_input, _confirmBtn, _commentLabel, _textInputWidget), CALLS())

using engine::Vec3;
using L10N::T;

void TextInputPopup::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    if (_input) {
        _input->Submitted.Add(*this, &TextInputPopup::Confirm);
        _input->Changed.Add(*this, &TextInputPopup::UpdateHeight);
    }
    if (_confirmBtn)
        _confirmBtn->Clicked.Add(*this, &TextInputPopup::Confirm);
}

void TextInputPopup::Show(Result result, std::string comment, std::string defaultValue, bool isMultiline,
                          std::string buttonText) {
    _confirmText = std::move(result);
    _comment = std::move(comment);
    _defaultValue = std::move(defaultValue);
    _buttonText = std::move(buttonText);
    if (_input) {
        _input->ReturnInsertsLine = isMultiline;
        if (_input->Label)
            _input->Label->SetMultiLine(isMultiline);
    }
    TooltipBase::Show();
}

void TextInputPopup::OnEnable() {
    TooltipBase::OnEnable();
    if (IsVisible() && _input)
        _input->SetIsSelected(true);
}

void TextInputPopup::OnShow() {
    TooltipBase::OnShow();
    if (!_input)
        return;
    // The comment tells which request a draft belongs to. A matching draft wins over the default
    // value.
    const bool hasDraft = _input->ReturnInsertsLine && !_draft.empty() && _comment == _draftComment;
    _input->SetValue(hasDraft ? _draft : _defaultValue);
}

void TextInputPopup::OnHide() {
    TooltipBase::OnHide();
    if (!_input || !_input->ReturnInsertsLine)
        return;
    // A callback that is still here means that nothing was confirmed, so the text is kept; Confirm
    // empties it first. Single-line input returns above and leaves an older draft as it is.
    _draft = _confirmText ? _input->Value() : "";
    _draftComment = _comment;
}

void TextInputPopup::FillData() {
    UIUtility::SetLabelText(_commentLabel, _comment);
    if (_commentLabel)
        _commentLabel->Object().SetActive(!_comment.empty());
    if (_confirmBtn)
        _confirmBtn->SetText(_buttonText.empty() ? std::string(T::_("확인")) : _buttonText);
}

// Grows with the lines of the text.
void TextInputPopup::UpdateHeight() {
    if (!_input || !_input->Label || !_textInputWidget)
        return;
    constexpr int OneLine = 52, Margin = 20;
    // A label 30 high still counts as one line and gives 72, while one of 100 gives 120.
    _textInputWidget->SetHeight(std::max(_input->Label->Height(), OneLine) + Margin);
    // Read after the new height is set, since the panel ends 60 below the field's lower edge.
    const float bottom = UIUtility::GetPosition(*_textInputWidget, engine::Vec2(0)).y;
    Widget().SetDimensions(UIManager::ScreenWidth(), static_cast<int>(std::abs(bottom)) + 60);
    UIUtility::UpdateAnchors(&Object());
}

void TextInputPopup::UpdateLayout() {
    if (_commentLabel && _textInputWidget) {
        constexpr float RoomForButton = 68;  // beside the field: both together stand in the middle
        const float below = _comment.empty() ? 0 : _commentLabel->PrintedSize().y + 30;
        _textInputWidget->Place().SetLocalPosition(_commentLabel->Place().LocalPosition() -
                                                   Vec3(RoomForButton, below, 0));
    }
    UpdateHeight();
    constexpr float SlideTime = 0.3f;
    constexpr float TitleBar = 82;  // of a page, which stays in sight
    // With a safe height of 1000 this is 500, or 418 while a page is open.
    const float top = static_cast<float>(UIManager::SafeHeight()) / 2 - (UIBase::HasOpendUI() ? TitleBar : 0);
    // Only a panel that is not yet active starts above its place, by its own height. An active one
    // slides on from where it is.
    if (!Object().IsActive())
        Place().SetLocalPosition({0, top + static_cast<float>(Widget().Height()), 0});
    engine::ui::TweenPosition::Begin(Object(), SlideTime, {0, top, 0});
}

void TextInputPopup::Confirm() {
    // The input and the button both lead here, so a second signal after hiding must do nothing.
    if (!IsVisible())
        return;
    const std::string text = _input ? _input->Value() : "";
    const auto result = std::exchange(_confirmText, nullptr);  // nothing is left of it as a draft
    Hide();
    if (result)
        result(text);
}
