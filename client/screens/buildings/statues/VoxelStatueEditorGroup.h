#pragma once

#include <memory>

#include "buildings/statues/VoxelPlaneEditCanvas.h"
#include "ui/UIBase.h"

namespace engine {
class Mesh;
}
namespace engine::ui {
class TextureWidget;
}
class ColorSelectorWidget;
class IntSelector;
class SelectableButton;
class UIModelRender;
class UITitleWidget;

// For developers: a statue is painted slice by slice, and then put somewhere on the ground. Nobody else sees it there.
class VoxelStatueEditorGroup : public UIBase {
public:
    using VoxelStatue = Logic::Statue::VoxelStatue;
    using PlaneType = VoxelPlaneEditCanvas::PlaneType;

    VoxelStatueEditorGroup();
    ~VoxelStatueEditorGroup() override;

    void TestOpen(int size, int tileSize);  // in cubes, and how many tiles it covers in the end

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(VoxelStatueEditorGroup)

protected:
    void Open() override {}  // it needs a size
    bool TryClose() override;

private:
    void Select(PlaneType plane, int floor);
    void UpdateModel();
    void ReleaseModel();
    void OnConfirmed();
    void PlaceStatue() const;

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<engine::ui::Widget> _canvasArea;
    engine::Ref<VoxelPlaneEditCanvas> _planeCanvas;
    engine::Ref<engine::ui::TextureWidget> _modelViewer;
    engine::Ref<IntSelector> _planeSelector;
    engine::Ref<IntSelector> _floorSelector;
    engine::Ref<ColorSelectorWidget> _colorSelector;
    engine::Ref<SelectableButton> _eraserButton;

    std::unique_ptr<VoxelStatue> _voxel;
    int _tileSize = 1;
    std::shared_ptr<engine::Mesh> _mesh;
    engine::Ref<UIModelRender> _uiModelRender;
    engine::Ref<engine::SceneObject> _selectedPlaneQuad;  // marks the slice in the model
};
