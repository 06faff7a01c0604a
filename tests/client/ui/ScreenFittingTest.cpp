/*
 * Checks how the interface divides the screen, in units and not in pixels. The first tests build
 * screens of various sizes and compare the areas of the root anchors, also after a turn or a
 * change of the UI size. The others lay masks over the screen and ask the area manager for the
 * free outline, for room beside the masks, and for a speech bubble's way around them.
 */
#include <gtest/gtest.h>

#include "core/DeviceInfo.h"
#include "engine/ui/Widget.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIRootAnchor.h"

namespace {

using engine::Rect;
using engine::Vec2;
using engine::ui::Widget;
using Type = UIBase::AnchorType;

// What is left of the screen, from its lower left corner.
Rect AreaOf(Type type) {
    const Widget& anchor = *UIRootAnchor::GetRootAnchor(type);
    const Rect rect = anchor.LocalRect();
    // Positions count from the middle of the screen. Half its size is added to count from the
    // lower left corner: at 1280 x 720 a corner at -640, -360 becomes 0, 0.
    const Vec2 corner = Vec2(anchor.Place().LocalPosition()) + rect.Min() +
                        Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) / 2.0f;
    return {corner.x, corner.y, rect.Width, rect.Height};
}

TEST(ScreenFitting, KeepsScreensOutOfTheNotch) {
    // A 2560 x 1440 screen measures 1280 x 720 units, and a wider one keeps the height of 720. The
    // safe area turns with the screen: 0.1 on the long side of 1280 leaves 128 units free at the
    // bottom in portrait. The two clone areas share the height, 820 + 460 = 1280.
    struct {
        int Width, Height;
        Rect Safe;  // with the long side as its width
        Type Anchor;
        Rect Area;
    } const cases[] = {
        {1280, 720, {0, 0, 1, 1}, Type::Fullscreen, {0, 0, 1280, 720}},
        {2560, 1440, {0, 0, 1, 1}, Type::Fullscreen, {0, 0, 1280, 720}},
        {1600, 720, {0.05f, 0, 0.9f, 1}, Type::Fullscreen, {80, 0, 1440, 720}},
        {720, 1280, {0, 0, 1, 1}, Type::Base, {0, 0, 720, 1280}},
        {720, 1280, {0.1f, 0, 0.9f, 1}, Type::Default, {0, 128, 720, 1152}},
        // A screen that is made for landscape is whole above, and its reduced copy lies below.
        {720, 1280, {0, 0, 1, 1}, Type::CloneFullscreen, {0, 460, 1280, 820}},
        {720, 1280, {0, 0, 1, 1}, Type::Clone, {0, 0, 720, 460}},
        {720, 720, {0, 0, 1, 1}, Type::Base, {0, 0, 1280, 1280}},  // a square counts as landscape
    };
    for (const auto& [width, height, safe, type, area] : cases) {
        DeviceInfo::SafeRect = safe;
        ScreenTest ui({}, width, height);
        EXPECT_EQ(AreaOf(type), area) << width << " x " << height;
        EXPECT_EQ(ui.Root().Get<engine::ui::RectBase>()->Alpha(), 1);
    }
    // Static, so the last case would otherwise shrink the screens of later tests.
    DeviceInfo::SafeRect = {0, 0, 1, 1};
}

TEST(ScreenFitting, GivesRoomToTheWidestOfThoseWhoTakeIt) {
    ScreenTest ui({});
    const auto left = [] { return AreaOf(Type::Base).X; };
    // Each name holds its own claim on a side. The largest counts, not the sum, so the two give
    // 300 and not 400. An empty value withdraws the claim, and the next largest takes over.
    UIRootAnchor::Set("Menu", Type::Base, 300, {}, {}, {});
    UIRootAnchor::Set("Chat", Type::Base, 100, {}, {}, {});
    EXPECT_EQ(left(), 300);
    UIRootAnchor::Set("Menu", Type::Base, {}, {}, {}, {});
    EXPECT_EQ(left(), 100);
    UIRootAnchor::Set("Chat", Type::Base, {}, {}, {}, {});
    EXPECT_EQ(left(), 0);
}

TEST(ScreenFitting, FollowsTheScreenWhenItTurns) {
    ScreenTest ui({});
    int turns = 0;
    UIManager::ScreenResized.Add(*UIManager::Instance(), [&] { ++turns; });
    ui.Resize(720, 1280);
    ui.Step(0.1);
    EXPECT_TRUE(UIManager::IsPortrait);
    // One turn is announced once, though both width and height have changed.
    EXPECT_EQ(turns, 1);
    EXPECT_EQ(UIManager::ScreenWidth(), 720);
    UIManager::SetUISize(1600);
    ui.Step(0.1);
    // The UI size is the length of the long side here: 1600 * 720 / 1280 = 900.
    EXPECT_EQ(UIManager::ScreenWidth(), 900);
    // Puts the size back, since it is set through a static function and could reach later tests.
    UIManager::SetUISize(1280);
}

