/*
 * Shows the island map on a full screen and turns taps on it into travel, revival or a place
 * shared with the tribe. OnFirstFrame builds the button lists and click handlers; TryOpen takes
 * over the shared MapContext and asks for the estate licenses, Opened subscribes to input and map
 * events, and Closed undoes that and offers the context to the minimap. What a tap means depends
 * on _worldOpenMode, which SetWorldOpenMode alone changes. For a warp or a revival the answered
 * costs go into _latestWarpholeCosts, and the labels, Warp and Revive all read them from there.
 */
#include "map/WorldMapGroup.h"

#include <algorithm>
#include <cmath>

#include "clans/ClanInfoPopup.h"
#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "gamedata/Regions.h"
#include "input/InputSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "map/MapActionButtonSelector.h"
#include "map/MapContext.h"
#include "map/MapSystem.h"
#include "map/MinimapGroup.h"
#include "map/WorldMapScaleInfo.h"
#include "map/indicators/AnnounceBalloon.h"
#include "map/indicators/IndicatorKinds.h"
#include "map/indicators/MapIndicators.h"
#include "messages/buildings/Cargo.h"
#include "net/Connections.h"
#include "net/Money.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerInfo.h"
#include "player/riding/Driver.h"
#include "social/PlayerInfoManager.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "ui/UIGaugeWithPercentage.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

using engine::Vec2;
using L10N::T;
using Logic::Map::IndicatorType;
using Shared::Economy::Currency;
using Shared::Estate::OwnerType;
using Shared::Region::Role;

REFLECT_MEMBER_ENUM(WorldMapGroup, ButtonType, WarpBack, WarpToPort, ReturnToHome, ReturnToPrivateEstate, ReturnToCamp,
                    ReturnToClanEstate, SharePosition)
REFLECT_COMPONENT(WorldMapGroup, UIBase,
                  FIELDS(_attachDock, _worldMapBG, _buttonContainer, _actionButtonBase, _actionButtonSelector,
                         _exploreGaugeElement, _indicatorLabel, _informationLabel, _scaleInfo, _warpCostIcon,
                         _defendingWarphole),
                  CALLS())

namespace {
constexpr float MessageTime = 3;  // seconds

// Reads the role of the current region at the time of the call, so a ValidFunc built on it gives a
// fresh answer whenever the buttons are updated.
bool IsOn(std::initializer_list<Role> roles) {
    return std::ranges::find(roles, Session::Region.Role()) != roles.end();
}

// Islands don't last for ever.
bool IsValidRegion(const std::optional<Messages::RegionTile>& point) {
    // A template with ExpiresIn of 0 or less has no end, so its remaining time does not count.
    // With ExpiresIn 3600 the region is still valid at 0 left and no longer at -1. A region
    // without a template is refused before the pointer is followed.
    if (!point)
        return false;
    const ExploreData::Region region(point->Region);
    return region.Template && (region.Template->ExpiresIn <= 0 || region.RemaingTime() >= 0);
}

bool CanSharePosition() {
    return PlayerBehavior::LocalPlayer && PlayerBehavior::LocalPlayer->HasClan();
}

Point2 TileOf(const MapIndicator& indicator) {
    return Point2(indicator.GetTile());
}

// The costs are kept in a std::map, which needs an order for its keys; a pair of ints brings one
// along.
std::pair<int, int> KeyOf(const Point2& tile) {
    return {tile.x, tile.y};
}

// Leaves the map, then goes.
std::function<void()> CloseAnd(void (*go)()) {
    // Takes a plain function pointer, so what is passed can't capture the screen that is closed
    // just before it runs.
    return [go] {
        UIBase::CloseAllUI();
        go();
    };
}

void WarpBack() {
    MapSystem::Instance().RequestWarpBackCost([](std::int64_t cost) {
        const auto& point = MapSystem::Instance().Points.LastReturnPoint;
        // Looked up when the cost arrives, not when the button was pressed, so the point may be
        // gone by now; then there is nothing to confirm.
        if (!point)
            return;
        const ExploreData::Region region(point->Region);
        UIManager::MessageBox()->ShowPayConfirm(
            cost, Currency::TStone, T::_("{0}{1:lv:}\n귀환했던 섬으로 워프합니다", region.Name, region.Level()),
            [](bool isOk) {
                if (!isOk)
                    return;
                UIBase::CloseAllUI();
                MapSystem::Instance().WarpBack();
            });
    });
}
}

