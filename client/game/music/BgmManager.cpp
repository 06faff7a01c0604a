/*
 * Plays the island's music as a small state machine. Ready is the silence between pieces, and each
 * other state names the kind of piece that is playing. OnFrame looks a few times a second whether
 * a piece has ended or the silence is over; PlayBgm then stops what is left, lets ChooseBgm pick
 * by situation and starts it. Combat and a clan warphole at war start music at once instead of
 * waiting for that check. StopAndReadyBgm is the way back to Ready.
 */
#include "music/BgmManager.h"

#include <algorithm>

#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateSystem.h"
#include "player/PlayerBehavior.h"
#include "player/fights/DamageableEntity.h"
#include "player/riding/Driver.h"
#include "sound/SoundManager.h"
#include "vehicles/VehicleAirBalloon.h"

using engine::Time;
using Shared::Estate::OwnerType;
using Role = Shared::Region::Role;

REFLECT(BgmManager::BgmData, Start, End, PostDelay)
REFLECT_COMPONENT(BgmManager, engine::Component,
                  FIELDS(_regionBgm, _combatBgm, _clanWarpholeBgm, _airBalloonBgm, _preDelay, _checkPlayingPeriod,
                         _bgmFadeOutDuration, _intenseLevel, _clanWarpholeBgmMaintainTime, _cprSound),
                  CALLS())

void BgmManager::OnAwake() {
    GetRegionBgm();
    auto& combat = CombatSystem::Instance();
    combat.ChangedCombatMode.Add(*this, [this](bool) { RefreshCombatBgmMode(); });
    combat.CombatStateChanged.Add(*this, [this](CombatSystem::State) { RefreshCombatBgmMode(); });
    auto& estates = EstateSystem::Instance();
    // Both signals lead to the same refresh, so a change to the estate the player stands in counts
    // as well as walking into another.
    estates.EstateGridUpdated.Add(*this, [this] { RefreshEstates(EstateSystem::Instance().CurrentEstate.get()); });
    estates.CurrentEstateChanged.Add(*this, [this](EstateInfo* estate) { RefreshEstates(estate); });
    VehicleAirBalloon::LandingBegun.Add(*this, &BgmManager::LandingAirBalloon);
    _readyFinishedAt = Time::Now + _preDelay;
}

void BgmManager::GetRegionBgm() {
    const auto& region = Session::Region;
    // A role beyond the list takes the last piece: with 4 pieces, role value 6 gives index 3. An
    // empty list leaves the pointer null and the region without music. The pointer goes into the
    // vector, which must not be resized afterwards.
    if (!_regionBgm.empty())
        _currentRegionBgm = &_regionBgm[static_cast<std::size_t>(
            std::clamp(static_cast<int>(region.Role()), 0, static_cast<int>(_regionBgm.size()) - 1))];
    // Level 29 takes the lower switch, level 30 the upper one. In other roles the switch stays as
    // it was built.
    if (region.Role() == Role::Risky)
        _currentRegionSoundSwitch = SoundSwitch::Set(
            SoundSwitch::MapLevelForBgm, region.Level() < 30 ? SoundSwitch::Under30 : SoundSwitch::MoreThan30);
}

void BgmManager::OnFrame() {
    if (Time::Now < _timeToCheckPlaying)
        return;
    UpdateBgm();
    _timeToCheckPlaying = Time::Now + _checkPlayingPeriod;
}

void BgmManager::UpdateBgm() {
    if (_paused || _muted)
        return;
    // Order matters here: a piece that has ended is dealt with before the warphole's time is
    // looked at.
    if (_currentState == State::Ready) {
        if (Time::Now >= _readyFinishedAt)
            PlayBgm();
    } else if (!SoundManager::IsPlaying(_bgmInstanceId)) {
        StopAndReadyBgm(false);
    } else if (_currentState == State::ClanWarphole && !_enterClanWarphole && Time::Now >= _clanWarpholeBgmFinishedAt) {
        // The time counts from entering. With 60 seconds, a player who enters at 100 and leaves at
        // 130 hears it until 160; one who leaves at 200 hears it end at the next check.
        StopAndReadyBgm(false);
    }
}

const BgmManager::BgmData* BgmManager::ChooseBgm() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    // The first match wins: combat, then the balloon, then the warphole, then the region. The
    // state is set even where no piece is found.
    if (_combatMode) {
        _currentState = State::Combat;
        const auto type = static_cast<std::size_t>(GetCombatBgmType(_intenseLevel));
        return type < _combatBgm.size() ? &_combatBgm[type] : nullptr;
    }
    if (player && player->Driver() && player->Driver()->IsHovering()) {
        _currentState = State::AirBalloon;
        return &_airBalloonBgm;
    }
    // The time keeps the warphole's music chosen for a while after the player has left, for
    // instance when a fight interrupted it.
    if (_enterClanWarphole || Time::Now < _clanWarpholeBgmFinishedAt) {
        _currentState = State::ClanWarphole;
        return &_clanWarpholeBgm;
    }
    _currentState = State::Region;
    return _currentRegionBgm;
}

