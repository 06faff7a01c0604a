#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "items/Inventory.h"
#include "items/InventoryWindow.h"
#include "render/particles/ParticleType.h"

namespace Messages {
struct ItemExpired;
struct StartTimer;
}
class InteractionObject;
class InventoryContainer;
class ItemIcon;
class RectLayoutComponent;
class UITitleWidget;

// The player's bag, and beside it what he looks into: a chest, a warehouse, the bag of a pet. It also tells when he got
// money and when things fell apart.
class InventoryGroup : public InventoryWindow {
public:
    std::string_view UriAttribute() const override { return "Inventory"; }

    void Open() override;  // the bag
    void OpenArtifactInventory(const InteractionObject& building, bool isBroken);
    void OpenWarehouseInventory(const InteractionObject& building);
    void OpenPetInventory(const std::string& id);
    void OpenDeadMode();  // to offer something to who helps
    void OpenAndSelectItem(std::string_view item);
    void OpenEatFoodPopup() override;
    static void OpenPetFeedingPopup(const std::string& id);
    ItemIcon* FindItem(std::string_view id) const;
    engine::SceneObject* GetUseButtonTransform() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(InventoryGroup)

protected:
    bool TryClose() override;
    void OnScreenResized() override;

private:
    using InventoryMode = Logic::Item::Inventory::InventoryMode;

    // What shows on the player when he gains money.
    struct CurrencyEffect {
        ParticleType Particle;
        std::string Bone;
        REFLECTED
    };

    void Open(InventoryMode mode);
    void UpdateAreas();
    void RegisterVerbs();
    void OnBalanceChanged(Shared::Economy::Currency currency, std::int64_t balance, std::int64_t delta);
    void OnItemExpired(const Messages::ItemExpired& message);
    static void TellExpiredItems(const std::vector<std::string>& names);
    void OnUseItemStarted(const Logic::Item::ItemPtr& item, const Messages::StartTimer& message);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<engine::SceneObject> _inventorySizeContainer;
    engine::Ref<InventoryContainer> _inventory;
    engine::Ref<RectLayoutComponent> _areas;
    std::vector<CurrencyEffect> _currencyParticle;  // by currency
    std::vector<std::string> _expiredItems;         // behind a curtain: he hears of them when he opens his bag
};