std::string WorldMapGroup::ButtonInfo::Text() const {
    return T::GetName(Type);
}

// MakeButtonInfos looks at the region's role here, once, while the handlers below look up the
// action at the moment of the click.
void WorldMapGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    OnOpenSucceed.Add(*this, &WorldMapGroup::Opened);
    OnCloseSucceed.Add(*this, &WorldMapGroup::Closed);
    MakeButtonInfos();
    _actionButtons.SetBase(_actionButtonBase);
    _actionButtons.Init([this](SelectableButton& button) {
        // A button's place in the pool is the number of its group. It is worked out on the click
        // and then leads through _buttonIndexes to the action that UpdateButtons chose last, so
        // the handlers needn't be set again when the choice changes.
        const auto groupOf = [this, &button] { return static_cast<std::size_t>(_actionButtons.IndexOf(&button)); };
        button.Clicked.Add(*this, [this, groupOf] { Do(_buttonInfos[groupOf()][_buttonIndexes[groupOf()]]); });
        if (auto* more = button.Object().FindBelow("More")->Get<Selectable>())
            more->Clicked.Add(*this, [this, groupOf] { ShowAlternatives(groupOf()); });
    });
    // The index is a place in the whole list of the group, not a row number: ShowAlternatives adds
    // its rows under that index and stores the group in _buttonSelectorIndex.
    _actionButtonSelector->Selected.Add(
        *this, [this](int index) { Do(_buttonInfos[_buttonSelectorIndex][static_cast<std::size_t>(index)]); });
    auto& ground = engine::ui::EventListener::Get(*_worldMapBG);
    // A single tap on the ground matters only while a place to share is being chosen; a double tap
    // zooms in whatever the mode.
    ground.Clicked.Add(*this, [this](engine::SceneObject*) {
        if (_worldOpenMode == WorldOpenMode::SharePos)
            ShareTouchedPositionToClan();
    });
    ground.DoubleClicked.Add(*this, [this](engine::SceneObject*) { ZoomInSteps(); });
    _indicatorLabel->SetText(
        T::Format("{0} {1}  [icon=icon_map_otherplayer] {2}  [icon=icon_map_house] {3}  [icon=icon_map_port] {4}  "
                  "[FF6A00][icon=icon_map_bonfire][-] {5}",
                  UIExtension::ToEncodedColor("[icon=icon_map_myplayer]", PresetColor::UIPaleRed), T::_("내 위치"),
                  T::_("다른 유저"), T::_("숙소"), T::_("항구"), T::_("모닥불")));
    // Without a question the legend set above is what shows.
    SetInformationLabel({});
    AddInteractionHandler();
}

