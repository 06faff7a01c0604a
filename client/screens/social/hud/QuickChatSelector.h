#pragma once

#include <string_view>

#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

class SelectableButton;

// Phrases that are said with one tap.
class QuickChatSelector : public TooltipBase {
public:
    engine::Signal<std::string_view> QuickChatClicked;  // not translated yet; "{0}" stands for the player's place

    REFLECTED_COMPONENT(QuickChatSelector)

protected:
    void OnAwake() override;
    void UpdateLayout() override;

private:
    void Build();

    engine::Ref<engine::ui::Widget> _parentTarget;  // it opens above that
    engine::Ref<SelectableButton> _buttonBase;
    int _minWidth = 520;
    ListObjectPool<SelectableButton> _buttons;
};
