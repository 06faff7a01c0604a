/*
 * Connects the verbs of cargo buildings with the window that serves them. OnFirstFrame registers
 * the handlers; three of them open the window, and two act at once without it. Either way of
 * opening stores the building's Id and Tile, opens with both inner widgets hidden, and asks the
 * server for data. The reply then shows the widget for sending or the one for received items.
 */
#include "clans/CargoWarpholeGroup.h"

#include "clans/CargoWarpholeSystem.h"
#include "clans/WarpholeWidgets.h"
#include "engine/objects/ReflectComponent.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/buildings/ClanWarphole.h"
#include "net/Connections.h"
#include "text/T.h"
#include "ui/UITitleWidget.h"

using Interaction = InteractionData::Interaction;
using L10N::T;

REFLECT_MEMBER_ENUM(CargoWarpholeGroup, WarpholeType, Private, Clan)
REFLECT_COMPONENT(CargoWarpholeGroup, UIBase, FIELDS(_titleWidget, _inWarpholeWidget, _outWarpholeWidget), CALLS())

void CargoWarpholeGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    auto& interactions = InteractionSystem::Instance();
    // The interaction system keeps these handlers, perhaps longer than the window lives, so they
    // hold a reference that is checked at each use.
    const auto add = [&interactions, self = engine::Ref(this)](Interaction verb, auto act) {
        interactions.AddInteractionHandler(verb, [self, act](const InteractionObject& target) {
            if (self)
                act(*self, target);
        });
    };
    add(Interaction::WarpCargoToPrivate, [](CargoWarpholeGroup& self, const InteractionObject& target) {
        self.OpenWarphole(WarpholeType::Private, target);
    });
    add(Interaction::WarpCargoToClan, [](CargoWarpholeGroup& self, const InteractionObject& target) {
        self.OpenWarphole(WarpholeType::Clan, target);
    });
    add(Interaction::GetCargoItems, [](CargoWarpholeGroup& self, const InteractionObject& target) {
        self.OpenCargoReceiver(target.EntityId, target.Tile);
    });
    // This verb and the next need nothing from the window, so they skip the check and work without
    // it.
    interactions.AddInteractionHandler(Interaction::ActivateCargoReceiver, [](const InteractionObject& target) {
        CargoWarpholeSystem::ActivateCargoReceiver(target.EntityId, target.Tile);
    });
    interactions.AddInteractionHandler(Interaction::StartToOccupyCargoWarphole, [](const InteractionObject& target) {
        Connections::Frontend().Send(Messages::OccupyCargoWarphole{target.EntityId, target.Tile});
    });
}

bool CargoWarpholeGroup::TryOpen() {
    // Without a building there is nothing to show, so a plain Open before Id is set is refused.
    if (Id.empty() || !UIBase::TryOpen())
        return false;
    // Hides what an earlier visit left until the new reply arrives.
    _inWarpholeWidget->Object().SetActive(false);
    _outWarpholeWidget->Object().SetActive(false);
    return true;
}

bool CargoWarpholeGroup::TryClose() {
    // The widget of received items has the first say: if Back returns false, the window stays
    // open.
    return _outWarpholeWidget->Back() && UIBase::TryClose();
}

void CargoWarpholeGroup::OpenWarphole(WarpholeType type, const InteractionObject& warphole) {
    // Must be set before Open, because TryOpen refuses an empty Id.
    Id = warphole.EntityId;
    Tile = warphole.Tile;
    Open();
    _titleWidget->SetTitle(T::GetName(type));
    CargoWarpholeSystem::GetCargoReceivers(
        warphole, [self = engine::Ref(this), type](const Messages::CargoReceivers& receivers) {
            // The player may have closed the window while the request was under way.
            if (!self || !self->IsOpened())
                return;
            const auto& receiver = type == WarpholeType::Private ? receivers.PrivateReceiver : receivers.ClanReceiver;
            // With no receiver of the wanted kind there is nowhere to send cargo, so the window
            // shuts again.
            if (receiver)
                self->_inWarpholeWidget->Open(*receiver, receivers.CostPerSize);
            else
                self->ForceClose();
        });
}

void CargoWarpholeGroup::OpenCargoReceiver(const std::string& id, const Point2& tile) {
    Id = id;
    Tile = tile;
    Open();
    _titleWidget->SetTitle(T::_("화물 워프홀"));
    CargoWarpholeSystem::GetReceivedItems(id, tile, [self = engine::Ref(this)](const Messages::ReceivedItems& items) {
        if (self && self->IsOpened())
            self->_outWarpholeWidget->Open(items);
    });
}
