/*
 * Fills blueprints from two tables, the recipes and the prototypes, and answers questions about
 * the result. The container keeps the prototypes by name and joins each with the blueprint whose
 * id is the same, whichever table comes first. Setting blueprints makes new objects, while setting
 * prototypes changes those already there, so holders of an old pointer see just the latter.
 */
#include "buildings/Blueprint.h"

#include <algorithm>
#include <cmath>

#include "core/ColorExtensions.h"
#include "engine/text/Concat.h"
#include "gamedata/Skills.h"
#include "progression/SkillSystem.h"
#include "text/T.h"

using L10N::T;
using Logic::Item::OrTagFilter;

namespace Building {

// Only whole factors count: a formula that comes to 6 gives 6, while one that comes to 2.5, or
// that throws std::invalid_argument, gives 1, as does a slot without a formula.
int BlueprintSlot::GetSlotCountModifier(const Point2& size) const {
    if (!SizeFactor)
        return 1;
    try {
        const double factor = SizeFactor.Evaluate({{"x", size.x}, {"y", size.y}});
        return factor == std::floor(factor) ? static_cast<int>(factor) : 1;
    } catch (const std::invalid_argument&) {
        return 1;
    }
}

std::string BlueprintSlot::ToString() const {
    return engine::Concat(Name, ' ', T::_("{0}개 필요", Count));
}

bool Blueprint::HasComponent(std::string_view name) const {
    return std::ranges::count(Components, name) > 0;
}

bool Blueprint::IsLookChangeable() const {
    return std::ranges::any_of(Slots, [](const auto& slot) { return slot->HasLook(); });
}

// Searches the skills for one whose rewards list this blueprint's id; rewards without a record are
// passed over.
const Logic::Skill::Node* Blueprint::GetOwnerSkill() const {
    return Logic::SkillSystem::Instance().FindSkill([this](const Logic::Skill::Node& node) {
        return std::ranges::any_of(node.Rewards, [this](const Logic::Skill::Reward& reward) {
            return reward.Record && std::ranges::count(reward.Record->blueprint_ids, Id) > 0;
        });
    });
}

void Blueprint::SetBlueprintInfo(const Yaml::Blueprint& row) {
    Name = row.name;
    Description = row.description;
    Icon = row.icon;
    Category = row.category;
    SubCategory = row.subcategory;
    Season = row.season;
    PostprocessTime = row.postprocess_time;
    Preview = row.preview;
    DefaultLook = row.default_look;
    MinLevel = row.min_level;
    MaxLevel = row.max_level;
    AllowedToolTag = OrTagFilter(row.tool_tags);
    // Emptied first, so that reading another row replaces the slots instead of adding to them.
    Slots.clear();
    for (const Yaml::BlueprintSlot& record : row.slots) {
        const auto slot = std::make_shared<BlueprintSlot>();
        slot->Read(record);
        slot->Count = record.count;
        slot->SizeFactor = record.size_factor;
        slot->Looks = record.looks;
        Slots.push_back(slot);
    }
}

void Blueprint::SetPrototypeInfo(int entityType, const Yaml::ArtifactPrototype& row) {
    EntityType = entityType;
    Permanent = row.permanent;
    RotatableDirections = row.rotatable_directions;
    IsSizeVariable = row.is_size_variable;
    ArtifactIcon = row.icon;
    // A row with fewer than two numbers stands for a single tile.
    Size = row.size.size() < 2 ? Point2{1, 1} : Point2{row.size[0], row.size[1]};
    BuildableBiomes = row.biomes;
    Floor = row.floor;
    MinBuildableDepth = row.depth_min;
    // No maximum becomes 1, which together with a minimum of 0 is what BuildLocator takes for any
    // depth.
    MaxBuildableDepth = row.depth_max > 0 ? row.depth_max : 1;
    Components = row.components;
    // Both lists must be joined before the next line, since HasComponent searches Components and a
    // client-only entry counts as well.
    Components.insert(Components.end(), row.client_only_components.begin(), row.client_only_components.end());
    IsEnterable = HasComponent("Modular") || HasComponent("Landmark");
    Exterior = row.exterior;
    Interior = row.interior;
    TransparentSite = row.transparent_site;
    RepairRequirement = row.repair_requirement;
    if (row.indicator)
        Indicator = {row.indicator->active, row.indicator->icon, Utils::Extensions::ToColor(row.indicator->color),
                     row.indicator->size, row.indicator->visible_zoom};
    // Cleared first, so that a row without scribble takes away what an earlier one allowed.
    Scribblable.reset();
    if (row.scribble) {
        Scribblable = Building::Scribblable{.Text = row.scribble->text};
        // Without a canvas its size stays 0 by 0, and Canvas() is false.
        if (const auto& canvas = row.scribble->canvas) {
            Scribblable->CanvasSize = {canvas->width, canvas->height};
            Scribblable->LimitFrame = canvas->frame;
        }
    }
    BoundRadius = row.bound_radius;
    // Built anew on each call; entries with fewer than two numbers are left out.
    UnoccupiableTiles.clear();
    for (const std::vector<int>& tile : row.unoccupiable_tiles)
        if (tile.size() >= 2)
            UnoccupiableTiles.push_back({tile[0], tile[1]});
}

void BlueprintContainer::SetBlueprints(const engine::OrderedMap<std::string, Yaml::Blueprint>& blueprints) {
    Clear();
    for (const auto& [id, row] : blueprints) {
        const auto blueprint = std::make_shared<Blueprint>();
        blueprint->Id = id;
        blueprint->SetBlueprintInfo(row);
        // The prototypes may have come earlier. A blueprint that finds none keeps EntityType 0
        // until SetArtifactPrototypes brings it.
        if (const auto prototype = _prototypes.find(id); prototype != _prototypes.end())
            blueprint->SetPrototypeInfo(prototype->second.first, prototype->second.second);
        Add(blueprint);
    }
    OnInit();
}

void BlueprintContainer::SetArtifactPrototypes(const engine::OrderedMap<int, Yaml::ArtifactPrototype>& prototypes) {
    // Kept for blueprints that are set later; those that exist already are updated in the same
    // loop.
    _prototypes.clear();
    for (const auto& [entityType, row] : prototypes) {
        _prototypes.try_emplace(row.name, entityType, row);
        if (const BlueprintPtr blueprint = GetBlueprint(row.name))
            blueprint->SetPrototypeInfo(entityType, row);
    }
}

BlueprintPtr BlueprintContainer::GetBlueprint(int entityType) const {
    return Find([entityType](const Blueprint& blueprint) { return blueprint.EntityType == entityType; });
}
}
