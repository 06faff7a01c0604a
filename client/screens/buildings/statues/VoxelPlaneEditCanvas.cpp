/*
 * Shows one slice of a voxel statue as a small texture, one pixel to a voxel, and writes painted
 * pixels back into the statue. SetVoxel picks the plane and floor and draws the whole slice; from
 * then on SetPixel changes the statue and the texture together. CellAt turns a pixel into statue
 * coordinates for both, so drawing and painting agree. Presses and drags go through the base class
 * first, and Painted follows if a voxel has really changed.
 */
#include "buildings/statues/VoxelPlaneEditCanvas.h"

#include "buildings/statues/VoxelStatue.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(VoxelPlaneEditCanvas, DrawableCanvas, FIELDS(), CALLS())

int VoxelPlaneEditCanvas::FloorCount(const Logic::Statue::VoxelStatue& statue, PlaneType plane) {
    const auto& size = statue.Size;
    return plane == PlaneType::Zx ? size.Y : plane == PlaneType::Xy ? size.Z : size.X;
}

VoxelPlaneEditCanvas::Cell VoxelPlaneEditCanvas::CellAt(const Point2& place, int slice) const {
    switch (_plane) {
        case PlaneType::Zx:
            return {place.x, slice, place.y};
        case PlaneType::Xy:
            return {place.x, place.y, slice};
        case PlaneType::Yz:
            break;
    }
    return {slice, place.x, place.y};
}

// Floors are counted from below, or from the far side.
void VoxelPlaneEditCanvas::SetVoxel(Logic::Statue::VoxelStatue& statue, PlaneType plane, int floor) {
    // Only the address is kept, so the statue must outlive the painting, and SetVoxel must come
    // before SetPixel.
    _statue = &statue;
    _plane = plane;
    const bool isFromBelow = plane == PlaneType::Zx;
    // With 10 cells along Z, floor 0 of Xy is index 9 and floor 9 is index 0. For Zx the floor is
    // the index.
    _index = isFromBelow ? floor : FloorCount(statue, plane) - 1 - floor;
    // At the last slice this lies outside the statue, -1 or the size itself, and GetVoxel is still
    // asked for it.
    const int behind = isFromBelow ? _index - 1 : _index + 1;
    const auto& size = statue.Size;
    const auto slice = std::make_shared<engine::Texture>(plane == PlaneType::Yz ? size.Y : size.X,
                                                         plane == PlaneType::Xy ? size.Y : size.Z);
    slice->Filter = engine::TextureFilter::Point;
    for (int y = 0; y < slice->Height(); ++y)
        for (int x = 0; x < slice->Width(); ++x) {
            const Cell cell = CellAt({x, y}, _index), ghost = CellAt({x, y}, behind);
            engine::Color color = statue.GetColor(statue.GetVoxel(cell.X, cell.Y, cell.Z));
            // An empty cell takes the colour of the one behind at half its alpha; if that is empty
            // too, the pixel stays clear.
            if (color.A == 0) {
                color = statue.GetColor(statue.GetVoxel(ghost.X, ghost.Y, ghost.Z));
                color.A /= 2;
            }
            slice->Set(x, y, engine::ToPixel(color));
        }
    slice->Changed();
    SetCanvas(slice);
}

void VoxelPlaneEditCanvas::SetPixel(const Point2& place) {
    const Cell cell = CellAt(place, _index);
    // Passing again over a voxel that already has this value doesn't count as painting.
    if (_statue->GetVoxel(cell.X, cell.Y, cell.Z) == Value)
        return;
    _statue->SetVoxel(cell.X, cell.Y, cell.Z, Value);
    Canvas().Set(place.x, place.y, engine::ToPixel(_statue->GetColor(Value)));
    Canvas().Changed(place.x, place.y, 1, 1);
    _isPainted = true;
}

void VoxelPlaneEditCanvas::OnPress(bool isDown) {
    DrawableCanvas::OnPress(isDown);
    TellPainted();
}

void VoxelPlaneEditCanvas::OnDrag(engine::Vec2 delta) {
    DrawableCanvas::OnDrag(delta);
    TellPainted();
}

void VoxelPlaneEditCanvas::TellPainted() {
    // The flag is cleared before listeners run, and one event gives one Painted however many
    // pixels it set.
    if (std::exchange(_isPainted, false))
        Painted();
}
