#pragma once

#include <filesystem>
#include <string>
#include <string_view>

// The world that players find on the test servers: text documents in testservers/world, as the gateway serves them.
namespace TestServers::World {

// The file behind an address such as "/assets/tags" or "/entity_types?category=animal"; empty when there is none.
std::filesystem::path FileOf(std::string_view address);
}
