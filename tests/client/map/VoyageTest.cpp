/*
 * Plays a whole journey between two islands against the test servers. The test asks a port for its
 * routes, travels along one of them, checks that the price has been taken and returns home. Each
 * stage waits for the result of the one before, because the answers come in while the game runs.
 */
#include "engine/ui/TouchHandler.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "map/ExploreSystem.h"
#include "map/MapSystem.h"
#include "messages/world/Travel.h"
#include "tests/client/support/IslandTest.h"
#include "world/TerrainA6.h"

namespace {

using Shared::Economy::Currency;
using Shared::Region::Role;

class Voyage : public OnTheIsland {
protected:
    // Through the title, as whenever the player comes to another server.
    bool Arrives(const std::string& island) {
        // The title's content is clicked on each poll in which it exists. The island counts as
        // reached only when the session, the terrain and the local player are all there, since the
        // region's id alone does not show that the world is ready.
        return Until([&] {
            if (auto* content = engine::World::Current().Find("Main Content"))
                engine::ui::EventListener::Get(*content).OnClick();
            return Session::Region.Id == island && TerrainA6::HasInstance() && TerrainA6::Instance()->IsReady() &&
                   PlayerBehavior::LocalPlayer;
        });
    }
    static std::int64_t Money() { return WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::TStone); }
};

TEST_F(Voyage, LeadsToAnotherIslandAndHomeAgain) {
    ASSERT_EQ(Session::Region.Id, "home");
    std::optional<Messages::Route> route;
    engine::Component& ear = ExploreSystem::Instance();
    // The listener has to be added before the port is asked, or the answer could pass unheard.
    ExploreSystem::Instance().RoutesUpdated.Add(ear, [&](const Messages::Routes& routes) {
        route = routes._Routes.At(Role::Risky).At("volcano").Item2.front();
    });
    ExploreSystem::Instance().RequestPort("port", {86, 21});
    ASSERT_TRUE(Until([&] { return route.has_value(); }));
    ASSERT_TRUE(route->Price);
    // Read before the journey starts, as the fare is checked against it afterwards.
    const std::int64_t money = Money();

    const ExploreData::Region region(Messages::Region{.Id = route->RegionId});
    ExploreSystem::Instance().TravelRegion({"port", {}, {86, 21}, Session::Region}, ExploreData::Route(region), 0);
    ASSERT_TRUE(Arrives("volcano")) << app.Log.Texts();
    EXPECT_EQ(Session::Region.Role(), Role::Risky);
    // The balance is polled, so it need not be up to date at the very moment of arrival.
    ASSERT_TRUE(Until([&] { return Money() == money - route->Price->Amount; })) << "it has been paid for";

    MapSystem::Instance().ReturnToHome();
    EXPECT_TRUE(Arrives("home")) << app.Log.Texts();
}
}
