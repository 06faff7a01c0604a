/*
 * Runs the main menu, either as a popup opened by a button or, when locked, as a column that stays
 * on the screen. RefreshMenuLayout chooses between the two lists and sets `_isLocked`, which the
 * other methods go by. When a screen opens, the popup gives way, and `_prevOpened` remembers to
 * bring it back once no screen is left. Beside the menu button the class keeps two shortcuts, to
 * the screen last opened and to the item last received, whose visibility is settled in
 * UpdateMenuBtnVisibleState.
 */
#include "menus/MenuListGroup.h"

#include <algorithm>
#include <optional>

#include "combat/CombatGroup.h"
#include "core/Preferences.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "input/UITouches.h"
#include "items/CurrencyWidget.h"
#include "items/InventoryGroup.h"
#include "items/InventorySystem.h"
#include "menus/MenuList.h"
#include "menus/MenuWidget.h"
#include "notices/NoticeManager.h"
#include "notices/NotificationControl.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"
#include "ui/VisibleController.h"
#include "uikit/AnimationWidget.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PresetColor.h"
#include "uikit/Selectable.h"
#include "vehicles/VehicleAirBalloon.h"

using engine::ui::EventListener;
using UI::Combat::CombatGroup;
using MenuType = MenuSystem::MenuType;

REFLECT_COMPONENT(MenuListGroup, UIBase,
                  FIELDS(_menuList, _lockedMenuList, _currencyContainer, _currencyWidgets, (_menuBtn, Required),
                         (_newIcon, Required), (_lastOpenButton, Required), _lastOpenIcon,
                         (_lastAddedItemWidget, Required), _lastAddedItemIcon, _touchBlockBox),
                  CALLS())

namespace {
constexpr std::string_view MenuLockKey = "menu_lock";
constexpr std::string_view MenuAnchorKey = "Menu";
constexpr std::string_view HideKey = "LeftMenu";
}

void MenuListGroup::OnFirstFrame() {
    // Takes whatever arguments a signal brings, so one lambda serves both the click and the drag.
    const auto close = [this](auto&&...) { Close(); };
    EventListener& behind = EventListener::Get(_touchBlockBox->Object());
    behind.Clicked.Add(*this, close);
    behind.Dragged.Add(*this, close);
    for (engine::SceneObject* object :
         {&_touchBlockBox->Object(), &_lastOpenButton->Object(), &_lastAddedItemWidget->Object()})
        UITouches::LetThrough(*object);
    _menuBtn->Clicked.Add(*this, [this] { Open(); });
    _lastOpenButton->Clicked.Add(*this, [this] {
        // Calling an empty std::function would throw, and `_lastOpen` is empty until a screen has
        // been chosen.
        if (_lastOpen)
            _lastOpen();
    });
    _lastAddedItemWidget->Clicked.Add(*this, [this] {
        if (auto* bag = UIManager::FindScript<InventoryGroup>())
            bag->OpenAndSelectItem(_lastAddedItemId);
    });
    // However the bag was opened, the player can now see the item there, so the shortcut to it is
    // dropped.
    if (auto* bag = UIManager::FindScript<InventoryGroup>())
        bag->OnOpenSucceed.Add(*this, &MenuListGroup::ClearLastAddedItem);
    // A null balloon means that the hovering is over, and the column gets its room back.
    VehicleAirBalloon::HoveringChanged.Add(  // up there a locked menu takes no room from the view
        *this, [this](const VehicleAirBalloon* balloon) { KeepRoomForColumn(!balloon); });
    InventorySystem::Instance().ItemAdded.Add(*this, [this](const Logic::Item::ItemPtr& item) {
        constexpr float FlightTime = 1.5f;
        // The delay is the same for all items, so the queue stays ordered by time and OnFrame need
        // look only at its front: an item that comes at 10.0 is due at 11.5.
        _lastAddedItemQueue.push_back({item, engine::Time::Now + FlightTime});
    });
    if (auto* combat = UIManager::FindScript<CombatGroup>())
        combat->BattleZoomModeChanged.Add(*this, [this](CombatGroup::BattleViewMode mode) {
            OnBattleView(mode == CombatGroup::BattleViewMode::Normal);
        });
    // Both lists report here, so a click means the same in the popup and in the column.
    for (MenuList* list : {_menuList.Get(), _lockedMenuList.Get()}) {
        list->MenuClicked.Add(*this, &MenuListGroup::OnMenuClick);
        list->LockClicked.Add(*this, &MenuListGroup::ToggleLockMode);
    }
    OnOpenSucceed.Add(*this, &MenuListGroup::UpdateMenuBtnVisibleState);
    OnCloseSucceed.Add(*this, &MenuListGroup::UpdateMenuBtnVisibleState);
    UIOpened.Add(*this, &MenuListGroup::OnScreenOpened);
    UIClosed.Add(*this, &MenuListGroup::OnScreenClosed);
    // An open menu uses up the request by closing itself, which `isHandled` reports; a closed one
    // leaves the request alone.
    UIManager::OnPreCloseMenus.Add(*this, [this](bool& isHandled) {
        if (!IsOpened())
            return;
        Close();
        isHandled = true;
    });
    MenuSystem::Instance().EnableMenuUpdated.Add(*this, &MenuListGroup::RefreshMenuList);

    using Shared::Economy::Currency;
    constexpr Currency Shown[] = {Currency::TStone, Currency::Gem, Currency::Coin};
    // Stops at the shorter of the two, so a layout with fewer or more widgets than currencies does
    // no harm.
    for (std::size_t i = 0; i < std::min(_currencyWidgets.size(), std::size(Shown)); ++i)
        _currencyWidgets[i]->SetCurrencyType(Shown[i]);
    // Handed over by address: RefreshMenuList changes the children of this same member later.
    _newIcon->SetNotification(&_notification);
    _lastOpenButton->Object().SetActive(false);
    ClearLastAddedItem();
    // Called directly for its effects, so that the list, the touch blocker and the currencies
    // start out in the closed state.
    TryClose();
    RefreshMenuLayout();
    RefreshMenuList();
}

