/*
 * Translates SDL events, one by one, into changes of the shared CurrentInput(). Take picks the
 * handler by event type: fingers and mouse become pixels measured from the lower left, while keys
 * and most pad buttons meet in TakeKey, which derives Pressed and Released from what was held
 * before. The directional pad, sticks, wheel, text and acceleration are written straight to their
 * fields. Between frames only the open devices, the last tap and the screen size are remembered
 * here, so SetScreenSize has to come before positions mean anything.
 */
#include "engine/input/SdlInput.h"

#include <algorithm>
#include <map>

#include <SDL.h>

#include "engine/app/Time.h"

namespace engine {

namespace {
constexpr double TapInterval = 0.3;   // seconds between the taps of a double tap
constexpr float TapDistance = 0.05f;  // of the screen's height
// An axis at its end reports 32767, which becomes 1; 16384 gives about 0.5.
constexpr float StickScale = 1 / 32767.0f;
// One notch of the wheel counts as 0.1.
constexpr float WheelStep = 0.1f;

// SDL numbers printable keys by their character as we do; the others need the table.
int KeyNumber(SDL_Keycode code) {
    // The keypad is listed key by key because SDL places its 0 after the 9, while our numbers
    // begin with 0. The back button of a phone acts as Escape.
    static const std::map<SDL_Keycode, int> numbers{{SDLK_KP_0, 256},
                                                    {SDLK_KP_1, 257},
                                                    {SDLK_KP_2, 258},
                                                    {SDLK_KP_3, 259},
                                                    {SDLK_KP_4, 260},
                                                    {SDLK_KP_5, 261},
                                                    {SDLK_KP_6, 262},
                                                    {SDLK_KP_7, 263},
                                                    {SDLK_KP_8, 264},
                                                    {SDLK_KP_9, 265},
                                                    {SDLK_KP_PERIOD, 266},
                                                    {SDLK_KP_DIVIDE, 267},
                                                    {SDLK_KP_MULTIPLY, 268},
                                                    {SDLK_KP_MINUS, 269},
                                                    {SDLK_KP_PLUS, 270},
                                                    {SDLK_KP_ENTER, Key::KeypadEnter},
                                                    {SDLK_KP_EQUALS, 272},
                                                    {SDLK_UP, Key::Up},
                                                    {SDLK_DOWN, Key::Down},
                                                    {SDLK_RIGHT, Key::Right},
                                                    {SDLK_LEFT, Key::Left},
                                                    {SDLK_INSERT, Key::Insert},
                                                    {SDLK_HOME, Key::Home},
                                                    {SDLK_END, Key::End},
                                                    {SDLK_PAGEUP, Key::PageUp},
                                                    {SDLK_PAGEDOWN, Key::PageDown},
                                                    {SDLK_RSHIFT, Key::RightShift},
                                                    {SDLK_LSHIFT, Key::LeftShift},
                                                    {SDLK_RCTRL, Key::RightControl},
                                                    {SDLK_LCTRL, Key::LeftControl},
                                                    {SDLK_RALT, Key::RightAlt},
                                                    {SDLK_LALT, Key::LeftAlt},
                                                    {SDLK_RGUI, Key::RightCommand},
                                                    {SDLK_LGUI, Key::LeftCommand},
                                                    {SDLK_AC_BACK, Key::Escape}};
    // SDLK_a is 97, just as Key::A. SDL's codes for keys without a character lie far above 255 and
    // go on to the steps below.
    if (code > 0 && code < 256)
        return code;
    // SDL numbers these twelve in a row: F5 is 4 past F1 and becomes 282 + 4 = 286.
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return Key::F1 + (code - SDLK_F1);
    const auto found = numbers.find(code);
    // TakeKey ignores 0, so an unknown key has no effect.
    return found == numbers.end() ? 0 : found->second;
}
}

// At most one pad and one accelerometer are open at a time; null means there is none. Defined
// here, it keeps SDL's types out of the header.
struct SdlInput::Devices {
    struct Tap {
        // A first touch at time 0 is then a full second after this, more than TapInterval, and so
        // counts as a single tap.
        double At = -1;
        Vec2 Position{0};
        int Count = 0;
    };
    SDL_GameController* Pad = nullptr;
    SDL_Sensor* Accelerometer = nullptr;
    Tap LastTap;

