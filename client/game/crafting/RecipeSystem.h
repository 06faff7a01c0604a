#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "crafting/Recipe.h"
#include "engine/events/Signal.h"
#include "player/EntityRef.h"

class Artifact;
class ItemIconTex;
namespace Building {
class Blueprint;
class BlueprintContainer;
}
namespace Messages {
struct ArtifactBlueprints;
struct Recipes;
}

// The recipes and blueprints that there are, which of them the player has, and what he could make now.
class RecipeSystem : public GameSystem<RecipeSystem> {
public:
    enum class RecipeType { None, Crafting, Building };
    using Blueprint = Building::Blueprint;
    using CategoryItemPtr = Crafting::CategoryItemPtr;
    using ColorChannel = Shared::Item::ColorChannel;
    using Recipe = Crafting::Recipe;
    using RecipePtr = Crafting::RecipePtr;

    engine::Signal<RecipeType> RecipeItemsUpdated;  // the server told which ones the player has

    Crafting::RecipeContainer& RecipeContainer() { return _recipes; }
    Building::BlueprintContainer& BlueprintContainer() { return *_blueprints; }

    // Null for what does not exist.
    RecipePtr GetRecipe(std::string_view id) const { return _recipes.GetRecipe(id); }
    std::shared_ptr<Blueprint> GetBlueprint(std::string_view id) const;
    std::shared_ptr<Blueprint> GetBlueprint(int entityType) const;
    CategoryItemPtr GetCategoryItem(RecipeType type, std::string_view id) const;
    Crafting::CategoryPtr GetCategory(RecipeType type, std::string_view id) const;
    static void ShowIcon(ItemIconTex& picture, const Crafting::CategoryItem& item);
    static RecipeType TypeOf(const Crafting::CategoryItem& item);

    // The recipe that changes one colour of a thing; null for none.
    RecipePtr GetDyeingRecipe(ColorChannel channel) const;
    RecipePtr GetBleachingRecipe(ColorChannel channel) const;

    // Favourites. The server's next list says what became of it.
    void LikeRecipe(const std::string& id, bool like, std::function<void()> onSuccess);
    void LikeBlueprint(const std::string& id, bool like, std::function<void()> onSuccess);

    // The workbenches that count are those around the player when he began to look, or the one that he stands at.
    void RefreshNearWorkbenches(Artifact* workbench);
    static std::vector<EntityRef<Artifact>> FindNearArtifacts();
    Artifact* FindNearestAvailableWorkbench(const Recipe& recipe) const;  // null for none

    // What the player's bag has for it. Each item serves one purpose.
    struct Materials {
        bool AreEnough = false;
        bool HasTool = true;         // or needs none
        std::vector<int> SlotCount;  // how many items each slot could take

        explicit operator bool() const { return AreEnough; }
    };
    static Materials HasMaterials(const Recipe& recipe, int quantity);
    static Materials HasMaterials(const Blueprint& blueprint, const Point2& size = {0, 0});
    bool CanCraftNow(const Crafting::CategoryItem& item) const;

    // What the player could make with an item, in the order of the catalogue.
    std::vector<RecipePtr> GetAvailableRecipesByItemData(const Logic::Item::ItemData& item) const;
    std::vector<std::shared_ptr<Blueprint>> GetAvailableBlueprintsByItemData(const Logic::Item::ItemData& item) const;

    RecipeSystem();
    ~RecipeSystem() override;
    void OnCreate() override;

private:
    void OnYamlLoaded();
    void RequestLists();
    void OnRecipeListMsg(const Messages::Recipes& message);
    void OnBlueprintListMsg(const Messages::ArtifactBlueprints& message);

    Crafting::RecipeContainer _recipes;
    const std::unique_ptr<Building::BlueprintContainer> _blueprints;
    std::vector<EntityRef<Artifact>> _nearWorkbenches;
};
