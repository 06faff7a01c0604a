/*
 * Renders a small scene and checks the pictures taken of it, then the screens and effects around
 * them. A capture is only a request: its result arrives through a callback during a later frame,
 * so the tests ask first, run a frame and then look. The night vignette and the fading of screen
 * effects are checked through numbers alone, without reading any pixels.
 */
#include <cstdlib>

#include "core/LayerHelper.h"
#include "core/Preferences.h"
#include "engine/app/Platform.h"
#include "engine/app/Window.h"
#include "engine/documents/Document.h"
#include "engine/input/FrameInput.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiRoot.h"
#include "menus/DeveloperShots.h"
#include "menus/ScreenCaptureGroup.h"
#include "tests/support/Drivers.h"
#include "tests/support/UiTest.h"
#include "text/LocalizeSystem.h"
#include "ui/ScreenCapture.h"
#include "ui/ScreenEffect.h"

namespace {

using engine::Pixel;
using engine::Texture;
using engine::Vec2;

// A green world, half covered by a white interface; drawn for real, without a screen.
class ScreenPictures : public testing::Test {
protected:
    ScreenPictures() {
        // The final 0 keeps a driver that the environment already names.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        _window = std::make_unique<engine::Window>(engine::Window::Options{.Width = 160, .Height = 90});
        KeepDriversLoaded();
        app = std::make_unique<TestApp>();
        // The world's background is the green that the tests look for. The white sprite reaches
        // from the left edge to the middle, so in a picture 160 wide x = 20 lies on it and x = 140
        // beside it.
        engine::Document("test", R"([
            {"name": "World", "id": "main", "components": {"Camera": {"Background": "#208040", "LayerMask": 1}}, "children": [
                {"name": "Overlay", "components": {"Camera": {"Clear": "Nothing", "LayerMask": 512}, "OverlayCamera": {"_baseCamera": "@main"}}}]},
            {"use": "scenes/parts/Screen"},
            {"name": "UI Root", "layer": 5, "components": {"Panel": {}, "UiRoot": {}}, "children": [
                {"name": "Half", "components": {"Sprite": {"Atlas": "atlas:ui", "SpriteName": "plain",
                    "Anchor": {"to": "screen", "left": 0, "bottom": 0, "right": [0.5, 0], "top": 0}}}}]}])")
            .Build();
        app->Frames(2);
    }
    // Members are destroyed in reverse order, which would take the window away before the app. The
    // app is therefore released here by hand, while its window still exists.
    ~ScreenPictures() override { app = nullptr; }

    // Replaces any OnResult in the option with its own. The callback writes to a local variable,
    // so it has to run within the one frame below; if it does not, the result is null.
    std::shared_ptr<Texture> Take(ScreenCapture::CaptureOption option) {
        std::shared_ptr<Texture> picture;
        option.OnResult = [&](std::shared_ptr<Texture> taken) { picture = std::move(taken); };
        ScreenCapture::Capture(option);
        app->Frame();
        return picture;
    }

    std::unique_ptr<TestApp> app;

private:
    std::unique_ptr<engine::Window> _window;
};

TEST_F(ScreenPictures, ShowTheWorldWithAndWithoutTheInterface) {
    // A default Pixel is opaque white, the colour of the sprite.
    const Pixel world{0x20, 0x80, 0x40, 255}, white{};
    const auto all = Take({}), worldAlone = Take({.NoUI = true});
    EXPECT_EQ(all->Size(), Vec2(160, 90));
    EXPECT_EQ(all->At(20, 45), white);
    EXPECT_EQ(all->At(140, 45), world);
    EXPECT_EQ(worldAlone->At(20, 45), world);
    EXPECT_EQ(app->Log.Errors(), 0);
}

TEST_F(ScreenPictures, AreTakenInTheOrderOfTheRequests) {
    std::vector<int> taken;
    for (int i = 0; i < 2; ++i)
        ScreenCapture::Capture({.OnResult = [&taken, i](auto) {
            taken.push_back(i);
            // Asked for from inside a callback, so it must wait for the next frame instead of
            // joining the round that is being handed out.
            if (i == 1)
                ScreenCapture::Capture({.OnResult = [&taken](auto) { taken.push_back(2); }});
        }});
    app->Frame();
    EXPECT_THAT(taken, testing::ElementsAre(0, 1));
    app->Frame();
    EXPECT_THAT(taken, testing::ElementsAre(0, 1, 2));
}

TEST_F(ScreenPictures, GetTheLogoUnlessThePlayerWantsThemPlain) {
    const auto hasLogo = [&] {
        // Both pictures show the same scene and differ only in the Logo option, so any difference
        // in their bytes is the logo.
        const auto plain = Take({.NoUI = true}), marked = Take({.NoUI = true, .Logo = true});
        return !std::ranges::equal(plain->Bytes(), marked->Bytes());
    };
    EXPECT_TRUE(hasLogo());
    ScreenCapture::ApplyFilter = false;
    EXPECT_FALSE(hasLogo());
    // The switch is static and would stay off for the tests that follow.
    ScreenCapture::ApplyFilter = true;
    EXPECT_EQ(app->Log.Errors(), 0);
}

