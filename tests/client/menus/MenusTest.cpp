/*
 * Checks the main menu: which entries it offers, how it gives way to the screens it opens, how new
 * entries are marked and how it is locked to the edge. The fixture builds a screen with four
 * groups, and an entry is there only if its own group is. The tests press the entries as a player
 * would and follow the current screen through UIBase.
 */
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/ui/Widget.h"
#include "menus/MenuList.h"
#include "menus/MenuListGroup.h"
#include "menus/MenuSystem.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"
#include "uikit/Selectable.h"

namespace {

using MenuType = MenuSystem::MenuType;

class Menus : public testing::Test {
protected:
    ScreenTest ui{{{"MenuListGroup", ""}, {"ConfigGroup", ""}, {"ScreenCaptureGroup", ""}, {"EventGroup", ""}}};
    // Declared after ui, as the menu can be found only once the screen has been built.
    MenuListGroup& menu = *UIManager::FindScript<MenuListGroup>();

    void Press(MenuType type) {
        // The step afterwards lets the interface settle before anything is checked.
        menu.GetMenuTransform(type)->Get<Selectable>()->OnClick();
        ui.Step();
    }
};

TEST_F(Menus, LeadToTheScreensThatThePlayerCanUse) {
    menu.Open();
    ui.Step();
    EXPECT_TRUE(menu.GetMenuTransform(MenuType::Screenshot));
    EXPECT_FALSE(menu.GetMenuTransform(MenuType::Market)) << "this scene has no market";

    Press(MenuType::Config);
    EXPECT_EQ(UIBase::CurrentUI(), MenuSystem::GetScript(MenuType::Config));
    EXPECT_FALSE(menu.IsOpened());
    UIBase::CurrentUI()->Close();
    EXPECT_TRUE(menu.IsOpened()) << "it comes back";

    menu.Close();
    // This button sits in the menu's object but outside the list of entries, and it works while
    // the menu is closed.
    menu.Object().FindBelow("LastOpened")->Get<Selectable>()->OnClick();
    EXPECT_EQ(UIBase::CurrentUI(), MenuSystem::GetScript(MenuType::Config)) << "once more, without the menu";
}

TEST_F(Menus, MarkWhatIsNewUntilThePlayerHasSeenItWhicheverWayHeCame) {
    // An empty storage means that nothing has been seen yet, so unlocked entries count as new.
    Session::StorageLoaded({});
    ASSERT_TRUE(MenuSystem::Instance().IsRecentlyUnlocked(MenuType::Event));
    // Opening the screen clears the mark, not pressing the entry. Only the mark of the opened
    // screen goes; the shop keeps its own.
    MenuSystem::GetScript(MenuType::Event)->Open();  // as a link does
    EXPECT_FALSE(MenuSystem::Instance().IsRecentlyUnlocked(MenuType::Event));
    EXPECT_TRUE(MenuSystem::Instance().IsRecentlyUnlocked(MenuType::Shop));
}

TEST_F(Menus, CanBeLockedToTheEdgeOfAScreenThatLies) {
    // The same call locks and unlocks, as LockClicked turns the state around.
    const auto lock = [&] {
        for (MenuList* list : menu.Object().GetAllInChildren<MenuList>())
            list->LockClicked();
        ui.Step();
    };
    const engine::ui::Widget& hud = *UIRootAnchor::GetRootAnchor(UIBase::AnchorType::Base);
    // Taken before locking, so that the HUD's full width can be compared after the lock is
    // released.
    const int width = hud.Width();
    menu.Open();
    lock();
    EXPECT_TRUE(menu.IsMenuLocked());
    EXPECT_TRUE(menu.GetMenuTransform(MenuType::Config)) << "the column holds them all";
    EXPECT_LT(hud.Width(), width) << "the rest of the HUD moves aside";
    EXPECT_EQ(Preferences::GetInt("menu_lock"), 1);

    lock();
    EXPECT_FALSE(menu.IsMenuLocked());
    EXPECT_TRUE(menu.IsOpened());
    EXPECT_EQ(hud.Width(), width);
}
}
