/*
 * Opens the window for handing items to a faction when the player interacts with one of its
 * places, and sends off what he confirms. Interaction handlers pass the place and the faction to
 * Open, which asks FactionSystem for the conditions and shows a loading ring until they come. The
 * answer goes to the DeliveryWidget, where the items are chosen. Its DeliveryConfirmed signal
 * comes back here, and the ids are sent together with the EntityId, Tile and Faction that Open
 * stored.
 */
#include "factions/DeliveryGroup.h"

#include <algorithm>
#include <stdexcept>

#include "engine/objects/ReflectComponent.h"
#include "factions/DeliveryWidget.h"
#include "factions/FactionSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/icons/ItemIcon.h"
#include "messages/progression/FactionDelivery.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Logic::Item::ItemDataList;

namespace UI::Faction {

REFLECT_COMPONENT(DeliveryGroup, UIBase, FIELDS(_titleWidget, _areas, _deliveryWidget), CALLS())

namespace {
LoadingRingWidget* Ring() {
    return UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
}
}

void DeliveryGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _titleWidget->SetTitle(T::_("캠프창고"));
    _deliveryWidget->DeliveryConfirmed.Add(*this, [this](const ItemDataList& items) {
        // One locked item refuses the whole delivery. The return comes before ForceClose, so the
        // window stays open and the choice can be changed.
        if (std::ranges::any_of(items, [](const auto& item) { return item->Locked(); }))
            return UIManager::SystemMsg(T::_("<em>잠금</em> 설정된 아이템은 캠프창고에 넣을 수 없습니다."), 3);
        std::vector<std::string> ids;
        for (const auto& item : items)
            ids.push_back(item->Id);
        FactionSystem::Instance().DeliveryItems(EntityId, Tile, Faction, std::move(ids));
        ForceClose();
    });

    using Interaction = InteractionSystem::Interaction;
    constexpr std::pair<Interaction, FactionType> Verbs[] = {
        {Interaction::DeliveryChlorophylForum, FactionType::ChlorophylForum},
        {Interaction::DeliveryChamberOfPioneer, FactionType::ChamberOfPioneer},
        {Interaction::DeliveryTheFirm, FactionType::TheFirm},
        {Interaction::DeliveryTheCommittee, FactionType::TheCommittee},
        {Interaction::DeliveryLama, FactionType::Lama},
        {Interaction::DeliveryRescueTf, FactionType::RescueTf}};
    for (const auto& [verb, faction] : Verbs)
        InteractionSystem::Instance().AddInteractionHandler(
            verb, [self = engine::Ref(this), faction = faction](const InteractionObject& target) {
                // The handler stays with the InteractionSystem and may be called when this window
                // no longer exists, hence the Ref and its test.
                if (self)
                    self->Open(target.EntityId, target.Tile, faction);
            });
}

void DeliveryGroup::Open() {
    throw std::logic_error("Things are delivered at a place in the world");
}

// The place is stored first, since the answer is checked against EntityId. The widget stays
// transparent until then, so conditions from an earlier visit are not seen.
void DeliveryGroup::Open(const std::string& entityId, const Point2& tile, FactionType faction) {
    EntityId = entityId;
    Tile = tile;
    Faction = faction;
    UIBase::Open();
    _deliveryWidget->SetAlpha(0, false);
    if (auto* ring = Ring())
        ring->AttachToWidget(Object());
    FactionSystem::Instance().GetFactionDeliveryConditions(
        entityId, tile, faction,
        [self = engine::Ref(this), entityId](const Messages::FactionDeliveryCondition& condition) {
            // The answer comes later: by then the window may be destroyed, closed, or open again
            // for another place, whose conditions must not be overwritten by these.
            if (!self || !self->IsOpened() || self->EntityId != entityId)
                return;
            if (auto* ring = Ring())
                ring->DetachFromWidget(self->Object());
            self->_deliveryWidget->SetAlpha(1);
            self->_deliveryWidget->Set(condition);
        });
}

bool DeliveryGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    UpdateAreas();
    return true;
}

bool DeliveryGroup::TryClose() {
    // The window can be closed before the answer comes, and the callback then returns early
    // without taking the ring away, so it is detached here too.
    if (auto* ring = Ring())
        ring->DetachFromWidget(Object());
    return UIBase::TryClose();
}

void DeliveryGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        UpdateAreas();
}

void DeliveryGroup::UpdateAreas() {
    _areas->UpdateLayout();
    UIUtility::UpdateAnchors(&_areas->Object());
}

bool DeliveryGroup::CanDeliver() const {
    // The DeliveryWidget suppresses this button while its list has no fitting item, so this asks
    // whether there is anything to give, not whether something is chosen.
    return !_deliveryWidget->ConfirmButton()->Suppressed();
}

engine::SceneObject* DeliveryGroup::GetSelectableItem() const {
    const ItemIcon* icon = _deliveryWidget->GetFirstSelectableEnabledItemOrNull();
    return icon ? &icon->Object() : nullptr;
}

engine::SceneObject* DeliveryGroup::GetConfirmButton() const {
    return &_deliveryWidget->ConfirmButton()->Object();
}
}
