/*
 * Shows a list of texts, marks the picked one and reports it once it is confirmed. The caller
 * fills _arguments, which FillData writes into the labels and OnShow into the list. Clicks on
 * items only move _selectedIndex; Confirm passes it on after hiding. OnHide clears the arguments,
 * so they have to be set again each time before it is shown.
 */
#include "uikit/popups/GenericSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/BlurController.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(GenericSelectorItem, engine::ui::Widget, FIELDS(_checkSprite, _textLabel), CALLS())
REFLECT_COMPONENT(GenericSelector, TooltipBase,
                  FIELDS(_titleWidget, _titleLabel, _infoWidget, _infoLabel, _scrollView, _confirmButton, _layout),
                  CALLS())

using L10N::T;

namespace {
constexpr std::string_view BlurKey = "GenericSelector";
constexpr int LeastItemHeight = 120;
}

void GenericSelectorItem::Set(const std::string& text) {
    UIUtility::SetLabelText(_textLabel, text);
    // 40 is added to the height of the text: 60 makes 100 and is raised to 120, while 100 makes
    // 140.
    if (_textLabel)
        SetHeight(std::max(LeastItemHeight, static_cast<int>(_textLabel->PrintedSize().y) + 40));
    UIUtility::UpdateAnchors(&Object());
}

void GenericSelectorItem::Select(bool isSelected) {
    if (_checkSprite)
        _checkSprite->Object().SetActive(isSelected);
}

void GenericSelector::OnAwake() {
    RaisePanels();
    if (_scrollView)
        _view = &_scrollView->Initialize<std::string, GenericSelectorItem>(
            [this](GenericSelectorItem& item, const std::string& text) {
                item.Set(text);
                // Set along with the text, so an item that is filled later, or again with another
                // text, gets the right mark.
                item.Select(_view->CurrentIndex() == _selectedIndex);
            },
            [this](GenericSelectorItem& item) {
                item.Clicked.Add(*this, [this](GenericSelectorItem& clicked) { Select(_view->IndexOf(clicked)); });
            });
    if (_confirmButton)
        _confirmButton->Clicked.Add(*this, &GenericSelector::Confirm);
}

void GenericSelector::FillData() {
    if (_confirmButton)
        _confirmButton->SetText(_arguments.ConfirmText.empty() ? std::string(T::_("확인")) : _arguments.ConfirmText);
    // The title and the info disappear along with their widgets if they have no text.
    if (_titleWidget)
        _titleWidget->Object().SetActive(!_arguments.Title.empty());
    if (_infoWidget)
        _infoWidget->Object().SetActive(!_arguments.Info.empty());
    UIUtility::SetLabelText(_titleLabel, _arguments.Title);
    UIUtility::SetLabelText(_infoLabel, _arguments.Info);
    if (_infoWidget && _infoLabel)
        _infoWidget->SetHeight(static_cast<int>(_infoLabel->PrintedSize().y) + 40);
}

void GenericSelector::UpdateLayout() {
    Place().SetLocalPosition(engine::Vec3(0));
    const int height = UIManager::SafeHeight();
    // Leaves a fifth of the height free, but at least 160: a height of 1000 allows 800, and 700
    // allows 540.
    if (_layout.HasItems())
        _layout.UpdateLayout(static_cast<float>(Widget().Width()),
                             static_cast<float>(std::min(height * 4 / 5, height - 160)));
    UIUtility::UpdateAnchors(&Object());
}

void GenericSelector::OnShow() {
    TooltipBase::OnShow();
    if (_arguments.IsBlur)
        BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
    // Comes before SetList, since filling the items compares them with it.
    _selectedIndex = _arguments.DefaultIndex;
    if (!_view)
        return;
    _view->SetList(_arguments.Items);
    _scrollView->ResetPosition();
    if (_selectedIndex != -1)
        _scrollView->MoveToVisibleArea(_selectedIndex, true);
}

void GenericSelector::Select(int index) {
    // Items filled from now on take their mark from this; the loop below corrects those that are
    // already there.
    _selectedIndex = index;
    for (GenericSelectorItem* item : _view->List())
        item->Select(_view->IndexOf(*item) == index);
    _scrollView->MoveToVisibleArea(index, false);
}

void GenericSelector::Confirm() {
    if (!IsVisible())
        return;
    const int chosen = _selectedIndex;
    // Confirming the default again, or confirming without a pick while the default is -1, closes
    // the list without a call. The function is copied because OnHide resets the arguments.
    const auto onSelected = chosen == _arguments.DefaultIndex ? nullptr : _arguments.OnSelected;
    Hide();
    if (onSelected)
        onSelected(chosen);
}

void GenericSelector::OnHide() {
    TooltipBase::OnHide();
    // Done whether or not this showing asked for the blur.
    BlurController::BlurOff(BlurKey);
    ResetArguments();
}
