/*
 * Creates to-dos from their descriptions and checks that the matching event in the building or
 * market system, or a click, completes them.
 */
#include "guide/todos/ToDoFactory.h"

#include "buildings/Artifact.h"
#include "buildings/BuildSystem.h"
#include "guide/todos/NotifyGuideToDo.h"
#include "market/MarketSystem.h"
#include "progression/todos/ToDoBase.h"
#include "tests/support/TestApp.h"

TEST(ToDoFactory, BuildingsAreDoneWhenTheRightOneStands) {
    TestApp app;
    const auto todo = ToDoFactory::CreateToDo("warmth", {.type = "build", .id = "campfire"});
    ASSERT_TRUE(todo);
    // Made of the event, a dot, the type, an underscore and the id.
    EXPECT_EQ(todo->Key, "warmth.build_campfire");
    todo->OnAddItem();
    auto& artifact = app.Objects().Create("Thing").AddComponent<Artifact>();
    artifact.BlueprintId = "tent";
    // A tent is finished first, to show that another building doesn't count.
    BuildSystem::Instance().BuildFinished(artifact);
    EXPECT_FALSE(todo->IsCompleted);
    // The capital letter is deliberate: blueprint and id are matched without regard to case.
    artifact.BlueprintId = "Campfire";
    BuildSystem::Instance().BuildFinished(artifact);
    EXPECT_TRUE(todo->IsCompleted);
    // A building needs an id, and without one nothing is created, whereas "market_buy" above does
    // without.
    EXPECT_FALSE(ToDoFactory::CreateToDo("warmth", {.type = "build"})) << "of what?";
}

TEST(ToDoFactory, APurchaseIsEnoughOnce) {
    TestApp app;
    const auto todo = ToDoFactory::CreateToDo("trade", {.type = "market_buy"});
    todo->OnAddItem();
    MarketSystem::Instance().SuccessItemBuy();
    EXPECT_TRUE(todo->IsCompleted);
}

TEST(ToDoFactory, AWaitingEventIsDoneWhenItIsTouched) {
    TestApp app;
    NotifyGuideToDo todo(nullptr);
    EXPECT_TRUE(todo.OnClicked());
    EXPECT_TRUE(todo.IsCompleted);
}
