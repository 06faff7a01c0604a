/*
 * Tests the standard popups and two selectors built on the same parts. The fixture loads the
 * popups on one screen; a test finds its popup by type, fills it, shows it, presses buttons by
 * their text and compares what the callbacks wrote into answers. Popups are reused between
 * questions, so several tests open one twice to see that old arguments and callbacks are gone. The
 * selector popup and the number stepper are built from JSON without that screen.
 */
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "items/NumberInputPopup.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/IntSelector.h"
#include "uikit/SelectableButton.h"
#include "uikit/SelectionMarker.h"
#include "uikit/popups/ConfirmPopup.h"
#include "uikit/popups/GenericSelector.h"
#include "uikit/popups/LineTooltip.h"
#include "uikit/popups/MenuTooltip.h"
#include "uikit/popups/SelectorPopupBase.h"
#include "uikit/popups/SimpleTextListPopup.h"
#include "uikit/popups/StringSelector.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using testing::ElementsAre;

namespace {

class StandardPopups : public testing::Test {
protected:
    ScreenTest ui{{{"popups/ConfirmPopup", ""},
                   {"popups/GenericSelector", ""},
                   {"popups/LineTooltip", ""},
                   {"popups/MenuTooltip", ""},
                   {"popups/NumberInputPopup", ""},
                   {"popups/SimpleTextListPopup", ""},
                   {"popups/StringSelector", ""},
                   {"popups/TextInputPopup", ""},
                   {"popups/WidgetTooltipControl", ""}}};
    std::vector<std::string> answers;

