/*
 * Runs the main menu either as a column that opens over the HUD or as a locked one that stays and
 * takes room from the base anchor. RefreshMenuLayout chooses between them, and TryOpen refuses
 * while locked. Clicks from either list come to OnMenuClick, which opens the screen and keeps it
 * for the last-open button. _prevOpened remembers across screens whether the menu was open, so
 * that it returns once they have closed.
 */
#include "hud/screens/MenuListGroup.h"

#include <algorithm>
#include <optional>

#include "core/Preferences.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "hud/notices/NoticeManager.h"
#include "hud/notices/NotificationControl.h"
#include "hud/screens/MenuList.h"
#include "hud/screens/MenuWidget.h"
#include "items/CurrencyWidget.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"
#include "ui/VisibleController.h"
#include "uikit/AnimationWidget.h"
#include "uikit/Selectable.h"

using engine::ui::EventListener;
using MenuType = MenuSystem::MenuType;

REFLECT_COMPONENT(MenuListGroup, UIBase,
                  FIELDS(_menuList, _lockedMenuList, _currencyContainer, _currencyWidgets, _menuBtn, _newIcon,
                         _lastOpenButton, _lastOpenIcon, _lastAddedItemWidget, _lastAddedItemIcon, _touchBlockBox),
                  CALLS())

namespace {
constexpr std::string_view MenuLockKey = "menu_lock";
constexpr std::string_view MenuAnchorKey = "Menu";
constexpr std::string_view HideKey = "LeftMenu";
}

void MenuListGroup::OnFirstFrame() {
    const auto close = [this](auto&&...) { Close(); };
    EventListener& behind = EventListener::Get(_touchBlockBox->Object());
    behind.Clicked.Add(*this, close);
    behind.Dragged.Add(*this, close);
    _menuBtn->Clicked.Add(*this, [this] { Open(); });
    _lastOpenButton->Clicked.Add(*this, [this] {
        if (_lastOpen)
            _lastOpen();
    });
    _lastAddedItemWidget->Clicked.Add(*this, [this] {
        ClearLastAddedItem();
        if (UIBase* bag = MenuSystem::GetScript(MenuType::Inventory))
            bag->Open();
    });
    for (MenuList* list : {_menuList.Get(), _lockedMenuList.Get()}) {
        list->MenuClicked.Add(*this, &MenuListGroup::OnMenuClick);
        list->LockClicked.Add(*this, &MenuListGroup::ToggleLockMode);
    }
    OnOpenSucceed.Add(*this, &MenuListGroup::UpdateMenuBtnVisibleState);
    OnCloseSucceed.Add(*this, &MenuListGroup::UpdateMenuBtnVisibleState);
    UIOpened.Add(*this, &MenuListGroup::OnScreenOpened);
    UIClosed.Add(*this, &MenuListGroup::OnScreenClosed);
    // While the column is open, a request to close takes the column and counts as handled; one
    // already handled elsewhere is left alone.
    OnPreCloseUI.Add(*this, [this](bool& isHandled) {
        if (isHandled || !IsOpened())
            return;
        Close();
        isHandled = true;
    });
    MenuSystem::Instance().EnableMenuUpdated.Add(*this, &MenuListGroup::RefreshMenuList);

    using Shared::Economy::Currency;
    constexpr Currency Shown[] = {Currency::TStone, Currency::Gem, Currency::Coin};
    // Stops at the shorter of the two, so a layout with fewer widgets shows only the first
    // currencies.
    for (std::size_t i = 0; i < std::min(_currencyWidgets.size(), std::size(Shown)); ++i)
        _currencyWidgets[i]->SetCurrencyType(Shown[i]);
    _newIcon->SetNotification(&_notification);
    _lastOpenButton->Object().SetActive(false);
    ClearLastAddedItem();
    // Called directly to put the parts in their closed state before the layout decides which
    // column shows.
    TryClose();
    RefreshMenuLayout();
    RefreshMenuList();
}

// A closed column is left as it is, since TryOpen fills it again. The badge is rebuilt from
// nothing each time, so a menu that is no longer enabled drops out of it.
void MenuListGroup::RefreshMenuList() {
    if (IsOpened())
        _menuList->Set();
    if (_isLocked)
        _lockedMenuList->Set();
    const MenuSystem& system = MenuSystem::Instance();
    _notification.BeginSetting();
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
    // Read afresh from the preferences, so ToggleLockMode has to store its choice before it calls
    // this. In portrait the stored lock is passed over but not erased.
    _isLocked = !UIManager::IsPortrait && Preferences::GetInt(MenuLockKey) != 0;
    const std::optional<int> left = _isLocked ? std::optional(_lockedMenuList->Width()) : std::nullopt;
    if (_isLocked) {
        _lockedMenuList->Show(true);
        _lockedMenuList->Set();
    } else {
        _lockedMenuList->Hide();
    }
    UIRootAnchor::Set(MenuAnchorKey, AnchorType::Base, left, {}, {}, {});
    UpdateMenuBtnVisibleState();
}

// While hovering, the locked column gives its room back to the base anchor, and takes it again
// afterwards. An unlocked menu holds no room, so there is nothing to change.
void MenuListGroup::SetAirballoonMode(bool hovering) {
    if (_isLocked)
        UIRootAnchor::Set(MenuAnchorKey, AnchorType::Base,
                          hovering ? std::nullopt : std::optional(_lockedMenuList->Width()), {}, {}, {});
}

