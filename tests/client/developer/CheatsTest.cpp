/*
 * Drives the developer tools the way a user would: lines typed into the console, buttons pressed
 * in the command columns, and expressions read from an object. The console and button tests open a
 * screen, step it and then look at the history or at the open panels. The inspection test needs no
 * screen and works on a small reflected struct.
 */
#include "developer/cheats/CheatCommandPanel.h"
#include "developer/cheats/CommandButtonGroup.h"
#include "developer/cheats/Commands.h"
#include "developer/console/DevelopmentConsole.h"
#include "developer/diagnostics/ClassToString.h"
#include "developer/diagnostics/Overlays.h"
#include "developer/diagnostics/WatchCalls.h"
#include "developer/diagnostics/WatchDocs.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflect.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"

namespace {

TEST(CheatLine, TakesWordsMacrosAndWhatTheClientKnows) {
    ScreenTest ui(std::map<std::string, std::string>{{"DevelopmentConsole", ""}});
    ui.Add<Commands>("commands");
    ui.Step();
    ui.Step();
    auto& console = *UIManager::FindScript<DevelopmentConsole>();
    // Counts whole lines in the entire history, so the numbers grow over the test and include what
    // macros have run.
    const auto said = [&](std::string_view line) { return std::ranges::count(console.History(), line); };
    const bool before = Commands::GetDamageMeterState();
    // Extra spaces around the words do not matter.
    console.Run("c   dm ");
    EXPECT_NE(Commands::GetDamageMeterState(), before);
    // The macro runs dm and ar. Its dm switches the meter back and makes the second such line in
    // the history, after the one typed directly.
    console.Run("cheat see");
    EXPECT_EQ(Commands::GetDamageMeterState(), before) << "a macro of two steps, by its second name";
    EXPECT_EQ(said("Called with value dm"), 2);
    EXPECT_EQ(said("Called with value ar"), 1);
    console.Run("c see all");
    EXPECT_EQ(said("Called with value see all"), 1) << "macros take no arguments";
    console.Run("c ar");
    console.Run("nonsense");
    EXPECT_EQ(said("No such command: nonsense"), 1);
}

TEST(CheatButtons, OpenOnePanelBesideTheOther) {
    ScreenTest ui(std::map<std::string, std::string>{{"CommandButtonGroup", ""}});
    auto& window = *UIManager::Open<CommandButtonGroup>();
    ui.Step();
    ui.Step();
    const auto columns = window.Object().GetAllInChildren<CheatCommandPanelContainer>();
    ASSERT_EQ(columns.size(), 3u);
    // The column must have a panel open, and the index counts the buttons within that panel.
    const auto press = [&](CheatCommandPanelContainer& column, int index) {
        column.CurrentPanel()
            ->Object()
            .GetAllInChildren<CheatCommandButton>()[static_cast<std::size_t>(index)]
            ->OnClick();
    };
    // Writes each column as its panel's name and a slash, with a dash where no panel is open.
    const auto shown = [&] {
        std::string names;
        for (const auto* column : columns)
            names += column->CurrentPanel() ? column->CurrentPanel()->Name + "/" : "-/";
        return names;
    };
    EXPECT_EQ(shown(), "/-/-/");
    press(*columns[0], 0);
    press(*columns[1], 0);
    EXPECT_EQ(shown(), "/player/#SkillLearning#/");
    // Another choice in the first column replaces the second and closes the third, which belonged
    // to the former choice.
    press(*columns[0], 1);
    EXPECT_EQ(shown(), "/move/-/");
    press(*columns[0], 0);
    EXPECT_EQ(shown(), "/player/#SkillLearning#/") << "what was open there before";
    // Pressing the button of the open panel closes it together with the one that hangs on it.
    press(*columns[0], 0);
    EXPECT_EQ(shown(), "/-/-/");
}

struct Crate {
    std::string Name;
    std::vector<int> Sizes;
    engine::OrderedMap<std::string, int> Places;
    // The given size becomes the only element of Sizes while Places is carried over, so a result
    // shows which arguments arrived.
    Crate Copy(int size, std::string_view name) const { return {std::string(name), {size}, Places}; }
    REFLECTED
};
REFLECT(Crate, Name, Sizes, Places)
const WatchCalls CrateCalls{WatchCalls::Of<&Crate::Copy>("Copy")};

TEST(Inspection, ReadsWhatATypeTells) {
    const Crate crate{"oak", {3, 5}, {{"home", 8}}};
    const WatchDocs::Value object{&Crate::Reflection, &crate, {}};
    // A failure gives a question mark and the piece of the expression that could not be read, such
    // as "?[2]" for an index past the end.
    const auto value = [&](std::string_view expression) {
        WatchDocs::Value found;
        std::string fail;
        return WatchDocs::TryGetValue(expression, object, found, fail) ? found.Text() : "?" + fail;
    };
    EXPECT_EQ(value("Name"), "oak");
    EXPECT_EQ(value("Sizes[1]"), "5");
    EXPECT_EQ(value("Places['home']"), "8");
    // The dot in a number or in a quoted text does not separate members.
    EXPECT_EQ(value("1.5"), "1.5");
    EXPECT_EQ(value("'a.b'"), "a.b");
    EXPECT_EQ(value("Weight"), "?Weight");
    EXPECT_EQ(value("Sizes[2]"), "?[2]");
    EXPECT_EQ(value("Sizes[1"), "?[1");
    EXPECT_EQ(value("Name."), "?.");
    EXPECT_EQ(value("Copy(1, 'x').Name"), "x");
    // Arguments are expressions themselves: Sizes[1] is 5 and becomes Sizes[0] of the copy.
    EXPECT_EQ(value("Copy(Sizes[1], Name).Sizes[0]"), "5");
    EXPECT_EQ(value("Copy(1)"), "?Copy");
    // What failed inside an argument is named, not the call around it.
    EXPECT_EQ(value("Copy(1, Weight)"), "?Weight");
    EXPECT_EQ(value("Copy(1"), "?(1");

    const std::string text = ClassToString::Get(crate);
    EXPECT_NE(text.find("Name: 'oak'"), std::string::npos) << text;
    EXPECT_NE(text.find("  - 3\n"), std::string::npos) << text;

    MemoryInfo::Device device;
    MemoryInfo::ReadDevice("MemTotal:       16320 kB\nMemFree:  812 kB\nCached: 5 kB\n", device);
    EXPECT_EQ(device.Total, 16320);
    EXPECT_EQ(device.Free, 812);
    // The unit changes above 1024, not at it, so 1025 is the first to be shown in KB.
    EXPECT_EQ(PacketWatcherView::ToReadable(1024), "1024.0 B");
    EXPECT_EQ(PacketWatcherView::ToReadable(1025), "1.0 KB");
}
}