    // The text is copied into the callback because a popup may call it long after the caller's
    // string is gone.
    std::function<void()> Answer(std::string text) {
        return [this, text] { answers.push_back(text); };
    }
    // Clicks the first button with that text. FAIL ends just this helper, so the test goes on
    // after a missing button and is marked as failed.
    void Press(const TooltipBase& popup, std::string_view text) {
        for (SelectableButton* button : popup.Object().GetAllInChildren<SelectableButton>())
            if (button->Text() == text)
                return button->OnClick();
        FAIL() << "no button says " << text;
    }
    // Runs before ui is destroyed, so that an error logged during a test fails it even when its
    // other checks hold.
    ~StandardPopups() override { EXPECT_EQ(ui.App.Log.Errors(), 0); }
};

TEST_F(StandardPopups, AQuestionIsAnsweredOnceWhateverEndsIt) {
    auto& popup = *UIManager::FindScript<ConfirmPopup>();
    const auto ask = [&](const std::string& name) {
        // A button without a text or a callback is added in the middle, and the ones around it
        // must still work.
        popup.AddButton({"yes", true}, Answer(name + " yes")).AddButton("", {}).AddButton("no", Answer(name + " no"));
        return popup.OnCancel(Answer(name + " cancelled")).Show(name, 5);
    };
    EXPECT_TRUE(ask("a"));
    EXPECT_FALSE(ask("b")) << "one at a time";
    Press(popup, "no");
    EXPECT_TRUE(ask("c"));
    ui.Step(6);
    // The refused question b is told at once that it is cancelled, before a is answered, and must
    // leave a's callbacks alone. Then c runs out of its 5 s during the step of 6, which counts as
    // a cancel.
    EXPECT_THAT(answers, ElementsAre("b cancelled", "a no", "c cancelled"));
}

TEST_F(StandardPopups, AChoiceIsToldWhenItChanged) {
    auto& popup = *UIManager::FindScript<GenericSelector>();
    const auto open = [&] {
        // The popup keeps its arguments between openings, so without this the second opening would
        // add its items to the old ones.
        popup.ResetArguments();
        for (int i = 0; i < 30; ++i)
            popup.AddItem(std::to_string(i));
        popup.DefaultSelectedIndex(20);
        popup.SetSelected([&](int index) { answers.push_back(std::to_string(index)); });
        popup.Show(engine::Vec2(0));
        ui.Step();
    };
    open();
    const auto items = popup.Object().GetAllInChildren<GenericSelectorItem>();
    // Item 20 of 30 is looked for among the items that exist after one step, so the list has to
    // open at the chosen one rather than at its top.
    EXPECT_TRUE(std::any_of(items.begin(), items.end(), [](const GenericSelectorItem* item) {
        return item->Object().GetInChildren<engine::ui::Label>()->Text() == "20";
    })) << "the one that holds now can be seen";
    Press(popup, "확인");
    open();
    for (GenericSelectorItem* item : popup.Object().GetAllInChildren<GenericSelectorItem>())
        if (item->Object().GetInChildren<engine::ui::Label>()->Text() == "19")
            item->OnClick();
    Press(popup, "확인");
    // The first confirmation left 20 as it was and told nothing, so the only answer is the change
    // to 19.
    EXPECT_THAT(answers, ElementsAre("19"));
}

TEST_F(StandardPopups, AmountsStayWithinTheirGreatest) {
    auto& popup = *UIManager::FindScript<NumberInputPopup>();
    std::int64_t amount = 0;
    popup.Show(
        1500, NumberInputPopup::Currency::TStone, "?", [&](std::int64_t value) { amount = value; }, 99'999'999);
    // Keys append to the amount given: 1500 becomes 15007, then 1500700, then 15007009. The last 9
    // would make 150070099, which is cut to 99999999, and the arrow removes one digit: 9999999.
    for (const char* key : {"7", "00", "9", "9"})
        Press(popup, key);
    Press(popup, "←");
    Press(popup, "확인");
    EXPECT_EQ(amount, 9'999'999);
    popup.Show(
        std::numeric_limits<std::int64_t>::max() / 5, {}, "?", [&](std::int64_t value) { amount = value; },
        std::numeric_limits<std::int64_t>::max());
    Press(popup, "00");
    Press(popup, "확인");
    EXPECT_EQ(amount, std::numeric_limits<std::int64_t>::max());
}

TEST_F(StandardPopups, TextsComeAsTyped) {
    auto& popup = *UIManager::FindScript<TextInputPopup>();
    popup.Show([&](const std::string& text) { answers.push_back(text); }, "name?", "old");
    ui.Step();
    auto& input = *popup.Object().GetInChildren<engine::ui::TextInput>();
    EXPECT_TRUE(input.IsSelected());
    EXPECT_EQ(input.Value(), "old");
    input.SetValue("새 이름");
    ui.Resize(720, 1280);
    ui.Step(0.1);
    EXPECT_TRUE(popup.IsVisible()) << "a turned device loses nothing";
    input.Submitted();
    // A second submit of the same input must not answer again.
    input.Submitted();
    EXPECT_THAT(answers, ElementsAre("새 이름"));
}

TEST_F(StandardPopups, ListsAndLinesShowWhatTheyGet) {
    auto& strings = *UIManager::FindScript<StringSelector>();
    strings.Set(
        {"a", "b", "c"}, [&](int index) { answers.push_back(std::to_string(index)); }, true);
    strings.Show(engine::Vec2(0));
    strings.Object().GetAllInChildren<StringSelectItemWidget>()[1]->OnClick();
    EXPECT_THAT(answers, ElementsAre("1"));

    auto& lines = *UIManager::FindScript<LineTooltip>();
    lines.Set("title", std::vector<LineTooltip::LineData>{{"a", "1", {}}, {"b", "", {{"c", "2", {}}, {"d", "3", {}}}}});
    lines.Show(engine::Vec2(0));
    const auto shown = [&] { return lines.Object().GetAllInChildren<LineTooltipItem>(); };
    ASSERT_EQ(shown().size(), 2u);
    // A line that has children but no value of its own shows this sign instead.
    EXPECT_EQ(shown()[1]->ValueLabel()->Text(), "[+]");
    std::size_t index = 1;
    const LineTooltip::LineData detail = lines.LineStructToDetailLine(index);
    EXPECT_EQ(detail.Key + detail.Children.at(1).Key, "bd");
    // The index is passed by reference and moves past b and its two children, from 1 to 4, ready
    // for the line that would follow.
    EXPECT_EQ(index, 4u);
    engine::ui::EventListener::Get(shown()[1]->Object()).OnClick();
    // A click on b unfolds c and d below it, so two rows become four.
    EXPECT_EQ(shown().size(), 4u);
    lines.Set("title", "");
    lines.Show(engine::Vec2(0));
    EXPECT_TRUE(shown().empty());

    auto& tooltip = *UIManager::FindScript<WidgetTooltipControl>();
    tooltip.Set("", std::string(60, 'a'), 400);  // 660 wide on one line
    tooltip.Show(engine::Vec2(0));
    // The text must wrap to stay within 400, yet still use most of that width.
    EXPECT_LE(tooltip.Widget().Width(), 400);
    EXPECT_GE(tooltip.Widget().Width(), 300);
    auto& texts = *UIManager::FindScript<SimpleTextListPopup>();
    texts.Set("title", {"a", "b"});
    texts.Show(engine::Vec2(0));
    ui.Step();
    // Lines are numbered from 0, so Line_1 is the second text.
    EXPECT_EQ(ui.PrintedText("SimpleTextListPopup/List/Line_1/Label"), "b");
}

TEST_F(StandardPopups, AMenuTellsWhatWasChosenAndCloses) {
    auto& menu = *UIManager::FindScript<MenuTooltip>();
    menu.Set("raft", {"ride", "repair"}, [&](int index) { answers.push_back(std::to_string(index)); });
    menu.Show(engine::Vec2(0));
    menu.Object().GetAllInChildren<StringSelectItemWidget>()[1]->OnClick();
    EXPECT_THAT(answers, ElementsAre("1"));
    EXPECT_FALSE(menu.IsVisible());
}

TEST(SelectorPopups, StandAtTheRightEdgeAndMarkWhatIsChosen) {
    UiTest ui;
    ui.Build(R"({"name": "Page", "components": {"Widget": {"Width": 800, "Height": 600}}, "children": [
        {"name": "Popup", "components": {"Widget": {"Width": 200, "Height": 50}, "HitBox": {},
            "SelectorPopupBase": {"_selectionMarkerTemplate": "@mark", "_useAutoPosition": false}}, "children": [
            {"name": "Choice", "at": [30, 0, 0], "components": {"Widget": {"Width": 80, "Height": 40, "Pivot": "TopLeft"}}}]},
        {"name": "Mark", "id": "mark", "active": false, "components": {"Widget": {}, "SelectionMarker": {}}}]})");
    auto& popup = ui.Get<SelectorPopupBase>("Page/Popup");
    popup.Reposition(-10, 20);
    popup.Show(engine::Vec2(0));
    ui.Step();
    // The page is 600 high, and the offsets of 10 and 20 are taken off it: 570.
    EXPECT_EQ(popup.Widget().Height(), 570);
    // The page's right edge is at 400, and the popup's centre lies half its width of 200 further
    // in.
    EXPECT_EQ(popup.Place().LocalPosition().x, 300);
    popup.MoveSharingSelector(ui.Get<engine::ui::Widget>("Page/Popup/Choice"));
    const auto* marker = popup.Object().GetInChildren<SelectionMarker>();
    ASSERT_TRUE(marker);
    // The place is relative to Choice, whose pivot is its top left corner: half of 80 to the right
    // and half of 40 down.
    EXPECT_EQ(marker->Place().LocalPosition(), engine::Vec3(40, -20, 0)) << "in its middle";
    EXPECT_EQ(marker->Object().Get<engine::ui::Widget>()->Width(), 80);
}

