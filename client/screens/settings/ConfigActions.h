#pragma once

#include <string_view>

// What the buttons of the settings do.
namespace ConfigActions {

void ButtonClick(std::string_view key);  // does nothing for a key without an action
}
