/*
 * Checks the registry of map markers and the helpers around it. Markers are made or found again
 * through the static GetOrAdd, while hiding, listing and area discs go through the registry's
 * instance. The fixture prepares the terrain's size and a screen for the tests that need the
 * registry. The colours of animal markers and the spreading of crowded marks are plain
 * calculations and are tested without a screen.
 */
#include "map/indicators/MapIndicators.h"

#include <algorithm>

#include "engine/ui/Sprite.h"
#include "map/MapContext.h"
#include "map/indicators/IndicatorAddons.h"
#include "map/indicators/MarkSpread.h"
#include "tests/client/support/ScreenTest.h"
#include "world/TerrainMeta.h"

namespace {

using Logic::Map::IndicatorType;

class Markers : public testing::Test {
protected:
    Markers() { ui.Step(0.1); }
    ~Markers() override { TerrainMeta::Reset(); }

    struct Terrain {
        Terrain() {
            TerrainMeta::TileCount = 512;
            TerrainMeta::ChunkCount = 32;
        }
    } terrain;
    // Declared after terrain so that the screen is built when the tile and chunk counts are
    // already set.
    ScreenTest ui{{{"MinimapGroup", ""}}};
};

TEST_F(Markers, HideWithTheirKind) {
    MapIndicators& markers = *MapIndicators::Instance();
    // The tile serves both as the marker's key and as its target, so asking twice for one tile and
    // type gives the same marker.
    const auto add = [](const Point2& tile, IndicatorType type) {
        auto* marker = MapIndicators::GetOrAdd<MapIconIndicator>(tile, type);
        marker->SetTarget(tile);
        return marker;
    };
    MapIndicator* before = add({10, 10}, IndicatorType::Warphole);
    MapIndicator* port = add({10, 12}, IndicatorType::Dock);
    // Hiding is a state of the type and not only of the markers present: the one added next starts
    // hidden, and HideTypesClear shows both again.
    markers.Hide(IndicatorType::Warphole, true);
    MapIndicator* after = add({14, 10}, IndicatorType::Warphole);
    EXPECT_TRUE(before->IsHidden());
    EXPECT_TRUE(after->IsHidden()) << "also what is found later";
    EXPECT_FALSE(port->IsHidden());
    markers.HideTypesClear();
    EXPECT_FALSE(before->IsHidden());
    EXPECT_FALSE(after->IsHidden());

    EXPECT_EQ(add({10, 10}, IndicatorType::Warphole), before) << "one for each place";
    MapIndicators::Remove(IndicatorType::Warphole);
    EXPECT_TRUE(markers.Indicators(IndicatorType::Warphole).empty());
    EXPECT_EQ(markers.Indicators(IndicatorType::Dock).size(), 1);
}

TEST_F(Markers, TakeTheirDiscsWithThem) {
    MapIndicators& markers = *MapIndicators::Instance();
    auto* marker = MapIndicators::GetOrAdd<MapIconIndicator>("radio", IndicatorType::Artifact);
    markers.AddAreaEffectIndicator(*marker, {}, 32, 0, true);
    // Only discs that are switched on themselves are counted, so a disc that is kept but inactive
    // counts as gone.
    const auto discs = [&] {
        return std::ranges::count_if(markers.Object().GetAllInChildren<AreaEffectIndicator>(true),
                                     [](const AreaEffectIndicator* disc) { return disc->Object().OwnActive(); });
    };
    EXPECT_EQ(discs(), 1);
    std::string released;
    // The id is copied inside the handler, while the marker is still at hand, and compared after
    // the removal.
    markers.Released.Add([&](const MapIndicator& gone) { released = gone.Id; });
    MapIndicators::Remove("radio", IndicatorType::Artifact);
    EXPECT_EQ(released, "radio");
    EXPECT_EQ(discs(), 0) << "the marker may serve for a campfire next";
}

TEST_F(Markers, OfFactionsBearTwoSigns) {
    auto* marker = MapIndicators::GetOrAdd<MapFactionIndicator>("camp", IndicatorType::Artifact);
    ASSERT_TRUE(marker);
    marker->SetIcon("icon_map_flag", {1, 0, 0}, 40, 20);
    marker->SetSubIcon("circle_32", {0, 1, 0}, 16);
    // The main sign is expected first and the smaller one second. The second needs the greater
    // depth, or it would not be ranked above the sign it belongs to.
    const auto signs = marker->Object().GetAllInChildren<engine::ui::Sprite>(true);
    EXPECT_EQ(signs[0]->Width(), 40);
    EXPECT_EQ(signs[1]->Width(), 16);
    EXPECT_GT(signs[1]->Depth(), signs[0]->Depth());
}

TEST(AnimalMarker, WarnsOfStrongOnes) {
    // The argument is a difference in level. The expected colours change between -4 and -3, so an
    // animal three levels down already has another colour than one four levels down.
    const auto colorOf = [](int delta) { return MapAnimalIndicator::GetLevelDeltaColor(delta); };
    EXPECT_EQ(colorOf(-6), engine::Color::FromBytes(150, 150, 150));
    EXPECT_EQ(colorOf(-4), engine::Color::FromBytes(111, 255, 91));
    EXPECT_EQ(colorOf(-3), engine::Color::FromBytes(255, 216, 91));
    EXPECT_EQ(colorOf(4), engine::Color::FromBytes(255, 47, 0));
    EXPECT_EQ(colorOf(9), engine::Color::FromBytes(208, 0, 0));
}

TEST(Marks, MoveApartAroundTheOneThatStays) {
    constexpr float Radius = 15;
    // Eight marks share one point, so there is no direction between them to push along. The fixed
    // one must keep its place and the other seven have to find room around it.
    std::vector<SpreadMark> marks(8, {{40, 30}, Radius});
    marks[3].IsFixed = true;
    marks.push_back({{200, 30}, Radius});
    SpreadApart(marks);
    EXPECT_EQ(marks[3].Position, engine::Vec2(40, 30));
    EXPECT_EQ(marks.back().Position, engine::Vec2(200, 30)) << "nothing lies on it";
    for (std::size_t i = 0; i < marks.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            EXPECT_GT(glm::distance(marks[i].Position, marks[j].Position), 1.8f * Radius) << i << " and " << j;
}
}
