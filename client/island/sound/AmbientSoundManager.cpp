/*
 * Plays one ambient event for the current biome and one for a river nearby, and sends the hour and
 * the river distance to the sound engine as parameters. OnFrame sends the hour when it changes and
 * looks at the biome at intervals, so a new biome is heard at the next check. The river does not
 * wait for that: SetRiverAudio searches the surrounding tiles and starts, adjusts or stops its
 * sound at once.
 */
#include "sound/AmbientSoundManager.h"

#include <cmath>
#include <limits>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "sound/SoundManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/TimeGauge.h"

REFLECT_COMPONENT(AmbientSoundManager, engine::Component,
                  FIELDS(_ambientSoundEvents, _riverSoundEvent, _fadeOutDuration, _checkBiomePeriod), CALLS())

namespace {
constexpr int RiverRadius = 15;  // tiles
constexpr float LargestRiverDistance = 3000;
}

void AmbientSoundManager::OnFrame() {
    // A normalized time of 0.5 gives hour 12. The stored hour begins at -1, so the first frame
    // sends one too.
    const int hour = static_cast<int>(TimeGauge::GetNormalizedTime() * 24);
    if (hour != _currentHour) {
        _currentHour = hour;
        SoundManager::SetRTPC({SoundParameters::TimeOfDay, static_cast<float>(hour)});
    }
    if (engine::Time::Now >= _timeToCheckBiome) {
        RefreshAmbientSound();
        _timeToCheckBiome = engine::Time::Now + _checkBiomePeriod;
    }
}

void AmbientSoundManager::RefreshAmbientSound() {
    const auto biome = static_cast<std::size_t>(_currentBiome);
    const std::string event = biome < _ambientSoundEvents.size() ? _ambientSoundEvents[biome].Path : std::string();
    // A biome without an event leaves the former sound running, and two biomes that share an event
    // do not restart it.
    if (event.empty() || event == _currentAmbientSound)
        return;
    _currentAmbientSound = event;
    SoundManager::StopEvent(_ambientSoundId, _fadeOutDuration);
    _ambientSoundId = SoundManager::PlayEvent(event, SoundPosition::Empty, SoundSwitch::Empty, true);
}

void AmbientSoundManager::SetRiverAudio(const engine::Vec3& clientPos) {
    const float distance =
        std::sqrt(MinSquaredDistance(RiverRadius, TerrainA6::ClientPositionToWorldPosition(clientPos)));
    // Without a river the distance is the root of the largest float, about 1.8e19, and so ends in
    // the stop branch as well.
    if (distance < LargestRiverDistance)
        PlayRiverSound(distance);
    else
        StopRiverSound();
}

void AmbientSoundManager::PlayRiverSound(float distance) {
    if (_riverSoundId == SoundManager::InvalidInstanceId)
        _riverSoundId = SoundManager::PlayEvent(_riverSoundEvent, SoundPosition::Empty, SoundSwitch::Empty, true);
    SoundManager::SetRTPC({SoundParameters::RiverDistance, distance});
}

void AmbientSoundManager::StopRiverSound() {
    // The id is cleared together with the stop, so that the next PlayRiverSound starts the event
    // anew.
    SoundManager::StopEvent(std::exchange(_riverSoundId, SoundManager::InvalidInstanceId), 0);
}

float AmbientSoundManager::MinSquaredDistance(int radiusInTile, const engine::Vec3& worldPos) {
    constexpr int Tile = TerrainA6::SingleTileSize;
    float best = std::numeric_limits<float>::max();
    for (int dz = -radiusInTile; dz <= radiusInTile; ++dz) {
        for (int dx = -radiusInTile; dx <= radiusInTile; ++dx) {
            const auto squared = static_cast<float>((dx * dx + dz * dz) * Tile * Tile);
            // A tile that cannot beat the best one is passed over before the costlier chunk
            // lookup.
            if (squared >= best)
                continue;
            const engine::Vec3 sample = worldPos + engine::Vec3(dx * Tile, 0, dz * Tile);
            const TerrainChunk* chunk = TerrainA6::GetChunkFromWorldPosition(sample);
            if (!chunk || !chunk->HasRiver()) {
                // The mask gives the column within the chunk, also for negative coordinates, and
                // needs a tile count that is a power of two. With 16 tiles and column 5, dx grows
                // by 10 and the loop adds 1, which lands on column 0 of the next chunk.
                const int column = static_cast<int>(std::floor(sample.x / Tile)) & (TerrainA6::NumTilesInChunkX - 1);
                dx += TerrainA6::NumTilesInChunkX - 1 - column;  // to the next chunk
                continue;
            }
            if (chunk->GetTileBiome(sample) != Biome::River)
                continue;
            // A river at most one tile away is near enough to end the search.
            if (squared <= Tile * Tile)
                return squared;
            best = squared;
        }
    }
    return best;
}