// Refills whichever list is in use; a closed popup is left out, as TryOpen fills it anyway. The
// news is gathered in either case, because the icon has to tell of it while the menu is closed.
void MenuListGroup::RefreshMenuList() {
    if (IsOpened())
        _menuList->Set();
    if (_isLocked)
        _lockedMenuList->Set();
    const MenuSystem& system = MenuSystem::Instance();
    _notification.BeginSetting();
    // The children are gathered afresh, or those of the last refresh would remain beside the new
    // ones.
    _notification.ClearChild();
    for (const auto* menus : {&MenuList::Menus, &MenuList::FixedMenus})
        for (const MenuType type : *menus)
            if (auto* news = system.IsEnabled(type) ? MenuSystem::GetNotification(type) : nullptr)
                _notification.AddChild(*news);
    _notification.EndSetting();
    _newIcon->SetNew(system.HasRecentlyUnlocked());
}

// A screen that stands has no room for the column.
void MenuListGroup::RefreshMenuLayout() {
    Close();
    // The preference isn't changed on an upright screen, so a stored 1 means no column there and a
    // column again once the device is turned back.
    _isLocked = !UIManager::IsPortrait && Preferences::GetInt(MenuLockKey) != 0;
    if (_isLocked) {
        _lockedMenuList->Show(true);
        _lockedMenuList->Set();
    } else {
        _lockedMenuList->Hide();
    }
    // Same visibility as before, but the lock may have changed, and with it the width to be kept
    // free.
    KeepRoomForColumn(_isColumnSeen);
    UpdateMenuBtnVisibleState();
}

void MenuListGroup::KeepRoomForColumn(bool isSeen) {
    _isColumnSeen = isSeen;
    // A locked, visible column 180 wide keeps 180 free on the left; in the other cases the empty
    // value claims no room.
    const std::optional<int> left = _isLocked && isSeen ? std::optional(_lockedMenuList->Width()) : std::nullopt;
    UIRootAnchor::Set(MenuAnchorKey, AnchorType::Base, left, {}, {}, {});
}

// The menu isn't seen in a fight: left open, it would only hide what the player fights with.
void MenuListGroup::OnBattleView(bool isNormal) {
    if (!isNormal)
        Close();
    KeepRoomForColumn(isNormal);
}

void MenuListGroup::ToggleLockMode() {
    Preferences::SetInt(MenuLockKey, _isLocked ? 0 : 1);
    RefreshMenuLayout();
    // The column has just gone, so the popup opens in its stead and the player still has the menu
    // before him.
    if (!_isLocked)
        Open();
}

bool MenuListGroup::TryOpen() {
    // The column already shows the menus, so a locked menu refuses to open as a popup.
    if (_isLocked)
        return false;
    // No fade when the menu returns after a screen; a menu the player opens himself fades in.
    _menuList->Show(_prevOpened);
    _menuList->Set();
    _touchBlockBox->Object().SetActive(true);
    _currencyContainer->SetActive(true);
    VisibleController()->HideExceptForMe(VisibleType::Base, true, HideKey, 0);
    return true;
}

bool MenuListGroup::TryClose() {
    constexpr float HudReturnTime = 0.1f;
    _menuList->Hide();
    _touchBlockBox->Object().SetActive(false);
    _currencyContainer->SetActive(false);
    if (VisibleController())
        VisibleController()->HideExceptForMe(VisibleType::Base, false, HideKey, HudReturnTime);
    return true;
}

// The three buttons give way to an open menu or screen. Beyond that, the menu button isn't needed
// beside a column, and the shortcuts appear only when they have something to lead to.
void MenuListGroup::UpdateMenuBtnVisibleState() {
    const bool isBusy = IsOpened() || HasOpendUI();
    _menuBtn->Object().SetActive(!isBusy && !_isLocked);
    _lastOpenButton->Object().SetActive(!isBusy && _lastOpen);
    _lastAddedItemWidget->Object().SetActive(!isBusy && !_lastAddedItemId.empty());
}

