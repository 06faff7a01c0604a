/*
 * Checks that tags made after one pattern widget are laid out in rows and that the layout returns
 * where the next thing may start.
 */
#include "items/info/ItemTagControlList.h"

#include "tests/support/UiTest.h"

namespace {

TEST(ItemTagLists, StandInRows) {
    UiTest ui;
    auto& pattern = ui.Add<engine::ui::Widget>("Tag");
    pattern.SetDimensions(50, 20);
    ItemTagControlList tags;
    tags.SetBase(&pattern.Object());
    tags.Init();
    EXPECT_EQ(tags.UpdateLayout({10, 5, 0}, 2), engine::Vec3(10, 5, 0));
    tags.Set(3);
    // Three tags, two to a row, fill two rows of 20, so y goes from 5 down to -35.
    EXPECT_EQ(tags.UpdateLayout({10, 5, 0}, 2), engine::Vec3(10, -35, 0));
    EXPECT_EQ(tags[1]->Place().LocalPosition(), engine::Vec3(60, 5, 0));
    EXPECT_EQ(tags[2]->Place().LocalPosition(), engine::Vec3(10, -15, 0));
    tags.Show(false);
    EXPECT_FALSE(tags[2]->OwnActive());
}
}
