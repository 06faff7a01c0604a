/*
 * PlayMusic gives the local player's avatar a Musician if it has none, starts the song on its
 * controller and picks the motion. Events do the rest: notes strike the instruments, the end of
 * the song makes the avatar check its motion again, and the start of a movement calls StopMusic.
 * PlayMusic uses the controller right after adding the component, so OnCreate has to have made it
 * by then.
 */
#include "songs/Musician.h"

#include <algorithm>
#include <string_view>

#include "core/DeveloperMode.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "input/InputSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "songs/InstrumentModelController.h"
#include "sound/music/Music.h"
#include "sound/music/MusicManager.h"

REFLECT_COMPONENT(Musician, engine::Component, FIELDS(), CALLS())

namespace {
struct Way {
    std::string_view Instrument, Motion, Model;
};
// Several instruments share a motion or a model: PanFlute is played like Horn and with its model,
// while Slam and Woody both use the drumstick.
constexpr Way Ways[] = {
    {"Guitar", "Play_Guitar_A", "Models/Equipment/Tool/instrument_guitar01.FBX"},
    {"Horn", "Play_Horn", "Models/Equipment/Tool/instrument_horn01.fbx"},
    {"Slam", "Play_Drum_A", "Models/Equipment/Tool/instrument_drumstick.fbx"},
    {"Woody", "Play_Synth", "Models/Equipment/Tool/instrument_drumstick.fbx"},
    {"PanFlute", "Play_Horn", "Models/Equipment/Tool/instrument_horn01.fbx"},
};

void StrikeInstruments() {
    // It strikes each instrument found in the world, not just the one the local player holds.
    for (auto* instrument : engine::World::Current().FindAll<InstrumentModelController>())
        instrument->Test();
}
}

void Musician::OnCreate() {
    _musicController = std::make_shared<MusicData::MusicController>();
    _musicController->OnPlayNote.Add(*this, [this] {
        if (_musicController->LastNote().IsOn())
            StrikeInstruments();
    });
    _musicController->OnStop.Add(*this, [] {
        if (PlayerBehavior::LocalPlayer)
            PlayerBehavior::LocalPlayer->MotionConditionChanged();
    });
    PlayerController::Instance()->MoveStarted.Add(*this, &Musician::StopMusic);
    if (DeveloperMode::IsOn)
        InputSystem::Instance().On(InputCommand::TestInstrument, *this, &StrikeInstruments);
}

void Musician::PlayMusic(std::shared_ptr<const MusicData::Music> music, const std::string& instrument) {
    PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    MusicManager::Play(player->Object().GetOrAdd<Musician>()._musicController, std::move(music), instrument, false,
                       &player->Object());
    // An instrument that is not in the table still sounds; the avatar merely gets no motion and no
    // model for it.
    const auto* way = std::ranges::find(Ways, instrument, &Way::Instrument);
    if (way != std::end(Ways))
        PlayerController::MotionUpdater()->Motion(way->Motion, {.Equip = std::string(way->Model)});
}

void Musician::StopMusic() {
    // MoveStarted also comes when no song is playing. Without this check such a movement would
    // refresh a motion that has nothing to do with music.
    if (!_musicController->IsPlay())
        return;
    _musicController->SetIsPlay(false);
    PlayerController::MotionUpdater()->RefreshMotion("", false, false);
}
