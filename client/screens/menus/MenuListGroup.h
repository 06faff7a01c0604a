#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "items/ItemData.h"
#include "menus/MenuSystem.h"
#include "ui/UIBase.h"
#include "uikit/Notification.h"

namespace engine::ui {
class Sprite;
class Widget;
}
class CurrencyWidget;
class ItemIconTex;
class MenuList;
class NotificationControl;
class Selectable;
class TweenerPlayer;

// The way to all screens of the game: a button that opens the menu, what the player opened last, and what came into his
// bag last. On a screen that lies he may lock the menu open, as a column at the edge.
class MenuListGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Menu"; }

    engine::Signal<MenuSystem::MenuType> MenuClicked;

    bool IsMenuVisible() const { return IsOpened() || _isLocked; }
    bool IsMenuLocked() const { return _isLocked; }
    engine::SceneObject* GetMenuTransform(MenuSystem::MenuType type) const;  // its button; null while there is none
    engine::SceneObject* GetBottomLeftMenuTransform() const;
    void RevealMenu(MenuSystem::MenuType type);  // scrolls to its button

    // What the button beside the menu opens from now on, and what draws its picture.
    void SetLastOpenUI(const std::function<void(ItemIconTex&)>& draw, std::function<void()> open);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(MenuListGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void RefreshMenuList();
    void RefreshMenuLayout();
    void KeepRoomForColumn(bool isSeen);
    void OnBattleView(bool isNormal);
    void ToggleLockMode();
    void OnMenuClick(MenuSystem::MenuType type);
    void UpdateMenuBtnVisibleState();
    void ClearLastAddedItem();
    void OnScreenOpened();
    void ForgetNewScreens();
    void OnScreenClosed();

    engine::Ref<MenuList> _menuList;
    engine::Ref<MenuList> _lockedMenuList;
    engine::Ref<engine::SceneObject> _currencyContainer;
    std::vector<engine::Ref<CurrencyWidget>> _currencyWidgets;
    engine::Ref<Selectable> _menuBtn;
    engine::Ref<NotificationControl> _newIcon;
    engine::Ref<Selectable> _lastOpenButton;
    engine::Ref<ItemIconTex> _lastOpenIcon;
    engine::Ref<Selectable> _lastAddedItemWidget;
    engine::Ref<ItemIconTex> _lastAddedItemIcon;
    engine::Ref<engine::ui::Widget> _touchBlockBox;  // behind the open menu

    struct AddedItem {
        Logic::Item::ItemPtr Item;
        float DisplayAt = 0;  // game time
    };
    std::deque<AddedItem> _lastAddedItemQueue;
    std::string _lastAddedItemId;
    std::function<void()> _lastOpen;
    Logic::Notification::Container _notification;  // of all menus that are shown
    bool _isColumnSeen = true;                     // neither in a fight nor from a balloon
    bool _isLocked = false;
    bool _prevOpened = false;  // when another screen came
};
