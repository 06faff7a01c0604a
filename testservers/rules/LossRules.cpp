/*
 * Takes a random share of a player's loose things and lays them down as a bundle that others on
 * the island can see and empty. LeaveThings makes it and shows it, OnChunk shows it again to
 * whoever comes near, OnTouch lists what is in it and OnTakeOut hands things over. It goes when
 * its last thing is taken or when OnPoll finds its hour over, both by way of Remove.
 */
#include "testservers/rules/LossRules.h"

#include <algorithm>
#include <random>

#include "engine/text/Concat.h"
#include "gamedata/Constants.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/world/Touch.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/Society.h"
#include "testservers/World.h"

namespace TestServers {
namespace {
constexpr std::uint16_t BundleType = 6050;
}

// What he wears stays on him, and what he has locked in his bag.
Belongings::Items LossRules::PickFrom(const Session& session) const {
    constexpr std::size_t OneOf = 5, Most = 6;
    static std::minstd_rand chance{std::random_device()()};
    const Belongings::Player& player = _server.Things().Of(session);
    // Looks through all the presets, so a thing that is in any one of them stays with him.
    const auto isWorn = [&player](const std::string& id) {
        return std::ranges::any_of(player.Worn.Presets, [&id](const auto& preset) {
            return std::ranges::any_of(preset.second.ItemSlots,
                                       [&id](const auto& slot) { return slot.second.Id == id; });
        });
    };
    Belongings::Items loose, picked;
    for (const Messages::Item& item : player.Bag)
        if (!player.Locked.contains(item.Id) && !isWorn(item.Id))
            loose.push_back(item);
    // A fifth of the loose things goes, rounded up, but six at most: 1 thing gives 1, 11 give (11
    // + 4) / 5 = 3, and 40 give 6 instead of 8. With nothing loose the result is empty.
    std::ranges::sample(loose, std::back_inserter(picked),
                        static_cast<std::ptrdiff_t>(std::min((loose.size() + OneOf - 1) / OneOf, Most)), chance);
    return picked;
}

// There, or a step beside what stands there.
Point2 LossRules::RoomFor(const Session& session) const {
    constexpr int Farthest = 3;
    const Messages::Region region = _server.RegionOf(session.PlayerId);
    const Island& island = _server.IslandOf(region);
    const Point2 here = TileAt(_server.Places[session.PlayerId].Position);
    // Goes outwards in square rings: reach 0 is his own tile, reach 1 the 8 around it. The max
    // test skips the inner tiles, which were tried before. If no tile within 3 is free, his own is
    // used all the same.
    for (int reach = 0; reach <= Farthest; ++reach)
        for (int x = -reach; x <= reach; ++x)
            for (int y = -reach; y <= reach; ++y) {
                const Point2 tile = here + Point2(x, y);
                if (std::max(std::abs(x), std::abs(y)) == reach && island.IsWayFree(CentreOf(tile), CentreOf(tile)) &&
                    (region.Id != GameServer::HomeId || _server.Buildings->IsFree(tile, {1, 1}, false)))
                    return tile;
            }
    return here;
}

void LossRules::LeaveThings(Session& session) {
    constexpr double Hour = 3600;
    static const int newbieLevel = World::Read<Yaml::Constants>("/assets/constants").NewbieLevel;
    const Inhabitant* known = _server.Society->Find(session.PlayerId);
    const Belongings::Items things = PickFrom(session);
    // NewbieLevel itself still counts as a newcomer. This comes before Take, so that whoever is
    // spared keeps his bag whole.
    if (things.empty() || !known || known->Player.Level <= newbieLevel)
        return;
    Belongings::Ids ids;
    for (const Messages::Item& item : things)
        ids.push_back(item.Id);
    const std::string id = engine::Concat("bundle-", ++_made);
    Bundle& bundle = _bundles[id];
    bundle.RegionId = _server.RegionOf(session.PlayerId).Id;
    bundle.Things = _server.Things().Take(session, ids);
    bundle.LiesUntil = _server.Now() + Hour;
    Messages::AppearArtifact& look = bundle.Look;
    look.EntityId = look.Display.EntityId = look.Tags.EntityId = look.States.EntityId = id;
    look.EntityType = BundleType;
    look.Tile = RoomFor(session);
    look.Size = {1, 1};
    look.FounderEntityId = session.PlayerId;
    look.Display.Condition = Shared::Artifact::Condition::Normal;
    look.Display.Parts["common"] = "lost_bundle";
    look.States.BuildingState = Shared::Artifact::BuildingState::Completed;
    look.States.Level = 1;
    TellAround(bundle, look);
}

template <class T>
void LossRules::TellAround(const Bundle& bundle, const T& message) const {
    for (const auto& player : _server.Everybody())
        if (_server.RegionOf(player->PlayerId).Id == bundle.RegionId)
            player->Send(message);
}

void LossRules::OnChunk(Session& session, const Point2& chunk) {
    const std::string here = _server.RegionOf(session.PlayerId).Id;
    for (const auto& [id, bundle] : _bundles) {
        // Whole division turns the tile into its chunk. One chunk away in each direction, corners
        // included, is the same reach that IslandRules uses for gardens.
        const Point2 away =
            Point2(bundle.Look.Tile.x / Island::ChunkSize, bundle.Look.Tile.y / Island::ChunkSize) - chunk;
        if (bundle.RegionId == here && std::abs(away.x) <= 1 && std::abs(away.y) <= 1)
            session.Send(bundle.Look);
    }
}

void LossRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    const auto bundle = _bundles.find(touch.EntityId);
    if (bundle == _bundles.end())
        return;
    touched.EntityName = ServerText::MessageId("두고 간 짐");
    touched.Dispenser = {touch.EntityId, bundle->second.Things};
}

bool LossRules::OnTakeOut(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) {
    const auto bundle = _bundles.find(owner);
    // Empty for an owner that is no bundle as well as for things that are no longer in it. Past
    // the check below, the iterator is therefore valid.
    const Belongings::Items taken =
        bundle == _bundles.end() ? Belongings::Items() : Belongings::Remove(bundle->second.Things, itemIds);
    if (taken.empty())
        return false;
    _server.Things().Give(session, taken);
    TellAround(bundle->second, Messages::InventoryUpdated{.EntityId = owner, .RemovedItemIds = itemIds});
    if (bundle->second.Things.empty())
        Remove(owner);
    return true;
}

// The id must be in _bundles, since mapped() needs a node. The extracted node keeps the bundle
// alive until the players in its region have been told.
void LossRules::Remove(const std::string& id) {
    const auto bundle = _bundles.extract(id);
    TellAround(bundle.mapped(), Messages::DisappearEntity{id, BundleType});
}

void LossRules::OnPoll() {
    // The ids are gathered first because Remove takes entries out of the map that this loop walks.
    std::vector<std::string> old;
    for (const auto& [id, bundle] : _bundles)
        if (bundle.LiesUntil <= _server.Now())
            old.push_back(id);
    for (const std::string& id : old)
        Remove(id);
}
}
