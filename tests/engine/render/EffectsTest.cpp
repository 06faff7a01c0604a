/*
 * Runs sprites, particles, trails and polylines in a small app and checks the meshes that reach a
 * recording device. The fixture holds the device, the app, a camera and one material, which the
 * tests share with the things they make. A test sets up a component, lets frames pass, and
 * compares the corners of the drawn mesh with sizes worked out by hand. Time passes only through
 * the app's frames or through Skip.
 */
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/NullDevice.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Polyline.h"
#include "engine/render/SpriteCollection.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"
#include "engine/render/Trail.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::ElementsAre;

namespace {
class EffectsTest : public testing::Test {
protected:
    EffectsTest() {
        // The camera stands at z -500 and sees 3000 far, so that the sprites between z 701 and
        // 1000 are well within its range.
        camera.Place().SetPosition({0, 0, -500});
        camera.FarPlane = 3000;
        // The size matters to the texture coordinates checked below, which are pixels divided by
        // 64 and 32.
        material->Set("_MainTex", std::make_shared<Texture>(64, 32));
    }
    template <class T>
    T& Make() {
        T& made = app.Objects().Create("Effect").AddComponent<T>();
        made.SetSharedMaterial(material);
        return made;
    }
    // Each call runs a whole frame, so effects grow older by it. The reference points into the
    // device's record of the last frame, so read it before another frame is run.
    const std::vector<DrawCall>& Drawn() {
        app.Frame();
        return device.LastFrame.at(0).Calls;
    }

    NullDevice device;
    TestApp app;
    // Members are set up in the order in which they are declared, so the app has to stand above
    // the camera that is created in it.
    Camera& camera = app.Objects().Create("Camera").AddComponent<Camera>();
    std::shared_ptr<Material> material = std::make_shared<Material>("Unlit/Transparent Colored");
};
}

TEST_F(EffectsTest, SpritesStandOnTheirAnchorsAndAreDrawnTogether) {
    auto sprites = std::make_shared<SpriteCollection>();
    sprites->UnitsPerPixel = 2;
    sprites->Materials = {material};
    sprites->Sprites = {{.Name = "fern", .Pixels = {0, 0, 16, 32}, .Anchor = {8, 0}},
                        {.Name = "rock", .Pixels = {32, 0, 32, 16}, .Anchor = {16, 4}}};
    for (int i = 0; i < 300; ++i) {
        auto& sprite = app.Objects().Create("Sprite").AddComponent<SpriteRenderer>();
        // Ferns and rocks alternate, and a higher i is nearer to the camera. All 300 must still
        // end in one call, with 300 * 4 = 1200 corners.
        sprite.SetSprite(sprites, i % 2);
        sprite.Place().SetPosition({i, 0, 1000 - i});
    }
    const auto& calls = Drawn();
    ASSERT_EQ(calls.size(), 1u);
    const Mesh& mesh = *calls[0].Mesh;
    ASSERT_EQ(mesh.Positions.size(), 1200u);
    // The farthest is drawn first: a fern, 32 units wide.
    EXPECT_EQ(mesh.Positions[0], Vec3(-16, 0, 1000));
    // The fern is 16 by 32 pixels at 2 units each, with its anchor at pixel 8: x runs from (0 - 8)
    // * 2 = -16 to (16 - 8) * 2 = 16, and y up to 32 * 2 = 64.
    EXPECT_EQ(mesh.Positions[2], Vec3(16, 64, 1000));
    // The fern ends at pixel 16 of 64 across and 32 of 32 upwards.
    EXPECT_EQ(mesh.Uvs[2], Vec2(0.25f, 1));
    EXPECT_EQ(sprites->IndexOf("palm", -1), -1);
}

TEST_F(EffectsTest, RainKeepsOffAHouse) {
    auto& rain = Make<ParticleSystem>();
    rain.PlaysAtStart = false;
    rain.Shape = EmitterShape::Box;
    rain.ShapeBox = {200, 0, 200};
    rain.Speed = {100, 100};
    // Two seconds at speed 100 make a way of 200, which is just the height of the emitter, so
    // drops end at y 0. The half turn about x points them downwards.
    rain.Lifetime = {2, 2};
    rain.Place().SetPosition({0, 200, 0});
    rain.Place().SetEulerAngles({180, 0, 0});
    rain.IsKeptOff = [](const Vec3& end) {
        EXPECT_NEAR(end.y, 0, 0.01f);  // where it would land, not where it begins
        return end.x < 0;
    };
    rain.Emit(100);
    EXPECT_GT(rain.Count(), 0);
    // The box spreads drops on both sides of x 0 and those that would end at x < 0 are dropped.
    // Where they fall is random, so the test asks for some but not all.
    EXPECT_LT(rain.Count(), 100);

    rain.SetSharedMaterials({material});
    const auto drops = [&] { return Drawn().empty() ? 0 : Drawn().at(0).Mesh->Positions.size() / 4; };
    EXPECT_EQ(drops(), static_cast<std::size_t>(rain.Count()));
    // The drops left over all fall where x is positive, so hiding that side leaves nothing to
    // draw, though the particles still exist.
    rain.IsHidden = [](const Vec3& place) { return place.x > 0; };
    EXPECT_EQ(drops(), 0u) << "they pass before a room";
}

