/*
 * Feeds keys, touches and the mouse position into the engine's input and checks the commands that
 * InputSystem makes of them. Note subscribes to a command and collects what arrives; Take hands
 * over what came since the last call and empties the list. Commands not noted go unseen, so an
 * empty list speaks only for the noted ones. Directions and picking rays depend on the camera that
 * the fixture sets up before each test.
 */
#include "input/InputSystem.h"

#include "engine/render/Camera.h"
#include "input/JoystickGroup.h"
#include "render/MainCamera.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"

namespace {

using engine::Vec2;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;
namespace Key = engine::Key;
using enum InputCommand;

// A player before the world with the stick on his screen, and the commands that come of what he does.
class Controls : public testing::Test {
protected:
    Controls() {
        // The turn by 45 degrees decides all directions below: right on the screen is (0.7071,
        // -0.7071) in x and z, up is (0.7071, 0.7071).
        eye.Place().SetLocalEulerAngles({35, 45, 0});
        eye.AddComponent<engine::Camera>();
        eye.AddComponent<MainCamera>().UpdateCameraTarget({500, 0, 500});
        ui.Step();
    }

    // Besides the list it keeps the whole last message. Take leaves that one alone, so its details
    // can still be read afterwards.
    void Note(InputCommand command) {
        input.On(command, eye, [this](const InputCommandMessage& message) {
            commands.push_back(message.Command);
            last = message;
        });
    }
    std::vector<InputCommand> Take() { return std::exchange(commands, {}); }
    engine::FrameInput& Device() { return engine::CurrentInput(); }