void MenuListGroup::OnMenuClick(MenuType type) {
    PlayCloseSound = false;
    MenuClicked(type);
    // Notices are opened through their manager and not as a screen from GetScript, so this returns
    // before a shortcut is recorded.
    if (type == MenuType::Notice) {
        NoticeManager::Show();
        if (NoticeManager::HasInstance())
            NoticeManager::Instance()->SetRead();
        return;
    }
    MenuSystem::Instance().CheckedRecentlyUnlocked(type);
    UIBase* screen = MenuSystem::GetScript(type);
    if (!screen)
        return;
    const auto draw = [type](ItemIconTex& icon) {
        const engine::Color plain = PresetColor::UIWhite;
        icon.SetIcon(MenuSystem::GetIcon(type), ItemColor(plain, plain, plain));
    };
    // The shortcut is kept for later, when the screen may be gone, so it holds a Ref and tests it.
    SetLastOpenUI(draw, [screen = engine::Ref<UIBase>(screen)] {
        if (screen)
            screen->Open();
    });
    // Asked before the screen opens, because OnScreenOpened closes the menu and the answer would
    // then be no.
    const bool comesBack = IsOpened();
    screen->Open();
    // Set after Open, as OnScreenOpened writes the same member. If the screen did not open, there
    // is nothing to come back from and the flag stays false.
    _prevOpened = comesBack && HasOpendUI();
}

// `draw` is used at once and not kept; `open` is stored until the shortcut is clicked or replaced.
void MenuListGroup::SetLastOpenUI(const std::function<void(ItemIconTex&)>& draw, std::function<void()> open) {
    draw(*_lastOpenIcon);
    _lastOpen = std::move(open);
    UpdateMenuBtnVisibleState();
}

void MenuListGroup::ClearLastAddedItem() {
    // Items still waiting go too; otherwise they would bring the shortcut back a moment later.
    _lastAddedItemQueue.clear();
    _lastAddedItemId.clear();
    UpdateMenuBtnVisibleState();
}

// An item shows a moment after it came, when it has flown into the bag; of several the last one.
void MenuListGroup::OnFrame() {
    Logic::Item::ItemPtr item;
    // Takes out everything that is due, each item replacing the one before: with 11.5 and 11.6 in
    // the queue at 12.0, both leave it and the second is shown.
    for (; !_lastAddedItemQueue.empty() && _lastAddedItemQueue.front().DisplayAt <= engine::Time::Now;
         _lastAddedItemQueue.pop_front())
        item = _lastAddedItemQueue.front().Item;
    if (!item)
        return;
    _lastAddedItemId = item->Id;
    _lastAddedItemIcon->SetIcon(*item);
    UpdateMenuBtnVisibleState();
    auto& appearance = _lastAddedItemWidget->Object().GetOrAdd<AnimationWidget>();
    appearance.SetScale(engine::Vec3(1.2f), false);
    appearance.SetScale(engine::Vec3(1));
}

void MenuListGroup::OnScreenOpened() {
    // Must be read before Close, after which the menu would count as not opened and would not
    // return.
    _prevOpened = IsOpened();
    Close();
    ForgetNewScreens();
    UpdateMenuBtnVisibleState();
}

// Links, news and buttons lead to screens as well: what the player has seen is no longer new.
void MenuListGroup::ForgetNewScreens() {
    MenuSystem& system = MenuSystem::Instance();
    // The screen is looked up just for menus still marked as new; the others give null and are
    // passed over.
    for (const MenuType type : MenuList::Menus)
        if (const UIBase* screen = system.IsRecentlyUnlocked(type) ? MenuSystem::GetScript(type) : nullptr;
            screen && screen->IsOpened())
            system.CheckedRecentlyUnlocked(type);
}

void MenuListGroup::OnScreenClosed() {
    UpdateMenuBtnVisibleState();
    // While another screen is still open, `_prevOpened` is kept, so the menu can return when the
    // last one closes.
    if (HasOpendUI())
        return;
    if (_prevOpened)
        Open();
    // Cleared after Open and not before, since TryOpen reads it to leave out the fade.
    _prevOpened = false;
}

void MenuListGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // A change of size may come while these references are still unset, and the layout can't be
    // refreshed without them.
    if (_menuList && _lastOpenIcon)
        RefreshMenuLayout();
}

// Only notes the wish: the list scrolls in its next late frame, so a button asked for by
// GetMenuTransform right afterwards is still where it was.
void MenuListGroup::RevealMenu(MenuType type) {
    (_isLocked ? _lockedMenuList : _menuList)->Reveal(type);
}

engine::SceneObject* MenuListGroup::GetMenuTransform(MenuType type) const {
    // Searches the list in use, column or popup; null if the menu has no button there.
    const MenuWidget* button = (_isLocked ? _lockedMenuList : _menuList)->FindMenuItem(type);
    return button ? &button->Object() : nullptr;
}

engine::SceneObject* MenuListGroup::GetBottomLeftMenuTransform() const {
    return &_menuBtn->Object();
}
