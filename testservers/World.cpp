#include "testservers/World.h"

#include "engine/text/Concat.h"

namespace TestServers::World {

std::filesystem::path FileOf(std::string_view address) {
    if (address.find("..") != std::string_view::npos)
        return {};
    constexpr std::string_view ByCategory = "?category=";
    std::string name(address);
    if (const std::size_t category = name.find(ByCategory); category != std::string::npos)
        name.replace(category, ByCategory.size(), "/");
    return engine::Concat(WORLD_FOLDER, name, ".json");
}
}
