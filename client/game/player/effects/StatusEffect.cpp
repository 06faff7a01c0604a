/*
 * Joins the changing state of an effect, which Set copies from a message, with the fixed texts and
 * icon of its template. Both constructors end in Set, so a new effect starts out valid. The static
 * functions turn effect details into localized tooltip lines.
 */
#include "player/effects/StatusEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Concat.h"
#include "gamedata/StatusEffects.h"
#include "messages/entities/StatusEffects.h"
#include "net/Connections.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"

using L10N::T;
using Shared::StatusEffect::EffectType;

namespace StatusEffectData {

// The title falls back on the template's name, so source must not be null. It reads _template,
// which is initialized first because it is declared first.
StatusEffect::StatusEffect(const Messages::StatusEffect& message, Template source)
    : _template(std::move(source)),
      _titleName(message.NameGettext.empty() ? std::string(_template->Name) : std::string(message.NameGettext)) {
    Set(message);
}

StatusEffect::StatusEffect(std::string id, std::string titleName, std::string description, std::string icon)
    : _titleName(std::move(titleName)) {
    // The accessors read from a template, so one is made here with only the description and icon
    // filled in.
    auto own = std::make_shared<Yaml::StatusEffectTemplate>();
    own->Description = std::move(description);
    own->Icon = std::move(icon);
    _template = std::move(own);
    Set({.EffectId = std::move(id)});
}

// Defined here because the header only declares EffectDetail, and destroying the vector needs the
// whole type.
StatusEffect::~StatusEffect() = default;

void StatusEffect::Set(const Messages::StatusEffect& message) {
    Id = message.EffectId;
    Level = message.Level;
    Stack = message.Stacked;
    Since = message.Since;
    Until = message.Until;
    EffectDetails = message.Effects;
    // Built from the bare title, so repeated calls don't pile up counts: a stack of 3 gives "Title
    // (3)", 0 or 1 just "Title".
    Name = Stack > 1 ? T::Format("{0} ({1})", _titleName, Stack) : _titleName;
    IsValid = true;
}

const std::string& StatusEffect::Icon() const {
    return _template->Icon;
}
const std::string& StatusEffect::IconColor() const {
    return _template->IconColor;
}
const std::string& StatusEffect::Description() const {
    return _template->Description;
}

float StatusEffect::GetRemainTime() const {
    // An effect without an end has Until 0 and so gives 0, just like one that has run out.
    return std::max(0.0f, static_cast<float>(Until - Connections::Frontend().GetPredictedServerTime()));
}

float StatusEffect::GetEffect(EffectType type, std::string_view key) const {
    const auto found = std::ranges::find_if(
        EffectDetails, [&](const auto& detail) { return detail.Type == type && detail.Key == key; });
    // 0 also stands for no such detail.
    return found == EffectDetails.end() ? 0 : found->Value;
}

std::string StatusEffect::EffectsText(const std::vector<Messages::EffectDetail>& details) {
    std::string text;
    EffectType lastType = EffectType::Invalid;
    for (const Messages::EffectDetail& detail : details) {
        std::string line;
        if (detail.Type == EffectType::Modifier)
            line = LocalizeUtil::GetModifierDescription(detail.Key, detail.Value, false);
        else if (detail.Type == EffectType::Survival)
            line = SurvivalText(detail.Key, detail.Value);
        // Other types and zero survival values give no line. They leave lastType alone, so they
        // don't split a group.
        if (line.empty())
            continue;
        // Lines of one type stand together and a blank line parts the types: two modifiers and a
        // survival effect give "A\nB\n\nC".
        if (!text.empty())
            text += detail.Type == lastType ? "\n" : "\n\n";
        text += line;
        lastType = detail.Type;
    }
    return text;
}

std::string StatusEffect::SurvivalText(std::string_view key, float value) {
    if (value == 0)
        return {};
    const std::string nameKey = engine::Concat("#survival_", key);
    const std::string_view name = LocalizeSystem::Get(nameKey);
    // Values are per second, but fatigue is told per minute: 0.01 becomes 0.6. The wording carries
    // the sign, so the number is shown without it.
    if (key == "fatigue")
        return T::_(value > 0 ? T::N_("{0} 분당 {1:N2} 증가") : T::N_("{0} 분당 {1:N2} 감소"), name,
                    std::abs(value * 60));
    return T::_(value > 0 ? T::N_("{0} 초당 {1:N2} 증가") : T::N_("{0} 초당 {1:N2} 감소"), name, std::abs(value));
}
}
