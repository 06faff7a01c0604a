/*
 * Puts a question with buttons on the screen and passes the pressed button to a callback. The Show
 * overloads end in Ask, which stores the answers, fills labels, purses and buttons, and leaves the
 * layout to LateShow, at once or after a loading curtain has gone. Additions such as custom
 * widgets and currencies are reserved beforehand and used up by the next Ask. SetShown switches
 * blur, the visibility of other things and the box's alpha together. A click or Hide empties the
 * stored answers before calling one, so a callback may ask again.
 */
#include "uikit/MessageBox.h"

#include <algorithm>

#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Vouchers.h"
#include "text/CurrencyText.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/AnimationWidget.h"
#include "uikit/BlurController.h"
#include "uikit/MessageBoxInfoWidget.h"
#include "uikit/MessageBoxSlideSelector.h"
#include "uikit/PurseWidget.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(MessageBox, UIBase,
                  FIELDS(_messageBox, _baseButton, _mainTextLabel, _subTextLabel, _infoWidget, _mainContainer,
                         _currencyContainer, _baseCurrencyWidget, _slideSelector, _modelViewer, _clanAllyInfoWidget,
                         _portrait, _column, _minButtonWidth),
                  CALLS())

using engine::SceneObject;
using engine::Vec3;
using engine::ui::Widget;
using L10N::T;

namespace {
constexpr std::string_view Key = "MessageBox";
constexpr int ColumnWidth = 680;

std::string Or(std::string_view text, std::string_view otherwise) {
    return std::string(text.empty() ? otherwise : text);
}
}

void MessageBox::OnCreate() {
    if (_messageBox)
        _animWidget = &_messageBox->GetOrAdd<AnimationWidget>();
    if (_animWidget)
        _animWidget->SetAlpha(0, false);
    Object().SetLayerOfAll(Utils::LayerHelper::UIOverLayer);
    _buttons.SetBase(_baseButton);
    // Template and flag must be set before Init, which reads them a single time; the layout's
    // button then becomes button 0 and gets the click handler as well.
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) { button.Clicked.Add(*this, &MessageBox::OnButtonClick); });
    _currencyWidgets.SetBase(_baseCurrencyWidget);
    _currencyWidgets.Init();
    SetChildrenActive(false);
}

void MessageBox::Show(std::string_view mainText, std::string_view subText, OnOk onOk, std::string_view confirm) {
    // Only a view without data gets the standard label; an empty text that has data stays empty,
    // unlike in Or.
    const std::string text(confirm.data() ? confirm : T::_("확인"));
    Ask({.OnOk = std::move(onOk)}, mainText, subText, {{text, true}});
}

void MessageBox::Show(std::string_view mainText, std::string_view subText, OnOkCancel onOkCancel,
                      std::string_view confirm, std::string_view cancel) {
    Ask({.OnOkCancel = std::move(onOkCancel)}, mainText, subText,
        {{Or(confirm, T::_("확인")), true}, {Or(cancel, T::_("취소"))}});
}

void MessageBox::Show(std::string_view mainText, std::string_view subText, OnSelect onSelect,
                      const std::vector<ButtonText>& items) {
    Ask({.OnSelect = std::move(onSelect)}, mainText, subText, items);
}

void MessageBox::ShowPayConfirm(std::int64_t cost, Currency currency, std::string_view comment,
                                std::string_view subText, OnOkCancel onOkCancel, std::string_view confirm,
                                std::string_view cancel) {
    std::string text = Or(confirm, T::_("확인"));
    if (cost > 0 && currency != Currency::Invalid)
        text = CurrencyText::ToCurrencyButtonText(text, cost, currency);
    SetCurrencyInfo(currency);
    Show(comment, subText, std::move(onOkCancel), text, cancel);
}

