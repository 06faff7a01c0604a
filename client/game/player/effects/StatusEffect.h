#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "shared/StatusEffect.h"

namespace Messages {
struct EffectDetail;
struct StatusEffect;
}
namespace Yaml {
struct StatusEffectTemplate;
}

namespace StatusEffectData {

// Something that lies on a character for a while: what the server says of it, and how the design data describes it.
class StatusEffect {
public:
    using Template = std::shared_ptr<const Yaml::StatusEffectTemplate>;

    StatusEffect(const Messages::StatusEffect& message, Template source);
    // One that the client makes itself, where there is no server.
    StatusEffect(std::string id, std::string titleName, std::string description, std::string icon);
    ~StatusEffect();

    std::string Id;
    int Level = 0;
    int Stack = 0;
    double Since = 0;  // server times; one without an end has 0 as Until
    double Until = 0;
    std::vector<Messages::EffectDetail> EffectDetails;
    std::string Name;
    bool IsValid = false;  // the last list of the server still had it

    void Set(const Messages::StatusEffect& message);
    const std::string& Icon() const;
    const std::string& IconColor() const;  // "positive", "negative" or empty
    const std::string& Description() const;
    float GetRemainTime() const;
    float GetEffect(Shared::StatusEffect::EffectType type, std::string_view key) const;

    // The lines of a tooltip, and one of them.
    static std::string EffectsText(const std::vector<Messages::EffectDetail>& details);
    static std::string SurvivalText(std::string_view key, float value);

private:
    Template _template;
    std::string _titleName;
};
}
