/*
 * Plays a campfire's life against the island server of the fixture: choosing a place, filling the
 * slots, building, completing and tearing down. BuildGridGroup and BuildLocator settle the place,
 * BuildSystem and its slot container do the building, and the last steps go through the
 * interaction menu. Whatever needs an answer is polled with Until, and the order is fixed, since
 * each stage needs the state that the one before has left.
 */
#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildGridGroup.h"
#include "buildings/BuildLocator.h"
#include "buildings/BuildSlotContainer.h"
#include "buildings/BuildSystem.h"
#include "buildings/info/ArtifactInfoGroup.h"
#include "core/KUtility.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/World.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/buildings/Construction.h"
#include "tests/client/support/IslandTest.h"
#include "ui/UIManager.h"
#include "uikit/SelectableWidget.h"

namespace {

using InteractionData::Interaction;
using BuildState = BuildSlotContainer::BuildState;
using State = BuildLocator::BuildGridState;

class Construction : public OnTheIsland {
protected:
    // Asks what a building offers and chooses that.
    void Choose(Artifact& artifact, Interaction verb) {
        InteractionSystem& interactions = InteractionSystem::Instance();
        interactions.SetInteractionTarget(std::make_shared<InteractionObject>(artifact.Object()));
        // The menu may fill only some time after the target is set, so the verb is waited for
        // before it is selected.
        ASSERT_TRUE(Until([&] { return interactions.MenuList().Find(verb); })) << app.Log.Texts();
        interactions.SelectInteractionMenu(*interactions.MenuList().Find(verb));
    }
};

TEST_F(Construction, RunsFromAFreePlaceToAFireAndBack) {
    BuildSystem& system = BuildSystem::Instance();
    BuildSlotContainer& slots = system.SlotContainer();
    const auto blueprint = RecipeSystem::Instance().GetBlueprint("campfire");
    ASSERT_TRUE(blueprint);
    auto& places = *UIManager::FindScript<BuildGridGroup>();
    places.Open(blueprint, blueprint->Size);
    BuildLocator& locator = *BuildLocator::Instance();
    EXPECT_EQ(locator.MinState(), State::Valid);
    const Point2 tile = locator.WorldTilePos();
    // A turn of the preview must change the rotation only; the tile remembered above has to stay.
    locator.RotatePreview();
    EXPECT_EQ(locator.PlacedRotation(), Shared::Artifact::Rotation::Quarter);
    EXPECT_EQ(locator.WorldTilePos(), tile);
    KUtility::FindObjectByName(&places.Object(), "Confirm", true)->Get<SelectableWidget>()->OnClick();

    ASSERT_TRUE(Until([&] { return slots.Artifact; })) << app.Log.Texts();
    // A reference of its own, so that the site can still be followed after the slots let go of it,
    // and can be seen to turn empty when the artifact is gone.
    const EntityRef<Artifact> site = slots.Artifact;
    EXPECT_EQ(site->WorldTile, tile);
    EXPECT_EQ(locator.GetTileBuildState(tile), State::Invalid) << "it is taken";
    // Materials can be put in only once the slots are full, which the state confirms before
    // PutMaterials and Build are called.
    slots.QuickFill();
    ASSERT_EQ(slots.State, BuildState::ReadyToPutMaterialsAndBuild);
    UIBase::CloseAllUI();
    system.PutMaterials();
    system.Build();
    ASSERT_TRUE(Until([&] { return site->BuildState() == Shared::Artifact::BuildingState::Built; })) << app.Log.Texts();
    ASSERT_TRUE(site->PostProcessTimer);
    // The timer may either be taken away or stay and stop, and both count as finished. Completing
    // is offered after that.
    ASSERT_TRUE(Until([&] { return !site->PostProcessTimer || site->PostProcessTimer->IsStop(); }));
    Choose(*site, Interaction::CompleteArtifact);
    ASSERT_TRUE(Until([&] { return site->BuildCompleted(); })) << app.Log.Texts();
    Choose(*site, Interaction::DestructArtifact);
    EXPECT_TRUE(UIManager::FindScript<ArtifactInfoGroup>()->IsOpened()) << "it tells of what he has touched";
    // The reference turns empty when the artifact has disappeared, and only then can its tile be
    // valid for building again.
    ASSERT_TRUE(Until([&] { return !site; })) << app.Log.Texts();
    EXPECT_EQ(locator.GetTileBuildState(tile), State::Valid);
}

// Here there is no terrain to ask, so the locator has to answer Invalid instead of failing.
TEST(BuildLocatorTiles, AreInvalidWithoutAnIsland) {
    TestApp app;
    KSingletonHelper::IsSceneClosing = false;
    EXPECT_EQ(BuildLocator::Create("Locator").GetTileBuildState({1, 1}), State::Invalid);
}
}
