/*
 * Owns the markers on the map from pool to release and places them anew each frame.
 * `GetOrAddIndicator` takes a marker from the pool of its class, and `Release` strips its circle
 * and labels before handing it back. `OnLateFrame` runs in a fixed order: markers update
 * themselves, invalid ones go, the rest are hidden or placed, overlapping ones move apart, and
 * then circles, labels and balloons follow. Map, clan, level, chat and mission events feed in
 * through the handlers bound in `OnAwake` and `OnFirstFrame`.
 */
#include "map/indicators/MapIndicators.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Widget.h"
#include "factions/MissionToDo.h"
#include "gamedata/Factions.h"
#include "map/MapContext.h"
#include "map/MapPositionParser.h"
#include "map/indicators/AnnounceBalloon.h"
#include "map/indicators/IndicatorAddons.h"
#include "map/indicators/MarkSpread.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "progression/StatisticsSystem.h"
#include "progression/ToDoListSystem.h"
#include "social/Conversation.h"
#include "social/PlayerInfoManager.h"
#include "social/SocialSystem.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "world/TerrainA6.h"

using engine::Vec2;

REFLECT_COMPONENT(MapIndicators, engine::Component,
                  FIELDS(_areaEffectIndicator, _indicatorLabel, _fadeOutTooltipLabel, _balloonContainer), CALLS())

namespace {
// In tiles from the player.
constexpr float MinimapReach = 48;
constexpr float RevealReach = 9;

constexpr float MinimapScale = 0.75f;  // of markers

// How far markers may lie from the middle of the map, in units of the interface.
struct Limits {
    float Right, Up, Left, Down;
};

// `lower` is a distance, given as a positive number: -90 with a lower limit of 55 becomes -55.
float Kept(float away, float lower, float upper) {
    return std::clamp(away, -lower, upper);
}

// Clamps the two axes separately, so a far marker slides along a rectangle. With the centre at
// (10, 0) and the minimap's limits, (200, -90) is (190, -90) away, is cut to (75, -55) and lands
// at (85, -55).
Vec2 StickToBoundary(const Vec2& position, const Vec2& center, const Limits& limits) {
    const Vec2 away = position - center;
    return center + Vec2(Kept(away.x, limits.Left, limits.Right), Kept(away.y, limits.Down, limits.Up));
}

// Tells people and companions from places. `MakeRoom` settles the places first and lets these give
// way to them.
bool Moves(const MapIndicator& indicator) {
    using Logic::Map::IndicatorType;
    return indicator.Type == IndicatorType::LocalPlayer || indicator.Type == IndicatorType::Player ||
           indicator.Type == IndicatorType::Pet || indicator.Type == IndicatorType::GuideDog;
}

void EnableTouch(const MapIndicator& indicator, bool isEnabled) {
    if (auto* box = indicator.Object().Get<engine::ui::HitBox>())
        box->SetEnabled(isEnabled);
}
}

void MapIndicators::OnAwake() {
    for (MapIndicator* indicator : Object().GetAllInChildren<MapIndicator>(true)) {
        // Pools are held by pointer, so the addresses that `PoolOf` returns stay good when the
        // vector grows.
        auto& pool = *_pools.emplace_back(std::make_unique<Pool>());
        pool.SetBase(indicator);
        pool.Init([this](MapIndicator& made) {
            // The object that was hit is ignored, because `OnClick` looks for the nearest marker
            // itself.
            engine::ui::EventListener::Get(made.Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
                OnClick();
            });
        });
    }
    _areaEffectIndicators.SetBase(_areaEffectIndicator);
    _areaEffectIndicators.Init();
    _indicatorLabels.SetBase(_indicatorLabel);
    _indicatorLabels.Init();
    // Everything is released before a reconnect, so no marker of the old session stays behind.
    Session::PreReconnect.Add(*this, [this] { RemoveWhere([](const MapIndicator&) { return true; }); });
}

