#pragma once

#include "menus/MenuSystem.h"
#include "ui/UIBase.h"

class KScrollView;

// On a screen that stands, the menus lie in a strip below every full screen: the player jumps from one to another.
class BottomMenuListGroup : public UIBase {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(BottomMenuListGroup)

protected:
    void OnScreenResized() override;

private:
    void RefreshMenuList();
    void RefreshBottomMenuList();
    void OnClickMenuButton(MenuSystem::MenuType type);

    int BottomMenuHeight = 0;  // in units of the interface
    engine::Ref<KScrollView> _menuList;
};
