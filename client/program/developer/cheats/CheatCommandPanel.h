/*
 * Groups cheat buttons into named panels and the panels into columns. A container stands for one
 * column and keeps its panels by name; a panel holds the buttons. A click comes out through the
 * panel's ButtonClicked signal along with the panel itself, whose ContainerIndex tells the
 * listener which column lies to its right. Flag states go the other way, from the window down
 * through the refresh calls.
 */
#pragma once

#include <string>
#include <string_view>

#include "developer/cheats/CheatCommandButton.h"
#include "engine/types/OrderedMap.h"

class KScrollView;

// A list of cheat buttons.
class CheatCommandPanel : public engine::Component {
public:
    using ButtonType = CheatCommandButton::ButtonType;

    int ContainerIndex = 0;  // its column
    std::string Name;
    std::string Command;
    engine::Signal<CheatCommandPanel&, CheatCommandButton&, int> ButtonClicked;

    void AddButton(ButtonType type, std::string_view text, std::string_view command, std::string_view message,
                   bool disabled);
    // Push buttons carry no message because their command runs at once, without a question first.
    void AddPushButton(std::string_view text, std::string_view command) {
        AddButton(ButtonType::Push, text, command, {}, false);
    }
    // A heading between buttons: it has no command and is created disabled, and the window's click
    // handler ignores its type as well.
    void AddSeperatorButton(std::string_view text) { AddButton(ButtonType::Seperator, text, {}, {}, true); }
    void AddSelectButton(CheatCommandButton::Choices commands, std::string_view group);

    void Show(bool show);
    void RefreshToggleButtonSelectStates(const engine::OrderedMap<std::string, bool>& flags);
    void RefreshParentMenuButtonToggleStates(const CheatCommandButton* toggled);  // null for none
    std::string GetSelectedChildPanelName() const;

    REFLECTED_COMPONENT(CheatCommandPanel)

private:
    CheatCommandButton& Add();
    CheatCommandButton& At(int index) const;

    engine::Ref<KScrollView> _scrollView;
    bool _isFirstShow = true;
};

// One column of the cheat window: it shows one of its panels.
class CheatCommandPanelContainer : public engine::Component {
public:
    int Index = 0;

    void Init(int index);
    CheatCommandPanel& CreatePanel(std::string_view name, std::string_view command);  // the known one of that name
    CheatCommandPanel* GetPanel(std::string_view name) const;
    CheatCommandPanel* ShowPanel(std::string_view name);  // null, and nothing shown, for one that it has not
    // May be null, so callers test it before they read the panel's name.
    CheatCommandPanel* CurrentPanel() const { return _currentPanel; }
    void RefreshToggleButtonSelectStates(const engine::OrderedMap<std::string, bool>& flags);

    REFLECTED_COMPONENT(CheatCommandPanelContainer)

private:
    engine::Ref<CheatCommandPanel> _baseObject;
    engine::Ref<engine::SceneObject> _background;
    engine::OrderedMap<std::string, engine::Ref<CheatCommandPanel>> _panels;
    engine::Ref<CheatCommandPanel> _currentPanel;
};
