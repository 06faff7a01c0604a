#pragma once

#include <optional>

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Economy.h"
#include "shared/Faction.h"

namespace Yaml {

struct FactionReward {
    engine::OrderedMap<Shared::Economy::Currency, int> Money;
    std::string TitleId;
    REFLECTED
};

// Somebody to work for.
struct Faction {
    Gettext Name;
    Gettext Description;
    Gettext FriendshipLabel;
    std::vector<int> LevelThresholds;  // the points that each level takes
    std::vector<Gettext> Titles;
    int Cooltime = 0;
    bool DisplayCooltime = false;
    std::vector<FactionReward> Rewards;
    std::string Season;
    REFLECTED
};

struct Factions : SingletonDict<Shared::Faction::FactionType, Faction> {
    REFLECTED
};

// One line of a talk.
struct Talk {
    Shared::Faction::Messenger Messenger{};
    std::optional<Shared::Faction::Messenger> Target;
    Gettext Message;
    REFLECTED
};

// A talk that a faction has with the player once they are friends enough.
struct Talks {
    int FriendshipPoint = 0;
    Shared::Faction::TalkType NoticeType{};
    std::vector<Talk> List;
    Gettext Title;
    mutable bool IsRead = false;  // the player's own mark
    REFLECTED
};

// In the order of friendship.
struct TalksYaml : SingletonDict<Shared::Faction::FactionType, std::vector<Talks>> {
    void OnInitalized();
    REFLECTED
};

struct Messenger {
    Gettext Name;
    std::string Portrait;
    REFLECTED
};

struct MessengersYaml : ValueDict<Shared::Faction::Messenger, Messenger> {
    REFLECTED
};
}
