/*
 * Shows the support requests of one faction level in three slots or, while the faction's level is
 * lower, a summary of what those requests could bring. The list chooses between the two in Set,
 * lays out the slots and then fills the locked view. A filled slot keeps a copy of its request,
 * and a click on its button sends, collects or cancels through FactionSystem according to Until
 * and the server's clock. The click changes nothing in the slot itself, which shows a new state
 * when Set is called again.
 */
#include "factions/SupportRequestListWidget.h"

#include <algorithm>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/TimeLeft.h"
#include "items/Inventory.h"
#include "items/info/ItemInfoPopup.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Concat;
using engine::Vec3;
using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::Item::Inventory;

namespace UI::Faction {

REFLECT_COMPONENT(SupportRequestRewardWidget, engine::ui::Widget,
                  FIELDS(_itemIcon, _iconSprite, _levelLabel, _countLabel), CALLS())
REFLECT_COMPONENT(SupportRequestRewardListWidget, engine::ui::Widget, FIELDS(_titleLabel, _rewardBase), CALLS())
REFLECT_COMPONENT(SupportRequestWidget, engine::ui::Widget,
                  FIELDS(_infoContainer, _emptyContainer, _rewardArea, _actionArea, _titleLabel, _timerLabel,
                         _rewardsWidget, _randomRewardsWidget, _requestButton),
                  CALLS())
REFLECT_COMPONENT(SupportRequestLockWidget, engine::ui::Widget,
                  FIELDS(_mainLabel, _subLabel, _rewardBase, _rewardsContainer), CALLS())
REFLECT_COMPONENT(SupportRequestListWidget, engine::ui::Widget, FIELDS(_nodeBase, _lockedRequestWidget), CALLS())

namespace {

constexpr int Gap = 10;

// A pool that has its base counts as set up, so the Set methods can call this every time. The base
// and its use have to be given before Init.
template <class T>
void InitPool(ListObjectPool<T>& pool, T* base, bool useBase) {
    if (pool.BaseObject())
        return;
    pool.SetBase(base);
    pool.SetUseBase(useBase);
    pool.Init();
}
}

// --- Rewards

void SupportRequestRewardWidget::SetCount(int count) {
    _countLabel->Object().SetActive(count > 0);
    _countLabel->SetText(Concat("x ", count));
}

void SupportRequestRewardWidget::Set(const Messages::Item& item, int count) {
    // An own copy, which the popup can share after the message is gone. While it is set, OnClick
    // ignores a _name left over from earlier money.
    _item = std::make_shared<Logic::Item::ItemData>(item);
    _iconSprite->Object().SetActive(false);
    _itemIcon->Object().SetActive(true);
    _itemIcon->SetIcon(*_item);
    _levelLabel->SetText(LocalizeUtil::FormatLevel(item.Level));
    SetCount(count);
}

void SupportRequestRewardWidget::Set(const Money& money) {
    _item = nullptr;
    _itemIcon->Object().SetActive(false);
    _iconSprite->Object().SetActive(true);
    _iconSprite->SetSpriteName(Inventory::GetIcon(money.Currency));
    _levelLabel->SetText("");
    SetCount(money.Amount);
    // No amount gives an empty name, and then OnClick opens nothing: Money(0, currency) shows just
    // the icon.
    _name = money.Amount > 0 ? Inventory::CurrencyFormat(money.Amount, money.Currency) : std::string();
}

void SupportRequestRewardWidget::OnClick() {
    constexpr float ReadingTime = 60;
    constexpr int MaxWidth = 420;
    auto* popups = UIManager::Popup();
    if (auto* popup = popups && _item ? popups->Tooltip<ItemInfoPopup>() : nullptr) {
        popup->Set(_item);
        popup->Show(*this, engine::Vec2(0), 0);
    }
    auto* tooltip = popups && !_item && !_name.empty() ? popups->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Set(_name, {}, MaxWidth);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*this, engine::Vec2(0), ReadingTime);
}