// Fills one list per button, in order of preference: UpdateButtons puts the first valid action on
// the button and leaves the other valid ones to "More". The order of the entries therefore decides
// what the player sees first.
void WorldMapGroup::MakeButtonInfos() {
    using enum ButtonType;
    const MapSystem& map = MapSystem::Instance();
    const ButtonInfo warpBack{WarpBack, "icon_map_warphole", &::WarpBack, [&map] {
                                  return IsOn({Role::Rural, Role::Urban}) && IsValidRegion(map.Points.LastReturnPoint);
                              }};
    const ButtonInfo warpToPort{WarpToPort, "icon_map_port", CloseAnd([] { MapSystem::Instance().WarpToPort(); }),
                                [&map] {
                                    return IsOn({Role::Rural, Role::Outpost, Role::Urban}) &&
                                           map.GetPOICount(Shared::System::PointOfInterest::Port) > 0;
                                }};
    const auto isAfterTheBeginning = [] { return IsOn({Role::Rural, Role::Risky, Role::Outpost, Role::Urban}); };
    const ButtonInfo toHome{ReturnToHome, "icon_house", CloseAnd([] { MapSystem::Instance().ReturnToHome(); }),
                            isAfterTheBeginning};
    // The license is read through this whenever the check runs, so the answer that TryOpen waits
    // for takes effect without building the lists again.
    const ButtonInfo toEstate{ReturnToPrivateEstate, "icon_map_wall", CloseAnd(&EstateSystem::ReturnToEstate),
                              [this, isAfterTheBeginning] { return isAfterTheBeginning() && _estateLicenses.Private; }};
    const ButtonInfo toCamp{ReturnToCamp, "icon_map_base", CloseAnd([] { MapSystem::Instance().ReturnToCamp(); }),
                            [&map] {
                                return IsOn({Role::Risky, Role::Safehouse}) && IsValidRegion(map.Points.CampPoint);
                            }};
    const ButtonInfo toClan{
        ReturnToClanEstate, "icon_map_clan_building", CloseAnd([] {
            // The clan is taken from the player at the click, as he may have joined another since
            // the list was made.
            if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
                EstateSystem::VisitEstate(OwnerType::ClanEstate, player->Clan.ClanId, {});
        }),
        [this, isAfterTheBeginning] { return isAfterTheBeginning() && _estateLicenses.ClanEstate; }};
    _buttonInfos[0] = {toHome};
    // On a Risky island warpBack and warpToPort fail their check of the role, so a valid camp
    // point puts toCamp on the button, with the licensed estates behind "More". For a role named
    // in none of these branches the list stays empty and the button is hidden.
    if (IsOn({Role::Rural, Role::Risky, Role::Urban}))
        _buttonInfos[1] = {warpBack, warpToPort, toCamp, toClan, toEstate};
    else if (IsOn({Role::Outpost}))
        _buttonInfos[1] = {warpToPort, toClan, toEstate, toCamp};
    else if (IsOn({Role::Safehouse}))
        _buttonInfos[1] = {toCamp};
    // This one doesn't leave the map. It changes the mode, and the next tap on the ground or on an
    // indicator picks the place.
    _buttonInfos[2] = {
        {SharePosition, "icon_map_pinpoint", [this] { SetWorldOpenMode(WorldOpenMode::SharePos); }, &CanSharePosition}};
}

void WorldMapGroup::AddInteractionHandler() {
    using InteractionData::Interaction;
    auto& interactions = InteractionSystem::Instance();
    // The finder offers actions that need no object: the port by the role of the island, and a
    // warp while the player stands on an estate that he owns himself.
    interactions.RegisterContextActionFinder([](InteractionSystem::Actions& actions) {
        if (IsOn({Role::Rural, Role::Outpost, Role::Urban}))
            actions.emplace_back(Interaction::WarpToPort);
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        const auto estate = player ? EstateSystem::GetEstateInfo(player->CurrentTile) : nullptr;
        if (estate && estate->License().OwnerId == player->EntityId)
            actions.emplace_back(Interaction::Warp);
    });
    interactions.AddInteractionHandler(Interaction::WarpToPort,
                                       [](const InteractionObject&) { MapSystem::Instance().WarpToPort(); });
    // Serves two ways in. Without a target, as from the player's own estate, the map opens with no
    // entry warphole; with a warphole the server is asked first and its tile becomes the entry.
    // The handler is held by InteractionSystem, so it keeps a Ref and tests it before use.
    interactions.AddInteractionHandler(Interaction::Warp, [self = engine::Ref(this)](const InteractionObject& target) {
        const ImmovableBase* warphole = target.ImmovableTarget();
        if (!target.Target() && self)
            self->OpenForWarp({});
        // Also null for a target that isn't immovable; nothing happens then.
        if (!warphole)
            return;
        // The map opens on OK alone. The tile is copied into the handler, because the warphole
        // itself may be gone when the answer comes.
        Connections::Frontend()
            .Ask(Messages::IsWarpholeAvailable{warphole->EntityId, warphole->WorldTile})
            .On<Messages::OK>([self, tile = warphole->WorldTile](const Messages::OK&) {
                if (self)
                    self->OpenForWarp(tile);
            });
    });
}

bool WorldMapGroup::TryOpen() {
    if (!MapContext::HasInstance())
        return false;
    // There is one map context, shared with the minimap; from here until Closed it hangs in this
    // screen's dock.
    MapContext::Instance()->Attach(true, *_attachDock);
    PlaceMap();
    _buttonContainer->SetActive(false);  // until it is known where the player may go
    // This answer is what shows the buttons: until it comes, the container stays hidden. The
    // screen may be gone by then, hence the Ref.
    EstateSystem::GetEstateLicenses([self = engine::Ref(this)](const Messages::EstateLicenses& licenses) {
        if (!self)
            return;
        self->_estateLicenses = licenses;
        self->UpdateButtons();
    });
    return UIBase::TryOpen();
}

