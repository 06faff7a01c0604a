#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine::ui {
class Label;
}

// A text that may change while it is shown, such as a time that runs down.
class SyncString {
public:
    // Gives the text, and the seconds after which it has to be asked for again; 0 for a text that stays.
    using UpdateDelegate = std::function<std::string(float& period)>;

    SyncString() = default;
    SyncString(UpdateDelegate func) : _func(std::move(func)) {}
    SyncString(std::string_view text) : _text(text) {}
    SyncString(const std::string& text) : _text(text) {}
    SyncString(const char* text) : _text(text) {}

    bool HasText() const { return _func || !_text.empty(); }
    std::string Get(float& period) const {
        period = 0;
        return _func ? _func(period) : _text;
    }

    // The label follows this text from now on, until it gets another one.
    void ShowIn(engine::ui::Label& label) const;

private:
    UpdateDelegate _func;
    std::string _text;
};
