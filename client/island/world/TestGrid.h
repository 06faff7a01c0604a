/*
 * Declares a component that hides itself on creation and whose enabled state decides whether the
 * grid is seen.
 */
#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class TextureWidget;
}

// Shows developers the tiles and chunks around the player.
class TestGrid : public engine::Component {
public:
    void ShowGrid(float duration);  // in seconds; 0 until HideGrid
    void HideGrid();

    void OnCreate() override { HideGrid(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(TestGrid)

private:
    void MakeGridTexture();
    void OnChunkLoadFinish();

    engine::Ref<engine::ui::TextureWidget> _texture;
    engine::Ref<engine::SceneObject> _parent;
    engine::Color _tileColor{0, 0, 0, 0};
    engine::Color _gridColor{1, 1, 1, 0.4f};
    int _gridSize = 3;
    engine::Color _borderColor{1, 0.85f, 0.36f, 0.9f};
    int _borderSize = 10;
    // Compared with engine::Time::Now; 0 means there is no time limit.
    float _hideAt = 0;
    // Stays true once the picture is built, so enabling again reuses it.
    bool _isInit = false;
};
