/*
 * Runs the screen on which the player picks a voyage from a port. An interaction with a port
 * stores it in _port, opens the screen and asks ExploreSystem for the routes, which come back
 * through RoutesUpdated and fill the viewer. A clicked route passes through the tooltip to
 * TravelRegion, which asks the player and then orders the voyage. Where the island is still to be
 * found, Recommend has one chosen and asks for the port again, so that the charts are refilled.
 * _port is set while the screen is in use and cleared on closing, so the steps that need it test
 * it first.
 */
#include "map/routes/ExploreGroup.h"

#include <algorithm>

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "hud/alarms/AlarmGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"
#include "map/ExploreSystem.h"
#include "map/routes/RouteInfoTooltip.h"
#include "messages/world/Travel.h"
#include "player/PlayerBehavior.h"
#include "text/T.h"
#include "ui/TooltipBase.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using InteractionData::Interaction;
using L10N::T;

REFLECT_COMPONENT(ExploreGroup, UIBase, FIELDS(_routesViewer), CALLS())

void ExploreGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _routesViewer->InitializeStaticData();
    _routesViewer->RouteClicked.Add(*this, [this](const RoutePtr& route) {
        // A null route would make the tooltip speak of an island still to be found. That form
        // belongs to RecommendUrbanClicked below, so a click without a route is dropped.
        if (route)
            _lastTooltip = RouteInfoTooltip::Show(route, [this](const RoutePtr& chosen) { TravelRegion(chosen); });
    });
    _routesViewer->RecommendUrbanClicked.Add(*this, [this] {
        _lastTooltip = RouteInfoTooltip::Show(nullptr, [this](const RoutePtr&) { Recommend(Role::Urban, nullptr); });
    });
    ExploreSystem::Instance().RoutesUpdated.Add(*this, [this](const Messages::Routes& routes) {
        // Routes that arrive while the screen is closed are dropped, as opening it at a port asks
        // for them again.
        if (IsOpened())
            _routesViewer->Set(routes);
    });
    AddInteractionHandlers();
    // The curtain may lift after this component is gone, so the callback holds a Ref and tests it.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref(this)] {
        if (self)
            self->CheckFoundRegion();
    });
}

void ExploreGroup::AddInteractionHandlers() {
    auto& interactions = InteractionSystem::Instance();
    interactions.AddInteractionHandler(Interaction::SailingRoutes,
                                       [self = engine::Ref(this)](const InteractionObject& port) {
                                           if (self)
                                               self->Open(port.EntityId, port.Tile);
                                       });
    interactions.AddInteractionHandler(Interaction::SailingWithdraw,
                                       [](const InteractionObject& port) { AskToWithdraw(port.EntityId, port.Tile); });
}

// The player has sailed to an island that nobody had told him of.
void ExploreGroup::CheckFoundRegion() {
    // The id is taken and emptied in one step, so one find is announced at most once. It is
    // forgotten even if the player has landed elsewhere: with "a" found and "b" reached, there is
    // no alarm now and none for "a" later.
    const std::string found = std::exchange(ExploreSystem::LastFoundRegion, {});
    if (found.empty() || found != Session::Region.Id)
        return;
    UI::Alarm::AlarmGroup::RewardAlarm(
        {.Main = T::Format("<em>{0}</em>", Session::Region.Name), .Sub = std::string(T::_("섬 발견"))},
        UI::Alarm::RewardEffectType::ExplorePOI);
}

void ExploreGroup::Open(const std::string& entityId, const Point2& tile) {
    // The order matters: TryOpen refuses without a port, and the handler of RoutesUpdated drops
    // routes until the screen is open, so the request goes out last.
    _port = {entityId, {}, tile, Session::Region};
    Open();
    ExploreSystem::Instance().RequestPort(entityId, tile);
}

bool ExploreGroup::TryOpen() {
    return _port && UIBase::TryOpen();
}

// First from a sea area back to the chart of the world.
bool ExploreGroup::TryClose() {
    // A false return leaves the screen open with its port. From a sea area it thus takes two
    // requests to close, from the chart of the world one.
    if (!_routesViewer->Back())
        return false;
    // An answer to Recommend that comes after this finds no port and changes nothing.
    _port.reset();
    TooltipBase::CloseAll();
    return UIBase::TryClose();
}

