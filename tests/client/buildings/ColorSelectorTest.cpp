/*
 * Taps through the colour palette as a player would and checks that the selector remembers a
 * choice for each tab. Colours and tabs are clicked through their scene paths; the callback
 * collects what was chosen, and the marker object shows which colour of the open tab is picked.
 */
#include <gmock/gmock.h>

#include "buildings/drawing/ColorSelectorWidget.h"
#include "engine/ui/TouchHandler.h"
#include "tests/support/UiTest.h"

namespace {

TEST(ColorSelectors, KeepAColourForEachPalette) {
    UiTest ui;
    auto& selector = *ui.Load("common/Palette").Get<ColorSelectorWidget>();
    const engine::Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
    std::vector<std::pair<int, engine::Color>> chosen;
    // Both tabs start with red chosen, though the second palette holds only blue, which is what
    // makes the marker vanish there.
    selector.Set({{red, green}, {blue}}, {red, red}, {"wood", "flag"}, 0,
                 [&](int tab, const engine::Color& color) { chosen.emplace_back(tab, color); });
    const auto tap = [&](const char* path) { engine::ui::EventListener::Get(ui.Find(path)).OnClick(); };
    const engine::SceneObject& marker = ui.Find("Palette/Area/Scroll/Picked");
    tap("Palette/Area/Scroll/Color_1");
    EXPECT_TRUE(marker.OwnActive());
    ui.Get<ColorSelectorTab>("Palette/Tabs/Tab_1").OnClick();
    EXPECT_FALSE(marker.OwnActive()) << "red is not in this palette";
    tap("Palette/Area/Scroll/Color_0");
    // The callback gets the tab along with the colour: Color_1 of tab 0 is green, Color_0 of tab 1
    // is blue. Changing tabs must not report anything.
    EXPECT_THAT(chosen, testing::ElementsAre(std::pair(0, green), std::pair(1, blue)));
    ui.Get<ColorSelectorTab>("Palette/Tabs/Tab_0").OnClick();
    // Going back shows the marker on green again, so the pick in tab 1 has not overwritten the one
    // in tab 0.
    EXPECT_EQ(marker.Place().LocalPosition(), ui.Find("Palette/Area/Scroll/Color_1").Place().LocalPosition());
}
}