void WorldMapGroup::Opened() {
    MapContext& map = *MapContext::Instance();
    // The exchange empties the wish as it is used, so the opening after this one centres on the
    // player again.
    if (_openFocusPosition)
        map.FocusToTilePostion(*std::exchange(_openFocusPosition, {}));
    else if (PlayerBehavior::LocalPlayer)
        map.FocusToTilePostion(TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition()));
    // What is subscribed from here on is registered under this object and taken off again in
    // Closed. A new subscription needs its counterpart there, or the closed map would go on
    // reacting and the next opening would subscribe once more.
    auto& input = InputSystem::Instance();
    input.On(InputCommand::GesturePanning, *this,
             [this](const InputCommandMessage& message) { OnGesturePanningProcess(message); });
    input.On(InputCommand::GestureZoom, *this,
             [this](const InputCommandMessage& message) { OnGestureZoomProcess(message); });
    MapSystem::Instance().ExploredPOIsUpdated.Add(*this, &WorldMapGroup::UpdateExploredPOIs);
    MapIndicators::Instance()->IndicatorClicked.Add(*this, &WorldMapGroup::OnClickIndicator);
    map.ScaleChanged.Add(*this, &WorldMapGroup::RefreshScaleInfo);
    // The events report later changes only, so the gauge and the ruler are filled once by hand.
    UpdateExploredPOIs();
    RefreshScaleInfo();
}

void WorldMapGroup::Closed() {
    if (auto* minimap = UIManager::FindScript<MinimapGroup>())
        minimap->AttachMapContext();
    // The indicators are shared and outlast the closing. Going back to None removes the price
    // labels and the circles and shows the hidden types again.
    SetWorldOpenMode(WorldOpenMode::None);
    auto& input = InputSystem::Instance();
    input.Off(InputCommand::GesturePanning, *this);
    input.Off(InputCommand::GestureZoom, *this);
    MapSystem::Instance().ExploredPOIsUpdated.Remove(*this);
    // The map may already have been taken down when the screen closes, so both of its parts are
    // asked for before they are touched.
    if (MapIndicators::HasInstance()) {
        MapIndicators::Instance()->HideToolTipLabel();
        MapIndicators::Instance()->IndicatorClicked.Remove(*this);
    }
    if (MapContext::HasInstance())
        MapContext::Instance()->ScaleChanged.Remove(*this);
}

// The buttons.

// Who is dead can't travel: his body would be carried there.
void WorldMapGroup::UpdateButtons() {
    // Called from the license answer alone, so the player's life and the mode are judged as they
    // are at that moment. A missing player counts as able to travel.
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const bool canTravel = (!player || player->IsAlive()) && _worldOpenMode != WorldOpenMode::Revive;
    _buttonContainer->SetActive(canTravel);
    if (!canTravel)
        return;
    // One pooled button per group, so that button i and _buttonInfos[i] belong together. A group
    // with nothing to offer keeps its button, switched off, because removing it would shift the
    // numbers.
    _actionButtons.Set(static_cast<int>(GroupCount));
    for (std::size_t group = 0; group < GroupCount; ++group) {
        std::vector<std::size_t> valid;
        for (std::size_t i = 0; i < _buttonInfos[group].size(); ++i)
            if (_buttonInfos[group][i].ValidFunc())
                valid.push_back(i);
        SelectableButton& button = *_actionButtons[static_cast<int>(group)];
        button.Object().SetActive(!valid.empty());
        if (valid.empty())
            continue;
        // On a Rural island without a return point, but with a known port and a clan estate, the
        // valid indexes are 1 and 3: warpToPort goes on the button, and "More" shows because
        // toClan is left.
        _buttonIndexes[group] = valid.front();
        const ButtonInfo& shown = _buttonInfos[group][valid.front()];
        button.SetText(engine::Concat("[icon=", shown.Icon, "] ", shown.Text()));
        button.Object().FindBelow("More")->SetActive(valid.size() > 1);
    }
    // Must come after the loop, since the layout skips the buttons that were switched off there.
    PlaceButtons();
}

