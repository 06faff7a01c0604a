/*
 * Tests three small UI helpers that have nothing to do with each other: a gauge that writes a
 * value as text and as a width, a touch area that passes a drag on to one of two scroll views, and
 * a pool that reuses nodes for a changing list. Each test builds its own scene and reads the
 * result from the scene's objects.
 */
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Sprite.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/ChildPooling.h"
#include "ui/UICrossDragScrollView.h"
#include "ui/UIGaugeWithPercentage.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;

TEST(Gauges, ShowTheirValueAsNumberAndLength) {
    UiTest ui;
    ui.Build(R"({"name": "Gauge", "components": {"UIGaugeWithPercentage":
        {"_progressPctText": "@text", "_progressGaugeFrame": "@frame", "_progressGaugeContent": "@fill", "padding": 5}},
        "children": [{"id": "text", "name": "Text", "components": {"Label": {}}},
                     {"id": "frame", "name": "Frame", "components": {"Sprite": {"Width": 200}}},
                     {"id": "fill", "name": "Fill", "components": {"Sprite": {}}}]})");
    auto& gauge = ui.Get<UIGaugeWithPercentage>("Gauge");
    const auto shown = [&] {
        return ui.PrintedText("Text") + ' ' + std::to_string(ui.Get<engine::ui::Widget>("Fill").Width());
    };
    // The frame of 200 less a padding of 5 on both sides leaves 190. 0.456 * 190 = 86.64 is cut to
    // 86, while the text is rounded to 46%.
    gauge.SetGaugeAsPct(0.456);
    EXPECT_EQ(shown(), "46% 86");
    gauge.SetGauge(3, 4);
    EXPECT_EQ(shown(), "3/4 142");
    // A maximum of zero must give an empty bar, not a division by zero. The text keeps the
    // fraction.
    gauge.SetGauge(2.5, 0);
    EXPECT_EQ(shown(), "2.5/0 0");
}

// Two lists, one in the other, scroll one at a time.
TEST(CrossDrag, KeepsToTheDirectionInWhichItBegan) {
    UiTest ui;
    ui.Build(R"({"name": "Lists", "children": [
        {"id": "h", "name": "H", "components": {"Panel": {"Clip": "SoftClip"}, "DragScrollView": {"Movement": "Horizontal"}}},
        {"id": "v", "name": "V", "components": {"Panel": {"Clip": "SoftClip"}, "DragScrollView": {"Movement": "Vertical"}}},
        {"name": "Touch", "components": {"UICrossDragScrollView": {"hScrollView": "@h", "vScrollView": "@v"}}}]})");
    for (const char* name : {"H", "V"}) {
        ui.Get<engine::ui::Panel>(name).SetBaseClipRegion({0, 0, 100, 100});
        // The contents are far larger than the clip region of 100 x 100, so both views have room
        // to move.
        ui.Get<engine::ui::DragScrollView>(name).SetBounds(engine::Rect{-500, -500, 1000, 1000});
    }
    auto& touch = ui.Get<UICrossDragScrollView>("Touch");
    const auto hasMoved = [&](const char* name) { return ui.Find(name).Place().LocalPosition() != engine::Vec3(0); };
    touch.OnPress(true);
    // More sideways than upwards, so the horizontal view gets the whole drag. The next move is
    // purely vertical and still must not reach the other view.
    touch.OnDrag({5, 3});
    touch.OnDrag({0, 50});
    EXPECT_TRUE(hasMoved("H"));
    EXPECT_FALSE(hasMoved("V"));
    // Letting go ends the choice, and the next press chooses anew. With equal parts, 3 and 3, the
    // vertical view is taken.
    touch.OnPress(false);
    touch.OnPress(true);
    touch.OnDrag({3, 3});
    EXPECT_TRUE(hasMoved("V"));
}

class Row : public engine::Component {
public:
    std::string Text;
    // Tells which template a node was made from, even through a pointer to Row.
    virtual char Kind() const { return 'a'; }
    REFLECTED_COMPONENT(Row)
};
REFLECT_COMPONENT(Row, engine::Component, FIELDS(Text), CALLS())
class Heading : public Row {
public:
    char Kind() const override { return 'h'; }
    REFLECTED_COMPONENT(Heading)
};
REFLECT_COMPONENT(Heading, Row, FIELDS(), CALLS())

TEST(Pooling, KeepsNodesForThingsOfTheirKind) {
    TestApp app;
    engine::SceneObject& parent = app.Objects().Create("List");
    // The templates lie outside the list's parent, so they do not turn up among its children.
    Row& row = app.Objects().Create("Row").AddComponent<Row>();
    Heading& heading = app.Objects().Create("Heading").AddComponent<Heading>();
    // Kept across the calls of show, as the pool takes its spare nodes from here.
    std::vector<Row*> nodes;
    const auto show = [&](const std::string& kinds) {
        UIUtility::DoPoolAsMethod(
            nodes, kinds, parent, [&](char kind) -> Row* { return kind == 'h' ? &heading : &row; },
            [](Row& node, char kind, int) { EXPECT_EQ(node.Kind(), kind); });
        std::string active;
        // One sign for each child in its order, with a dash for a node that is kept but switched
        // off.
        for (const engine::SceneObject* child : parent.Children())
            active += child->IsActive() ? child->Get<Row>()->Kind() : '-';
        return active;
    };
    EXPECT_EQ(show("haa"), "haa");
    // Nodes are matched by kind, so the heading moves behind the rows instead of being handed to a
    // row.
    EXPECT_EQ(show("aah"), "aah");
    EXPECT_EQ(show("aa"), "aa-");
    // Three nodes exist by now. The spare heading is used again and only one more is made, as the
    // four dashes of the empty list confirm.
    EXPECT_EQ(show("hhaa"), "hhaa");
    EXPECT_EQ(show(""), "----");
}
}
