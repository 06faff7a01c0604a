#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}

namespace engine::ui {

// Builds the screen or popup from "layouts/<name>". Null, and an error in the log, when there is none.
SceneObject* BuildScreen(std::string_view name, SceneObject* parent);

// What is wrong in the layout: everything that building it logs, and sprites that its atlases lack.
std::vector<std::string> FaultsOfLayout(std::string_view path);
}
