/*
 * Tries the small controls one at a time: slider, tabs, toggle buttons, flow layout, observable
 * value and nested layout. Each test loads a ready layout or builds one from text, acts on it as a
 * user or a window would, and reads the result after a step where animation or layout needs one.
 * The tests share no state with each other.
 */
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "tests/support/UiTest.h"
#include "ui/UITitle.h"
#include "uikit/BinaryToggleSlider.h"
#include "uikit/ButtonAddons.h"
#include "uikit/IconTabList.h"
#include "uikit/ObjectObservable.h"
#include "uikit/SelectableWidget.h"
#include "uikit/VerticalLayoutWidget.h"

using engine::Vec2;
using engine::ui::Widget;
using testing::ElementsAre;

namespace {

TEST(ToggleSliders, SnapToTheNearerEndAndTellOnce) {
    UiTest ui;
    auto& slider = *ui.Load("common/ToggleSlider").Get<BinaryToggleSlider>();
    std::vector<bool> values;
    slider.ValueChanged.Add([&](bool value) { values.push_back(value); });
    const Vec2 middle = ui.PixelOf("ToggleSlider");
    // The tap reports the new value at once, while the knob needs the following half second to
    // reach its end.
    ui.App.Tap(middle);
    EXPECT_THAT(values, ElementsAre(true));
    ui.Step(0.5);
    EXPECT_EQ(slider.Ratio(), 1);
    // The drag goes 50 to the left, from 30 right of the middle to 20 left of it, so the nearer
    // end is 0.
    ui.Drag(middle + Vec2(30, 0), middle - Vec2(20, 0), 0.2);
    ui.Step(0.5);
    EXPECT_EQ(slider.Ratio(), 0);
    slider.SetSuppressed(true);
    ui.App.Tap(middle);
    EXPECT_THAT(values, ElementsAre(true, false));

    // A refused change, and a window that closes on the way.
    slider.Set(1, false, true);
    ui.Step(0.1);
    // The change is taken back after 0.1 seconds, while the knob is still on its way; the later
    // call must win. Neither this nor the other calls of Set here reach ValueChanged, which is why
    // the count stays at two.
    slider.Set(0, false, false);
    ui.Step(0.5);
    EXPECT_EQ(slider.Ratio(), 0);
    slider.Set(1, false, true);
    // Nothing moves the knob further once it is hidden, yet the value must already be the new one.
    slider.Object().SetActive(false);
    EXPECT_TRUE(slider.Value());
    EXPECT_EQ(values.size(), 2u);
}

TEST(TabStrips, TellWhichTabWasTapped) {
    UiTest ui;
    auto& tabs = *ui.Load("common/Tabs").Get<UI::Control::IconTabList>();
    // Tabs are added between BeginLoad and EndLoad, and their index follows the order of the Add
    // calls.
    tabs.BeginLoad();
    for (const char* name : {"a", "b", "c"})
        tabs.Add("sign_star", name);
    tabs.EndLoad();
    ui.Step();
    int tapped = -1;
    // A tap just tells the index. Selecting the tab is left to the listener, which here does both
    // in one expression.
    tabs.Clicked.Add([&](int index) { tabs.Select(tapped = index); });
    ui.Tap("Tabs/Strip/Tab_1");
    EXPECT_EQ(tapped, 1);
    EXPECT_TRUE(tabs.Get(1)->Selected());
    tabs.ClearSelection();
    EXPECT_FALSE(tabs.Get(1)->Selected());
    tabs.SetNotification(2, true);
    EXPECT_TRUE(ui.Find("Tabs/Strip/Tab_2/News").IsActive());
    EXPECT_EQ(tabs.Get(3), nullptr);
    tabs.SetScrollViewMovement(engine::ui::ScrollMovement::Horizontal);
    EXPECT_EQ(tabs.Get(0)->Widget()->Height(), 480 - 16);
    EXPECT_EQ(ui.App.Log.Errors(), 0);
}

TEST(TabStrips, StandForWhatTheWindowSays) {
    // The values 4 and 2 differ from the tab indices 0 and 1 on purpose: a mix-up of index and
    // value would show. Shown starts at Letters, so Gifts can come from the tap alone.
    enum class Page { Letters = 4, Gifts = 2 };
    struct Window : engine::Referable {
        void Show(Page page) { Shown = page; }
        Page Shown = Page::Letters;
    } window;
    UiTest ui;
    auto& tabs = *ui.Load("common/Tabs").Get<UI::Control::IconTabList>();
    tabs.OnChosen(window, &Window::Show);
    tabs.BeginLoad();
    tabs.Add(Page::Letters, "sign_star", "a");
    tabs.Add(Page::Gifts, "sign_star", "b");
    tabs.EndLoad();
    ui.Step();
    ui.Tap("Tabs/Strip/Tab_1");
    EXPECT_EQ(window.Shown, Page::Gifts);
    tabs.Select(Page::Letters);
    EXPECT_TRUE(tabs.Get(0)->Selected());
}

TEST(ToggleButtons, ShowTheOneThatWasClickedLast) {
    UiTest ui;
    constexpr const char* button =
        R"({"components": {"Widget": {}, "SelectableWidget": {}, "BlankButtonToToggleAddon": {}}})";
    ui.Build(std::string(R"({"name": "Group", "children": [)") + button + "," + button + "," + button + "]}");
    const auto addons = ui.Find("Group").GetAllInChildren<BlankButtonToToggleAddon>();
    const auto group = std::make_shared<SingleToggleButtonAction::Members>();
    std::vector<std::shared_ptr<SingleToggleButtonAction>> actions;
    int clicks = 0;
    for (BlankButtonToToggleAddon* addon : addons) {
        actions.push_back(std::make_shared<SingleToggleButtonAction>(group, [&](auto&) { ++clicks; }));
        // Each action has to be in the shared group, through which selecting one clears the
        // others.
        group->push_back(actions.back());
        addon->Init(nullptr, actions.back(), false);
    }
    for (const std::size_t clicked : {0, 2}) {
        addons[clicked]->Button()->OnClick();
        addons[clicked]->Button()->OnClick();  // in the same frame
        ui.Step();
        for (std::size_t i = 0; i < 3; ++i) {
            EXPECT_EQ(addons[i]->Button()->Selected(), i == clicked);
            EXPECT_EQ(actions[i]->IsSelected(), i == clicked);
        }
    }
    // Four clicks count as two, because a click on the button that is already selected is not
    // passed on.
    EXPECT_EQ(clicks, 2);
}

TEST(FlowLayouts, WrapLikeWordsAndKeepTheirRoom) {
    UiTest ui;
    auto& flow =
        *ui.Build(
               R"({"components": {"VerticalLayoutWidget": {"Width": 300, "Height": 100, "Pivot": "TopLeft", "_template": "@self/Tag",
        "_anchoredPanel": "@self", "_spacing": [10, 5], "_padding": {"Left": 10, "Right": 10, "Up": 3}, "_resizeWidgetWidth": true,
        "_resizeWidgetHeight": true}}, "children": [{"name": "Tag", "components": {"Widget": {"Width": 60, "Height": 20, "Pivot": "TopLeft"}}}]})")
             .Get<VerticalLayoutWidget>();
    flow.SetGrids<Widget>(std::vector(5, 60), [](int width, Widget& tag, int) { tag.SetWidth(width); });
    // Four tags need 4 * 60 + 3 * 10 = 270 of the 280 between the paddings, and a fifth would not
    // fit. The width is 270 + 20 = 290 and the height 3 + 20 + 5 + 20 = 48. The fifth tag starts
    // the second row at y = -(3 + 20 + 5) = -28.
    EXPECT_EQ(flow.UpdateLayout(), Vec2(290, 48));
    EXPECT_EQ(flow.Subjects()[4]->Place().LocalPosition(), engine::Vec3(10, -28, 0));
    flow.SetGrids<Widget>(std::vector(1, 60), [](int, Widget&, int) {});
    // One tag gives 60 + 20 = 80, and the widget shrinks to that. Later wrapping must still go by
    // the original 300, or the four tags below would stand in a column.
    EXPECT_EQ(flow.UpdateLayout().x, 80);
    flow.SetGrids<Widget>(std::vector(4, 60), [](int, Widget&, int) {});
    EXPECT_EQ(flow.UpdateLayout(), Vec2(290, 23)) << "a short list before does not make it narrow for good";
}

