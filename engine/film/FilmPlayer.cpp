/*
 * Plays one film at a time with the pieces that a FilmReader has decoded, a little on each frame.
 * A frame first fills up the sound stream, then moves the film's time on, then shows the picture
 * due at that time, so each step builds on the one before. When the reader has finished and
 * nothing is left to show or hear, the player stops itself and signals how the film ended.
 */
#include "engine/film/FilmPlayer.h"

#include <cstring>

#include "engine/app/Time.h"
#include "engine/film/FilmReader.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Texture.h"
#include "engine/sound/SoundStream.h"
#include "engine/text/Concat.h"

namespace engine {

REFLECT_COMPONENT(FilmPlayer, Component, FIELDS((_volume, "Volume")), CALLS(Stop))

FilmPlayer::FilmPlayer() = default;
FilmPlayer::~FilmPlayer() = default;

void FilmPlayer::Play(std::string address) {
    Stop();
    _reader = std::make_unique<FilmReader>(std::move(address));
    _time = _soundUntil = 0;
    _lastFrame = RealTime();
}

void FilmPlayer::Stop() {
    _reader = nullptr;
    _sound = nullptr;
    _texture = nullptr;
}

void FilmPlayer::SetVolume(float volume) {
    _volume = volume;
    if (_sound)
        _sound->SetVolume(volume);
}

void FilmPlayer::OnFrame() {
    if (!_reader)
        return;
    const bool isRead = _reader->IsRead();  // asked first: what it has brought until then is still shown
    PlaySound();
    MoveOn();
    ShowPicture();
    // A listener to NewTexture or Ready may have called Stop, which leaves no reader to ask.
    if (!isRead || !_reader || _reader->HasPictures() || (_sound && _sound->SecondsLeft() > 0))
        return;
    const std::string error = _reader->Error();
    const bool wasSeen = _texture != nullptr;
    // Stops before it signals, so that a listener can start the next film at once. What is still
    // needed of this one is taken out above. A film that showed no picture counts as failed even
    // without an error.
    Stop();
    if (wasSeen && error.empty())
        return Ended();
    Log::Warning(Concat("A film ends too early: ", error));
    Failed();
}

void FilmPlayer::PlaySound() {
    constexpr double Ahead = 0.3;  // for frames that take long
    while (!_sound || _sound->SecondsLeft() < Ahead) {
        const std::optional<FilmSound> sound = _reader->TakeSound();
        if (!sound)
            return;
        if (!_sound) {
            _sound = std::make_unique<SoundStream>(FilmSound::Channels, FilmSound::Rate);
            _sound->SetVolume(_volume);
        }
        const double end = sound->Time + sound->Length();
        if (end < _time)  // it comes too late
            continue;
        _sound->Add(sound->Samples);
        _soundUntil = end;
    }
}

// Ears notice a gap sooner than eyes do, so the pictures follow the sound. Without any, they wait for each other.
void FilmPlayer::MoveOn() {
    const double now = RealTime();
    // Taken on every frame, also while the sound leads: otherwise the first frame after the sound
    // would add all the time since the start.
    const double elapsed = now - std::exchange(_lastFrame, now);
    if (const double left = _sound ? _sound->SecondsLeft() : 0; left > 0)
        _time = std::max(_time, _soundUntil - left);
    else if (_reader->HasPictures())
        _time += elapsed;
}

void FilmPlayer::ShowPicture() {
    const std::optional<FilmPicture> picture = _reader->TakePicture(_time);
    if (!picture)
        return;
    const bool isFirst = !_texture;
    if (isFirst)
        _texture = std::make_shared<Texture>(picture->Width, picture->Height);
    std::memcpy(_texture->Bytes().data(), picture->Pixels.data(), picture->Pixels.size());
    _texture->Changed();
    if (isFirst) {
        NewTexture(_texture);
        Ready();
    }
}
}
