#pragma once

#include <string_view>

namespace engine {

// Logs that something could not be found: "picture", "ui/paper". Hundreds of things may want the same; one line tells
// it.
void ReportMissing(std::string_view kind, std::string_view path);
}
