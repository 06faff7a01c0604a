/*
 * Tests how the shared loading ring follows what it waits for. One ring is attached in turn to two
 * buttons of a screen and to a target given as a callback, and it hides once the button is
 * switched off or the callback yields nothing. The checks build on one another, so their order
 * matters.
 */
#include "uikit/LoadingRingWidget.h"

#include "engine/render/Camera.h"
#include "render/MainCamera.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"

namespace {

using Mode = LoadingRingWidget::Mode;

TEST(LoadingRing, StandsOnWhatItWaitsForAndGoesWithIt) {
    ScreenTest ui{{{"PopupGroup", ""}, {"Shop", R"({"components": {"Panel": {"Depth": 20}}, "children": [
                       {"name": "Buy", "at": [100, 50, 0], "components": {"Widget": {}}},
                       {"name": "Sell", "at": [-100, 50, 0], "components": {"Widget": {}}}]})"}}};
    LoadingRingWidget& ring = *UIManager::Popup()->LoadingRing();
    engine::SceneObject &buy = ui.Find("Buy"), &sell = ui.Find("Sell");
    EXPECT_FALSE(ring.Object().IsActive());

    ring.AttachToWidget(buy, {0, 10, 0});
    ui.Step(1);
    const engine::Vec3 place = ring.Place().LocalPosition();
    EXPECT_NEAR(place.x, 100, 0.01);
    EXPECT_NEAR(place.y, 60, 0.01);
    // One above the Depth of 20 that the Panel around Buy has, so the ring is not hidden behind
    // it.
    EXPECT_EQ(ui.Get<engine::ui::Panel>("PopupGroup/Ring Panel").Depth, 21);

    ring.AttachToWidget(sell);
    EXPECT_EQ(ring.Object().Get<engine::ui::Widget>()->Alpha(), 1) << "it has faded in already";
    // The ring has moved on to Sell, so a late detach from Buy must not end the wait for Sell.
    ring.DetachFromWidget(buy);
    EXPECT_EQ(ring.AttachMode(), Mode::UIWidget) << "it waits for another one now";
    sell.SetActive(false);
    ui.Step();
    EXPECT_EQ(ring.AttachMode(), Mode::Hide);

    ui.App.Objects().Create("Eye").AddComponent<engine::Camera>().Object().AddComponent<MainCamera>();
    std::optional<engine::Vec3> target = engine::Vec3(0);
    ring.AttachToInteractionTarget([&] { return target; });
    ui.Step();
    EXPECT_TRUE(ring.Object().IsActive());
    target.reset();
    ui.Step();
    EXPECT_FALSE(ring.Object().IsActive());
}
}
