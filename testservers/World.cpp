#include "testservers/World.h"

#include <stdexcept>

#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"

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

void Read(std::string_view address, const engine::Type& type, void* value) {
    const std::optional<std::string> text = engine::ReadFile(FileOf(address));
    if (!text)
        throw std::invalid_argument(engine::Concat("There is no document ", address));
    engine::ReadJson(type, engine::JsonDocument(*text).Root(), value);
}
}
