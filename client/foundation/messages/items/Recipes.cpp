/*
 * Registers the fields of the messages that list, like and recommend recipes, and of their
 * counterparts for building blueprints.
 */
#include "messages/items/Recipes.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetRecipes)
REFLECT(Recipes, Ids, LikedRecipeIds, NewRecipeIds)
REFLECT(SetRecipeLike, RecipeId, Like)
REFLECT_EMPTY(GetArtifactBlueprints)
REFLECT(ArtifactBlueprints, Ids, LikedBlueprintIds, NewBlueprintIds)
REFLECT(SetBlueprintLike, BlueprintId, Like)
REFLECT(RecommendRecipes, Tags)
REFLECT(RecommendedRecipes, RecipeIds, Skills, TagNames, Tags)
}
