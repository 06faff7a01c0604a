/*
 * Runs the user interface as a whole: links that call methods of a screen, the Back key, messages,
 * loading curtains and the life of the manager. Each test builds a ScreenTest from named layouts
 * and then works through the static functions of UIManager, UIUtility and UIBase. Shelf stands in
 * for a real screen and records each call a link makes on it, so routing can be compared as text.
 * The manager's state belongs to the scene, which the last test shows by destroying it.
 */
#include "ui/UIManager.h"

#include "engine/app/Platform.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/RectBase.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"
#include "ui/UIUtility.h"
#include "ui/UriParser.h"
#include "ui/VisibleController.h"
#include "uikit/curtains/ReconnectLoadingCurtain.h"

namespace {

using testing::ElementsAre;

// A screen that answers links and writes down which.
class Shelf : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Shelf"; }
    std::vector<std::string> Calls;

    REFLECTED_COMPONENT(Shelf)

protected:
    // The number of parameters decides how many parts must follow the path, and the longest
    // fitting path wins. "Shelf/Book/Page/Axe/3" reaches ShowPage with Axe and 3, while
    // "Shelf/Lamp" matches no named path and falls to the empty one as ShowAny("Lamp").
    void AddUriMethods(UriMethods& methods) override {
        UIBase::AddUriMethods(methods);
        methods.Add("", *this, &Shelf::ShowAny);
        methods.Add("Book", *this, &Shelf::ShowBook);
        methods.Add("Book/Page", *this, &Shelf::ShowPage);
    }
    // Reached by a link that names the screen alone. The argument is found under "ID" though the
    // links write "id", and the fallback counts just for a missing argument: "?id" without a value
    // gives an empty string, not "none".
    void DefaultUri() override { Calls.push_back("open id=" + UriParser::GetArgument("ID", "none")); }

private:
    void ShowAny(std::string_view thing) { Calls.push_back("any " + std::string(thing)); }
    void ShowBook(std::string_view name) { Calls.push_back("book " + std::string(name)); }
    void ShowPage(std::string_view name, std::string_view page) {
        Calls.push_back("page " + std::string(name) + ' ' + std::string(page));
    }
};
REFLECT_COMPONENT(Shelf, UIBase, FIELDS(), CALLS())

const std::string ShelfLayout = R"({"name": "Shelf", "components": {"Panel": {}, "Shelf": {"_uiType": "Openable"}}})";
const std::string PopupLayout = R"({"name": "Popup", "components": {"Widget": {}, "TooltipBase": {}}})";

TEST(Links, LeadToWhatTheyNameInAnyLetterCase) {
    // The second text is the one call expected on the shelf; an empty one means that OpenUri must
    // return false and call nothing. Repeated slashes and backslashes count as a single separator,
    // and "Lamp/3/4/5" fails because no method takes four parts.
    const std::pair<std::string, std::string> links[] = {{"ui://shelf", "open id=none"},
                                                         {"ui://SHELF?id=7&x", "open id=7"},
                                                         {"ui://Shelf?id", "open id="},
                                                         {"ui://Shelf//book///Axe", "book Axe"},
                                                         {"ui://Shelf\\Book\\Axe", "book Axe"},
                                                         {"ui://Shelf/Book/Page/Axe/3", "page Axe 3"},
                                                         {"ui://Shelf/Lamp", "any Lamp"},
                                                         {"ui://Shelf/Lamp/3/4/5", ""},
                                                         {"ui://Nowhere/Book", ""},
                                                         {"ui://", ""},
                                                         {"file:///etc/passwd", ""}};
    ScreenTest ui({{"Shelf", ShelfLayout}});
    for (const auto& [link, call] : links) {
        Shelf& shelf = *UIManager::FindScript<Shelf>();
        shelf.Calls.clear();
        EXPECT_EQ(UIUtility::OpenUri("", link), !call.empty()) << link;
        EXPECT_EQ(testing::PrintToString(shelf.Calls),
                  testing::PrintToString(call.empty() ? std::vector<std::string>() : std::vector{call}))
            << link;
    }
}

TEST(Links, OpenOnlyWebAddressesInTheBrowser) {
    ScreenTest ui({});
    // Current() still gives a platform after this, one that notes the opened address and the wish
    // to quit instead of acting on them.
    engine::Platform::Use(nullptr);
    UIUtility::OpenUrl("", "javascript:alert(1)");
    EXPECT_EQ(engine::Platform::Current().OpenedAddress, "");
    // This goes through OpenUri, which hands web addresses on to the browser. The scheme is
    // recognised in capitals too, and the address arrives unchanged, space included.
    UIUtility::OpenUri("", "HTTPS://example.org/a b");
    EXPECT_EQ(engine::Platform::Current().OpenedAddress, "HTTPS://example.org/a b");
}