void SupportRequestRewardListWidget::Set(std::string_view title, const Messages::SupportRewards& rewards) {
    constexpr int MostRewards = 3;
    InitPool(_rewardList, _rewardBase.Get(), true);
    _titleLabel->SetText(title);
    _rewardList.BeginLoad();
    // One budget for both loops, with items served first: 2 items and 2 sums of money show both
    // items and the first sum, while 4 items leave no room for money.
    int left = MostRewards;
    for (const Messages::ItemSupportReward& reward : rewards.Items)
        if (left-- > 0)
            _rewardList.GetNext()->Set(reward.Item, reward.Count);
    for (const Money& money : rewards.Moneys)
        if (left-- > 0)
            _rewardList.GetNext()->Set(money);
    _rewardList.EndLoad();
}

void SupportRequestRewardListWidget::UpdateLayout() {
    _rewardList.Reposition({1, 0, 0}, Gap);
}

// --- A request

void SupportRequestWidget::SetEmpty() {
    // _supportRequest and the button keep what an earlier Set gave them, so whoever asks about the
    // button has to look at _infoContainer first, as GetButtonIfRequestAvailable does.
    _infoContainer->SetActive(false);
    _emptyContainer->SetActive(true);
}

void SupportRequestWidget::Set(const Messages::SupportRequest& request, bool requestable) {
    _supportRequest = request;
    _infoContainer->SetActive(true);
    _emptyContainer->SetActive(false);
    _titleLabel->SetText(request.Name);
    _rewardsWidget->Set(T::_("확정 보상"), request.Rewards);
    _randomRewardsWidget->Set(T::_("획득 가능"), request.RandomRewards);

    // Done means strictly past: with Until at 1000 the request still runs at 1000 and is done at
    // 1000.5. OnRequestClicked compares again, since the time can run out while the slot is shown.
    const bool isDone = request.Until && *request.Until < Times::ServerTime();
    const std::string duration = TimedeltaFormatter::FormatTimedelta(request.Duration, 2, "sec");
    // An absent Until becomes 0, which SupportState answers with its second argument, the time
    // that the request would take.
    SupportState(request.Until.value_or(0), T::_("[icon=icon_timer] {0} 소요", duration)).ShowIn(*_timerLabel);
    _requestButton->SetText(
        isDone          ? std::string(T::_("보상 받기"))
        : request.Until ? std::string(T::_("요청 취소"))
                        : T::_("요청 {0}", Inventory::CurrencyFormat(request.Fee.Amount, request.Fee.Currency)));
    using UISound = ::UISound::ClickType;
    _requestButton->SetClickSound(isDone ? UISound::ButtonDefault : UISound::ButtonHighlight);
    _requestButton->SetEffect(isDone ? PresetButton::Effect::Emphasis : PresetButton::Effect::None);
    // Only a request not yet sent can be barred; one that runs or is done keeps its button even if
    // requestable is false.
    _requestButton->SetSuppressed(!request.Until && !requestable);
    _requestButton->Clicked.Set([this] { OnRequestClicked(); });
}

void SupportRequestWidget::OnRequestClicked() {
    constexpr float MessageTime = 3;
    if (_requestButton->Suppressed())
        return;
    auto& factions = FactionSystem::Instance();
    // Not sent, done, still running: the order matters, as Until may be read only once it is known
    // to be set.
    if (!_supportRequest.Until)
        factions.SendFactionSupportRequest(_supportRequest.RequestId, [](bool isGranted) {
            if (isGranted)
                UIManager::SystemMsg(T::_("지원을 요청했습니다."), MessageTime);
        });
    else if (*_supportRequest.Until < Times::ServerTime())
        factions.AcceptSupportRewards(_supportRequest.RequestId);
    else
        ConfirmCancel();
}

