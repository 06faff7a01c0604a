/*
 * Fills the interaction menu with numbered entries for the same action and checks where the ring
 * places them and how the choices of one entry unfold. The entries go into the system's MenuList,
 * and the ring that shows them is found through InteractionGroup. Changes to a list already shown
 * take effect with Apply, and time must pass before the ring is looked at.
 */
#include "interaction/InteractionGroup.h"
#include "interaction/InteractionMenuListWidget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"
#include "uikit/Selectable.h"

namespace {

using enum InteractionData::Interaction;

class MenuAroundAThing : public OnTheIsland {
protected:
    // The ids run from "0" to count - 1. The list is reset first, so a test can call this again
    // for a fresh menu.
    void ShowThings(int count) {
        List().Reset();
        for (int i = 0; i < count; ++i) {
            InteractionMenuData entry(Take);
            entry.Id = std::to_string(i);
            List().Add(std::move(entry));
        }
        InteractionSystem::Instance().ShowClientMenuList(nullptr);
        Wait(1);
    }
    // The entry must be in the ring, since the result is dereferenced unchecked.
    static engine::SceneObject& Entry(const std::string& id) { return *Ring().FindMenu(Take, id); }

    static InteractionMenuList& List() { return InteractionSystem::Instance().MenuList(); }
    static InteractionMenuListWidget& Ring() { return *UIManager::FindScript<InteractionGroup>()->InteractionMenu(); }
};

TEST_F(MenuAroundAThing, FillsPlacesThatBecomeFree) {
    ShowThings(7);
    EXPECT_FALSE(Entry("6").OwnActive()) << "six fit on a page";
    // Copied before the removal, to compare with afterwards: "6" must move into the gap left by
    // "2", and "5" must not shift.
    const engine::Vec3 taken = Entry("2").Place().LocalPosition(), other = Entry("5").Place().LocalPosition();
    List().Remove(Take, "2");
    List().Apply();
    Wait(1);
    EXPECT_TRUE(Entry("6").OwnActive());
    EXPECT_EQ(Entry("6").Place().LocalPosition(), taken);
    EXPECT_EQ(Entry("5").Place().LocalPosition(), other);
}

TEST_F(MenuAroundAThing, UnfoldsChoicesForTheSameThing) {
    ShowThings(2);
    std::vector<std::string> chosen;
    Ring().OnClickInteractionMenu.Add(Ring(), [&](const InteractionMenuData& entry) {
        chosen.push_back(entry.Id + (entry.Action == Extinguish ? " extinguished" : ""));
    });
    // Counted from 0, so this is the second choice, Extinguish. It is looked up at each call
    // because it needn't exist before the choices unfold.
    const auto choice = [] { return Ring().Object().FindBelow("Choice_1"); };
    Ring().ShowSubmenus(Take, "1", {Fire, Extinguish});
    ASSERT_TRUE(choice() && choice()->IsActive());
    choice()->Get<Selectable>()->OnClick();
    EXPECT_EQ(chosen, std::vector<std::string>{"1 extinguished"});

    ShowThings(2);
    Ring().ShowSubmenus(Take, "1", {Fire, Extinguish});
    // The first call unfolds the choices and the same call again closes them.
    Ring().ShowSubmenus(Take, "1", {Fire, Extinguish});
    EXPECT_FALSE(choice()->IsActive()) << "asked for twice, they fold";
}
}
