/*
 * Runs cheats typed or clicked by developers. Cheat expands a macro into its steps, DispatchCheat
 * offers the text to the commands registered on the client, and what none of them takes goes to
 * the frontend connection. Replies are printed on the console if there is one. OnFirstFrame loads
 * client cheats and macros only when it finds a console.
 */
#include "developer/cheats/Commands.h"

#include "combat/CombatSystem.h"
#include "core/Json.h"
#include "core/StringExtensions.h"
#include "developer/DevelopmentGroup.h"
#include "developer/console/DevelopmentConsole.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/AccelerationChecker.h"
#include "ui/UIManager.h"

using engine::Concat;

REFLECT_COMPONENT(Commands, engine::Component, FIELDS(), CALLS())

void ClientCheatDispatcher::RegisterCommand(std::string_view command, DispatchHandler dispatcher) {
    // A command registered twice keeps the later handler.
    dispatchers[std::string(command)] = std::move(dispatcher);
}

bool ClientCheatDispatcher::Dispatch(std::string_view cheat) const {
    // Starts with one empty word, so back and front are valid even for empty text. Each space
    // opens a new word, so "a  b" with two spaces gives "a", an empty word and "b".
    std::vector<std::string> words(1);
    for (const char sign : cheat)
        if (sign == ' ')
            words.emplace_back();
        else
            words.back() += sign;
    const DispatchHandler* handler = dispatchers.Find(words.front());
    // False for an unknown command, but also if the handler itself returns false. Either way the
    // caller sends the cheat on.
    return handler && (*handler)(words);
}

void Commands::OnFirstFrame() {
    _console = UIManager::FindScript<DevelopmentConsole>();
    if (!_console)  // players have none
        return;
    AddClientCheats();
    LoadMacros();
    AddConsoleCommands();
    AccelerationChecker::Instance()->Shaken.Add(*this, [] {
        if (auto* bar = UIManager::FindScript<DevelopmentGroup>())
            bar->Toggle();
    });
}

// One key can name several macros: "a/b".
void Commands::LoadMacros() {
    const auto document = Utils::Json::ReadFromFile<engine::OrderedMap<std::string, Words>>("cheat_macro_definition");
    for (const auto& [key, steps] : document)
        for (std::string_view names = key; !names.empty();) {
            // The last name has no slash behind it and runs to the end of the key. Empty names, as
            // in "a//b", are skipped.
            const std::size_t end = std::min(names.find('/'), names.size());
            if (end > 0)
                _macroCheats[std::string(names.substr(0, end))] = steps;
            names.remove_prefix(std::min(end + 1, names.size()));
        }
}

void Commands::Cheat(const std::string& cheat) {
    if (const Words* macro = _macroCheats.Find(cheat))
        for (const std::string& step : Words(*macro))
            DispatchCheat(step);
    else
        DispatchCheat(cheat);
}

void Commands::DispatchCheat(const std::string& cheat) {
    Print(Concat("Called with value ", cheat));
    // A cheat handled on the client is not sent.
    if (_clientCheatDispatcher.Dispatch(cheat))
        return;
    Connections::Frontend()
        .Send(Messages::Cheat{cheat})
        .On<Messages::Info>(*this, &Commands::InfoReceived)
        .On<Messages::Error>(*this, &Commands::ErrorReceived);
}

void Commands::InfoReceived(const Messages::Info& info) {
    Print(Concat("==> ", info.Text));
}

void Commands::ErrorReceived(const Messages::Error& error) {
    Print(Concat("==X ", error.TypeName, ": ", error.Text));
}

void Commands::Print(std::string_view line) {
    // There may be no console, while cheats can still be sent and answered.
    if (_console)
        _console->Print(line);
}

void Commands::CloseConsole() {
    if (_console)
        _console->Close();
}

bool Commands::GetDamageMeterState() {
    return CombatSystem::DamageLogEnabled;
}

bool Commands::GetAttackRangeState() {
    return CombatSystem::AttackAlertEnabled;
}

std::string Commands::ParseStringArgument(std::string_view line) {
    std::string text(line);
    // Zero characters part the words here, and become spaces to give one readable text.
    std::ranges::replace(text, '\0', ' ');
    return text;
}

Commands::Words Commands::ParseStringArguments(std::string_view line) {
    // The length is given because the set begins with a zero character, at which a plain literal
    // would be taken to end.
    constexpr std::string_view Breaks("\0 ,", 3);
    Words words;
    while (!line.empty()) {
        const std::size_t end = std::min(line.find_first_of(Breaks), line.size());
        // Neighbouring breaks give no empty words: "a, b" yields just "a" and "b".
        if (end > 0)
            words.emplace_back(line.substr(0, end));
        line.remove_prefix(std::min(end + 1, line.size()));
    }
    return words;
}
