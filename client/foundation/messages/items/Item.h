#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "core/Gauge.h"
#include "engine/types/Reflected.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Tag.h"
#include "messages/entities/Taming.h"
#include "messages/items/Performance.h"
#include "net/ServerText.h"

namespace Messages {

struct Item;

// A bag among the items, with what is in it.
struct Container {
    std::int32_t Capacity = 0;
    std::vector<Item> Contents;
    REFLECTED_MESSAGE(2058)
};

// The tag that repair kits for an item must have, and how much they must repair together.
struct RepairRequirement {
    std::string TagId;
    std::int32_t RepairPerformance = 0;
    REFLECTED
};

// One item as the game server describes it, wherever items travel.
struct Item {
    std::string Id;
    OptionalServerText Name;
    OptionalServerText Description;
    std::string Icon;
    std::string Prototype;
    std::int32_t Level = 0;
    std::int32_t OriginalLevel = 0;
    std::int32_t ModifiableCount = 0;
    std::int32_t ModifiedCount = 0;
    std::int32_t Size = 0;
    GaugePtr Durability;
    std::optional<std::string> ColorR;
    std::optional<std::string> ColorG;
    std::optional<std::string> ColorB;
    bool Unstable = false;
    std::optional<Messages::RepairRequirement> RepairRequirement;
    std::string FounderId;
    std::optional<std::string> FounderCategory;
    std::vector<Tag> Tags;
    std::vector<Tag> TagModifications;
    std::vector<Messages::Performance> Performance;
    std::variant<std::monostate, Reins, Container, ArtifactCapsule, ArtifactPackage> Ext;
    std::optional<std::string> CollectibleId;
    std::optional<std::string> GeneratorId;
    REFLECTED
};

struct ItemExtension {
    REFLECTED
};
}
