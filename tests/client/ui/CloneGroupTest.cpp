/*
 * Opens a landscape screen on an upright display of 720 x 1280 and uses it through the small copy
 * that CloneGroup shows. The tests work out where an object appears on the copy, touch that pixel
 * and expect the original to react. The copy is scaled by 720 / 1280, so a finger's way on it
 * counts 1280 / 720 times as much on the screen itself.
 */
#include "ui/CloneGroup.h"

#include "engine/render/Camera.h"
#include "engine/ui/Space.h"
#include "engine/ui/TouchHandler.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "ui/UIPanelClone.h"

namespace {

// On the far side, outside of an upright display: a button, and above it a list that can be scrolled.
const std::string Shop =
    R"({"name": "Shop", "components": {"Panel": {}, "UIBase": {"_uiType": "Openable", "_anchorType": "CloneFullscreen"}},
    "children": [
        {"name": "Far", "components": {"HitBox": {}, "Widget": {"Anchor": {"to": "@screen", "right": -20, "bottom": 20}}}},
        {"name": "List", "components": {"Panel": {"Depth": 1, "Clip": "SoftClip", "Anchor": {"to": "@screen", "left": 900, "right": -20, "bottom": 200, "top": -20}},
                                        "DragScrollView": {"Movement": "Vertical"}},
         "children": [{"name": "Rows", "components": {"HitBox": {}, "DragForwarder": {},
             "Widget": {"Width": 300, "Height": 2000, "Pivot": "Top", "Anchor": {"to": "@parent", "left": 0, "top": 0}}}}]}]})";

class LandscapeScreenHeldUpright : public testing::Test {
protected:
    LandscapeScreenHeldUpright() : ui({{"CloneGroup", ""}, {"Shop", Shop}}, 720, 1280) {
        ui.Step(0.1);
        Screen = ui.Find("Shop").Get<UIBase>();
        Screen->Open();
        ui.Step();
    }

    // Where the small screen shows the middle of an object.
    engine::Vec2 PixelOfCopy(std::string_view path) {
        // The object's place relative to the root is read as a place within the viewer, whose
        // transform shrinks and moves it; the camera then turns the result into pixels.
        const engine::Vec3 place = engine::ui::Convert({}, &ui.Find(path), &ui.Root());
        const engine::Vec3 shown = ui.Get<UIPanelClone>("Viewer").Place().ToWorld(place);
        return engine::Vec2(ui.App.Objects().Find<engine::Camera>()->WorldToScreen(shown));
    }

    ScreenTest ui;
    UIBase* Screen;
};

TEST_F(LandscapeScreenHeldUpright, IsUsedThroughItsSmallCopy) {
    ASSERT_TRUE(ui.Get<CloneGroup>("CloneGroup").IsOpened());
    int clicks = 0;
    engine::ui::EventListener::Get(ui.Find("Far")).Clicked.Add([&](engine::SceneObject*) { ++clicks; });
    // The original lies beyond the right edge of 720 pixels, so only the copy can be tapped.
    EXPECT_GT(ui.PixelOf("Far").x, 720);

    const engine::Vec2 copy = PixelOfCopy("Far");
    EXPECT_LT(copy.x, 720);
    ui.App.Tap(copy);
    EXPECT_EQ(clicks, 1);
    // The tap has also moved the large screen, so that the button is now within the display.
    EXPECT_LT(ui.PixelOf("Far").x, 720);
    ui.Step();
    EXPECT_NEAR(PixelOfCopy("Far").x, copy.x, 1);  // the copy itself stands still

    ui.Drag(copy, {20, copy.y}, 0.3);  // over the copy: no click
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(ui.PixelOf("Far").x, 720);
}

TEST_F(LandscapeScreenHeldUpright, ScrollsAsFarAsTheFingerMovesOnTheCopy) {
    // 600 and 200 units of the screen are 337.5 and 112.5 pixels on the copy.
    const engine::Vec2 list = PixelOfCopy("List") + engine::Vec2(600, 200) * (720 / 1280.0f);
    ui.App.Touch(list);
    const float before = ui.PixelOf("Rows").y;
    for (int step = 1; step <= 10; ++step)
        ui.App.MoveTouch(list + engine::Vec2(0, 9 * step));
    // Ten moves of 9 pixels make 90 on the copy, which is 90 * 1280 / 720 = 160 on the original.
    EXPECT_NEAR(ui.PixelOf("Rows").y - before, 90 * 1280 / 720.0f, 2);
    ui.App.ReleaseTouch();
}

TEST_F(LandscapeScreenHeldUpright, ComesBackWhole) {
    ui.App.Tap(PixelOfCopy("Far"));
    // Makes sure that the screen is shifted, or the last check would prove nothing.
    EXPECT_LT(Screen->Place().LocalPosition().x, 0);
    ui.Resize(1280, 720);
    ui.Step(0.1);
    EXPECT_FALSE(ui.Get<CloneGroup>("CloneGroup").IsOpened());
    EXPECT_TRUE(Screen->IsOpened());
    // In landscape the copy is gone, and no shift may remain, since nothing could undo it any
    // more.
    EXPECT_EQ(Screen->Place().LocalPosition().x, 0);
}
}
