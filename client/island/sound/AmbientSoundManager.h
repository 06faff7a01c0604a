#pragma once

#include <cstdint>
#include <vector>

#include "core/KSingleton.h"
#include "shared/Region.h"
#include "sound/SoundTypes.h"

// What the island sounds like around the player: the life of its biome by the hour of the day, and a river nearby.
class AmbientSoundManager : public KSingleton<AmbientSoundManager> {
public:
    using Biome = Shared::Region::Biome;

    void SetBiome(Biome biome) { _currentBiome = biome; }  // under the player
    void SetRiverAudio(const engine::Vec3& clientPos);     // for each tile that the player comes to

    void OnFrame() override;

    REFLECTED_COMPONENT(AmbientSoundManager)

private:
    void RefreshAmbientSound();
    void PlayRiverSound(float distance);
    void StopRiverSound();
    static float MinSquaredDistance(int radiusInTile, const engine::Vec3& worldPos);

    std::vector<AudioClipType> _ambientSoundEvents;  // by biome
    AudioClipType _riverSoundEvent;
    float _fadeOutDuration = 2;
    float _checkBiomePeriod = 2;

    Biome _currentBiome = Biome::TemperateForest;
    std::string _currentAmbientSound;
    int _currentHour = -1;
    float _timeToCheckBiome = 0;
    std::uint32_t _ambientSoundId = 0;
    std::uint32_t _riverSoundId = 0;
};
