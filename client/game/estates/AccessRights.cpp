/*
 * Finds the name and the description of one right for the player's estate screens, in words that
 * depend on the kind of owner. Both public functions hand a pair of member pointers to the same
 * search, one for a player's estate and one for a tribe's, so the choice of wording is made in one
 * place. The constant table holds source texts only marked for translation; they are translated at
 * each call.
 */
#include "estates/AccessRights.h"

#include <algorithm>

#include "text/T.h"

using L10N::T;

namespace Logic::Estate::Util {
namespace {

struct Words {
    AccessRights Right;
    std::string_view Name, ClanName;
    std::string_view Description, ClanDescription;
};

constexpr Words Texts[] = {
    {AccessRights::Enter, T::N_("출입"), T::N_("출입"), T::N_("사유지의 문들을 열고 닫을 수 있도록 한다."),
     T::N_("부족 영토 및 거점의 문들을 열고 닫을 수 있도록 한다.")},
    {AccessRights::UseFacility, T::N_("설비 이용"), T::N_("설비 이용"),
     T::N_("사유지의 시설물들을 사용할 수 있도록 한다."),
     T::N_("부족 영토 및 거점의 시설물들을 사용할 수 있도록 한다.")},
    {AccessRights::Give, T::N_("사유지에 주기"), T::N_("부족 영토 및 거점에 주기"),
     T::N_("사유지에 아이템을 놓는 것 등을 할 수 있게 한다."),
     T::N_("부족 영토 및 거점에 아이템을 놓는 것 등을 할 수 있게 한다.")},
    {AccessRights::Take, T::N_("사유지에서 가져가기"), T::N_("부족 영토 및 거점에서 가져가기"),
     T::N_("사유지에 있는 아이템을 가져가거나 사유지 내에서 채집 등을 할 수 있게 한다."),
     T::N_("부족 영토 및 거점에 있는 아이템을 가져가거나 부족 영토 내에서 채집 등을 할 수 있게 한다.")},
    {AccessRights::Occupy, T::N_("건설"), T::N_("건설"), T::N_("사유지 내에 건설 부지를 선정할 수 있게 한다."),
     T::N_("부족 영토 및 거점 내에 건설 부지를 선정할 수 있게 한다.")},
    {AccessRights::Destruct, T::N_("파괴"), T::N_("파괴"), T::N_("사유지 내의 것들을 파괴할 수 있게 한다."),
     T::N_("부족 영토 및 거점 내의 것들을 파괴할 수 있게 한다.")}};

// The right is compared as a whole, not bit by bit, so a set such as RightsOnPreset has no row and
// gives an empty string. Other kinds of owners get the same empty answer.
std::string Find(OwnerType owner, AccessRights right, std::string_view Words::*own, std::string_view Words::*clan) {
    const auto found = std::ranges::find(Texts, right, &Words::Right);
    if (found == std::end(Texts) || (owner != OwnerType::Player && owner != OwnerType::ClanEstate))
        return {};
    return std::string(T::_((*found).*(owner == OwnerType::Player ? own : clan)));
}
}

std::string GetName(OwnerType owner, AccessRights right) {
    return Find(owner, right, &Words::Name, &Words::ClanName);
}

std::string GetDescription(OwnerType owner, AccessRights right) {
    return Find(owner, right, &Words::Description, &Words::ClanDescription);
}
}
