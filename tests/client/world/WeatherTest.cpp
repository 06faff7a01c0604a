/*
 * Drives the client's weather, its day clock and its night lights through a test app and checks
 * what a player would see. The weather tests build a small scene from JSON, send weather messages
 * to the frontend connection, let frames pass and then look up objects by name and read the colour
 * effect. The hour and light tests need no such scene: they call static functions with chosen
 * hours, or fill the light grid with two lights and query points around them.
 */
#include "world/WeatherManager.h"

#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/render/Camera.h"
#include "messages/world/Weather.h"
#include "net/Connections.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "tests/support/TestApp.h"
#include "world/Firefly.h"
#include "world/NightLight.h"
#include "world/NightLightGrid.h"
#include "world/OverlayCamera.h"
#include "world/TimeGauge.h"
#include "world/TimeGaugeWidget.h"

namespace {

using engine::Vec3;

// References such as "@target" point to the id given to another object in this text, so ids and
// references must change together. The weather entries are told apart by their place in the list,
// and both rain entries have Cloudiness 1.
constexpr std::string_view WeatherScene = R"([
    {"name": "Camera", "id": "main", "components": {"Camera": {}, "MainCamera": {"TargetTransform": "@target"},
        "CustomColorCorrectionEffect": {"_defaultSet": {
            "NightEffectCurve": {"Keys": [{"Time": 0, "Value": 1}, {"Time": 0.5, "Value": 0}]}}}}, "children": [
        {"name": "Overlay", "components": {"Camera": {}, "OverlayCamera": {"_baseCamera": "@main", "_rainyScreenEffectObject": "@drops"}}}]},
    {"name": "Wet screen", "id": "drops", "active": false, "components": {"ParticleSystem": {}}},
    {"name": "Target", "id": "target"},
    {"name": "Weather", "components": {"WeatherManager": {"_weatherParameters": [{}, {"Cloudiness": 0.5},
        {"Particle": {"Path": "Particle/Rain.prefab"}, "Cloudiness": 1},
        {"Particle": {"Path": "Particle/HeavyRain.prefab"}, "Cloudiness": 1}]}}}])";

class WeatherOfTheServer : public testing::Test {
protected:
    // The closing flag is static, so it is cleared before the scene is built. The app member
    // already exists here, and one frame runs before a test body starts.
    WeatherOfTheServer() {
        KSingletonHelper::IsSceneClosing = false;
        engine::Document("scene", std::string(WeatherScene)).Build();
        app.Frame();
    }
    // The connections are reached through static functions and would outlast the test, so they are
    // reset here, while the app member still exists.
    ~WeatherOfTheServer() override { Connections::Reset(); }

    static void Tell(const char* weather) { Connections::Frontend().Handle(Messages::Weather{._Weather = weather}); }
    engine::SceneObject* Find(const char* name) { return app.Objects().Find(name); }

    TestApp app;
};

TEST_F(WeatherOfTheServer, IsSeenAllAround) {
    Tell("rainy");
    app.Run(1);
    // After one of the two seconds the clouds are halfway from 0 to 1, hence 0.5.
    EXPECT_NEAR(CustomColorCorrectionEffect::Instance()->Cloudiness, 0.5f, 0.02f) << "clouds take two seconds";
    ASSERT_TRUE(Find("Rain"));
    EXPECT_TRUE(Find("Rain")->IsBelow(*Find("Target")));
    EXPECT_TRUE(Find("Wet screen")) << "on the screen";
    engine::SceneObject* rain = Find("Rain");

    Tell("heavy_rainy");
    // The new rain takes the place under the target within 0.1 seconds, while the old one is
    // detached but still exists, so the pointer taken above can be used.
    app.Run(0.1);
    EXPECT_TRUE(Find("HeavyRain")->IsBelow(*Find("Target")));
    EXPECT_FALSE(rain->IsBelow(*Find("Target"))) << "what still falls stays behind";

    // Names are matched with their case. An unknown one is logged and leaves the current weather
    // as it was.
    Tell("RAINY");
    EXPECT_EQ(WeatherManager::Instance()->CurWeather(), WeatherManager::Weather::HeavyRainy);
    EXPECT_TRUE(app.Log.Has("Unknown Weather: RAINY"));
    Tell("sunny");
    // Three seconds outlast the two-second change, so the cloudiness can be compared with exactly
    // 0.
    app.Run(3);
    EXPECT_FALSE(Find("Wet screen"));
    EXPECT_EQ(CustomColorCorrectionEffect::Instance()->Cloudiness, 0);
}

