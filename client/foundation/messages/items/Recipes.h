#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/progression/Skill.h"
#include "net/ServerText.h"

namespace Messages {

struct GetRecipes {
    REFLECTED_MESSAGE(2011)
};

// All recipes that the player can craft, and which of them are liked or new.
struct Recipes {
    std::vector<std::string> Ids;
    std::vector<std::string> LikedRecipeIds;
    std::vector<std::string> NewRecipeIds;
    REFLECTED_MESSAGE(120)
};

struct SetRecipeLike {
    std::string RecipeId;
    bool Like = false;
    REFLECTED_MESSAGE(3800)
};

struct GetArtifactBlueprints {
    REFLECTED_MESSAGE(2012)
};

// All buildings that the player can build, and which of them are liked or new.
struct ArtifactBlueprints {
    std::vector<std::string> Ids;
    std::vector<std::string> LikedBlueprintIds;
    std::vector<std::string> NewBlueprintIds;
    REFLECTED_MESSAGE(316)
};

struct SetBlueprintLike {
    std::string BlueprintId;
    bool Like = false;
    REFLECTED_MESSAGE(3801)
};

// Tags of items for which recipes are wanted, with their least level. Nobody sends or handles it.
struct RecommendRecipes {
    engine::OrderedMap<std::string, std::int32_t> Tags;
    REFLECTED_MESSAGE(3645)
};

// Recipes for something that is lacking to bring a pet back, what skill each needs, and the tags that would do.
struct RecommendedRecipes {
    std::vector<std::string> RecipeIds;
    engine::OrderedMap<std::string, Skill> Skills;
    OptionalServerText TagNames;
    engine::OrderedMap<std::string, std::int32_t> Tags;
    REFLECTED_MESSAGE(3646)
};
}
