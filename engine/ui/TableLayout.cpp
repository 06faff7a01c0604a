/*
 * Measures all children before it moves one, because a column's width is known only after its last
 * cell. Reposition collects the areas of the active children, takes the largest size per column
 * and row, and puts each child at the sum of those before it. Changes after that need another
 * call.
 */
#include "engine/ui/TableLayout.h"

#include <algorithm>
#include <numeric>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

REFLECT_COMPONENT(TableLayout, Component, FIELDS(Columns, Padding), CALLS(Reposition))

void TableLayout::Reposition() {
    std::vector<std::pair<SceneObject*, Rect>> cells;
    for (SceneObject* child : Object().Children())
        if (child->OwnActive() && !child->IsDestroyed())
            cells.emplace_back(child, AreaOf(*child, *child->Parent()));
    // At least 1, so that the divisions below also work without children.
    const std::size_t columns =
        Columns > 0 ? static_cast<std::size_t>(Columns) : std::max<std::size_t>(cells.size(), 1);
    std::vector<float> widths(std::min(columns, cells.size()));
    // Rounded up: 7 cells in 3 columns make 3 rows.
    std::vector<float> heights((cells.size() + columns - 1) / columns);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const Vec2 size = cells[i].second.Size() + 2.0f * Padding;
        widths[i % columns] = std::max(widths[i % columns], size.x);
        heights[i / columns] = std::max(heights[i / columns], size.y);
    }
    for (std::size_t i = 0; i < cells.size(); ++i) {
        auto& [child, area] = cells[i];
        const float left = std::accumulate(widths.begin(), widths.begin() + static_cast<int>(i % columns), Padding.x);
        // Negative, because y grows upwards while the rows go down.
        const float top = -std::accumulate(heights.begin(), heights.begin() + static_cast<int>(i / columns), Padding.y);
        // Moves by the difference between the corners, so it does not matter where a child's
        // origin lies within its area.
        child->Place().SetLocalPosition(child->Place().LocalPosition() + Vec3(left - area.X, top - area.Top(), 0));
    }
    _size = {std::accumulate(widths.begin(), widths.end(), 0.0f),
             std::accumulate(heights.begin(), heights.end(), 0.0f)};
}
}
