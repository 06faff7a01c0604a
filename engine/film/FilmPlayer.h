#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine {

class FilmReader;
class SoundStream;
class Texture;

// Plays films, from a file or an address while they are still coming. The pictures go into a texture, the sound into
// the speakers. One of these signals ends each film, unless it is stopped.
class FilmPlayer : public Component {
public:
    Signal<std::shared_ptr<Texture>> NewTexture;  // the one that the film is seen in from now on
    Signal<> Ready;                               // the first picture is there
    Signal<> Ended;
    Signal<> Failed;  // the film is missing or damaged, or the network is gone; the log says more

    FilmPlayer();
    ~FilmPlayer() override;

    void Play(std::string address);
    void Stop();
    void SetVolume(float volume);  // 0 is silent, 1 as recorded

    void OnFrame() override;
    void OnDisable() override { Stop(); }

    REFLECTED_COMPONENT(FilmPlayer)

private:
    void PlaySound();
    void MoveOn();
    void ShowPicture();

    std::unique_ptr<FilmReader> _reader;  // null while no film plays
    std::unique_ptr<SoundStream> _sound;
    std::shared_ptr<Texture> _texture;
    float _volume = 1;
    double _time = 0;        // of the film, in seconds
    double _soundUntil = 0;  // the end of what the speakers have got
    double _lastFrame = 0;
};
}
