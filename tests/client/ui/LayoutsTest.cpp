/*
 * Checks the layout files themselves, read from the assets folder below the working directory. One
 * test asks for the faults of each JSON layout; the other builds each popup and compares the
 * depths of its hit boxes.
 */
#include <filesystem>

#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Layouts.h"
#include "tests/support/TestApp.h"
#include "ui/TooltipBase.h"

TEST(Layouts, OfTheGameNameOnlyWhatExists) {
    TestApp app;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/layouts"))
        if (entry.path().extension() == ".json") {
            // Layouts are named relative to assets and without extension, so
            // assets/layouts/popups/Shop.json would be asked for as layouts/popups/Shop.
            const auto path = entry.path().lexically_relative("assets").replace_extension().generic_string();
            EXPECT_THAT(engine::ui::FaultsOfLayout(path), testing::IsEmpty());
        }
}

TEST(Popups, DoNotLieOverTheirOwnButtons) {
    TestApp app;
    for (const auto& entry : std::filesystem::directory_iterator("assets/layouts/popups")) {
        const std::string name = entry.path().stem();
        const engine::SceneObject& popup = engine::Document::Load("layouts/popups/" + name)->Build();
        const auto* tooltip = popup.Get<TooltipBase>();
        const auto* plate = popup.Get<engine::ui::HitBox>();
        // Popups that lack a tooltip or a hit box of their own have no plate to compare with.
        if (!tooltip || !plate)
            continue;
        // Depths are compared only within one panel, and the tooltip's modal box is exempt. A box
        // as deep as the plate still passes.
        for (const auto* box : popup.GetAllInChildren<engine::ui::HitBox>(true))
            if (&box->Object() != tooltip->ModalBox() && box->OnPanel() == plate->OnPanel()) {
                EXPECT_GE(box->Depth(), plate->Depth()) << name << ": " << box->Object().Name;
            }
    }
}
