#pragma once

#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

// Tags in rows of equal length, each as large as the pattern.
class ItemTagControlList : public ListObjectPool<engine::SceneObject> {
public:
    void Show(bool isShown) {
        for (engine::SceneObject* tag : *this)
            tag->SetActive(isShown);
    }

    // Gives the place below the last row.
    engine::Vec3 UpdateLayout(const engine::Vec3& origin, int rowCount) {
        const auto* pattern = BaseObject() ? BaseObject()->Get<engine::ui::Widget>() : nullptr;
        const engine::Vec2 size = pattern ? pattern->LocalSize() : engine::Vec2(0);
        const auto place = [&](int column, int row) {
            return origin + engine::Vec3(size.x * static_cast<float>(column), -size.y * static_cast<float>(row), 0);
        };
        for (int i = 0; i < Count(); ++i)
            (*this)[i]->Place().SetLocalPosition(place(i % rowCount, i / rowCount));
        return place(0, (Count() + rowCount - 1) / rowCount);
    }
};
