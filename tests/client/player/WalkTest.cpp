/*
 * Plays on a running island with a server behind it: the player walks, dodges, rides, dies and
 * gathers, steered by keys, taps and direct calls. Place gives where the client shows him,
 * PlaceOnServer where the server has him. What depends on loading, on the server or on the way he
 * takes is awaited with Until, while Wait lets a fixed time pass where a test needs to see that
 * nothing more happens. Most checks leave some room, because movement goes by frames and not by
 * exact distances.
 */
#include <glm/geometric.hpp>

#include "buildings/Artifact.h"
#include "core/LayerHelper.h"
#include "core/Maths.h"
#include "engine/physics/Collider.h"
#include "engine/ui/TouchRouter.h"
#include "input/InputSystem.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionGroup.h"
#include "interaction/InteractionMenuListWidget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Riding.h"
#include "messages/items/Item.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "pets/PetManager.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/MainCamera.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"
#include "world/NaturalObject.h"
#include "world/TerrainA6.h"

namespace {

using engine::Vec2;
using engine::Vec3;
using Utils::Maths::Make2D;
namespace Key = engine::Key;

TEST_F(OnTheIsland, ThePlayerWalksAndTheServerFollows) {
    const Vec3 start = Place();
    // The view is turned against the world's axes: W and D together lead along x, W and A along z.
    // Hence the large change in x below and next to none in z.
    engine::CurrentInput().Held.set(Key::D);
    engine::CurrentInput().Held.set(Key::W);
    Wait(1);
    // Dash has to be looked for while the keys are still held.
    const auto actions = InteractionSystem::Instance().GetContextActionList();
    EXPECT_THAT(actions,
                testing::Contains(testing::Field(&InteractionMenuData::Action, InteractionData::Interaction::Dash)));
    engine::CurrentInput().Held.reset();
    // Gives the server time to catch up with where he stopped.
    Wait(1);
    const Vec3 way = Place() - start;
    EXPECT_GT(way.x, 200) << "right and up on the screen";
    EXPECT_NEAR(way.z, 0, 40);
    const Vec3 world = TerrainA6::ClientPositionToWorldPosition(Place());
    EXPECT_NEAR(PlaceOnServer().x, world.x, 10);
    // The server's positions are flat, so its y is the scene's z.
    EXPECT_NEAR(PlaceOnServer().y, world.z, 10);
}

TEST_F(OnTheIsland, ThePlayerGoesAroundWhatStandsInHisWay) {
    PlayerController& control = *PlayerController::Instance();
    const Vec3 start = Place(), goal = start + Vec3(0, 0, 800);
    engine::SceneObject& wall = app.Objects().Create("wall");
    wall.SetLayer(Utils::LayerHelper::PropLayer);
    // The wall reaches from 60 left of his line to 180 right of it, and from 380 to 420 along it,
    // so the straight way is blocked and the left end is the nearer one.
    wall.Place().SetPosition(start + Vec3(60, 100, 400));
    wall.AddComponent<engine::BoxCollider>().Size = {240, 200, 40};
    // A new Size is always followed by ShapeChanged, here and in the tests below, so that the
    // physics take it over.
    wall.Get<engine::BoxCollider>()->ShapeChanged();

    int arrivals = 0;
    control.MoveToPosition(
        goal, [&] { ++arrivals; }, 50);
    float nearest = 1000;  // to the wall's middle
    ASSERT_TRUE(Until([&] {
        nearest = std::min(nearest, glm::distance(Place(), Make2D(wall.Place().Position())));
        return arrivals > 0;
    }));
    // Time for a second arrival, if the callback were to fire again.
    Wait(0.5);
    EXPECT_EQ(arrivals, 1);
    // He may stop 50 before the goal; the other 20 are tolerance.
    EXPECT_LT(glm::distance(Place(), goal), 70);
    EXPECT_GT(nearest, 35) << "not through it";

    // Whoever steers against it gets no further, and a lock holds him where he is.
    wall.Place().SetPosition(Place() + Vec3(0, 100, 100));
    // So wide that he cannot get round it in a second. Its near side is 100 - 20 = 80 ahead, and
    // his own width leaves him about 60.
    wall.Get<engine::BoxCollider>()->Size = {4000, 200, 40};
    wall.Get<engine::BoxCollider>()->ShapeChanged();
    const float before = Place().z;
    engine::CurrentInput().Held.set(Key::W);
    engine::CurrentInput().Held.set(Key::A);
    Wait(1);
    EXPECT_LT(Place().z - before, 61) << "the wall, less his own width";
    InputSystem::Instance().SetMoveLock(true);
    // Lets him come to a halt first, because the comparison after it is exact.
    Wait(0.3);
    const Vec3 locked = Place();
    Wait(0.5);
    EXPECT_EQ(Place(), locked);
    // The keys are let go before the lock is, or he would walk on.
    engine::CurrentInput().Held.reset();
    InputSystem::Instance().SetMoveLock(false);

    // Who is moved elsewhere has not arrived where he was going.
    control.MoveToPosition(
        start, [&] { ++arrivals; }, 50);
    // The goal is still 300 away from there, so the callback must be dropped and not called.
    control.Teleport(start + Vec3(300, 0, 0), PlayerController::TeleportType::Warp, true);
    Wait(0.5);
    EXPECT_EQ(arrivals, 1);
    EXPECT_NEAR(glm::distance(Place(), start + Vec3(300, 0, 0)), 0, 1);
}

TEST_F(OnTheIsland, ThePlayerStepsOutOfWhatIsSetUpWhereHeStands) {
    engine::SceneObject& chest = app.Objects().Create("chest");
    chest.SetLayer(Utils::LayerHelper::PropLayer);
    // The chest's middle is 20 beside him and its sides are 50 from it, so he stands inside.
    chest.Place().SetPosition(Place() + Vec3(20, 50, 0));
    chest.AddComponent<engine::BoxCollider>().Size = {100, 100, 100};
    chest.Get<engine::BoxCollider>()->ShapeChanged();
    const auto way = [&] { return glm::abs(Place() - Make2D(chest.Place().Position())); };
    // The chest is a box, so being clear of it along one axis is enough: 50 to its side and some
    // room for himself.
    EXPECT_TRUE(Until([&] { return std::max(way().x, way().z) > 60; }));
    Wait(1);
    EXPECT_LT(std::max(way().x, way().z), 130) << "no farther than he has to";
}

TEST_F(OnTheIsland, ThePlayerHasReachedABuildingWhenHeTouchesIt) {
    InteractionSystem::Objects buildings;
    // Turns a part that was found into the building it belongs to, or into null for anything that
    // is not a building.
    const auto building = [](engine::SceneObject& part) -> engine::SceneObject* {
        auto* artifact = part.GetInParent<Artifact>();
        return artifact ? &artifact->Object() : nullptr;
    };
    // Buildings arrive some time after the player does. The list has to hold one before the
    // nearest is taken from it below.
    ASSERT_TRUE(Until([&] {
        InteractionSystem::GetNearObjects(Place(), Utils::LayerHelper::PropMask, 3000, building, buildings);
        return !buildings.empty();
    }));
    bool hasArrived = false;
    // He has to come within 10, which works only if the distance is measured to the building's
    // outside.
    PlayerController::Instance()->MoveToTarget(
        *std::ranges::min_element(buildings, {}, InteractionObject::GetDistance), [&] { hasArrived = true; }, {}, 10);
    EXPECT_TRUE(Until([&] { return hasArrived; })) << "its middle is out of reach";

    const Vec3 here = Place();
    Wait(4);  // others are shown as late as their line is slow
    Messages::AppearPlayer other{.EntityId = "a", .EntityType = 1001, .Name = "Ann"};
    other.Display.EntityId = other.Move.EntityId = other.Survival.EntityId = "a";
    other.Survival.Life = std::make_shared<Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, 50}});
    other.Move.Movements = {{.MotionName = "Barehand_Stand", .Path = {{}}}};
    // Messages hold the server's coordinates, so his place in the scene is converted. She stands
    // exactly where he does.
    other.Move.Movements.front().Path.front().Position.SetFromClientPosition(here);
    Connections::Frontend().Handle(other);
    // It is the local player who steps aside.
    EXPECT_TRUE(Until([&] { return glm::distance(Place(), here) > 50; })) << "she came at the same moment";
}

