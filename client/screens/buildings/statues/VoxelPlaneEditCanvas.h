#pragma once

#include <cstdint>

#include "buildings/drawing/DrawableCanvas.h"

namespace Logic::Statue {
struct VoxelStatue;
}

// One slice of a statue, on which a finger paints. Where it is empty, the slice behind shows through.
class VoxelPlaneEditCanvas : public DrawableCanvas {
public:
    enum class PlaneType { Zx, Xy, Yz };  // seen from above, from the front and from the left

    engine::Signal<> Painted;
    std::uint8_t Value = 1;  // of the palette; 0 erases

    void SetVoxel(Logic::Statue::VoxelStatue& statue, PlaneType plane, int floor);
    static int FloorCount(const Logic::Statue::VoxelStatue& statue, PlaneType plane);

    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(VoxelPlaneEditCanvas)

protected:
    void SetPixel(const Point2& place) override;

private:
    struct Cell {
        int X, Y, Z;
    };
    Cell CellAt(const Point2& place, int slice) const;
    void TellPainted();

    Logic::Statue::VoxelStatue* _statue = nullptr;
    PlaneType _plane = PlaneType::Zx;
    int _index = 0;  // of the slice, along the way into the statue's own space
    bool _isPainted = false;
};
