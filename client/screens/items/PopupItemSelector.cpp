/*
 * Lets the player pick items from a given list or from his own, and reports the choice to
 * callbacks. The caller chains setters that fill _arguments and then shows the popup; FillData
 * passes them to the item list. Each pick runs through OnUpdateSelectItem to the change callbacks,
 * the buttons and the info popup beside it. The answer comes either from Confirm, with the
 * selection, or from OnHide, with null. OnHide also resets _arguments, so they hold for one
 * showing.
 */
#include "items/PopupItemSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "items/InventorySystem.h"
#include "items/icons/ItemList.h"
#include "items/info/ItemInfoPopup.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "social/hud/BottomLeftMenuGroup.h"
#include "social/hud/CommunicationButton.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/KeyValueLabel.h"

REFLECT_COMPONENT(PopupItemSelector, TooltipBase,
                  FIELDS(_itemList, _okBtn, _cancelBtn, _titleLabel, _helperLabel, _helperWidget, _emptyHint, _layout),
                  CALLS())

using L10N::T;

namespace {

constexpr int Margin = 10;
constexpr std::string_view Rummaging = "Avatar_Ransack";

// It lies where people talk: neither the newest line nor the buttons look out beside it.
void ShowTalk(bool isShown) {
    if (auto* talk = UIManager::FindScript<BottomLeftMenuGroup>())
        talk->SetVisible(isShown, "PopupItemSelector", 0);
}

std::string TextOr(const std::string& text, std::string_view otherwise) {
    return text.empty() ? std::string(otherwise) : text;
}
}

// --- What it asks

PopupItemSelector& PopupItemSelector::Items(ItemDataList items) {
    _arguments.Items = std::move(items);
    // Tells a list that was given but is empty from none given at all; only in the second case
    // does FillData take the player's items.
    _arguments.HasItems = true;
    return *this;
}
PopupItemSelector& PopupItemSelector::Filter(std::function<bool(const ItemData&)> filter) {
    _arguments.Filter = std::move(filter);
    return *this;
}
PopupItemSelector& PopupItemSelector::SelectableCount(int count) {
    _arguments.SelectableCount = count;
    return *this;
}
PopupItemSelector& PopupItemSelector::Title(const SyncString& title, const SyncString& subTitle,
                                            std::function<void()> onTitleClick, std::string_view helper) {
    // The flag keeps FillData from writing the default title over this one. The labels change at
    // once, so this can also be called while the popup is open, as the feeding of pets does on
    // each change.
    _arguments.IsTitleOverride = true;
    _arguments.OnClickTitle = std::move(onTitleClick);
    _titleLabel->Set(title, subTitle);
    _helperLabel->SetText(helper);
    _helperWidget->Object().SetActive(!helper.empty());
    return *this;
}
PopupItemSelector& PopupItemSelector::ConfirmText(std::string text) {
    _arguments.ConfirmText = std::move(text);
    return *this;
}
PopupItemSelector& PopupItemSelector::AutoFillText(std::string text) {
    _arguments.AutoFillText = std::move(text);
    return *this;
}
PopupItemSelector& PopupItemSelector::CancelText(std::string text) {
    _arguments.CancelText = std::move(text);
    return *this;
}
// Gets a single item, the last one selected; the overload below gets the whole list. Both can be
// set, and both are then called.
PopupItemSelector& PopupItemSelector::OnConfirmed(ItemDelegate callback) {
    _arguments.OnItem = std::move(callback);
    return *this;
}
PopupItemSelector& PopupItemSelector::OnConfirmed(ItemListDelegate callback) {
    _arguments.OnList = std::move(callback);
    return *this;
}
PopupItemSelector& PopupItemSelector::OnChanged(ItemDelegate callback) {
    _arguments.OnItemChanged = std::move(callback);
    return *this;
}
PopupItemSelector& PopupItemSelector::OnChanged(ItemListDelegate callback) {
    _arguments.OnListChanged = std::move(callback);
    return *this;
}