void MapIndicators::OnFirstFrame() {
    using Refresh = MapIndicator::Refresh;
    MapContext& map = *MapContext::Instance();
    map.ScaleChanged.Add(*this, &MapIndicators::UpdateZoom);
    map.Attached.Add(*this, &MapIndicators::OnAttached);
    // Applies the present map mode at once instead of waiting for the next `Attached`.
    OnAttached();
    _balloonContainer->TileToMapPosition = [](const Vec2& tile) {
        // The balloons keep this function, so it has to cope with a time when there is no map.
        return MapContext::HasInstance() ? MapContext::Instance()->TileToMapPosition(tile, true) : Vec2(0);
    };
    _balloonContainer->TileToHumanePosition = [](const Vec2& tile) {
        return MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(tile, false));
    };

    ClanSystem::Instance().ClanInfoUpdated.Add(*this, [this] { BroadcastRefresh(Refresh::ClanInfoUpdated); });
    if (PlayerManager::HasInstance())
        PlayerManager::Instance()->PlayerClanChanged.Add(
            *this, [this](PlayerBehavior&) { BroadcastRefresh(Refresh::PlayerClanChanged); });
    StatisticsSystem::Instance().LevelChanged.Add(*this, [this](int, int) { BroadcastRefresh(Refresh::LevelChanged); });

    SocialSystem::Instance().ChatAdded.Add(*this, &MapIndicators::ParseAnnouncePosition);
    ChatData::Conversation::MessagesUpdated.Add(*this, [this](const ChatData::Conversation& conversation) {
        // Looks at the newest message alone; `back()` on an empty list would be undefined.
        if (!conversation.Messages.empty())
            ParseAnnouncePosition(conversation.Messages.back());
    });
    auto& todos = ToDoListSystem::Instance();
    todos.Added.Add(*this, [this](const ToDoCollection& collection, bool) { ShowMissions(collection, true); });
    todos.Removed.Add(*this, [this](const ToDoCollection& collection, bool) { ShowMissions(collection, false); });
}

// Compares the exact class of each template, so a derived class needs a template of its own. If
// two templates share a class, the first one found serves.
MapIndicators::Pool* MapIndicators::PoolOf(const std::type_info& kind) {
    const auto found = std::ranges::find_if(_pools, [&](const auto& pool) {
        const MapIndicator* base = pool->BaseObject() ? pool->BaseObject()->template Get<MapIndicator>() : nullptr;
        return base && typeid(*base) == kind;
    });
    return found == _pools.end() ? nullptr : found->get();
}

MapIndicator* MapIndicators::Get(const std::string& id, IndicatorType type) {
    if (!HasInstance())
        return nullptr;
    for (const auto& indicator : Instance()->_indicators)
        if (indicator && indicator->Type == type && indicator->Id == id)
            return indicator;
    return nullptr;
}

std::vector<MapIndicator*> MapIndicators::Indicators(IndicatorType type) const {
    std::vector<MapIndicator*> found;
    for (const auto& indicator : _indicators)
        if (indicator && indicator->Type == type)
            found.push_back(indicator);
    return found;
}

// Id and type together identify a marker. One that is known under both but has another class is
// released and made anew, since the caller expects the class it asked for. Returns null if no
// template fits. `type` must not be `Invalid`: its -1 would index outside `_hideTypes`.
MapIndicator* MapIndicators::GetOrAddIndicator(const std::type_info& kind, const std::string& id, IndicatorType type) {
    if (MapIndicator* known = Get(id, type)) {
        if (typeid(*known) == kind)
            return known;
        Remove(id, type);
    }
    Pool* pool = PoolOf(kind);
    MapIndicator* added = pool ? pool->Add() : nullptr;
    if (!added)
        return nullptr;
    added->Id = id;
    added->Type = type;
    // Clears all hide flags, so it has to run before the flag for the type is set below.
    added->OnInitialized();
    added->ToggleHideFlag(HideFlag::Type, _hideTypes[static_cast<std::size_t>(type)]);
    EnableTouch(*added, MapContext::HasInstance() && MapContext::Instance()->IsWorldMapMode());
    _indicators.emplace_back(added);
    return added;
}