    // Comes first, because the camera is created among the objects of its app.
    ScreenTest ui{{{"JoystickGroup", ""}}};
    engine::SceneObject& eye = ui.App.Objects().Create("camera");
    InputSystem& input = InputSystem::Instance();
    std::vector<InputCommand> commands;
    InputCommandMessage last;
};

TEST_F(Controls, TellOthersFirstWhatTheyMayKeepForThemselves) {
    std::string heard;
    // The name and the flag are captured by value, since these parameters are gone when a key is
    // pressed; the text they add to lives as long as the test.
    const auto listen = [&](char name, InputSystem::Priority priority, bool stops) {
        input.On(
            Back, eye,
            [&, name, stops] {
                heard += name;
                if (stops)
                    input.StopPropagation();
            },
            priority);
    };
    listen('c', InputSystem::Priority::Lower, false);
    listen('a', InputSystem::Priority::Default, true);
    listen('b', InputSystem::Priority::Default, false);
    ui.App.Hold(Key::Escape, 0.1);
    // "c" was added first but has the lower priority. Stopping at "a" doesn't keep the message
    // from "b", which has the same priority, only from those below.
    EXPECT_EQ(heard, "ab");
    // Without a priority this removes the listeners of the default one. "c" stays, and with nobody
    // left to stop the message it is finally heard.
    input.Off(Back, eye);
    ui.App.Hold(Key::Escape, 0.1);
    EXPECT_EQ(heard, "abc");
}

TEST_F(Controls, GiveAKeyTheMeaningOfWhatIsHeldWithIt) {
    struct Case {
        std::vector<int> Held;
        int Pressed;
        std::vector<InputCommand> Commands;
    };
    for (InputCommand command : {PopChat, PopChatImmediately, NextChannel, PreviousChannel, PlayerJump, UIFocusOut})
        Note(command);
    // Only the left shift alone turns return into PopChat; the right one changes nothing, and
    // control beside the left one cancels it. Escape must bring none of the noted commands,
    // UIFocusOut included.
    for (const Case& test :
         {Case{{}, Key::Return, {PopChatImmediately}}, Case{{Key::LeftShift}, Key::Return, {PopChat}},
          Case{{Key::RightShift}, Key::Return, {PopChatImmediately}},
          Case{{Key::LeftShift, Key::LeftControl}, Key::KeypadEnter, {PopChatImmediately}},
          Case{{Key::LeftShift}, Key::Tab, {PreviousChannel}}, Case{{}, Key::Tab, {NextChannel}},
          Case{{}, Key::Space, {PlayerJump}}, Case{{}, Key::Escape, {}}}) {
        for (int key : test.Held)
            Device().Held.set(key);
        ui.App.Hold(test.Pressed, 0.1);
        EXPECT_EQ(Take(), test.Commands) << test.Pressed;
        // Keys set by hand stay down until they are cleared, and would change the meaning of the
        // next case.
        Device().Held.reset();
    }
}

TEST_F(Controls, WalkAlongTheScreenByKeys) {
    Note(Move);
    Device().Held.set(Key::D);
    Device().Held.set(Key::W);
    ui.Step();
    // Right and up add to (1.4142, 0), which is brought to length 1, so walking diagonally is no
    // faster.
    EXPECT_NEAR(last.MoveDirection.x, 1, 0.001f) << "right and up on the screen is +x in the world";
    EXPECT_NEAR(last.MoveDirection.z, 0, 0.001f);
    Device().Held.reset();

    input.AllowJoystickMove = false;
    ui.App.Hold(Key::W, 0.1);
    input.AllowJoystickMove = true;
    // Drops what may have come while the key was down; only the frame after steering is allowed
    // again counts.
    Take();
    ui.Step();
    EXPECT_THAT(Take(), IsEmpty()) << "a key that was not allowed to steer is forgotten";
}

TEST_F(Controls, SteerByTheStickOnceTheFingerStays) {
    Note(Move);
    Note(TouchPicking);
    ui.App.Touch({300, 200});
    ui.App.MoveTouch({330, 200});
    EXPECT_THAT(Take(), IsEmpty()) << "it may become a tap";
    // The same finger steers once it has been down for a while. Until then its movement brings no
    // command at all.
    ui.Step(0.2);
    ui.App.MoveTouch({360, 200});
    ui.App.MoveTouch({360, 200});
    ASSERT_THAT(Take(), testing::Contains(Move));
    EXPECT_NEAR(last.MoveDirection.x, 0.7071f, 0.001f);
    EXPECT_NEAR(last.MoveDirection.z, -0.7071f, 0.001f);
    ui.App.ReleaseTouch();
    // Lifting the finger may still send something; the check is about the frame after it.
    Take();
    ui.Step();
    EXPECT_THAT(Take(), IsEmpty()) << "neither a move nor a tap";
    EXPECT_FALSE(UIManager::FindScript<JoystickGroup>()->Pressed());
}

TEST_F(Controls, PickWhatLiesUnderTheFingerNotUnderTheMouse) {
    Note(TouchPicking);
    // The mouse is put far from the finger, so that a ray taken from it would have another
    // direction.
    Device().MousePosition = {10, 10};
    ui.App.Tap({900, 500});
    ASSERT_THAT(Take(), ElementsAre(TouchPicking));
    const engine::Ray ray = MainCamera::Instance()->Eye()->ScreenRay({900, 500});
    EXPECT_EQ(last.PickingRay.Direction, ray.Direction);
}

TEST_F(Controls, ForgetTheFingersWhenTheGameIsLeft) {
    ui.App.Touch({300, 200});
    ui.Step(0.2);
    ui.App.MoveTouch({390, 200});
    Device().HasFocus = false;
    // The touches vanish without an Ended phase, as nobody reports them while the game is in the
    // background. The system has to let go of finger and stick by itself.
    Device().Touches.clear();
    ui.Step();
    EXPECT_EQ(input.Touch().TouchCount(), 0);
    EXPECT_FALSE(UIManager::FindScript<JoystickGroup>()->Pressed());
    // The input is reached through a global function and not owned by the fixture, so the flag is
    // put back.
    Device().HasFocus = true;
}

TEST_F(Controls, ZoomByTwoFingersAndPanByOneForWhoeverWants) {
    Note(GestureZoom);
    Note(GesturePanning);
    Device().Touches = {{1, {300, 200}, engine::TouchPhase::Began}, {2, {310, 200}, engine::TouchPhase::Began}};
    ui.Step();
    EXPECT_THAT(Take(), IsEmpty()) << "too close together for a pinch";
    // The fingers were 10 apart and are now 82. The zoom is the difference over the screen's
    // height, 72 / 720 = 0.2, so the first frame has to be remembered although it sent nothing.
    Device().Touches[1].Position = {382, 200};
    ui.Step();
    ASSERT_THAT(Take(), ElementsAre(GestureZoom));
    EXPECT_FLOAT_EQ(last.GestureVector.z, 0.2f) << "72 of 720 pixels further apart";
    Device().Touches.push_back({3, {500, 500}, engine::TouchPhase::Began});
    ui.Step();
    EXPECT_THAT(Take(), IsEmpty()) << "a third finger makes no gesture";
    // Ends all three touches and gives the system a frame to notice, so that no finger stays down
    // after the test.
    Device().Touches = {{1, {300, 200}, engine::TouchPhase::Ended},
                        {2, {382, 200}, engine::TouchPhase::Ended},
                        {3, {500, 500}, engine::TouchPhase::Ended}};
    ui.Step();
}

TEST_F(Controls, SendADrawnLineToItsEnd) {
    std::vector<float> points;  // 0 where a line begins
    input.On(Draw, eye, [&](const InputCommandMessage& message) {
        for (const Messages::DrawLineBase& point : message.DrawLineBuffer)
            points.push_back(point.Position.x);
    });
    input.SetDrawMode(true);
    ui.App.Touch({600, 400});
    for (int i = 1; i <= 12; ++i)
        ui.App.MoveTouch({600 + i * 10, 400});
    ui.App.ReleaseTouch();
    // The points come in batches, so one more frame follows the release before they are counted.
    ui.Step();
    // One mark, the point where the finger came down and 12 moves of 10 pixels make 14.
    EXPECT_EQ(points.size(), 14u) << "a mark for the beginning and a point for each 10 pixels";
    EXPECT_EQ(std::ranges::count(points, 0.0f), 1);
    input.SetDrawMode(false);
}
}
