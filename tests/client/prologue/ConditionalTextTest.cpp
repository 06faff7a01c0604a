/*
 * Checks two separate pieces of text handling on a small built scene: how the blanks in a sentence
 * are filled, and how a count is shown on a plate that grows with it.
 */
#include "prologue/ConditionalText.h"

#include <gtest/gtest.h>

#include "engine/ui/Sprite.h"
#include "player/PlayerBehavior.h"
#include "tests/support/UiTest.h"
#include "uikit/labels/CountableNotificationLabel.h"

namespace {

TEST(ConditionalText, FillsItsBlankFromThePlayerOrTheDay) {
    UiTest ui;
    PlayerBehavior::LocalPlayer = ui.Build(R"({"components": {"PlayerBehavior": {}}})").Get<PlayerBehavior>();
    PlayerBehavior::LocalPlayer->IsMale = true;
    // The part before the colon is for a male player. Neither capitals nor blanks around the signs
    // matter, as the second spelling shows.
    EXPECT_EQ(ConditionalText::Format("Is {Male ? he : she} here?"), "Is he here?");
    PlayerBehavior::LocalPlayer->IsMale = false;
    EXPECT_EQ(ConditionalText::Format("Is {male?he:she} here?"), "Is she here?");
    // The pointer is static and must not outlast the player that belongs to ui.
    PlayerBehavior::LocalPlayer = nullptr;

    EXPECT_EQ(ConditionalText::Format("{year}").size(), 4u);
    EXPECT_EQ(ConditionalText::Format("a {unknown}b"), "a b");
    // Without an opening brace and a closing one after it, the text comes back as it was.
    for (const char* plain : {"nothing to fill", "} wrong way {", "{ not closed", ""})
        EXPECT_EQ(ConditionalText::Format(plain), plain);
}

TEST(CountableNotificationLabel, CountsUpToItsLimitOnAPlateThatFits) {
    UiTest ui;
    auto& label =
        *ui.Build(
               R"({"components": {"CountableNotificationLabel": {"FontSize": 20, "_backgroundSprite": "@self/Plate", "_minSize": 30}},
        "children": [{"name": "Plate", "components": {"Sprite": {}}}]})")
             .Get<CountableNotificationLabel>();
    label.Set(3);
    EXPECT_EQ(label.Text(), "3");
    // The three letters of "99+" take 30 and the plate is 40, so 10 is added around the text. A
    // single digit would need 20 and gets the least size, 30.
    EXPECT_EQ(ui.Get<engine::ui::Sprite>("Plate").Width(), 30);
    label.Set(100);
    EXPECT_EQ(label.Text(), "99+");
    EXPECT_EQ(ui.Get<engine::ui::Sprite>("Plate").Width(), 40) << "letters are 10 wide here";
    label.Set(0);
    EXPECT_FALSE(label.Object().IsActive());
}
}
