/*
 * Fills the widgets that the cheat pages share and passes user input on to the hooks of the
 * derived page. OnFirstFrame wires the widgets and then calls OnInit. After that the derived page
 * calls ShowEntries with its list, gets the position of a clicked entry back through OnSelect, and
 * reads the options and the level when OnAction comes. Options are loaded between BeginOptions and
 * EndOptions, and are read back by their row.
 */
#include "developer/cheats/CheatPage.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "settings/SettingControls.h"
#include "uikit/IntSelector.h"
#include "uikit/SelectableButton.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using engine::ui::Label;

REFLECT_COMPONENT(CheatPage, engine::Component,
                  FIELDS(_searchInput, _clearButton, _entryScrollView, _optionScrollView, _title, _levelSelector,
                         _actionButton),
                  CALLS())

namespace {
// A child that is not there is skipped, but one that is found must have a Label, since the result
// is used untested.
void SetLabel(engine::SceneObject& node, std::string_view name, std::string_view text) {
    if (engine::SceneObject* child = node.FindBelow(name))
        child->Get<Label>()->SetText(text);
}
}

void CheatPage::OnFirstFrame() {
    if (_searchInput)
        _searchInput->Submitted.Add(*this, [this] { OnFilter(_searchInput->Value()); });
    if (_clearButton)
        _clearButton->Clicked.Add(*this, [this] { OnFilter(""); });
    _actionButton->Clicked.Add(*this, [this] { OnAction(); });
    // Comes last, so a page that fills itself in OnInit already has its widgets wired.
    OnInit();
}

void CheatPage::ShowEntries(const std::vector<Entry>& entries) {
    auto& nodes = _entryScrollView->Nodes();
    nodes.BeginLoad();
    for (int i = 0; i < static_cast<int>(entries.size()); ++i) {
        const Entry& entry = entries[static_cast<std::size_t>(i)];
        engine::SceneObject& node = *nodes.GetNext();
        SetLabel(node, "Id", entry.Id);
        SetLabel(node, "Name", entry.Name);
        if (engine::SceneObject* icon = node.FindBelow("Icon"))
            icon->Get<engine::ui::Sprite>()->SetSpriteName(entry.Icon);
        node.Get<SelectableWidget>()->SetSelected(false);
        // The position is captured by value, so a node reports its own place in entries. Derived
        // pages use it as an index into lists that they built in the same order.
        node.Get<SelectableWidget>()->Clicked.Set([this, i] { OnSelect(i); });
    }
    nodes.EndLoad();
    _entryScrollView->ResetPosition();
}

// Hidden nodes stay in the list, so the positions given to OnSelect and Mark do not shift.
void CheatPage::ShowOnly(const std::function<bool(int index)>& isShown) {
    for (int i = 0; i < _entryScrollView->Nodes().Count(); ++i)
        _entryScrollView->Nodes()[i]->SetActive(isShown(i));
    _entryScrollView->ResetPosition();
}

void CheatPage::Mark(int index) {
    for (int i = 0; i < _entryScrollView->Nodes().Count(); ++i)
        _entryScrollView->Nodes()[i]->Get<SelectableWidget>()->SetSelected(i == index);
}

void CheatPage::ShowTitle(std::string_view title) {
    _title->SetText(title);
}

void CheatPage::SetAction(std::string_view text) {
    _actionButton->SetText(text);
}

void CheatPage::SetLevel(int value) {
    constexpr int Highest = 60;
    _levelSelector->Set(value, 1, Highest);
}

int CheatPage::Level() const {
    return _levelSelector->Value();
}

// Pages that call this and EndOptions with no AddOption between them do so to clear the rows of
// the former choice.
void CheatPage::BeginOptions() {
    _optionScrollView->Nodes().BeginLoad();
}

ToggleWidget& CheatPage::AddOption(std::string_view description, std::vector<std::string> options) {
    engine::SceneObject& row = *_optionScrollView->Nodes().GetNext();
    SetLabel(row, "Key", description);
    auto& toggle = *row.GetInChildren<ToggleWidget>(true);
    // Copied before SetOptions replaces the list it came from. A row that shows "3" stays at "3"
    // if the new options are "0" to "5", but goes to "01" if they are "01", "02" and "05". With no
    // options at all the old text is set again, as there is no front to take.
    const std::string shown = toggle.Value();
    const bool isKept = std::ranges::count(options, shown) > 0;
    const std::string value = isKept || options.empty() ? shown : options.front();
    toggle.SetOptions(std::move(options));
    toggle.SetValue(value);
    return toggle;
}

void CheatPage::EndOptions() {
    _optionScrollView->Nodes().EndLoad();
    _optionScrollView->ResetPosition();
}

int CheatPage::OptionCount() const {
    return _optionScrollView->Nodes().Count();
}

// The position in the row's options, not their text. The two agree for number lists that start at
// 0, which lets pages use it as an amount. The row must be below OptionCount.
int CheatPage::OptionIndex(int row) const {
    return _optionScrollView->Nodes()[row]->GetInChildren<ToggleWidget>(true)->Index();
}

const std::string& CheatPage::OptionText(int row) const {
    return _optionScrollView->Nodes()[row]->GetInChildren<ToggleWidget>(true)->Value();
}
