#pragma once

#include <vector>

#include "items/TagData.h"
#include "uikit/CustomFillSprite.h"

namespace Logic::Item {
struct ItemData;
}

// A pip for each tag that is out of the ordinary, in the colour of its grade. The widget is as large as one pip.
class ItemGradeViewer : public CustomFillSprite {
public:
    static constexpr float Margin = 3;

    // `alignPivot` is where the rows begin: 0.5 centres them on the widget. Below 1 per row there is one row.
    void Set(const std::vector<Logic::Item::TagData>& tags, float alignPivot, bool upward, int countPerRow);
    void Set(const Logic::Item::ItemData* item, float alignPivot, bool upward, int countPerRow);

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(ItemGradeViewer)

private:
    std::vector<engine::Color> _grades;
    float _alignPivot = 0;
    bool _isUpward = false;
    int _countPerRow = 0;
};

// A mark for each time that an item was modified, in a row. The widget is as large as one mark.
class ItemModifiedCountViewer : public CustomFillSprite {
public:
    enum class Direction { Left, Right, Down, Up };
    REFLECTED_MEMBER_ENUM(Direction)

    void Set(int count);

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(ItemModifiedCountViewer)

private:
    Direction _direction = Direction::Down;
    float _pivotOffset = 0;  // 0 begins at the widget, 0.5 centres the row on it
    float _margin = 2;
    int _count = 0;
};
