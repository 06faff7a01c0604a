/*
 * Puts notices on a map at tile positions and takes them down when their time is up.
 * BalloonContainer finds the look and timing by type, removes the balloon that the new one
 * replaces, then takes one from its pool and fills it in. From then on UpdatePosition has to be
 * called again and again, since it both moves the balloons to their place on the map and asks
 * Process whether they are due to go.
 */
#include "map/indicators/AnnounceBalloon.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/Tweener.h"
#include "map/MapPositionParser.h"
#include "player/PlayerInfo.h"
#include "social/PlayerPortrait.h"

using engine::Vec2;

REFLECT_ENUM(BalloonDuplicateType, Multiple, OnePerPerson, OnlyOne)
REFLECT(AnnounceBalloonMeta, _icon, _showDuration, _blinkDuration, _duplicateType)
REFLECT_COMPONENT(AnnounceBalloon, engine::Component, FIELDS(_icon, _texture, _sprite, _textName, _tweenAlpha), CALLS())
REFLECT_COMPONENT(BalloonContainer, engine::Component, FIELDS(_announceBalloon, _announceBalloonMetaList), CALLS())

void AnnounceBalloon::Show(const AnnounceBalloonMeta& meta, std::string_view picture, std::string_view title,
                           const Vec2& humanePosition) {
    meta._icon.Set(_icon);
    // EntityId must be set before Show, for this test and for the portrait below.
    _icon->Object().SetActive(!meta._icon.sprite.empty() && !EntityId.empty());
    _texture->Object().SetActive(picture.empty());
    if (picture.empty())
        PlayerPortrait::Set(*_texture, EntityId);
    _sprite->Object().SetActive(!picture.empty());
    _sprite->SetSpriteName(picture);
    _textName->SetText(engine::Concat("[FFD85B]", title, "[-]\n",
                                      MapPositionParser::GetPositionText(MapPositionParser::Round(humanePosition))));
    const float now = engine::Time::Now;
    // Shown at 100 for 10 seconds, 3 of them blinking, it blinks after 107 and ends after 110. A
    // blink longer than the whole time starts at once.
    _timeToFinish = meta._showDuration > 0 ? now + meta._showDuration : 0;
    _timeToBlink = now + std::max(0.0f, meta._showDuration - meta._blinkDuration);
    // Process turns the tween on and leaves it on, so a balloon that is used again has to be set
    // back.
    _tweenAlpha->SetEnabled(false);
    _tweenAlpha->Sample(0, false);
}

void AnnounceBalloon::SetTitleVisible(bool isVisible) {
    _textName->Object().SetActive(isVisible);
}

bool AnnounceBalloon::Process() {
    // A balloon without an end doesn't blink.
    if (_timeToFinish > 0 && engine::Time::Now > _timeToBlink)
        _tweenAlpha->SetEnabled(true);
    return _timeToFinish <= 0 || engine::Time::Now <= _timeToFinish;
}

// Gives the pool its template on first use. The loops that index _announceBalloons directly go
// through here first, for the count.
ListObjectPool<AnnounceBalloon>& BalloonContainer::Balloons() {
    if (!_announceBalloons.BaseObject()) {
        _announceBalloons.SetBase(_announceBalloon);
        _announceBalloons.Init();
    }
    return _announceBalloons;
}

void BalloonContainer::AddAnnounceBalloon(AnnounceType type, const Vec2& tile, const Player::PlayerInfo& player) {
    AddAnnounceBalloon(type, tile, player.EntityId, {}, player.Name);
}

void BalloonContainer::AddAnnounceBalloon(AnnounceType type, const Vec2& tile, const std::string& entityId,
                                          std::string_view spriteName, std::string_view title) {
    const auto index = static_cast<std::size_t>(type);
    // A type beyond the end of the list gets the defaults: no time limit, and duplicates allowed.
    const AnnounceBalloonMeta meta =
        index < _announceBalloonMetaList.size() ? _announceBalloonMetaList[index] : AnnounceBalloonMeta();
    // Comes before the new balloon is filled in, which could otherwise be taken for its own
    // duplicate.
    RemoveDuplicatedBalloons(meta._duplicateType, type, entityId);
    AnnounceBalloon* balloon = Balloons().Add();
    if (!balloon)
        return;
    balloon->Type = type;
    balloon->EntityId = entityId;
    balloon->TilePosition = tile;
    balloon->Show(meta, spriteName, title, TileToHumanePosition ? TileToHumanePosition(tile) : Vec2(0));
    balloon->SetTitleVisible(_isWorldMapMode);
}

void BalloonContainer::RemoveDuplicatedBalloons(BalloonDuplicateType duplicates, AnnounceType type,
                                                std::string_view entityId) {
    if (duplicates == BalloonDuplicateType::Multiple)
        return;
    // Stops at one match, as earlier additions under the same rule have left no more than one.
    for (int i = Balloons().Count() - 1; i >= 0; --i)
        if (const AnnounceBalloon& balloon = *_announceBalloons[i];
            balloon.Type == type && (duplicates == BalloonDuplicateType::OnlyOne || balloon.EntityId == entityId))
            return _announceBalloons.Remove(i);
}

void BalloonContainer::RemoveAnnounceBalloons(AnnounceType type, std::string_view entityId) {
    // From the end, so that a removal doesn't shift the entries still to be visited.
    for (int i = Balloons().Count() - 1; i >= 0; --i)
        if (_announceBalloons[i]->Type == type && _announceBalloons[i]->EntityId == entityId)
            _announceBalloons.Remove(i);
}

void BalloonContainer::UpdatePosition() {
    for (int i = Balloons().Count() - 1; i >= 0; --i) {
        AnnounceBalloon& balloon = *_announceBalloons[i];
        if (TileToMapPosition)
            balloon.Place().SetLocalPosition({TileToMapPosition(balloon.TilePosition), 0});
        if (!balloon.Process())
            _announceBalloons.Remove(i);
    }
}

void BalloonContainer::SetWorldmapMode(bool isWorldMap) {
    // Kept for balloons that are added later.
    _isWorldMapMode = isWorldMap;
    for (AnnounceBalloon* balloon : Balloons())
        balloon->SetTitleVisible(isWorldMap);
}
