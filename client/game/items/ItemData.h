#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Gauge.h"
#include "gamedata/ItemColor.h"
#include "items/TagData.h"
#include "items/TagFilter.h"
#include "shared/Item.h"

namespace Messages {
struct ArtifactCapsule;
struct Item;
struct Reins;
}
namespace Yaml {
struct Prototype;
}

namespace Logic::Item {

// What keeps an item from being used up by mistake.
enum class SafeLevel {
    None,
    Protected,  // a mission needs it
    Locked,     // the player locked it
};

enum class DurabilityState { Good, Warning, Destroyed };

struct ItemData;
using ItemPtr = std::shared_ptr<ItemData>;
using ItemDataList = std::vector<ItemPtr>;

// One thing that somebody has. There are no stacks: five stones are five items, each known by its id. Inventories,
// selections and dialogues share it; the server's changes are written into it.
struct ItemData {
    struct RepairNeed {
        std::string TagId;          // of the kits that fit
        int RepairPerformance = 0;  // what they must repair together
    };

    ItemData() = default;
    explicit ItemData(const Messages::Item& record) { Set(record); }

    // Takes over what the server says now. What it does not mention there (what is inside, reins, a packed building)
    // stays as it was.
    void Set(const Messages::Item& record);

    std::string Id;
    std::shared_ptr<const Yaml::Prototype> Prototype;  // null for a kind or level that the design data lacks
    std::string PrototypeId;
    std::string Name;
    std::string Icon;
    std::string Description;
    std::string PrototypeName;
    int Level = 0;
    int OriginalLevel = 0;
    int ModifiableCount = 0;
    int ModifiedCount = 0;
    int Size = 0;   // what it takes of an inventory's room
    int Width = 0;  // of its picture in a grid of items, in cells
    int Height = 0;
    std::string FounderId;
    std::string FounderCategory;
    GaugePtr Durability;  // null for what does not wear out
    ItemColor Colors;
    bool Unstable = false;  // it vanishes when the player leaves the island
    std::shared_ptr<const Messages::Reins> Reins;
    std::shared_ptr<const Messages::ArtifactCapsule> Capsule;
    std::optional<RepairNeed> RepairRequirement;
    std::string CollectibleId;
    std::string GeneratorId;
    std::vector<TagData> Tags;  // the rarest first
    std::vector<TagData> TagModifications;
    std::vector<PerformanceData> Performances;
    ItemDataList Contents;

    // What the client knows of it.
    Item::SafeLevel SafeLevel = Item::SafeLevel::None;
    bool IsEquipments = false;  // the player wears it
    bool IsNew = false;
    bool Valid = false;  // the snapshot that is being applied has it

    int ContentCount() const { return static_cast<int>(Contents.size()); }
    bool Locked() const { return SafeLevel == Item::SafeLevel::Locked; }
    bool Tradable() const;
    bool Dumpable() const;
    bool IsImmuneToTime() const;
    bool IsRepairable() const { return RepairRequirement && !RepairRequirement->TagId.empty(); }
    bool IsDestroyed() const;
    float DurabilityRatio() const { return Durability ? Durability->Ratio() : 1; }

    // False for what does not wear out. `refreshPeriod` is how many seconds it takes until it needs a repair.
    bool GetDurabilityState(DurabilityState& state, float& refreshPeriod) const;

    // Tags. A bag has those of what is directly in it; a single tag is searched at any depth.
    const TagData* GetTagData(std::string_view tag) const;
    const TagData* GetSuitableTag(const TagFilterBase::Tag& wanted, bool ignoreLevel) const;
    bool ExistTag(const OrTagFilter& filter, bool ignoreLevel) const;
    bool ExistTagInContents(const OrTagFilter& filter, bool ignoreLevel) const;
    bool HasTagInContents(const OrTagFilter& filter, bool ignoreLevel) const;
    bool HasTag(const OrTagFilter& filter, bool ignoreLevel) const;
    bool HasTag(std::string_view tag) const;
    bool HasTagsAndMaterials(const OrTagFilter& requiredTags, const OrTagFilter& requiredMaterials,
                             bool ignoreLevel) const;

    // What it can do. `HasAttribute` also looks into what is inside, at any depth.
    const PerformanceData* GetPerformanceData(std::string_view id) const;
    bool HasAttribute(std::string_view key) const;
    bool HasAttribute(std::string_view key, std::string_view value) const;
    std::string GetStringAttribute(std::string_view key) const;  // empty for none
    float GetFloatAttribute(std::string_view key) const;         // 0 for none

    bool IsDyeable() const;
    bool IsDyeable(Shared::Item::ColorChannel channel) const;

private:
    void SetDyeable();
    void AllocatedIconSize();
    void SetExtension(const Messages::Item& record);

    std::vector<bool> _dyeables;  // by channel
};
}
