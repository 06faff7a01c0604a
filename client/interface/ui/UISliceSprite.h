#pragma once

#include <vector>

#include "engine/ui/Sprite.h"

// Cuts the sprite beside it with straight lines, so that overlapping buttons meet in a clean edge. A cut is given by
// its dot, the point of the line that is nearest to the sprite's middle: what lies beyond it is not drawn.
class UISliceSprite : public engine::Component {
public:
    engine::ui::Sprite* Target() const { return _target; }
    void SetTarget(engine::ui::Sprite* target);

    // False for a dot outside the sprite or in its middle, and for one that is there already. Drawn from Refresh on.
    bool AddSlice(engine::Vec2 dot);
    bool RemoveSlice(engine::Vec2 dot);
    bool HasSlice(engine::Vec2 dot) const;
    void ClearSlices();
    void Refresh(bool forceRefresh = false);

    const std::vector<engine::Vec2>& Corners() const { return _dots; }  // of what is left, counter-clockwise

    void OnEnable() override;

    REFLECTED_COMPONENT(UISliceSprite)

private:
    void OnFillSprite(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) const;

    engine::Ref<engine::ui::Sprite> _target;
    std::vector<engine::Vec2> _slices;
    std::vector<engine::Vec2> _dots;
    bool _isDirty = false;
};