void SupportRequestWidget::ConfirmCancel() const {
    const std::string question =
        Concat(T::_("지원 요청을 취소합니다.\n기존 진행이 초기화 됩니다."), "\n[size=20][7F7F7F]",
               T::_("지원 요청에 쓰인 비용은 돌려받습니다."), "[-][/size]");
    // The callback gets its own copy of the id, because the slot may show another request by the
    // time the player answers.
    UIManager::MessageBox()->Show(
        question,
        [id = _supportRequest.RequestId](bool isOk) {
            if (isOk)
                FactionSystem::Instance().CancelSupportRequest(id);
        },
        T::_("요청 취소"), T::_("닫기"));
}

void SupportRequestWidget::UpdateLayout(int width, int height) {
    constexpr int ActionWidth = 250, ActionHeight = 124;
    SetDimensions(width, height);
    const engine::Rect slot = LocalRect();
    const bool isLying = width > height;
    // A lying slot of 900 by 300 gives 250 by 300 to the action and 650 by 300 to the rewards; an
    // upright one of 400 by 600 gives 124 and 476 of its height.
    _actionArea->SetDimensions(isLying ? ActionWidth : width, isLying ? height : ActionHeight);
    _rewardArea->SetDimensions(isLying ? width - ActionWidth : width, isLying ? height : height - ActionHeight);
    UIUtility::SetPosition(*_rewardArea, {slot.X, slot.Top(), 0}, {0, 1});
    UIUtility::SetPosition(*_actionArea, {slot.Right(), slot.Y, 0}, {1, 0});
    // Two rows of rewards are higher than a lying slot.
    const engine::Vec3 size(isLying ? 0.85f : 1.0f);
    _rewardsWidget->Place().SetLocalScale(size);
    _randomRewardsWidget->Place().SetLocalScale(size);
    _randomRewardsWidget->Anchor.Top.Absolute = isLying ? -148 : -170;
    UIUtility::UpdateAnchors(&Object());  // that puts all rewards in one place
    // Hence the order: both rows are spread out again only after the anchors are done.
    _rewardsWidget->UpdateLayout();
    _randomRewardsWidget->UpdateLayout();
}

engine::SceneObject* SupportRequestWidget::GetButtonIfRequestAvailable() const {
    const bool isAvailable = _infoContainer->OwnActive() && !_requestButton->Suppressed() && !_supportRequest.Until;
    return isAvailable ? &_requestButton->Object() : nullptr;
}

// --- A level that the player has not reached

void SupportRequestLockWidget::Set(const Logic::Faction::Faction& faction, int level,
                                   const std::vector<Messages::SupportRequest>& requests) {
    constexpr int Margin = 50;
    InitPool(_rewardList, _rewardBase.Get(), true);
    _mainLabel->SetWidth(Width() - Margin);
    _subLabel->SetWidth(Width() - Margin);
    _mainLabel->SetText(T::_("{0:와}의 우호도를 쌓으면 {1}단계 지원 요청이 가능합니다!", faction.Name(), level));
    _subLabel->SetText(
        T::_("위 목록의 물품을 지원 요청할 수 있습니다.\n불안정섬에서 임무를 수행하면 우호도를 쌓을 수 있습니다."));

    // Pointers into requests are enough, as they are used up before this method returns. Of
    // several items with one prototype the first is shown, with its level, and a currency is
    // listed once.
    std::vector<const Messages::Item*> items;
    std::vector<Shared::Economy::Currency> currencies;
    for (const Messages::SupportRequest& request : requests)
        for (const auto* rewards : {&request.Rewards, &request.RandomRewards}) {
            for (const Messages::ItemSupportReward& reward : rewards->Items)
                if (std::ranges::none_of(items,
                                         [&](const auto* item) { return item->Prototype == reward.Item.Prototype; }))
                    items.push_back(&reward.Item);
            for (const Money& money : rewards->Moneys)
                if (!std::ranges::count(currencies, money.Currency))
                    currencies.push_back(money.Currency);
        }
    _rewardList.BeginLoad();
    for (const Messages::Item* item : items)
        _rewardList.GetNext()->Set(*item, 0);
    for (const auto currency : currencies)
        _rewardList.GetNext()->Set(Money(0, currency));
    _rewardList.EndLoad();
    PlaceRewards(Width() - Margin);
}

