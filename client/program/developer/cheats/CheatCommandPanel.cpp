/*
 * Fills panels with cheat buttons and decides which panel of a container is shown. A container
 * clones its panels from a hidden base object, keeps them by name and shows at most one at a time.
 * Clicks go from the button to its panel, which adds itself and passes them to ButtonClicked. Init
 * of the container must come before CreatePanel, since each panel takes over the container's
 * index.
 */
#include "developer/cheats/CheatCommandPanel.h"

#include <algorithm>

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(CheatCommandPanel, engine::Component, FIELDS(_scrollView), CALLS())
REFLECT_COMPONENT(CheatCommandPanelContainer, engine::Component, FIELDS(_baseObject, _background), CALLS())

CheatCommandButton& CheatCommandPanel::At(int index) const {
    // Used unchecked: the index must be below the node count, and each node must carry a
    // CheatCommandButton.
    return *_scrollView->Nodes()[index]->Get<CheatCommandButton>();
}

CheatCommandButton& CheatCommandPanel::Add() {
    auto& button = *_scrollView->Nodes().Add()->Get<CheatCommandButton>();
    // ButtonClicked is looked up at the click, so it may be set after the buttons were added.
    button.Clicked.Set([this](CheatCommandButton& clicked, int count) { ButtonClicked(*this, clicked, count); });
    _scrollView->Reposition();
    return button;
}

void CheatCommandPanel::AddButton(ButtonType type, std::string_view text, std::string_view command,
                                  std::string_view message, bool disabled) {
    CheatCommandButton& button = Add();
    button.Init(type, text, command, message);
    button.SetIsDisabled(disabled);
}

void CheatCommandPanel::AddSelectButton(CheatCommandButton::Choices commands, std::string_view group) {
    Add().InitToSelectButton(std::move(commands), group);
}

void CheatCommandPanel::Show(bool show) {
    Object().SetActive(show);
    // Only the first showing scrolls to the start; later ones keep the place. Hiding doesn't use
    // up the flag, as show is tested first.
    if (show && std::exchange(_isFirstShow, false))
        _scrollView->ResetPosition();
}

void CheatCommandPanel::RefreshToggleButtonSelectStates(const engine::OrderedMap<std::string, bool>& flags) {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (CheatCommandButton& button = At(i); button.Type() == ButtonType::Toggle) {
            std::string flag = button.Command();
            // Flags are named with underscores where commands have spaces: "free build" is looked
            // up as "free_build".
            std::ranges::replace(flag, ' ', '_');
            button.SetIsChecked(flags.Get(flag));
        }
}

void CheatCommandPanel::RefreshParentMenuButtonToggleStates(const CheatCommandButton* toggled) {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (CheatCommandButton& button = At(i); button.Type() == ButtonType::ParentMenu)
            button.SetIsChecked(&button == toggled);
}

std::string CheatCommandPanel::GetSelectedChildPanelName() const {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (const CheatCommandButton& button = At(i); button.IsChecked() && !button.GetChildPanelName().empty())
            return button.GetChildPanelName();
    return {};
}

void CheatCommandPanelContainer::Init(int index) {
    Index = index;
    _baseObject->Object().SetActive(false);
    _background->SetActive(false);
}

CheatCommandPanel& CheatCommandPanelContainer::CreatePanel(std::string_view name, std::string_view command) {
    // Asking for a known name makes no second panel, and the old one keeps its command.
    if (CheatCommandPanel* known = GetPanel(name))
        return *known;
    engine::SceneObject& made = engine::Clone(_baseObject->Object(), _baseObject->Object().Parent());
    // The new panel stays hidden until ShowPanel names it.
    made.SetActive(false);
    auto& panel = *made.Get<CheatCommandPanel>();
    panel.ContainerIndex = Index;
    panel.Name = name;
    panel.Command = command;
    _panels[std::string(name)] = &panel;
    return panel;
}

CheatCommandPanel* CheatCommandPanelContainer::GetPanel(std::string_view name) const {
    const auto* known = _panels.Find(name);
    return known ? known->Get() : nullptr;
}

CheatCommandPanel* CheatCommandPanelContainer::ShowPanel(std::string_view name) {
    CheatCommandPanel* shown = GetPanel(name);
    // With an unknown name this is null: all panels and the background are hidden, and the caller
    // gets null.
    _currentPanel = shown;
    for (const auto& [_, panel] : _panels)
        panel->Show(panel.Get() == shown);
    _background->SetActive(shown);
    return shown;
}

void CheatCommandPanelContainer::RefreshToggleButtonSelectStates(const engine::OrderedMap<std::string, bool>& flags) {
    // Hidden panels are refreshed too, so their marks are right when they are shown.
    for (const auto& [_, panel] : _panels)
        panel->RefreshToggleButtonSelectStates(flags);
}
