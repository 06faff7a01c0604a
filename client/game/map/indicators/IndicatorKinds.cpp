/*
 * Dresses the different kinds of map marker: it picks sprite, colour, size and depth, and sets the
 * target and hide flags that the base class keeps. The setters bind a marker to a player, party
 * member, animal, building or clan, and `OnRefresh` redoes what depends on clan, level or map mode
 * when `MapIndicators` broadcasts a change. Markers are pooled, so a setter has to replace
 * whatever an earlier use left behind, event subscriptions included.
 */
#include "map/indicators/IndicatorKinds.h"

#include "buildings/Artifact.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "core/ColorExtensions.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Artifacts.h"
#include "map/MapContext.h"
#include "player/PlayerBehavior.h"
#include "progression/StatisticsSystem.h"
#include "social/PartyMember.h"
#include "social/PlayerPortrait.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"

REFLECT_COMPONENT(MapIconIndicator, MapIndicator, FIELDS(_sprite), CALLS())
REFLECT_COMPONENT(MapFactionIndicator, MapIndicator, FIELDS(_mainSprite, _subSprite), CALLS())
REFLECT_COMPONENT(MapPlayerIndicator, MapIndicator, FIELDS(_sprite, _number, _portraitTexture), CALLS())
REFLECT_COMPONENT(MapAnimalIndicator, MapIndicator, FIELDS(_sprite), CALLS())
REFLECT_COMPONENT(MapArtifactIndicator, MapIndicator, FIELDS(_sprite), CALLS())
REFLECT_COMPONENT(MapFlagIndicator, MapIndicator, FIELDS(_flagSprite, _emblemTexture), CALLS())

namespace {
void Show(engine::ui::Sprite& sprite, std::string_view icon, const engine::Color& color, int size, int depth) {
    sprite.SetSpriteName(icon);
    sprite.SetColor(color);
    // Comes after the sprite name, since the fit to a square can depend on the picture that is
    // shown.
    UIUtility::ResizeToSquare(sprite, size);
    sprite.SetDepth(depth);
}
}

void MapIconIndicator::SetIcon(std::string_view icon, const engine::Color& color, int size, int depth) {
    Show(*_sprite, icon, color, size, depth);
}

void MapFactionIndicator::SetIcon(std::string_view icon, const engine::Color& color, int size, int depth) {
    Show(*_mainSprite, icon, color, size, depth);
    // One above the main sign, so the smaller one is drawn over it.
    _subSprite->SetDepth(depth + 1);
}

// Keeps the depth the sub sprite has, so call `SetIcon` first; that is where the depth is set.
void MapFactionIndicator::SetSubIcon(std::string_view icon, const engine::Color& color, int size) {
    Show(*_subSprite, icon, color, size, _subSprite->Depth());
}

void MapPlayerIndicator::OnInitialized() {
    MapIndicator::OnInitialized();
    // The player goes first: `SetMember` gives up the target only if there is no player either.
    // Both steps also clear what a pooled marker still holds from its last use.
    SetPlayer(nullptr);
    SetMember(nullptr, 0);
}

void MapPlayerIndicator::SetPlayer(PlayerBehavior* player) {
    // Without this the former player would go on toggling the marker's visibility, and setting the
    // same player twice would subscribe twice.
    if (_player)
        _player->VisibleChanged.Remove(*this);
    _player = player;
    // For a null player this leaves the marker without a target; a party member gets his tile back
    // in the next `OnUpdate`, before invalid markers are removed.
    SetTarget(player ? &player->Object() : nullptr);
    UpdateReveal();
    UpdateSprite();
    // The event reports later changes, so the present state has to be read here.
    ToggleHideFlag(HideFlag::EntityVisible, player && !player->GetVisible());
    if (player)
        player->VisibleChanged.Add(*this,
                                   [this](bool isVisible) { ToggleHideFlag(HideFlag::EntityVisible, !isVisible); });
}

void MapPlayerIndicator::SetMember(const std::shared_ptr<Logic::Party::Member>& member, int number) {
    _member = member;
    // Sticking to the edge also exempts the marker from the distance checks in
    // `MapIndicators::UpdateIndicators`, which is how a member far away stays on the map.
    StickToBoundary = member != nullptr;
    _number->Object().SetActive(member != nullptr);
    _number->SetText(std::to_string(number));
    // An invalid tile makes the next `UpdateIndicators` release the marker. If the player is still
    // in view, his object remains the target.
    if (!member && !_player)
        SetTarget(Point2(-1, -1));  // nobody knows where he is
    UpdateReveal();
    UpdateSprite();
    UpdatePortrait();
    ToggleHideFlag(HideFlag::Party, IsHiddenMember());
}

// Friends are seen from afar, strangers are not.
void MapPlayerIndicator::UpdateReveal() {
    CheckReveal = !_member && _player && !_player->IsLocalPlayer() && !ClanSystem::IsMyClan(*_player);
    // The flag must be lowered here, because the distance check skips markers that stick to the
    // boundary and would leave a new party member hidden.
    if (!CheckReveal)
        ToggleHideFlag(HideFlag::Reveal, false);
}

void MapPlayerIndicator::UpdateSprite() {
    constexpr engine::Color Stranger = engine::Color::FromBytes(188, 185, 183);
    constexpr engine::Color OfTheTribe = engine::Color::FromBytes(0, 230, 113);
    // The order matters: the local player keeps his own icon even when he is also a member, and a
    // member in view gets the disc for his number rather than the stranger's icon. With neither
    // player nor member the sprite stays as it was.
    if (_player && _player->IsLocalPlayer())
        Show(*_sprite, "icon_map_myplayer", PresetColor::UIPaleRed, 30, 90);
    else if (_member)
        Show(*_sprite, "circle_32", PresetColor::UIBlack, 24, 20);
    else if (_player)
        Show(*_sprite, "icon_map_otherplayer", ClanSystem::IsMyClan(*_player) ? OfTheTribe : Stranger, 20, 20);
}

