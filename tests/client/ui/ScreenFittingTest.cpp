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
    const Vec2 corner = Vec2(anchor.Place().LocalPosition()) + rect.Min() +
                        Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) / 2.0f;
    return {corner.x, corner.y, rect.Width, rect.Height};
}

TEST(ScreenFitting, KeepsScreensOutOfTheNotch) {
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
    DeviceInfo::SafeRect = {0, 0, 1, 1};
}

TEST(ScreenFitting, GivesRoomToTheWidestOfThoseWhoTakeIt) {
    ScreenTest ui({});
    const auto left = [] { return AreaOf(Type::Base).X; };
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
    UIManager::ScreenResized.Add([&] { ++turns; });
    ui.Resize(720, 1280);
    ui.Step(0.1);
    EXPECT_TRUE(UIManager::IsPortrait);
    EXPECT_EQ(turns, 1);
    EXPECT_EQ(UIManager::ScreenWidth(), 720);
    UIManager::SetUISize(1600);
    ui.Step(0.1);
    EXPECT_EQ(UIManager::ScreenWidth(), 900);
    UIManager::SetUISize(1280);
}

// The masks lie around the screen's middle; a border point is asked for in a direction.
TEST(FreeScreenArea, GoesAroundWhatCoversTheCorners) {
    ScreenTest ui({});
    const auto cover = [&](std::string name, Rect rect) {
        auto& widget = ui.Add<Widget>(name);
        widget.SetDimensions(static_cast<int>(rect.Width), static_cast<int>(rect.Height));
        widget.Place().SetLocalPosition({rect.Center(), 0});
        widget.Object().AddComponent<ScreenAreaMask>();
        ui.Step(0.1);
    };
    auto& area = *ScreenAreaManager::Instance();
    using Points = std::vector<Vec2>;
    EXPECT_EQ(area.GetPoints(), (Points{{640, 360}, {-640, 360}, {-640, -360}, {640, -360}}));

    cover("Map", {440, 160, 200, 200});
    EXPECT_EQ(area.GetPoints(), (Points{{640, 160}, {440, 160}, {440, 360}, {-640, 360}, {-640, -360}, {640, -360}}));
    cover("Quests", {540, 60, 100, 300});  // beside it: a stair
    EXPECT_EQ(
        area.GetPoints(),
        (Points{{640, 60}, {540, 60}, {540, 160}, {440, 160}, {440, 360}, {-640, 360}, {-640, -360}, {640, -360}}));
    cover("Menu", {-640, -360, 1280, 60});  // along a side
    EXPECT_EQ(area.GetPoints().back(), Vec2(640, -300));

    EXPECT_EQ(area.GetBorder(-90), area.GetBorder(270));
    EXPECT_NEAR(area.GetBorder(180).x, -640, 1);
    ui.Find("Menu").SetActive(false);
    EXPECT_EQ(area.GetPoints().back(), Vec2(640, -360));
}
}
