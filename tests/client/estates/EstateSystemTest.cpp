/*
 * Feeds grid and licence messages to the frontend connection and asks which estate covers a tile.
 * An estate shows up only when its cells and a licence in force are both known, in whichever order
 * they came, and time moves on by running the app's frames. The shape tests at the end need none
 * of that and work on plain lists of cells.
 */
#include "estates/EstateSystem.h"

#include "core/Session.h"
#include "engine/objects/World.h"
#include "estates/EstateGridGroup.h"
#include "estates/EstateInfo.h"
#include "net/Connections.h"
#include "tests/support/TestApp.h"

namespace {

using Shared::Estate::OwnerType;

class Estates : public testing::Test {
protected:
    // The connections are reached statically and outlive a test, so they are reset for the next
    // one.
    ~Estates() override { Connections::Reset(); }

    static double Now() { return Connections::Frontend().GetPredictedServerTime(); }
    // An expiry of 0 stands for a licence without an end, not for one that has long run out.
    static Messages::EstateLicense License(std::string id, double expiresAt = 0) {
        return {.EstateId = id, .Type = OwnerType::Player, .OwnerId = "me", .ExpiresAt = expiresAt, .Size = 1};
    }
    static void Tell(const Messages::EstateGrids& grids) { Connections::Frontend().Handle(grids); }
    static std::string At(const Point2& tile) {
        const auto estate = EstateSystem::GetEstateInfo(tile);
        return estate ? estate->Id : "";
    }

    TestApp app;
    EstateSystem& estates = EstateSystem::Instance();
};

TEST_F(Estates, CoverTheTilesOfTheirCells) {
    int updates = 0;
    estates.EstateGridUpdated.Add([&] { ++updates; });
    Tell({.Chunks = {{0, 0}},
          .Cells = {{{1, 1}, "hut"}, {{2, 1}, "hut"}, {{3, 3}, "nobody"}},
          .EstateLicenses = {License("hut"), License("unknown")}});
    // A cell covers 4 by 4 tiles, so cells (1, 1) and (2, 1) take x from 4 to 11 and y from 4 to
    // 7; x = 12 is already outside.
    EXPECT_EQ(At({4, 4}), "hut");
    EXPECT_EQ(At({11, 7}), "hut");
    EXPECT_EQ(At({12, 4}), "");
    EXPECT_EQ(At({12, 12}), "") << "it has no licence";
    // A whole message makes one update, however many cells it brings.
    EXPECT_EQ(updates, 1);
    std::shared_ptr<EstateInfo> estate;
    EXPECT_FALSE(EstateSystem::TryGetEstateInfo({500, 4}, estate)) << "that is too far away to know";

    // Naming a chunk replaces all its cells, while licences from earlier messages stay known and
    // need not be sent again.
    Tell({.Chunks = {{0, 0}}, .Cells = {{{0, 0}, "hut"}}});
    EXPECT_EQ(At({4, 4}), "") << "the chunk has been told anew";
    EXPECT_EQ(At({0, 0}), "hut") << "its licence is known";
}

TEST_F(Estates, EndWithTheirLicence) {
    Tell({.Cells = {{{1, 1}, "hut"}}, .EstateLicenses = {License("hut", Now() + 2)}});
    EXPECT_EQ(At({4, 4}), "hut");
    app.Run(3);
    EXPECT_EQ(At({4, 4}), "");

    Tell({.Cells = {{{1, 1}, "hut"}}, .EstateLicenses = {License("hut")}});
    Connections::Frontend().Handle(License("hut", Now() - 1));
    EXPECT_EQ(At({4, 4}), "hut");
    app.Frames(2);
    EXPECT_EQ(At({4, 4}), "") << "a new licence counts from the next frame on";
}

// The banner still tells of it.
TEST_F(Estates, LoseTheirFenceWhenTheyEndThoughSomebodyHoldsThem) {
    const auto hasFence = [] { return engine::World::Current().Find("Estate Boundary") != nullptr; };
    Tell({.Cells = {{{1, 1}, "hut"}}, .EstateLicenses = {License("hut", Now() + 2)}});
    // This pointer keeps the estate's data alive past its end, so the fence has to go when the
    // licence runs out, not when the last holder lets go.
    const std::shared_ptr<EstateInfo> held = EstateSystem::GetEstateInfo({4, 4});
    app.Run(1);
    EXPECT_TRUE(hasFence());
    app.Run(3);
    EXPECT_FALSE(hasFence());
}

TEST_F(Estates, WaitForTheirBeginningAndTheirLicence) {
    app.Frame();
    Messages::EstateLicense later = License("later");
    later.ActivatedAt = Now() + 2;
    Tell({.Cells = {{{1, 1}, "later"}, {{2, 2}, "unlicensed"}}, .EstateLicenses = {later}});
    // The joined text is empty only if neither tile has an estate yet.
    EXPECT_EQ(At({4, 4}) + At({8, 8}), "");
    Connections::Frontend().Handle(License("unlicensed"));
    app.Run(3);
    EXPECT_EQ(At({4, 4}), "later");
    EXPECT_EQ(At({8, 8}), "unlicensed");
}

TEST(EstateShape, HasAPieceOfFenceForEachOuterEdge) {
    // Each cell has 4 edges and each shared border takes away 2: 4, then 8 - 2 = 6, then 12 - 4 =
    // 8.
    EXPECT_EQ(EstateBoundary::OuterEdges({{5, 5}}).size(), 4u);
    EXPECT_EQ(EstateBoundary::OuterEdges({{5, 5}, {6, 5}}).size(), 6u);
    EXPECT_EQ(EstateBoundary::OuterEdges({{5, 5}, {6, 5}, {5, 6}}).size(), 8u);
}

TEST(EstateShape, StaysInOnePieceWhenItShrinks) {
    const std::vector<Point2> corner{{5, 5}, {6, 5}, {5, 6}};
    // Without the corner the other two cells touch only diagonally, which does not count as one
    // piece.
    EXPECT_FALSE(EstateGridGroup::IsShrinkable(corner, {5, 5}));
    EXPECT_TRUE(EstateGridGroup::IsShrinkable(corner, {6, 5}));
    EXPECT_TRUE(EstateGridGroup::IsShrinkable(corner, {5, 6}));
    EXPECT_TRUE(EstateGridGroup::IsShrinkable({{5, 5}}, {5, 5}));
    const std::vector<Point2> row{{4, 5}, {5, 5}, {6, 5}};
    EXPECT_FALSE(EstateGridGroup::IsShrinkable(row, {5, 5}));
}
}
