/*
 * Holds the recipes and blueprints, with what the server says is available or liked, and works out
 * what can be made now. Game data fills the containers, and the server's lists then mark their
 * entries; a signal follows each list. Material checks turn slots and tool into single units and
 * match these to the items in the bag, so no item counts twice. Workbench checks use a stored list
 * of near workbenches, which RefreshNearWorkbenches must fill beforehand.
 */
#include "crafting/RecipeSystem.h"

#include <algorithm>
#include <limits>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "core/LayerHelper.h"
#include "core/Session.h"
#include "gamedata/Constants.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Recipes.h"
#include "interaction/InteractionSystem.h"
#include "items/BipartiteMatching.h"
#include "items/InventorySystem.h"
#include "messages/items/Recipes.h"
#include "net/Connections.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "uikit/ItemIconTex.h"

using Building::BlueprintSlot;
using Crafting::CategoryItem;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;
using Logic::Item::ItemSlot;
using Logic::Item::OrTagFilter;
using Materials = RecipeSystem::Materials;

namespace {

constexpr float WorkbenchReach = 1200;  // six tiles

using Needs = std::vector<std::pair<const ItemSlot*, int>>;  // how many items go into each slot

// Every item goes to one slot, or is the tool.
Materials Match(const Needs& needs, const OrTagFilter& toolTags) {
    // The one object serves every call, so Reset must come before the first link, or links of the
    // last check would remain.
    static Utils::BipartiteMatching matching;
    const ItemDataList& bag = InventorySystem::Instance().PlayerItemList();
    matching.Reset();
    int unit = 0;
    // Gives each needed item a number of its own and links it to every bag item that would do.
    // Slots of 2 and 1 take the numbers 0 to 1 and 2; a tool then takes 3.
    const auto ask = [&](int count, auto isSuitable) {
        for (std::size_t i = 0; i < bag.size(); ++i)
            if (count > 0 && isSuitable(*bag[i]))
                for (int each = unit; each < unit + count; ++each)
                    matching.SetLink(each, static_cast<int>(i));
        unit += count;
    };
    for (const auto& [slot, count] : needs)
        ask(count, [slot = slot](const ItemData& item) { return slot->IsSuitableItem(item, false); });
    const bool needsTool = toolTags.Count() > 0;
    // The tool must be asked for last, because its result is read from the highest number. A
    // destroyed item does not count as a tool.
    if (needsTool)
        ask(1, [&](const ItemData& item) { return !item.IsDestroyed() && item.HasTag(toolTags, false); });

    Materials result;
    // The tool is one of the units: slots of 2 and 1 with a tool need 4 matches.
    result.AreEnough = matching.Match() >= unit;
    // Read before unit is set back, while unit - 1 is still the tool's number.
    result.HasTool = !needsTool || matching.GetLink(unit - 1) >= 0;
    unit = 0;
    for (const auto& [slot, count] : needs) {
        // A slot that needs nothing has no number of its own; unit would belong to whatever comes
        // next, so it is not asked. The others start with the remaining count and add one for each
        // linked unit.
        int found = count > 0 ? matching.GetRemainCount(unit) : 0;
        for (int each = unit; each < unit + count; ++each)
            found += matching.GetLink(each) >= 0;
        result.SlotCount.push_back(found);
        unit += count;
    }
    return result;
}

template <class Container>
auto FindByItem(const Container& container, const ItemData& item) {
    // A copy, so erasing from it leaves the container as it is. An entry stays if it is available
    // and at least one of its slots accepts the item's tags and materials.
    auto found = container.GetRecipes();
    std::erase_if(found, [&](const auto& candidate) {
        return !candidate->Available || std::ranges::none_of(candidate->Slots, [&](const auto& slot) {
            return item.HasTagsAndMaterials(slot->AllowedTags, slot->AllowedMaterials, false);
        });
    });
    return found;
}
}

namespace {
// Runs when the program starts and gives the building code its way to look up blueprints. The
// instance is only fetched when the function is called, not here. The variable exists just to
// carry the assignment.
[[maybe_unused]] const auto finder =
    Building::FindBlueprint = [](int entityType) { return RecipeSystem::Instance().GetBlueprint(entityType); };
}

RecipeSystem::RecipeSystem() : _blueprints(std::make_unique<Building::BlueprintContainer>()) {}
RecipeSystem::~RecipeSystem() = default;

void RecipeSystem::OnCreate() {
    // The handlers are registered before anything is requested, and the requests wait until the
    // session is ready.
    auto& server = Connections::Frontend();
    server.On<Messages::Recipes>(*this, &RecipeSystem::OnRecipeListMsg);
    server.On<Messages::ArtifactBlueprints>(*this, &RecipeSystem::OnBlueprintListMsg);
    Session::AddOnReady(*this, &RecipeSystem::RequestLists);
    Session::YamlLoaded.Add(*this, &RecipeSystem::OnYamlLoaded);
}

