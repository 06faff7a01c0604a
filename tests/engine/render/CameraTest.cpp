/*
 * Checks how a Camera maps the world to the screen and back, what it takes to be in view, and what
 * it draws in which order. The screen is a NullDevice of 1280 by 720, from which the expected
 * pixels follow; it also records the passes and their draws for the tests to read.
 */
#include "engine/render/Camera.h"

#include <cmath>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/NullDevice.h"
#include "engine/render/Shader.h"
#include "tests/support/TestApp.h"

using namespace engine;

namespace {
class CameraTest : public testing::Test {
protected:
    // Declared first, so the device is there before the app and its camera, and outlives them.
    NullDevice device{1280, 720};
    TestApp app;
    Camera& camera = app.Objects().Create("Camera").AddComponent<Camera>();
};

void ExpectNear(const Vec3& actual, const Vec3& expected, float tolerance = 0.01f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
    EXPECT_NEAR(actual.z, expected.z, tolerance);
}
}

TEST_F(CameraTest, PlacesTheWorldOnTheScreenAndBack) {
    camera.FieldOfView = 90;
    camera.Place().SetPosition({0, 5, 0});
    // At 90 degrees, half the height seen at distance 10 is 10 units, or 360 pixels. Ten units up
    // thus lead from 360 to 720, ten to the right from 640 to 1000. Screen y grows upwards, and z
    // is the distance.
    ExpectNear(camera.WorldToScreen({0, 5, 10}), {640, 360, 10});
    ExpectNear(camera.WorldToScreen({0, 15, 10}), {640, 720, 10});
    ExpectNear(camera.WorldToScreen({10, 5, 10}), {1000, 360, 10});  // +x is to the right

    camera.Place().SetEulerAngles({35, 45, 0});
    const Vec3 point(12, -3, 40);
    ExpectNear(camera.ScreenToWorld(camera.WorldToScreen(point)), point);
    const Ray ray = camera.ScreenRay(Vec2(camera.WorldToScreen(point)));
    ExpectNear(ray.Origin + ray.Direction * glm::distance(ray.Origin, point), point);
}

TEST_F(CameraTest, PointsExactlyFarFromTheOrigin) {
    camera.FieldOfView = 4.5f;
    camera.NearPlane = 8000;
    camera.Place().SetPosition({20000, 6000, 20000});
    camera.Place().SetEulerAngles({35, 45, 0});
    // Neighbouring pixels lie one unit apart on the ground.
    float before = 0;
    for (int pixel = 600; pixel < 640; ++pixel) {
        const Ray ray = camera.ScreenRay({static_cast<float>(pixel), 360});
        // Follows the ray to the ground at y = 0.
        const Vec3 ground = ray.Origin - ray.Direction * (ray.Origin.y / ray.Direction.y);
        // Measures along the camera's right, which after a turn of 45 degrees is (1, 0, -1) / √2.
        const float across = (ground.x - ground.z) * std::sqrt(0.5f);
        if (pixel > 600) {
            // The ground is 6000 / sin 35° = 10461 away, where 720 pixels cover 2 * 10461 * tan
            // 2.25° = 822 units, so one covers 1.142. Coarse rounding would make the steps uneven.
            EXPECT_NEAR(across - before, 1.142f, 0.05f);
        }
        before = across;
    }
}

TEST_F(CameraTest, SeesInScaledObjectsWithoutPerspective) {
    SceneObject& root = app.Objects().Create("UI Root");
    // 720 units of the interface become 2 in the world, just what an orthographic size of 1 shows
    // from bottom to top. So (640, -360) is the lower right corner.
    root.Place().SetLocalScale(Vec3(2.0f / 720));
    camera.Object().SetParent(&root, false);
    camera.IsOrthographic = true;
    camera.OrthographicSize = 1;
    ExpectNear(camera.WorldToScreen(root.Place().ToWorld({640, -360, 100})), {1280, 0, 100 * 2.0f / 720});
}

TEST_F(CameraTest, TellsWhatMayBeInItsView) {
    camera.FieldOfView = 90;
    const auto box = [](Vec3 centre) { return Bounds{centre - 1.0f, centre + 1.0f}; };
    EXPECT_TRUE(camera.Sees(box({0, 0, 10})));
    // The box starts at height 9.9 and reaches to distance 11, where the view is 11 high, so a
    // part of it shows. At 13 it starts at 12, above anything seen.
    EXPECT_TRUE(camera.Sees(box({0, 10.9f, 10})));  // its edge
    EXPECT_FALSE(camera.Sees(box({0, 13, 10})));
    EXPECT_FALSE(camera.Sees(box({0, 0, -3})));
    EXPECT_FALSE(camera.Sees(box({0, 0, 1002})));
}

TEST_F(CameraTest, CamerasDrawByDepthAndWithReplacementShaders) {
    struct Thing : Drawable {
        engine::Material Surface;
        engine::Mesh Shape;
        // The cameras are not told of the things; DrawAll finds them because they show themselves.
        explicit Thing(const std::shared_ptr<Shader>& shader) : Surface(shader) { Show(true); }
        void AddDraws(const Camera&, DrawList& list) override {
            list.Add({.Mesh = &Shape, .Material = &Surface}, Vec3(0));
        }
    };
    const auto pass = [](std::string_view name) {
        return std::string("pass ") + std::string(name) + "\nvertex\n//\nfragment\n//\n";
    };
    const Thing wall(ParseShader("Wall", "type Opaque\n" + pass("")));
    const Thing glass(ParseShader("Glass", "type Transparent\nqueue transparent\n" + pass("")));
    // Has no pass named Opaque, which is the type of the wall.
    const auto silhouette = ParseShader("Silhouette", pass("Transparent") + pass("Cutout"));

    Camera& late = app.Objects().Create("Late").AddComponent<Camera>();
    // Drawn after the fixture's camera, whose depth is left at its default, and so found in
    // Passes[1].
    late.Depth = 3;
    late.Background = {1, 0, 0, 1};
    Camera::DrawAll();
    ASSERT_EQ(device.Passes.size(), 2u);
    EXPECT_EQ(device.Passes[1].Setup.Background, late.Background);
    EXPECT_EQ(device.Passes[1].Calls.size(), 2u);

    // Starts a new record, so the next pass is at index 0 again.
    device.Present();
    // The replacement picks its pass by the type of each thing's own shader: the glass gets pass
    // 0, "Transparent", and the wall is left out.
    late.Draw(silhouette.get());
    ASSERT_EQ(device.Passes.at(0).Calls.size(), 1u);
    EXPECT_EQ(device.Passes[0].Calls[0].Material, &glass.Surface);
    EXPECT_EQ(device.Passes[0].Calls[0].Pass, 0);
}
