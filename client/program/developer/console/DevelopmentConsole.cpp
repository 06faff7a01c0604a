/*
 * Runs typed lines as commands and shows their output. Submit echoes the line and hands it to Run,
 * which splits off the first word and calls the command registered for it. Print collects output
 * in a bounded history, and Show draws that history while the console is open. In developer mode
 * the engine's log is printed there as well.
 */
#include "developer/console/DevelopmentConsole.h"

#include "core/DeveloperMode.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"

REFLECT_COMPONENT(DevelopmentConsole, UIBase, FIELDS(_input, _lines, _scrollView), CALLS())

void DevelopmentConsole::OnFirstFrame() {
    if (DeveloperMode::IsOn)
        _log = engine::Log::Subscribe([this](const engine::Log::Entry& entry) {
            // Indexed by the entry's level, so the order must match the values of the log's enum.
            constexpr std::string_view Levels[] = {"Error", "Assert", "Warning", "Log", "Exception"};
            Print(engine::Concat(Levels[static_cast<std::size_t>(entry.Level)], ": ", entry.Text));
            if (!entry.Stack.IsEmpty())
                Print(entry.Stack.Text());
        });
    _input->Submitted.Add(*this, &DevelopmentConsole::Submit);
    SetChildrenActive(IsOpened());
    // Closes the console and marks the request as handled, unless another listener has already
    // done so.
    OnPreCloseUI.Add(*this, [this](bool& isHandled) {
        if (isHandled || !IsOpened())
            return;
        Close();
        isHandled = true;
    });
}

void DevelopmentConsole::OnDestroy() {
    // The subscription's callback holds this object, so it has to end before the object does.
    if (_log)
        engine::Log::Unsubscribe(*_log);
    UIBase::OnDestroy();
}

void DevelopmentConsole::Register(std::string_view word, Command command) {
    _commands[std::string(word)] = std::move(command);
}

bool DevelopmentConsole::Run(std::string_view line) {
    // Joins the words with single NULs: "  mo  attack 1.5 " becomes "mo", "attack" and "1.5" with
    // one NUL between neighbours and none at the ends.
    std::string words;
    for (const char sign : line)
        if (sign != ' ')
            words += sign;
        else if (!words.empty() && words.back() != '\0')
            words += '\0';
    if (!words.empty() && words.back() == '\0')
        words.pop_back();
    if (words.empty())
        return false;
    const std::size_t end = words.find('\0');
    const std::string word = words.substr(0, end);
    const Command* known = _commands.Find(word);
    if (known) {
        // Runs a copy, so that a command may register its own word anew without destroying the
        // function being run.
        const Command command = *known;
        command(end == std::string::npos ? "" : words.substr(end + 1));
    } else {
        Print(engine::Concat("No such command: ", word));
    }
    return known != nullptr;
}

void DevelopmentConsole::Print(std::string_view line) {
    constexpr std::size_t MaxLines = 200;
    _history.emplace_back(line);
    if (_history.size() > MaxLines)
        _history.pop_front();
    // While closed, lines are only stored; TryOpen draws them later.
    if (IsOpened())
        Show();
}

void DevelopmentConsole::Submit() {
    const std::string line = _input->Value();
    _input->SetValue("");
    Print(engine::Concat("> ", line));
    Run(line);
    // The command may have closed the console, in which case the input mustn't take the focus
    // again.
    if (IsOpened())
        _input->SetIsSelected(true);
}

void DevelopmentConsole::Show() {
    std::string text;
    for (const std::string& line : _history)
        text += line + '\n';
    _lines->SetText(text);
    _scrollView->SetDragAmount(0, 1);  // the newest line
}

void DevelopmentConsole::Toggle() {
    if (IsOpened())
        Close();
    else
        Open();
}

bool DevelopmentConsole::TryOpen() {
    UIBase::TryOpen();
    Show();
    _input->SetIsSelected(true);
    return true;
}

bool DevelopmentConsole::TryClose() {
    _input->SetIsSelected(false);
    return UIBase::TryClose();
}
