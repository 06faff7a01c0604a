/*
 * Turns the gateway's description of a clan into the form the client works with, and answers
 * questions about its members, roles and permissions. Set replaces the fields it fills instead of
 * merging them, and rebuilds the role, member and applier lists. Pointers from GetRole, GetMember
 * and GetApplier lead into those lists, so they must not be kept across another Set.
 */
#include "clans/Clan.h"

#include <algorithm>
#include <tuple>

#include "core/GettextType.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "text/T.h"
#include "ui/PlayerText.h"

namespace Logic::Clan {

REFLECT(RoleInfo, Id, Grade, Permissions, UserType, Name)
REFLECT(ClanJson, (Id, Required), Name, Fund, Level, Exp, Intro, Notice, MemberCount, Capacity, Mainland, Members,
        RenameableUntil, EmblemChangeableUntil, Appliers, RoleInfos)
REFLECT(ClanJsonContainer, (Clans, Required))

namespace {
const Member* Find(const std::vector<Member>& members, std::string_view entityId) {
    const auto found =
        std::ranges::find(members, entityId, [](const Member& m) { return std::string_view(m.EntityId); });
    return found == members.end() ? nullptr : &*found;
}
}

void Clan::Set(const ClanJson& json, bool isDetail) {
    Id = json.Id;
    Name = PlayerText(json.Name);
    Capacity = json.Capacity;
    Fund = static_cast<float>(json.Fund);
    Level = json.Level;
    Notice = PlayerText(json.Notice);
    Intro = PlayerText(json.Intro);
    Exp = json.Exp;
    Mainland = json.Mainland;
    RenameableUntil = json.RenameableUntil;
    EmblemChangeableUntil = json.EmblemChangeableUntil;
    IsDetail = isDetail;

    _roles.clear();
    for (const auto& [key, info] : json.RoleInfos)
        _roles.push_back({.Id = info.Id,
                          .Name = PlayerText(info.Name),
                          .Grade = info.Grade,
                          .Permissions = info.Permissions,
                          .UserType = info.UserType});
    // Lower grade numbers come first, and the id settles ties: grade and id pairs (2, 5), (1, 9),
    // (2, 3) end as (1, 9), (2, 3), (2, 5).
    std::ranges::sort(_roles, {}, [](const Messages::MemberRole& role) { return std::tuple(role.Grade, role.Id); });

    // No list and an empty list differ: without one, MemberCount() falls back to the number sent,
    // while an empty list makes it 0.
    Members.reset();
    _memberCount = json.MemberCount;
    if (json.Members) {
        Members.emplace();
        for (const auto& [entityId, roleId] : *json.Members)
            Members->push_back({entityId, roleId});
    }
    Appliers.clear();
    for (const std::string& entityId : json.Appliers)
        Appliers.push_back({.EntityId = entityId, .IsApplier = true});
}

const Messages::MemberRole* Clan::GetRole(int id) const {
    const auto found = std::ranges::find(_roles, id, &Messages::MemberRole::Id);
    return found == _roles.end() ? nullptr : &*found;
}

const Member* Clan::GetMember(std::string_view entityId) const {
    // Null can mean that the member list is not known, not just that this one is missing from it.
    return Members ? Find(*Members, entityId) : nullptr;
}

const Member* Clan::GetApplier(std::string_view entityId) const {
    return Find(Appliers, entityId);
}

const std::vector<Shared::Clan::Permissions>& Clan::Permissions() {
    using enum Shared::Clan::Permissions;
    // Built at the first call and shared afterwards. The order here is also the order in which
    // DescribePermissions names them.
    static const std::vector all{ApproveMember, PromoteMember, EditClanInfo, OccupyWarphole, Research};
    return all;
}
}

namespace MemberRoleExtension {

bool IsSuperuser(const Messages::MemberRole& role) {
    return role.UserType == Shared::Clan::UserType::Root;
}

bool HasPermission(const Messages::MemberRole& role, Shared::Clan::Permissions permission) {
    const int asked = static_cast<int>(permission);
    // Permissions are bits: a role holding 6 passes when asked for 2, but not for 1. For a
    // superuser the stored bits don't matter, and asking for 0 fails for everyone.
    return (IsSuperuser(role) ? asked : asked & static_cast<int>(role.Permissions)) != 0;
}

std::string GetName(const Messages::MemberRole& role) {
    const std::string name = role.Name.value_or("");
    return IsSuperuser(role) ? engine::Concat(name, " <em>[icon=crown]</em>") : name;
}

std::string DescribePermissions(const Messages::MemberRole& role) {
    std::string names;
    for (const Shared::Clan::Permissions permission : Logic::Clan::Clan::Permissions())
        if (HasPermission(role, permission))
            names += engine::Concat(names.empty() ? "" : ", ", L10N::T::GetName(permission));
    // A role with none of the listed permissions gets a text of its own, so that the label is not
    // blank.
    return names.empty() ? std::string(L10N::T::_("권한 없음")) : names;
}
}
