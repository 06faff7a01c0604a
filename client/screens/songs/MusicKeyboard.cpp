/*
 * Builds a row of piano keys from two sprite pools, lights and sounds those the player touches,
 * and lets other code light keys without a sound. Key i in _keyboards stands for the note _min +
 * i, so Init has to run before a touch or a press can find its key. A touch goes through
 * OnPressKey, which lights the key, starts its voice and then tells KeyboardPressed. OnFrame does
 * what takes time: it releases keys whose time is up, fades voices out and scrolls while a button
 * is held.
 */
#include "songs/MusicKeyboard.h"

#include <algorithm>
#include <limits>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/sound/Voice.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "sound/music/MusicManager.h"

using engine::SceneObject;
using engine::ui::EventListener;

REFLECT_COMPONENT(MusicKeyboard, engine::Component,
                  FIELDS(_white, _black, _scrollView, _leftScrollButton, _rightScrollButton, _pressLimitTime), CALLS())

namespace {
constexpr float FadeOutTime = 0.2f;
constexpr float ScrollSpeed = 0.05f;

// Looks up the place within the octave: 60 % 12 is 0, a white key, and 61 gives 1, a black one. A
// negative midi would index before the table.
bool IsWhite(int midi) {
    constexpr bool WhiteFlag[] = {true, false, true, false, true, true, false, true, false, true, false, true};
    return WhiteFlag[midi % 12];
}
}

MusicKeyboard::MusicKeyboard() = default;
MusicKeyboard::~MusicKeyboard() = default;

void MusicKeyboard::Init(int min, int max) {
    const auto scrollWhileHeld = [this](SceneObject& button, bool MusicKeyboard::*isHeld) {
        EventListener::Get(button).Pressed.Add(*this, [this, isHeld](SceneObject*, bool press) {
            this->*isHeld = press;
            if (press)
                _scrollView->StopSpring();
        });
    };
    scrollWhileHeld(*_leftScrollButton, &MusicKeyboard::_isLeftScroll);
    scrollWhileHeld(*_rightScrollButton, &MusicKeyboard::_isRightScroll);

    const auto listen = [this](engine::ui::Sprite& key) {
        EventListener::Get(key.Object()).Pressed.Add(*this, [this](SceneObject* touched, bool press) {
            OnPressKey(touched, press);
        });
    };
    _whites.SetBase(_white.Get());
    _whites.Init(listen);
    _blacks.SetBase(_black.Get());
    _blacks.Init(listen);
    _min = min;
    _keyboards.clear();
    for (int midi = min; midi <= max; ++midi)
        _keyboards.emplace_back(IsWhite(midi) ? _whites.Add() : _blacks.Add());
    Reposition();
}

// A black key lies between its white neighbours.
void MusicKeyboard::Reposition() {
    const float half = static_cast<float>(_white->Width() / 2);
    float x = _white->Place().LocalPosition().x;
    for (std::size_t i = 0; i < _keyboards.size(); ++i) {
        const int midi = _min + static_cast<int>(i);
        // Half a key further each time, but a whole key between two whites that have no black
        // between them. With keys 40 wide and min 60, the notes 60 to 65 lie 0, 20, 40, 60, 80 and
        // 120 from the first.
        if (i > 0)
            x += IsWhite(midi) && IsWhite(midi - 1) ? 2 * half : half;
        engine::Transform& place = _keyboards[i]->Place();
        place.SetLocalPosition({x, place.LocalPosition().y, 0});
    }
    _scrollView->ResetPosition();
}

void MusicKeyboard::OnEnable() {
    _scrollView->ResetPosition();
    // A hold left over from before would go on scrolling with nobody touching the button.
    _isLeftScroll = _isRightScroll = false;
}

void MusicKeyboard::OnDisable() {
    _keyboardSound.clear();
    _fadeOut.clear();
}

// --- How keys look

void MusicKeyboard::ShowPressed(int midi, bool isPressed) {
    const int index = midi - _min;
    if (index < 0 || index >= std::ssize(_keyboards))
        return;
    _keyboards[static_cast<std::size_t>(index)]->SetSpriteName(
        IsWhite(midi) ? (isPressed ? "img_white_keyboard_release" : "img_white_keyboard")
                      : (isPressed ? "img_black_keyboard_release" : "img_black_keyboard"));
}

void MusicKeyboard::PressKey(int midi, float limitTime) {
    ShowPressed(midi, true);
    // Infinity is never earlier than Now, so such a key waits for UnpressKey. Pressed at 10 with a
    // limit of 0.4, a key is released once Now is past 10.4; pressing it again replaces that time.
    _pressKeys[midi] = limitTime < 0 ? std::numeric_limits<float>::infinity() : engine::Time::Now + limitTime;
}

void MusicKeyboard::UnpressKey(int midi) {
    ShowPressed(midi, false);
    _pressKeys.erase(midi);
}

void MusicKeyboard::AllUnpress() {
    for (const auto& [midi, releasedAt] : std::exchange(_pressKeys, {}))
        ShowPressed(midi, false);
}

// --- How they sound

void MusicKeyboard::OnPressKey(const SceneObject* keyObject, bool press) {
    const auto key =
        std::ranges::find_if(_keyboards, [&](const auto& sprite) { return &sprite->Object() == keyObject; });
    if (Disable || key == _keyboards.end())
        return;
    const int midi = _min + static_cast<int>(key - _keyboards.begin());
    if (press) {
        PressKey(midi, -1);
        Sound(midi);
    } else {
        UnpressKey(midi);
        // The voice leaves the map for _fadeOut, so the same key can be struck again while its old
        // sound still dies away.
        if (const auto sound = _keyboardSound.extract(midi))
            _fadeOut.push_back({std::move(sound.mapped())});
    }
    if (KeyboardPressed)
        KeyboardPressed(midi, press);
}

void MusicKeyboard::Sound(int midi) {
    MusicManager* manager = Instrument.empty() ? nullptr : MusicManager::Instance();
    const MusicManager::Tone tone = manager ? manager->InstrumentSound(Instrument, midi) : MusicManager::Tone();
    // Without a clip the key stays silent, though it is lit and reported all the same.
    if (!tone.Clip)
        return;
    auto voice = std::make_unique<engine::Voice>(tone.Clip);
    voice->SetPitch(tone.Pitch);
    voice->SetVolume(MusicManager::Volume);
    voice->Play();
    _keyboardSound[midi] = std::move(voice);
}

void MusicKeyboard::OnFrame() {
    for (auto key = _pressKeys.begin(); key != _pressKeys.end();) {
        // Moves on before UnpressKey erases the entry; erasing from a map leaves its other
        // iterators valid.
        const auto [midi, releasedAt] = *key++;
        if (releasedAt < engine::Time::Now)
            UnpressKey(midi);
    }
    for (Fading& fading : _fadeOut) {
        // A frame of 0.05 seconds takes away a quarter, so a voice is gone after about four of
        // them.
        fading.Volume -= engine::Time::Delta / FadeOutTime;
        fading.Source->SetVolume(std::max(fading.Volume, 0.0f) * MusicManager::Volume);
    }
    std::erase_if(_fadeOut, [](const Fading& fading) { return fading.Volume <= 0 || !fading.Source->IsPlaying(); });
    // Set anew on every frame, which keeps the speed up for as long as a button is held. Left wins
    // if both are.
    if (_isLeftScroll || _isRightScroll)
        _scrollView->Momentum = {_isLeftScroll ? ScrollSpeed : -ScrollSpeed, 0, 0};
}