// --- Showing it

void PopupItemSelector::OnAwake() {
    RaisePanels();
    // Remembered before UpdateLayout fits the popup to the screen, where it serves as the greatest
    // width.
    _baseWidth = Widget().Width();
    _okBtn->Clicked.Add(*this, &PopupItemSelector::Confirm);
    _cancelBtn->Clicked.Add(*this, [this] { Hide(); });
    _itemList->FixedIconSize = true;
    _itemList->OnUpdateSelectItem.Add(*this, &PopupItemSelector::OnUpdateSelectItem);
    _itemList->OnLongPress.Add(*this, &PopupItemSelector::ToggleSimilarItems);
    // Looks up the callback at the time of the click, so the latest call of Title counts.
    engine::ui::EventListener::Get(_titleLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        if (_arguments.OnClickTitle)
            _arguments.OnClickTitle();
    });
}

void PopupItemSelector::FillData() {
    WakeParts();
    if (!_arguments.IsTitleOverride) {
        _titleLabel->Set(T::_("아이템 선택 창"), {});
        _helperWidget->Object().SetActive(false);
    }
    const ItemDataList& items = _arguments.HasItems ? _arguments.Items : InventorySystem::Instance().PlayerItemList();
    _itemList->SetSelectableCount(_arguments.SelectableCount);
    _itemList->SetItemList({.List = &items, .Predicate = _arguments.Filter});
    // Comes last, because the buttons depend on the count and the selection of the list just
    // filled.
    RefreshButtons();
}

// At the left edge, with room for what is known of an item beside it.
void PopupItemSelector::UpdateLayout() {
    const auto* edge = UIRootAnchor::GetRootAnchor(UIBase::AnchorType::Base);
    // Three margins: left of this popup, between the two, and right of the info. An edge 1280 wide
    // and an info popup of 400 leave 850; a base width of 900 shrinks to that, one of 600 stays.
    const int room = (edge ? edge->Width() : UIManager::SafeWidth()) - ItemInfoPopup::Width() - 3 * Margin;
    _layout.UpdateLayout(static_cast<float>(std::min(room, _baseWidth)),
                         static_cast<float>(UIManager::SafeHeight() - 2 * Margin));
    _titleLabel->UpdateLayout(Widget().Width());
    if (edge)
        UIUtility::SetPosition(Widget(), UIUtility::GetPosition(*edge, {0, 0.5f}) + engine::Vec3(Margin, 0, 0),
                               {0, 0.5f});
    UIUtility::UpdateAnchors(&Object());
}

void PopupItemSelector::OnShow() {
    TooltipBase::OnShow();
    ShowTalk(false);
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion(Rummaging);
}

void PopupItemSelector::OnHide() {
    TooltipBase::OnHide();
    ShowTalk(true);
    // The arguments are taken out before anything else can use them: deselecting below finds no
    // change callbacks, and a final callback may set up the next question without having it wiped.
    const Arguments arguments = std::exchange(_arguments, {});
    if (auto* motions = PlayerController::MotionUpdater())
        motions->RefreshMotion(Rummaging, false, false);
    _itemList->DeselectAllItems(false);
    HideInfo();
    // Null tells the caller that nothing was chosen. After Confirm these two are already empty, so
    // he does not get a second answer.
    if (arguments.OnItem)
        arguments.OnItem(nullptr);
    if (arguments.OnList)
        arguments.OnList(nullptr);
}

// --- What the player picks

