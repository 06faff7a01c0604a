#pragma once

#include "buildings/ArtifactComponent.h"
#include "engine/objects/Ref.h"
#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"

class TrapBase;

// A trap. The server says when it springs and when it breaks; its model shows that.
class Trap : public ArtifactComponent {
public:
    bool OnUpdateState(double eventTime) override;
    void OnCompleted() override;
    void ResourcesLoadCompleted() override;

private:
    ::TrapBase* TrapBase() const;  // null until the model is loaded
    void PlayConstruct();
    void ShowEvent();

    bool _isConstruct = false;  // its completion is still to be shown
    bool _wasTrapped = false, _wasBroken = false;
    bool _isEventDue = false;  // its model was not there yet
};

// On a trap's model: what is seen and heard of it. The motions have the names that its kind gives them.
class TrapBase : public engine::Component {
public:
    virtual void OnConstruct() { Play(_particleOnConstruct, _soundOnConstruct); }
    virtual void OnTrapped() { Play(_particleOnTrapped, _soundOnTrapped); }
    virtual void OnBreak() { Play(_particleOnBreak, _soundOnBreak); }

    void OnCreate() override;

    REFLECTED_COMPONENT(TrapBase)

protected:
    void PlayMotion(std::string_view name, bool loop = false) const;

private:
    void Play(const ParticleType& particle, const AudioClipType& sound) const;

    ParticleType _particleOnConstruct;
    AudioClipType _soundOnConstruct;
    ParticleType _particleOnTrapped;
    AudioClipType _soundOnTrapped;
    ParticleType _particleOnBreak;
    AudioClipType _soundOnBreak;
};

class TrapBasket : public TrapBase {  // falls over its victim
public:
    void OnFirstFrame() override { PlayMotion("Basket_Open"); }
    void OnTrapped() override;
    void OnBreak() override;
    REFLECTED_COMPONENT(TrapBasket)
};

class TrapDamage : public TrapBase {  // wounds it
public:
    void OnFirstFrame() override { PlayMotion("Damage_Open"); }
    void OnTrapped() override;
    void OnBreak() override;
    REFLECTED_COMPONENT(TrapDamage)
};

class TrapPit : public TrapBase {  // opens below it
public:
    void OnFirstFrame() override { PlayMotion("Pit_Before"); }
    void OnTrapped() override;
    REFLECTED_COMPONENT(TrapPit)
};

class TrapString : public TrapBase {  // snaps: another model takes its place
public:
    void OnTrapped() override;
    REFLECTED_COMPONENT(TrapString)

private:
    engine::Ref<engine::SceneObject> _breakModelPrefab;
};

class TrapBroken : public TrapBase {  // has no motion
public:
    REFLECTED_COMPONENT(TrapBroken)
};
