/*
 * Builds the texts and text keys that the interface shows for enum values, levels, name rules and
 * action tags. Enum values go through GetKey, which derives a key from reflection, and Get passes
 * that key on to LocalizeSystem. The other methods start from source texts written here in Korean,
 * which also serve as the message ids given to T. No state is kept between calls.
 */
#include "ui/text/LocalizeUtil.h"

#include "engine/text/Concat.h"
#include "engine/types/Type.h"
#include "ui/text/LocalizeSystem.h"
#include "ui/text/T.h"

using L10N::T;

// The key is a hash sign, the full name of the enum, a dot and the name of the value. A value that
// reflection cannot name gets its number instead, so an unknown 9 ends in .9 and still has a key
// of its own.
std::string LocalizeUtil::GetKey(const engine::Type& enumeration, std::int64_t value) {
    const std::string_view name = engine::NameOf(enumeration, value);
    return name.empty() ? engine::Concat('#', engine::FullName(enumeration), '.', value)
                        : engine::Concat('#', engine::FullName(enumeration), '.', name);
}

std::string LocalizeUtil::Get(const engine::Type& enumeration, std::int64_t value) {
    return LocalizeSystem::Get(GetKey(enumeration, value));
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
    } names[] = {{"default", "일반 공격"},
                 {"barehand_smash", "맨손강타"},
                 {"barehand", "맨손"},
                 {"barehand_combination", "맨손연타"},
                 {"melee", "근접"},
                 {"tackle", "몸통박치기"},
                 {"onehand", "한손"},
                 {"dodge", "구르기"},
                 {"twohand", "양손"},
                 {"guard", "무기막기"},
                 {"ranged", "투사"},
                 {"counter", "역공"},
                 {"attack", "공격"},
                 {"onehand_smash", "강타"},
                 {"defense", "방어"},
                 {"onehand_flurry", "난타"},
                 {"sword", "검"},
                 {"onehand_stab", "급소찌르기"},
                 {"axe", "도끼"},
                 {"twohand_smash", "가르기"},
                 {"blunt", "둔기"},
                 {"twohand_sweeping", "휩쓸기"},
                 {"lance", "장창"},
                 {"twohand_strike", "대지강타"},
                 {"sling", "슬링"},
                 {"lance_strike", "장창찌르기"},
                 {"bow", "활"},
                 {"lance_dash", "장창돌진"},
                 {"crossbow", "석궁"},
                 {"hard_throwing", "역투"},
                 {"kick", "발차기"},
                 {"quickshot", "연속사격"},
                 {"aimedshot", "조준사격"},
                 {"charge", "돌진"}};
    // The table is searched from the top by exact, case-sensitive comparison, so barehand does not
    // catch barehand_smash and the order of the entries does not matter.
    for (const auto& name : names)
        if (name.Tag == tag)
            return T::_(name.Name);
    // An unknown tag comes back as the caller's own view, so it lasts only as long as the caller's
    // text.
    return tag;
}
