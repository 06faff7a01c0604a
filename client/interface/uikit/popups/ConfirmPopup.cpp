/*
 * Asks a question with buttons and sees to it that either the action of a button or the cancel
 * action runs. AddButton and OnCancel collect the next question in _next, and Show moves it to
 * _shown, from which FillData makes the buttons. Choose answers it; if the popup hides in another
 * way, OnHide cancels it. Both empty _shown first, so a question can't be answered twice.
 */
#include "uikit/popups/ConfirmPopup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "input/UITouches.h"
#include "ui/UIBase.h"
#include "ui/UIRootAnchor.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(ConfirmPopup, TooltipBase, FIELDS(_textLabel, _buttonBase), CALLS())

using engine::Vec3;

void ConfirmPopup::OnAwake() {
    _buttons.SetBase(_buttonBase);
    _buttons.SetUseBase(true);
    // Choose isn't told which button it was; it finds it through Selectable::Current.
    _buttons.Init([this](SelectableButton& button) { button.Clicked.Add(*this, &ConfirmPopup::Choose); });
    if (ModalBox())
        UITouches::LetThrough(*ModalBox());
    UIBase::UIOpened.Add(*this, [this] {  // it would hide a part of that
        if (IsVisible())
            Hide();
    });
}

ConfirmPopup& ConfirmPopup::AddButton(ButtonText text, std::function<void()> action) {
    _next.Texts.push_back(std::move(text));
    _next.Actions.push_back(std::move(action));
    return *this;
}

ConfirmPopup& ConfirmPopup::OnCancel(std::function<void()> action) {
    _next.Cancel = std::move(action);
    return *this;
}

bool ConfirmPopup::Show(const std::string& comment, float duration) {
    // Taken out even if it is then refused, so that its buttons don't turn up in the next
    // question.
    Question question = std::exchange(_next, {});
    if (IsVisible()) {
        if (question.Cancel)
            question.Cancel();
        return false;
    }
    // Set before TooltipBase::Show, so that FillData and UpdateLayout work with the new question.
    _shown = std::move(question);
    if (_textLabel)
        _textLabel->SetText(comment);
    TooltipBase::Show(duration);
    return true;
}

void ConfirmPopup::FillData() {
    _actionOfButton.clear();
    _buttons.BeginLoad();
    for (std::size_t i = 0; i < _shown.Texts.size(); ++i) {
        const ButtonText& text = _shown.Texts[i];
        if (text.Text.empty())
            continue;
        SelectableButton& button = *_buttons.GetNext();
        button.SetStyle(text.Highlighted ? PresetButton::Style::SolidSmall : PresetButton::Style::BorderSmall);
        button.SetText(text.Text);
        // Keeps the place of the action: for the texts "Yes", "" and "No" this becomes {0, 2}, so
        // the second button runs the third action.
        _actionOfButton.push_back(i);
    }
    _buttons.EndLoad();
}

// At the left edge of the screen, halfway up.
void ConfirmPopup::UpdateLayout() {
    const engine::ui::Widget* pattern = _buttonBase ? _buttonBase->Widget() : nullptr;
    if (!_textLabel || !pattern)
        return;
    const auto buttonHeight = static_cast<float>(pattern->Height());
    // The distance from the top to the buttons: a text 60 high gives 32 + 60 + 26 = 118. With
    // buttons 50 high the popup is 118 + 50 + 32 = 200 high.
    const float buttonsAt = 32 + _textLabel->PrintedSize().y + 26;
    Widget().SetHeight(static_cast<int>(buttonsAt + buttonHeight) + 32);
    const engine::Rect own = Widget().LocalRect();
    UIUtility::SetPosition(*_textLabel, {own.X + 30, own.Top() - 32, 0}, {0, 1});
    std::vector<engine::ui::Widget*> row;
    for (SelectableButton* button : _buttons) {
        // The pattern's width is the least; a longer text makes its button wider.
        button->SetDimensions(std::max(pattern->Width(), button->GetPreferredSize().x), pattern->Height());
        row.push_back(button->Widget());
    }
    UIUtility::WidgetsReposition(row, Vec3(own.X + 30, own.Top() - buttonsAt - buttonHeight / 2, 0), Vec3(1, 0, 0), 5);
    UIUtility::UpdateAnchors(&Object());
    if (const auto* edge = UIRootAnchor::GetRootAnchor(UIBase::AnchorType::Base))
        UIUtility::SetPosition(Widget(), UIUtility::GetPosition(*edge, {0, 0.5f}), {0, 0.5f});
}

void ConfirmPopup::Choose() {
    const int index = _buttons.IndexOf(dynamic_cast<SelectableButton*>(Selectable::Current));
    if (index < 0 || !IsVisible())
        return;
    // A copy, since the next line destroys the original.
    const auto action = _shown.Actions[_actionOfButton[static_cast<std::size_t>(index)]];
    // Has to come before Hide, or OnHide would still find the cancel action and call it after an
    // answer.
    _shown = {};  // answered
    Hide();
    if (action)
        action();
}

void ConfirmPopup::OnHide() {
    TooltipBase::OnHide();
    // _shown is emptied before the call, so the cancel action may ask a new question without
    // losing it here.
    if (const auto cancel = std::exchange(_shown, {}).Cancel)
        cancel();
}
