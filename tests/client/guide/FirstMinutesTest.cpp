/*
 * Plays the opening lessons of the guide on a test island, from the first dialogue to the quests,
 * wounds, a crater and the first mission. The tests act as player and server at once: they press
 * the speech text, hold keys, click menus and hand messages to the frontend connection. Most
 * effects take some frames, so the tests poll for a state with Until, or use Wait to show that
 * nothing happens. Lessons are announced as a ".notify" collection in the to-do list and start
 * once that is clicked.
 */
#include "core/Times.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "engine/ui/TouchHandler.h"
#include "guide/GuideEvent.h"
#include "guide/PlayGuideSystem.h"
#include "guide/pointing/ClickTargetFactory.h"
#include "guide/pointing/Locator.h"
#include "guide/pointing/PlayGuideHelperGroup.h"
#include "guide/scenes/CustomCommand.h"
#include "guide/scenes/DialogueGroup.h"
#include "interaction/GatheringSystem.h"
#include "menus/MenuListGroup.h"
#include "messages/entities/Survival.h"
#include "messages/items/Item.h"
#include "messages/progression/Mission.h"
#include "messages/world/PointOfInterest.h"
#include "net/Connections.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"

namespace {

class FirstMinutes : public OnTheIsland {
protected:
    // Reads on until the guide has come to that event.
    bool ReadUntil(std::string_view event) {
        // The event is checked before anything is pressed, so no line of the wanted event is
        // skipped. Until then each poll presses and releases the speech text, if it is showing, to
        // move the dialogue on.
        return Until([&] {
            if (Guide().GetCurrentEvent()->Name == event)
                return true;
            auto* text = UIManager::Instance()->FindTransform("DialogueGroup/Speech");
            if (text && text->IsActive())
                for (const bool isDown : {true, false})
                    engine::ui::EventListener::Get(*text).OnPress(isDown);
            return false;
        });
    }
    // Waits for both the to-do and the collection of the current event, so that a test doesn't act
    // before the guide is ready to count it.
    bool UntilListed(const std::string& todo) {
        return Until([&] {
            const auto* found = ToDoListSystem::Instance().FindToDo(todo);
            return found && Guide().GetCurrentEvent()->ToDoCollection->IsReady();
        });
    }

    // Sends the new value as a SurvivalUpdated message for the player, so it takes the way of news
    // from the server. The gauge runs from 0 to 100 and has a single node holding the life.
    static void SetLife(float life) {
        Messages::SurvivalUpdated news{.EntityId = Player().EntityId};
        news.Updated["life"] = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, life}});
        Connections::Frontend().Handle(news);
    }
    // Opens a lesson that has been announced.
    bool Open(const std::string& lesson) {
        const auto notice = [&] { return ToDoListSystem::Instance().FindCollection(lesson + ".notify"); };
        if (!Until([&] { return notice() != nullptr; }))
            return false;
        // The callback is copied before the call, so it stays alive even if opening the lesson
        // removes the notice that holds it.
        const auto open = notice()->Clicked;
        open();
        return ReadUntil(lesson);
    }

    static PlayGuideSystem& Guide() { return PlayGuideSystem::Instance(); }  // the title makes a new one
};

TEST_F(FirstMinutes, LeadFromTheBeachToTheQuests) {
    auto* dialogue = UIManager::FindScript<DialogueGroup>();
    ASSERT_TRUE(Until([&] { return dialogue->IsOpened() && dialogue->Current(); })) << app.Log.Texts();
    const auto* firstLine = dialogue->Current();
    Guide().Command().Ready();
    // The line is compared by address: it has to be the very same one, not just one with the same
    // text.
    EXPECT_EQ(dialogue->Current(), firstLine) << "it isn't skipped when the scene is ready";
    ASSERT_TRUE(ReadUntil("first_steps"));
    ASSERT_TRUE(UntilListed("first_steps.move_player"));
    engine::CurrentInput().Held.set(engine::Key::D);
    Wait(0.5);
    // The input is shared, so a key left held would keep the player walking through the following
    // steps.
    engine::CurrentInput().Held.reset();
    ASSERT_TRUE(ReadUntil("first_find"));
    ASSERT_TRUE(UntilListed("first_find.gather_item"));
    for (int i = 0; i < 3; ++i)
        GatheringSystem::Instance().ItemCollected(Messages::Item{.Id = std::to_string(i)});
    ASSERT_TRUE(ReadUntil("look_into_bag"));
    ASSERT_TRUE(UntilListed("look_into_bag.menu_button_Inventory"));

    const auto* hand = UIManager::FindScript<PlayGuideHelperGroup>()->ClickTarget();
    ASSERT_TRUE(hand);
    auto* menus = UIManager::FindScript<MenuListGroup>();
    // The hand points first at the button that opens the menus, and moves on to the Inventory
    // entry only when they are open.
    ASSERT_TRUE(Until([&] { return hand->TargetTransform() == menus->GetBottomLeftMenuTransform(); }));
    menus->Open();
    using MenuType = MenuSystem::MenuType;
    ASSERT_TRUE(Until(
        [&] { return hand->IsVisible() && hand->TargetTransform() == menus->GetMenuTransform(MenuType::Inventory); }));
    menus->MenuClicked(MenuType::Inventory);
    ASSERT_TRUE(ReadUntil("look_at_quests"));
    ASSERT_TRUE(UntilListed("look_at_quests.menu_button_Quest"));
    menus->MenuClicked(MenuType::Quest);
    ASSERT_TRUE(ReadUntil("first_evening"));
    LiftCurtain();
    Wait(1);
    // The next event has begun, but its dialogue holds back while the quest window is open.
    // Closing all windows lets it appear.
    EXPECT_FALSE(dialogue->Visible()) << "he looks at his quests, as she asked";
    UIBase::CloseAllUI();
    EXPECT_TRUE(Until([&] { return dialogue->IsPortraitVisible(); }));
}

