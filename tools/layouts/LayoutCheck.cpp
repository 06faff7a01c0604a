// Builds every layout without a screen and tells what is wrong in them: unknown keys, references that lead nowhere,
// sprites that their atlases lack.

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/app/App.h"
#include "engine/app/Services.h"
#include "engine/log/Log.h"
#include "engine/ui/Layouts.h"

using namespace engine;

int main() {
    Log::PrintToStandardError(false);
    const auto files = std::filesystem::temp_directory_path() / "layout-check";  // some screens list the player's own
    Services services(files, files);
    App app;
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/layouts"))
        if (entry.path().extension() == ".json")
            paths.push_back(entry.path().lexically_relative("assets").replace_extension().generic_string());
    std::sort(paths.begin(), paths.end());

    int faults = 0;
    for (const std::string& path : paths)
        for (const std::string& fault : ui::FaultsOfLayout(path)) {
            std::printf("%s\n", fault.c_str());
            ++faults;
        }

    std::printf("%zu layouts, %d faults\n", paths.size(), faults);
    return faults ? 1 : 0;
}
