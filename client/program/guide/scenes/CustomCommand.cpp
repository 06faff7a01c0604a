/*
 * Turns command strings into calls of registered handlers. The constructor fills two tables, one
 * for handlers without arguments and one for handlers that take them. DispatchCustomCmd cuts a
 * string at its semicolons, ExtractParameters parts each name from its arguments, and the
 * ExecuteCustomCmd overload that fits looks the name up in its own table. Several handlers act on
 * windows or managers that may not exist at that moment, and then do nothing; others send a
 * message over the frontend connection.
 */
#include "guide/scenes/CustomCommand.h"

#include <algorithm>
#include <stdexcept>

#include "core/StringExtensions.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "guide/PlayGuideSystem.h"
#include "interaction/ContextActionGroup.h"
#include "menus/MenuListGroup.h"
#include "messages/progression/Quest.h"
#include "messages/progression/Tutorial.h"
#include "net/Connections.h"
#include "player/PlayerManager.h"
#include "social/hud/BottomLeftMenuGroup.h"
#include "social/hud/CommunicationButton.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"

namespace Logic::PlayGuide {
namespace {
// The parts are views into text, so the caller's string has to outlive them. Each character of
// separators cuts by itself.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of(separators), text.size());
        // Neighbouring separators leave no empty part: "a, b" cut at ", " gives "a" and "b".
        if (end > 0)
            parts.push_back(text.substr(0, end));
        // Without a further separator, end is already the size; the limit keeps remove_prefix
        // within the text, and the loop then ends.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}
}

CustomCommand::CustomCommand(PlayGuideSystem& system) : _system(system) {
    RegisterEventCommands();
    RegisterNpcCommands();
}

CustomCommand::~CustomCommand() = default;

void CustomCommand::RegisterEventCommands() {
    _registeredEvents["Event_Show_BottomMenu"] = [] { ShowBottomMenu(true); };
    _registeredEvents["Event_ShowOtherPlayer"] = [] {
        if (PlayerManager::HasInstance())
            PlayerManager::Instance()->HideOtherPlayers(false);
    };
    _registeredEvents["Event_UnLockPlayerMove"] = [this] { Event_UnLockPlayerMove(); };
    _registeredEvents["Refresh_Context_Action"] = [] {
        if (auto* actions = UIManager::FindScript<ContextActionGroup>())
            actions->RefreshActionList();
    };
    // What the server does at that point of the tutorial.
    constexpr std::pair<const char*, const char*> TutorialEvents[] = {{"Orvane_Event_Init_Health", "init_health"},
                                                                      {"Orvane_Event_Resurrect", "resurrect"},
                                                                      {"Orvane_Event_Restore_Food_K", "restore_food_k"},
                                                                      {"Orvane_Event_Tired", "set_tired"}};
    // The handler keeps a copy of the pointer to the literal, which lives as long as the program,
    // so it may run long after this table is gone.
    for (const auto& [command, event] : TutorialEvents)
        _registeredEvents[command] = [event = event] { Connections::Frontend().Send(Messages::TutorialEvent{event}); };

    // Found only when arguments were read: "CustomQuestEvent" without any is looked up in the
    // other table. A missing keyword sends nothing.
    _registeredEventsWithParams["CustomQuestEvent"] = [](const Parameters& parameters) {
        if (const std::string* keyword = parameters.Find("keyword"))
            Connections::Frontend().Send(Messages::CustomQuestEvent{*keyword});
    };
    _registeredEventsWithParams["PlaySoundEvent"] = [](const Parameters& parameters) {
        if (const std::string* name = parameters.Find("name"))
            SoundManager::PlayEvent(*name);
    };
}

// Runs the commands from left to right. The try stands around the whole loop, so an unreadable
// command also stops those behind it, while those before it have already run.
void CustomCommand::DispatchCustomCmd(std::string_view customCmd) {
    try {
        for (const std::string_view text : Utils::Extensions::SplitAndTrim(customCmd, ';')) {
            const auto [name, parameters] = ExtractParameters(text);
            // Brackets that hold no readable pair, as in "Name(x)", give an empty map; such a
            // command runs as one without arguments.
            if (parameters && !parameters->empty())
                ExecuteCustomCmd(name, *parameters);
            else
                ExecuteCustomCmd(name);
        }
    } catch (const std::invalid_argument& error) {
        engine::Log::Error(engine::Concat("A command of the guide can't be read: ", customCmd, ": ", error.what()));
    }
}

void CustomCommand::ExecuteCustomCmd(std::string_view cmdName, const Parameters& parameters) {
    if (const auto known = _registeredEventsWithParams.find(cmdName); known != _registeredEventsWithParams.end())
        known->second(parameters);
}

void CustomCommand::ExecuteCustomCmd(std::string_view cmdName) {
    if (const auto known = _registeredEvents.find(cmdName); known != _registeredEvents.end())
        known->second();
}

// "CustomQuestEvent(keyword:first_step)" is cut into "CustomQuestEvent" and "keyword:first_step",
// which gives the name and one argument, keyword = first_step.
CustomCommand::Command CustomCommand::ExtractParameters(std::string_view cmdString) {
    const auto parts = Split(cmdString, "(), ");
    // Without an opening bracket the whole string is the name, spaces inside it included.
    if (cmdString.find('(') == std::string_view::npos || parts.empty())
        return {std::string(cmdString), std::nullopt};
    Command command{std::string(parts.front()), std::nullopt};
    if (parts.size() == 1)
        return command;
    command.Arguments.emplace();
    // A part that isn't exactly a key and a value is passed over: "a" gives one piece and "a:b:c"
    // three. A value can therefore hold no colon, comma, space or bracket.
    for (const std::string_view part : std::span(parts).subspan(1))
        if (const auto pair = Split(part, ":"); pair.size() == 2)
            if (!command.Arguments->Add(std::string(pair[0]), std::string(pair[1])))
                throw std::invalid_argument(engine::Concat(pair[0], " is given twice"));
    return command;
}

// Under a key of its own: without one, whoever hides and shows the whole HUD meanwhile would bring them back.
void CustomCommand::ShowBottomMenu(bool isShow) {
    constexpr std::string_view Key = "GuideBottomMenu";
    constexpr float FadeTime = 0.3f;
    // Either menu may be missing. They fade in when shown but go at once when hidden.
    for (UIBase* menu : std::initializer_list<UIBase*>{UIManager::FindScript<MenuListGroup>(),
                                                       UIManager::FindScript<BottomLeftMenuGroup>()})
        if (menu)
            menu->SetVisible(isShow, Key, isShow ? FadeTime : 0);
}
}