void MessageBox::ShowPayConfirmWithVoucher(int cost, const std::string& voucherId, std::string_view comment,
                                           std::string_view subText, OnOkCancel onOkCancel) {
    const auto voucher = Yaml::Vouchers::Get(voucherId);
    if (!voucher->IsValid()) {
        ForgetAdditions();
        return UIManager::SystemMsg(T::_("잘못된 이용권입니다."), 3);
    }
    SetVoucherInfo(voucherId);
    Show(comment, subText, std::move(onOkCancel),
         engine::Concat(T::_("확인"), "  ", voucher->GetIconText(), ' ', cost));
}

// What was added for a question that is not asked does not turn up in the next one.
void MessageBox::ForgetAdditions() {
    for (auto& reserved : _reservedCustomWidgets)
        reserved.clear();
    _currencies.clear();
    _vouchers.clear();
    _viewClanFund = false;
    if (_infoWidget)
        _infoWidget->Clear();
}

// Only notes the widget; it changes its parent when Ask runs TakeCustomWidgets. Widgets of one
// position stand in the order of these calls.
void MessageBox::SetCustomWidget(Widget& widget, Position position) {
    _reservedCustomWidgets[static_cast<std::size_t>(position)].emplace_back(&widget);
}

void MessageBox::AddKeyValueInfo(SyncString key, SyncString value) {
    if (_infoWidget)
        _infoWidget->Add(std::move(key), std::move(value));
}

void MessageBox::Ask(Answers answers, std::string_view mainText, std::string_view subText,
                     const std::vector<ButtonText>& buttons) {
    _answers = std::move(answers);
    // Drops the time limit of the question before, so a limit for this one has to be set
    // afterwards.
    _hideAt = 0;
    // An empty text switches its label off, which takes it out of the layout too.
    for (const auto& [label, text] : {std::pair(&_mainTextLabel, mainText), std::pair(&_subTextLabel, subText)})
        if (*label) {
            (*label)->SetText(text);
            (*label)->Object().SetActive(!text.empty());
        }
    // A widget may belong to both the old question and the new one. Sent home first, it has its
    // real parent noted as its origin, and not _mainContainer.
    ReturnCustomWidgets();
    TakeCustomWidgets();
    if (_infoWidget)
        _infoWidget->Refresh();
    FillCurrencies();
    FillButtons(buttons);

    const auto* curtain = UIManager::FindScript<LoadingCurtainGroup>();
    if (!curtain || !curtain->IsVisible())
        return LateShow();
    // One routine is enough: LateShow reads the current fields, so a question asked during the
    // wait takes the place of the earlier one.
    if (!_waiting.IsRunning())
        _waiting = StartRoutine(ShowAfterCurtain());
}

engine::Routine MessageBox::ShowAfterCurtain() {
    const engine::Ref<LoadingCurtainGroup> curtain = UIManager::FindScript<LoadingCurtainGroup>();
    while (curtain && curtain->IsVisible())
        co_await engine::NextFrame();
    LateShow();
}

void MessageBox::LateShow() {
    // A question without buttons is not shown, and a box that is open closes.
    if (_buttons.Count() == 0)
        return SetShown(false);
    if (_messageBox)
        _messageBox->SetActive(true);  // texts and buttons have their sizes only then
    // The layout comes before SetShown, so that the box is in its final place when it starts to
    // appear.
    UpdateLayout();
    SetShown(true);
}

void MessageBox::TakeCustomWidgets() {
    for (std::size_t position = 0; position < _customWidgets.size(); ++position)
        for (Widget* widget : std::exchange(_reservedCustomWidgets[position], {})) {
            if (!widget)
                continue;
            SceneObject& object = widget->Object();
            _customWidgets[position].push_back({widget, object.Parent()});
            object.SetParent(_mainContainer, false);
            object.Place().SetLocalScale(Vec3(1));
            object.SetActive(true);
            object.SetLayerOfAll(Utils::LayerHelper::UIOverLayer);
        }
}

void MessageBox::ReturnCustomWidgets() {
    for (auto& shown : _customWidgets)
        for (const CustomWidget& custom : std::exchange(shown, {})) {
            if (!custom.Widget)
                continue;
            custom.Widget->Object().SetActive(false);
            // If the former parent has gone, the widget stays in the container, hidden.
            if (custom.OriginParent)
                custom.Widget->Object().SetParent(custom.OriginParent, false);
        }
}

