#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "shared/Economy.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SyncString.h"

namespace engine::ui {
class Label;
class TextureWidget;
class Widget;
}

class AnimationWidget;
class MessageBoxInfoWidget;
class MessageBoxSlideSelector;
class PurseWidget;
class SelectableButton;

// The one box that asks the player something. It takes as many texts, pictures and buttons as a question needs; a new
// question takes the place of the one that is shown.
//
//   UIManager::MessageBox()->Show(T::_("버리시겠습니까?"), [](bool isOk) { ... });
//   UIManager::MessageBox()->Show(text, [](int index) { ... }, std::vector<MessageBox::ButtonText>{"a", {"b", true}});
class MessageBox : public UIBase {
public:
    enum class Position { Top, Center };  // above the texts, or between them and the buttons
    struct ButtonText {
        ButtonText(std::string text, bool highlighted = false) : Text(std::move(text)), Highlighted(highlighted) {}
        ButtonText(const char* text, bool highlighted = false) : Text(text), Highlighted(highlighted) {}
        std::string Text;
        bool Highlighted;
    };
    using Currency = Shared::Economy::Currency;
    using OnOk = std::function<void()>;
    using OnOkCancel = std::function<void(bool isOk)>;
    using OnSelect = std::function<void(int index)>;

    // Texts come translated. The back key says no: it answers false, or the last button, and nothing where there is
    // only one answer.
    void Show(std::string_view mainText, OnOk onOk, std::string_view confirm = {}) {
        Show(mainText, {}, std::move(onOk), confirm);
    }
    void Show(std::string_view mainText, std::string_view subText, OnOk onOk, std::string_view confirm = {});
    void Show(std::string_view mainText, OnOkCancel onOkCancel, std::string_view confirm = {},
              std::string_view cancel = {}) {
        Show(mainText, {}, std::move(onOkCancel), confirm, cancel);
    }
    void Show(std::string_view mainText, std::string_view subText, OnOkCancel onOkCancel, std::string_view confirm = {},
              std::string_view cancel = {});
    void Show(std::string_view mainText, OnSelect onSelect, const std::vector<ButtonText>& items) {
        Show(mainText, {}, std::move(onSelect), items);
    }
    void Show(std::string_view mainText, std::string_view subText, OnSelect onSelect,
              const std::vector<ButtonText>& items);

    // The price stands in the button, what the player has above.
    void ShowPayConfirm(std::int64_t cost, Currency currency, std::string_view comment, std::string_view subText,
                        OnOkCancel onOkCancel, std::string_view confirm = {}, std::string_view cancel = {});
    void ShowPayConfirm(std::int64_t cost, Currency currency, std::string_view comment, OnOkCancel onOkCancel,
                        std::string_view confirm = {}, std::string_view cancel = {}) {
        ShowPayConfirm(cost, currency, comment, {}, std::move(onOkCancel), confirm, cancel);
    }

    void ShowPayConfirmWithVoucher(int cost, const std::string& voucherId, std::string_view comment,
                                   std::string_view subText, OnOkCancel onOkCancel);

    // For the next question alone.
    void SetCustomWidget(engine::ui::Widget& widget, Position position);
    void SetCurrencyInfo(Currency currency) { _currencies.push_back(currency); }
    void SetVoucherInfo(std::string voucherId) { _vouchers.push_back(std::move(voucherId)); }
    void SetClanFund() { _viewClanFund = true; }
    void AddKeyValueInfo(SyncString key, SyncString value);

    void SetHideTimer(float hideAt) { _hideAt = hideAt; }  // game time; after the question was asked
    void Hide(bool byBackButton);
    void Clear();  // nobody gets an answer
    bool IsShow() const { return _isShow; }

    MessageBoxSlideSelector* SlideSelector() const;
    engine::ui::Widget* ModelViewer() const;
    engine::ui::Widget* ClanAllyInfo() const;
    engine::ui::TextureWidget* Portrait() const;  // of somebody whom the question is about

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(MessageBox)

protected:
    void OnScreenResized() override;

private:
    struct CustomWidget {
        engine::Ref<engine::ui::Widget> Widget;
        engine::Ref<engine::SceneObject> OriginParent;
    };
    struct Answers {
        MessageBox::OnOk OnOk;
        MessageBox::OnOkCancel OnOkCancel;
        MessageBox::OnSelect OnSelect;
    };

    void Ask(Answers answers, std::string_view mainText, std::string_view subText,
             const std::vector<ButtonText>& buttons);
    void ForgetAdditions();
    void TakeCustomWidgets();
    void ReturnCustomWidgets();
    void FillCurrencies();
    void FillButtons(const std::vector<ButtonText>& buttons);
    engine::Routine ShowAfterCurtain();
    void LateShow();
    void SetShown(bool isShow);
    void UpdateLayout();
    void OnButtonClick();

    engine::Ref<engine::SceneObject> _messageBox;
    engine::Ref<SelectableButton> _baseButton;
    engine::Ref<engine::ui::Label> _mainTextLabel;
    engine::Ref<engine::ui::Label> _subTextLabel;
    engine::Ref<MessageBoxInfoWidget> _infoWidget;
    engine::Ref<engine::SceneObject> _mainContainer;
    engine::Ref<engine::ui::Widget> _currencyContainer;
    engine::Ref<PurseWidget> _baseCurrencyWidget;
    engine::Ref<MessageBoxSlideSelector> _slideSelector;
    engine::Ref<engine::ui::Widget> _modelViewer;
    engine::Ref<engine::ui::Widget> _clanAllyInfoWidget;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Widget> _column;  // as wide as the screen in portrait
    int _minButtonWidth = 400;

    Answers _answers;
    ListObjectPool<SelectableButton> _buttons;
    ListObjectPool<PurseWidget> _currencyWidgets;
    std::array<std::vector<engine::Ref<engine::ui::Widget>>, 2> _reservedCustomWidgets;  // by Position
    std::array<std::vector<CustomWidget>, 2> _customWidgets;
    std::vector<Currency> _currencies;
    std::vector<std::string> _vouchers;
    bool _viewClanFund = false;
    engine::RoutineHandle _waiting;  // for the loading curtain
    float _hideAt = 0;
    bool _isShow = false;
    engine::Ref<AnimationWidget> _animWidget;
};
