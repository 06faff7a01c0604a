/*
 * Registers the faction, talk and messenger records for reflection, and puts each faction's talks
 * in rising order of FriendshipPoint.
 */
#include "gamedata/Factions.h"

#include <algorithm>

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(FactionReward, Money, TitleId)
REFLECT(Faction, Name, Description, FriendshipLabel, LevelThresholds, Titles, Cooltime, DisplayCooltime, Rewards,
        Season)
REFLECT_MAP(Factions)
REFLECT(Talk, Messenger, Target, Message)
REFLECT(Talks, FriendshipPoint, NoticeType, (List, "talks"), Title, (IsRead, "IsRead"))
REFLECT_MAP(TalksYaml)
REFLECT(Messenger, Name, Portrait)
REFLECT_MAP(MessengersYaml)

void TalksYaml::OnInitalized() {
    // A stable sort, so talks with equal points keep the document's order: 20, 10a, 10b becomes
    // 10a, 10b, 20.
    for (auto& [faction, talks] : *this)
        std::stable_sort(talks.begin(), talks.end(),
                         [](const Talks& a, const Talks& b) { return a.FriendshipPoint < b.FriendshipPoint; });
}
}