TEST_F(OnTheIsland, ThePlayerRollsAwayFromAnEnemyButPastItWhereAWallIs) {
    engine::SceneObject& enemy = app.Objects().Create("enemy");
    // Rolls once with the enemy 150 to the right of wherever he stands now, and returns how far he
    // moved along x. The check on z makes sure that he keeps to that line.
    const auto roll = [&] {
        const Vec3 start = Place();
        enemy.Place().SetPosition(start + Vec3(150, 0, 0));
        PlayerController::Instance()->RotateDodgePrologue(&enemy, true, false);
        PlayerController::MotionUpdater()->Motion("Novice_Dodge", {.ForceTransition = true});
        Wait(1.5);
        EXPECT_NEAR(Place().z, start.z, 20);
        return Place().x - start.x;
    };
    EXPECT_NEAR(roll(), -260, 30);
    engine::SceneObject& wall = app.Objects().Create("wall");
    wall.SetLayer(Utils::LayerHelper::PropLayer);
    // The wall's near side is 80 to his left, far less than the 260 that a roll covers, so the way
    // he took before is closed.
    wall.Place().SetPosition(Place() + Vec3(-100, 100, 0));
    wall.AddComponent<engine::BoxCollider>().Size = {40, 200, 400};
    wall.Get<engine::BoxCollider>()->ShapeChanged();
    // He ends 110 beyond the enemy's place: 260 - 150.
    EXPECT_NEAR(roll(), 260, 30);
}