TEST_F(EffectsTest, CodeMayBendASprite) {
    auto& sprite = app.Objects().Create("Shrub").AddComponent<SpriteRenderer>();
    auto sprites = std::make_shared<SpriteCollection>();
    sprites->Materials = {material};
    sprites->Sprites = {{.Name = "shrub", .Pixels = {0, 0, 16, 32}}};
    sprite.SetSprite(sprites, 0);
    // Corners 1 and 2 are the upper ones. Moving them in Shape must reach the drawn mesh, while
    // BaseVertices keeps the unbent outline to start from again.
    for (const int top : {1, 2})
        sprite.Shape().Positions[static_cast<std::size_t>(top)].x += 5;
    EXPECT_EQ(Drawn().at(0).Mesh->Positions[1], Vec3(5, 32, 0));
    EXPECT_EQ(sprite.BaseVertices()[1], Vec3(0, 32, 0));
}

TEST_F(EffectsTest, ParticlesLiveAndStopWithThoseBelow) {
    auto& smoke = Make<ParticleSystem>();
    smoke.Rate = 60;
    smoke.Lifetime = {0.5f, 0.5f};
    // The sparks hang below the smoke's object, which is why Play, Stop and Skip on the smoke
    // reach them too. They give one burst of 5 and end after 0.1 seconds.
    auto& sparks = app.Objects().Create("Sparks", &smoke.Object()).AddComponent<ParticleSystem>();
    sparks.Rate = 0;
    sparks.Burst = 5;
    sparks.Duration = 0.1f;
    sparks.Loops = false;
    sparks.Lifetime = {2, 2};

    app.Run(1);
    // At 60 a second and half a second of life, about 60 * 0.5 = 30 are alive at a time.
    EXPECT_NEAR(smoke.Count(), 30, 2);
    EXPECT_EQ(sparks.Count(), 5);
    EXPECT_FALSE(sparks.IsEmitting());
    EXPECT_EQ(Drawn().at(0).Mesh->Positions.size(), static_cast<std::size_t>(smoke.Count()) * 4);

    smoke.Stop();
    // Longer than the smoke's 0.5 seconds, but the sparks, born at the start, live for 2. They are
    // gone after the further second below.
    app.Run(0.6);
    EXPECT_EQ(smoke.Count(), 0);
    EXPECT_TRUE(smoke.IsAlive());  // the sparks still glow
    app.Run(1);
    EXPECT_FALSE(smoke.IsAlive());
    smoke.Play();
    app.Frame();
    EXPECT_EQ(sparks.Count(), 5);

    // Living sparks have to go as well here, or the five of the last burst would be counted
    // together with the new five.
    smoke.Stop(true);
    smoke.Play();
    smoke.Skip(1);  // as if a second had passed
    EXPECT_NEAR(smoke.Count(), 30, 3);
    EXPECT_EQ(sparks.Count(), 5);
    EXPECT_FALSE(sparks.IsEmitting());
}

TEST_F(EffectsTest, TrailsFollowWhileTheyEmitAndFade) {
    auto& trail = Make<Trail>();
    trail.Lifetime = 0.5f;
    trail.Width = 20;
    trail.Emit = true;
    for (int i = 0; i < 20; ++i) {
        trail.Place().SetPosition({i * 10, 0, 0});
        app.Frame();
    }
    const Mesh& ribbon = *Drawn().at(0).Mesh;
    // The way runs along x and the camera looks along z, so the width of 20 lies in y, between the
    // first two corners.
    EXPECT_NEAR(std::abs(ribbon.Positions[0].y - ribbon.Positions[1].y), 20,
                0.01);  // across the way, towards the camera
    EXPECT_EQ(trail.ActivePoints().back().Distance, 180);

    trail.Emit = false;
    app.Run(0.6);
    EXPECT_TRUE(Drawn().empty());
}

TEST_F(EffectsTest, PolylinesKeepTheirWidthAroundCorners) {
    auto& line = Make<Polyline>();
    line.Width = 10;
    *line.Points = {{0, 0, 0}, {100, 0, 0}, {100, 0, 0}, {100, 100, 0}};
    const Mesh& mesh = *Drawn().at(0).Mesh;
    // The point given twice counts once: three points with two corners each make 6.
    ASSERT_EQ(mesh.Positions.size(), 6u);
    EXPECT_NEAR(std::abs(mesh.Positions[0].y), 5, 0.01);
    EXPECT_NEAR(std::abs(mesh.Positions[2].x - 100), 5, 0.01);  // the joint is cut at 45 degrees
    EXPECT_NEAR(std::abs(mesh.Positions[2].y), 5, 0.01);
}