// Leaves the entry in `_indicators` alone; `RemoveWhere` erases it.
void MapIndicators::Release(MapIndicator& indicator) {
    // Listeners are told first, while the marker still has its target and tooltip.
    Released(indicator);
    RemoveAreaEffectIndicator(indicator);
    // Backwards, so that removing one label does not shift those still to be looked at.
    for (int i = _indicatorLabels.Count() - 1; i >= 0; --i)
        if (_indicatorLabels[i]->Indicator.Get() == &indicator)
            _indicatorLabels.Remove(i);
    _fadeOutTooltipLabel->Forget(indicator);
    indicator.OnInitialized();  // lets go of what it has followed
    if (Pool* pool = PoolOf(typeid(indicator)))
        pool->Remove(pool->IndexOf(&indicator));
}

template <class Matches>
void MapIndicators::RemoveWhere(Matches matches) {
    std::erase_if(_indicators, [&](const engine::Ref<MapIndicator>& indicator) {
        // Entries whose marker no longer exists give true here and are swept out too, whatever
        // `matches` would say.
        if (!indicator || !matches(*indicator))
            return !indicator;
        // Runs in the middle of `erase_if`, so a handler of `Released` must not add or remove
        // markers.
        Release(*indicator);
        return true;
    });
}

void MapIndicators::Remove(const std::string& id, IndicatorType type) {
    if (HasInstance())
        Instance()->RemoveWhere(
            [&](const MapIndicator& indicator) { return indicator.Type == type && indicator.Id == id; });
}

void MapIndicators::Remove(IndicatorType type) {
    if (HasInstance())
        Instance()->RemoveWhere([type](const MapIndicator& indicator) { return indicator.Type == type; });
}

void MapIndicators::Hide(IndicatorType type, bool hide) {
    // Remembered per type, so that a marker added later starts out hidden as well.
    _hideTypes[static_cast<std::size_t>(type)] = hide;
    for (MapIndicator* indicator : Indicators(type))
        indicator->ToggleHideFlag(HideFlag::Type, hide);
}

void MapIndicators::HideTypesClear() {
    _hideTypes.fill(false);
    for (const auto& indicator : _indicators)
        if (indicator)
            indicator->ToggleHideFlag(HideFlag::Type, false);
}

void MapIndicators::OnLateFrame() {
    if (!MapContext::HasInstance() || !PlayerBehavior::LocalPlayer)
        return;
    const MapContext& map = *MapContext::Instance();
    const Vec2 player = TerrainA6::ClientPositionToTilePosition(PlayerBehavior::LocalPlayer->CurrentPosition());
    // Comes before circles and labels, since these copy the markers' final positions and would
    // otherwise lag a frame behind.
    UpdateIndicators(player);
    for (int i = _areaEffectIndicators.Count() - 1; i >= 0; --i) {
        // `Check` guards `Follow`, which uses the marker without testing it. A circle that fails
        // is given back: its marker is gone, or the player is too far away.
        if (_areaEffectIndicators[i]->Check(player))
            _areaEffectIndicators[i]->Follow(map);
        else
            _areaEffectIndicators.Remove(i);
    }
    for (IndicatorLabel* label : _indicatorLabels)
        label->Follow();
    _balloonContainer->UpdatePosition();
}