// One above the other, with what has been explored on top.
void WorldMapGroup::PlaceButtons() {
    constexpr float Margin = 12;
    float top = 0;
    for (const SelectableButton* button : _actionButtons) {
        if (!button->Object().OwnActive())
            continue;
        const auto height = static_cast<float>(_actionButtonBase->Widget()->Height());
        // Positions are centres, so half a height is added. With three buttons 60 high the centres
        // lie at 30, 102 and 174, top ends at 216 and the gauge sits at 222. With one of them off,
        // the other two are at 30 and 102 and the gauge at 150.
        button->Place().SetLocalPosition({_actionButtonBase->Place().LocalPosition().x, top + height / 2, 0});
        top += height + Margin;
    }
    auto* gauge = _exploreGaugeElement->Object().Get<engine::ui::Widget>();
    UIUtility::SetPosition(*gauge, {0, top + Margin / 2, 0}, {1, 0});
}

void WorldMapGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // While it is closed there is nothing to do: TryOpen places the map anew and UpdateButtons the
    // buttons.
    if (!IsOpened())
        return;
    PlaceMap();
    PlaceButtons();
}

// The title lies above the map, and upright all buttons lie below it.
void WorldMapGroup::PlaceMap() {
    _attachDock->Place().SetLocalPosition({0, UIManager::IsPortrait ? 80 : -40, 0});
}

void WorldMapGroup::Do(const ButtonInfo& action) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Driver* driver = player ? player->Driver() : nullptr;
    // A mount or vehicle can forbid warping, and that holds for all actions here but sharing,
    // which moves nobody.
    if (action.Type != ButtonType::SharePosition && driver && !driver->IsWarpAllowed())
        return UIManager::SystemMsg(T::_("탑승 중에는 사용할 수 없습니다"), MessageTime);
    // The action is a reference into _buttonInfos. The copy keeps the closure and its captures
    // alive until the call is over, whatever the call does to the screen.
    const auto function = action.Function;
    function();
}

void WorldMapGroup::ShowAlternatives(std::size_t group) {
    // Has to be set before a row can be picked, as the Selected handler and GetButtonTransform
    // find the group by it.
    _buttonSelectorIndex = group;
    const auto& actions = _buttonInfos[group];
    _actionButtonSelector->BeginLoad();
    // Validity is checked again here, because it may have changed since UpdateButtons, for
    // instance when a region has run out. The action already on the button is left out.
    for (std::size_t i = 0; i < actions.size(); ++i)
        if (i != _buttonIndexes[group] && actions[i].ValidFunc())
            _actionButtonSelector->Add(static_cast<int>(i), actions[i].Icon, actions[i].Text());
    _actionButtonSelector->EndLoad();
    SelectableButton& button = *_actionButtons[static_cast<int>(group)];
    // The place is set by hand after Show: the selector's lower right corner goes 8 units above
    // the upper right corner of the button.
    _actionButtonSelector->AutoPosition = false;
    _actionButtonSelector->Show(Vec2(0));
    UIUtility::SetPosition(_actionButtonSelector->Widget(),
                           UIUtility::GetPosition(*button.Widget(), {1, 1}) + engine::Vec3(0, 8, 0), {1, 0});
}

engine::SceneObject* WorldMapGroup::GetButtonTransform(ButtonType type) const {
    engine::SceneObject* way = nullptr;  // to what no button shows now
    // The pool is empty until UpdateButtons has run, so its count limits the loop as well.
    for (std::size_t group = 0; group < GroupCount && group < static_cast<std::size_t>(_actionButtons.Count());
         ++group) {
        const auto& actions = _buttonInfos[group];
        const auto found = std::ranges::find(actions, type, &ButtonInfo::Type);
        engine::SceneObject& button = _actionButtons[static_cast<int>(group)]->Object();
        if (found == actions.end() || !button.IsActive())
            continue;
        const auto index = static_cast<std::size_t>(found - actions.begin());
        // Prefers the row of the open list. If the selector has no row for this index, the search
        // goes on with the button itself and then with its "More", behind which the action waits.
        if (group == _buttonSelectorIndex)
            if (engine::SceneObject* row = _actionButtonSelector->Get(static_cast<int>(index)))
                return row;
        if (index == _buttonIndexes[group])
            return &button;
        way = button.FindBelow("More");
    }
    return way;
}

