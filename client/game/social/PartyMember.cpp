/*
 * Combines two sources for one party member: the status messages of the server, and his avatar
 * while there is one. SetStatus stores the fallback gauges, expiry, tile and region; player info
 * and region name arrive later through callbacks. Life, Stamina and IsOffline look at the avatar
 * first.
 */
#include "social/PartyMember.h"

#include "core/Session.h"
#include "messages/social/Party.h"
#include "messages/world/Region.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "social/PlayerInfoManager.h"
#include "world/Regions.h"

namespace Logic::Party {
namespace {

float Ratio(float value, float max) {
    return max > 0 ? value / max : 0;
}

float GetGaugeRatio(const Gauge& gauge) {
    return Ratio(gauge.Get(), gauge.RealMax());
}
}

Member::Member(const Messages::PartierStatus& status, bool isLeader, bool isAccepted)
    : EntityId(status.EntityId), IsLeader(isLeader), IsAccepted(isAccepted) {
    PlayerInfoManager::AwaitPlayerInfo(EntityId, [self = engine::Ref<Member>(this)](const Player::PlayerInfo& info) {
        // The member may be gone when the answer comes, since PartySystem makes new ones for each
        // party message.
        if (self)
            self->OnPlayerInfo(info);
    });
    SetStatus(status);
    if (PlayerManager::Exist())
        _player = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(EntityId);
}

Member::~Member() = default;

void Member::SetPlayer(PlayerBehavior* player) {
    _player = player;
}

void Member::OnPlayerInfo(const Player::PlayerInfo& info) {
    PlayerInfo = info;
    // Only fills a gap: a name that already came for the region in the status is not overwritten.
    if (RegionName.empty())
        RegionName = info.RegionName();
    PlayerInfoUpdated(info);
}

void Member::SetStatus(const Messages::PartierStatus& status) {
    _life = Ratio(status.Health.x, status.Health.y);
    _stamina = Ratio(status.Energy.x, status.Energy.y);
    _expiresAt = status.IsOnline ? status.ExpiresAt : 0;
    Tile = status.Tile;
    if (RegionId == status.RegionId)
        return;
    RegionId = status.RegionId;
    Regions::GetRegion(RegionId, [self = engine::Ref<Member>(this)](const Messages::Region& region) {
        // If he has moved from region A to B before A's answer comes, that late name is dropped.
        if (self && self->RegionId == region.Id)
            self->RegionName = region.Name;
    });
}

float Member::Life() const {
    const GaugePtr gauge = _player ? _player->GetGauge("life") : nullptr;
    return gauge ? GetGaugeRatio(*gauge) : _life;
}

float Member::Stamina() const {
    const GaugePtr gauge = _player ? _player->GetGauge("stamina") : nullptr;
    return gauge ? GetGaugeRatio(*gauge) : _stamina;
}

bool Member::IsOffline() const {
    // With _expiresAt at 500, somebody out of view is online at 499 and offline at 500.
    return EntityId != Session::PlayerId && !_player && _expiresAt <= Connections::Frontend().GetPredictedServerTime();
}
}
