/*
 * Draws with the real OpenGL device into a window without a screen and compares single pixels. The
 * fixture opens a window of 64 by 32 and offers a rectangle to draw and a way to read a pixel
 * back. A test begins a pass on the window or on a render texture, draws with a material, and
 * reads points that lie well inside an area of one colour. Pictures are then copied, changed and
 * drawn over, and a model with light and shadow comes last. The log is checked along the way,
 * since errors of the device end there.
 */
#include <cstdlib>

#include "engine/app/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/GlDevice.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Model.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/render/Shader.h"
#include "tests/support/Drivers.h"
#include "tests/support/TestApp.h"

using namespace engine;

namespace {
// Real pictures, drawn without a screen.
class DevicePicture : public testing::Test {
protected:
    DevicePicture() {
        // SDL looks for its video driver when it starts, so this has to come before the window.
        // The 0 keeps a driver that was already chosen from outside.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        _window = std::make_unique<Window>(Window::Options{.Width = 64, .Height = 32});
        KeepDriversLoaded();
    }

    // Low and high are places on the whole picture, which reaches from -1 to 1 both ways. The
    // corners go clockwise from the lower left, which makes the side towards the viewer the front.
    static Mesh Quad(Vec2 low, Vec2 high) {
        Mesh mesh;
        mesh.Positions = {{low, 0.5f}, {low.x, high.y, 0.5f}, {high, 0.5f}, {high.x, low.y, 0.5f}};
        mesh.Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh.SetQuads(1);
        return mesh;
    }
    static Pixel Read(const Texture* source, int x, int y) {
        // The size here is only a beginning: callers ask for pixels such as (50, 25), so this
        // relies on the device fitting the result to its source. A null source stands for the
        // window.
        Texture result(1, 1);
        Device::Current().Read(source, result);
        return result.At(x, y);
    }

    // Declared before the window, so it already listens while the window and its device come up.
    LogRecord log;

private:
    std::unique_ptr<Window> _window;
};
}

TEST_F(DevicePicture, ShowsMeshesWithTheValuesOfTheirMaterials) {
    Device& device = Device::Current();
    const Mesh left = Quad({-1, -1}, {0, 1});
    Material material("Unlit/Color");
    material.Set("_Color", Color{1, 0.5f, 0, 1});
    device.Begin({.ClearsColor = true, .ClearsDepth = true, .Background = {0, 0, 1, 1}});
    device.Draw({.Mesh = &left, .Material = &material});
    // The mesh covers x from 0 to 31 of 64, so 10 lies on it and 50 on the blue background. Half
    // of 255 rounds to 128.
    EXPECT_EQ(Read(nullptr, 10, 10), (Pixel{255, 128, 0, 255}));
    EXPECT_EQ(Read(nullptr, 50, 10), (Pixel{0, 0, 255, 255}));

    Mesh back = left;  // seen from behind
    // The same two triangles with their corners the other way round. They show their back and must
    // be left out, so the orange of the first draw stays.
    back.Parts[0] = {0, 2, 1, 0, 3, 2};
    material.Set("_Color", Color{0, 1, 0, 1});
    device.Draw({.Mesh = &back, .Material = &material});
    EXPECT_EQ(Read(nullptr, 10, 10), (Pixel{255, 128, 0, 255}));
    EXPECT_EQ(log.Errors(), 0);
}