// What the player is asked for.

void WorldMapGroup::OpenForWarp(std::optional<Point2> tile) {
    Open();
    // Set before the mode, because the costs that the mode asks for are shown without the warphole
    // the player enters by.
    _warpEntryTile = tile;
    SetWorldOpenMode(WorldOpenMode::Warp);
}

void WorldMapGroup::OpenForRevive() {
    Open();
    // An entry left from an earlier warp would keep that warphole from being marked for the
    // revival.
    _warpEntryTile.reset();
    SetWorldOpenMode(WorldOpenMode::Revive);
}

void WorldMapGroup::OpenForAnnounceBalloon(AnnounceType type, const Vec2& tile, const std::string& entityId) {
    PlayerInfoManager::RequestPlayerInfo(entityId,
                                         [self = engine::Ref(this), type, tile](const Player::PlayerInfo& info) {
                                             if (!self || !info.Valid || !MapIndicators::HasInstance())
                                                 return;
                                             MapIndicators::Instance()->AddAnnounceBalloon(type, tile, info);
                                             // Opened takes its focus from here, so it has to be
                                             // set before Open.
                                             self->_openFocusPosition = tile;
                                             self->Open();
                                         });
}

void WorldMapGroup::SetWorldOpenMode(WorldOpenMode mode) {
    // The mode is stored even when there are no indicators to adapt. Setting the same mode again
    // does nothing, so it neither asks for the costs nor zooms a second time.
    if (std::exchange(_worldOpenMode, mode) == mode || !MapIndicators::HasInstance())
        return;
    MapIndicators& indicators = *MapIndicators::Instance();
    // First everything that an earlier mode may have left is cleared, then the new mode builds on
    // that; so a change between any two modes needs no steps of its own.
    for (const MapIndicator* warphole : indicators.Indicators(IndicatorType::Warphole))
        indicators.RemoveAreaEffectIndicator(*warphole);
    indicators.ClearIndicatorLabels();
    indicators.HideTypesClear();
    const bool asksForWarphole = mode == WorldOpenMode::Warp || mode == WorldOpenMode::Revive;
    MapContext::Instance()->ShowPosLabel(!asksForWarphole);
    if (!asksForWarphole)
        return SetInformationLabel(mode == WorldOpenMode::SharePos ? T::_("공유할 위치를 선택하세요.")
                                                                   : std::string_view());
    // Leaves docks, warpholes, POIBiocom and the player himself on the map and hides the other
    // types, so that little besides the possible goals can be tapped.
    for (int i = 0; i < static_cast<int>(IndicatorType::Count); ++i) {
        const auto type = static_cast<IndicatorType>(i);
        indicators.Hide(type, type != IndicatorType::Dock && type != IndicatorType::Warphole &&
                                  type != IndicatorType::POIBiocom && type != IndicatorType::LocalPlayer);
    }
    SetMapForWarp(mode == WorldOpenMode::Warp ? T::_("진입할 워프홀을 선택하세요.")
                                              : T::_("부활할 워프홀을 선택하세요."));
}

// The question and the legend exclude each other: an empty text hides the question and brings the
// legend back.
void WorldMapGroup::SetInformationLabel(std::string_view text) {
    _informationLabel->SetText(text);
    _informationLabel->Object().SetActive(!text.empty());
    _indicatorLabel->Object().SetActive(text.empty());
}

void WorldMapGroup::SetMapForWarp(std::string_view question) {
    MapContext::Instance()->ZoomForWarp();
    SetInformationLabel(question);
    Connections::Frontend()
        .Ask(Messages::GetWarpCosts{})
        .On<Messages::WarpCosts>(*this, [this](const Messages::WarpCosts& message) {
            // One cost or none means there is nowhere else to go. The player is told so, but the
            // answer is still stored and shown.
            if (message.Costs.size() <= 1)
                UIManager::SystemMsg(T::_("워프하려면 워프홀을 두 곳 이상 찾아야 합니다."), MessageTime);
            // Emptied first, or warpholes missing from this answer would keep the price of an
            // earlier one.
            _latestWarpholeCosts.clear();
            for (const Messages::WarpCost& cost : message.Costs)
                _latestWarpholeCosts[KeyOf(cost.Tile)] = cost;
            ShowWarpCosts();
        });
}