void MessageBox::FillCurrencies() {
    _currencyWidgets.BeginLoad();
    std::vector<Widget*> row;
    const auto next = [&]() -> PurseWidget& {
        PurseWidget* widget = _currencyWidgets.GetNext();
        row.push_back(widget->Object().Get<Widget>());
        return *widget;
    };
    // Taken out at once, so that they count for this question alone, even when there is no
    // template to show them with.
    const auto currencies = std::exchange(_currencies, {});
    const auto vouchers = std::exchange(_vouchers, {});
    const bool viewClanFund = std::exchange(_viewClanFund, false);
    // Without a template GetNext gives null, which next() would dereference.
    if (_baseCurrencyWidget) {
        for (const Currency currency : currencies)
            next().SetCurrencyType(currency);
        for (const std::string& voucher : vouchers)
            next().SetVoucherType(voucher);
        if (viewClanFund)
            next().SetClanFund();
    }
    _currencyWidgets.EndLoad();
    if (!_currencyContainer)
        return;
    _currencyContainer->Object().SetActive(!row.empty());
    if (!row.empty())
        UIUtility::WidgetsReposition(row, *_currencyContainer, Vec3(-1, 0, 0), 20);
}

void MessageBox::FillButtons(const std::vector<ButtonText>& buttons) {
    // Makes the missing buttons first; operator[] throws for one that is not held, so a list that
    // is not empty needs _baseButton.
    _buttons.Set(static_cast<int>(buttons.size()));
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        SelectableButton& button = *_buttons[static_cast<int>(i)];
        button.SetStyle(buttons[i].Highlighted ? PresetButton::Style::Solid : PresetButton::Style::Border);
        button.SetText(buttons[i].Text);
    }
}

// Stacks everything from 0 downwards, then lifts the whole by half its height to centre it. A text
// of 40 and one button of 80 give 40 + 50 + 80 = 170, so top is 85 and the button starts at 85 -
// 90 = -5.
void MessageBox::UpdateLayout() {
    int width = _minButtonWidth;
    for (SelectableButton* button : _buttons)
        width = std::max(width, button->GetPreferredSize().x);

    float height = 0;  // so far, from the top down
    const auto place = [&height](Widget& widget, float length) {
        UIUtility::SetPosition(widget, {0, -height, 0}, {0.5f, 1});
        height += length;
    };
    const auto placeCustom = [&](Position position) {
        for (const CustomWidget& custom : _customWidgets[static_cast<std::size_t>(position)])
            if (custom.Widget)
                place(*custom.Widget, static_cast<float>(custom.Widget->Height()));
    };
    // The gap counts only below something: a main text 40 tall lies at 0 and the sub text at 40 +
    // 35 = 75. The length is a function so that a missing widget is not asked for its size.
    const auto placeAfter = [&](Widget* widget, float gap, const auto& length) {
        if (!widget || !widget->Object().OwnActive())
            return;
        height += height > 0 ? gap : 0;
        place(*widget, length());
    };

    placeCustom(Position::Top);
    placeAfter(_mainTextLabel, 20, [this] { return _mainTextLabel->PrintedSize().y; });
    placeAfter(_subTextLabel, 35, [this] { return _subTextLabel->PrintedSize().y; });
    placeAfter(_infoWidget, 30, [this] { return static_cast<float>(_infoWidget->Height()); });
    if (!_customWidgets[static_cast<std::size_t>(Position::Center)].empty()) {
        height += 30;
        placeCustom(Position::Center);
    }
    for (int i = 0; i < _buttons.Count(); ++i) {
        height += i == 0 ? 50 : 30;
        Widget* widget = _buttons[i]->Widget();
        _buttons[i]->SetDimensions(width, widget->Height());
        place(*widget, static_cast<float>(widget->Height()));
    }
    float top = height / 2;
    if (_currencyContainer && _currencyContainer->Object().IsActive()) {
        constexpr float Gap = 16;
        const float below =
            _currencyContainer->Place().LocalPosition().y + _currencyContainer->LocalRect().Min().y - Gap;
        const float lowest = height - static_cast<float>(UIManager::ScreenHeight()) / 2;  // all buttons can be seen
        // With a height of 800 on a screen of 1000, top starts at 400 and lowest is 300. If below
        // is 350, the column moves down to 350; if it is 200, it stops at 300, where its end
        // touches the lower edge at -500.
        top = std::min(top, std::max(below, lowest));
    }
    if (_mainContainer)
        _mainContainer->Place().SetLocalPosition({0, std::round(top), 0});
}

