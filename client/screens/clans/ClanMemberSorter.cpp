/*
 * Sorts copies of a tribe's members and appliers once the details of all of them have been
 * requested, then stores both lists and calls back. The public lists keep their former content
 * until then.
 */
#include "clans/ClanMemberSorter.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <tuple>

#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"

namespace {

// Smaller keys come first: low grade number, known details, high level, then name. Grade 1 at
// level 30 precedes grade 1 at level 20, since -30 is less than -20. An unknown role sorts last.
auto KeyOf(const Logic::Clan::Clan& clan, const Logic::Clan::Member& member) {
    const Messages::MemberRole* role = clan.GetRole(member.RoleId);
    const Player::PlayerInfo& info = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(member.EntityId);
    return std::tuple(role ? role->Grade : std::numeric_limits<int>::max(), !info.Valid, -std::int64_t{info.Level},
                      info.Name);
}
}

void ClanMemberSorter::Request(const Logic::Clan::Clan& clan, std::function<void()> response) {
    List members = clan.Members.value_or(List());
    List appliers = clan.Appliers;
    std::vector<std::string> ids;
    for (const List* list : {&members, &appliers})
        for (const Logic::Clan::Member& member : *list)
            ids.push_back(member.EntityId);
    PlayerInfoManager::RequestPlayerInfos(
        ids, [self = engine::Ref(this), version = ++_version, clan, members = std::move(members),
              appliers = std::move(appliers), response = std::move(response)](const auto&) mutable {
            // A newer request has raised the version, so this answer is dropped without calling
            // back.
            if (!self || self->_version != version)
                return;
            const auto inOrder = [&clan](const Logic::Clan::Member& member) { return KeyOf(clan, member); };
            std::ranges::sort(members, {}, inOrder);
            std::ranges::sort(appliers, {}, inOrder);
            self->Members = std::move(members);
            self->Appliers = std::move(appliers);
            response();
        });
}
