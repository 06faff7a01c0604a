#pragma once

#include "ui/TooltipBase.h"

namespace engine::ui {
class TableLayout;
}
class SelectionMarker;

// Base of popups that stand along the right edge of their parent while the player chooses.
class SelectorPopupBase : public TooltipBase {
public:
    engine::Ref<engine::ui::TableLayout> Table;  // of what there is to choose; may be missing

    void MoveSharingSelector(engine::ui::Widget& target, const engine::Vec3& offset = engine::Vec3(0));
    // As high as the parent, but for the pads: above 0 is up.
    void Reposition(int topPad, int bottomPad);
    // Touches that far beside the popup still belong to it, until it is hidden.
    void ExpandClickBlockingSize(int leftPad, int rightPad);

    bool DragLock() const override { return true; }
    void OnDisable() override;

    REFLECTED_COMPONENT(SelectorPopupBase)

protected:
    void OnAwake() override { SoundType = UISound::GroupType::NoSound; }

private:
    engine::Ref<SelectionMarker> _selectionMarkerTemplate;
    engine::Ref<SelectionMarker> _selectionMarkerCache;
};
