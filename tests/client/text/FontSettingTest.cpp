/*
 * Checks how a font picked by the player is put before the main font, whether it is set directly
 * or read from the preferences by Init.
 */
#include <gmock/gmock.h>

#include "core/Preferences.h"
#include "tests/support/UiTest.h"
#include "text/UIFontSetting.h"

namespace {

TEST(Fonts, OneOfThePlayersStandsBeforeTheMainFont) {
    UiTest ui;
    UIFontSetting& setting = UIFontSetting::Instance();
    const std::vector<std::string> own = setting.FontNames();
    setting.SetCustomFont("Handwriting");
    setting.SetCustomFont("Typewriter");
    EXPECT_EQ(setting.FontNames()[0], "Typewriter");
    EXPECT_EQ(setting.FontNames()[1], setting.MainFont());
    // The second choice has replaced the first, so the list has grown by one name, not by two.
    EXPECT_EQ(setting.FontNames().size(), own.size() + 1);
    setting.SetCustomFont("");
    EXPECT_EQ(setting.FontNames(), own);

    Preferences::SetString(UIFontSetting::CustomFontSaveKey, "Typewriter");
    setting.Init();
    EXPECT_EQ(setting.FontNames()[0], "Typewriter");
    // Choosing the main font itself must not list it twice.
    setting.SetCustomFont(setting.MainFont());
    EXPECT_EQ(setting.FontNames(), own);
    EXPECT_THAT(setting.AvailableFontList(), testing::IsSupersetOf({setting.MainFont(), std::string("Boxes")}));
}
}
