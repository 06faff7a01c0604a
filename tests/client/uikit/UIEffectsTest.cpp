/*
 * Tests small effects of the interface: a typewriter that reveals a label, a vibrator that shakes
 * an object, a player that waits for several tweens, and a sprite drawn in parts. The first three
 * run on time that the test steps by hand, so their checks leave some room around exact frames.
 * The last calls OnFill directly and looks at the vertices and texture coordinates it returns.
 */
#include "engine/render/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "tests/support/UiTest.h"
#include "text/LocalizeSystem.h"
#include "uikit/CustomFillSprite.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/TypeWriterEffect.h"
#include "uikit/UIVibrator.h"

namespace {

using engine::Vec3;
using engine::ui::Label;

// A sign has four vertices, so every fourth colour stands for one sign, and it counts as shown
// when its alpha is above 0.
int ShownSigns(const Label& label) {
    int shown = 0;
    for (std::size_t i = 0; i < label.Geo.Colors.size(); i += 4)
        shown += label.Geo.Colors[i].A > 0;
    return shown;
}

TEST(TypeWriter, RevealsATextAndBeginsAnewForTheNext) {
    UiTest ui;
    LocalizeSystem::Locale = "ko_KR";
    Label& label = ui.Add<Label>("Text");
    label.SetText("0123456789");
    int finished = 0;
    TypeWriterEffect::Begin(label, 0.03f, [&] { ++finished; });
    ui.Step(0.1);
    // At 0.03 s a sign, 0.1 s is enough for about three, and the bounds allow for the length of
    // the steps.
    EXPECT_GE(ShownSigns(label), 1);
    EXPECT_LE(ShownSigns(label), 4);
    label.SetText("abcdefghij");
    // Begins while the first text is still being typed. The new text must start hidden, not
    // inherit the time already spent.
    TypeWriterEffect::Begin(label, 0.03f, [&] { finished += 10; });
    ui.Step(0.1);
    EXPECT_LE(ShownSigns(label), 4) << "the next text is typed as well";
    ui.Step(1);
    EXPECT_EQ(ShownSigns(label), 10);
    // 1 + 10: the callback of the interrupted text has run once, and so has that of the finished
    // one.
    EXPECT_EQ(finished, 11);
    EXPECT_EQ(label.Object().Get<TypeWriterEffect>(), nullptr);
}

TEST(Vibrator, PutsItsObjectBackWhenItsScreenCloses) {
    UiTest ui;
    engine::SceneObject& object = ui.Build(
        R"({"at": [5, 0, 0], "components": {"Widget": {}, "UIVibrator": {"_amplitude": [40, 0, 0], "_duration": 1}}})");
    object.Get<UIVibrator>()->SetEnabled(true);
    ui.Step(0.04);
    EXPECT_NE(object.Place().LocalPosition(), Vec3(5, 0, 0));
    // Switched off in the middle of its 1 s, the vibrator must restore the position itself, or the
    // object would stay displaced when it is shown again.
    object.SetActive(false);
    EXPECT_EQ(object.Place().LocalPosition(), Vec3(5, 0, 0));
}

TEST(TweenerPlayer_, CallsBackOnceWhenTheLastTweenEnds) {
    UiTest ui;
    // Both tweens report to the same player, the one on the child through its parent, and the
    // player has to wait until the later one has reported too.
    engine::SceneObject& object = ui.Build(R"({"components": {"Widget": {},
        "TweenerPlayer": {"_tweeners": ["@self", "@self/Late"], "_deactiveWhenFinish": true},
        "TweenAlpha": {"From": 0, "Duration": 0.2, "Enabled": false, "Finished": "@self.OnFinishTweener"}},
        "children": [{"name": "Late", "components": {"Widget": {},
            "TweenAlpha": {"From": 0, "Duration": 0.2, "Delay": 0.3, "Enabled": false, "Finished": "@parent.OnFinishTweener"}}}]})");
    auto& player = *object.Get<TweenerPlayer>();
    int finished = 0;
    player.Play([&] { ++finished; }, 0.1f);
    ui.Step(0.4);
    // Late needs at least its delay of 0.3 s and its duration of 0.2 s, so at 0.4 s it can't have
    // finished.
    EXPECT_EQ(finished, 0);
    ui.Step(0.5);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(object.IsActive());
}

// Makes the protected drawing of CustomFillSprite reachable: OnFill draws whatever Param holds,
// and the using declaration lets the test name its type.
class Dots : public CustomFillSprite {
public:
    using CustomFillSprite::DrawParam;
    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override {
        DrawSprite(verts, uvs, colors, Param);
    }
    DrawParam Param;
};

TEST(CustomFill, DrawsPartsOfTrimmedPictures) {
    UiTest ui;
    Dots& dots = ui.Add<Dots>("Dots");
    dots.SetAtlas(std::make_shared<engine::ui::Atlas>("test", std::make_shared<engine::Texture>(100, 100)));
    // The picture is 10 wide in both cases. The trimmed one stores the middle 6 and leaves 2 empty
    // on either side.
    const engine::ui::AtlasSprite plain{.Width = 10, .Height = 10};
    const engine::ui::AtlasSprite trimmed{.Width = 6, .Height = 10, .PaddingLeft = 2, .PaddingRight = 2};
    const auto fill = [&](const Dots::DrawParam& param) {
        dots.Param = param;
        engine::ui::Geometry geometry;
        dots.OnFill(geometry.Verts, geometry.Uvs, geometry.Colors);
        return geometry;
    };
    const auto part = fill({.Sprite = &plain, .Position = {10, 20}, .Size = {100, 50}, .Rect = {0, 0.25f, 1, 0.5f}});
    EXPECT_THAT(part.Verts, testing::ElementsAre(Vec3(10, 20, 0), Vec3(10, 70, 0), Vec3(110, 70, 0), Vec3(110, 20, 0)));
    // Half of the 10 pixels of height in a texture of 100 is 5 / 100 = 0.05.
    EXPECT_NEAR(part.Uvs[1].y - part.Uvs[0].y, 0.05f, 1e-5f);

    // Content from 0.2 to 0.8, drawn from 0.5 on: it covers the first 0.6 of what is drawn.
    const auto half = fill({.Sprite = &trimmed, .Size = {100, 50}, .Rect = {0.5f, 0, 0.5f, 1}});
    // 0.5 to 0.8 is 0.3 of the 0.5 that is drawn, which is 0.6 of the width of 100.
    EXPECT_NEAR(half.Verts[3].x, 60, 1e-3f);
    // The first tenth lies within the empty left fifth of the picture, so there is nothing to
    // draw.
    EXPECT_TRUE(fill({.Sprite = &trimmed, .Size = {100, 50}, .Rect = {0, 0, 0.1f, 1}}).Verts.empty());
    EXPECT_TRUE(fill({.Sprite = nullptr, .Size = {100, 50}}).Verts.empty());
}
}
