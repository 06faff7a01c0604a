#pragma once

#include <cstdint>
#include <filesystem>

namespace engine {

// Keeps a folder of things that can be fetched again below a size: those unused for the longest time go first.
void LimitFolder(const std::filesystem::path& folder, std::uintmax_t mostBytes);

// Counts a file in such a folder as used now.
void MarkUsed(const std::filesystem::path& file);
}
