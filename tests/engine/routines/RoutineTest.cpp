/*
 * Checks how coroutines that belong to a component start, wait, fail and end. The routines of a
 * small component write each step into a list, and the tests compare that list after letting game
 * time pass. They cover waiting for time, frames, conditions and other routines, and what becomes
 * of a routine when its owner is destroyed or deactivated.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;
using testing::ElementsAre;

class Pet : public Component {
public:
    std::vector<std::string> Done;

    Routine Play(std::string clip) {
        Done.push_back(clip);
        co_await Seconds(0.1f);
        Done.push_back(clip + " over");
    }
    Routine Hunt() {
        co_await Play("run");
        co_await NextFrame();
        co_await Play("bite");
    }
    // Waits a frame before it throws, so the error arises after the routine has been resumed and
    // not while it is being started.
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("lost its way");
    }
    Routine TryTo() {
        try {
            co_await Fail();
        } catch (const std::exception&) {
            Done.push_back("gave up");
        }
    }
    Routine WaitInVain() {
        try {
            co_await Until([]() -> bool { throw std::runtime_error("no sun to look at"); });
        } catch (const std::exception&) {
            Done.push_back("stopped waiting");
        }
    }
    Routine Follow() {
        // Unlike a routine that is awaited directly, this one is started on its own and awaited
        // through its handle.
        const RoutineHandle other = StartRoutine(Play("walk"));
        co_await other;
        Done.push_back("arrived");
    }
    // The pointer is taken by value and so lives in the coroutine's frame. Its count tells from
    // outside whether that frame was freed. The long wait at the end makes sure that the routine
    // cannot finish by itself.
    Routine Vanish(std::shared_ptr<int> held) {
        Destroy(Object());
        co_await Until([] { return true; });
        Done.push_back("still here" + std::to_string(*held));
        co_await Seconds(1000);
    }
};

class Routines_ : public testing::Test {
protected:
    TestApp app;
    Pet& pet = app.Objects().Create("pet").AddComponent<Pet>();
};

TEST_F(Routines_, RunAtOnceToTheirFirstWaitAndGoOnInGameTime) {
    const RoutineHandle hunt = pet.StartRoutine(pet.Hunt());
    EXPECT_THAT(pet.Done, ElementsAre("run"));
    // Half of the clip's 0.1 seconds, so nothing may have changed.
    app.Run(0.05);
    EXPECT_THAT(pet.Done, ElementsAre("run"));
    Time::Scale = 0;
    app.Run(1);
    EXPECT_THAT(pet.Done, ElementsAre("run")) << "game time stands still";
    // The scale is shared by the whole program, so it has to be set back for the tests that
    // follow.
    Time::Scale = 1;
    app.Run(0.5);
    EXPECT_THAT(pet.Done, ElementsAre("run", "run over", "bite", "bite over"));
    EXPECT_FALSE(hunt.IsRunning());
}

TEST_F(Routines_, PassErrorsToWhoeverAwaitsThem) {
    pet.StartRoutine(pet.TryTo());
    app.Frames(3);
    EXPECT_THAT(pet.Done, ElementsAre("gave up"));
    EXPECT_EQ(app.Log.Errors(), 0);
    // Nobody awaits this one, so its error ends in the log, while the one caught above left no
    // line there.
    pet.StartRoutine(pet.Fail());
    app.Frames(3);
    EXPECT_TRUE(app.Log.Has("lost its way"));
    pet.StartRoutine(pet.WaitInVain());
    app.Frames(3);
    EXPECT_EQ(pet.Done.back(), "stopped waiting");
}

TEST_F(Routines_, WaitForOthersThatWereStartedOnTheirOwn) {
    pet.StartRoutine(pet.Follow());
    app.Run(0.5);
    EXPECT_THAT(pet.Done, ElementsAre("walk", "walk over", "arrived"));
}

TEST_F(Routines_, EndWithTheirOwnerAndCleanUp) {
    auto held = std::make_shared<int>(1);
    const Ref<Pet> reference = &pet;
    const RoutineHandle vanishing = pet.StartRoutine(pet.Vanish(held));
    // One count here and one in the waiting routine.
    EXPECT_EQ(held.use_count(), 2);
    app.Frame();
    // The pet is gone from here on, so the fixture's reference to it must not be used any more.
    EXPECT_FALSE(reference);
    EXPECT_FALSE(vanishing.IsRunning());
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(Routines_, EndWhenTheirObjectIsDeactivatedAndDoNotStartThere) {
    const RoutineHandle hunt = pet.StartRoutine(pet.Hunt());
    pet.Object().SetActive(false);
    EXPECT_FALSE(hunt.IsRunning());
    // The object is still inactive: the handle that comes back is empty, and the attempt is logged
    // as an error.
    EXPECT_FALSE(pet.StartRoutine(pet.Hunt()));
    EXPECT_EQ(app.Log.Errors(), 1);
}
}
