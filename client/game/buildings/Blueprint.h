#pragma once

#include <map>
#include <optional>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "items/CategoryItem.h"
#include "items/ItemSlot.h"

namespace Logic::Skill {
class Node;
}

// What players can build. A blueprint tells what a building takes; its prototype, which has the same name, what it is
// like in the world.
namespace Building {

struct BlueprintSlot : Logic::Item::ItemSlot {
    Yaml::Expression SizeFactor;
    engine::OrderedMap<std::string, Yaml::ArtifactLook> Looks;  // what the building looks like, by the material

    bool HasLook() const { return !Looks.empty(); }
    int GetSlotCountModifier(const Point2& size) const;  // how much more a building of that size takes
    std::string ToString() const;
};

// What can be left on a building of the kind.
struct Scribblable {
    bool Text = false;
    Point2 CanvasSize{0, 0};
    int LimitFrame = 0;  // pictures of an animation

    bool Canvas() const { return CanvasSize.x >= 1 && CanvasSize.y > 0; }
};

struct ArtifactIndicatorData {  // its mark on the map
    bool Active = false;
    std::string Icon;
    engine::Color Color;
    int Size = 0;
    float VisibleZoom = 0;
};

class Blueprint : public Crafting::CategoryItem {
public:
    std::string SubCategory;
    std::string Description;
    int MinLevel = 0;
    int MaxLevel = 0;  // 0 for none
    std::vector<std::shared_ptr<const BlueprintSlot>> Slots;
    Logic::Item::OrTagFilter AllowedToolTag;
    int PostprocessTime = 0;  // seconds; 0 for none
    std::string Preview;      // a model
    std::string DefaultLook;  // likewise

    // From the prototype.
    int EntityType = 0;  // 0 without one
    std::string ArtifactIcon;
    bool Permanent = false;
    int RotatableDirections = 0;
    Point2 Size{0, 0};  // in tiles; the largest, where it is variable
    bool IsSizeVariable = false;
    std::vector<Shared::Region::Biome> BuildableBiomes;  // empty for all
    float MinBuildableDepth = 0;
    float MaxBuildableDepth = 0;
    bool Exterior = false;  // may stand outdoors
    bool Interior = false;  // or in a house
    bool TransparentSite = false;
    int Floor = 0;
    std::vector<std::string> Components;
    bool IsEnterable = false;
    int RepairRequirement = 0;  // 0 for what can't be repaired
    std::optional<ArtifactIndicatorData> Indicator;
    std::optional<Building::Scribblable> Scribblable;
    float BoundRadius = 0;
    std::vector<Point2> UnoccupiableTiles;  // of a house, where nothing can be put

    bool HasDefaultLook() const { return !DefaultLook.empty(); }
    bool HasComponent(std::string_view name) const;
    bool IsLookChangeable() const;
    bool CanRotate() const { return RotatableDirections > 0; }
    bool ToolRequired() const { return AllowedToolTag.Count() > 0; }
    const Logic::Skill::Node* GetOwnerSkill() const;  // which teaches it; null for none

    void SetBlueprintInfo(const Yaml::Blueprint& row);
    void SetPrototypeInfo(int entityType, const Yaml::ArtifactPrototype& row);

protected:
    std::string_view KindName() const override { return "Blueprint"; }
};
using BlueprintPtr = std::shared_ptr<Blueprint>;

class BlueprintCategory : public Crafting::CategoryGeneric<Blueprint> {};

// Null for a type without one. Set by RecipeSystem, which keeps them all.
using BlueprintFinder = BlueprintPtr (*)(int entityType);
inline constinit BlueprintFinder FindBlueprint = nullptr;

class BlueprintContainer : public Crafting::GenericRecipeContainer<Blueprint, BlueprintCategory> {
public:
    // In any order.
    void SetBlueprints(const engine::OrderedMap<std::string, Yaml::Blueprint>& blueprints);
    void SetArtifactPrototypes(const engine::OrderedMap<int, Yaml::ArtifactPrototype>& prototypes);

    BlueprintPtr GetBlueprint(std::string_view id) const { return GetRecipe(id); }
    BlueprintPtr GetBlueprint(int entityType) const;

private:
    std::map<std::string, std::pair<int, Yaml::ArtifactPrototype>, std::less<>> _prototypes;  // with their entity types
};
}
