#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "items/ItemData.h"
#include "player/EntityRef.h"
#include "shared/Item.h"

class Artifact;
class CraftSlotContainer;
namespace Crafting {
class Recipe;
}
namespace Messages {
struct ActionInfo;
struct CraftEstimation;
struct Crafted;
struct EstimateCraft;
struct PropKey;
}
namespace R7Network {
class ReplyMessageHandlerRegistrar;
}
namespace TimerData {
class PredictTimer;
}

// Crafts, dyes and bleaches. Several units of a craft go to the server one by one, each when the one before is done.
class CraftSystem : public GameSystem<CraftSystem> {
public:
    using ColorChannel = Shared::Item::ColorChannel;
    using ItemDataList = Logic::Item::ItemDataList;
    using ItemPtr = Logic::Item::ItemPtr;
    using RecipePtr = std::shared_ptr<Crafting::Recipe>;
    using OnEstimation = std::function<void(const Messages::CraftEstimation*)>;  // null when it failed
    using OnResult = std::function<void(bool)>;

    struct CraftQueueItem {  // one unit
        RecipePtr Recipe;
        engine::OrderedMap<std::string, ItemDataList> Materials;  // by slot
        ItemPtr Tool;                                             // null for none
        EntityRef<Artifact> Workbench;

        engine::OrderedMap<std::string, std::vector<std::string>> MakeMaterialIds() const;
        std::vector<std::string> CreateMaterialsTags() const;
    };

    engine::Signal<const Messages::Crafted&> CraftSucceed;  // something came of it
    engine::Signal<const Crafting::Recipe&, const Messages::ActionInfo&> CraftFailed;
    engine::Signal<> EntrustedCraftStarted;  // a workbench goes on with it
    engine::Signal<> CraftingStarted;        // the player works
    engine::Signal<> CraftingEnded;

    CraftSlotContainer& SlotContainer() { return *_slotContainer; }  // what the player prepares
    const CraftQueueItem& LastCraftData() const { return _lastCraftData; }
    TimerData::PredictTimer* CraftingTimer() const { return _craftingTimer.get(); }  // null before there is an island
    bool IsCrafting() const;

    void Craft();  // as many units as are complete
    static void CraftEstimation(const Messages::EstimateCraft& request, OnEstimation onResult);

    // Something that bleaches does so; every other dye colours.
    void Dyeing(Artifact* workbench, const ItemPtr& item, const ItemPtr& dye, ColorChannel channel);
    static void DyeingEstimate(Artifact* workbench, const ItemPtr& item, const ItemPtr& dye, ColorChannel channel,
                               OnEstimation onResult);

    // What a workbench does by itself.
    static void CancelCrafting(const Messages::PropKey& workbench, const std::string& craftingId, OnResult onResult);
    static void SkipEntrustedCraft(const Messages::PropKey& workbench, const std::string& craftingId,
                                   OnResult onResult);

    CraftSystem();
    ~CraftSystem() override;
    void OnCreate() override;

private:
    void MakeTimer();
    void MakeCraftQueue();
    void DoNextCraftQueue();
    void RegisterPostCraftEvents(const R7Network::ReplyMessageHandlerRegistrar& replies);
    void OnCrafted(const Messages::Crafted& crafted, const RecipePtr& recipe);
    void PlayTimer();
    void StopTimer();

    const std::unique_ptr<CraftSlotContainer> _slotContainer;
    std::deque<CraftQueueItem> _craftQueue;
    CraftQueueItem _lastCraftData;
    std::unique_ptr<TimerData::PredictTimer> _craftingTimer;
};