TEST_F(OnTheIsland, ThePlayerReachesNothingElseOutOfABalloon) {
    using enum InteractionData::Interaction;
    const auto actions = [] { return InteractionSystem::Instance().GetContextActionList(); };
    EXPECT_FALSE(actions().empty());
    Connections::Frontend().Send(Messages::MountAirBalloon{});
    ASSERT_TRUE(Until([] { return Player().IsRiding(); })) << app.Log.Texts();
    // Waits for entries first, because the check on each entry below would also pass on an empty
    // list.
    EXPECT_TRUE(Until([&] { return !actions().empty(); }));
    const auto isOfBalloon = testing::AnyOf(DismountAirBalloon, CaptureScreenShot);
    EXPECT_THAT(actions(), testing::Each(testing::Field(&InteractionMenuData::Action, isOfBalloon)));

    PetManager::UnmountAirbaloon();
    ASSERT_TRUE(Until([] { return !Player().IsRiding(); })) << app.Log.Texts();
    // Exactly one entry: his companion can be mounted again, and is not offered twice.
    EXPECT_TRUE(Until([&] { return std::ranges::count(actions(), Mount, &InteractionMenuData::Action) == 1; }))
        << "his companion has waited for him";
}

// Finds the natural object nearest to the local player within 1800, or null if there is none, so
// callers check the result first.
engine::SceneObject* NearestPlant() {
    InteractionSystem::Objects things;
    const auto natural = [](engine::SceneObject& part) -> engine::SceneObject* {
        auto* thing = part.GetInParent<NaturalObject>();
        return thing ? &thing->Object() : nullptr;
    };
    InteractionSystem::GetNearObjects(PlayerBehavior::LocalPlayer->CurrentPosition(), Utils::LayerHelper::PropMask,
                                      1800, natural, things);
    // With nothing found, min_element would return the end, which must not be dereferenced.
    return things.empty() ? nullptr : *std::ranges::min_element(things, {}, InteractionObject::GetDistance);
}

TEST_F(OnTheIsland, ThePlayerGetsOffHisMountForWhatHeChose) {
    // Chosen before he mounts, so that the ride has a goal.
    engine::SceneObject* plant = NearestPlant();
    ASSERT_TRUE(plant);
    InteractionSystem& interactions = InteractionSystem::Instance();
    const auto canMount = [&] {
        return std::ranges::count(interactions.GetContextActionList(), InteractionData::Interaction::Mount,
                                  &InteractionMenuData::Action) == 1;
    };
    ASSERT_TRUE(Until(canMount)) << "his companion is there";
    interactions.DoNoneTargetAction(InteractionMenuData(InteractionData::Interaction::Mount));
    ASSERT_TRUE(Until([] { return Player().IsRiding(); })) << app.Log.Texts();

    bool isThere = false;  // his companion may have strolled too far away from it
    // Rides to within 800 of the plant, near enough to choose it from the saddle.
    PlayerController::Instance()->MoveToPosition(
        plant->Place().Position(), [&] { isThere = true; }, 800);
    ASSERT_TRUE(Until([&] { return isThere; }));
    ASSERT_TRUE(Until([&] {
        if (!interactions.Target)  // who still moves into the saddle may lose it
            interactions.SetInteractionTarget(std::make_shared<InteractionObject>(*plant));
        return !interactions.MenuList().Entries().empty();
    }));
    bool isCollected = false;
    GatheringSystem::Instance().ItemCollected.Add(interactions, [&](const Messages::Item&) { isCollected = true; });
    // The choice is handed over as a copy, independent of the menu's own list, which may change
    // through it.
    interactions.SelectInteractionMenu(InteractionMenuData(interactions.MenuList().Entries().front()));
    EXPECT_TRUE(Until([&] { return isCollected; })) << app.Log.Texts();
    // Choosing to gather has made him dismount; nothing in the test asks for it.
    EXPECT_FALSE(Player().IsRiding());
    // The handler writes to a local variable, so it is taken off before that goes out of scope.
    GatheringSystem::Instance().ItemCollected.Remove(interactions);
}

