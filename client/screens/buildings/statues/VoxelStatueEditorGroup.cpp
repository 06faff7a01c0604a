/*
 * Runs an editor in which a voxel statue is painted slice by slice beside a rendered model, then
 * set down on the ground. TestOpen makes the statue and its mesh, opens the window and fills the
 * selectors. Painting changes the statue through the canvas, whose Painted signal has UpdateModel
 * rebuild the mesh; the plane and floor selectors lead to Select, which redraws the canvas and
 * moves the marker in the model. A click on the model closes the editor and opens the building
 * grid, whose callback places the statue.
 */
#include "buildings/statues/VoxelStatueEditorGroup.h"

#include <algorithm>

#include "buildings/BuildGridGroup.h"
#include "buildings/BuildLocator.h"
#include "buildings/drawing/ColorSelectorWidget.h"
#include "buildings/statues/VoxelMeshBuilder.h"
#include "buildings/statues/VoxelStatue.h"
#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/TouchHandler.h"
#include "render/materials/ColorTable.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "ui/UITitleWidget.h"
#include "uikit/IntSelector.h"
#include "uikit/SelectableButton.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(VoxelStatueEditorGroup, UIBase,
                  FIELDS(_titleWidget, _canvasArea, _planeCanvas, _modelViewer, _planeSelector, _floorSelector,
                         _colorSelector, _eraserButton),
                  CALLS())

namespace {
SceneObject& ShowMesh(std::shared_ptr<engine::Mesh> mesh, const char* shader, SceneObject* parent = nullptr) {
    SceneObject& object = engine::World::Current().Create("Statue", parent);
    auto& renderer = object.AddComponent<engine::MeshRenderer>();
    renderer.Shape = std::move(mesh);
    renderer.SetSharedMaterial(std::make_shared<engine::Material>(shader));
    return object;
}
}

VoxelStatueEditorGroup::VoxelStatueEditorGroup() = default;
VoxelStatueEditorGroup::~VoxelStatueEditorGroup() = default;

void VoxelStatueEditorGroup::OnFirstFrame() {
    _planeSelector->ValueChanged = [this] {
        Select(static_cast<PlaneType>(_planeSelector->Value()), _floorSelector->Value());
    };
    // Both selectors share one handler, which reads both values, so a change of either selects the
    // right pair.
    _floorSelector->ValueChanged = _planeSelector->ValueChanged;
    _planeCanvas->Painted.Add(*this, [this] { UpdateModel(); });
    _eraserButton->Clicked.Add(*this, [this] {
        _colorSelector->SelectColor({0, 0, 0, 0});
        // Set after SelectColor, so that 0 stands even if that call runs the colour callback from
        // TestOpen, which would not find a clear colour among the palette's and would store
        // another number.
        _planeCanvas->Value = 0;
    });
    engine::ui::EventListener::Get(_modelViewer->Object()).Clicked.Add(*this, [this](auto*) { OnConfirmed(); });
    SetChildrenActive(false);
}

void VoxelStatueEditorGroup::TestOpen(int size, int tileSize) {
    constexpr int Largest = 64;
    // Limits the side to 1 to 64 cubes: 0 becomes 1 and 100 becomes 64.
    const int cells = std::clamp(size, 1, Largest);
    _tileSize = std::max(1, tileSize);
    _voxel = std::make_unique<VoxelStatue>(Logic::Statue::Size3{cells, cells, cells},
                                           ColorTableLoader::GetAll("color_board_L01.raw"));
    _mesh = std::make_shared<engine::Mesh>();
    UIBase::Open();
    _planeCanvas->Value = 1;
    _colorSelector->Set(_voxel->Colors, _voxel->Colors.front(), [this](const engine::Color& color) {
        const auto found = std::ranges::find(_voxel->Colors, color);
        // Voxel values start at 1 because 0 means empty: the first colour of the palette is stored
        // as 1, the third as 3.
        _planeCanvas->Value = static_cast<std::uint8_t>(found - _voxel->Colors.begin() + 1);
    });
    // Must run before Select, which can place the marker only once UpdateModel has created it.
    UpdateModel();
    Select(PlaneType::Zx, 0);
    // The shorter side of the area decides: 32 cells in an area of 640 by 480 get 15 each.
    _planeCanvas->Fit(std::min(_canvasArea->Width(), _canvasArea->Height()) / cells);
}

bool VoxelStatueEditorGroup::TryClose() {
    ReleaseModel();
    return UIBase::TryClose();
}

