#pragma once

#include <functional>
#include <string>

#include "ui/TooltipBase.h"

namespace engine::ui {
class Label;
class TextInput;
}
class SelectableButton;

// A field for a text that slides in at the top of the screen, above the keyboard. A text of several lines that was not
// confirmed is there again when the same is asked.
class TextInputPopup : public TooltipBase {
public:
    using Result = std::function<void(const std::string&)>;

    // The text comes as it was typed.
    void Show(Result result, std::string comment = {}, std::string defaultValue = {}, bool isMultiline = false,
              std::string buttonText = {});

    void OnEnable() override;

    REFLECTED_COMPONENT(TextInputPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    void UpdateHeight();
    void Confirm();

    engine::Ref<engine::ui::TextInput> _input;
    engine::Ref<SelectableButton> _confirmBtn;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::ui::Widget> _textInputWidget;
    Result _confirmText;
    std::string _comment;
    std::string _defaultValue;
    std::string _buttonText;
    std::string _draft, _draftComment;
};
