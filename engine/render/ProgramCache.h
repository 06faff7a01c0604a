#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>

namespace engine {

// Finished shader programs, kept between starts: to read one takes a fraction of the time that making it takes. The
// driver refuses what another version of it has written.
class ProgramCache {
public:
    // Without a folder nothing is kept.
    static void UseFolder(std::filesystem::path folder);

    // Takes over the program that was made of these texts; false when it has to be made.
    static bool Load(std::uint32_t program, std::string_view texts);
    static void Keep(std::uint32_t program, std::string_view texts);
};
}
