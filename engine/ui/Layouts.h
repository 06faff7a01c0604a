#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}

namespace engine::ui {

// Builds the screen or popup whose class is called `name`, from "layouts/<name>". One without a layout gets a skeleton:
// an object with the component, a plain child for each thing that it refers to, and its name to be seen. So code and
// tests need not wait for layouts; the tool layout-check tells which screens still run on skeletons. Null when there is
// neither.
SceneObject* BuildScreen(std::string_view name, SceneObject* parent);

// What is wrong in the layout: everything that building it logs, and sprites that its atlases lack.
std::vector<std::string> FaultsOfLayout(std::string_view path);
}