void RecipeSystem::OnYamlLoaded() {
    // Each table is checked by itself, so one that is absent leaves its part as it was and does
    // not hold up the others.
    if (const auto recipes = Yaml::RecipeDict::Instance())
        _recipes.SetRecipes(*recipes);
    if (const auto blueprints = Yaml::BlueprintDict::Instance())
        _blueprints->SetBlueprints(*blueprints);
    if (const auto prototypes = Yaml::ArtifactPrototypeDict::Instance())
        _blueprints->SetArtifactPrototypes(*prototypes);
}

// --- What the player has

void RecipeSystem::RequestLists() {
    Connections::Frontend().Send(Messages::GetRecipes{});
    Connections::Frontend().Send(Messages::GetArtifactBlueprints{});
}

void RecipeSystem::OnRecipeListMsg(const Messages::Recipes& message) {
    // Both lists are set before the signal goes out, so listeners never see new availability with
    // old likes.
    _recipes.SetAvailableList(message.Ids, message.NewRecipeIds);
    _recipes.SetLikeList(message.LikedRecipeIds);
    RecipeItemsUpdated(RecipeType::Crafting);
}

void RecipeSystem::OnBlueprintListMsg(const Messages::ArtifactBlueprints& message) {
    _blueprints->SetAvailableList(message.Ids, message.NewBlueprintIds);
    _blueprints->SetLikeList(message.LikedBlueprintIds);
    RecipeItemsUpdated(RecipeType::Building);
}

// The change is not made locally: the server answers with the full lists, which take the same path
// as the requested ones. The callback runs after that, and only for this kind of answer.
void RecipeSystem::LikeRecipe(const std::string& id, bool like, std::function<void()> onSuccess) {
    Connections::Frontend()
        .Send(Messages::SetRecipeLike{id, like})
        .On<Messages::Recipes>(*this, [this, onSuccess = std::move(onSuccess)](const Messages::Recipes& answer) {
            OnRecipeListMsg(answer);
            if (onSuccess)
                onSuccess();
        });
}

// Works as LikeRecipe does, with the blueprint lists and their signal.
void RecipeSystem::LikeBlueprint(const std::string& id, bool like, std::function<void()> onSuccess) {
    Connections::Frontend()
        .Send(Messages::SetBlueprintLike{id, like})
        .On<Messages::ArtifactBlueprints>(
            *this, [this, onSuccess = std::move(onSuccess)](const Messages::ArtifactBlueprints& answer) {
                OnBlueprintListMsg(answer);
                if (onSuccess)
                    onSuccess();
            });
}

// --- What there is

std::shared_ptr<Building::Blueprint> RecipeSystem::GetBlueprint(std::string_view id) const {
    return _blueprints->GetBlueprint(id);
}

std::shared_ptr<Building::Blueprint> RecipeSystem::GetBlueprint(int entityType) const {
    return _blueprints->GetBlueprint(entityType);
}

Crafting::CategoryItemPtr RecipeSystem::GetCategoryItem(RecipeType type, std::string_view id) const {
    if (type == RecipeType::Crafting)
        return GetRecipe(id);
    // A type that is neither crafting nor building gives null, just as in GetCategory.
    return type == RecipeType::Building ? GetBlueprint(id) : nullptr;
}

Crafting::CategoryPtr RecipeSystem::GetCategory(RecipeType type, std::string_view id) const {
    if (type == RecipeType::Crafting)
        return _recipes.GetCategory(id);
    return type == RecipeType::Building ? _blueprints->GetCategory(id) : nullptr;
}

RecipeSystem::RecipeType RecipeSystem::TypeOf(const CategoryItem& item) {
    // Goes by the class of the object, so recipes that make something and those that modify
    // something are both Crafting.
    return dynamic_cast<const Recipe*>(&item)      ? RecipeType::Crafting
           : dynamic_cast<const Blueprint*>(&item) ? RecipeType::Building
                                                   : RecipeType::None;
}

// Things in the colours that they have by themselves.
void RecipeSystem::ShowIcon(ItemIconTex& picture, const CategoryItem& item) {
    // Null for a recipe that modifies, which therefore shows its own icon. A craft shows its
    // product at the recipe's lowest level, provided there is such a prototype.
    const auto* craft = dynamic_cast<const Crafting::RecipeCraft*>(&item);
    const bool isBuilding = dynamic_cast<const Building::Blueprint*>(&item) != nullptr;
    if (isBuilding)
        picture.SetIcon(item.Icon, "D9A066", "EFD9A0", "A8743F");  // wood, straw and beams
    else if (craft && Yaml::PrototypeYaml::GetItemPrototype(craft->PrototypeId, craft->MinLevel))
        picture.SetIcon(craft->PrototypeId, craft->MinLevel);
    else
        picture.SetIcon(item.Icon);
}

