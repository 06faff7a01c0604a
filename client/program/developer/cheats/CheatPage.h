#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class TextInput;
}
class IntSelector;
class KGridScrollView;
class KScrollView;
class Selectable;
class SelectableButton;
class ToggleWidget;

// Base of the pages of the make-cheat window: a grid of things with a filter, options for the one that is chosen, and a
// button that does it.
class CheatPage : public engine::Component {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CheatPage)

protected:
    struct Entry {
        std::string Id, Name, Icon;
    };
    virtual void OnInit() = 0;
    virtual void OnSelect(int index) = 0;  // of the entries that are shown
    virtual void OnFilter(const std::string& /*keyword*/) {}
    virtual void OnAction() = 0;

    void ShowEntries(const std::vector<Entry>& entries);
    void ShowOnly(const std::function<bool(int index)>& isShown);  // the others are hidden
    void Mark(int index);                                          // below 0 for none
    void ShowTitle(std::string_view title);
    void SetAction(std::string_view text);
    void SetLevel(int value);  // from 1 to 60

    // Options keep what they show when the next ones offer that, too.
    void BeginOptions();
    ToggleWidget& AddOption(std::string_view description, std::vector<std::string> options);
    void EndOptions();
    int OptionCount() const;
    int OptionIndex(int row) const;
    const std::string& OptionText(int row) const;
    int Level() const;

private:
    engine::Ref<engine::ui::TextInput> _searchInput;  // missing where there is nothing to search for
    engine::Ref<Selectable> _clearButton;
    engine::Ref<KGridScrollView> _entryScrollView;
    engine::Ref<KScrollView> _optionScrollView;
    engine::Ref<engine::ui::Label> _title;
    engine::Ref<IntSelector> _levelSelector;
    engine::Ref<SelectableButton> _actionButton;
};