void MapIndicators::UpdateIndicators(const Vec2& player) {
    constexpr float Edge = 50;
    const MapContext& map = *MapContext::Instance();
    const bool isWorld = map.IsWorldMapMode();
    // A margin of 50 units on every side: a screen of 1280 by 720 gives limits of 590 and 310.
    const Vec2 half = Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) * 0.5f - Edge;
    const Limits limits = isWorld ? Limits{half.x, half.y, half.x, half.y} : Limits{75, 75, 75, 55};
    // The middle of what is shown: the world map is shifted by its offset, while the minimap is
    // centred on the player.
    const Vec2 center = isWorld ? -map.Offset() : map.TileToMapPosition(player, true);

    // Must come before the removal, because a party member who is out of view gets his tile in
    // `OnUpdate`.
    for (const auto& indicator : _indicators)
        if (indicator)
            indicator->OnUpdate();
    // This also drops empty entries, which is why the loop below uses the markers without a test.
    RemoveWhere([](const MapIndicator& indicator) { return !indicator.IsValid(); });
    for (const auto& indicator : _indicators) {
        const Vec2 tile = indicator->GetTile();
        // Markers held at the edge are meant to be seen from afar, so distance does not hide them.
        if (!indicator->StickToBoundary) {
            const float away = glm::distance(tile, player);
            // The limit itself counts as too far: a marker exactly 48 tiles away is hidden on the
            // minimap. On the world map this flag is lowered, but the reveal check still applies.
            indicator->ToggleHideFlag(HideFlag::Minimap, !isWorld && away >= MinimapReach);
            indicator->ToggleHideFlag(HideFlag::Reveal, indicator->CheckReveal && away >= RevealReach);
        }
        // A hidden marker keeps its old position; it is placed again in the frame in which it is
        // shown.
        if (indicator->IsHidden())
            continue;
        Vec2 position = map.TileToMapPosition(tile, true);
        if (indicator->StickToBoundary)
            position = StickToBoundary(position, center, limits);
        indicator->Place().SetLocalPosition({position, 0});
        indicator->Place().SetLocalScale(engine::Vec3(isWorld ? 1 : MinimapScale));
    }
    // Last, because it reads the positions and scales that were just set.
    MakeRoom(map);
}

// Markers that would lie on each other move apart: first those of places, then whoever is between them, so that nothing
// stirs when somebody walks past. On the world map all keep clear of the player and of his place in figures.
void MapIndicators::MakeRoom(const MapContext& map) {
    constexpr float Gap = 5, FiguresWidth = 108;
    constexpr std::size_t MostPeople = 40;  // in a larger crowd the others lie where they are
    std::vector<SpreadMark> marks;
    std::vector<std::pair<MapIndicator*, std::size_t>> crowd;  // with the mark of each
    // Gives each fitting marker a round mark, half its width plus the gap: 40 wide makes 25, or
    // 18.75 at the minimap's scale. Hidden markers and animals take no part, so animals may
    // overlap others.
    const auto add = [&](const auto& isMeant) {
        for (const auto& indicator : _indicators) {
            const auto* widget = indicator->Widget();
            if (!widget || indicator->IsHidden() || indicator->Type == IndicatorType::Animal || !isMeant(*indicator))
                continue;
            // A place that everybody knows is marked once more when the player has been there.
            const auto twin = Moves(*indicator)
                                  ? crowd.end()
                                  : std::ranges::find(
                                        crowd, indicator->Id, [](const auto& each) -> auto& { return each.first->Id; });
            // A place with an Id already in the crowd shares that mark; otherwise the two would
            // push each other apart. The index is that of the mark about to be appended.
            crowd.emplace_back(indicator, twin == crowd.end() ? marks.size() : twin->second);
            if (crowd.back().second == marks.size())
                marks.push_back({Vec2(indicator->Place().LocalPosition()),
                                 (static_cast<float>(widget->Width()) / 2 + Gap) * indicator->Place().LocalScale().x});
        }
    };
    // Fixes all marks so far, so the next `SpreadApart` moves just those added afterwards.
    const auto keep = [&marks] {
        for (SpreadMark& mark : marks)
            mark.IsFixed = true;
    };
    const auto isOwn = [](const MapIndicator& indicator) { return indicator.Type == IndicatorType::LocalPlayer; };
    if (map.IsWorldMapMode()) {
        add(isOwn);
        // Three circles side by side stand for the wide text: centres at -36, 0 and 36 with a
        // radius of 18 cover its 108 units.
        for (const float side : {-1, 0, 1})
            marks.push_back({map.PosLabelPlace() + Vec2(side * FiguresWidth / 3, 0), FiguresWidth / 6});
        keep();
    }
    add([](const MapIndicator& indicator) { return !Moves(indicator); });
    SpreadApart(marks);
    // On the minimap the player joins after the places have settled, so his walking does not shift
    // them, yet other people still give way to him.
    if (!map.IsWorldMapMode())
        add(isOwn);
    keep();
    const std::size_t places = marks.size();
    add([&isOwn](const MapIndicator& indicator) { return Moves(indicator) && !isOwn(indicator); });
    // Cuts the span after 40 moving marks. With 30 fixed marks and 55 people it holds 70, and the
    // last 15 neither move nor push anyone.
    SpreadApart(std::span(marks).first(std::min(marks.size(), places + MostPeople)));
    // Goes by the stored index, as marks and crowd differ in length; markers that share a mark
    // land on the same spot.
    for (const auto& [indicator, mark] : crowd)
        indicator->Place().SetLocalPosition({marks[mark].Position, 0});
}