    void OpenPad() {
        // Does nothing while a pad is open. When one fails to open, Pad stays null and the loop
        // tries the next.
        for (int i = 0; i < SDL_NumJoysticks() && !Pad; ++i)
            if (SDL_IsGameController(i))
                Pad = SDL_GameControllerOpen(i);
    }
};

SdlInput::SdlInput() : _devices(std::make_unique<Devices>()) {
    // The subsystems must be up before their devices can be counted or opened.
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_SENSOR);
    _devices->OpenPad();
    for (int i = 0; i < SDL_NumSensors(); ++i)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL && !_devices->Accelerometer)
            _devices->Accelerometer = SDL_SensorOpen(i);
    TextEntry::Device = this;
}

SdlInput::~SdlInput() {
    // From here on, others find null instead of an object that is going away.
    TextEntry::Device = nullptr;
    if (_devices->Pad)
        SDL_GameControllerClose(_devices->Pad);
    if (_devices->Accelerometer)
        SDL_SensorClose(_devices->Accelerometer);
}

void SdlInput::SetScreenSize(int width, int height) {
    // A window may report a size of 0, for instance while minimized; the stored size never falls
    // below 1.
    _width = std::max(1, width);
    _height = std::max(1, height);
}

Vec2 SdlInput::ToPixels(float x, float y) const {
    // SDL measures y downwards and we measure it upwards. On a screen of 1000 by 800, the point
    // (0.5, 0.25) becomes (500, 600).
    return {x * static_cast<float>(_width), (1 - y) * static_cast<float>(_height)};
}

void SdlInput::Begin() {
    // While text input is on, SDL sends the SDL_TEXTINPUT and SDL_TEXTEDITING events that Take
    // gathers.
    SDL_StartTextInput();
}
void SdlInput::End() {
    SDL_StopTextInput();
}

// Creates the touch when a finger comes down and updates it by its id afterwards. EndFrame removes
// it once it has ended.
void SdlInput::TakeTouch(int id, Vec2 position, TouchPhase phase) {
    auto& touches = CurrentInput().Touches;
    auto touch = std::find_if(touches.begin(), touches.end(), [&](const auto& other) { return other.Id == id; });
    if (touch == touches.end()) {
        // A motion or an end without a known beginning is dropped, so every listed touch starts
        // with Began.
        if (phase != TouchPhase::Began)
            return;
        Devices::Tap& last = _devices->LastTap;
        // Time and distance are taken from one touch down to the next. At a height of 1000, a
        // touch 0.2 seconds later and 20 pixels away is within 0.3 seconds and 50 pixels, so its
        // count is 2; another like it makes 3.
        const bool isAgain = RealTime() - last.At < TapInterval &&
                             glm::length(position - last.Position) < TapDistance * static_cast<float>(_height);
        // The new count is worked out from the old tap before the assignment replaces it.
        last = {RealTime(), position, isAgain ? last.Count + 1 : 1};
        touches.push_back({id, position, phase, last.Count});
        return;
    }
    // The position follows each event, even where the phase below stays as it was.
    touch->Position = position;
    // A finger that came down in this frame is reported so, even when it moved already. One that came and went within
    // a frame is reported as ended: its place and tap count are what is needed.
    if (phase != TouchPhase::Moved || touch->Phase == TouchPhase::Stationary)
        touch->Phase = phase;
}

void SdlInput::TakeKey(int key, bool isDown) {
    // Keeps the index inside the bitsets, where operator[] doesn't check it.
    if (key <= 0 || key >= Key::Count)
        return;
    FrameInput& input = CurrentInput();
    // SDL repeats the key-down event while a key is held; only the first sets Pressed. A key that
    // goes down and up within one frame leaves both Pressed and Released set, though it is no
    // longer held.
    if (isDown && !input.Held[key])
        input.Pressed.set(key);
    if (!isDown && input.Held[key])
        input.Released.set(key);
    input.Held.set(key, isDown);
}

void SdlInput::TakeMouse(const SDL_Event& event) {
    // Motion and button events lie in different members of the union, so each field is read from
    // the one that fits the type.
    const bool isMotion = event.type == SDL_MOUSEMOTION;
    if ((isMotion ? event.motion.which : event.button.which) == SDL_TOUCH_MOUSEID)
        return;  // a finger, reported as such
    // Mouse events come in window units, which differ from drawn pixels on dense screens. In a
    // window 800 wide that is drawn 1600 wide, x = 200 is a quarter and becomes 400. When the
    // window isn't found, the drawn size stands in and x keeps its value.
    int width = _width, height = _height;
    if (SDL_Window* window = SDL_GetWindowFromID(isMotion ? event.motion.windowID : event.button.windowID))
        SDL_GetWindowSize(window, &width, &height);
    const float x = static_cast<float>(isMotion ? event.motion.x : event.button.x);
    const float y = static_cast<float>(isMotion ? event.motion.y : event.button.y);
    FrameInput& input = CurrentInput();
    // Set for buttons as well as motion, so a click is placed right even without a motion before
    // it.
    input.MousePosition =
        ToPixels(x / static_cast<float>(std::max(1, width)), y / static_cast<float>(std::max(1, height)));
    if (isMotion)
        return;
    // These are the bit numbers of MouseHeld; whatever is neither left nor right counts as 2.
    const int button = event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    input.MouseHeld.set(button, isDown);
    (isDown ? input.MousePressed : input.MouseReleased).set(button);
}