// Masks lie around the screen's middle.
void Cover(ScreenTest& ui, std::string name, Rect rect, ScreenAreaKind kind = ScreenAreaKind::Hud) {
    auto& widget = ui.Add<Widget>(name);
    widget.SetDimensions(static_cast<int>(rect.Width), static_cast<int>(rect.Height));
    // The rect is given by its lower left corner, but the widget is placed by its middle.
    widget.Place().SetLocalPosition({rect.Center(), 0});
    auto& mask = widget.Object().AddComponent<ScreenAreaMask>();
    mask.SetKind(kind);
    ui.Step(0.1);
}

// A border point is asked for in a direction.
TEST(FreeScreenArea, GoesAroundWhatCoversTheCorners) {
    ScreenTest ui({});
    auto& area = *ScreenAreaManager::Instance();
    using Points = std::vector<Vec2>;
    // The outline runs counter-clockwise from the upper right corner. A mask in a corner replaces
    // that point by three, as the map does next.
    EXPECT_EQ(area.GetPoints(), (Points{{640, 360}, {-640, 360}, {-640, -360}, {640, -360}}));

    Cover(ui, "Map", {440, 160, 200, 200});
    EXPECT_EQ(area.GetPoints(), (Points{{640, 160}, {440, 160}, {440, 360}, {-640, 360}, {-640, -360}, {640, -360}}));
    Cover(ui, "Quests", {540, 60, 100, 300});  // beside it: a stair
    EXPECT_EQ(
        area.GetPoints(),
        (Points{{640, 60}, {540, 60}, {540, 160}, {440, 160}, {440, 360}, {-640, 360}, {-640, -360}, {640, -360}}));
    Cover(ui, "Menu", {-640, -360, 1280, 60});  // along a side
    EXPECT_EQ(area.GetPoints().back(), Vec2(640, -300));

    // Directions are degrees, and full turns make no difference. 180 points to the left edge.
    EXPECT_EQ(area.GetBorder(-90), area.GetBorder(270));
    EXPECT_NEAR(area.GetBorder(180).x, -640, 1);
    // An inactive mask stops counting at the next question, without a step in between.
    ui.Find("Menu").SetActive(false);
    EXPECT_EQ(area.GetPoints().back(), Vec2(640, -360));
}

// Something of 100 x 40 is wished at a place. Four units stay free around it, and four more at the screen's edges.
TEST(FreeScreenArea, GivesRoomBesideWhatIsInTheWay) {
    ScreenTest ui({});
    Cover(ui, "Map", {440, 160, 200, 200});
    Cover(ui, "Bubble", {-100, -100, 200, 100}, ScreenAreaKind::Speech);
    using enum ScreenAreaKind;
    constexpr float Anywhere = ScreenAreaMask::Anywhere;
    // Worked out from the gaps: below the map 160 - 4 - 20 = 136, above the bubble 0 + 4 + 20 =
    // 24, and at the right edge 640 - 4 - 4 - 50 = 582. The third case would have to move by more
    // than its reach of 40, so it gets no room at all.
    struct {
        Vec2 Wished;
        ScreenAreaKind Kind;
        float Reach;
        std::optional<Vec2> Room;
    } const cases[] = {
        {{300, 0}, Sign, Anywhere, Vec2(300, 0)},
        {{600, 180}, Sign, Anywhere, Vec2(582, 136)},  // below the map, and whole
        {{600, 300}, Sign, 40, {}},                    // too far from where it belongs
        {{0, -10}, Sign, Anywhere, Vec2(0, 24)},
        {{0, -10}, News, Anywhere, Vec2(0, -10)},  // bubbles give way to that
        {{-900, 0}, Sign, Anywhere, Vec2(-582, 0)},
    };
    // FindRoom takes the rect by its lower left corner, so half of 100 x 40 is subtracted from the
    // wished middle.
    for (const auto& [wished, kind, reach, room] : cases)
        EXPECT_EQ(ScreenAreaManager::Instance()->FindRoom({wished.x - 50, wished.y - 20, 100, 40}, kind, nullptr,
                                                          wished, reach),
                  room)
            << wished.x << ", " << wished.y;
}

TEST(FreeScreenArea, LetsWhatHasToGiveWayGlide) {
    ScreenTest ui({});
    Cover(ui, "Bubble", {0, 0, 100, 40}, ScreenAreaKind::Speech);
    auto& bubble = *ui.Find("Bubble").Get<ScreenAreaMask>();
    const auto settle = [&] {
        // Settle is called with the same wish again and again, and each call brings the bubble a
        // part of the way.
        EXPECT_TRUE(bubble.Settle({50, 20}));
        return bubble.Place().LocalPosition().y;
    };
    EXPECT_EQ(settle(), 20);
    // The menu's top is at 30, so the bubble has to rise to 30 + 4 + 20 = 54. The first call must
    // lie between the start and that goal, which shows that it does not jump.
    Cover(ui, "Menu", {0, -50, 100, 80}, ScreenAreaKind::Menu);
    const float first = settle();
    EXPECT_GT(first, 20);
    EXPECT_LT(first, 54);
    const auto settleInASecond = [&] {
        // Sixty steps of 0.02 are 1.2 seconds, enough to arrive exactly.
        for (int i = 0; i < 60; ++i, ui.Step(0.02))
            settle();
        return settle();
    };
    EXPECT_EQ(settleInASecond(), 54);
    ui.Find("Menu").SetActive(false);
    EXPECT_EQ(settleInASecond(), 20);
}
}