TEST(UserInterface, ClosesStepByStepWithTheBackKeyAndThenLeavesTheGame) {
    ScreenTest ui({{"Shelf", ShelfLayout}, {"Popup", PopupLayout}});
    engine::Platform::Use(nullptr);
    UIManager::Open<Shelf>();
    auto& note = ui.Get<TooltipBase>("Popup");
    note.Show(engine::Vec2(0));

    ui.PressBack();
    EXPECT_FALSE(note.IsVisible());
    EXPECT_TRUE(UIBase::HasOpendUI());
    // With the tooltip gone the same key closes the open screen, and the game is left on the press
    // after that, when nothing is open.
    ui.PressBack();
    EXPECT_FALSE(UIBase::HasOpendUI());
    EXPECT_FALSE(engine::Platform::Current().HasQuit);
    ui.PressBack();
    EXPECT_TRUE(engine::Platform::Current().HasQuit);
}

TEST(UserInterface, ClosesTheListOfMenusOnlyOnceNoTooltipLiesOverIt) {
    ScreenTest ui({{"Popup", PopupLayout}});
    engine::Platform::Use(nullptr);
    auto& note = ui.Get<TooltipBase>("Popup");
    note.Show(engine::Vec2(0));
    bool areMenusOpen = true;
    // The |= keeps a true set by an earlier handler, and the exchange reports the key as handled
    // just once, while the menus are open. The first press is used up by the tooltip, so the flag
    // is still true after it; the second comes here and must not quit the game.
    UIManager::OnPreCloseMenus.Add(note, [&](bool& isHandled) { isHandled |= std::exchange(areMenusOpen, false); });

    ui.PressBack();
    EXPECT_FALSE(note.IsVisible());
    EXPECT_TRUE(areMenusOpen);
    ui.PressBack();
    EXPECT_FALSE(areMenusOpen);
    EXPECT_FALSE(engine::Platform::Current().HasQuit);
}

TEST(UserInterface, TellsMessagesOnceNoCurtainCoversThem) {
    ScreenTest ui({{"AlarmGroup", ""}, {"LoadingCurtainGroup", ""}});
    const auto shown = [&] { return ui.Find("AlarmGroup/Messages").Children().size() - 1; };  // beside the pattern
    UIManager::SystemMsg("first", 1);
    UIManager::SystemMsg("count", "3", 1);
    UIManager::SystemMsg("count", "4", 1);
    ui.Step(0.1);
    UIManager::SystemMsg("count", "5", 1);
    ui.Step(0.1);
    // Four calls end in three nodes beside the pattern, which is itself a child and therefore
    // taken off the count.
    EXPECT_EQ(shown(), 3u);
    EXPECT_EQ(ui.PrintedText("AlarmGroup/Messages/Line/Text"), "");
    ui.Step(1.2);

    int uncovered = 0;
    auto* curtain = UIManager::ShowLoadingCurtain<ReconnectLoadingCurtain>();
    // The callback is held back while the curtain is up: half a second passes without it, and it
    // runs once after Connected lets the curtain go.
    UIManager::OnLoadingCurtainHidden([&] { ++uncovered; });
    ui.Step(0.5);
    EXPECT_EQ(uncovered, 0);
    curtain->Connected();
    ui.Step(1);
    EXPECT_EQ(uncovered, 1);
    EXPECT_FALSE(UIManager::FindScript<LoadingCurtainGroup>()->IsVisible());
}

TEST(UserInterface, LeavesNothingBehindHoweverOftenAScreenOpens) {
    ScreenTest ui({{"Shelf", ShelfLayout}});
    const auto count = [&] {
        return std::vector{ui.App.Objects().FindAll<engine::Component>().size(), UIManager::ScreenResized.Count(),
                           UIBase::UIOpened.Count(), UIBase::UIClosed.Count()};
    };
    auto* shelf = UIManager::Open<Shelf>();
    ui.Step();
    shelf->Close();
    ui.Step();
    // The baseline is taken after one full round, so that what is created once and then kept does
    // not count as left behind.
    const auto before = count();
    for (int i = 0; i < 1000; ++i) {
        UIManager::Open<Shelf>();
        ui.Step();
        shelf->Close();
    }
    ui.Step();
    EXPECT_EQ(count(), before);
}

TEST(UserInterface, StartsAfreshInEveryScene) {
    ScreenTest ui({{"Shelf", ShelfLayout}});
    UIManager::Open<Shelf>();
    auto* first = UIManager::Instance();
    // The manager goes while a screen is still open. After that, lookups must give null and a
    // message must be dropped quietly, since callers may still send one between two scenes.
    ui.App.Objects().Destroy(first->Object());
    ui.Step();
    EXPECT_FALSE(UIBase::HasOpendUI());
    EXPECT_EQ(UIManager::FindScript<Shelf>(), nullptr);
    UIManager::SystemMsg("nobody reads this", 1);
}
}