TEST(ObjectObservables, ForgetWhoIsHiddenDuringAChange) {
    UiTest ui;
    Widget &slider = ui.Add<Widget>("Slider"), &preview = ui.Add<Widget>("Preview");
    ObjectObservable<float> size(1);
    std::vector<std::string> seen;
    size.Subscribe(slider.Object(), [&](float) { seen.push_back("slider"); });
    size.Subscribe(preview.Object(), [&](float) { seen.push_back("preview"); });
    // Setting the value it already has tells nobody. The next call does, starting with the latest
    // subscriber.
    size.SetValue(1);
    size.SetValue(2);
    EXPECT_THAT(seen, ElementsAre("preview", "slider"));
    // Being hidden while the value changes to 3 ends the subscription for good, so "preview"
    // misses 4 as well, though it is visible again by then.
    preview.Object().SetActive(false);
    size.SetValue(3);
    preview.Object().SetActive(true);
    size.SetValue(4);
    EXPECT_THAT(seen, ElementsAre("preview", "slider", "slider", "slider"));
}

TEST(NestedLayouts, LieAboveWhatHoldsThemUntilTheyAreUnlinked) {
    UiTest ui;
    auto& linker = *ui.Build(R"({"name": "Page", "components": {"Panel": {"Depth": 3}}, "children": [{"name": "Place",
        "components": {"Widget": {"Width": 400, "Height": 82, "Depth": 10},
            "UITitle": {"_template": "common/Tabs", "_panelDepthOffset": 2}}}]})")
                        .GetInChildren<UITitle>();
    // The strip has to lie above the page's own depth plus the offset, 3 + 2. The nested layout
    // also takes the width of 400 from the widget that holds it.
    EXPECT_EQ(ui.Get<engine::ui::Panel>("Page/Place/Tabs/Strip").Depth, 6);
    EXPECT_EQ(ui.Get<Widget>("Page/Place/Tabs").Width(), 400);
    linker.Unlink();
    // The nested objects are gone from the children after this step.
    ui.Step();
    EXPECT_TRUE(linker.Object().Children().empty());
}
}
