/*
 * Turns a trap's state from the server into particles, sounds and motions on its model. Trap keeps
 * the flags and decides when something is shown, while the TrapBase found among the artifact's
 * children shows it. A completion or event that comes before the model is remembered and played
 * from ResourcesLoadCompleted.
 */
#include "buildings/kinds/Trap.h"

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "net/Connections.h"
#include "render/animation/AnimatingProp.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

REFLECT_COMPONENT(TrapBase, engine::Component,
                  FIELDS(_particleOnConstruct, _soundOnConstruct, _particleOnTrapped, _soundOnTrapped, _particleOnBreak,
                         _soundOnBreak),
                  CALLS())
REFLECT_COMPONENT(TrapBasket, TrapBase, FIELDS(), CALLS())
REFLECT_COMPONENT(TrapDamage, TrapBase, FIELDS(), CALLS())
REFLECT_COMPONENT(TrapPit, TrapBase, FIELDS(), CALLS())
REFLECT_COMPONENT(TrapString, TrapBase, FIELDS(_breakModelPrefab), CALLS())
REFLECT_COMPONENT(TrapBroken, TrapBase, FIELDS(), CALLS())

TrapBase* Trap::TrapBase() const {
    return Artifact().Object().GetInChildren<::TrapBase>();
}

void Trap::OnCompleted() {
    _isConstruct = true;
    PlayConstruct();
}

void Trap::PlayConstruct() {
    ::TrapBase* model = TrapBase();
    // The null check comes first, so without a model the flag stays set for a later call; with one
    // it is cleared and the effect plays once.
    if (model && std::exchange(_isConstruct, false))
        model->OnConstruct();
}

bool Trap::OnUpdateState(double eventTime) {
    const auto& state = Artifact().ArtifactState.Trap;
    const bool isTrapped = state && state->Trapped, isBroken = state && state->Broken;
    // Only a step from false to true counts, so repeated updates with the same state show nothing
    // new. Both exchanges run before the early return, which keeps the remembered flags current
    // even when a state goes back to false.
    const bool isTrappedNow = !std::exchange(_wasTrapped, isTrapped) && isTrapped;
    const bool isBrokenNow = !std::exchange(_wasBroken, isBroken) && isBroken;
    if (!isTrappedNow && !isBrokenNow)
        return false;
    // One event is enough even when both flags rise together, because ShowEvent reads the state
    // itself.
    Connections::Frontend().AtServerTime(*this, eventTime, [this] { ShowEvent(); });
    return false;
}

void Trap::ShowEvent() {
    const auto& now = Artifact().ArtifactState.Trap;  // it may have gone on since
    ::TrapBase* model = TrapBase();
    _isEventDue = !model;
    // Broken is tested first: a trap that is both trapped and broken by now shows only the break.
    if (model && now && now->Broken)
        model->OnBreak();
    else if (model && now && now->Trapped)
        model->OnTrapped();
}

void Trap::ResourcesLoadCompleted() {
    PlayConstruct();
    if (_isEventDue)
        ShowEvent();
}

void TrapBase::OnCreate() {
    // The lists hold pointers because an initializer list of the values would copy each of them.
    for (const ParticleType* particle : {&_particleOnConstruct, &_particleOnTrapped, &_particleOnBreak})
        ParticleManager::Cache(*particle);
    for (const AudioClipType* sound : {&_soundOnConstruct, &_soundOnTrapped, &_soundOnBreak})
        SoundManager::PrepareEvent(*sound);
}

void TrapBase::Play(const ParticleType& particle, const AudioClipType& sound) const {
    ParticleManager::Emit(particle, {.Position = Place().Position(), .ComeForwardToCamera = true});
    SoundManager::PlayEvent(sound, SoundPosition::Fix(Place().Position()));
}

void TrapBase::PlayMotion(std::string_view name, bool loop) const {
    if (auto* prop = Object().GetInChildren<AnimatingProp>())
        prop->Play(name, loop, 0, 1);
}

void TrapBasket::OnTrapped() {
    TrapBase::OnTrapped();
    // This motion loops, so the basket keeps moving until OnBreak plays another one.
    PlayMotion("Basket_Close_Looping", true);
}
void TrapBasket::OnBreak() {
    TrapBase::OnBreak();
    PlayMotion("Basket_Close");
}

void TrapDamage::OnTrapped() {
    TrapBase::OnTrapped();
    PlayMotion("Damage_Action");
}
void TrapDamage::OnBreak() {
    TrapBase::OnBreak();
    PlayMotion("Damage_Close");
}

void TrapPit::OnTrapped() {
    TrapBase::OnTrapped();
    PlayMotion("Pit_After");
}

void TrapString::OnTrapped() {
    // The effects come first, while this object still exists. Without a prefab they are all that
    // happens, and the model stays.
    TrapBase::OnTrapped();
    if (!_breakModelPrefab)
        return;
    engine::SceneObject& broken = engine::Clone(*_breakModelPrefab, Object().Parent());
    // Under the same parent, equal local values put the copy exactly where this model stands.
    broken.Place().SetLocalPosition(Place().LocalPosition());
    broken.Place().SetLocalRotation(Place().LocalRotation());
    broken.Place().SetLocalScale(Place().LocalScale());
    broken.SetActive(true);
    if (auto* prop = broken.GetInChildren<AnimatingProp>())
        prop->Play("on_trapped", false, 0, 1);
    Object().SetActive(false);  // it is there until the end of the frame
    engine::Destroy(Object());
}