// In rows around the middle, with a text above and one below.
void SupportRequestLockWidget::PlaceRewards(int width) {
    constexpr float TextGap = 40;
    const int count = _rewardList.Count();
    const int stepX = _rewardBase->Width() + Gap, stepY = _rewardBase->Height() + Gap;
    // The last column needs no gap after it, so one is added to the width: a base 90 wide makes a
    // step of 100, and a width of 390 holds 400 / 100 = 4 columns. The minimum of 1 keeps the next
    // line from dividing by zero.
    const int columns = std::max(1, (width + Gap) / stepX);
    const int rows = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
        // A short last row is centred by its own number: 5 rewards in 3 columns with a step of 100
        // stand at -100, 0 and 100 in the first row and at -50 and 50 in the second.
        const int row = i / columns, inRow = std::min(columns, count - row * columns);
        const float x = static_cast<float>((i % columns) * 2 - (inRow - 1)) * 0.5f * static_cast<float>(stepX);
        const float y = static_cast<float>(rows - 1 - row * 2) * 0.5f * static_cast<float>(stepY);
        _rewardList[i]->Place().SetLocalPosition({x, y, 0});
    }
    // No gap follows the last row, and the 40 is spare height around the rewards. Without rewards
    // rows is 0, and the height is 40.
    _rewardsContainer->SetDimensions(width, std::max(0, rows * stepY - Gap) + 40);
    // Read back after the height is set, so the texts move with the number of rows. The main label
    // grows upwards and the other one downwards.
    const float half = static_cast<float>(_rewardsContainer->Height()) / 2;
    const float middle = _rewardsContainer->Place().LocalPosition().y;
    UIUtility::SetPosition(*_mainLabel, {0, middle + half + TextGap / 2, 0}, {0.5f, 0});
    UIUtility::SetPosition(*_subLabel, {0, middle - half - TextGap / 2, 0}, {0.5f, 1});
}

// --- The page

void SupportRequestListWidget::Set(const Logic::Faction::Faction& faction, int level,
                                   const std::vector<Messages::SupportRequest>& requests, bool requestable) {
    constexpr std::size_t Slots = 3;
    InitPool(_nodes, _nodeBase.Get(), false);
    const bool isLocked = faction.Level < level;
    _lockedRequestWidget->Object().SetActive(isLocked);
    _nodes.Set(isLocked ? 0 : static_cast<int>(Slots));
    // Requests past the third are not shown, and missing ones leave an empty slot.
    for (std::size_t i = 0; i < Slots && !isLocked; ++i)
        if (i < requests.size())
            _nodes[static_cast<int>(i)]->Set(requests[i], requestable);
        else
            _nodes[static_cast<int>(i)]->SetEmpty();
    // Before the locked view is filled, because its Set takes the width for its labels and rows
    // from anchors refreshed here.
    UpdateLayout();
    if (isLocked)
        _lockedRequestWidget->Set(faction, level, requests);
}

void SupportRequestListWidget::UpdateLayout() {
    const bool isUpright = UIManager::IsPortrait;
    // Three slots share what two gaps leave: 980 gives (980 - 20) / 3 = 320 each.
    const int width = isUpright ? Width() : (Width() - 2 * Gap) / 3;
    const int height = isUpright ? (Height() - 2 * Gap) / 3 : Height();
    UIUtility::UpdateAnchors(&Object());
    std::vector<engine::ui::Widget*> slots;
    for (SupportRequestWidget* slot : _nodes) {
        slot->UpdateLayout(width, height);
        slots.push_back(slot);
    }
    UIUtility::WidgetsReposition(slots, *this, isUpright ? Vec3(0, -1, 0) : Vec3(1, 0, 0), Gap);
}

engine::SceneObject* SupportRequestListWidget::GetRequestAvailableButton() const {
    for (const SupportRequestWidget* slot : _nodes)
        if (auto* button = slot->GetButtonIfRequestAvailable())
            return button;
    return nullptr;
}
}
