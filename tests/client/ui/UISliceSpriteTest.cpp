/*
 * Cuts the corners of a square picture with lines and compares the polygon that remains, then
 * tries lines that must be refused. Slices take effect on the corners with Refresh, and on the
 * drawn geometry with the next step.
 */
#include "ui/UISliceSprite.h"

#include "engine/render/Texture.h"
#include "tests/support/UiTest.h"

namespace {

using engine::Vec2;
using Corners = std::vector<Vec2>;

struct Sliced : UiTest {
    // Picture must stay declared before Slices, whose initializer adds a component to it.
    engine::ui::Sprite& Picture = Add<engine::ui::Sprite>("Picture");
    UISliceSprite& Slices = Picture.Object().AddComponent<UISliceSprite>();

    Sliced() {
        auto atlas = std::make_shared<engine::ui::Atlas>("test", std::make_shared<engine::Texture>(8, 8));
        atlas->Sprites["plate"] = {.Width = 8, .Height = 8};
        Picture.SetAtlas(atlas);
        Picture.SetSpriteName("plate");
        Picture.SetDimensions(100, 100);
        Slices.SetTarget(&Picture);
    }
};

TEST(SliceSprite, LinesCutCornersOff) {
    Sliced ui;
    ui.Slices.Refresh(true);
    EXPECT_EQ(ui.Slices.Corners(), (Corners{{50, 50}, {-50, 50}, {-50, -50}, {50, -50}}));
    // The line runs through (25, 25) at a right angle to the direction from the middle, so it is x
    // + y = 50. It meets the right edge at (50, 0) and the top edge at (0, 50).
    const Corners pentagon{{50, 0}, {0, 50}, {-50, 50}, {-50, -50}, {50, -50}};
    EXPECT_TRUE(ui.Slices.AddSlice({25, 25}));
    ui.Slices.Refresh();
    EXPECT_EQ(ui.Slices.Corners(), pentagon);
    ui.Step();
    // One quad of four vertices for each of the five corners.
    EXPECT_EQ(ui.Picture.Geo.Verts.size(), 5u * 4);

    ui.Slices.AddSlice({40, 40});
    ui.Slices.Refresh();
    EXPECT_EQ(ui.Slices.Corners(), pentagon) << "a line further out cuts nothing more";
    ui.Slices.ClearSlices();
    EXPECT_EQ(ui.Slices.Corners().size(), 4u);
}

TEST(SliceSprite, RefusesLinesThatMakeNoSense) {
    Sliced ui;
    ui.Picture.SetDimensions(101, 100);
    // Half of 101 is 50.5, so 51 lies just beyond the edge.
    EXPECT_FALSE(ui.Slices.AddSlice({51, 0})) << "outside";
    EXPECT_FALSE(ui.Slices.AddSlice({0, 0})) << "no direction";
    EXPECT_TRUE(ui.Slices.AddSlice({20, 0}));
    EXPECT_FALSE(ui.Slices.AddSlice({20, 0})) << "there already";
}
}
