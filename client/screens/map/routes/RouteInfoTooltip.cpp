/*
 * Fills the common InfoTooltip with one island and a button that runs the caller's action. Show
 * hands the route to Set, which draws an unknown island at once but asks two questions about a
 * known one; the first answer opens the tooltip and the second completes it. One filler serves
 * that tooltip, so each Show replaces the route, the action and the counts of the one before.
 * OnFrame then keeps the remaining lifetime up to date.
 */
#include "map/routes/RouteInfoTooltip.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "gamedata/Regions.h"
#include "items/Inventory.h"
#include "map/InfoTooltip.h"
#include "messages/world/PointOfInterest.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using POI = Shared::System::PointOfInterest;

REFLECT_COMPONENT(RouteInfoTooltip, engine::Component, FIELDS(), CALLS())

RouteInfoTooltip* RouteInfoTooltip::Show(const RoutePtr& route, OnClick onClick) {
    PopupGroup* popups = UIManager::Popup();
    InfoTooltip* tooltip = popups ? popups->Tooltip<InfoTooltip>() : nullptr;
    if (!tooltip)
        return nullptr;
    // The tooltip's own object sleeps while it is hidden; its parent does not.
    auto& filler = tooltip->Object().Parent()->GetOrAdd<RouteInfoTooltip>();
    // GetOrAdd gives back the filler that is already there, so a pointer from an earlier Show now
    // speaks of the new route.
    filler._tooltip = tooltip;
    filler.Set(route, std::move(onClick));
    return &filler;
}

void RouteInfoTooltip::Set(const RoutePtr& route, OnClick onClick) {
    _route = route;
    _onClick = std::move(onClick);
    _explored = {};
    _isWaiting = true;
    // Each question carries the number of its showing. If island A is shown as 1 and B as 2, a
    // late answer about A finds 2 and is dropped, so its counts do not reach the tooltip of B.
    const int shown = ++_shown;
    // Without an id there is nothing to ask about.
    if (IsUnknownRegion())
        return Refresh();
    auto& frontend = Connections::Frontend();
    frontend.Ask(Messages::GetPOICount{_route->Region.Id})
        .On<Messages::POICount>(*this, [this, shown](const Messages::POICount& count) {
            if (shown != _shown)
                return;
            // Until this answer is in, Max is 0 and Refresh leaves the gauge out, even if the
            // explored places are known already.
            _explored.Max = count.WarpholeCount + count.CraterCount;
            Refresh();
        });
    frontend.Ask(Messages::GetExploredPOIs{_route->Region.Id})
        .On<Messages::ExploredPOIs>(*this, [this, shown](const Messages::ExploredPOIs& explored) {
            if (shown != _shown)
                return;
            _explored.Value = 0;
            // Each comparison adds 1 or 0. Two warpholes, one crater and one place of another type
            // make 3, in line with what Max counts.
            for (const auto& place : explored.POIs)
                _explored.Value +=
                    place.Type == POI::Warphole || place.Type == POI::CargoWarphole || place.Type == POI::Crater;
            Refresh();
        });
}

Shared::Region::Role RouteInfoTooltip::GetRouteRole() const {
    return _route ? _route->Region.Role() : Shared::Region::Role::Invalid;
}

bool RouteInfoTooltip::IsVisible() const {
    return _tooltip && _tooltip->IsVisible();
}

engine::SceneObject* RouteInfoTooltip::ButtonTransform() const {
    return IsVisible() ? &_tooltip->Button()->Object() : nullptr;
}

void RouteInfoTooltip::Refresh() {
    constexpr float LongEnough = 3600;
    // The first call after Set passes although the tooltip may still be hidden, since it is the
    // one to open it. If the player closes it before the second answer, that call finds the flag
    // down and the tooltip hidden, and does not open it again.
    if (!std::exchange(_isWaiting, false) && !IsVisible())
        return;  // the player has closed it
    using Logic::Item::Inventory;
    const auto onClick = [this] { OnClickButton(); };
    if (IsUnknownRegion()) {
        _tooltip->SetTitle(T::_("미지의 섬"));
        _tooltip->SetButton(std::string(T::_("찾기")), {}, onClick);
    } else {
        const ExploreData::Region& region = _route->Region;
        _tooltip->SetTitle(T::Format("[size=20][c][9F9784]{0}[-][/c][/size]\n{1}",
                                     T::_("{0:lv:} {1}", region.Level(), T::GetName(region.Role())), region.Name));
        _tooltip->SetSubtitle(T::GetName(region.MajorBiome()));
        _tooltip->SetButton(Inventory::ToCurrencyButtonText(T::_("항해"), _route->Price, _route->CurrencyType),
                            region.Role() == Shared::Region::Role::Urban ? region.Id : std::string(), onClick);
    }
    // The timer is settled first because it decides the rows: with a timer the gauge goes to row
    // 1, without one to row 0.
    _hasTimer = UpdateTimerLabel();
    if (_explored.Max > 0)
        _tooltip->SetInfo(_hasTimer ? 1 : 0, T::_("발견한 탐험지점"),
                          InfoTooltip::Gauge(_explored.Value, _explored.Max));
    if (!_tooltip->IsVisible())
        _tooltip->Show(LongEnough);
}

bool RouteInfoTooltip::UpdateTimerLabel() {
    constexpr double Minute = 60;
    // Only an island whose template has a lifetime, and which has some of it left, gets a timer.
    if (IsUnknownRegion() || !_route->Region.Template || _route->Region.Template->ExpiresIn <= 0)
        return false;
    const double left = _route->Region.RemaingTime();
    if (left <= 0)
        return false;
    _timeLabelUpdateAt = engine::RealTime() + Minute;
    // With 59 seconds left the text says that the island will soon be destroyed; from 60 on it
    // gives the duration.
    _tooltip->SetInfo(0, T::_("남은 수명"),
                      SyncString(left < Minute ? std::string(T::_("곧 파괴됨"))
                                               : L10N::TimedeltaFormatter::FormatTimedelta(left, 2, "min")));
    return true;
}

void RouteInfoTooltip::OnFrame() {
    // A false result also ends these updates, so nothing more is computed once the time has run
    // out.
    if (_hasTimer && IsVisible() && engine::RealTime() > _timeLabelUpdateAt)
        _hasTimer = UpdateTimerLabel();
}

void RouteInfoTooltip::OnClickButton() {
    // The action may open this tooltip for another island, which would replace _onClick while it
    // runs and _route with it. The copies keep both alive until the call is over.
    const auto onClick = _onClick;
    const RoutePtr route = _route;
    _tooltip->Hide();
    onClick(route);
}
