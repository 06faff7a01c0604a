#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A file's content; nothing when it cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Writes beside the file and then takes its place: whatever happens meanwhile, the path leads to the old content or to
// the new one. Makes missing folders. Throws std::system_error.
void ReplaceFile(const std::filesystem::path& file, std::string_view content);
}