TEST_F(DevicePicture, TexturesChangePixelByPixelAndPassThroughRenderTextures) {
    Device& device = Device::Current();
    auto texture = std::make_shared<Texture>(2, 2);
    texture->Filter = TextureFilter::Point;
    texture->Fill({255, 0, 0, 255});
    Material material("Unlit/Color");
    material.Set("_MainTex", texture);
    const Mesh all = Quad({-1, -1}, {1, 1});

    const auto smoothed = std::make_shared<RenderTexture>(64, 32, true, 4);
    device.Begin({.Target = smoothed.get(), .ClearsColor = true, .ClearsDepth = true});
    device.Draw({.Mesh = &all, .Material = &material});
    // The device has already used the texture, so this shows that a later change of one pixel
    // reaches it as well.
    texture->Set(1, 1, {0, 255, 0, 255});  // upper right
    device.Begin({.Target = smoothed.get(), .ClearsDepth = true});
    device.Draw({.Mesh = &all, .Material = &material});

    material.Set("_MainTex", std::shared_ptr<Texture>(smoothed));
    device.Begin({.ClearsColor = true, .ClearsDepth = true});
    device.Draw({.Mesh = &all, .Material = &material});
    // Each of the four pixels covers 32 by 16 of the window. Only the upper right one is green, so
    // these three points would also show a picture that was turned or mirrored on its way through
    // the render texture.
    EXPECT_EQ(Read(nullptr, 10, 25), (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(Read(nullptr, 50, 25), (Pixel{0, 255, 0, 255}));
    EXPECT_EQ(Read(nullptr, 50, 5), (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(log.Errors(), 0);
}

TEST_F(DevicePicture, AMissingOrBrokenShaderShowsItselfAndIsLoggedOnce) {
    Device& device = Device::Current();
    const Mesh all = Quad({-1, -1}, {1, 1});
    const Material missing("Never/Written");
    // One shader is not found by name, the other is found but its vertex code does not compile.
    // Both must show the same striking colour.
    const Material broken(ParseShader("Broken", "pass\nvertex\nvoid main() { nonsense }\nfragment\nvoid main() {}\n"));
    for (const Material* material : {&missing, &broken}) {
        device.Begin({.ClearsColor = true, .ClearsDepth = true});
        device.Draw({.Mesh = &all, .Material = material});
        device.Draw({.Mesh = &all, .Material = material});
        EXPECT_EQ(Read(nullptr, 10, 1), (Pixel{255, 0, 219, 255})) << material->Shader().Name;
    }
    // Four draws, but one line for each of the two shaders.
    EXPECT_EQ(log.Errors(), 2);
}

TEST_F(DevicePicture, CopiesPicturesThroughMaterials) {
    const auto source = std::make_shared<Texture>(2, 1);
    source->Filter = TextureFilter::Point;
    source->Set(0, 0, {255, 0, 0, 255});
    source->Set(1, 0, {0, 0, 255, 255});
    const auto half = RenderTexture::Borrow(16, 8);
    CopyPicture(source, half.get());
    // The source has two pixels, so the left 8 columns of the 16 are red.
    EXPECT_EQ(Read(half.get(), 2, 2), (Pixel{255, 0, 0, 255}));

    Material dim("Unlit/Color");
    dim.Set("_Color", Color{0.5f, 0.5f, 0.5f, 1});
    CopyPicture(half, nullptr, &dim);
    // The right half is blue, and 255 * 0.5 rounds to 128.
    EXPECT_EQ(Read(nullptr, 60, 30), (Pixel{0, 0, 128, 255}));

    dim.Set("_MainTex", Texture::White());
    // The rectangle is given in shares of the target: left, bottom, width, height. Here it covers
    // the upper right quarter, from (32, 16) on, so (60, 30) changes and (60, 4) keeps the copied
    // blue.
    DrawQuad(nullptr, dim, 0, {0.5f, 0.5f, 0.5f, 0.5f});
    EXPECT_EQ(Read(nullptr, 60, 30), (Pixel{128, 128, 128, 255}));
    EXPECT_EQ(Read(nullptr, 60, 4), (Pixel{0, 0, 128, 255}));
    EXPECT_EQ(log.Errors(), 0);
}

TEST_F(DevicePicture, IsChangedAsAWholeWhenItIsCopiedOrDrawnOver) {
    const auto picture = std::make_shared<RenderTexture>(64, 32, true, 4);
    const auto dim = std::make_shared<Material>("Unlit/Color");
    dim->Set("_Color", Color{0.5f, 0.5f, 0.5f, 1});
    constexpr Pixel White{255, 255, 255, 255}, Grey{128, 128, 128, 255};
    // Starts each of the three parts with a white picture that has a dimming change on it. The
    // change may be carried out later, and the parts below check that this never shows.
    const auto paint = [&] {
        Device::Current().Begin({.Target = picture.get(), .ClearsColor = true, .Background = {1, 1, 1, 1}});
        ChangePicture(picture, dim);
    };
    paint();
    picture->IsFinished = true;
    CopyPicture(picture, nullptr);
    EXPECT_EQ(Read(nullptr, 60, 4), Grey);
    ApplyChange(picture.get());
    // The copy was already grey; now the picture itself has to be.
    EXPECT_EQ(Read(picture.get(), 60, 4), Grey);

    paint();
    const auto shade = std::make_shared<Material>("Screen/Vignette");
    CoverPicture(picture, shade);
    CopyPicture(picture, nullptr);
    const Pixel corner = Read(nullptr, 0, 0);
    // Dimming alone would leave 128 in the corner, so a value below 60 means that the vignette was
    // added to it.
    EXPECT_LT(corner.R, 60) << "both are on the copy";
    ApplyChange(picture.get());
    // Carrying out both changes on the picture has to give just what the copy showed.
    EXPECT_EQ(Read(picture.get(), 0, 0), corner);

    paint();
    Material plain("Unlit/Color");
    // Covers the left half with white. The change that was waiting belongs beneath it: the right
    // half turns grey, while the new white is not dimmed.
    DrawQuad(picture.get(), plain, 0, {0, 0, 0.5f, 1});
    EXPECT_EQ(Read(picture.get(), 4, 4), White);
    EXPECT_EQ(Read(picture.get(), 60, 4), Grey);
}

TEST_F(DevicePicture, ComesBackAfterTheContextWasLost) {
    // Losing the context is particular to this device; with another one the cast throws and the
    // test fails.
    auto& device = dynamic_cast<GlDevice&>(Device::Current());
    const Mesh all = Quad({-1, -1}, {1, 1});
    auto texture = std::make_shared<Texture>(1, 1);
    texture->Fill({0, 200, 100, 255});
    Material material("Unlit/Color");
    material.Set("_MainTex", texture);
    // The first round fills the device with mesh, texture and shader. The second has to build them
    // again from what is held in memory.
    for (int round = 0; round < 2; ++round) {
        device.Begin({.ClearsColor = true, .ClearsDepth = true});
        device.Draw({.Mesh = &all, .Material = &material});
        EXPECT_EQ(Read(nullptr, 5, 5), (Pixel{0, 200, 100, 255})) << round;
        device.ContextWasLost();
    }
}

TEST_F(DevicePicture, MayBeDrawnSmallerThanTheWindow) {
    Window::Current()->SetDrawnShare(0.5f);
    EXPECT_EQ(Device::Current().Width(), 32);
    EXPECT_EQ(Window::Current()->Width(), 64);
    Device::Current().Begin({.ClearsColor = true, .Background = {0, 0, 1, 1}});
    // Half of 64 by 32 is 32 by 16, so this is the last pixel in the upper right. The window
    // itself keeps its width.
    EXPECT_EQ(Read(nullptr, 31, 15), (Pixel{0, 0, 255, 255}));
    Device::Current().Present();
}

// A tree under the game's camera: lit from the upper left, its shadow falls to the right.
TEST_F(DevicePicture, ShowsAModelWithItsLightAndShadow) {
    TestApp app;
    SceneObject& tree = app.Objects().Create("Tree");
    Model::Find("models/tree")->AddTo(tree);
    SceneObject& eye = app.Objects().Create("Camera");
    eye.Place().SetEulerAngles({35, 45, 0});
    // Stepping 2000 back along its own view keeps the point 150 above the ground in the middle of
    // the picture.
    eye.Place().SetPosition(eye.Place().Forward() * -2000.0f + Vec3(0, 150, 0));
    auto& camera = eye.AddComponent<Camera>();
    camera.IsOrthographic = true;
    camera.OrthographicSize = 250;
    camera.FarPlane = 4000;
    camera.Background = {1, 1, 1, 1};
    camera.Draw();

    const auto at = [&](const Vec3& place) {
        const Vec3 screen = camera.WorldToScreen(place);
        return Read(nullptr, static_cast<int>(screen.x), static_cast<int>(screen.y));
    };
    const auto brightness = [](Pixel pixel) { return pixel.R + pixel.G + pixel.B; };
    // The camera is turned by 45 degrees, so +x with -z is right on the screen. The shadow's place
    // lies on the ground to the right of the tree, and its mirror image on the left must stay
    // white.
    const Pixel leaves = at({0, 260, 0}), shadow = at({120, 0, -110});
    EXPECT_GT(leaves.G, leaves.R);
    EXPECT_GT(leaves.G, leaves.B + 30);
    EXPECT_GT(brightness(at({-50, 280, 50})), brightness(at({50, 230, -50})));  // left and right on the screen
    EXPECT_NEAR(shadow.R, 186, 3);  // 30 % of the shadow's colour over white
    EXPECT_EQ(at({-120, 0, 110}), (Pixel{255, 255, 255, 255}));
    EXPECT_EQ(app.Log.Errors(), 0);
}
