#pragma once

#include <functional>
#include <vector>

#include "clans/Clan.h"
#include "engine/objects/Ref.h"

// Puts a tribe's people in order: the highest roles first, then those of the highest level. It fetches what it has to
// know of them.
class ClanMemberSorter : public engine::Referable {
public:
    using List = std::vector<Logic::Clan::Member>;

    List Members;
    List Appliers;

    void Request(const Logic::Clan::Clan& clan, std::function<void()> response);

private:
    int _version = 0;  // answers about an older list come too late
};
