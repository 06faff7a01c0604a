#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/log/Log.h"
#include "engine/types/OrderedMap.h"
#include "ui/UIBase.h"

namespace engine::ui {
class DragScrollView;
class Label;
class TextInput;
}

// The command line in the game, for developers. Commands get the rest of the typed line in one piece, in which every
// word break is a NUL. What the program logs stands there, too.
class DevelopmentConsole : public UIBase {
public:
    using Command = std::function<void(const std::string& argument)>;

    void Register(std::string_view word, Command command);  // in place of an earlier one
    bool Run(std::string_view line);                        // false for an unknown word
    void Print(std::string_view line);
    const std::deque<std::string>& History() const { return _history; }
    void Toggle();

    void OnFirstFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(DevelopmentConsole)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    void Submit();
    void Show();

    engine::Ref<engine::ui::TextInput> _input;
    engine::Ref<engine::ui::Label> _lines;
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::OrderedMap<std::string, Command> _commands;
    std::deque<std::string> _history;
    std::optional<engine::Log::Subscription> _log;
};
