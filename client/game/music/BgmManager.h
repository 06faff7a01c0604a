#pragma once

#include <cstdint>
#include <vector>

#include "core/KSingleton.h"
#include "shared/Estate.h"
#include "sound/SoundTypes.h"

class EstateInfo;

// The music of the island: one piece after the other with silence between them, chosen by what the player is doing.
class BgmManager : public KSingleton<BgmManager> {
public:
    // One piece of music.
    struct BgmData {
        AudioClipType Start;
        AudioClipType End;    // lets the piece come to its end; without it the piece is faded out
        float PostDelay = 0;  // seconds of silence after it, beside the usual ones
        REFLECTED
    };
    enum class State { Ready, Region, Combat, ClanWarphole, AirBalloon };
    enum class CombatBgmType { Normal, Savage, Intense, ClanWar };

    void SetMute(bool mute);
    void SetPause(bool pause);
    void LandingAirBalloon();
    void ChangeClanWarpholeInWarState(Shared::Estate::OwnerType ownerType, bool inWar);
    const AudioClipType& CprSound() const { return _cprSound; }
    State CurrentState() const { return _currentState; }

    void OnFrame() override;

    REFLECTED_COMPONENT(BgmManager)

protected:
    void OnAwake() override;

private:
    void GetRegionBgm();
    void UpdateBgm();
    void PlayBgm();
    const BgmData* ChooseBgm();  // also sets the state
    void StopAndReadyBgm(bool forceStop);
    CombatBgmType GetCombatBgmType(int intenseLevel) const;
    void RefreshCombatBgmMode();
    void RefreshEstates(const EstateInfo* currentEstate);
    void ChangeEstateState(bool& isInside, bool isInsideNow, const char* state);
    static bool ClanWarpholeIsInWar(const EstateInfo* estate);
    void RefreshClanWarpholeBgm();

    std::vector<BgmData> _regionBgm;  // by the region's role
    std::vector<BgmData> _combatBgm;  // by CombatBgmType
    BgmData _clanWarpholeBgm;
    BgmData _airBalloonBgm;
    float _preDelay = 15;
    float _checkPlayingPeriod = 0.1f;
    float _bgmFadeOutDuration = 2;
    int _intenseLevel = 60;  // enemies from this level on
    float _clanWarpholeBgmMaintainTime = 60;
    AudioClipType _cprSound;

    State _currentState = State::Ready;
    const BgmData* _currentBgm = nullptr;
    std::uint32_t _bgmInstanceId = 0;
    float _timeToCheckPlaying = 0;
    float _readyFinishedAt = 0;
    float _clanWarpholeBgmFinishedAt = 0;
    bool _paused = false;
    bool _muted = false;
    bool _combatMode = false;
    const BgmData* _currentRegionBgm = nullptr;
    SoundSwitch _currentRegionSoundSwitch;
    bool _enterPlayerEstate = false;
    bool _enterClanEstate = false;
    bool _enterClanWarphole = false;
};
