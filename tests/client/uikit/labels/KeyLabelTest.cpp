/*
 * Tests a row with a key on the left and a value on the right: how wide it wants to be, and how
 * the two labels wrap when the row is narrower. The margin between them counts when both have
 * text.
 */
#include "engine/ui/Label.h"
#include "tests/support/UiTest.h"
#include "uikit/labels/KeyValueLabel.h"

namespace {

using engine::ui::Label;

TEST(KeyValueRows, KeepTheirPaddingsAndWrapWhatIsTooLong) {
    UiTest ui;
    auto& row = *ui.Build(R"({"components": {"Widget": {"Width": 300, "Height": 40},
            "KeyValueLabel": {"_keyLabel": "@self/Key", "_valueLabel": "@self/Value", "_keyValueMargin": 8}},
        "children": [{"name": "Key", "at": [-140, 10, 0], "components": {"Label": {"Text": "k", "FontSize": 20, "Pivot": "TopLeft"}}},
                     {"name": "Value", "at": [140, 10, 0], "components": {"Label": {"Text": "v", "FontSize": 20, "Pivot": "TopRight"}}}]})")
                     .Get<KeyValueLabel>();
    auto& key = ui.Get<Label>("Key");
    auto& value = ui.Get<Label>("Value");

    // Letters are 10 wide here.
    row.Set("twelve chars", "twenty chars, one by");
    // The labels are set 10 in from the edges of the 300 wide row, which adds 20, and 8 is the
    // margin.
    EXPECT_EQ(row.GetPreferredSize().x, 120 + 200 + 20 + 8);
    row.UpdateLayout(300);
    // The row wants 348 but gets 300, so the value wraps in the remaining 152 while the key keeps
    // its place.
    EXPECT_EQ(value.WrapWidth(), 300 - 120 - 20 - 8);
    EXPECT_EQ(key.Place().LocalPosition().x, -140);
    EXPECT_GT(row.Widget()->Height(), 50) << "as high as two lines";

    row.Set("", "value");
    EXPECT_EQ(row.GetPreferredSize().x, 50 + 20) << "no margin beside nothing";

    const std::string longText(40, 'a');
    // Either text would be 400 wide, so neither can keep its full width, and neither may be
    // squeezed to almost nothing.
    row.Set(longText, longText);
    EXPECT_LE(row.GetPreferredSize(300).x, 300) << "both give way";
    EXPECT_GT(key.WrapWidth(), 100);
    EXPECT_GT(value.WrapWidth(), 100);
}
}
