/*
 * Plain structs that msgpack-cxx can fill from the bytes our own packer writes, and pack again.
 * MSGPACK_DEFINE turns each struct into an array of its members in the order listed, without their
 * names, so place alone decides what a value means. A member added, dropped or moved shifts all
 * that follow, and the list must keep step with the message it mirrors. The small structs nest
 * inside the large ones, down to the three whole messages: Move, InventoryItems and
 * AppearArtifact.
 */
#pragma once

// Some messages once more, as users of msgpack-cxx would write them, to compare its speed with ours.

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include <msgpack.hpp>

namespace Msgpack {

using Absent = std::optional<int>;  // what the measured messages leave out
using Point = std::array<std::uint32_t, 2>;

// Position is an array of two within the array of five, as in [[12345, 6789], 90, ...].
struct Location {
    Point Position;
    float Yaw;
    double Time;
    std::uint8_t Floor;
    float Height;
    MSGPACK_DEFINE(Position, Yaw, Time, Floor, Height)
};

struct Movement {
    std::string MotionName;
    std::uint8_t MotionOption;
    float PlaybackRate;
    float RotSpeed;
    std::vector<Location> Path;
    MSGPACK_DEFINE(MotionName, MotionOption, PlaybackRate, RotSpeed, Path)
};

struct Move {
    std::string EntityId;
    std::vector<Movement> Movements;
    MSGPACK_DEFINE(EntityId, Movements)
};

struct GaugeNode {
    double Time;
    float Value;
    MSGPACK_DEFINE(Time, Value)
};

// Held by value, so a message must bring a gauge: nil in its place makes the conversion throw.
struct Gauge {
    float Max;
    float Min;
    std::vector<GaugeNode> Determination;
    MSGPACK_DEFINE(Max, Min, Determination)
};

struct Tag {
    std::string Id;
    int Level;
    MSGPACK_DEFINE(Id, Level)
};

// Only Name may be nil. The other texts and the maps must be there, though a map may be empty, as
// Strs is in the measured items.
struct Performance {
    std::string Id;
    std::optional<std::string> Name;
    std::string Icon;
    std::map<std::string, float> Nums;
    std::map<std::string, std::string> Strs;
    MSGPACK_DEFINE(Id, Name, Icon, Nums, Strs)
};

struct Item {
    std::string Id;
    std::optional<std::string> Name;
    std::optional<std::string> Description;
    std::string Icon;
    std::string Prototype;
    // Declared on one line, but packed as five separate values in this order.
    int Level, OriginalLevel, ModifiableCount, ModifiedCount, Size;
    Gauge Durability;
    std::optional<std::string> ColorR, ColorG, ColorB;
    bool Unstable;
    // Nil keeps the place in the array. Anything but nil or an integer would make the conversion
    // throw, so this struct suits only messages that leave the member out.
    Absent RepairRequirement;
    std::string FounderId;
    std::optional<std::string> FounderCategory;
    std::vector<Tag> Tags;
    std::vector<Tag> TagModifications;
    // The type is qualified because the member has the same name, which would otherwise change its
    // meaning within the struct.
    std::vector<Msgpack::Performance> Performance;
    Absent Ext;
    std::optional<std::string> CollectibleId;
    std::optional<std::string> GeneratorId;
    MSGPACK_DEFINE(Id, Name, Description, Icon, Prototype, Level, OriginalLevel, ModifiableCount, ModifiedCount, Size,
                   Durability, ColorR, ColorG, ColorB, Unstable, RepairRequirement, FounderId, FounderCategory, Tags,
                   TagModifications, Performance, Ext, CollectibleId, GeneratorId)
};

struct InventoryItems {
    std::string EntityId;
    std::vector<Item> Items;
    MSGPACK_DEFINE(EntityId, Items)
};

struct ArtifactDisplay {
    std::string EntityId;
    int Condition;
    std::optional<std::string> Color;
    std::map<std::string, std::string> Parts;
    std::map<std::string, std::string> Textures;
    // Two texts for each key, as in "sign" with "sign_01" and "ffffff".
    std::map<std::string, std::array<std::string, 2>> Decorations;
    std::map<int, std::array<std::string, 2>> AddOns;
    std::optional<std::string> Crop;
    Absent PetEntityTypes;
    std::optional<std::string> Effect;
    std::optional<float> Yaw;
    MSGPACK_DEFINE(EntityId, Condition, Color, Parts, Textures, Decorations, AddOns, Crop, PetEntityTypes, Effect, Yaw)
};

struct Tags {
    std::string EntityId;
    std::vector<Tag> All;
    MSGPACK_DEFINE(EntityId, All)
};

// Mostly places for what the measured building doesn't have. They have to stay, or Level and the
// two members after it would be read from the wrong places.
struct ArtifactState {
    std::string EntityId;
    Gauge Durability;
    int BuildingState;
    Absent RepairImmediateCost, Repairement, Postprocess;
    bool GateOpened;
    Absent Scribble, Trap, Farming, Home, Cage, Crack, Effector, Inventory, Stats, Access, Catapult, Defensive;
    std::uint8_t Level;
    float MaxHealth;
    std::optional<std::string> ChangedName;
    MSGPACK_DEFINE(EntityId, Durability, BuildingState, RepairImmediateCost, Repairement, Postprocess, GateOpened,
                   Scribble, Trap, Farming, Home, Cage, Crack, Effector, Inventory, Stats, Access, Catapult, Defensive,
                   Level, MaxHealth, ChangedName)
};

struct AppearArtifact {
    std::string EntityId;
    std::uint16_t EntityType;
    Point Tile;
    Point Size;
    int Height;
    int Rotation;
    ArtifactDisplay Display;
    // Qualified for the same reason as Performance in Item.
    Msgpack::Tags Tags;
    ArtifactState States;
    std::string FounderEntityId;
    MSGPACK_DEFINE(EntityId, EntityType, Tile, Size, Height, Rotation, Display, Tags, States, FounderEntityId)
};
}
