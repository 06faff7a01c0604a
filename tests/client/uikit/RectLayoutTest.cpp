/*
 * Tests the layout component that places widgets in rows and stacks. Lay builds an area with three
 * widgets from JSON fragments and runs one layout pass, and Place reads a widget's result back as
 * text to compare. The area's pivot is its top left corner and y points up, so places inside it
 * have a negative y. The tests cover fixed, weighted and proportional sizes, alignment, nested
 * groups, hidden widgets, padding, and a pass without given room.
 */
#include "engine/text/Concat.h"
#include "tests/support/UiTest.h"
#include "uikit/RectLayout.h"

namespace {

using engine::Concat;
using engine::Vec2;

// Lays out three widgets, A, B and C, of 100 x 40, in a parent of 300 x 400. An item is given by its arguments.
class RectLayouts : public testing::Test {
protected:
    // Gives "x y widthxheight", where x and y are the lower left corner in the area's space. The
    // widget's own rectangle is added to its position so that its pivot doesn't matter.
    std::string Place(const char* name) {
        const auto& widget = ui.Get<engine::ui::Widget>(Concat("Area/", std::string_view(name)));
        const engine::Rect area = widget.LocalRect();
        const engine::Vec3& at = widget.Place().LocalPosition();
        return Concat(at.x + area.X, ' ', at.y + area.Y, ' ', area.Width, 'x', area.Height);
    }
    void Lay(const std::string& layout, const std::string& items) {
        const char* const widget = R"({"name": "%", "components": {"Widget": {"Width": 100, "Height": 40}}})";
        std::string children;
        // Index 10 is where the % stands in the template, so changing the text before it means
        // changing this number too.
        for (const char* name : {"A", "B", "C"})
            children += Concat(children.empty() ? "" : ",", std::string(widget).replace(10, 1, name));
        area = &ui.Build(
            Concat(R"({"name": "Area", "components": {"Widget": {"Width": 300, "Height": 400, "Pivot": "TopLeft"},
            "RectLayoutComponent": {"_landspace": {"_layout": {)",
                   layout, R"(}, "_items": [)", items, R"(]}}}, "children": [)", children, "]}"));
        size = area->Get<RectLayoutComponent>()->UpdateLayout();
    }

    UiTest ui;
    engine::SceneObject* area = nullptr;
    Vec2 size{0};
};

TEST_F(RectLayouts, StackItemsAndFitTheirHeight) {
    Lay(R"("OverrideHeight": true)", R"({"Widget": "@self/A", "Argument": {"Spacing": {"End": 10}}},
        {"Widget": "@self/B", "Argument": {"Size": {"Value": 80}, "Breadth": {"Type": "Ratio", "Value": 1}}},
        {"Widget": "@self/C", "Argument": {"PositionType": 1}})");
    // The height is 40 + 10 for A and its spacing, 80 for B and 40 for C. B ends at -(50 + 80) =
    // -130 and its ratio of 1 fills the width of 300. C is centred: (300 - 100) / 2 = 100.
    EXPECT_EQ(size, Vec2(300, 170));
    EXPECT_EQ(Place("A"), "0 -40 100x40");
    EXPECT_EQ(Place("B"), "0 -130 300x80");
    EXPECT_EQ(Place("C"), "100 -170 100x40");
}

TEST_F(RectLayouts, ShareWhatIsLeftByWeight) {
    Lay(R"("Direction": "Horizontal")", R"({"Widget": "@self/A", "Argument": {}},
        {"Widget": "@self/B", "Argument": {"Size": {"Type": "Weight", "Value": 1}, "Breadth": {"Value": -20}}},
        {"Widget": "@self/C", "Argument": {"Size": {"Type": "Weight", "Value": 3}, "PositionType": 2}})");
    // A takes 100 of 300, and the remaining 200 are split 1 to 3 into 50 and 150. B's negative
    // breadth is taken off the full height, 400 - 20 = 380, while C is aligned to the lower end at
    // -400.
    EXPECT_EQ(Place("B"), "100 -380 50x380");
    EXPECT_EQ(Place("C"), "150 -400 150x40");
}

TEST_F(RectLayouts, NestRowsInStacksAndLeaveOutWhatIsHidden) {
    // An item without a widget opens a group, and the items after it with Depth 1 belong to it.
    // Inside the stack this group is a row, so A and B stand side by side and C goes below.
    const char* const items = R"({"Argument": {}}, {"Widget": "@self/A", "Argument": {"Depth": 1}},
        {"Widget": "@self/B", "Argument": {"Depth": 1}}, {"Widget": "@self/C", "Argument": {}})";
    Lay(R"("OverrideHeight": true)", items);
    EXPECT_EQ(Place("B"), "100 -40 100x40");
    EXPECT_EQ(Place("C"), "0 -80 100x40");
    ui.Find("Area/A").SetActive(false);
    // B moves up to A's place, and the height stays at 80: one row and C.
    EXPECT_EQ(area->Get<RectLayoutComponent>()->UpdateLayout().y, 80);
    EXPECT_EQ(Place("B"), "0 -40 100x40");
}

TEST_F(RectLayouts, AreAsLargeAsTheirGroupsNeedWhenTheirRoomIsOpen) {
    Lay("", R"({"Argument": {"Size": {"Type": "Weight", "Value": 1}, "Breadth": {"Type": "Ratio", "Value": 1}}},
        {"Widget": "@self/A", "Argument": {"Depth": 1}}, {"Widget": "@self/B", "Argument": {"Depth": 1}})");
    // With no room given there is nothing to share by weight or ratio, so the size comes from the
    // content: 100 + 100 wide and 40 high.
    EXPECT_EQ(area->Get<RectLayoutComponent>()->UpdateLayout(0, 0), Vec2(200, 40));
    EXPECT_EQ(Place("B"), "100 -40 100x40");
}

TEST_F(RectLayouts, KeepPaddedWidgetsAtTheirSize) {
    Lay(R"("OverrideHeight": true)",
        R"({"Widget": "@self/A", "Argument": {"Padding": {"Left": 10, "Right": 10, "Top": 5, "Bottom": 5}}})");
    // Repeated passes must not add the padding to the widget, or take it off, again and again. A
    // keeps 100x40, and the area is 5 + 40 + 5 = 50 high.
    for (int pass = 0; pass < 3; ++pass)
        area->Get<RectLayoutComponent>()->UpdateLayout();
    EXPECT_EQ(Place("A"), "10 -45 100x40");
    EXPECT_EQ(ui.Get<engine::ui::Widget>("Area").Height(), 50);
}

TEST_F(RectLayouts, PlaceTheirContentByThePivotButNotWhatIsAligned) {
    Lay(R"("Pivot": "Center")", R"({"Widget": "@self/A", "Argument": {}},
        {"Widget": "@self/B", "Argument": {"PositionType": 2}})");
    // The stack is 80 high and centred in 400, so it runs from -160 to -240. Across the stack A is
    // centred at 100, while B keeps its own alignment to the right: 300 - 100 = 200.
    EXPECT_EQ(Place("A"), "100 -200 100x40");
    EXPECT_EQ(Place("B"), "200 -240 100x40");
}
}
