/*
 * Shows two marked areas on the ground and picks one by its button. SelectAreaUI draws both into
 * one grid widget, whose vertex count tells which fills and lines were drawn, and a click on the
 * button hands the tile of its area to OnSelect. Hide takes the grid away again.
 */
#include "buildings/SelectAreaUI.h"
#include "engine/documents/Document.h"
#include "engine/ui/TextureWidget.h"
#include "tests/support/TestApp.h"

namespace {

constexpr std::string_view GridScene = R"([
    {"name": "Camera", "components": {"Camera": {}, "MainCamera": {}}},
    {"use": "scenes/parts/TileGrids"}])";

TEST(AreasOnTheGround, CanBeChosenByTheirButtons) {
    KSingletonHelper::IsSceneClosing = false;
    TestApp app;
    engine::Document("scene", std::string(GridScene)).Build();
    app.Frames(2);
    SelectAreaUI& areas = *SelectAreaUI::Instance();
    Point2 chosen;
    areas.Show({{.Tile = {1, 1}, .Size = {1, 1}, .Color = {1, 0, 0, 1}},
                {.Tile = {5, 7},
                 .Size = {2, 3},
                 .Color = {0, 0, 0, 0},
                 .ButtonText = "여기",
                 .OnSelect = [&](const Point2& tile) { chosen = tile; }}},
               SelectAreaUI::LayerType::Bottom);
    const auto* grid = app.Objects().Find("Grid")->Get<engine::ui::TextureWidget>();
    // A fill with its border; then a border, with one line between two columns and two between three rows.
    EXPECT_EQ(grid->Geo.Verts.size(), 4u * (1 + 4 + 4 + 1 + 2));
    // Only the second area has a text and a callback, so the button found is the one of {5, 7}.
    SelectableButton* button = app.Objects().Find<SelectableButton>();
    ASSERT_TRUE(button);
    EXPECT_EQ(button->Text(), "여기");
    button->OnClick();
    EXPECT_EQ(chosen, Point2(5, 7));
    areas.Hide();
    EXPECT_FALSE(app.Objects().Find("Grid"));
}
}
