/*
 * Shows a strip of menu buttons while a full screen covers an upright display, and closes it
 * otherwise. Opened and closed screens as well as changes of size lead to RefreshBottomMenuList,
 * which decides anew from the current screen; if the strip stays, RefreshMenuList fills it. A
 * click first closes what is open and opens the chosen screen once that is done.
 */
#include "menus/BottomMenuListGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "menus/MenuList.h"
#include "menus/MenuWidget.h"
#include "menus/ScreenCaptureGroup.h"
#include "ui/UIManager.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(BottomMenuListGroup, UIBase, FIELDS(BottomMenuHeight, _menuList), CALLS())

void BottomMenuListGroup::OnCreate() {
    UIManager::BottomMenuHeight = BottomMenuHeight;
}

void BottomMenuListGroup::OnDestroy() {
    // The height is kept in UIManager and outlives this object, so it has to be taken back here.
    UIManager::BottomMenuHeight = 0;
}

void BottomMenuListGroup::OnFirstFrame() {
    UIOpened.Add(*this, &BottomMenuListGroup::RefreshBottomMenuList);
    UIClosed.Add(*this, &BottomMenuListGroup::RefreshBottomMenuList);
    MenuSystem::Instance().EnableMenuUpdated.Add(*this, [this] {
        if (IsOpened())
            RefreshMenuList();
    });
    TryClose();
    RefreshBottomMenuList();
}

void BottomMenuListGroup::RefreshMenuList() {
    auto& nodes = _menuList->Nodes();
    nodes.BeginLoad();
    for (const auto type : MenuList::Menus) {
        if (!MenuSystem::Instance().CanOpen(type))
            continue;
        auto* button = nodes.GetNext()->Get<MenuWidget>();
        // The nodes are reused, so the handler of the last filling goes first; otherwise a click
        // would also open the menu the button stood for before.
        button->Clicked.Remove(*this);
        button->Clicked.Add(*this, [this, type] { OnClickMenuButton(type); });
        button->Set(type);
        button->SetSelected(MenuSystem::GetScript(type) == CurrentUI());
    }
    nodes.EndLoad();
    _menuList->Reposition(false, false);
}

void BottomMenuListGroup::RefreshBottomMenuList() {
    const UIBase* screen = CurrentUI();
    // The cast gives null for no screen as well, and `covers` then turns out false by its own
    // test.
    const bool isPhoto = dynamic_cast<const ScreenCaptureGroup*>(screen);  // it fills the whole screen
    const bool covers = screen && !isPhoto &&
                        (screen->Anchor() == AnchorType::Fullscreen || screen->Anchor() == AnchorType::CloneFullscreen);
    if (!UIManager::IsPortrait || !covers)
        return Close();
    Open();
    RefreshMenuList();
}

void BottomMenuListGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    RefreshBottomMenuList();
}

void BottomMenuListGroup::OnClickMenuButton(MenuSystem::MenuType type) {
    UIBase* screen = MenuSystem::GetScript(type);
    if (!screen || screen->IsOpened())
        return;
    // The screen may be gone by the time the others are closed, hence the Ref and the test.
    CloseAllUI([screen = engine::Ref(screen)] {
        if (!screen)
            return;
        // Lifted for this one opening and then put back as it was, so openings from elsewhere keep
        // the screen's own setting.
        const bool isSoft = screen->SoftOpen();
        screen->SetSoftOpen(false);
        screen->Open();
        screen->SetSoftOpen(isSoft);
    });
}
