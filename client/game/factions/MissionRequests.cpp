// What FactionSystem asks of the server about missions.

#include "engine/text/Concat.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/MissionToDo.h"
#include "gamedata/Prototypes.h"
#include "items/Inventory.h"
#include "messages/buildings/Cost.h"
#include "messages/progression/FactionDelivery.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "progression/ToDoListSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"

using engine::Concat;
using L10N::T;

namespace {
constexpr float MessageTime = 4;  // seconds
}

// The infos are taken over by OnMissionInfos before onResult hears true, so the callback runs
// after that update. Any answer other than MissionInfos ends in Rest and reports false without
// touching the missions.
void FactionSystem::RecommendMissions(const std::string& entityId, const Point2& tile,
                                      std::function<void(bool)> onResult) {
    Connections::Frontend()
        .Ask(Messages::RecommendMissions{entityId, tile})
        .On<Messages::MissionInfos>(*this,
                                    [this, onResult](const Messages::MissionInfos& infos) {
                                        OnMissionInfos(infos);
                                        onResult(true);
                                    })
        .Rest(*this, [onResult](const R7Network::Packet&) { onResult(false); });
}

// Sends and forgets: no handler for the answer is attached here, so a caller can't tell from this
// call whether the mission was accepted.
void FactionSystem::AcceptMission(const std::string& entityId, const Point2& tile, const std::string& id) {
    Connections::Frontend().Send(Messages::AcceptMission{entityId, tile, id});
}

// Nothing is removed locally. Only after the server's OK is the mission list asked for again.
void FactionSystem::CancelMission(const std::string& id) {
    Connections::Frontend().Send(Messages::CancelMission{id}).On<Messages::OK>(*this, [](const Messages::OK&) {
        Connections::Frontend().Send(Messages::GetMissions{});
    });
}

// The new recommendation is asked for inside the OK handler, so it can't overtake the
// cancellation, and a refused cancellation asks for none. entityId and tile are captured by value
// because the caller's references may be gone when the answer comes.
void FactionSystem::CancelAndRecommendMission(const std::string& id, const std::string& entityId, const Point2& tile) {
    Connections::Frontend()
        .Send(Messages::CancelMission{id})
        .On<Messages::OK>(*this, [entityId, tile](const Messages::OK&) {
            Connections::Frontend().Ask(Messages::RecommendMissions{entityId, tile});
        });
}

void FactionSystem::RecommendMissionImmediately(const std::string& entityId, const Point2& tile, FactionType type) {
    Connections::Frontend().Send(Messages::RecommendMissionImmediately{entityId, tile, type});
}

void FactionSystem::ShuffleMission(const std::string& entityId, const Point2& tile, FactionType type) {
    Connections::Frontend()
        .Send(Messages::ShuffleMission{entityId, tile, type})
        .On<Messages::MissionInfos>(*this, [this, type](const Messages::MissionInfos& infos) {
            // The infos are applied even for a faction that is not enabled; only the message to
            // the player depends on IsFactionEnabled, which is checked after them.
            OnMissionInfos(infos);
            if (IsFactionEnabled(type))
                UIManager::SystemMsg(T::_("'{0}'{0:-으로}부터 다른 임무를 받았습니다.", Faction::NameOf(type)),
                                     MessageTime);
        });
}

void FactionSystem::RechargeMissionShuffleCount(const std::string& entityId, const Point2& tile) {
    Connections::Frontend()
        .Send(Messages::RechargeMissionShuffleCount{entityId, tile})
        .On<Messages::MissionInfos>(*this, [this](const Messages::MissionInfos& infos) {
            OnMissionInfos(infos);
            UIManager::SystemMsg(T::_("다른 임무 받기 횟수가 충전되었습니다."), MessageTime);
        });
}

// onCosts is attached to the Costs answer alone. Should the server answer with something else, it
// isn't called from here, so a caller must not wait on it to unlock anything.
void FactionSystem::GetRecommendMissionImmediatelyCost(FactionType type, CostsCallback onCosts) {
    Connections::Frontend().Ask(Messages::GetRecommendMissionCost{type}).On<Messages::Costs>(*this, std::move(onCosts));
}

void FactionSystem::GetRechargeShuffleCost(FactionType type, CostsCallback onCosts) {
    Connections::Frontend().Ask(Messages::GetRechargeShuffleCost{type}).On<Messages::Costs>(*this, std::move(onCosts));
}

void FactionSystem::GetFactionDeliveryConditions(
    const std::string& entityId, const Point2& tile, FactionType type,
    std::function<void(const Messages::FactionDeliveryCondition&)> onCondition) {
    Connections::Frontend()
        .Ask(Messages::GetFactionDeliveryCondition{{entityId, tile}, type})
        .On<Messages::FactionDeliveryCondition>(*this, std::move(onCondition));
}

// The items are taken by value and moved into the message, so a caller that is done with its list
// can move it in.
void FactionSystem::DeliveryItems(const std::string& entityId, const Point2& tile, FactionType type,
                                  std::vector<std::string> items) {
    Connections::Frontend().Send(Messages::DeliverItems{entityId, tile, type, std::move(items)});
}

// Null both when the to-do list has no collection under the faction's key and when the one found
// is of another type, so callers must check it. The key comes from GenerateKey, the same function
// that names the collections when they are made.
std::shared_ptr<Logic::Faction::MissionToDoCollection> FactionSystem::FindFactionToDoCollection(FactionType faction) {
    using Logic::Faction::MissionToDoCollection;
    const std::string key = MissionToDoCollection::GenerateKey(faction);
    return std::dynamic_pointer_cast<MissionToDoCollection>(ToDoListSystem::Instance().FindCollection(key));
}

// Joins the parts of the reward in a fixed order: friendship, currency, experience, items. Each
// part is optional, and a mission without a reward gives an empty string. Friendship points below
// 1 and currency amounts of 0 or less are left out.
std::string FactionSystem::MissionRewardToString(const Messages::Mission& mission) {
    constexpr std::string_view gap = "  ";
    if (!mission.Reward)
        return {};
    const Messages::RewardInfo& reward = *mission.Reward;
    std::string text;
    // The gap goes before each part except the first, which is known by the text still being
    // empty. With 5 friendship points and 30 experience the result is "[icon=faction_amity] 5",
    // two spaces, then "[icon=icon_exp] 30".
    const auto add = [&](const auto&... parts) { text += Concat(text.empty() ? "" : gap, parts...); };
    if (reward.FriendshipPoint)
        for (const auto& [faction, points] : *reward.FriendshipPoint)
            if (points >= 1)
                add("[icon=faction_amity] ", points);
    if (reward.Currency)
        for (const auto& [currency, amount] : *reward.Currency)
            if (amount > 0)
                add(Logic::Item::Inventory::CurrencyFormat(amount, currency));
    // Unlike points and currency, experience has no lower limit: it is shown whenever the field is
    // set, even at 0.
    if (reward.Exp)
        add("[icon=icon_exp] ", *reward.Exp);
    if (reward.Items)
        for (const Messages::RewardItem& item : *reward.Items) {
            // An item without a prototype in the game data still gets its part, with the raw
            // prototype id in place of the name.
            const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(item.PrototypeId, item.Level);
            add(prototype ? std::string(prototype->Name) : item.PrototypeId, " x ", item.Count);
        }
    return text;
}
