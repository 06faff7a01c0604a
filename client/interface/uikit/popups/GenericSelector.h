/*
 * Declares a popup for picking one of several texts, and the item that shows one of them. The
 * setters only store their values in Arguments; nothing is seen of them until the popup is shown.
 * An item reports its click through a signal and leaves it to the selector to move the mark.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Widget.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
class Sprite;
}
class SelectableButton;

class GenericSelectorItem : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    // Passes the item itself, from which the selector finds the index in the list.
    engine::Signal<GenericSelectorItem&> Clicked;

    void Set(const std::string& text);
    // Changes the check mark only; the choice itself is kept in GenericSelector.
    void Select(bool isSelected);
    void OnClick() override { Clicked(*this); }

    REFLECTED_COMPONENT(GenericSelectorItem)

private:
    engine::Ref<engine::ui::Sprite> _checkSprite;
    engine::Ref<engine::ui::Label> _textLabel;
};

// A list of texts of which the player picks one, then confirms.
//
//   auto* selector = UIManager::Popup()->Tooltip<GenericSelector>();
//   selector->ResetArguments();
//   selector->SetTitle(...); selector->AddItem(...); selector->SetSelected([](int index) { ... });
//   selector->Show();
class GenericSelector : public TooltipBase {
public:
    // Has to come before the setters, as it drops everything they have stored.
    void ResetArguments() { _arguments = {}; }
    void SetTitle(std::string title) { _arguments.Title = std::move(title); }
    void SetInfo(std::string info) { _arguments.Info = std::move(info); }
    void AddItem(std::string text) { _arguments.Items.push_back(std::move(text)); }
    // An index into the items in the order they were added; -1 starts without a pick.
    void DefaultSelectedIndex(int index) { _arguments.DefaultIndex = index; }
    void BlurOn() { _arguments.IsBlur = true; }
    void SetConfirmText(std::string text) { _arguments.ConfirmText = std::move(text); }
    // Gets the index of the item, and is called only if that differs from the default.
    void SetSelected(std::function<void(int)> onSelected) { _arguments.OnSelected = std::move(onSelected); }

    REFLECTED_COMPONENT(GenericSelector)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnShow() override;
    void OnHide() override;

private:
    struct Arguments {
        std::string Title;
        std::string Info;
        // If it is empty, the button gets its usual text.
        std::string ConfirmText;
        std::vector<std::string> Items;
        int DefaultIndex = -1;
        bool IsBlur = false;
        std::function<void(int)> OnSelected;
    };
    void Select(int index);
    void Confirm();

    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Widget> _infoWidget;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _confirmButton;
    RectLayout _layout;

    KInfiniteScrollView::View<std::string, GenericSelectorItem>* _view = nullptr;  // of the scroll view
    Arguments _arguments;
    // The pick so far, which counts only once it is confirmed; -1 for none.
    int _selectedIndex = -1;
};
