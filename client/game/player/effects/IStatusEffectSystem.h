#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"

namespace Messages {
struct StatusEffect;
}
namespace StatusEffectData {
class StatusEffect;
}

// The status effects of somebody, as the server listed them last. An effect keeps its object for as long as it lasts.
class IStatusEffectSystem {
public:
    using Effect = std::shared_ptr<StatusEffectData::StatusEffect>;

    virtual ~IStatusEffectSystem() = default;

    engine::Signal<const std::string&> StatusEffectAdded;  // by id
    engine::Signal<> StatusEffectsUpdated;

    const std::vector<Effect>& StatusEffects() const { return _statusEffects; }
    Effect GetStatusEffect(std::string_view id, int level = -1) const;  // -1 for any level
    bool IsActivated(std::string_view id) const { return GetStatusEffect(id) != nullptr; }

    void SetStatusEffects(const std::vector<Messages::StatusEffect>& effects);

protected:
    virtual bool Takes(bool /*isService*/) const { return true; }  // services are the gifts of events
    virtual void OnAdded(const std::string& id) { StatusEffectAdded(id); }
    void Refresh();

    std::vector<Effect> _statusEffects;
};
