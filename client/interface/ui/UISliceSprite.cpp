/*
 * Turns a list of cutting dots into the polygon that replaces the sprite's own quad. AddSlice and
 * RemoveSlice only mark the list as changed. Refresh cuts the sprite's rectangle by each dot in
 * turn, stores the corners and marks the sprite as changed; its PostFill signal then leads to
 * OnFillSprite. As AddSlice takes no dot in the middle, the middle survives every cut and can
 * serve as the hub of the triangles.
 */
#include "ui/UISliceSprite.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"

using engine::Vec2;
using engine::ui::Sprite;

REFLECT_COMPONENT(UISliceSprite, engine::Component, FIELDS(_target), CALLS())

namespace {
bool IsSame(Vec2 a, Vec2 b) {
    return glm::dot(a - b, a - b) < 1e-10f;
}

// What is left of a convex polygon on the near side of a line.
std::vector<Vec2> Cut(const std::vector<Vec2>& corners, Vec2 dot) {
    std::vector<Vec2> left;
    // A point p is kept while dot(p, dot) is at most this. For the dot (10, 0) it is 100: an edge
    // from (50, 50) to (-50, 50) gives 400 and -600, so it is split after 0.4 of its length, at x
    // = 10.
    const float distance = glm::dot(dot, dot);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
        const float before = glm::dot(from, dot) - distance, after = glm::dot(to, dot) - distance;
        if (before <= 0)
            left.push_back(from);
        if (before * after < 0)
            left.push_back(from + (to - from) * (before / (before - after)));
    }
    left.erase(std::unique(left.begin(), left.end(), IsSame), left.end());
    // The ring closes from the last corner to the first, a pair that std::unique does not compare.
    while (left.size() > 1 && IsSame(left.front(), left.back()))
        left.pop_back();
    return left;
}
}

void UISliceSprite::OnEnable() {
    // Emptied first, or SetTarget would take the sprite for the one it already has and return
    // without joining PostFill.
    if (Sprite* target = std::exchange(_target, nullptr))
        SetTarget(target);
}

void UISliceSprite::SetTarget(Sprite* target) {
    if (_target == target)
        return;
    if (_target)
        _target->PostFill.Remove(*this);
    _target = target;
    if (!target)
        return;
    target->SetType(engine::ui::SpriteType::Simple);
    target->SetPivot(engine::ui::Pivot::Center);
    // OnEnable comes here with _target emptied, so an earlier handler may still be attached; a
    // second one would cut the sprite twice.
    target->PostFill.Remove(*this);
    target->PostFill.Add(*this, [this](engine::ui::Widget*, int, engine::ui::Verts& verts, engine::ui::Uvs& uvs,
                                       engine::ui::Colors& colors) { OnFillSprite(verts, uvs, colors); });
}

bool UISliceSprite::AddSlice(Vec2 dot) {
    if (!_target || std::abs(dot.x) > static_cast<float>(_target->Width() / 2) ||
        std::abs(dot.y) > static_cast<float>(_target->Height() / 2) || IsSame(dot, Vec2(0)) || HasSlice(dot))
        return false;
    _slices.push_back(dot);
    return _isDirty = true;
}

bool UISliceSprite::RemoveSlice(Vec2 dot) {
    const bool isRemoved = std::erase_if(_slices, [&](Vec2 slice) { return IsSame(slice, dot); }) > 0;
    _isDirty |= isRemoved;
    return isRemoved;
}

bool UISliceSprite::HasSlice(Vec2 dot) const {
    return std::any_of(_slices.begin(), _slices.end(), [&](Vec2 slice) { return IsSame(slice, dot); });
}

void UISliceSprite::ClearSlices() {
    if (_slices.empty())
        return;
    _slices.clear();
    Refresh(true);
}

void UISliceSprite::Refresh(bool forceRefresh) {
    const engine::ui::AtlasSprite* picture = _target ? _target->SpriteData() : nullptr;
    // The flag is cleared by a forced refresh too, but stays up while there is no target.
    if (!_target || (!std::exchange(_isDirty, false) && !forceRefresh))
        return;
    // Without the margins that were cut off its picture.
    const Vec2 full = picture ? picture->FullSize() : Vec2(1);
    const Vec2 drawn = picture ? Vec2(picture->Width, picture->Height) : Vec2(1);
    if (full.x <= 0 || full.y <= 0)
        return;
    // A local size of 100 x 100 and a full picture of 50 x 50, of which 40 x 50 is drawn, give
    // halves of 40 and 50.
    const Vec2 half = _target->LocalSize() * drawn / full / 2.0f;
    std::vector<Vec2> corners{{half.x, half.y}, {-half.x, half.y}, {-half.x, -half.y}, {half.x, -half.y}};
    for (const Vec2 slice : _slices)
        corners = Cut(corners, slice);
    // Counter-clockwise from the right-hand side on.
    const auto angle = [](Vec2 corner) {
        // atan2 gives -pi to pi, so negative angles go up by a full turn. Tiny ones are rounding
        // on the axis and stay near 0.
        const float turned = std::atan2(corner.y, corner.x);
        return turned < -1e-6f ? turned + 6.2831853f : turned;
    };
    // A fixed starting corner lets the comparison with _dots recognise a shape that has not
    // changed.
    if (!corners.empty())
        std::rotate(
            corners.begin(),
            std::min_element(corners.begin(), corners.end(), [&](Vec2 a, Vec2 b) { return angle(a) < angle(b); }),
            corners.end());
    if (corners == _dots)
        return;
    _dots = std::move(corners);
    _target->MarkChanged();
}

// A fan of triangles around the middle, each as a quad.
void UISliceSprite::OnFillSprite(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) const {
    // Before the first Refresh there are no corners, and the sprite keeps its own quad.
    if (_dots.empty() || verts.size() < 4)
        return;
    const auto bounds = [](const auto& points) {
        Vec2 low(points[0]), high(points[0]);
        for (const auto& point : points) {
            low = glm::min(low, Vec2(point));
            high = glm::max(high, Vec2(point));
        }
        return std::pair((low + high) / 2.0f, glm::max((high - low) / 2.0f, Vec2(1e-6f)));
    };
    const auto [middle, halfSize] = bounds(verts);
    const auto [pictureMiddle, halfPicture] = bounds(uvs);
    const engine::Color color = colors[0];
    verts.clear();
    uvs.clear();
    colors.clear();
    // The last point repeats the middle, so the second triangle of each quad has no area.
    for (std::size_t i = 0; i < _dots.size(); ++i)
        for (const Vec2 point : {Vec2(0), _dots[(i + 1) % _dots.size()], _dots[i], Vec2(0)}) {
            verts.emplace_back(middle + point, 0);
            // A point halfway from the middle to the edge of the old quad takes the picture
            // halfway to its edge.
            uvs.push_back(pictureMiddle + halfPicture * point / halfSize);
            colors.push_back(color);
        }
}
