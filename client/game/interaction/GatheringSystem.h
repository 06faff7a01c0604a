#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "interaction/GatheringData.h"

namespace Messages {
struct Collected;
struct Item;
struct ItemExpired;
struct SkillNeeded;
struct ToolNeeded;
}
namespace R7Network {
struct PacketHeader;
}
class InteractionMenuList;
class InteractionObject;

// Gathering from plants, rocks and what else grows on the island. The player walks there, works for a while and gets
// what the server gives; meanwhile he can tap more, which waits in a queue.
class GatheringSystem : public GameSystem<GatheringSystem> {
public:
    using GatheringDataPtr = InteractionData::GatheringDataPtr;

    engine::Signal<const Messages::Item&> ItemCollected;
    engine::Signal<const Messages::SkillNeeded&> SkillNeeded;
    engine::Signal<> GatheringQueueUpdated;
    engine::Signal<const std::vector<std::string>&, const engine::OrderedMap<std::string, int>&, int,
                   const std::string&>
        ToolMissing;  // recipes of such that would do, their tags, the least level, and how to say it
    engine::Signal<const std::string&, bool> CollectiblePermissionChanged;  // whose body, and whether he may loot it

    const std::vector<GatheringDataPtr>& GatheringQueue() const { return _gatheringQueue; }  // after the present one

    // What the target yields goes into its menu.
    void SetCollectible(const Messages::Collectible& message, InteractionMenuList& menuList);
    void Gathering(std::string_view id);  // now, or after what is being gathered
    void RemoveGatheringQueue(std::string_view id);

    // The loot of an animal belongs to those who have killed it, until they leave it to everybody.
    bool HasCollectiblePermission(std::string_view entityId) const { return _permissions.contains(entityId); }
    void UpdateCollectibleDisplay(const std::string& entityId,
                                  const std::optional<Messages::CollectibleDisplay>& display);

    // Says which things are missing, one of which is needed; by tag and level. The player can make one, learn how, or
    // look for one on the market.
    static void ShowRequireTagPopup(const std::vector<std::string>& recipeIds,
                                    const engine::OrderedMap<std::string, int>& requireTags, int level,
                                    const std::string& comment);
    static void ShowWaterContainerNeeded();

    void OnCreate() override;

private:
    void Gathering(const GatheringDataPtr& data);
    void DoGathering(const GatheringDataPtr& data);
    void ReadyForGathering();
    void AskWhetherToGoOn(const R7Network::PacketHeader& warning, const std::shared_ptr<bool>& isConfirming);
    void MakePredictGahteringTimer();
    void PlayTimer(float duration);
    void PlayMotion(float duration) const;
    void OnCollectible(const Messages::Collectible& message);
    void OnCollectibleChanged(const Messages::CollectibleChanged& message);
    void OnCollected(const Messages::Collected& message);
    void ShowResult(const Messages::Collected& message) const;
    static void OnToolNeeded(const Messages::ToolNeeded& message);
    void FindBestTools();
    void OnPlayerItemExpired(const Messages::ItemExpired& message);
    void OnGatheringFailed();
    void ResetGatheringData();
    static void AskToGiveUpDistribution(const InteractionObject& target);
    int CountPlanned(std::string_view id) const;

    std::vector<GatheringDataPtr> _gatheringList;  // of the present target
    std::vector<GatheringDataPtr> _gatheringQueue;
    GatheringDataPtr _currentGatheringData;      // null while nothing is gathered
    Logic::Item::ItemPtr _currentGatheringTool;  // null for none
    std::string _lastGatherSize;
    std::set<std::string, std::less<>> _permissions;  // whose loot the player may take
};