void PopupItemSelector::RefreshButtons() {
    // With a limit above zero and nothing selected, the OK button offers to fill the selection: a
    // limit of 5 shows the fill text until the first pick, then the confirm text. A count of -1
    // shows the confirm text from the start.
    const bool fills = _itemList->SelectableCount() > 0 && _itemList->SelectedList().empty();
    _okBtn->SetText(fills ? TextOr(_arguments.AutoFillText, T::_("자동 채우기"))
                          : TextOr(_arguments.ConfirmText, T::_("확인")));
    _cancelBtn->SetText(TextOr(_arguments.CancelText, T::_("취소")));
    const bool isEmpty = _itemList->Count() == 0;
    _okBtn->SetSuppressed(isEmpty);
    _emptyHint->SetActive(isEmpty);
}

void PopupItemSelector::Confirm() {
    if (!IsVisible() || _okBtn->Suppressed())
        return;
    // This press only selects and leaves the popup open; it takes another to confirm.
    if (_itemList->SelectableCount() > 0 && _itemList->SelectedList().empty())
        return _itemList->SelectAllItems();
    // What follows may ask for items again.
    const auto onItem = std::exchange(_arguments.OnItem, {});
    const auto onList = std::exchange(_arguments.OnList, {});
    // A copy, because hiding deselects everything in the list. The pointer given to onList ends
    // with this call, so a receiver that needs the items later must copy them.
    const ItemDataList selected = _itemList->SelectedList();
    Hide();
    if (onItem)
        onItem(selected.empty() ? nullptr : selected.back());
    // Passes a list even when it is empty, unlike the null of a closed popup. The single item
    // callback can't tell these two cases apart.
    if (onList)
        onList(&selected);
}

// Change callbacks run before the buttons and the info popup are brought up to date. The clicked
// item may be null, and then the info closes.
void PopupItemSelector::OnUpdateSelectItem() {
    const ItemPtr clicked = _itemList->LastClickedItem;
    if (_arguments.OnItemChanged)
        _arguments.OnItemChanged(clicked);
    if (_arguments.OnListChanged)
        _arguments.OnListChanged(&_itemList->SelectedList());
    RefreshButtons();
    if (clicked)
        ShowInfo(clicked);
    else
        HideInfo();
}

// A long press selects all items of the same prototype, or deselects them if all were selected.
// With seven alike and no limit, three selected leads to selecting and seven to deselecting. Where
// at most one item may be chosen it does nothing.
void PopupItemSelector::ToggleSimilarItems(const ItemPtr& item) {
    const int most = _itemList->SelectableCount();
    if (most != -1 && most <= 1)
        return;
    const auto isAlike = [&](const ItemPtr& other) { return other->PrototypeId == item->PrototypeId; };
    const auto selected = std::ranges::count_if(_itemList->SelectedList(), isAlike);
    if (selected > 0 && selected == std::ranges::count_if(_itemList->Items(), isAlike))
        _itemList->DeselectSimilarItems(item->PrototypeId);
    else
        _itemList->SelectSimillarItems(item->PrototypeId);
    RefreshButtons();
}

void PopupItemSelector::ShowInfo(const ItemPtr& item) {
    auto* info = UIManager::Popup()->Tooltip<ItemInfoPopup>();
    if (!info)
        return;
    info->Set(item);
    // Turned off because the place is set by hand below: left middle of the info at the right
    // middle of this popup, one margin apart.
    info->AutoPosition = false;
    info->Show();
    UIUtility::SetPosition(info->Widget(), UIUtility::GetPosition(Widget(), {1, 0.5f}) + engine::Vec3(Margin, 0, 0),
                           {0, 0.5f});
    info->HideIgnoreParent = &Object();
    info->HideArrow();
    // Forgets the info popup once it is finished, so HideInfo does not act on it later. The
    // reference is tested since the selector may be gone by then.
    info->AddOnFinished([self = engine::Ref<PopupItemSelector>(this)] {
        if (self)
            self->_itemInfoTooltip = nullptr;
    });
    HideIgnoreParent = &info->Object();
    _itemInfoTooltip = info;
}

// May be called with no info open, as OnHide does on every closing.
void PopupItemSelector::HideInfo() {
    if (_itemInfoTooltip)
        _itemInfoTooltip->Hide();
}
