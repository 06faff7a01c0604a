/*
 * Builds a row of buttons from a table and shows or hides them as one bar. OnFirstFrame fills and
 * centres the row and restores the statistics panel from the preferences; after that Show and Hide
 * keep _isShow and the container in step. The state of the panel is remembered between runs, that
 * of the bar is not.
 */
#include "developer/DevelopmentGroup.h"

#include <algorithm>

#include "core/Preferences.h"
#include "developer/cheats/CommandButtonGroup.h"
#include "developer/console/DevelopmentConsole.h"
#include "engine/input/FrameInput.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Widget.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(DevelopmentGroup, UIBase, FIELDS(_container, _stats, _button), CALLS())

namespace {
constexpr std::string_view StatsKey = "Development:Stats";
}

void DevelopmentGroup::OnFirstFrame() {
    constexpr int Gap = 5;
    // A label and the method it calls. The number of buttons follows from this table, so a new one
    // needs only another entry.
    const std::pair<const char*, void (DevelopmentGroup::*)()> buttons[] = {{"Commands", &DevelopmentGroup::OnCommands},
                                                                            {"Console", &DevelopmentGroup::OnConsole},
                                                                            {"Stats", &DevelopmentGroup::OnStats}};
    _consoleGui = UIManager::FindScript<DevelopmentConsole>();
    _buttons.SetBase(_button);
    // With this the base button itself serves as the first of the row, instead of being only a
    // pattern for the others.
    _buttons.SetUseBase(true);
    _buttons.Init();
    _buttons.Set(static_cast<int>(std::size(buttons)));
    for (int i = 0; i < _buttons.Count(); ++i) {
        const auto& [text, click] = buttons[i];
        _buttons[i]->SetText(text);
        _buttons[i]->Clicked.Add(*this, click);
    }
    const float length = _buttons.Reposition({1, 0, 0}, Gap);
    for (SelectableButton* button : _buttons) {
        engine::Vec3 place = button->Place().LocalPosition();
        // The row was laid out to the right from the base, so moving each button back by half the
        // length centres it: with a length of 300 each moves 150 to the left.
        place.x -= length / 2;
        place.y = 0;
        button->Place().SetLocalPosition(place);
    }
    _stats->SetActive(Preferences::GetInt(StatsKey) > 0);
    // Takes over whatever Show or Hide has left in _isShow before this first frame.
    _container->SetAlpha(_isShow ? 1 : 0);
    _container->Object().SetActive(_isShow);
}

void DevelopmentGroup::OnFrame() {
    // The key still works while the bar is hidden as long as the container is an object of its
    // own, since Hide deactivates just that one.
    if (engine::CurrentInput().Pressed[engine::Key::F1])
        Toggle();
}

void DevelopmentGroup::Toggle() {
    if (_isShow)
        Hide();
    else
        Show();
}

void DevelopmentGroup::Show() {
    // The exchange sets the flag and returns the old one, so a second call in a row does nothing.
    // Hide does the same the other way round.
    if (std::exchange(_isShow, true))
        return;
    _container->Object().SetActive(true);
    _container->SetAlpha(1);
}

void DevelopmentGroup::Hide() {
    if (!std::exchange(_isShow, false))
        return;
    _container->SetAlpha(0);
    _container->Object().SetActive(false);  // an invisible button would still be touched
}

void DevelopmentGroup::OnCommands() {
    auto* cheats = UIManager::FindScript<CommandButtonGroup>();
    if (!cheats)
        return;
    if (cheats->IsOpened())
        cheats->Close();
    else
        cheats->Open();
}

void DevelopmentGroup::OnConsole() {
    // The cheats are closed even when there is no console to toggle.
    if (auto* cheats = UIManager::FindScript<CommandButtonGroup>())
        cheats->Close();
    if (_consoleGui)
        _consoleGui->Toggle();
}

void DevelopmentGroup::OnStats() {
    _stats->SetActive(!_stats->OwnActive());
    // Read after the switch, so the new state is stored, as 1 or 0. OnFirstFrame shows the panel
    // for values above 0.
    Preferences::SetInt(StatsKey, _stats->OwnActive());
}
