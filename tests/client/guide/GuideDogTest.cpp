/*
 * Checks that the guide dog walks around an obstacle on its way to the player. The dog is built
 * from its prefab, a box is placed between the two, and its distance to the middle of the box is
 * followed until it arrives.
 */
#include <glm/geometric.hpp>

#include "assets/AssetBundleManager.h"
#include "core/LayerHelper.h"
#include "creatures/AnimalBehavior.h"
#include "engine/documents/Document.h"
#include "engine/physics/Collider.h"
#include "guide/actors/NpcAIDog.h"
#include "player/PlayerBehavior.h"
#include "tests/client/support/IslandTest.h"

namespace {

using engine::Vec3;
using Utils::Maths::Make2D;

TEST_F(OnTheIsland, TheGuideDogComesAroundWhatStandsBetween) {
    NpcAIDog* dog = nullptr;
    AssetBundleManager::RequestAsset<engine::Document>(
        app.Objects().Create("kennel"), "Models/Orvane/Animals/Dog/DogPrefab.prefab",
        [&](const std::shared_ptr<engine::Document>& model) { dog = model->Build().Get<NpcAIDog>(); });
    // The callback writes to a local variable, so the test has to wait for the dog here before it
    // goes on.
    ASSERT_TRUE(Until([&] { return dog && dog->CurState() == DogState::Chase; })) << app.Log.Texts();
    Wait(0.2);  // it has come from afar
    AnimalBehavior& body = dog->TargetAnimal();
    // The box is 200 high and centred at 100, so it stands on the ground, halfway along the dog's
    // way.
    const Vec3 hut = Place() + Vec3(0, 100, 500);
    engine::SceneObject& wall = app.Objects().Create("hut");
    wall.SetLayer(Utils::LayerHelper::PropLayer);
    wall.Place().SetPosition(hut);
    wall.AddComponent<engine::BoxCollider>().Size = {300, 200, 300};
    wall.Get<engine::BoxCollider>()->ShapeChanged();
    body.SetCurrentPosition(Place() + Vec3(20, 0, 1000));
    dog->MoveCloseToPlayer();

    float nearest = 1000;  // to the hut's middle
    EXPECT_TRUE(Until([&] {
        nearest = std::min(nearest, glm::distance(Make2D(body.CurrentPosition()), Make2D(hut)));
        return glm::distance(Make2D(body.CurrentPosition()), Place()) < 100;
    }));
    // Half the width of the box is 150. The straight way from (20, 1000) would pass about 10 from
    // its middle.
    EXPECT_GT(nearest, 150) << "not through it";
    engine::Destroy(dog->Object());
}
}
