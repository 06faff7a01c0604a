/*
 * Leads a run of the program without a player: it taps titles and curtains away, opens a link,
 * plays steps and writes pictures. Act, BeginFrame and TakePictures share the hands and the
 * countdown _framesLeft, so their order within a frame matters: the hands name a picture,
 * BeginFrame decides whether the frame is drawn, and TakePictures reads the result. Both
 * _settledFrames and _framesLeft stand still while the world isn't there.
 */
#include "developer/Director.h"

#include <cstdlib>
#include <stdexcept>
#include <string_view>

#include "core/Session.h"
#include "developer/InputLines.h"
#include "engine/app/App.h"
#include "engine/app/Time.h"
#include "engine/app/Window.h"
#include "engine/files/WholeFile.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/render/Device.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

namespace {
void WritePicture(const std::string& file) {
    engine::Texture screen(1, 1);
    engine::Device::Current().Read(nullptr, screen);
    engine::ReplaceFile(file, engine::WritePng(screen));
}

// Down in one frame and up in the next, twice a second while there is a title or a curtain.
void TapCurtain(const engine::Window& window) {
    constexpr int FramesBetweenTaps = 30;
    auto& touches = engine::CurrentInput().Touches;
    for (engine::FingerTouch& touch : touches)
        touch.Phase = engine::TouchPhase::Ended;
    const bool isWaited = Session::IsTitleScene() || (Session::IsMainScene() && UIManager::IsLoadingCurtain());
    if (touches.empty() && isWaited && engine::Time::Frame % FramesBetweenTaps == 0)
        touches.push_back({.Position = engine::Vec2(window.Width(), window.Height()) / 2.0f});
}
}

// The script is kept by reference and has to outlive the Director; its hands are copied.
Director::Director(const Script& script)
    : _script(script),
      _hands(script.Hands),
      _lines(script.IsLed ? std::make_unique<InputLines>() : nullptr),
      _framesLeft(script.Frames) {}

// InputLines is complete here, which the unique_ptr needs to delete it.
Director::~Director() = default;

bool Director::IsUnseen() {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    return driver && driver == std::string_view("offscreen");
}

bool Director::IsWorldThere() const {
    return !_script.TapsCurtain || (Session::IsMainScene() && !UIManager::IsLoadingCurtain());
}

void Director::Act(const engine::Window& window) {
    if (_script.TapsCurtain)
        TapCurtain(window);
    constexpr int FramesToSettle = 10;
    // The count doesn't go back, so the link below is opened once, in the tenth frame with a
    // world, and the steps begin in that same frame.
    if (!IsWorldThere() || ++_settledFrames < FramesToSettle)
        return;
    if (!_script.Link.empty() && _settledFrames == FramesToSettle && !UIUtility::OpenUri("", _script.Link))
        throw std::runtime_error("Nothing is at " + _script.Link);
    if (_lines)
        FollowLines();
    else
        _hands.Play();
}

void Director::FollowLines() {
    try {
        if (const std::string steps = _lines->Take(); !steps.empty())
            _hands.Add(steps);
        _hands.Play();
    } catch (const std::exception& error) {  // the next line may do better
        engine::Log::Error(error.what());
        // Without this, Play would try the failed step again in the next frame.
        _hands.Forget();
    }
}

// Pictures show the same moment on every machine, and what nobody looks at isn't drawn.
void Director::BeginFrame(engine::App& app) {
    constexpr int DrawnFrames = 10;  // the last ones before a picture
    _isPosed = !_script.Picture.empty() || (IsUnseen() && !_lines && !_hands.IsEmpty());
    if (!_script.Picture.empty() && IsWorldThere())
        --_framesLeft;
    // Of 60 frames, those with 59 to 10 left pass undrawn and those with 9 to 0 are drawn.
    if (_isPosed)
        app.IsWatched = _framesLeft < DrawnFrames || _hands.IsLooking();
    else if (_lines)
        app.IsWatched = !IsUnseen() || _hands.IsLooking();
}

void Director::TakePictures() {
    if (_framesLeft == 0)
        WritePicture(_script.Picture);
    if (const std::string picture = _hands.TakePictureName(); !picture.empty())
        WritePicture(picture);
}
