#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"

namespace MusicData {
class Music;
class MusicController;
}

// On the player's avatar while it plays songs, for whoever stands near. Each instrument has its motion and lies in its
// hands; walking away ends the song.
class Musician : public engine::Component {
public:
    static void PlayMusic(std::shared_ptr<const MusicData::Music> music, const std::string& instrument);

    void OnCreate() override;

    REFLECTED_COMPONENT(Musician)

private:
    void StopMusic();

    std::shared_ptr<MusicData::MusicController> _musicController;
};
