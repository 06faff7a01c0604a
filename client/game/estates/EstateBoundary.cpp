/*
 * Keeps one scene object on each outer edge of a set of cells and changes only what differs when
 * the cells change. Show works out the edges and places the pieces, at once or when the prefab has
 * arrived. The edges wanted last are kept, so a late load places the newest ones. Colour and
 * visibility may be set before there are pieces.
 */
#include "estates/EstateBoundary.h"

#include <algorithm>
#include <set>

#include "assets/AssetBundleManager.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "estates/EstateInfo.h"
#include "world/TerrainA6.h"

namespace {
constexpr Point2 Directions[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
}

// A side is outer when no cell of the set lies beyond it: {0,0} alone has four, {0,0} with {1,0}
// has six.
std::vector<EstateBoundary::Edge> EstateBoundary::OuterEdges(const std::vector<Point2>& units) {
    std::vector<Edge> edges;
    for (const Point2& unit : units)
        for (int side = 0; side < 4; ++side)
            if (!std::ranges::count(units, unit + Directions[side]))
                edges.push_back({unit, side});
    return edges;
}

void EstateBoundary::Show(const std::vector<Point2>& units) {
    _edges = OuterEdges(units);
    if (_pattern)
        return Place();
    // While a load is under way, a further Show only replaces the edges.
    if (std::exchange(_isLoading, true))
        return;
    AssetBundleManager::RequestAsset<engine::Document>(*this, _prefab, [this](const auto& pattern) {
        // Reset even when nothing was loaded, so that a later Show can ask again.
        _isLoading = false;
        _pattern = pattern;
        if (_pattern && !_edges.empty())
            Place();
    });
}

void EstateBoundary::Place() {
    // Without a parent the remembered pieces count for nothing, and all are built anew.
    if (!_parent) {
        _pieces.clear();
        _parent = &engine::World::Current().Create("Estate Boundary");
        _parent->SetActive(_isActive);
    }
    const std::set<Edge> wanted(_edges.begin(), _edges.end());
    std::erase_if(_pieces, [&wanted](const auto& piece) {
        if (wanted.contains(piece.first))
            return false;
        if (piece.second)
            engine::Destroy(*piece.second);
        return true;
    });
    for (const Edge& edge : _edges) {
        engine::Ref<engine::SceneObject>& piece = _pieces[edge];
        if (piece)
            continue;
        piece = &_pattern->Build(_parent);
        // The corner where this side begins, going around the cell.
        const Point2 corner = Directions[edge.Side] + Directions[(edge.Side + 3) % 4];
        // Cell {2,3}, side 0: the corner is {1,-1}, which gives (3, 3) in cells and tile (12, 12).
        const engine::Vec2 tile =
            (edge.Unit.ToVector2() + 0.5f + corner.ToVector2() * 0.5f) * static_cast<float>(EstateInfo::EstateSize);
        piece->Place().SetPosition(TerrainA6::TilePositionToClientPosition(tile, false));
        piece->Place().SetLocalEulerAngles({0, static_cast<float>(edge.Side) * -90, 0});
        Paint(*piece);
    }
}

void EstateBoundary::Paint(engine::SceneObject& piece) {
    auto* renderer = piece.GetInChildren<engine::MeshRenderer>(true);
    if (!_color || !renderer)
        return;
    if (!_material) {
        // A copy, so that the prefab's own material keeps its colour; all pieces share it.
        _material = std::make_shared<engine::Material>(*renderer->SharedMaterial());
        _material->Set("_Color", *_color);
    }
    renderer->SetSharedMaterial(_material);
}

void EstateBoundary::SetColor(const engine::Color& color) {
    _color = color;
    if (_material)
        _material->Set("_Color", color);
    else
        for (const auto& [edge, piece] : _pieces)
            if (piece)
                Paint(*piece);
}

void EstateBoundary::SetActive(bool isActive) {
    _isActive = isActive;
    if (_parent)
        _parent->SetActive(isActive);
}

// The pattern, the material and the colour stay, so a later Show needs no second load.
void EstateBoundary::Clear() {
    _edges.clear();
    _pieces.clear();
    if (_parent)
        engine::Destroy(*_parent);
    _parent = nullptr;
}
