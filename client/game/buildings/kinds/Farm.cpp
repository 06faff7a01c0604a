/*
 * Shows the crop of a field as a sprite and the time it still needs as a gauge. Placement gives
 * the sprite its position from the terrain chunk, a display update picks or hides the crop, and a
 * state update runs or stops the timer. The sprite may be missing; then placement and display do
 * nothing, while the timer still works.
 */
#include "buildings/kinds/Farm.h"

#include "buildings/ArtifactTimers.h"
#include "timers/TimerProgressGauge.h"
#include "world/KSprite.h"
#include "world/SpriteManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"

Farm::Farm() = default;
Farm::~Farm() = default;

void Farm::PostInit() {
    _cropSprite = SpriteManager::Instance()->CreateSprite(&Artifact().Object(), false);
    if (_cropSprite)
        _cropSprite->TransformUpdated.Add(
            [this] { _cropSprite->Object().Place().SetLocalPosition(Artifact().LocalCenter()); });
}

std::string Farm::GetName() const {
    const auto& farming = Artifact().ArtifactState.Farming;
    return farming ? std::string(farming->PlantName) : std::string();
}

void Farm::ArtifactPlaced() {
    if (!_cropSprite)
        return;
    if (const TerrainChunk* chunk = TerrainA6::GetChunkFromTile(WorldTile())) {
        const Point2 tile = chunk->FromWorldTile(WorldTile());
        chunk->SetSpriteTransformParams(*_cropSprite, tile.x, tile.y, 0);
    }
    _cropSprite->UpdateTransform();
}

bool Farm::OnUpdateDisplay(const ArtifactDisplay& display) {
    const std::string crop = display.Crop.value_or("");
    if (!_cropSprite)
        return false;
    if (crop.empty()) {
        _cropSprite->Hide();
    } else if (SpriteCollectionInfo* info = SpriteManager::Instance()->GetSpriteCollectionInfo(crop)) {
        _cropSprite->SetSpriteByName(info->SpriteObjectType, crop, true);
        // Removing first keeps this field to one entry in the event, however often the same crop
        // is displayed; the handler takes itself out when it runs.
        info->Loaded.Remove(Artifact());
        info->Loaded.Add(Artifact(), [this](SpriteCollectionInfo& loaded) {
            loaded.Loaded.Remove(Artifact());
            _cropSprite->CheckLoaded();
        });
    }
    return false;
}

bool Farm::OnUpdateState(double) {
    const auto& farming = Artifact().ArtifactState.Farming;
    const auto span = farming ? ArtifactTimers::SpanOf(farming->PlantedAt, farming->GrowsUntil) : std::nullopt;
    // Without a farming state there is no span either, so the gauge is stopped.
    if (span)
        ArtifactTimers::Run<TimerProgressGauge>(Artifact(), _growTimer, "grow", *span, Artifact().LocalCenter(50));
    else
        ArtifactTimers::Stop(_growTimer);
    return true;
}
