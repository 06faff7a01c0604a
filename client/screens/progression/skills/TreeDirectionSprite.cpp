/*
 * Draws the connectors of a skill tree as plain quads from the lines of SkillTreeLayout. Draw
 * stores the lines and marks the sprite as changed; OnFill later groups them by source cell and
 * has each group drawn as one connector. Quad writes to the buffers through _target, so it may be
 * called only while OnFill runs.
 */
#include "progression/skills/TreeDirectionSprite.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "progression/SkillTree.h"

namespace UI::Skill {

REFLECT_COMPONENT(TreeDirectionSprite, CustomFillSprite,
                  FIELDS(_arrowSprite, _lineSprite, _beginMargin, _endMargin, _splitPosition, _lineSize, _arrowSize,
                         _emphasisColor, _normalColor),
                  CALLS())

void TreeDirectionSprite::Draw(std::vector<SkillTreeLayout::Line> lines, Vec2 base, Point2 cellSize) {
    _lines = std::move(lines);
    _base = base;
    _cellSize = cellSize;
    MarkChanged();
}

engine::Vec2 TreeDirectionSprite::GetPosition(float column, float row) const {
    // Rows count downwards while y grows upwards. With base (0, 0) and cells of 100 by 80, column
    // 1.5 and row 2 give (150, -160).
    return {_base.x + static_cast<float>(_cellSize.x) * column, _base.y - static_cast<float>(_cellSize.y) * row};
}

void TreeDirectionSprite::Quad(const std::string& sprite, Vec2 position, Vec2 pivot, Vec2 size,
                               const engine::Color& color) {
    // Margins and sizes can leave a piece without length, and such a piece is left out.
    if (size.x > 0 && size.y > 0)
        DrawSprite(_target->Verts, _target->Uvs, _target->Colors,
                   {.Sprite = Atlas() ? Atlas()->Sprite(sprite) : nullptr,
                    .Position = position,
                    .Size = size,
                    .Color = color,
                    .Pivot = pivot});
}

void TreeDirectionSprite::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    const Target target{verts, uvs, colors};
    _target = &target;
    std::vector<Point2> done;
    for (const SkillTreeLayout::Line& line : _lines) {
        // Lines from one cell share a trunk, so the first of them draws the whole group and the
        // rest are skipped.
        if (std::ranges::find(done, line.Begin) != done.end())
            continue;
        done.push_back(line.Begin);
        Children children;
        for (const SkillTreeLayout::Line& other : _lines)
            if (other.Begin == line.Begin)
                children.push_back(&other);
        FillConnector(children);
    }
    // The target is a local of this call and must not be kept beyond it.
    _target = nullptr;
}

// A trunk from the source to the turn and down to the lowest target, and a branch with an arrow for each target. What
// is drawn later lies on top.
void TreeDirectionSprite::FillConnector(const Children& children) {
    const Point2 source = children.front()->Begin;
    const auto column = static_cast<float>(source.x), row = static_cast<float>(source.y);
    const Vec2 start = GetPosition(column + _beginMargin, row);
    const float turn = GetPosition(column + _splitPosition, row).x, half = _lineSize / 2;
    const auto isLearned = [](const SkillTreeLayout::Line* line) {
        return line->Target->State == Logic::Skill::State::Learned;
    };
    const auto down = [&](int toRow, const engine::Color& color) {
        // One line width is added so that the trunk covers the full corner at both ends. Two rows
        // of 80 with a line of 3 give 163, from 1.5 above the source row to 1.5 below the target
        // row.
        const float length = static_cast<float>((toRow - source.y) * _cellSize.y);
        Quad(_lineSprite, {turn, start.y + half}, {0.5f, 1}, {_lineSize, length + _lineSize}, color);
    };

    // -1 means that no target is learned; 0 would not do, as it is a real row.
    int lowest = source.y, lowestLearned = -1;
    for (const SkillTreeLayout::Line* child : children) {
        lowest = std::max(lowest, child->End.y);
        if (isLearned(child))
            lowestLearned = std::max(lowestLearned, child->End.y);
    }
    if (lowest > source.y)
        down(lowest, _normalColor);
    // Laid over the normal trunk, it reaches only to the lowest learned target, and the rest below
    // keeps the normal colour.
    if (lowestLearned > source.y)
        down(lowestLearned, _emphasisColor);
    // Stops half a line before the turn, where trunk and branches begin. With cells of 100 and the
    // default margins it runs from 36 to 48.5.
    Quad(_lineSprite, start, {0, 0.5f}, {turn - start.x - half, _lineSize},
         lowestLearned >= 0 ? _emphasisColor : _normalColor);
    for (const SkillTreeLayout::Line* child : children) {
        const engine::Color& color = isLearned(child) ? _emphasisColor : _normalColor;
        const Vec2 tip =
            GetPosition(static_cast<float>(child->End.x) - 1 + _endMargin, static_cast<float>(child->End.y));
        // Anchored at its right end, behind the arrow. For a target in the next column the tip is
        // at 62 and the branch fills 48.5 to 52, so it joins the first piece even without a trunk.
        Quad(_lineSprite, {tip.x - _arrowSize.x, tip.y}, {1, 0.5f}, {tip.x - turn - _arrowSize.x + half, _lineSize},
             color);
        Quad(_arrowSprite, tip, {1, 0.5f}, _arrowSize, color);
    }
}
}
