/*
 * Checks that settings survive a restart and that the settings screen changes them. Calling
 * Initialize a second time stands for the restart: it reads the stored preferences again. The
 * screen tests open the real widget, find a row by its key and compare what the control shows with
 * what was stored.
 */
#include "core/Preferences.h"
#include "engine/app/Window.h"
#include "engine/ui/Label.h"
#include "render/shadows/PlaneShadowManager.h"
#include "settings/ConfigGroup.h"
#include "settings/ConfigMainWidget.h"
#include "settings/ConfigSystem.h"
#include "settings/SettingControls.h"
#include "sound/SoundManager.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/IconTabList.h"
#include "uikit/MessageBox.h"

namespace {

using Value = ConfigSystem::Value;

// The tab has to exist, since the result of Find is dereferenced unchecked; an unknown key gives
// an empty Value.
Value ValueOf(std::string_view tab, std::string_view key) {
    for (const auto& setting : *ConfigSystem::Settings.Find(tab))
        if (setting->Key == key)
            return setting->Value;
    return {};
}

TEST(Settings, ComeBackAsThePlayerLeftThem) {
    TestApp app;
    ConfigSystem::Initialize();
    EXPECT_FLOAT_EQ(ConfigSystem::GetBgmVolume(), 0.8f) << "nobody has chosen yet";

    ConfigSystem::ChangeValue("bgm_volume", 0.25f, true);
    ConfigSystem::ChangeValue("shadow", "low", true);
    ConfigSystem::ChangeValue("capture_filter", false, true);
    // Written past ChangeValue, so the next Initialize meets a text that is no option and falls
    // back to "quality".
    Preferences::SetString("option:fps", "an option that is gone");
    ConfigSystem::Initialize();

    EXPECT_FLOAT_EQ(SoundManager::VolumeForBgm, 0.25f);
    EXPECT_EQ(PlaneShadowManager::Option(), ShadowOption::Simple);
    EXPECT_EQ(ValueOf("game", "capture_filter"), Value(false));
    EXPECT_EQ(ValueOf("graphics", "fps"), Value("quality"));
}

class SettingsScreen : public testing::Test {
protected:
    ScreenTest ui{{{"ConfigGroup", ""}, {"MessageBox", ""}}};
    ConfigGroup* screen = nullptr;

    // The settings are initialised before the screen that shows them is opened, and half a second
    // lets it settle.
    void SetUp() override {
        ConfigSystem::Initialize();
        screen = UIManager::Open<ConfigGroup>();
        ui.Step(0.5);
    }
    // The key has to belong to a row of the screen, as the pointer is not checked.
    SettingItem& Row(std::string_view key) {
        return *screen->Object().GetInChildren<ConfigMainWidget>()->FindItem(key);
    }
    void ChooseTab(int index) {
        screen->Object().GetInChildren<UI::Control::IconTabList>()->Clicked(index);
        ui.Step();
    }
};

TEST_F(SettingsScreen, AppliesWhatThePlayerChanges) {
    ChooseTab(1);
    auto& shadows = *Row("shadow").Object().GetInChildren<ToggleWidget>();
    const std::string before = shadows.Value();
    // With two options, a step forward changes the value and a step back restores it. The second
    // step back passes the end of the list and lands on the other option again, whichever of them
    // came first.
    shadows.MoveIndex(1);
    EXPECT_NE(shadows.Value(), before);
    EXPECT_EQ(Preferences::GetString("option:shadow"), shadows.Value());
    shadows.MoveIndex(-1);
    shadows.MoveIndex(-1);
    EXPECT_NE(shadows.Value(), before) << "two options, around the end";
}

TEST_F(SettingsScreen, PutsTwoShortButtonsOnOneLine) {
    // The same height and a smaller x mean one line, with "font" on the left.
    EXPECT_EQ(Row("font").Place().LocalPosition().y, Row("credit").Place().LocalPosition().y);
    EXPECT_LT(Row("font").Place().LocalPosition().x, Row("credit").Place().LocalPosition().x);
}
}
