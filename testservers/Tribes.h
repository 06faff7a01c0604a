#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "clans/Clan.h"
#include "messages/buildings/ClanWarphole.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/progression/ClanResearch.h"
#include "messages/social/ClanAllies.h"

namespace TestServers {

// The tribes of the islands. The game server changes them; the gateway shows them to everybody.
class Tribes {
public:
    struct Tribe {
        Logic::Clan::ClanJson Record;
        std::vector<std::uint8_t> Emblem;  // a PNG picture; empty without one
        std::vector<Messages::AllySlot> Allies;
        std::vector<Messages::ClanResearch> Research;
        std::optional<Messages::ClanCargoWarphole> Base;
        std::map<std::string, std::int64_t> Shares;  // of what the base has earned, for members to fetch

        const Logic::Clan::RoleInfo* RoleOf(const std::string& playerId) const;  // null for who is no member
        Logic::Clan::ClanJson Shown(const std::string& locale) const;            // as the gateway tells of it
        bool HoldsBase() const { return Base && Base->BattleInfo; }              // else another tribe has won it
        bool Exists() const { return !Record.Members->empty(); }                 // somebody is left
        bool IsFull() const { return Record.MemberCount >= Record.Capacity; }
        void Add(const std::string& playerId, int roleId);
        void Remove(const std::string& playerId);  // also as an applicant
    };

    Tribes();

    std::map<std::string, Tribe> All;  // by id
    Tribe* Find(const std::string& id);
    Tribe* Of(const std::string& playerId);
    Tribe& Found(const std::string& name, const std::string& chiefId);               // a new one
    static bool IsFounded(std::string_view id) { return id.starts_with("tribe-"); }  // by a player who is here
    Messages::Member MemberOf(const std::string& playerId);

private:
    int _founded = 0;
};
}
