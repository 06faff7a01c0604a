#include "ui/CloneGroup.h"

#include "engine/render/Camera.h"
#include "engine/ui/Space.h"
#include "engine/ui/TouchHandler.h"
#include "tests/support/UiTest.h"
#include "ui/UIManager.h"
#include "ui/UIPanelClone.h"
#include "ui/UIRootAnchor.h"

namespace {

// An upright phone with a screen that is made for landscape: its far button lies outside of the display.
class LandscapeScreenHeldUpright : public testing::Test {
protected:
    LandscapeScreenHeldUpright() : ui(720, 1280) {
        ui.Root().AddComponent<TemplateLinker>();
        ui.App.Objects().Create("UIManager").AddComponent<UIManager>();
        Clone = ui.Load("CloneGroup").Get<CloneGroup>();
        Screen =
            ui.Build(
                  R"({"name": "Shop", "components": {"Panel": {}, "UIBase": {"_uiType": "Openable", "_anchorType": "CloneFullscreen"}},
            "children": [{"name": "Far", "components": {"HitBox": {}, "Widget": {"Anchor": {"to": "@screen", "right": -20, "bottom": 20}}}}]})")
                .Get<UIBase>();
        for (UIBase* screen : {static_cast<UIBase*>(Clone), Screen})
            screen->Init(UIRootAnchor::GetRootAnchor(screen->Anchor()));
        ui.Step(0.1);
        ui.Resize(720, 1281);  // fits all screens anew
        ui.Step(0.1);
        Screen->Open();
        ui.Step();
    }

    // Where the small screen shows the middle of an object.
    engine::Vec2 PixelOfCopy(std::string_view path) {
        const engine::Vec3 place = engine::ui::Convert({}, &ui.Find(path), &ui.Root());
        const engine::Vec3 shown = ui.Get<UIPanelClone>("Viewer").Place().ToWorld(place);
        return engine::Vec2(ui.App.Objects().Find<engine::Camera>()->WorldToScreen(shown));
    }

    UiTest ui;
    CloneGroup* Clone;
    UIBase* Screen;
};

TEST_F(LandscapeScreenHeldUpright, IsUsedThroughItsSmallCopy) {
    ASSERT_TRUE(Clone->IsOpened());
    int clicks = 0;
    engine::ui::EventListener::Get(ui.Find("Far")).Clicked.Add([&](engine::SceneObject*) { ++clicks; });
    EXPECT_GT(ui.PixelOf("Far").x, 720);

    const engine::Vec2 copy = PixelOfCopy("Far");
    EXPECT_LT(copy.x, 720);
    ui.App.Tap(copy);
    EXPECT_EQ(clicks, 1);
    EXPECT_LT(ui.PixelOf("Far").x, 720);
    ui.Step();
    EXPECT_NEAR(PixelOfCopy("Far").x, copy.x, 1);  // the copy itself stands still

    ui.Drag(copy, {20, copy.y}, 0.3);  // over the copy: no click
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(ui.PixelOf("Far").x, 720);
}

TEST_F(LandscapeScreenHeldUpright, ComesBackWhole) {
    ui.App.Tap(PixelOfCopy("Far"));
    EXPECT_LT(Screen->Place().LocalPosition().x, 0);
    ui.Resize(1280, 720);
    ui.Step(0.1);
    EXPECT_FALSE(Clone->IsOpened());
    EXPECT_TRUE(Screen->IsOpened());
    EXPECT_EQ(Screen->Place().LocalPosition().x, 0);
}
}