// The directional pad acts as an axis and the other buttons as keys. A release sets the axis back
// to 0.
void SdlInput::TakePadButton(int button, bool isDown) {
    Vec2& cross = CurrentInput().Cross;
    const float amount = isDown ? 1.0f : 0.0f;
    switch (button) {
        case SDL_CONTROLLER_BUTTON_DPAD_UP:
            cross.y = amount;
            return;
        case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
            cross.y = -amount;
            return;
        case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
            cross.x = amount;
            return;
        case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
            cross.x = -amount;
            return;
        default:
            // Button 0 becomes key 330. Key::Count is 350, so TakeKey would drop buttons from 20
            // on.
            return TakeKey(Key::PadButton0 + button, isDown);
    }
}

void SdlInput::TakeFocus(bool hasFocus) {
    CurrentInput().HasFocus = hasFocus;
    // Going through TakeKey marks as Released just those keys that were held, pad buttons among
    // them.
    if (!hasFocus)
        for (int key = 0; key < Key::Count; ++key)  // their release will not be told
            TakeKey(key, false);
}

void SdlInput::Take(const SDL_Event& event) {
    FrameInput& input = CurrentInput();
    switch (event.type) {
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const TouchPhase phase = event.type == SDL_FINGERDOWN     ? TouchPhase::Began
                                     : event.type == SDL_FINGERMOTION ? TouchPhase::Moved
                                                                      : TouchPhase::Ended;
            // SDL's finger ids have 64 bits; the mask keeps the lower 31, which fit an int and are
            // never negative.
            return TakeTouch(static_cast<int>(event.tfinger.fingerId & 0x7fffffff),
                             ToPixels(event.tfinger.x, event.tfinger.y), phase);
        }
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return TakeMouse(event);
        case SDL_MOUSEWHEEL:
            // Added up, since several wheel events may come in one frame; EndFrame sets it back to
            // 0.
            input.MouseWheel += event.wheel.preciseY * WheelStep;
            return;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return TakeKey(KeyNumber(event.key.keysym.sym), event.type == SDL_KEYDOWN);
        case SDL_TEXTINPUT:
            // Finished text is appended, and whatever was being composed is thereby settled.
            input.Typed += event.text.text;
            input.Composing.clear();
            return;
        case SDL_TEXTEDITING:
            // Each event brings the current composition, so it replaces the earlier one.
            input.Composing = event.edit.text;
            return;
        case SDL_CONTROLLERDEVICEADDED:
            // Without effect while another pad is in use.
            return _devices->OpenPad();
        case SDL_CONTROLLERDEVICEREMOVED:
            // Whichever pad has left, ours is closed and the first one still attached is opened,
            // which may be the same again.
            if (_devices->Pad) {
                SDL_GameControllerClose(_devices->Pad);
                _devices->Pad = nullptr;
                // A pad that is gone sends no more motion, so a stick held at that moment would
                // stay tilted.
                input.Stick = input.Cross = Vec2(0);
                _devices->OpenPad();
            }
            return;
        case SDL_CONTROLLERAXISMOTION:
            // Only the left stick is read. SDL counts y downwards, hence the negative scale:
            // pushed up it reports -32767, which becomes 1.
            if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTX)
                input.Stick.x = static_cast<float>(event.caxis.value) * StickScale;
            else if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY)
                input.Stick.y = static_cast<float>(event.caxis.value) * -StickScale;
            return;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            return TakePadButton(event.cbutton.button, event.type == SDL_CONTROLLERBUTTONDOWN);
        // Held upright and at rest, a device reports about 9.8 on y, which becomes -1: the
        // direction in which gravity pulls.
        case SDL_SENSORUPDATE:
            // SDL measures in m/s², against gravity.
            input.Acceleration =
                Vec3(event.sensor.data[0], event.sensor.data[1], event.sensor.data[2]) / -SDL_STANDARD_GRAVITY;
            return;
        case SDL_WINDOWEVENT:
            // Other window events change nothing here.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED || event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
                TakeFocus(event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
            return;
        default:
            return;
    }
}
}