TEST_F(OnTheIsland, WhoComesBackDeadCanOnlyLiveAgain) {
    const auto isIdle = [] { return InteractionSystem::Instance().GetContextActionList().empty(); };
    // Enough to kill him, as the next line waits for.
    Connections::Frontend().Send(Messages::Cheat{"hurt 500"});
    ASSERT_TRUE(Until([] { return !Player().IsAlive(); }));
    bool wasAlive = false;
    Player().Died.Add(*PlayerController::Instance(), [&](PlayerBehavior& player) { wasAlive = player.IsAlive(); });
    // Kept only to compare addresses, never to look into: after the connection is closed, a new
    // player object takes this one's place.
    const PlayerBehavior* before = &Player();
    Connections::Frontend().Close(true);
    // He has to be dead as soon as the new object is seen, not first alive and then dead.
    ASSERT_TRUE(Until([&] { return &Player() != before && !Player().IsAlive(); }));
    EXPECT_FALSE(wasAlive) << "those who hear of it see him dead";
    EXPECT_TRUE(isIdle());
    // The offer to live again is in the menu list, while the context actions stay empty.
    EXPECT_TRUE(Until(
        [] { return InteractionSystem::Instance().MenuList().Find(InteractionData::Interaction::Revive) != nullptr; }));
    Player().Died.Remove(*PlayerController::Instance());
}

TEST_F(OnTheIsland, ThePlayerGathersWhatHeTaps) {
    const engine::SceneObject* nearest = NearestPlant();
    ASSERT_TRUE(nearest);
    const engine::SceneObject& thing = *nearest;
    // Worked out anew at each call, because the place on the screen moves with the camera.
    const auto place = [&] {
        return Vec2(MainCamera::WorldToScreenPos(InteractionObject::GetInteractionPosition(&thing, false)));
    };
    // A tap on anything of the interface would not reach the plant, so he waits until the plant's
    // place is free.
    ASSERT_TRUE(Until([&] {
        return UIManager::FindScript<InteractionGroup>()->Visible() && !engine::ui::TouchRouter::IsOverUi(place());
    })) << "a chapter opens with a card";
    app.Tap(place());
    InteractionSystem& interactions = InteractionSystem::Instance();
    ASSERT_TRUE(interactions.Target);
    ASSERT_TRUE(Until([&] { return !interactions.MenuList().Entries().empty(); }));

    std::string collected;
    // A space follows each item's name, so counting spaces further down counts the items.
    GatheringSystem::Instance().ItemCollected.Add(
        interactions, [&](const Messages::Item& item) { collected += item.Prototype + ' '; });
    // A copy, so that the same entry can be chosen twice even if the first choice changes the
    // menu.
    const InteractionMenuData entry = interactions.MenuList().Entries().front();
    interactions.SelectInteractionMenu(entry);
    interactions.SelectInteractionMenu(entry);
    // The first choice is already being carried out and has left the queue; only the second is in
    // it.
    EXPECT_EQ(GatheringSystem::Instance().GatheringQueue().size(), 1u) << "it waits until the first is done";
    ASSERT_TRUE(Until([&] { return std::ranges::count(collected, ' ') == 2; })) << app.Log.Texts();
    EXPECT_LT(interactions.Target->Distance(), 200) << "he has walked there";
    // The handler holds a reference to the local text, so it goes first.
    GatheringSystem::Instance().ItemCollected.Remove(interactions);
}
}