TEST(Hours, WrapAtMidnightAndStandStillWhereTheyAreEqual) {
    TestApp app;
    const auto isWithin = [](float hour, float begin, float end) {
        // Giving the same hour for both ends pins the gauge to that hour, whatever the real time
        // is.
        TimeGauge::SetTimeZone(hour, hour);
        return TimeGauge::CheckTime(begin, end);
    };
    // A range whose begin is later than its end runs over midnight: 18 to 4 holds 23 and 2 but not
    // 12.
    EXPECT_TRUE(isWithin(23, 18, 4));
    EXPECT_TRUE(isWithin(2, 18, 4));
    EXPECT_FALSE(isWithin(12, 18, 4));
    // Equal ends make an empty range, not a whole day.
    EXPECT_FALSE(isWithin(6, 6, 6));
    TimeGauge::SetTimeZone(0, 24);
    // The argument is a share of the day: 21/24 is nine in the evening, 0.5 is noon.
    EXPECT_TRUE(Firefly::IsActiveTime(21.0f / 24));
    EXPECT_FALSE(Firefly::IsActiveTime(0.5f));
}

TEST(Hours, GoToTheMiddleOfTheNightAndBack) {
    // With day from 6 to 20 the middle of the day is 13 and the middle of the night is 1. The
    // share is the distance from 13 over twelve hours: 19 gives 6/12, and 2 gives 11/12 on the way
    // back. At 1 itself it is not yet returning.
    const std::tuple<float, float, bool> hours[] = {{13, 0, false}, {19, 0.5f, false},     {0, 11.0f / 12, false},
                                                    {1, 1, false},  {2, 11.0f / 12, true}, {7, 0.5f, true}};
    for (const auto& [hour, share, isReturning] : hours) {
        const auto place = TimeGaugeWidget::PlaceOf(hour, 6, 20);
        EXPECT_NEAR(place.Share, share, 0.001f) << hour;
        EXPECT_EQ(place.IsReturning, isReturning) << hour;
    }
}

TEST(NightLights, ShineOnThoseBeforeThem) {
    KSingletonHelper::IsSceneClosing = false;
    TestApp app;
    engine::SceneObject& lamp = app.Objects().Create("Lamp");
    engine::Document("lamp",
                     R"({"name": "Spot", "at": [0, 0, 1000], "components": {"NightLight": {"_direction": [1, 0, 0]}}})")
        .Build();
    const auto& fire = lamp.AddComponent<NightLight>();
    const NightLightGrid& grid = *NightLightGrid::Instance();
    // This point is 500 from both lights, but not in front of the spot, which shines along x, so
    // the fire wins.
    EXPECT_EQ(grid.GetNearestLight({0, 0, 500}), &fire);
    EXPECT_NE(grid.GetNearestLight({10, 0, 800}), &fire);
    EXPECT_TRUE(grid.GetNearestLight({10, 0, 800}));
    EXPECT_FALSE(grid.GetNearestLight({-10, 0, 800})) << "behind the spot, too far from the fire";
    EXPECT_NEAR(grid.GetRotationDegree({0, 0, -50}), 0, 0.001f);
    // Switching the object off takes its light out of the grid, and the spot does not shine on
    // this point either.
    lamp.SetActive(false);
    EXPECT_FALSE(grid.GetNearestLight({0, 0, 300}));
}

}
