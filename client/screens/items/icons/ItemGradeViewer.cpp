/*
 * Draws small repeated sprites that sum up an item: a pip in the grade's colour for each tag that
 * is neither hidden nor neutral, and a mark for each modification. In both widgets Set only stores
 * what to show and calls MarkChanged, while OnFill builds the geometry from that stored state,
 * measured from the widget's own size and centre. Without a sprite or anything to count, OnFill
 * adds nothing.
 */
#include "items/icons/ItemGradeViewer.h"

#include <algorithm>
#include <array>

#include "engine/objects/ReflectComponent.h"
#include "items/ItemData.h"

REFLECT_COMPONENT(ItemGradeViewer, CustomFillSprite, FIELDS(), CALLS())
REFLECT_MEMBER_ENUM(ItemModifiedCountViewer, Direction, Left, Right, Down, Up)
REFLECT_COMPONENT(ItemModifiedCountViewer, CustomFillSprite, FIELDS(_direction, _pivotOffset, _margin), CALLS())

using engine::Vec2;
using Logic::Item::TagData;

void ItemGradeViewer::Set(const std::vector<TagData>& tags, float alignPivot, bool upward, int countPerRow) {
    _grades.clear();
    for (const TagData& tag : tags)
        if (tag.Visible != TagData::VisibleType::Hide && tag.Grade != Shared::Item::TagGrade::Neutral)
            _grades.push_back(TagData::GetGradeColor(tag.Grade));
    _alignPivot = alignPivot;
    _isUpward = upward;
    _countPerRow = countPerRow;
    MarkChanged();
}

void ItemGradeViewer::Set(const Logic::Item::ItemData* item, float alignPivot, bool upward, int countPerRow) {
    // A null item goes on as an empty tag list, which clears the pips of the item before.
    Set(item ? item->Tags : std::vector<TagData>(), alignPivot, upward, countPerRow);
}

void ItemGradeViewer::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    const auto* sprite = SpriteData();
    const int count = static_cast<int>(_grades.size());
    if (!sprite || count == 0)
        return;
    // count is at least 1 here, so the divisions by perRow below never meet a zero.
    const int perRow = _countPerRow < 1 ? count : _countPerRow;
    const Vec2 size = LocalSize();
    // The margin lies between pips but not after the last: three pips 10 wide take 3 * 13 - 3 =
    // 36.
    const auto lengthOf = [&](int pips) { return static_cast<float>(pips) * (size.x + Margin) - Margin; };
    const float full = lengthOf(std::min(count, perRow));
    const Vec2 origin = LocalRect().Center() - Vec2(full * _alignPivot, size.y / 2);
    for (int i = 0; i < count; ++i) {
        const int row = i / perRow;
        const int inRow = std::min(perRow, count - row * perRow);
        // A row that is not full is shifted by its share of the missing length. Seven pips 10
        // wide, five per row, with a pivot of 0.5: the full row is 62 long, the second 23, so the
        // second begins 19.5 further right and stays centred under the first.
        const Vec2 begin = origin + Vec2(_alignPivot * (full - lengthOf(inRow)),
                                         static_cast<float>(row) * (size.y + Margin) * (_isUpward ? 1.0f : -1.0f));
        engine::Color color = _grades[static_cast<std::size_t>(i)];
        color.A = DrawnAlpha();
        DrawSprite(verts, uvs, colors,
                   {.Sprite = sprite,
                    .Position = begin + Vec2(static_cast<float>(i % perRow) * (size.x + Margin), 0),
                    .Size = size,
                    .Color = color});
    }
}

void ItemModifiedCountViewer::Set(int count) {
    if (std::exchange(_count, count) != count)
        MarkChanged();
}

void ItemModifiedCountViewer::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    const auto* sprite = SpriteData();
    if (!sprite || _count <= 0)
        return;
    // The order must match Direction, whose value is used as the index.
    static constexpr std::array<Vec2, 4> directions{Vec2(-1, 0), {1, 0}, {0, -1}, {0, 1}};
    const Vec2 along = directions[static_cast<std::size_t>(_direction)];
    const Vec2 size = LocalSize();
    const float length = std::abs(size.x * along.x + size.y * along.y);
    const auto more = static_cast<float>(_count - 1);
    // Steps back from the centre by a share of the distance between the first and last mark: four
    // marks 10 long, 2 apart, at 0.5 begin 18 before it.
    const Vec2 begin = LocalRect().Center() - along * (more * (length + _margin) * _pivotOffset);
    for (int i = 0; i < _count; ++i)
        DrawSprite(verts, uvs, colors,
                   {.Sprite = sprite,
                    .Position = begin + along * (static_cast<float>(i) * (length + _margin)),
                    .Size = size,
                    .Color = DrawnColor(),
                    .Pivot = Vec2(0.5f)});
}