void VoxelStatueEditorGroup::Select(PlaneType plane, int floor) {
    const int count = VoxelPlaneEditCanvas::FloorCount(*_voxel, plane);
    // The floor selector's number is carried over to a new plane, where it may be too high: floor
    // 9 of 8 becomes 7.
    const int slice = std::clamp(floor, 0, count - 1);
    _planeSelector->Set(static_cast<int>(plane), 0, static_cast<int>(PlaneType::Yz));
    _floorSelector->Set(slice, 0, count - 1);
    _planeCanvas->SetVoxel(*_voxel, plane, slice);
    if (!_selectedPlaneQuad)
        return;
    constexpr float Beyond = 1.1f;
    const Vec3 size(_voxel->Size.X, _voxel->Size.Y, _voxel->Size.Z);
    // The middle of the layer, so the marker cuts through its cubes: slice 0 lies at 0.5.
    const float depth = static_cast<float>(slice) + 0.5f;
    auto& place = _selectedPlaneQuad->Place();
    if (plane == PlaneType::Zx) {
        place.SetLocalPosition({size.x / 2, depth, size.z / 2});
        place.SetLocalEulerAngles({90, 0, 0});
    } else if (plane == PlaneType::Xy) {
        // Counted from the far end, as the canvas does. With 10 cells, slice 0 is at 9.5, in the
        // middle of the canvas's index 9.
        place.SetLocalPosition({size.x / 2, size.y / 2, size.z - depth});
        place.SetLocalEulerAngles(Vec3(0));
    } else {
        place.SetLocalPosition({size.x - depth, size.y / 2, size.z / 2});
        place.SetLocalEulerAngles({0, 90, 0});
    }
    // The quad has sides of 1, so this makes it 10% larger than the statue and its rim stays
    // visible. The sizes aren't reordered for a turned quad, which fits because TestOpen makes
    // cubes.
    place.SetLocalScale(size * Beyond);
}

// --- The model beside the canvas

void VoxelStatueEditorGroup::UpdateModel() {
    // Refills the mesh that the renderer already shares, so after the first call this alone brings
    // the model up to date.
    Render::VoxelMeshBuilder::Make(*_mesh, *_voxel);
    if (_uiModelRender)
        return;
    _uiModelRender = UIModelRenderBuilder::Make();
    if (!_uiModelRender)
        return;
    SceneObject& model = ShowMesh(_mesh, "Unlit/Color");
    model.Place().SetLocalRotation(engine::FromEulerAngles({-30, 0, 0}) * engine::FromEulerAngles({0, -45, 0}));

    const auto slice = std::make_shared<engine::Mesh>();
    slice->Positions = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
    slice->Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    slice->Colors.assign(4, {1, 1, 1, 0.5f});
    slice->SetQuads(1);
    slice->UpdateBounds();
    // As a child of the model the marker turns with it, and Select can place it in units of cubes.
    _selectedPlaneQuad = &ShowMesh(slice, "Unlit/Transparent Colored", &model);

    const Vec3 size(_voxel->Size.X, _voxel->Size.Y, _voxel->Size.Z);
    _uiModelRender->SetModel(&model, engine::Bounds{Vec3(0), size * 1.5f}, 0.1f);
    _uiModelRender->FillTexture(*_modelViewer);
}

void VoxelStatueEditorGroup::ReleaseModel() {
    _modelViewer->SetMainTexture(nullptr);
    if (_uiModelRender)
        UIModelRenderBuilder::Release(_uiModelRender);
    // Being null again makes the next UpdateModel build a new scene around the new mesh of
    // TestOpen.
    _uiModelRender = nullptr;
    _selectedPlaneQuad = nullptr;
}

// --- On the ground

void VoxelStatueEditorGroup::OnConfirmed() {
    // Closing releases the model but leaves _voxel in place, and the callback below still needs
    // it.
    Close();
    const auto site = RecipeSystem::Instance().GetBlueprint("bonfire");  // it may stand anywhere
    if (auto* places = UIManager::FindScript<BuildGridGroup>(); places && site)
        places->Open(site, {_tileSize, _tileSize}, [self = engine::Ref(this)] {
            if (self && self->_voxel)
                self->PlaceStatue();
        });
}

void VoxelStatueEditorGroup::PlaceStatue() const {
    const auto mesh = std::make_shared<engine::Mesh>();
    // The placed statue gets a mesh of its own, apart from the one the editor refills.
    Render::VoxelMeshBuilder::Make(*mesh, *_voxel);
    auto& place = ShowMesh(mesh, "Selvora/Unlit/Opaque").Place();
    place.SetLocalPosition(TerrainA6::TilePositionToClientPosition(BuildLocator::Instance()->WorldTilePos(), false));
    // The longer side of the base spans the tiles: 32 cubes over 2 tiles make each cube a
    // sixteenth of a tile.
    place.SetLocalScale(Vec3(static_cast<float>(_tileSize) * TerrainA6::SingleTileSize /
                             static_cast<float>(std::max(_voxel->Size.X, _voxel->Size.Z))));
}