void BgmManager::PlayBgm() {
    // Stopping comes first because it resets the state and the current piece, which the next lines
    // set anew.
    StopAndReadyBgm(true);
    _currentBgm = ChooseBgm();
    if (_currentBgm)
        _bgmInstanceId = SoundManager::PlayEvent(
            _currentBgm->Start, SoundPosition::Empty,
            _currentState == State::Region ? _currentRegionSoundSwitch : SoundSwitch::Empty, true);
}

void BgmManager::StopAndReadyBgm(bool forceStop) {
    // A piece with an ending of its own is led into it; a forced stop, or a piece without one, is
    // faded out.
    if (forceStop || !_currentBgm || _currentBgm->End.Path.empty())
        SoundManager::StopEvent(_bgmInstanceId, _bgmFadeOutDuration);
    else
        SoundManager::PlayEvent(_bgmInstanceId, _currentBgm->End);
    // With 15 seconds before and 5 after, a piece that stops at 100 leaves silence until 120. A
    // forced stop leaves none. This must run before _currentBgm is cleared below, since it reads
    // the piece's PostDelay.
    _readyFinishedAt = forceStop ? 0 : Time::Now + _preDelay + (_currentBgm ? _currentBgm->PostDelay : 0);
    _bgmInstanceId = SoundManager::InvalidInstanceId;
    _currentBgm = nullptr;
    _currentState = State::Ready;
}

BgmManager::CombatBgmType BgmManager::GetCombatBgmType(int intenseLevel) const {
    const bool isLawless = Session::Region.Role() == Role::Outpost;
    // One warphole at war among the known estates is enough; the player need not stand in it. It
    // outranks a strong target.
    if (isLawless && std::ranges::any_of(EstateSystem::Instance().GetEstates(),
                                         [](const auto& estate) { return ClanWarpholeIsInWar(estate.get()); }))
        return CombatBgmType::ClanWar;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const auto target = player ? DamageableEntity::Create(player->Target()) : nullptr;
    if (target && target->GetLevel() >= intenseLevel)
        return CombatBgmType::Intense;
    return isLawless ? CombatBgmType::Savage : CombatBgmType::Normal;
}

void BgmManager::SetMute(bool mute) {
    if (_muted == mute)
        return;
    // The forced stop also ends the silence, so once unmuted, and not paused, music starts at the
    // next check.
    StopAndReadyBgm(true);
    _muted = mute;
}

void BgmManager::SetPause(bool pause) {
    if (_paused == pause)
        return;
    StopAndReadyBgm(true);
    _paused = pause;
}

void BgmManager::LandingAirBalloon() {
    if (_currentState == State::AirBalloon)
        StopAndReadyBgm(false);
}

void BgmManager::RefreshCombatBgmMode() {
    const auto& combat = CombatSystem::Instance();
    const bool isFighting = combat.CombatMode() || combat.CombatState() != CombatSystem::State::None;
    if (_combatMode == isFighting)
        return;
    _combatMode = isFighting;
    // A fight cuts in at once. When it ends, its music gets its ending and the usual silence
    // before the next piece.
    if (isFighting)
        PlayBgm();
    else
        StopAndReadyBgm(false);
}

void BgmManager::RefreshEstates(const EstateInfo* currentEstate) {
    // Without an estate the owner is Invalid, which counts as outside for the land, the village
    // and the warphole alike.
    const OwnerType owner = currentEstate ? currentEstate->License().Type : OwnerType::Invalid;
    ChangeEstateState(_enterPlayerEstate, owner == OwnerType::Player, SoundStates::BgmPrivateLand);
    ChangeEstateState(_enterClanEstate, owner == OwnerType::ClanEstate, SoundStates::BgmVillage);
    ChangeClanWarpholeInWarState(owner, ClanWarpholeIsInWar(currentEstate));
}

void BgmManager::ChangeEstateState(bool& isInside, bool isInsideNow, const char* state) {
    // Both flags start as false, so the sound engine is told nothing until the player first
    // enters.
    if (isInside == isInsideNow)
        return;
    isInside = isInsideNow;
    SoundManager::SetState({state, isInside ? SoundStates::InSide : SoundStates::OutSide});
}

void BgmManager::ChangeClanWarpholeInWarState(OwnerType ownerType, bool inWar) {
    const bool isInside = ownerType == OwnerType::ClanWarphole && inWar;
    if (_enterClanWarphole == isInside)
        return;
    _enterClanWarphole = isInside;
    RefreshClanWarpholeBgm();
}

bool BgmManager::ClanWarpholeIsInWar(const EstateInfo* estate) {
    // A warphole counts as at war while its license has no protection.
    return estate && estate->License().Type == OwnerType::ClanWarphole &&
           !EstateLicenseExtension::IsProtected(estate->License());
}

void BgmManager::RefreshClanWarpholeBgm() {
    // Music of a fight or a balloon is not interrupted. ChooseBgm still finds the warphole when
    // that music is over and the player is still inside.
    if (!_enterClanWarphole || (_currentState != State::Ready && _currentState != State::Region))
        return;
    _clanWarpholeBgmFinishedAt = Time::Now + _clanWarpholeBgmMaintainTime;
    PlayBgm();
}
