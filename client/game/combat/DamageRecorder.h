#pragma once

#include <array>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace Messages {
struct Damage;
}

// Counts what the present target takes, from anybody, for those who balance the game.
class DamageRecorder : public engine::Component {
public:
    engine::Signal<> RecordUpdated;
    engine::Signal<> RecordEnded;  // the result is still there

    void SelectTarget(engine::SceneObject* target);
    void UnSelectTarget();

    std::string GetResult() const;  // in three lines

private:
    enum DamageRecordType { Damage, AttackCount, CriticalCount, MissCount, BlowCount, FlinchCount, Count };

    void OnTakenDamage(const Messages::Damage& damage);

    float _combatStartTime = 0;
    std::array<int, Count> _targetDamageRecord{};
    engine::Ref<engine::SceneObject> _target;
};