void MapIndicators::UpdateZoom() {
    const MapContext& map = *MapContext::Instance();
    // A limit of 2 hides the marker at a zoom of exactly 2 and shows it just above. On the
    // minimap, or with a limit of 0, the flag is lowered.
    for (const auto& indicator : _indicators)
        if (indicator)
            indicator->ToggleHideFlag(HideFlag::Zoom, map.IsWorldMapMode() && indicator->VisibleZoom() > 0 &&
                                                          map.RelativeZoomScale() <= indicator->VisibleZoom());
}

// A tap on the minimap opens the world map, whatever lies there.
void MapIndicators::OnAttached() {
    const bool isWorld = MapContext::Instance()->IsWorldMapMode();
    for (const auto& indicator : _indicators)
        if (indicator)
            EnableTouch(*indicator, isWorld);
    _balloonContainer->SetWorldmapMode(isWorld);
    BroadcastRefresh(MapIndicator::Refresh::MapModeChanged);
}

// Walks the live list, so `OnRefresh` must not add or remove markers.
void MapIndicators::BroadcastRefresh(MapIndicator::Refresh reason) {
    for (const auto& indicator : _indicators)
        if (indicator)
            indicator->OnRefresh(reason);
}

// Markers lie close together: the nearest one is meant, whichever was hit.
void MapIndicators::OnClick() {
    constexpr float Reach = 80;
    // Brought into this object's local space, to be comparable with the markers' local positions.
    const Vec2 touch = engine::ui::TouchRouter::ScreenToLocal(engine::ui::TouchRouter::LastPosition, Place());
    MapIndicator* nearest = nullptr;
    // Starting at the reach rules out anything 80 units away or more, so a tap into empty space
    // finds nothing.
    float least = Reach;
    for (const auto& indicator : _indicators) {
        if (!indicator || indicator->IsHidden())
            continue;
        const float away = glm::distance(touch, Vec2(indicator->Place().LocalPosition()));
        if (away < least) {
            least = away;
            nearest = indicator;
        }
    }
    // Without a listener the tap does nothing at all, not even show the tooltip.
    if (!nearest || IndicatorClicked.IsEmpty())
        return;
    // The listener may release the marker. Then either the reference is empty or `OnInitialized`
    // has cleared the tooltip, and no label appears.
    const engine::Ref<MapIndicator> clicked = nearest;
    IndicatorClicked(*clicked);
    if (clicked && !clicked->Tooltip.empty())
        _fadeOutTooltipLabel->Show(*clicked, clicked->Tooltip);
}

