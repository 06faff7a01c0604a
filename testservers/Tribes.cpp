/*
 * Holds the tribes in memory: those from the world's documents, completed where they lack members
 * or roles, and those that players found later. Membership lives in each tribe's record as pairs
 * of player and role id, and every question about a player searches these lists instead of keeping
 * a second index. Members must be set before anything asks for a role or changes membership, which
 * both ways of making a tribe see to.
 */
#include "testservers/Tribes.h"

#include <algorithm>

#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "testservers/World.h"

using Shared::Clan::Permissions;
using Shared::Clan::UserType;

namespace TestServers {
namespace {
Logic::Clan::RoleInfo Role(int id, int grade, int permissions, UserType type, std::string name) {
    Logic::Clan::RoleInfo role{.Id = id, .Grade = grade, .Permissions = Permissions(permissions), .UserType = type};
    role.Name = Gettext{std::move(name)};
    return role;
}

// What a tribe begins with.
void GiveRoles(Logic::Clan::ClanJson& record) {
    // The keys repeat the ids as text, but RoleOf compares Id, not the key. Role 0 is the one that
    // Found gives to the chief.
    constexpr int MayApprove = 1;
    record.RoleInfos["0"] = Role(0, 0, 0, UserType::Root, "족장");
    record.RoleInfos["1"] = Role(1, 1, MayApprove, UserType::Normal, "사냥꾼");
    record.RoleInfos["2"] = Role(2, 2, 0, UserType::Normal, "새내기");
}
}

// Also null for a member whose role id matches no role, and Of then passes over this tribe.
const Logic::Clan::RoleInfo* Tribes::Tribe::RoleOf(const std::string& playerId) const {
    for (const auto& [id, roleId] : *Record.Members)
        if (id == playerId)
            for (const auto& [key, role] : Record.RoleInfos)
                if (role.Id == roleId)
                    return &role;
    return nullptr;
}

// Works on a copy, since the stored texts are the keys by which other locales are translated.
Logic::Clan::ClanJson Tribes::Tribe::Shown(const std::string& locale) const {
    Logic::Clan::ClanJson record = Record;
    record.Mainland = World::Translate(record.Mainland, locale);
    for (auto& [key, role] : record.RoleInfos)
        role.Name = World::Translate(role.Name, locale);
    return record;
}

// Removing first prevents a double entry and ends his application, so adding a member again just
// changes his role.
void Tribes::Tribe::Add(const std::string& playerId, int roleId) {
    Remove(playerId);
    Record.Members->push_back({playerId, roleId});
    ++Record.MemberCount;
}

// The count falls by what was really erased, so removing a stranger leaves it alone.
void Tribes::Tribe::Remove(const std::string& playerId) {
    std::erase(Record.Appliers, playerId);
    Record.MemberCount -= static_cast<int>(
        std::erase_if(*Record.Members, [&playerId](const auto& member) { return member.Item1 == playerId; }));
}

Tribes::Tribes() {
    for (Logic::Clan::ClanJson& record : World::Read<std::vector<Logic::Clan::ClanJson>>("/clans")) {
        Tribe& tribe = All[record.Id];
        // FileOf ends the path in ".json", which is exchanged for "png" below.
        std::filesystem::path picture = World::FileOf(engine::Concat("/emblems/", record.Id));
        if (const auto bytes = engine::ReadFile(picture.replace_extension("png")))
            tribe.Emblem.assign(bytes->begin(), bytes->end());
        if (!record.Members)
            record.Members.emplace();
        // Counted from the list, whatever the document says.
        record.MemberCount = static_cast<int>(record.Members->size());
        if (record.RoleInfos.empty())
            GiveRoles(record);
        tribe.Record = std::move(record);
    }
}

Tribes::Tribe* Tribes::Find(const std::string& id) {
    const auto found = All.find(id);
    return found == All.end() ? nullptr : &found->second;
}

Tribes::Tribe* Tribes::Of(const std::string& playerId) {
    for (auto& [id, tribe] : All)
        if (tribe.RoleOf(playerId))
            return &tribe;
    return nullptr;
}

Tribes::Tribe& Tribes::Found(const std::string& name, const std::string& chiefId) {
    // The prefix is what IsFounded looks for; the first one is "tribe-1".
    const std::string id = engine::Concat("tribe-", ++_founded);
    Tribe& tribe = All[id];
    Logic::Clan::ClanJson& record = tribe.Record;
    record.Id = id;
    record.Name = name;
    record.Level = 1;
    record.Capacity = 10;
    record.Mainland = Gettext{"바람 잔 바닷가"};
    record.Members.emplace();
    GiveRoles(record);
    tribe.Add(chiefId, 0);
    return tribe;
}

Messages::Member Tribes::MemberOf(const std::string& playerId) {
    Messages::Member member{.EntityId = playerId};
    if (const Tribe* tribe = Of(playerId)) {
        member.ClanId = tribe->Record.Id;
        member.ClanName = tribe->Record.Name;
        // Not null here, because Of only answers tribes in which RoleOf finds him.
        member.RoleId = tribe->RoleOf(playerId)->Id;
        return member;
    }
    for (const auto& [id, tribe] : All)
        if (std::ranges::count(tribe.Record.Appliers, playerId) > 0)
            member.ApplyingClanId = id;
    return member;
}
}