void ExploreGroup::TravelRegion(const RoutePtr& route) {
    if (!_port)
        return;
    const ExploreData::Region& region = route->Region;
    // An empty id marks an island that is not found yet, so it cannot be sailed to. Its role and
    // template narrow the search instead.
    if (region.Id.empty())
        return Recommend(region.Role(), &region.TemplateId);
    std::string text = T::_("{0} 섬으로 이동하시겠습니까?", region.Name);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // The warning is for outposts only, and also appears when there is no local player to ask
    // about a clan.
    if (region.Role() == Role::Outpost && !(player && player->HasClan()))
        text += '\n' +
                T::_("<alert>소속 부족이 없으면 {0}에서 항상 공격 받을 수 있습니다</alert>", T::GetName(region.Role()));
    // The answer comes later, so the port is copied and the route shared. Closing the screen
    // meanwhile clears _port but does not change where this voyage starts.
    const auto sail = [self = engine::Ref(this), port = *_port, route](bool isOk) {
        constexpr float TimeToListen = 2;
        if (!isOk || !self)
            return;
        // The last argument is 2 if anyone listens to TravelRequested and 0 if nobody does. The
        // signal fires after the voyage is ordered, and only when the player has agreed.
        ExploreSystem::Instance().TravelRegion(port, *route, self->TravelRequested.IsEmpty() ? 0 : TimeToListen);
        self->TravelRequested(*route);
    };
    // A price of 0 gets a plain question; from 1 upwards the box also names the price and
    // currency.
    if (route->Price < 1)
        UIManager::MessageBox()->Show(text, sail);
    else
        UIManager::MessageBox()->ShowPayConfirm(route->Price, route->CurrencyType, text, sail);
}

// The new routes tell of the island that has been found.
void ExploreGroup::Recommend(Role role, const std::string* templateId) {
    if (!_port)
        return;
    UIManager::ShowLoadingIcon(true);
    ExploreSystem::Instance().RecommendRegion(
        *_port, role, templateId, [self = engine::Ref(this)](const ExploreData::Region* region) {
            // The icon goes off before any of the checks, or it would stay on after a failed
            // search or a closed screen.
            UIManager::ShowLoadingIcon(false);
            if (!self || !region || !self->_port)
                return;
            // CheckFoundRegion compares this id with the island the player is on. Asking for the
            // port again then brings routes through RoutesUpdated.
            ExploreSystem::LastFoundRegion = region->Id;
            ExploreSystem::Instance().RequestPort(self->_port->Id, self->_port->Tile);
        });
}

void ExploreGroup::AskToWithdraw(const std::string& entityId, const Point2& tile) {
    std::string text(T::_("출발했던 항구로 돌아가시겠습니까?"));
    const auto& bag = InventorySystem::Instance().PlayerInventory().Items;
    // A single unstable item is enough to add the warning.
    if (std::ranges::any_of(bag, [](const auto& item) { return item->Unstable; }))
        text += engine::Concat(
            "\n<alert>",
            T::_("가방/동물 가방에 불안정 아이템이 있습니다.\n화물 워프홀로 사유지에 전송하지 않을 경우 아이템은 모두 "
                 "삭제됩니다.\n그래도 섬을 이동하시겠습니까?"),
            "</alert>");
    UIManager::MessageBox()->Show(text, [entityId, tile](bool isOk) {
        if (isOk)
            ExploreSystem::Instance().Withdraw(entityId, tile);
    });
}

engine::SceneObject* ExploreGroup::GetIslandTransoform(Role role, Biome biome, int level) const {
    return _routesViewer->GetIslandTransoform(role, biome, level);
}

bool ExploreGroup::IsTargetToolTipVisible(Role role, Biome biome, int level) const {
    // A tooltip for an island still to be found has no route and so matches nothing.
    return _lastTooltip && _lastTooltip->IsVisible() && _lastTooltip->Route() &&
           _lastTooltip->Route()->IsTargetRegion(role, biome, level);
}

engine::SceneObject* ExploreGroup::GetTooltipButtonTransoform() const {
    return _lastTooltip ? _lastTooltip->ButtonTransform() : nullptr;
}
