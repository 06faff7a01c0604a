/*
 * Builds lists from JSON text, moves them, and checks offsets, texts and positions against sums
 * worked out by hand. Make puts a scroll component on a panel beside one node to be repeated; a
 * test then fills the list, usually lays it out with Reposition, and asks for a move. Offsets grow
 * downwards from the start of the contents, while positions have y pointing up and the top of the
 * view at 150. Stepping the ui lets animated moves, drags and anchors run on.
 */
#include <numeric>

#include <gmock/gmock.h>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Space.h"
#include "tests/support/UiTest.h"
#include "uikit/scroll/KGridInfiniteScrollView.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KInfiniteScrollView.h"
#include "uikit/scroll/KScrollView.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Label;
using engine::ui::Widget;
using testing::ElementsAre;

namespace {

// A vertical list, 200 wide and 300 high, of nodes 100 high.
class Lists : public testing::Test {
protected:
    UiTest ui;

    // The settings are pasted in behind _baseObject, so they must be empty or begin with a comma.
    // The node text holds only the components of the child that is to be repeated.
    template <class Scroll>
    Scroll& Make(const std::string& settings, const std::string& node = R"("Widget": {"Width": 200, "Height": 100})") {
        auto& object = ui.Build(
            R"({"name": "List", "components": {"Panel": {"Clip": "SoftClip", "BaseClipRegion": [0, 0, 200, 300]},
            "DragScrollView": {"ContentsPivot": "Top"}, ")" +
            std::string(Scroll::Reflection.Name) + R"(": {"_baseObject": "@node")" + settings +
            R"(}}, "children": [{"name": "Node", "id": "node", "components": {)" + node + "}}]}");
        ui.Step();
        return *object.template Get<Scroll>();
    }
    // Adding the rectangle's top to the position gives a row's upper edge. This is measured within
    // the contents, so scrolling does not change it: the first row gives 150 at any offset.
    static std::vector<float> Tops(const std::vector<Label*>& rows) {
        std::vector<float> tops;
        for (const Label* row : rows)
            tops.push_back(row->Place().LocalPosition().y + row->LocalRect().Top());
        return tops;
    }
    static std::vector<std::string> Texts(const std::vector<Label*>& rows) {
        std::vector<std::string> texts;
        for (const Label* row : rows)
            texts.push_back(row->Text());
        return texts;
    }
};
// As large as the default node, but with a text that tells which item a row holds.
constexpr const char* LabelNode = R"("Label": {"FontSize": 20, "Overflow": "Clamp", "Width": 200, "Height": 100})";

TEST_F(Lists, MoveToTheirNodesWithinTheirContents) {
    auto& list = Make<KScrollView>(R"(, "_margin": 10, "_padding": 5)");
    list.Nodes().Set(6);
    list.Reposition(true);
    // Six nodes, five gaps and one padding: 600 + 50 + 5. The view shows 300 of them, which leaves
    // 355 to scroll.
    EXPECT_EQ(list.ContentsLength(), 655);
    EXPECT_EQ(list.MaxOffset(), 355);
    EXPECT_EQ(list.Nodes()[0]->Place().LocalPosition().y, 150 - 5 - 50);
    // The padding is left out of a node's offset: 2 * (100 + 10) = 220.
    list.MoveToNode(2, true);
    EXPECT_EQ(list.CurrentOffset(), 220);
    EXPECT_EQ(list.GetCurrentNodeIndex(), 2);
    list.MoveToVisibleArea(3, true);
    EXPECT_EQ(list.CurrentOffset(), 220) << "it can be seen";
    list.MoveToVisibleArea(0, true);
    EXPECT_EQ(list.CurrentOffset(), 0);
    // An index past the end is no error; the move stops at MaxOffset.
    list.MoveToNode(99, true);
    EXPECT_EQ(list.CurrentOffset(), 355);

    list.Nodes()[0]->SetActive(false);
    list.Reposition(false);
    list.MoveToNode(1, true);
    EXPECT_EQ(list.CurrentOffset(), 0) << "hidden nodes take no room";

    int arrived = 0;
    // The second move replaces the first, whose callback is dropped; if both ran, the sum would be
    // 11. Indices still count the hidden node 0, so node 3 now begins at 2 * 110 = 220.
    list.MoveToNode(2, false, true, [&] { arrived += 1; });
    list.MoveToNode(3, false, true, [&] { arrived += 10; });
    ui.Step(2);
    EXPECT_EQ(arrived, 10);
    EXPECT_NEAR(list.CurrentOffset(), 220, 0.5f);
}

TEST_F(Lists, DoAtOnceWhatWasAskedForWhileTheyWereHidden) {
    auto& list = Make<KScrollView>("");
    list.Nodes().Set(10);
    list.Object().SetActive(false);
    list.Reposition(true);
    // Of the moves asked for while the list is inactive only the last one counts, 4 * 100. It is
    // animated, yet the list must be there as soon as it is shown, without a step.
    list.MoveToNode(1, false);
    list.MoveToNode(4, false);
    list.Object().SetActive(true);
    EXPECT_EQ(list.CurrentOffset(), 400);

    auto& opened = Make<KScrollView>(R"(, "_enableResetIndex": 3)");
    opened.Nodes().Set(10);
    // Nobody asks for a move here: being enabled is enough to go to node 3.
    opened.Object().SetActive(false);
    opened.Object().SetActive(true);
    EXPECT_EQ(opened.CurrentOffset(), 300);
}

TEST_F(Lists, RestAtWholeNodesAfterADrag) {
    auto& list = Make<KScrollView>(R"(, "_alwaysIntOffset": true)");
    list.Nodes().Set(10);
    list.Reposition(true);
    std::vector<std::string> events;
    list.DragFinishedOnFirst.Add([&] { events.push_back("first"); });
    list.DragFinshed.Add([&] { events.push_back("end"); });
    auto& view = *list.ScrollView();
    view.Press(true);
    // Pulling down at the very top leads nowhere, so the drag ends on the first node. That event
    // must come before the general one.
    view.Drag({0, -20});
    view.Press(false);
    EXPECT_THAT(events, ElementsAre("first", "end"));
    ui.Step(1);
    view.Press(true);
    // Five pulls of 24 make 120, which is nearer to node 1 at 100, yet the flick must end at node
    // 2.
    for (int i = 0; i < 5; ++i) {
        view.Drag({0, 24});
        ui.Step();
    }
    view.Press(false);
    ui.Step(2);
    EXPECT_NEAR(list.CurrentOffset(), 200, 1) << "a flick goes on to the next node";
}

TEST_F(Lists, OfAnyLengthUseAFewNodesAgainAndAgain) {
    auto& list = Make<KInfiniteScrollView>("", LabelNode);
    int made = 0;
    // The first callback runs again whenever a row gets another item, the second once for each
    // node made. That is how the limit of 8 nodes for 1000 items can be checked below.
    auto& view = list.Initialize<int, Label>([](Label& row, int number) { row.SetText(std::to_string(number)); },
                                             [&](Label&) { ++made; });
    std::vector<int> numbers(1000);
    std::iota(numbers.begin(), numbers.end(), 0);
    view.SetList(numbers);
    list.Reposition(true);
    EXPECT_THAT(Texts(view.List()), ElementsAre("0", "1", "2"));
    EXPECT_EQ(list.MaxOffset(), 99'700);
    // The offsets cut through rows, jump far, step back a little and touch both ends, so rows have
    // to be reused in both directions.
    for (const float offset : {50.0f, 130.0f, 5000.0f, 4910.0f, 99'700.0f, 250.0f, 0.0f}) {
        list.MoveTo(offset, true);
        const auto rows = view.List();
        const int first = static_cast<int>(offset) / 100;
        ASSERT_EQ(rows.front()->Text(), std::to_string(first)) << offset;
        EXPECT_EQ(view.IndexOf(*rows[1]), first + 1);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            EXPECT_EQ(rows[i]->Text(), std::to_string(first + static_cast<int>(i))) << offset;
            EXPECT_FLOAT_EQ(Tops(rows)[i], 150 - 100 * static_cast<float>(first + static_cast<int>(i))) << offset;
        }
    }
    EXPECT_LE(made, 8);

    // Hidden and shown again, a tap still finds its item.
    list.MoveTo(700, true);
    list.Object().SetActive(false);
    list.Object().SetActive(true);
    EXPECT_EQ(view.IndexOf(*view.List()[1]), 8);
    // An empty list gives up its rows at once, without a Reposition.
    view.SetList({});
    EXPECT_TRUE(view.List().empty());
}

TEST_F(Lists, MeasureTheirRowsWhenTheyComeIntoView) {
    auto& list = Make<KInfiniteScrollView>(R"(, "_isDynamicSize": true, "_margin": 10)", LabelNode);
    int bound = 0;
    // Each item is its own height. It has to be set while the row is being bound, since the list
    // learns the size of a row from the row itself.
    auto& view = list.Initialize<int, Label>([&](Label& row, int height) {
        row.SetText(std::to_string(height));
        row.SetHeight(height);
        ++bound;
    });
    std::vector<int> heights(20, 90);
    heights[1] = 190;
    view.SetList(heights);
    list.Reposition(true);
    EXPECT_LE(bound, 6) << "only what is in view";
    // Row 1 begins at 150 - 100 = 50 and takes 190 + 10, which ends at -150, exactly the lower
    // edge of the view. Row 2 would only touch that edge, so it is not there.
    EXPECT_THAT(Tops(view.List()), ElementsAre(150, 50));
    // The length is unknown until the last row has been measured; up to then the limit is
    // practically endless.
    EXPECT_GT(list.MaxOffset(), 1e30f);
    list.MoveToNode(19, true);
    // Node 19 itself begins at 2000, but the contents end at 2100, the last gap included, so the
    // move stops at 1800.
    EXPECT_EQ(list.CurrentOffset(), 20 * 100 + 100 - 300) << "the end is in view, not an empty place";
    EXPECT_EQ(list.GetNodeOffset(2), 300);
    EXPECT_EQ(list.GetNodeSize(1), 190);
}

TEST_F(Lists, FillTheirRowsWithEqualCells) {
    const char* cell = R"("Label": {"FontSize": 20, "Overflow": "Clamp", "Width": 60, "Height": 90})";
    // Here _margin lies between the cells of a row and _rowMargin between rows. In the
    // KGridScrollView below it is the other way round.
    auto& grid = Make<KGridInfiniteScrollView>(R"(, "_margin": 10, "_rowMargin": 20)", cell);
    auto& view = grid.Initialize<int, Label>([](Label& row, int number) { row.SetText(std::to_string(number)); });
    std::vector<int> numbers(100);
    std::iota(numbers.begin(), numbers.end(), 0);
    view.SetList(numbers);
    grid.Reposition(true);
    EXPECT_EQ(view.RowItemCount(), 3);  // 210 / 70
    EXPECT_EQ(grid.GetNodeSize(0), 90);
    grid.MoveToNode(7, true);
    // Item 7 is in row 7 / 3 = 2, and a row takes 90 + 20. The rows in view therefore start with
    // item 2 * 3 = 6.
    EXPECT_EQ(grid.CurrentOffset(), 220);
    EXPECT_EQ(view.List().front()->Text(), "6");
    EXPECT_FLOAT_EQ(Tops(view.List()).front(), 150 - 220);

    auto& plain = Make<KGridScrollView>(R"(, "_margin": 20, "_rowMargin": 10, "_rowPivot": 0.5)", cell);
    plain.Nodes().Set(5);
    plain.Reposition(true);
    EXPECT_EQ(plain.GridSize(), Vec2(60, 90));
    // Five nodes make a row of three and a row of two: 2 * 90 + 20.
    EXPECT_EQ(plain.ContentsLength(), 200);
    EXPECT_EQ(plain.Nodes()[3]->Place().LocalPosition(), Vec3(-35, 150 - 110 - 45, 0)) << "two of three, in the middle";
}
TEST_F(Lists, LieOnTheCellsOfTheirBackground) {
    ui.Build(R"({"name": "Page", "id": "page", "components": {"Widget": {"Width": 240, "Height": 300}}, "children": [
        {"name": "Back", "id": "back", "components": {"ScrollViewGridBackground": {"_scrollView": "@list", "_separatorSprite": "@line"},
            "Panel": {"Anchoring": "EveryFrame", "Anchor": {"to": "@page", "left": 0, "right": 0, "bottom": 0, "top": 0}}},
         "children": [{"name": "Line", "id": "line", "components": {"Sprite": {"Width": 2, "Height": 2}}}]},
        {"name": "List", "id": "list", "components": {"DragScrollView": {"ContentsPivot": "Top"},
            "Panel": {"Clip": "SoftClip", "Anchoring": "EveryFrame",
                "Anchor": {"to": "@page", "left": 0, "right": 0, "bottom": 0, "top": 0}},
            "KGridScrollView": {"_baseObject": "@node", "_gridBackground": "@back"}},
         "children": [{"name": "Node", "id": "node", "components": {"Widget": {"Width": 60, "Height": 90}}}]}]})");
    auto& list = ui.Get<KGridScrollView>("Page/List");
    list.Nodes().Set(40);
    list.Reposition(true);
    const auto cellsBetween = [&] {  // whole ones, if the first node fills a cell
        const Vec3 corner(list.Nodes()[0]->Get<Widget>()->LocalRect().Min(), 0);
        // The description above has no Grid; it comes into being below Back at run time. A corner
        // that is whole cells away from its origin lies on the lines.
        return Vec2(engine::ui::Convert(corner, list.Nodes()[0], &ui.Find("Page/Back/Grid"))) / list.GridSize();
    };
    for (const float offset : {0.0f, 35.0f, 400.0f}) {
        list.MoveTo(offset, true);
        ui.Step();
        EXPECT_EQ(cellsBetween(), glm::round(cellsBetween())) << offset;
    }
    // A width of 330 holds five and a half cells and 500 is no multiple of 90, so the grid cannot
    // stay right by luck.
    ui.Get<Widget>("Page").SetWidth(330);
    ui.Get<Widget>("Page").SetHeight(500);
    ui.Step(0.1);
    EXPECT_EQ(cellsBetween(), glm::round(cellsBetween())) << "the page has grown";
}
}