// Takes what the game saves.
class Gallery : public engine::Platform {
public:
    bool SavePicture(const std::string&, const std::string&, std::string_view png) override {
        // Decoded at once, so that tests can look at pixels. Each save replaces the picture before
        // it.
        Last = engine::ReadPicture(png);
        return true;
    }
    std::shared_ptr<Texture> Last;
};

TEST_F(ScreenPictures, CanShowTheInterfaceAlone) {
    auto owned = std::make_unique<Gallery>();
    // Ownership moves to the platform below, so the reference is taken first. It is valid only
    // until Use(nullptr) at the end.
    const Gallery& gallery = *owned;
    engine::Platform::Use(std::move(owned));
    engine::CurrentInput().Held.set(engine::Key::LeftShift);
    TakeDeveloperShots();
    app->Frames(2);
    // White where the sprite is, and fully transparent where the world would be seen otherwise.
    // Only the last saved picture is examined.
    EXPECT_EQ(gallery.Last->At(20, 45), Pixel{});
    EXPECT_EQ(gallery.Last->At(140, 45), (Pixel{0, 0, 0, 0}));
    engine::Platform::Use(nullptr);
}

class PlayersCamera : public testing::Test {
protected:
    PlayersCamera() {
        // A static flag, set back here so that the group does not start out under a closing scene.
        KSingletonHelper::IsSceneClosing = false;
        // Back to the default platform, whose list of saved pictures is counted below.
        engine::Platform::Use(nullptr);
        Group = ui.Load("ScreenCaptureGroup").Get<ScreenCaptureGroup>();
        Group->Init(nullptr);
    }
    ~PlayersCamera() override {
        // Static data outlives the fixture, so the next test would find screens of this one in it.
        UIBase::ClearAllStaticData();
        engine::Platform::Use(nullptr);
    }

    UiTest ui;
    ScreenCaptureGroup* Group;
};

TEST_F(PlayersCamera, SavesWhatItShowsAndClosesAtATap) {
    Group->Open();
    ui.Step(0.5);
    EXPECT_NE(ui.Get<engine::ui::TextureWidget>("Picture").MainTexture(), nullptr);
    ASSERT_EQ(engine::Platform::Current().SavedPictures.size(), 1);
    // The name goes on with the rest of the day and the time, which are left open here.
    EXPECT_TRUE(engine::Platform::Current().SavedPictures[0].starts_with("Screenshots/2023-11-1"));
    ui.Tap("Picture");
    EXPECT_FALSE(Group->IsOpened());
    // Closing must also let go of the picture, not just hide it.
    EXPECT_EQ(ui.Get<engine::ui::TextureWidget>("Picture").MainTexture(), nullptr);
    EXPECT_EQ(Preferences::GetInt("screen_capture_count_for_brisol", Preferences::Level::User), 1);
}

TEST(NightVignette, ComesAndGoesWithinAnHour) {
    const ScreenEffect effect;
    // The strength rises from 21 to 22 o'clock and falls from 3 to 4: 21.5 gives 0.5, and 3.25
    // gives 0.75. It stays full across midnight, where the hour jumps from 24 to 0.
    const std::pair<float, float> strengths[] = {{21.5f, 0.5f}, {23, 1}, {2, 1}, {3.25f, 0.75f}, {12, 0}, {21, 0}};
    for (const auto& [hour, strength] : strengths)
        EXPECT_FLOAT_EQ(effect.VignettingAlpha(hour), strength) << hour;
}

TEST(ScreenEffects, FadeOutBeforeTheNextFadesIn) {
    UiTest ui;
    engine::SceneObject& eye = ui.App.Objects().Create("Eye");
    eye.AddComponent<engine::Camera>();
    auto& effect = eye.AddComponent<ScreenEffect>();
    // The second is a copy of the first, so each has its own strength and can be measured alone.
    const auto heat = std::make_shared<engine::Material>("Screen/Vignette"),
               rain = std::make_shared<engine::Material>(*heat);
    const auto strength = [](const auto& material) {
        const auto* value = material->ValueOf("_EffectAlpha");
        // A material whose strength was never set counts as 0.
        return value ? std::get<engine::Vec4>(*value).x : 0;
    };
    effect.SetDevScreenEffectMaterial(heat);
    ui.Step(0.5);
    EXPECT_NEAR(strength(heat), 0.5, 0.05);
    ui.Step(1);
    EXPECT_EQ(strength(heat), 1);
    effect.SetDevScreenEffectMaterial(rain);
    // A fade takes one second. After 0.75 the old effect is down to 0.25 and the new one has not
    // begun. The next 0.75 spends 0.25 on ending the old one and 0.5 on the new one.
    ui.Step(0.75);
    EXPECT_NEAR(strength(heat), 0.25, 0.05);
    EXPECT_EQ(strength(rain), 0);
    ui.Step(0.75);
    EXPECT_NEAR(strength(rain), 0.5, 0.05);
}
}
