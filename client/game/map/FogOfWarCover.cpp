/*
 * Keeps an alpha mask of the island and rubs soft square spots out of it. SetDefoggedChunks turns
 * the grid of explored chunks into four queues of spots, and RubOutChunks works them off, a
 * limited number each frame. While spots are waiting, the player's own spot is put off; once the
 * queues are empty it follows him. Reset has to come first, as it makes the mask that the spots
 * are drawn into, and it holds OnFrame back until a new grid is set.
 */
#include "map/FogOfWarCover.h"

#include <algorithm>
#include <cmath>

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Texture.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(FogOfWarCover, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(FogOfSharedMap, FogOfWarCover, FIELDS(), CALLS())

namespace {
constexpr int MostSpotsPerFrame = 100;
constexpr float SpotReach = 10;  // tiles from its middle: more than half a chunk, so that neighbours overlap
constexpr float SpotCore = 7;    // as far all is clear
constexpr float SpotFade = 2;    // and covered so much farther: the map knows one tile around each chunk
constexpr engine::Pixel Covered;
}

void FogOfWarCover::OnCreate() {
    Session::PreReconnect.Add(*this, [this] {
        if (_mask)
            _mask->Fill(Covered);
    });
}

void FogOfWarCover::Reset(int mapSize) {
    _mask = std::make_shared<engine::Texture>(mapSize, mapSize, engine::TextureFormat::Alpha);
    _mask->Fill(Covered);
    _setDefoggingChunk = false;
    _lastFogRenderPos = Vec2(-1);
}

void FogOfWarCover::SetDefoggedChunks(const BitArray2D& visibleGrid) {
    for (auto& spots : _defoggingChunks)
        spots.clear();
    // Beyond the edges of the island there is nothing to explore: they are as clear as what lies beside them.
    const auto isVisible = [&visibleGrid](int x, int y) {
        return visibleGrid.Get(std::clamp(x, 0, visibleGrid.Width() - 1), std::clamp(y, 0, visibleGrid.Height() - 1));
    };
    // Runs one chunk past the grid on each side, so that the seam between an edge chunk and the
    // outside gets its spots too.
    for (int x = -1; x <= visibleGrid.Width(); ++x) {
        for (int y = -1; y <= visibleGrid.Height(); ++y) {
            if (!isVisible(x, y))
                continue;
            const Vec2 chunk(x, y);
            const bool hasRight = isVisible(x + 1, y), hasUpper = isVisible(x, y + 1);
            _defoggingChunks[0].push_back(chunk);
            if (hasRight)
                _defoggingChunks[1].push_back(chunk + Vec2(0.5f, 0));
            if (hasUpper)
                _defoggingChunks[2].push_back(chunk + Vec2(0, 0.5f));
            if (hasRight && hasUpper && isVisible(x + 1, y + 1))
                _defoggingChunks[3].push_back(chunk + Vec2(0.5f));
        }
    }
    _setDefoggingChunk = true;
}

bool FogOfWarCover::HasDefoggingChunks() const {
    return std::ranges::any_of(_defoggingChunks, [](const auto& spots) { return !spots.empty(); });
}

void FogOfWarCover::OnFrame() {
    if (!_mask || !_setDefoggingChunk || !TerrainA6::IsPlayerInitialized() || !PlayerBehavior::LocalPlayer)
        return;
    const Vec2 player = TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition());
    // The place is remembered only when it is rubbed out, so after the chunks are done a player
    // who has moved meanwhile still gets his spot.
    if (!RubOutChunks() && player != _lastFogRenderPos)
        RubOut(_lastFogRenderPos = player);
}

bool FogOfWarCover::RubOutChunks() {
    int left = MostSpotsPerFrame;
    for (auto& spots : _defoggingChunks) {
        for (; !spots.empty() && left > 0; --left) {
            // Chunk 2 has its middle at (2 + 0.5) * 16 = tile 40. A spot between chunks 2 and 3
            // comes in as 2.5 and lands on 48, their common edge.
            RubOut((spots.front() + 0.5f) * static_cast<float>(TerrainA6::NumTilesInChunkX));
            spots.pop_front();
        }
    }
    return left < MostSpotsPerFrame;
}

void FogOfWarCover::RubOut(const Vec2& tile) {
    constexpr int Width = static_cast<int>(2 * SpotReach);
    const int left = static_cast<int>(std::floor(tile.x - SpotReach + 0.5f));
    const int bottom = static_cast<int>(std::floor(tile.y - SpotReach + 0.5f));
    for (int y = std::max(bottom, 0); y < std::min(bottom + Width, _mask->Height()); ++y) {
        for (int x = std::max(left, 0); x < std::min(left + Width, _mask->Width()); ++x) {
            // How far the pixel lies beyond the clear core, along each axis: 8.5 tiles from the
            // middle along x alone is 1.5 past it, so the cover is 0.75 and alpha 191.
            const Vec2 away = glm::max(glm::abs(Vec2(x, y) + 0.5f - tile) - SpotCore, Vec2(0));
            const float cover = std::min(glm::length(away) / SpotFade, 1.0f);
            const auto alpha = static_cast<std::uint8_t>(cover * 255);
            // Alpha only falls, so the rim of one spot does not cover again what another has
            // cleared.
            if (alpha < _mask->At(x, y).A)
                _mask->Set(x, y, {255, 255, 255, alpha});
        }
    }
}
