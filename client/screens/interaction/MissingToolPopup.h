#pragma once

#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"

// Says which things are missing, one of which is needed; by tag and level. The player can make one, learn how, or look
// for one on the market.
void ShowMissingTool(const std::vector<std::string>& recipeIds, const engine::OrderedMap<std::string, int>& requireTags,
                     int level, const std::string& comment);