// Those of the last answer.
void WorldMapGroup::ShowWarpCosts() {
    constexpr float Radius = 32;
    // The answer may come after the player has left the mode, and UpdateExploredPOIs calls this in
    // every mode.
    if (_worldOpenMode != WorldOpenMode::Warp && _worldOpenMode != WorldOpenMode::Revive)
        return;
    const engine::Color& color =
        _worldOpenMode == WorldOpenMode::Warp ? PresetColor::UIDarkOrange : PresetColor::UILightGreen;
    MapIndicators& indicators = *MapIndicators::Instance();
    indicators.ClearIndicatorLabels();
    for (MapIndicator* warphole : indicators.Indicators(IndicatorType::Warphole)) {
        const Point2 tile = TileOf(*warphole);
        const auto cost = _latestWarpholeCosts.find(KeyOf(tile));
        // Without a cost in the last answer a warphole stays unmarked, and so does the entry. An
        // empty _warpEntryTile equals no tile, so it excludes none.
        if (cost == _latestWarpholeCosts.end() || tile == _warpEntryTile)
            continue;
        if (cost->second.Prohibited) {
            indicators.AddIndicatorLabel(*warphole, _defendingWarphole, T::_("사용 불가"));
            continue;
        }
        indicators.AddIndicatorLabel(*warphole, _warpCostIcon, std::to_string(cost->second.Cost));
        indicators.AddAreaEffectIndicator(*warphole, color, Radius, 0, true);
    }
}

void WorldMapGroup::OnClickIndicator(MapIndicator& indicator) {
    const bool isWarphole = indicator.Type == IndicatorType::Warphole;
    // While sharing, an indicator counts as the ground beneath it, so a place that is covered by
    // one can be chosen too.
    if (_worldOpenMode == WorldOpenMode::SharePos)
        ShareTouchedPositionToClan();
    else if (_worldOpenMode == WorldOpenMode::Warp && isWarphole)
        Warp(TileOf(indicator));
    else if (_worldOpenMode == WorldOpenMode::Revive && isWarphole)
        Revive(TileOf(indicator));
    else if (const auto* flag = dynamic_cast<MapFlagIndicator*>(&indicator);
             flag && _worldOpenMode == WorldOpenMode::None)
        ClanSystem::GetClanInfo(flag->ClanId(), [](const ClanSystem::ClanPtr& clan) {
            if (clan && !clan->Id.empty())
                UI::ClanInfoPopup::Open(clan, false);
        });
}

void WorldMapGroup::Warp(const Point2& tile) {
    const auto cost = _latestWarpholeCosts.find(KeyOf(tile));
    // The same test as in ShowWarpCosts, so a tap on an unmarked warphole is ignored.
    if (cost == _latestWarpholeCosts.end() || tile == _warpEntryTile)
        return;
    if (cost->second.Prohibited)
        return UIManager::SystemMsg(T::_("전쟁 기간이거나 점령되지 않은 화물 워프홀은 이용할 수 없습니다"),
                                    MessageTime);
    UIManager::MessageBox()->ShowPayConfirm(cost->second.Cost, Currency::TStone, T::_("<em>워프</em> 하시겠습니까?"),
                                            [tile](bool isOk) {
                                                if (!isOk)
                                                    return;
                                                UIBase::CloseAllUI();
                                                MapSystem::Instance().Warp(tile);
                                            });
}

void WorldMapGroup::Revive(const Point2& tile) {
    const auto cost = _latestWarpholeCosts.find(KeyOf(tile));
    if (cost == _latestWarpholeCosts.end())
        return;
    UIManager::MessageBox()->ShowPayConfirm(
        cost->second.Cost, Currency::TStone,
        T::_("지금 부활하면 아이템을 잃을 수 있습니다.\n(상점에서 구매한 아이템 포함)\n<em>부활</em> 하시겠습니까?"),
        [tile](bool isOk) {
            if (!isOk)
                return;
            UIBase::CloseAllUI();
            PlayerController::Instance()->ResurrectionRequest(tile);
        });
}

