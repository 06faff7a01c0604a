/*
 * Plays a particle and a sound at the matching body part when a status effect named in the table
 * is added to the present target. SetTarget chooses whose body is used, and the StatusEffectAdded
 * signal then leads to OnEffectAdded, which looks up the effect by its id. With no target held, or
 * with an id outside the table, nothing is played.
 */
#include "combat/InjuryEffectEmitter.h"

#include <algorithm>

#include "combat/TargetStatusEffectSystem.h"
#include "player/PlayerBehavior.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

using Shared::Battle::BodyPart;

namespace {
struct InjuryParticleInfo {
    std::string_view EffectId;
    Shared::Battle::BodyPart Part;
    const char* ParticlePath;
    const char* SoundEvent;
};
// The ids are compared as whole strings with the one the signal brings, so a changed id here
// silently ends that effect.
constexpr InjuryParticleInfo Injuries[] = {
    {"head_injury", BodyPart::Head, "Particle/Prefabs/Selvora_01/05_UIEffect/FX_UIEffect_PartsBroken_Teeth_01.prefab",
     "hit_parts_broken_teeth"},
    {"body_injury", BodyPart::Body, "Particle/Prefabs/Selvora_01/05_UIEffect/FX_UIEffect_PartsBroken_Viscus_01.prefab",
     "hit_parts_broken_viscus"},
    {"leg_injury", BodyPart::Leg, "Particle/Prefabs/Selvora_01/05_UIEffect/FX_UIEffect_PartsBroken_Leg_01.prefab",
     "hit_parts_broken_leg"},
    {"tail_injury", BodyPart::Tail, "Particle/Prefabs/Selvora_01/05_UIEffect/FX_UIEffect_PartsBroken_Tail_01.prefab",
     "hit_parts_broken_tail"},
};
}

void InjuryEffectEmitter::OnFirstFrame() {
    TargetStatusEffectSystem::Instance().StatusEffectAdded.Add(*this, &InjuryEffectEmitter::OnEffectAdded);
}

void InjuryEffectEmitter::SetTarget(engine::SceneObject* target) {
    auto* character = target ? target->Get<CharacterBehavior>() : nullptr;
    // The cast of null gives null, so a player, an empty target and an object without
    // CharacterBehavior all clear the target.
    _curTargetAnimal = dynamic_cast<PlayerBehavior*>(character) ? nullptr : character;
}

void InjuryEffectEmitter::OnEffectAdded(const std::string& effectId) {
    constexpr engine::Vec3 Above(0, 150, 0);
    const auto injury = std::ranges::find(Injuries, effectId, &InjuryParticleInfo::EffectId);
    CharacterBehavior* animal = _curTargetAnimal;
    if (!animal || injury == std::end(Injuries))
        return;
    // Not every body need have the part, so the Bip001 transform stands in for it, and the object
    // itself when that is missing too.
    const engine::SceneObject* part = animal->GetBodyPartTransform(injury->Part, true);
    if (!part)
        part = animal->Bip001Transform() ? animal->Bip001Transform() : &animal->Object();
    ParticleManager::Emit(injury->ParticlePath, {.Position = part->Place().Position() + Above});
    SoundManager::PlayEvent(injury->SoundEvent, SoundPosition::Fix(part->Place().Position()));
}
