/*
 * Adds up the damage that one selected character takes and turns it into a short text. Selecting a
 * character subscribes to its damage signal and starts a fresh count; each hit then updates the
 * record and tells the listeners. Deselecting ends the subscription but keeps the figures, so the
 * result can still be read until another character is selected.
 */
#include "combat/DamageRecorder.h"

#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "messages/entities/Damage.h"
#include "player/CharacterBehavior.h"

using engine::Concat;
using engine::Fixed;
using Shared::Battle::DamageEffects;

void DamageRecorder::SelectTarget(engine::SceneObject* target) {
    auto* character = target ? target->Get<CharacterBehavior>() : nullptr;
    // The former target has to be left before _target is overwritten, or its hits would go on
    // being counted. Selecting the same one again therefore subscribes once only and starts anew.
    if (auto* before = _target ? _target->Get<CharacterBehavior>() : nullptr)
        before->TakenDamage.Remove(*this);
    _target = target;
    if (!character)
        return;
    character->TakenDamage.Add(*this,
                               [this](const Messages::Damage& damage, engine::SceneObject*) { OnTakenDamage(damage); });
    // Time counts from the selection and not from the first hit, so waiting lowers the damage per
    // second.
    _combatStartTime = engine::Time::Now;
    _targetDamageRecord = {};
}

void DamageRecorder::UnSelectTarget() {
    SelectTarget(nullptr);
    RecordEnded();
}

void DamageRecorder::OnTakenDamage(const Messages::Damage& damage) {
    auto& record = _targetDamageRecord;
    record[Damage] += damage.Value;
    ++record[AttackCount];
    // Each hit raises at most one of these counters. A value below 1 is a miss, whatever its
    // effects say.
    if (damage.Value < 1)
        ++record[MissCount];
    else if (damage.Effects == DamageEffects::Blow)
        ++record[BlowCount];
    else if (damage.Effects == DamageEffects::KnockBack)
        ++record[FlinchCount];
    else if (damage.Effects == DamageEffects::Critical)
        ++record[CriticalCount];
    // Comes last, so that a listener that calls GetResult finds this hit included.
    RecordUpdated();
}

std::string DamageRecorder::GetResult() const {
    const auto& record = _targetDamageRecord;
    const double seconds = engine::Time::Now - _combatStartTime;
    // Shares refer to all attacks, misses included: 10 attacks with 2 misses and 3 criticals give
    // 80% hits and 30% criticals. Before the first attack the share is 0.
    const auto share = [&](int count) {
        const int attacks = record[AttackCount];
        return Concat(Fixed(attacks > 0 ? 100.0 * count / attacks : 0, 1), "%");
    };
    return Concat(
        record[Damage], " damage / ", Fixed(seconds, 1), " sec\n", record[AttackCount], " atk, ", record[MissCount],
        " miss, ", record[CriticalCount], " crit\nDPS: ", Fixed(seconds > 0 ? record[Damage] / seconds : 0, 1),
        " / Hit: ", share(record[AttackCount] - record[MissCount]), " / Crit: ", share(record[CriticalCount]));
}