void WorldMapGroup::ShareTouchedPositionToClan() {
    // He may have left the clan since the button was shown; the mode ends then without a question.
    if (!CanSharePosition())
        return SetWorldOpenMode(WorldOpenMode::None);
    // Read before the box opens, since the tap that answers it would replace LastPosition.
    // Rounding goes to the nearest tile, so 10.6 becomes 11; in the default mode halves go to the
    // even one, 10.5 to 10 and 11.5 to 12.
    const Vec2 touched = MapContext::Instance()->ScreenPosToTilePos(engine::ui::TouchRouter::LastPosition);
    const Point2 tile(static_cast<int>(std::nearbyint(touched.x)), static_cast<int>(std::nearbyint(touched.y)));
    UIManager::MessageBox()->Show(T::_("선택한 위치를 부족에게 공유하시겠습니까?"), [self = engine::Ref(this),
                                                                                     tile](bool isOk) {
        if (isOk) {
            SocialSystem::Instance().Ping(Shared::Chat::ChannelType::Clan, Session::Region.Id, tile);
            // The ping goes to the clan's channel, while this puts the player's own balloon on his
            // map once his info is there.
            PlayerInfoManager::RequestPlayerInfo(Session::PlayerId, [tile](const Player::PlayerInfo& info) {
                if (info.Valid && MapIndicators::HasInstance())
                    MapIndicators::Instance()->AddAnnounceBalloon(AnnounceType::SharePinPoint, tile.ToVector2(), info);
            });
        }
        // Yes or no, one question ends the sharing; for another place the button has to be pressed
        // again.
        if (self)
            self->SetWorldOpenMode(WorldOpenMode::None);
    });
}

// The view.

void WorldMapGroup::UpdateExploredPOIs() {
    const auto& map = MapSystem::Instance();
    using POI = Shared::System::PointOfInterest;
    // Cargo warpholes and craters count as finds too. With 3 warpholes, 1 cargo warphole and 2
    // craters found, and totals of 10 and 5, the gauge stands at 6 of 15.
    const int found =
        map.GetPOICount(POI::Warphole) + map.GetPOICount(POI::CargoWarphole) + map.GetPOICount(POI::Crater);
    const int total = map.EntireWarpholeCount() + map.EntireCraterCount();
    if (total < 1)
        _exploreGaugeElement->Deactivate();
    else
        _exploreGaugeElement->SetTitle(T::_("발견한 탐험지점")).SetGauge(found, total);
    ShowWarpCosts();  // their places are marked anew after a cut line
}

void WorldMapGroup::RefreshScaleInfo() {
    constexpr float UnitsPerMeter = 100;
    // Gives the length of the island's side in metres; divided by the size of the map it becomes
    // metres per pixel at zoom 1. With 1000 tiles of 200 units that is 2000 m, and on a map 1000
    // wide 2 m per pixel.
    const auto meters = static_cast<float>(TerrainMeta::TileCount * TerrainA6::SingleTileSize) / UnitsPerMeter;
    _scaleInfo->Refresh(MapContext::Instance()->CurrentZoomScale(), meters / MapContext::WorldMapSize);
}

void WorldMapGroup::OnGesturePanningProcess(const InputCommandMessage& message) {
    MapContext& map = *MapContext::Instance();
    // The movement is scaled by the UI root's factor before it is added to the offset, so that the
    // map keeps pace with the finger at different resolutions.
    map.Focus(map.Offset() + Vec2(message.GestureVector) * UIManager::Instance()->UIRoot()->PixelSizeAdjustment());
    InputSystem::Instance().Gesture().NotifyGestureProcessed();
}

void WorldMapGroup::OnGestureZoomProcess(const InputCommandMessage& message) {
    // The z of the gesture is the change of zoom, its x and y the point to zoom at.
    MapContext::Instance()->Zoom(message.GestureVector.z, Vec2(message.GestureVector));
    auto& input = InputSystem::Instance();
    input.Gesture().NotifyGestureProcessed();
    input.StopPropagation();
}

void WorldMapGroup::ZoomInSteps() {
    MapContext& map = *MapContext::Instance();
    const float scale = map.CurrentZoomScale();
    // Goes up to the next multiple of 0.5, and Zoom takes the difference. From 1.3 it is
    // floor(3.6) * 0.5 = 1.5, so 0.2 is added; from exactly 1.5 it goes on to 2.
    map.Zoom(std::floor((scale + 0.5f) * 2) * 0.5f - scale, engine::ui::TouchRouter::LastPosition);
}
