/*
 * Feeds hand-made SDL events to SdlInput and checks the state that CurrentInput shows. Take
 * changes that state at once, while app.Frame() ends what lasts for one frame only, such as a key
 * just pressed or a finger just lifted.
 */
#include <gtest/gtest.h>

#include <SDL.h>

#include "engine/input/SdlInput.h"
#include "tests/support/TestApp.h"

namespace {

using namespace engine;

SDL_Event Finger(Uint32 type, float x, float y) {
    SDL_Event event{};
    event.type = type;
    // The same id throughout, so down, motion and up belong to one finger.
    event.tfinger.fingerId = 4;
    event.tfinger.x = x;
    event.tfinger.y = y;
    return event;
}

TEST(SdlInput, ReportsFingersByPhaseAndCountsTaps) {
    TestApp app;
    SdlInput device;
    device.SetScreenSize(200, 100);
    for (int tap = 1; tap <= 2; ++tap) {
        device.Take(Finger(SDL_FINGERDOWN, 0.5f, 0.25f));
        device.Take(Finger(SDL_FINGERMOTION, 0.5f, 0.3f));
        ASSERT_EQ(CurrentInput().Touches.size(), 1u);
        // A motion in the same frame must not hide that the touch has just begun.
        EXPECT_EQ(CurrentInput().Touches[0].Phase, TouchPhase::Began);
        // SDL counts from the top in fractions, the engine from the bottom in pixels: (1 - 0.3) *
        // 100 = 70.
        EXPECT_NEAR(CurrentInput().Touches[0].Position.y, 70, 0.01f);
        EXPECT_EQ(CurrentInput().Touches[0].TapCount, tap);
        app.Frame();
        device.Take(Finger(SDL_FINGERUP, 0.5f, 0.3f));
        EXPECT_EQ(CurrentInput().Touches[0].Phase, TouchPhase::Ended);
        app.Frame();
        EXPECT_TRUE(CurrentInput().Touches.empty());
    }
}

TEST(SdlInput, NumbersKeysAndLetsThemGoWithTheFocus) {
    TestApp app;
    SdlInput device;
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_UP;
    device.Take(event);
    device.Take(event);  // repeats while it is held
    EXPECT_TRUE(CurrentInput().Pressed[Key::Up]);
    app.Frame();
    EXPECT_FALSE(CurrentInput().Pressed[Key::Up]);
    EXPECT_TRUE(CurrentInput().Held[Key::Up]);
    event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    device.Take(event);
    // The key's release may go to another window, so losing the focus has to count as one.
    EXPECT_FALSE(CurrentInput().Held[Key::Up]);
}
}