void MapPlayerIndicator::UpdatePortrait() {
    const bool isWorldMap = MapContext::HasInstance() && MapContext::Instance()->IsWorldMapMode();
    _portraitTexture->Object().SetActive(_member && isWorldMap);
    if (_member && isWorldMap)
        PlayerPortrait::Set(*_portraitTexture, _member->EntityId);
}

bool MapPlayerIndicator::IsHiddenMember() const {
    // Hidden while the invitation is open, while he is in another region, or while he is offline.
    return _member && (!_member->IsAccepted || _member->RegionId != Session::Region.Id || _member->IsOffline());
}

void MapPlayerIndicator::OnUpdate() {
    if (!_member)
        return;
    // Out of view there is no object to follow, so the tile from the party data is used and read
    // again at each update.
    if (!_player)
        SetTarget(_member->Tile);
    // Red once the member's life is down to 0.
    _number->SetColor(_member->Life() > 0 ? PresetColor::PlayerParty : PresetColor::UIPaleRed);
    ToggleHideFlag(HideFlag::Party, IsHiddenMember());
}

void MapPlayerIndicator::OnRefresh(Refresh reason) {
    if (reason == Refresh::MapModeChanged)
        UpdatePortrait();
    if (reason != Refresh::ClanInfoUpdated && reason != Refresh::PlayerClanChanged)
        return;
    UpdateReveal();
    UpdateSprite();
}

void MapFlagIndicator::SetOwnerClan(const std::string& clanId) {
    // The same clan needs no new emblem request, but the colour is set again, since the player's
    // own clan may have changed.
    if (clanId == _clanId)
        return RefreshState();
    _clanId = clanId;
    // Hides the former clan's emblem until the answer for the new one arrives.
    _emblemTexture->Object().SetActive(false);
    RefreshState();
    ClanSystem::GetEmblem(clanId, [self = engine::Ref(this), clanId](const Point2& cell) {
        // The answer may come after the marker is gone or has been given to another clan; a late
        // one must not put the wrong emblem on the flag.
        if (!self || self->_clanId != clanId)
            return;
        // A negative coordinate means that there is no emblem, and the flag stays plain.
        const bool hasEmblem = cell.x >= 0 && cell.y >= 0;
        self->_emblemTexture->Object().SetActive(hasEmblem);
        if (hasEmblem)
            EmblemTexture::Set(self->_emblemTexture, cell);
    });
}

void MapFlagIndicator::RefreshState() {
    _flagSprite->SetColor(ClanSystem::IsMyClan(_clanId) ? PresetColor::PlayerClanFlag : PresetColor::ClanFlag);
}

void MapFlagIndicator::OnRefresh(Refresh reason) {
    if (reason == Refresh::ClanInfoUpdated || reason == Refresh::PlayerClanChanged)
        RefreshState();
}

void MapAnimalIndicator::SetAnimal(AnimalBehavior& animal) {
    // Leaves the former animal first, or its death would still repaint this marker.
    if (_animal)
        _animal->Died.Remove(*this);
    _animal = &animal;
    animal.Died.Add(*this, [this](AnimalBehavior&) { UpdateSprite(); });
    // `OnInitialized` clears this whenever the marker is reused, so it is set with every animal.
    CheckReveal = true;
    SetTarget(&animal.Object());
    UpdateSprite();
}

void MapAnimalIndicator::OnRefresh(Refresh reason) {
    if (reason == Refresh::LevelChanged)
        UpdateSprite();
}

void MapAnimalIndicator::UpdateSprite() {
    constexpr engine::Color Dead = engine::Color::FromBytes(32, 32, 32, 225);
    // An animal of level 12 seen by a player of level 10 has a delta of 2 and turns orange; a dead
    // one is dark whatever its level.
    if (_animal)
        _sprite->SetColor(_animal->IsAlive() ? GetLevelDeltaColor(_animal->Level - StatisticsSystem::Instance().Level())
                                             : Dead);
}

engine::Color MapAnimalIndicator::GetLevelDeltaColor(int delta) {
    // Upper bounds, inclusive and in ascending order, as the first match wins: -6 is grey, -5
    // green, 0 yellow, 2 orange, 8 red, and 9 falls through to the darkest red. An entry out of
    // order would hide those after it.
    constexpr std::pair<int, engine::Color> Colors[] = {{-6, engine::Color::FromBytes(150, 150, 150)},
                                                        {-4, engine::Color::FromBytes(111, 255, 91)},
                                                        {1, engine::Color::FromBytes(255, 216, 91)},
                                                        {3, engine::Color::FromBytes(255, 128, 0)},
                                                        {8, engine::Color::FromBytes(255, 47, 0)}};
    for (const auto& [most, color] : Colors)
        if (delta <= most)
            return color;
    return engine::Color::FromBytes(208, 0, 0);
}

void MapArtifactIndicator::SetArtifact(Artifact& building, const Yaml::IndicatorData& indicator) {
    constexpr int Depth = 10;
    SetTarget(&building.Object());
    // Read through `VisibleZoom` when `MapIndicators::UpdateZoom` decides whether the world map is
    // zoomed in far enough.
    _visibleZoom = indicator.visible_zoom;
    Show(*_sprite, indicator.icon, Utils::Extensions::ToColor(indicator.color), indicator.size, Depth);
}