void MessageBox::OnScreenResized() {
    UIBase::OnScreenResized();
    if (_column) {
        _column->SetWidth(UIManager::IsPortrait ? UIManager::ScreenWidth() : ColumnWidth);
        UIUtility::UpdateAnchors(&_column->Object());
    }
    if (_isShow)
        UpdateLayout();
}

void MessageBox::SetShown(bool isShow) {
    // A call that changes nothing ends here, so blur and visibility are switched once for each
    // change, also when a new question replaces an open one.
    if (std::exchange(_isShow, isShow) == isShow)
        return;
    if (isShow) {
        BlurController::BlurOn(Key, BlurController::Mask::UI);
        ::VisibleController::Hide(VisibleType::Base, true, Key, 0);
        if (_animWidget)
            _animWidget->SetAlpha(1);
    } else {
        BlurController::BlurOff(Key);
        ::VisibleController::Hide(VisibleType::Base, false, Key, 0.1f);
        if (_animWidget)
            _animWidget->SetAlpha(0);
        ReturnCustomWidgets();
    }
}

// The answer may be a new question: the box is hidden before anybody hears it.
void MessageBox::OnButtonClick() {
    // After the first click the box counts as hidden, so a second one gives no second answer.
    if (!_isShow)
        return;
    // The index is -1 when the current selectable is not one of the buttons in use; the box still
    // closes, but no callback hears of it.
    const int index = _buttons.IndexOf(dynamic_cast<SelectableButton*>(Selectable::Current));
    SetShown(false);
    const Answers answers = std::exchange(_answers, {});
    if (index < 0)
        return;
    // Only the first callback that is set is called. OnOkCancel gets true for button 0 and false
    // for button 1.
    if (answers.OnOk) {
        if (index == 0)
            answers.OnOk();
    } else if (answers.OnOkCancel) {
        if (index <= 1)
            answers.OnOkCancel(index == 0);
    } else if (answers.OnSelect) {
        answers.OnSelect(index);
    }
}

void MessageBox::Hide(bool byBackButton) {
    // Without this, a question still waiting for the curtain would appear after it was hidden.
    StopRoutine(std::exchange(_waiting, {}));
    const Answers answers = std::exchange(_answers, {});
    const int last = _buttons.Count() - 1;
    SetShown(false);
    // The back button counts as a refusal: OnOkCancel gets false and OnSelect the last index, 2
    // with three buttons, while OnOk is not called. Hide(false) calls none of them.
    if (!byBackButton)
        return;
    if (answers.OnOkCancel)
        answers.OnOkCancel(false);
    if (answers.OnSelect)
        answers.OnSelect(last);
}

MessageBoxSlideSelector* MessageBox::SlideSelector() const {
    return _slideSelector;
}
Widget* MessageBox::ModelViewer() const {
    return _modelViewer;
}
Widget* MessageBox::ClanAllyInfo() const {
    return _clanAllyInfoWidget;
}

engine::ui::TextureWidget* MessageBox::Portrait() const {
    return _portrait;
}

void MessageBox::Clear() {
    // The box itself stays as it is; a click then closes it without an answer.
    _answers = {};
}

void MessageBox::OnFrame() {
    // A _hideAt of 0 means no limit. When the time is over, the box goes without calling an
    // answer.
    if (_isShow && _hideAt > 0 && engine::Time::Now > _hideAt)
        Hide(false);
}