TEST(IntSelectors, StepFasterWhileTheyAreHeldAndStopAtTheirBounds) {
    UiTest ui;
    auto& selector =
        *ui.Build(R"({"components": {"IntSelector": {"_up": "@self/Up", "_down": "@self/Down", "_interval": 0}},
        "children": [{"name": "Up"}, {"name": "Down"}]})")
             .Get<IntSelector>();
    int changes = 0;
    // Adds 1 if Current names this selector during the callback and 0 otherwise, so a wrong
    // Current shows up as a count that is too low.
    selector.ValueChanged = [&] { changes += IntSelector::Current == &selector; };
    selector.Set(0, -1, 5);
    auto& up = engine::ui::EventListener::Get(ui.Find("Up"));
    up.OnPress(true);
    // The press itself makes the first step, and holding makes the others.
    EXPECT_EQ(selector.Value(), 1);
    ui.Step(0.55);
    EXPECT_EQ(selector.Value(), 4);
    ui.Step(2);
    EXPECT_EQ(selector.Value(), 5);
    // One change for each step from 0 to 5. Neither Set nor holding on at the bound adds another.
    EXPECT_EQ(changes, 5);
    EXPECT_FALSE(ui.Find("Up").OwnActive());
    // The greatest value is below the least here, and the selector settles on the least.
    selector.Set(1, 1, 0);
    EXPECT_EQ(selector.Value(), 1);
}
}
