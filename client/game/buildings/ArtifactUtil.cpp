/*
 * Turns a rotation into a direction, and a direction into angles and a pivot by way of one table.
 * Whatever has no place in these mappings ends in Refuse, which throws.
 */
#include "buildings/ArtifactUtil.h"

#include <stdexcept>

#include "core/Enums.h"
#include "engine/text/Concat.h"

namespace ArtifactUtil {
namespace {
struct Side {
    float Angle;
    float ForwardAngle;
    engine::Vec2 Pivot;
};
// Indexed by the value of Direction, so the rows must keep its order. The first four have their
// pivot in the middle of an edge, the others at a corner. Opposite edges share a ForwardAngle: 0
// and 180 both become 0.
constexpr Side Sides[] = {
    {0, 0, {0, 0.5f}}, {-90, -90, {0.5f, 0}}, {90, -90, {0.5f, 1}}, {180, 0, {1, 0.5f}},
    {45, 45, {0, 1}},  {-45, -45, {0, 0}},    {-135, -135, {1, 0}}, {135, 135, {1, 1}},
};

template <class Enum>
[[noreturn]] void Refuse(std::string_view what, Enum value) {
    const std::string_view name = Utils::Enums<Enum>::NameOf(value);
    throw std::invalid_argument(engine::Concat(
        "Invalid ", what, " - ", name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name)));
}

const Side& SideOf(Direction direction) {
    // Checked before the cast, as indexing the array would not catch a bad value.
    if (direction < Direction::SouthWest || direction > Direction::North)
        Refuse("Direction", direction);
    return Sides[static_cast<int>(direction)];
}
}

std::string GetAssetDirectory(std::string_view resource) {
    return engine::Concat("Models/", resource);
}

Direction RotationToDirection(Rotation rotation) {
    switch (rotation) {
        case Rotation::None:
            return Direction::SouthWest;
        case Rotation::Quarter:
            return Direction::SouthEast;
        case Rotation::Half:
            return Direction::NorthEast;
        case Rotation::ThreeQuarter:
            return Direction::NorthWest;
        case Rotation::Invalid:
            break;
    }
    // Reached by Invalid and by numbers that are no enumerator.
    Refuse("Rotation", rotation);
}

engine::Vec3 DirectionToAngle(Direction direction) {
    return {0, SideOf(direction).Angle, 0};
}
engine::Vec3 DirectionToForwardAngle(Direction direction) {
    return {0, SideOf(direction).ForwardAngle, 0};
}
engine::Vec2 GetDirectionPivot(Direction direction) {
    return SideOf(direction).Pivot;
}
}
