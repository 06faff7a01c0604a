#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/MessageBox.h"

namespace engine::ui {
class Label;
}
class SelectableButton;

// Asks something at the edge of the screen, while the game goes on. The question comes first, then Show:
//
//   auto* popup = UIManager::Popup()->Tooltip<ConfirmPopup>();
//   popup->AddButton({T::_("수락"), true}, accept).AddButton(T::_("거절"), {}).OnCancel(decline).Show(comment, 10);
class ConfirmPopup : public TooltipBase {
public:
    using ButtonText = MessageBox::ButtonText;

    ConfirmPopup& AddButton(ButtonText text, std::function<void()> action);
    ConfirmPopup& OnCancel(std::function<void()> action);  // when it goes without an answer
    // False while another question is shown: this one counts as not answered.
    bool Show(const std::string& comment, float duration);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(ConfirmPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnHide() override;

private:
    struct Question {
        std::vector<ButtonText> Texts;
        std::vector<std::function<void()>> Actions;
        std::function<void()> Cancel;
    };
    void Choose();

    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<SelectableButton> _buttonBase;
    ListObjectPool<SelectableButton> _buttons;
    Question _next;
    Question _shown;
    std::vector<std::size_t> _actionOfButton;  // buttons without a text are left out
};
