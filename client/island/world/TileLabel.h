#pragma once

#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "core/Point2.h"

namespace engine::ui {
class Label;
}

// Short texts that lie on tiles for a while, for developers.
class TileLabel : public KSingleton<TileLabel> {
public:
    // On a tile that has a text already, only text and time are renewed. The angle tilts it towards the camera.
    void Show(const Point2& tilePos, std::string_view text, float duration, float angle);

    void OnFrame() override;

    REFLECTED_COMPONENT(TileLabel)

private:
    struct TileLabelStruct {
        Point2 Tile;
        engine::Ref<engine::ui::Label> Label;
        float Until = 0;
    };
    static void DestoryLabel(engine::ui::Label& label);

    engine::Ref<engine::SceneObject> _panel;
    std::vector<TileLabelStruct> _labels;
};