void MapIndicators::AddAreaEffectIndicator(MapIndicator& indicator, const engine::Color& color, float radius,
                                           float validRadius, bool fixedScale) {
    // One circle per marker: a second call changes the circle that is there instead of laying
    // another over it.
    AreaEffectIndicator* effect = nullptr;
    for (AreaEffectIndicator* shown : _areaEffectIndicators)
        if (shown->Indicator.Get() == &indicator)
            effect = shown;
    if (!effect)
        effect = _areaEffectIndicators.Add();
    if (effect)
        effect->Set(indicator, color, radius, validRadius, fixedScale);
}

void MapIndicators::RemoveAreaEffectIndicator(const MapIndicator& indicator) {
    for (int i = _areaEffectIndicators.Count() - 1; i >= 0; --i)
        if (_areaEffectIndicators[i]->Indicator.Get() == &indicator)
            _areaEffectIndicators.Remove(i);
}

// Unlike the circles, labels are not looked up first, so a second call for the same marker adds a
// second plate.
void MapIndicators::AddIndicatorLabel(MapIndicator& indicator, const SpriteData& icon, std::string_view text) {
    if (IndicatorLabel* label = _indicatorLabels.Add())
        label->Set(indicator, icon, text);
}

void MapIndicators::ClearIndicatorLabels() {
    _indicatorLabels.Clear();
}

void MapIndicators::HideToolTipLabel() {
    _fadeOutTooltipLabel->Hide();
}

void MapIndicators::AddAnnounceBalloon(AnnounceType type, const Vec2& tile, const Player::PlayerInfo& player) {
    _balloonContainer->AddAnnounceBalloon(type, tile, player);
}

// Who writes a place into the chat shows it on everybody's map.
void MapIndicators::ParseAnnouncePosition(const ChatData::ChatStruct& chat) {
    if (chat.MsgType() != ChatData::ChatStruct::ChatMsgType::Talk)
        return;
    const auto position = MapPositionParser::TryGetPosition(chat.FindText());
    if (!position)
        return;
    const Vec2 tile =
        TerrainA6::WorldPositionToTilePosition(MapPositionParser::HumaneTileToPosition({position->x, position->y}));
    // The answer may come later, so the tile is captured by value and this object is tested before
    // it is used.
    PlayerInfoManager::RequestPlayerInfo(chat.EntityId,
                                         [self = engine::Ref(this), tile](const Player::PlayerInfo& info) {
                                             if (self && info.Valid)
                                                 self->AddAnnounceBalloon(AnnounceType::MyPosition, tile, info);
                                         });
}

void MapIndicators::ShowMissions(const ToDoCollection& collection, bool isAdded) {
    // The to-do list reports other collections as well; the cast lets through the missions of
    // factions alone.
    const auto* mission = dynamic_cast<const Logic::Faction::MissionToDoCollection*>(&collection);
    if (!mission || mission->IsDisabled)
        return;
    if (!isAdded)
        return _balloonContainer->RemoveAnnounceBalloons(AnnounceType::FactionMissionPoint, collection.Key());
    const Logic::Faction::MissionToDo* target = nullptr;  // the next one, else the last one that was done
    for (const auto& todo : collection.ToDoList) {
        const auto* step = dynamic_cast<const Logic::Faction::MissionToDo*>(todo.get());
        // Replaces the choice as long as it is a completed step. With A and B done and C and D
        // open it goes A, B, C and stays there; if all are done, the last one remains. Steps
        // without a tile are passed over.
        if (step && step->TargetTile && (!target || target->IsCompleted))
            target = step;
    }
    if (!target)
        return;
    const auto faction = mission->GetFactionType();
    const auto data = Yaml::Factions::Get(faction);
    // The collection's key goes with the balloon, so that the removal above can find it again. A
    // faction without data gets an empty name.
    _balloonContainer->AddAnnounceBalloon(AnnounceType::FactionMissionPoint, target->TargetTile->ToVector2(),
                                          collection.Key(), IconMap::Get(faction),
                                          data ? std::string(data->Name) : std::string());
}