RecipeSystem::RecipePtr RecipeSystem::GetDyeingRecipe(ColorChannel channel) const {
    const auto& constants = Yaml::Constants::Instance();
    // Null while the constants are not loaded; Dyeing then sends nothing.
    return constants ? GetRecipe(constants->Item.DyeRecipe.Get(channel)) : nullptr;
}

RecipeSystem::RecipePtr RecipeSystem::GetBleachingRecipe(ColorChannel channel) const {
    const auto& constants = Yaml::Constants::Instance();
    return constants ? GetRecipe(constants->Item.BleachRecipe.Get(channel)) : nullptr;
}

// --- Workbenches

void RecipeSystem::RefreshNearWorkbenches(Artifact* workbench) {
    // A given workbench becomes the only one considered, even if others are nearer. The list is a
    // snapshot and does not follow the player, so it needs refreshing after a move.
    if (workbench)
        _nearWorkbenches = {workbench};
    else
        _nearWorkbenches = FindNearArtifacts();
}

std::vector<EntityRef<Artifact>> RecipeSystem::FindNearArtifacts() {
    std::vector<EntityRef<Artifact>> found;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return found;
    // A found object may be just a piece of an artifact, so it is traced to the artifact above it.
    // The loop below can then take the component straight from each object.
    const auto toArtifact = [](engine::SceneObject& object) -> engine::SceneObject* {
        const auto* artifact = object.GetInParent<Artifact>();
        return artifact ? &artifact->Object() : nullptr;
    };
    InteractionSystem::Objects objects;
    InteractionSystem::GetNearObjects(player->CurrentPosition(), Utils::LayerHelper::PropMask, WorkbenchReach,
                                      toArtifact, objects);
    for (const engine::SceneObject* object : objects)
        found.emplace_back(object->Get<Artifact>());
    return found;
}

Artifact* RecipeSystem::FindNearestAvailableWorkbench(const Recipe& recipe) const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    Artifact* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const EntityRef<Artifact>& workbench : _nearWorkbenches) {
        // An entry of the stored list may no longer lead to a workbench, so that is checked before
        // the recipe looks at it.
        if (!workbench || !recipe.IsValidWorkbench(workbench))
            continue;
        const float distance = player ? glm::distance(workbench->InteractionPosition(), player->CurrentPosition()) : 0;
        // Strictly less, so the earlier one wins a tie: of 300, 200 and 200 the second is taken.
        // Without a player all distances are 0 and the first valid one stays.
        if (distance < least) {
            least = distance;
            nearest = workbench;
        }
    }
    return nearest;
}

// --- Materials

Materials RecipeSystem::HasMaterials(const Recipe& recipe, int quantity) {
    // Needs grow with the quantity: a slot of 3 asks for 12 items at quantity 4. The tool is asked
    // for once, however many units are made.
    Needs needs;
    for (const auto& slot : recipe.Slots)
        needs.emplace_back(slot.get(), slot->Count * quantity);
    return Match(needs, recipe.AllowedTool);
}

Materials RecipeSystem::HasMaterials(const Blueprint& blueprint, const Point2& size) {
    // The size counts only for a blueprint of variable size and when both sides are above 0;
    // otherwise each slot keeps its plain count.
    const bool isSized = blueprint.IsSizeVariable && size.x > 0 && size.y > 0;
    Needs needs;
    for (const auto& slot : blueprint.Slots)
        needs.emplace_back(slot.get(), slot->Count * (isSized ? slot->GetSlotCountModifier(size) : 1));
    return Match(needs, blueprint.AllowedToolTag);
}

bool RecipeSystem::CanCraftNow(const CategoryItem& item) const {
    if (const auto* recipe = dynamic_cast<const Recipe*>(&item))
        return (!recipe->HasRequiredWorkbench() || FindNearestAvailableWorkbench(*recipe)) && HasMaterials(*recipe, 1);
    const auto* blueprint = dynamic_cast<const Blueprint*>(&item);
    // A blueprint needs material and tool but no workbench, and an item of any other class can't
    // be made.
    return blueprint && HasMaterials(*blueprint);
}

std::vector<Crafting::RecipePtr> RecipeSystem::GetAvailableRecipesByItemData(const ItemData& item) const {
    // Asks what the item could be used for, not whether there is enough of it; HasMaterials
    // answers that.
    return FindByItem(_recipes, item);
}

std::vector<std::shared_ptr<Building::Blueprint>> RecipeSystem::GetAvailableBlueprintsByItemData(
    const ItemData& item) const {
    return FindByItem(*_blueprints, item);
}
