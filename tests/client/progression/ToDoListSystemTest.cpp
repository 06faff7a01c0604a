/*
 * Adds and removes small collections and checks what the list shows as time goes by. Collections
 * added without "immediately" wait in line and fade in one after the other, while removed ones
 * stay listed until they have faded out. Sorting and progress are checked with immediate adds,
 * which need no frames in between.
 */
#include "progression/ToDoListSystem.h"

#include <gmock/gmock.h>

#include "progression/todos/ToDoCollection.h"
#include "tests/support/TestApp.h"

namespace {

using testing::ElementsAre;

// A collection with an order of its own, which a plain one has to come before, even if added
// later.
class Mission : public ToDoCollection {
public:
    int GetOrder() const override { return 0; }
};

class ToDoListSystem_ : public testing::Test {
protected:
    ToDoListSystem_() { app.Run(2); }

    template <class T = ToDoCollection>
    std::shared_ptr<T> Make(const std::string& key, int target = 1) {
        auto collection = std::make_shared<T>();
        auto todo = std::make_shared<ManualToDo>();
        todo->Key = key;
        todo->TargetProgress = target;
        collection->ToDoList.push_back(todo);
        return collection;
    }
    std::vector<std::string> Listed() {
        std::vector<std::string> keys;
        for (int i = 0; i < list.CollectionCount(); ++i)
            keys.push_back(list.GetCollection(i).Key());
        return keys;
    }

    TestApp app;
    ToDoListSystem& list = ToDoListSystem::Instance();
};

TEST_F(ToDoListSystem_, ShowsOneAfterTheOther) {
    list.Add(Make("wood"), false);
    list.Add(Make("fire"), false);
    // The key is already taken, so this one must not show up as a third entry.
    list.Add(Make("wood"), false);
    app.Frame();
    EXPECT_THAT(Listed(), ElementsAre("wood"));
    // After 0.8 seconds wood still holds up the line; after 1.2 fire has joined it.
    app.Run(0.8);
    EXPECT_THAT(Listed(), ElementsAre("wood")) << "it is still fading in";
    app.Run(0.4);
    EXPECT_THAT(Listed(), ElementsAre("wood", "fire"));
    app.Run(1.1);

    int removed = 0;
    list.Removed.Add([&](auto&, bool) { ++removed; });
    list.Remove(*list.FindCollection("wood"), false);
    // Removed is told before the collection leaves: at 1.5 seconds the event has come but the
    // entry is still there, at 2.1 it is gone.
    app.Run(1.5);
    EXPECT_EQ(removed, 1);
    EXPECT_THAT(Listed(), ElementsAre("wood", "fire")) << "it is still fading out";
    app.Run(0.6);
    EXPECT_THAT(Listed(), ElementsAre("fire"));

    // Tent is still waiting when it is removed. FindCollection has to find waiting collections,
    // too, as its result is dereferenced.
    list.Add(Make("tent"), false);
    list.Remove(*list.FindCollection("tent"), false);
    EXPECT_EQ(list.FindCollection("tent"), nullptr) << "it never came";
}

TEST_F(ToDoListSystem_, PutsMissionsAndWhatCannotBeDoneLast) {
    const auto disabled = Make("elsewhere");
    disabled->IsDisabled = true;
    list.Add(Make<Mission>("mission"), true);
    list.Add(disabled, true);
    list.Add(Make("wood"), true);
    EXPECT_EQ(Listed().front(), "wood");
}

TEST_F(ToDoListSystem_, CompletesWhatHasReachedItsTarget) {
    const auto collection = Make("wood", 3);
    list.Add(collection, true);
    int completed = 0, updates = 0;
    collection->ToDoList[0]->Completed.Add([&] { ++completed; });
    list.ContextUpdated.Add([&](auto&, ToDoBase*, bool) { ++updates; });
    collection->ToDoList[0]->CallProgressChange(2);
    // The same progress again is no change and must not count as a second update.
    collection->ToDoList[0]->CallProgressChange(2);
    EXPECT_EQ(updates, 1);
    EXPECT_TRUE(collection->IsReady());
    // Progress stops at the target, so 5 becomes 3.
    collection->ToDoList[0]->CallProgressChange(5);
    EXPECT_EQ(collection->ToDoList[0]->CurrentProgress, 3);
    list.CallComplete("wood");
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(collection->IsReady());
}
}
