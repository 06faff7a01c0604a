/*
 * Turns things that are not texts themselves, such as enum values, action tags and modifier ids,
 * into texts for the player. Enum values go through a "#" key that LocalizeSystem looks up, action
 * tags through a fixed table of Korean names, and modifiers through their rows in
 * SkillModifierYaml. The modifier methods share two helpers, one that writes the size of a change
 * and one that decides whether it counts as an increase, so signs and words follow the same rule.
 */
#include "text/LocalizeUtil.h"

#include <cmath>

#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "gamedata/Skills.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using L10N::T;

std::string LocalizeUtil::GetKey(const engine::Type& enumeration, std::int64_t value) {
    const std::string_view name = engine::NameOf(enumeration, value);
    // A value without a name is written as its number, so an unnamed 7 gives a key that ends in
    // ".7".
    return name.empty() ? engine::Concat('#', engine::FullName(enumeration), '.', value)
                        : engine::Concat('#', engine::FullName(enumeration), '.', name);
}

std::string LocalizeUtil::Get(const engine::Type& enumeration, std::int64_t value) {
    // The key is a temporary and the view from LocalizeSystem::Get is good only as long as its
    // key, hence the copy.
    return std::string(LocalizeSystem::Get(GetKey(enumeration, value)));
}

std::string LocalizeUtil::FormatLevel(int level) {
    return T::_("{0:lv:}", level);
}

std::string_view LocalizeUtil::GetNameRoleHelpText() {
    return T::_("한글 10자, 영문 20자, 띄어쓰기, 특수문자 <em>-</em>및 <em>.</em> 사용 가능");
}

std::string_view LocalizeUtil::GetNameRoleDescription() {
    return T::_(
        "<em>띄어쓰기와 특수문자 제한</em>\n처음과 마지막 글자가 될 수 없습니다.\n띄어쓰기는 한 번만 사용할 수 "
        "있습니다.\n특수문자는 연이어 쓸 수 없습니다.\n");
}

std::string_view LocalizeUtil::ActionTagName(std::string_view tag) {
    static constexpr struct {
        std::string_view Tag, Name;
    } names[] = {{"default", T::N_("일반 공격")},
                 {"barehand_smash", T::N_("맨손강타")},
                 {"barehand", T::N_("맨손")},
                 {"barehand_combination", T::N_("맨손연타")},
                 {"melee", T::N_("근접")},
                 {"tackle", T::N_("몸통박치기")},
                 {"onehand", T::N_("한손")},
                 {"dodge", T::N_("구르기")},
                 {"twohand", T::N_("양손")},
                 {"guard", T::N_("무기막기")},
                 {"ranged", T::N_("투사")},
                 {"counter", T::N_("역공")},
                 {"attack", T::N_("공격")},
                 {"onehand_smash", T::N_("강타")},
                 {"defense", T::N_("방어")},
                 {"onehand_flurry", T::N_("난타")},
                 {"sword", T::N_("검")},
                 {"onehand_stab", T::N_("급소찌르기")},
                 {"axe", T::N_("도끼")},
                 {"twohand_smash", T::N_("가르기")},
                 {"blunt", T::N_("둔기")},
                 {"twohand_sweeping", T::N_("휩쓸기")},
                 {"lance", T::N_("장창")},
                 {"twohand_strike", T::N_("대지강타")},
                 {"sling", T::N_("슬링")},
                 {"lance_strike", T::N_("장창찌르기")},
                 {"bow", T::N_("활")},
                 {"lance_dash", T::N_("장창돌진")},
                 {"crossbow", T::N_("석궁")},
                 {"hard_throwing", T::N_("역투")},
                 {"kick", T::N_("발차기")},
                 {"quickshot", T::N_("연속사격")},
                 {"aimedshot", T::N_("조준사격")},
                 {"charge", T::N_("돌진")}};
    // The table holds Korean names and the translation happens on each call. The whole tag must
    // match: "onehand_smash" does not stop at "onehand".
    for (const auto& name : names)
        if (name.Tag == tag)
            return T::_(name.Name);
    // This is the caller's own view, good only as long as the text behind `tag`.
    return tag;
}

namespace {
using Shared::Ability::ApplyType;
using Yaml::SkillModifier;

std::string Number(const SkillModifier& modifier, float value) {
    const bool isRatio = modifier.increase_type == Shared::Ability::IncreaseType::Ratio;
    // Ratios are stored as fractions: 0.125 is written as "12.5%", while a plain 12.5 stays
    // "12.5".
    return T::Format(isRatio ? "{0:0.##%}" : "{0:0.#}", value);
}

// Of some modifiers, such as the time that work takes, less is more.
bool IsIncrease(const SkillModifier& modifier, float value) {
    // With `inverse` set, -0.1 is an increase and 0.1 is not. Zero is neither, so callers deal
    // with it first.
    return modifier.inverse ? value < 0 : value > 0;
}
}

std::string LocalizeUtil::GetModifierName(std::string_view modifier) {
    const auto row = Yaml::SkillModifierYaml::Get(modifier);
    return std::string(row && !row->name.empty() ? std::string_view(row->name) : modifier);
}

std::string LocalizeUtil::GetModifierValueString(std::string_view modifier, float value) {
    const auto row = Yaml::SkillModifierYaml::Get(modifier);
    // Tested before zero, because replacing a value with 0 is still a change and reads "=0".
    if (row && row->apply_type == ApplyType::Replace)
        return "=" + Number(*row, value);
    if (!row || value == 0)
        return T::Format("{0}", value);
    // The sign tells gain from loss, not the sign of the number: an inverse ratio of -0.1 gives
    // "+10%". std::abs keeps a second minus out.
    return (IsIncrease(*row, value) ? "+" : "-") + Number(*row, std::abs(value));
}

std::string LocalizeUtil::GetModifierDescription(std::string_view modifier, float value, bool useSign) {
    const auto row = Yaml::SkillModifierYaml::Get(modifier);
    if (!row)
        return {};
    if (row->apply_type == ApplyType::Replace)
        return T::Format(useSign ? "{0} ={1}" : "{0} {1}", row->name, Number(*row, value));
    // Only an added zero changes nothing; a replacing zero has already returned above.
    if (value == 0)
        return {};
    const std::string size = Number(*row, std::abs(value));
    // The signed form has a fixed order of name and size, while the worded form is a translatable
    // sentence.
    if (IsIncrease(*row, value))
        return useSign ? T::Format("{0} +{1}", row->name, size) : T::_("{0} {1} 증가", row->name, size);
    return useSign ? T::Format("{0} -{1}", row->name, size) : T::_("{0} {1} 감소", row->name, size);
}
