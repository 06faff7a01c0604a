#pragma once

#include <string>

#include "core/Point2.h"
#include "shared/Faction.h"
#include "ui/UIBase.h"

class RectLayoutComponent;
class UITitleWidget;

namespace UI::Faction {

class DeliveryWidget;

// The window in which the player hands things of his bag over to a faction, at one of its places in the world.
class DeliveryGroup : public UIBase {
public:
    using FactionType = Shared::Faction::FactionType;

    std::string EntityId;  // of that place
    Point2 Tile;
    FactionType Faction = FactionType::Invalid;

    void Open() override;  // throws: there is nobody to give things to
    void Open(const std::string& entityId, const Point2& tile, FactionType faction);

    // Where the guide's hand leads.
    bool CanDeliver() const;
    engine::SceneObject* GetSelectableItem() const;  // null when all are chosen
    engine::SceneObject* GetConfirmButton() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(DeliveryGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void UpdateAreas();

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RectLayoutComponent> _areas;
    engine::Ref<DeliveryWidget> _deliveryWidget;
};
}