TEST_F(FirstMinutes, TellOfWoundsOnlyWhileTheyAreNews) {
    ASSERT_TRUE(Until([] { return Guide().IsGuideBegin; }));
    const struct {
        float Life;
        bool IsTold;
        const char* Why;
    } cases[] = {{80, false, "he is well"},
                 {40, true, "he is wounded"},
                 {80, false, "nobody listened, and it has healed"},
                 {0, false, "he is dead"},
                 {50, false, "he has just come back to life"},
                 {80, false, "he is well again"},
                 {30, true, "the next wound"}};
    for (const auto& [life, isTold, why] : cases) {
        SetLife(life);
        // Long enough for a notice to come up or to go, before its presence is compared.
        Wait(7);
        EXPECT_EQ(ToDoListSystem::Instance().FindCollection("wounded.notify") != nullptr, isTold) << why;
    }
}

TEST_F(FirstMinutes, GoOnAfterAFightThatLeftNothingToSay) {
    auto* dialogue = UIManager::FindScript<DialogueGroup>();
    ASSERT_TRUE(Until([] { return Guide().IsGuideBegin; }));
    LiftCurtain();
    ASSERT_TRUE(Until([&] { return dialogue->Visible(); }));
    ASSERT_TRUE(ReadUntil("first_steps"));
    ASSERT_TRUE(UntilListed("first_steps.move_player"));
    SetLife(40);
    ASSERT_TRUE(Until([] { return ToDoListSystem::Instance().FindCollection("wounded.notify") != nullptr; }));
    // The fight has to begin before the lesson is opened, since it is what makes the lines wait.
    Player().SetCombatMode(true);
    ASSERT_TRUE(Open("wounded"));
    Wait(1);
    ASSERT_TRUE(dialogue->Current()) << "her lines wait";
    // He heals while the lines are still held back, so at the end of the fight there is nothing
    // left to say. If that left the dialogue waiting, the next lesson could not be told either.
    SetLife(80);
    Player().SetCombatMode(false);
    Wait(1);
    EXPECT_FALSE(dialogue->IsPortraitVisible()) << "the wound has healed";
    // The crater has to be known before its flow begins, or the lesson would not be announced.
    Connections::Frontend().Handle(
        Messages::ExploredPOIs{{{.Tile = {30, 96}, .Type = Shared::System::PointOfInterest::Crater}}});
    Guide().BeginFlow("first_crater", true);
    ASSERT_TRUE(Open("fallen_star"));
    EXPECT_TRUE(Until([&] { return dialogue->IsPortraitVisible(); })) << "the next lesson is told";
}

TEST_F(FirstMinutes, TellOfPlacesOnlyWhereTheyAre) {
    ASSERT_TRUE(Until([] { return Guide().IsGuideBegin; }));
    Guide().BeginFlow("first_crater", true);  // as if found on another island
    const auto isTold = [] { return ToDoListSystem::Instance().FindCollection("fallen_star.notify") != nullptr; };
    // Gives a notice time to appear. The flow alone must not bring it while no crater is known on
    // this island.
    Wait(2);
    EXPECT_FALSE(isTold());
    Connections::Frontend().Handle(
        Messages::ExploredPOIs{{{.Tile = {30, 96}, .Type = Shared::System::PointOfInterest::Crater}}});
    // The flow isn't begun a second time: it has been waiting, and the news of the crater is
    // enough.
    EXPECT_TRUE(Until(isTold));
}

TEST_F(FirstMinutes, ShowWhatTheFirstMissionsAskFor) {
    Connections::Frontend().Handle(
        Messages::MissionInfos{.Missions = {{.Id = "first",
                                             .Faction = Shared::Faction::FactionType::TheFirm,
                                             .Todos = {{.Id = "get_sh_blade_stone", .GoalCount = 1}},
                                             .StartedAt = Times::ServerTime()}}});
    const auto* hand = UIManager::FindScript<PlayGuideHelperGroup>()->ClickTarget();
    ASSERT_TRUE(hand);
    auto* menus = UIManager::FindScript<MenuListGroup>();
    EXPECT_TRUE(Until([&] { return hand->TargetTransform() == menus->GetBottomLeftMenuTransform(); }));
    UIManager::Open<RecipeSelectorGroup>();
    // The phase can change before there is anything to point at, so the target is required too.
    EXPECT_TRUE(Until([&] { return hand->CurrentPhase() == "select_category" && hand->TargetTransform(); }));
}

TEST_F(FirstMinutes, LeadToABlueprintWhileThereIsNoSite) {
    const std::pair<const char*, const char*> cases[] = {
        {"build", "bottom_left_menu"}, {"tutorial_boat", "interaction"}, {"interaction_and_craft", "interaction"}};
    for (const auto& [kind, phase] : cases) {
        // All three kinds get the same interaction argument, but with nothing to interact with,
        // build turns to the menus while the others stay at their interaction phase.
        const auto hand = Logic::PlayGuide::ClickTarget::Factory::Create(
            kind, {{"interaction", {.param = "1"}}});  // there is nothing of that type
        // The phase is read right after this single pass, with no frame in between.
        hand->Process();
        EXPECT_EQ(hand->CurrentPhase(), phase) << kind;
    }
}
}
