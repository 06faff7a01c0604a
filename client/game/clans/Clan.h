#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Gettext.h"
#include "engine/types/OrderedMap.h"
#include "messages/social/ClanMembers.h"
#include "net/Pair.h"

namespace Logic::Clan {

// A tribe as the gateway describes it.
struct RoleInfo {
    int Id = 0;
    int Grade = 0;
    Shared::Clan::Permissions Permissions{};
    Shared::Clan::UserType UserType{};
    Gettext Name;
    REFLECTED
};
struct ClanJson {
    std::string Id;
    std::string Name;
    std::int64_t Fund = 0;
    int Level = 0;
    std::int64_t Exp = 0;
    std::string Intro;
    std::string Notice;
    int MemberCount = 0;
    int Capacity = 0;
    Gettext Mainland;
    std::optional<std::vector<Pair<std::string, int>>> Members;  // with their roles
    double RenameableUntil = 0;
    double EmblemChangeableUntil = 0;
    std::vector<std::string> Appliers;
    engine::OrderedMap<std::string, RoleInfo> RoleInfos;
    REFLECTED
};
struct ClanJsonContainer {
    std::vector<ClanJson> Clans;
    REFLECTED
};

// Somebody who belongs to a tribe, or would like to.
struct Member {
    std::string EntityId;
    int RoleId = -1;
    bool IsApplier = false;

    friend bool operator==(const Member& a, const Member& b) { return a.EntityId == b.EntityId; }
};

// What is known of one tribe. Whoever keeps it sees what is learnt later.
class Clan {
public:
    using Roles = std::vector<Messages::MemberRole>;

    static constexpr int MaxClanNoticeLength = 250;
    static constexpr int MaxClanIntroLength = 55;

    std::string Id;  // empty when there is no such tribe
    std::string Name;
    int Capacity = 0;
    int Level = 0;
    std::int64_t Exp = 0;
    float Fund = 0;
    std::string Notice;
    std::string Intro;
    std::string Mainland;              // where it lives
    double RenameableUntil = 0;        // server time
    double EmblemChangeableUntil = 0;  // server time
    bool IsDetail = false;             // otherwise only its size is known, not its members
    std::optional<std::vector<Member>> Members;
    std::vector<Member> Appliers;

    void Set(const ClanJson& json, bool isDetail);

    int MemberCount() const { return Members ? static_cast<int>(Members->size()) : _memberCount; }
    const Roles& RoleInfos() const { return _roles; }   // the highest first
    const Messages::MemberRole* GetRole(int id) const;  // null for one that it does not have
    const Member* GetMember(std::string_view entityId) const;
    const Member* GetApplier(std::string_view entityId) const;

    static const std::vector<Shared::Clan::Permissions>& Permissions();  // each, without None

private:
    Roles _roles;
    int _memberCount = 0;
};
}

// What a role in a tribe allows. The head of the tribe may do everything.
namespace MemberRoleExtension {

bool IsSuperuser(const Messages::MemberRole& role);
bool HasPermission(const Messages::MemberRole& role, Shared::Clan::Permissions permission);
std::string GetName(const Messages::MemberRole& role);  // for labels: a crown marks the head's
std::string DescribePermissions(const Messages::MemberRole& role);
}