void MenuListGroup::ToggleLockMode() {
    Preferences::SetInt(MenuLockKey, _isLocked ? 0 : 1);
    RefreshMenuLayout();
    // RefreshMenuLayout has closed the column, so after unlocking it is opened again to stay on
    // screen.
    if (!_isLocked)
        Open();
}

bool MenuListGroup::TryOpen() {
    if (_isLocked)
        return false;
    _menuList->Show(_prevOpened);
    _menuList->Set();
    _touchBlockBox->Object().SetActive(true);
    _currencyContainer->SetActive(true);
    VisibleController()->HideExceptForMe(true, HideKey, 0);
    return true;
}

bool MenuListGroup::TryClose() {
    constexpr float HudReturnTime = 0.1f;
    _menuList->Hide();
    _touchBlockBox->Object().SetActive(false);
    _currencyContainer->SetActive(false);
    if (VisibleController())
        VisibleController()->HideExceptForMe(false, HideKey, HudReturnTime);
    return true;
}

void MenuListGroup::UpdateMenuBtnVisibleState() {
    const bool isBusy = IsOpened() || HasOpendUI();
    _menuBtn->Object().SetActive(!isBusy && !_isLocked);
    _lastOpenButton->Object().SetActive(!isBusy && _lastOpen);
}

void MenuListGroup::OnMenuClick(MenuType type) {
    PlayCloseSound = false;
    MenuClicked(type);
    MenuSystem::Instance().CheckedRecentlyUnlocked(type);
    // Returns before SetLastOpenUI, so the notices do not become the last-open shortcut.
    if (type == MenuType::Notice) {
        if (NoticeManager::HasInstance())
            NoticeManager::Instance()->ShowLastest();
        return;
    }
    UIBase* screen = MenuSystem::GetScript(type);
    if (!screen)
        return;
    // Holds a reference that is tested on use, as the button may be pressed long after the screen
    // has gone.
    SetLastOpenUI(MenuSystem::GetIcon(type), [screen = engine::Ref<UIBase>(screen)] {
        if (screen)
            screen->Open();
    });
    // Read before the screen opens, because OnScreenOpened closes the menu. If no screen stands
    // open afterwards, there is nothing to return from and _prevOpened stays off.
    const bool comesBack = IsOpened();
    screen->Open();
    _prevOpened = comesBack && HasOpendUI();
}

void MenuListGroup::SetLastOpenUI(std::string_view icon, std::function<void()> open) {
    _lastOpenIcon->SetSpriteName(icon);
    _lastOpen = std::move(open);
    UpdateMenuBtnVisibleState();
}

// Holds the icon back for 1.5 seconds. The same delay for each item keeps the queue ordered by
// DisplayAt, which OnFrame counts on when it looks only at the front.
void MenuListGroup::ShowLastAddedItem(std::string_view icon) {
    constexpr float FlightTime = 1.5f;
    _lastAddedItemQueue.push_back({std::string(icon), engine::Time::Now + FlightTime});
}

void MenuListGroup::ClearLastAddedItem() {
    _lastAddedItemQueue.clear();
    _lastAddedItemWidget->Object().SetActive(false);
}

void MenuListGroup::OnFrame() {
    std::string icon;
    // Takes out everything that is due and keeps the last icon, so of two items due in the same
    // frame the later one shows.
    for (; !_lastAddedItemQueue.empty() && _lastAddedItemQueue.front().DisplayAt <= engine::Time::Now;
         _lastAddedItemQueue.pop_front())
        icon = _lastAddedItemQueue.front().Icon;
    if (icon.empty())
        return;
    _lastAddedItemIcon->SetSpriteName(icon);
    _lastAddedItemWidget->Object().SetActive(true);
    auto& appearance = _lastAddedItemWidget->Object().GetOrAdd<AnimationWidget>();
    appearance.SetScale(engine::Vec3(1.2f), false);
    appearance.SetScale(engine::Vec3(1));
}

void MenuListGroup::OnScreenOpened() {
    // Noted before Close, after which IsOpened would say no.
    _prevOpened = IsOpened();
    Close();
    UpdateMenuBtnVisibleState();
}

void MenuListGroup::OnScreenClosed() {
    UpdateMenuBtnVisibleState();
    if (HasOpendUI())
        return;
    if (_prevOpened)
        Open();
    // Cleared only after Open, because TryOpen reads it to bring the menu back without the fade.
    _prevOpened = false;
}

void MenuListGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // A turned screen can change whether the menu may be locked, so the layout is chosen anew.
    if (_menuList && _lastOpenIcon)
        RefreshMenuLayout();
}

// Looks in the column that is in use, as it was last filled; null when it has no button for the
// type.
engine::SceneObject* MenuListGroup::GetMenuTransform(MenuType type) const {
    const MenuWidget* button = (_isLocked ? _lockedMenuList : _menuList)->FindMenuItem(type);
    return button ? &button->Object() : nullptr;
}

engine::SceneObject* MenuListGroup::GetBottomLeftMenuTransform() const {
    return &_menuBtn->Object();
}
