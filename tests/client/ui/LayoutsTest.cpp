#include <filesystem>

#include "engine/ui/Layouts.h"
#include "tests/support/TestApp.h"

TEST(Layouts, OfTheGameNameOnlyWhatExists) {
    TestApp app;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/layouts"))
        if (entry.path().extension() == ".json") {
            const auto path = entry.path().lexically_relative("assets").replace_extension().generic_string();
            EXPECT_THAT(engine::ui::FaultsOfLayout(path), testing::IsEmpty());
        }
}
