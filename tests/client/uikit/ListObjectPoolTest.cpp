/*
 * Fills a list from one template row and checks which nodes are shown, kept, moved and laid out.
 * The pool creates nodes on demand and hides surplus ones instead of destroying them, so Count
 * tells how many are in use and not how many exist. Most layout checks compare distances between
 * nodes, which follow from a row size of 100 x 20.
 */
#include "engine/ui/Sprite.h"
#include "tests/support/UiTest.h"
#include "ui/UIUtility.h"
#include "uikit/ListObjectPool.h"

namespace {

using engine::ui::Sprite;
using testing::ElementsAre;

class ListPool : public testing::Test {
protected:
    ListPool() {
        Sprite& row = ui.Add<Sprite>("Row", &list);
        row.SetDimensions(100, 20);
        pool.SetBase(&row);
    }
    std::vector<std::string> Shown() const {
        std::vector<std::string> names;
        for (const engine::SceneObject* child : list.Children())
            if (child->OwnActive())
                names.push_back(child->Name);
        return names;
    }

    UiTest ui;
    // Made with ui, so it has to be declared after it.
    engine::SceneObject& list = ui.Add<engine::ui::Widget>("List").Object();
    ListObjectPool<Sprite> pool;
};

TEST_F(ListPool, KeepsSurplusNodesForLater) {
    int initialized = 0;
    pool.Init([&](Sprite&) { ++initialized; });
    pool.Set(3);
    EXPECT_THAT(Shown(), ElementsAre("Row_0", "Row_1", "Row_2"));
    pool.Set(1);
    EXPECT_THAT(Shown(), ElementsAre("Row_0"));
    pool.BeginLoad();
    // The first three calls take existing nodes and the fourth creates one, which brings the
    // initializations to 3 + 1 = 4. What is fetched stays hidden until EndLoad.
    for (int i = 0; i < 4; ++i)
        pool.GetNext();
    EXPECT_THAT(Shown(), ElementsAre("Row_0"));
    pool.EndLoad();
    EXPECT_EQ(pool.Count(), 4);
    EXPECT_EQ(initialized, 4);
}

TEST_F(ListPool, MayUseItsTemplateAsFirstNode) {
    pool.SetUseBase(true);
    pool.Set(2);
    EXPECT_THAT(Shown(), ElementsAre("Row", "Row_1"));
}

TEST_F(ListPool, LaysOutCopiesOfAnAnchoredTemplate) {
    auto& row = *pool.BaseObject()->Get<Sprite>();
    row.Anchor.Bottom.Set(&list, 0, 8);
    pool.SetUseBase(true);
    pool.Set(2);
    // The distance between neighbours is the row's width plus the gap, 100 + 10 = 110, and must
    // survive the step although the template is anchored.
    pool.Reposition({1, 0, 0}, 10);
    ui.Step();
    EXPECT_EQ(pool[1]->Place().LocalPosition(), pool[0]->Place().LocalPosition() + engine::Vec3(110, 0, 0));
}

TEST_F(ListPool, KeepsItsRowWhenTheScreenTurns) {
    auto& row = *pool.BaseObject()->Get<Sprite>();
    row.Anchor.Right.Set(&list, 1, 0);
    pool.SetUseBase(true);
    pool.Set(2);
    pool.Reposition({-1, 0, 0}, 10);
    list.Get<engine::ui::Widget>()->SetDimensions(900, 200);
    // The right anchor follows the wider list, so both rows may move, but the copy has to keep its
    // 110 to the left of the first.
    engine::ui::UpdateAnchorsBelow(list);
    EXPECT_EQ(pool[1]->Place().LocalPosition(), pool[0]->Place().LocalPosition() - engine::Vec3(110, 0, 0));
}

TEST_F(ListPool, RemovesNodesInUseAlone) {
    pool.Set(3);
    Sprite* first = pool[0];
    // The removed node goes behind those in use, from index 0 to 2. It can still be reached there,
    // but removing it again does nothing. Index 3 was never created and throws.
    pool.Remove(0);
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_EQ(pool[2], first);
    pool.Remove(2);
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_FALSE(pool.Swap(0, 9));
    EXPECT_THROW(pool[3], std::out_of_range);
}

TEST_F(ListPool, StacksTheVisibleNodes) {
    pool.Set(3);
    const int widths[] = {100, 50, 80};
    for (int i = 0; i < 3; ++i)
        pool[i]->SetDimensions(widths[i], 20);
    pool[1]->Object().SetActive(false);
    // The hidden node takes no room and no gap: 100 + 4 + 80 = 184. The first row reaches from -50
    // to 50, so the third begins at 54.
    EXPECT_EQ(pool.Reposition({1, 0, 0}, 4), 184);
    EXPECT_EQ(UIUtility::GetPosition(*pool[0], {0, 0.5f}).x, -50);
    EXPECT_EQ(UIUtility::GetPosition(*pool[2], {0, 0.5f}).x, 54);
}

TEST_F(ListPool, GridsFillTheirBreadthAndPlaceAShortLastRow) {
    pool.Set(7);
    std::vector<engine::ui::Widget*> nodes(pool.begin(), pool.end());
    // Five nodes of 100 with four gaps of 10 would need 540, so they shrink to (500 - 40) / 5 = 92
    // and stand 102 apart. The last row has two of five places filled; the pivot of 0.5 moves it
    // by half of the three free ones, 1.5 * 102.
    const auto grid = UIUtility::WidgetsGridReposition(
        nodes, {.Breadth = 500, .NodeSize = {100, 20}, .RowMargin = 10, .ColMargin = 0, .RowPivot = 0.5f});
    EXPECT_EQ(grid.RowItemCount, 5);
    EXPECT_NEAR(grid.RowSize, 92, 0.01f);
    EXPECT_NEAR(pool[5]->Place().LocalPosition().x - pool[0]->Place().LocalPosition().x, 1.5f * 102, 0.01f);
}
}
