/*
 * Paints coloured areas of tiles into one geometry on the ground and keeps a pooled button over
 * each area that has a text. Show stores the areas, fixes the tile offset, rebuilds the geometry
 * and fills the buttons; OnLateFrame then moves the buttons along with the view. A click goes back
 * through _buttonIndexes to its area and calls that area's callback. An empty _areaStructs is the
 * hidden state, in which frames and clicks do nothing.
 */
#include "buildings/SelectAreaUI.h"

#include "core/LayerHelper.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiRoot.h"
#include "input/UITouches.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"
#include "world/TileGrid.h"

using engine::Color;
using engine::Rect;

REFLECT_COMPONENT(SelectAreaUI, engine::Component,
                  FIELDS(_panel, _overPanel, _texture, _baseButton, _gridSize, _gridColor, _borderSize, _borderColor,
                         _tileAlpha, _upperQueue, _bottomQueue),
                  CALLS())

namespace {
// The tile must already be relative to _tileOffset. Tile (2, 3) of size (1, 1) starts at 2 and 3
// times TileSize and is one TileSize wide and high.
Rect PlaceOf(const Point2& tile, const Point2& size) {
    constexpr float TileSize = TileGrid::TileSize;
    return {static_cast<float>(tile.x) * TileSize, static_cast<float>(tile.y) * TileSize,
            static_cast<float>(size.x) * TileSize, static_cast<float>(size.y) * TileSize};
}
}

void SelectAreaUI::OnFirstFrame() {
    if (auto* root = UIManager::HasInstance() ? UIManager::Instance()->UIRoot() : nullptr) {
        _overPanel->Object().SetParent(&root->Object(), false);
        _overPanel->Object().SetLayerOfAll(Utils::LayerHelper::UILayer);
    }
    _buttons.SetBase(_baseButton);
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, &SelectAreaUI::OnClickSelectButton);
        UITouches::LetThrough(button.Object());
    });
    TileGrid::Prepare(*_texture);
    // Areas that were handed over before the first frame stay shown.
    if (_areaStructs.empty())
        Hide();
}

void SelectAreaUI::Show(std::vector<AreaStruct> areas, LayerType layerType) {
    _areaStructs = std::move(areas);
    // Panel and geometry must use the same offset, or the paint would lie beside its tiles. It is
    // kept until the next Show.
    _tileOffset = TileGrid::GetTileOffset();
    _panel->Place().SetPosition(TileGrid::PositionOf(_tileOffset));
    _panel->RenderQueueStart = layerType == LayerType::Upper ? _upperQueue : _bottomQueue;
    FillGridTexture();

    _buttonIndexes.clear();
    // Buttons are numbered without gaps, areas are not: with texts on areas 1 and 3 only,
    // _buttonIndexes becomes {1, 3} for buttons 0 and 1.
    for (std::size_t i = 0; i < _areaStructs.size(); ++i) {
        const AreaStruct& area = _areaStructs[i];
        if (area.ButtonText.empty())
            continue;
        SelectableButton& button = *_buttons.GetOrAdd(static_cast<int>(_buttonIndexes.size()));
        button.SetStyle(area.ButtonStyle);
        button.SetColor(area.ButtonColor.A > 0 ? area.ButtonColor : Color{});
        button.SetText(area.ButtonText);
        _buttonIndexes.push_back(i);
    }
    _buttons.Set(static_cast<int>(_buttonIndexes.size()));
    _panel->Object().SetActive(true);
    _overPanel->Object().SetActive(true);
    // Places the buttons at once instead of leaving them where they last were until the next late
    // frame.
    OnLateFrame();
}

void SelectAreaUI::ShowGrids(TileColorFunc tileColorFunc) {
    // One area over the whole grid with a clear base, so that only the tiles accepted by the
    // function are coloured. It has no text and so gets no button.
    Show({{.Tile = TileGrid::GetTileOffset(),
           .Size = {TileGrid::Tiles, TileGrid::Tiles},
           .Color = {0, 0, 0, 0},
           .TileColorFunc = std::move(tileColorFunc)}},
         LayerType::Upper);
}

void SelectAreaUI::Hide() {
    // _buttonIndexes keeps its old entries until the next Show, so whoever reads it must check
    // first that there are areas.
    _areaStructs.clear();
    _panel->Object().SetActive(false);
    _overPanel->Object().SetActive(false);
}

void SelectAreaUI::FillGridTexture() {
    engine::ui::Geometry& geometry = _texture->Geo;
    geometry.Clear();
    // Only the fills are thinned, not lines and border: an alpha of 0.8 with a _tileAlpha of 0.5
    // becomes 0.4.
    const auto faded = [this](Color color) {
        color.A *= _tileAlpha;
        return color;
    };
    for (const AreaStruct& area : _areaStructs) {
        const Rect place = PlaceOf(area.Tile - _tileOffset, area.Size);
        TileGrid::DrawQuad(geometry, place, faded(area.Color));
        // Without a function this ends at once. With one, it is asked for every tile: 64 times for
        // an area of 8 by 8.
        for (int x = 0; area.TileColorFunc && x < area.Size.x; ++x)
            for (int y = 0; y < area.Size.y; ++y) {
                const Point2 tile = area.Tile + Point2(x, y);
                if (Color color; area.TileColorFunc(tile, color))
                    TileGrid::DrawQuad(geometry, PlaceOf(tile - _tileOffset, {1, 1}), faded(color));
            }
        TileGrid::DrawLines(geometry, place, _gridSize, _gridColor);
        TileGrid::DrawBorder(geometry, place, _borderSize, _borderColor);
    }
    _texture->MarkChanged();
}

// Each button stays over the middle of its area.
void SelectAreaUI::OnLateFrame() {
    for (std::size_t i = 0; i < _buttonIndexes.size() && !_areaStructs.empty(); ++i) {
        const AreaStruct& area = _areaStructs[_buttonIndexes[i]];
        // The corner (10, 4) with size (3, 2) gives (11.5, 5).
        const engine::Vec2 middle = area.Tile.ToVector2() + area.Size.ToVector2() * 0.5f;
        const engine::Vec3 place =
            MainCamera::WorldToUIPos(TerrainA6::TilePositionToClientPosition(middle, false), &_overPanel->Object());
        _buttons[static_cast<int>(i)]->Place().SetLocalPosition({place.x, place.y, 0});
    }
}

void SelectAreaUI::OnClickSelectButton() {
    const int button = _buttons.IndexOf(dynamic_cast<SelectableButton*>(Selectable::Current));
    if (_areaStructs.empty() || button < 0 || button >= static_cast<int>(_buttonIndexes.size()))
        return;
    // A copy, because the callback may call Show or Hide, which would destroy the area and the
    // very function that is running.
    const AreaStruct area = _areaStructs[_buttonIndexes[static_cast<std::size_t>(button)]];
    if (area.OnSelect)
        area.OnSelect(area.Tile);
}
