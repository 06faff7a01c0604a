#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableButton.h"

namespace engine::ui {
class Panel;
class TextureWidget;
}

// Paints areas of tiles on the ground around the player, each with a button over it if he may choose it.
//
//   SelectAreaUI::Instance()->Show({{.Tile = corner, .Size = {8, 8}, .Color = PresetColor::UIGrass,
//                                    .ButtonText = T::_("선택"), .OnSelect = [this](Point2 tile) { Claim(tile); }}},
//                                  SelectAreaUI::LayerType::Upper);
class SelectAreaUI : public KSingleton<SelectAreaUI> {
public:
    // True for a world tile that is to be painted, and in which colour.
    using TileColorFunc = std::function<bool(const Point2& tile, engine::Color& color)>;

    struct AreaStruct {
        Point2 Tile;  // of the world: the corner with the lowest numbers
        Point2 Size;
        engine::Color Color;
        SelectAreaUI::TileColorFunc TileColorFunc = {};
        std::string ButtonText = {};  // without, there is no button
        PresetButton::Style ButtonStyle = PresetButton::Style::Solid;
        engine::Color ButtonColor{0, 0, 0, 0};  // clear for the button's own
        std::function<void(const Point2& tile)> OnSelect = {};
    };
    enum class LayerType { Upper, Bottom };  // over what stands on the ground, or under it

    void Show(std::vector<AreaStruct> areas, LayerType layerType);
    void ShowGrids(TileColorFunc tileColorFunc);  // every tile around the player
    void Hide();

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(SelectAreaUI)

private:
    void FillGridTexture();
    void OnClickSelectButton();

    engine::Ref<engine::ui::Panel> _panel;      // on the ground
    engine::Ref<engine::ui::Panel> _overPanel;  // of the interface, for the buttons
    engine::Ref<engine::ui::TextureWidget> _texture;
    engine::Ref<SelectableButton> _baseButton;
    float _gridSize = 3;  // breadth of the lines
    engine::Color _gridColor{1, 1, 1, 0.25f};
    float _borderSize = 8;
    engine::Color _borderColor{1, 1, 1, 0.7f};
    float _tileAlpha = 0.5f;  // of what is painted
    int _upperQueue = 3500;
    int _bottomQueue = 2060;

    std::vector<AreaStruct> _areaStructs;
    std::vector<std::size_t> _buttonIndexes;  // the area of each button
    Point2 _tileOffset;
    ListObjectPool<SelectableButton> _buttons;
};
