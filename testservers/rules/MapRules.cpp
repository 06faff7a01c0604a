/*
 * Keeps what each player has uncovered and found on each island, and answers the client's
 * questions about maps, places and animals from it. Entering an island uncovers the surroundings
 * of the player and of the places he knows there, and each poll adds the chunk he is in.
 * ExplorePOI records found places, which KnownPlaces joins with those known from the start; the
 * map, the list of places and the warphole search all depend on these records. Animals he has met
 * are kept by player alone and so count on all islands.
 */
#include "testservers/rules/MapRules.h"

#include <algorithm>
#include <cmath>

#include "messages/progression/Rewarded.h"
#include "messages/world/Discovery.h"
#include "messages/world/Fog.h"
#include "messages/world/PointOfInterest.h"
#include "messages/world/WarpholeSearch.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"
#include "testservers/Island.h"
#include "testservers/rules/AnimalRules.h"

using R7Network::PacketHeader;
using POI = Shared::System::PointOfInterest;

namespace TestServers {

namespace {
// Empty for what the client names itself.
OptionalServerText NameOf(POI type) {
    const char* name = type == POI::Port       ? "항구"
                       : type == POI::Warphole ? "워프홀"
                       : type == POI::Crater   ? "운석 구덩이"
                                               : "";
    return ServerText::MessageId(name);
}
}

MapRules::MapRules(GameServer& server, AnimalRules& animals) : _server(server), _animals(animals) {
    server.On<Messages::GetDefoggedChunks>([this](Session& session, const auto&, const PacketHeader& header) {
        session.Send(Uncovered(session.PlayerId, _server.RegionOf(session.PlayerId)), header.Seq);
    });
    server.On<Messages::GetRegionMapInfo>(
        [this](Session& session, const Messages::GetRegionMapInfo& request, const PacketHeader& header) {
            const Messages::Region region = RegionOf(session, request.RegionId);
            const int size = _server.IslandOf(region).TileCount();
            // The asked id goes back as it came, even where RegionOf fell back to the island he is
            // on.
            session.Send(Messages::RegionMapInfo{request.RegionId, {size, size}, Uncovered(session.PlayerId, region)},
                         header.Seq);
        });
    AnswerPlaces();
    AnswerSearches();
}

void MapRules::AnswerPlaces() {
    _server.On<Messages::GetExploredPOIs>(
        [this](Session& session, const Messages::GetExploredPOIs& request, const PacketHeader& header) {
            Messages::ExploredPOIs answer;
            for (const Place& place : KnownPlaces(session.PlayerId, RegionOf(session, request.RegionId)))
                answer.POIs.push_back({.Tile = place.Tile, .Type = place.Type});
            session.Send(answer, header.Seq);
        });
    _server.On<Messages::GetPOICount>(
        [this](Session& session, const Messages::GetPOICount& request, const PacketHeader& header) {
            // Counts all places of the island, found or not, while GetExploredPOIs lists just
            // those he knows.
            const auto& places = Archipelago::Like(RegionOf(session, request.RegionId)).Places;
            const auto count = [&](POI type) {
                return static_cast<std::uint8_t>(std::ranges::count(places, type, &Place::Type));
            };
            session.Send(Messages::POICount{count(POI::Port), count(POI::Warphole), count(POI::Crater)}, header.Seq);
        });
    _server.On<Messages::RequestNearestPOI>(
        [this](Session& session, const Messages::RequestNearestPOI& request, const PacketHeader& header) {
            // Tile stays empty if the island has no place of this type, and the answer is sent all
            // the same.
            Messages::NearestPOI nearest{.Type = request.Type};
            const auto wayTo = [&](const Point2& tile) {
                return std::hypot(tile.x - request.Tile.x, tile.y - request.Tile.y);
            };
            // Measures in a straight line from the asked tile, not from where the player stands:
            // from (0, 0), a place at (3, 4) is 5 away and beats one at (6, 0). Of two equally
            // near, the first in the list stays. Places he has not found count too.
            for (const Place& place : Archipelago::Like(_server.RegionOf(session.PlayerId)).Places)
                if (place.Type == request.Type && (!nearest.Tile || wayTo(place.Tile) < wayTo(*nearest.Tile)))
                    nearest.Tile = place.Tile;
            session.Send(nearest, header.Seq);
        });
    _server.On<Messages::ExplorePOI>(
        [this](Session& session, const Messages::ExplorePOI& found, const PacketHeader& header) {
            const Messages::Region region = _server.RegionOf(session.PlayerId);
            const auto& places = Archipelago::Like(region).Places;
            // The tile must be exactly that of a place on the island he is on; a neighbouring tile
            // fails.
            const auto place = std::ranges::find(places, found.Tile, &Place::Tile);
            if (place == places.end())
                return session.Send(Messages::Failed{}, header.Seq);
            // The set tells a first visit from a repeated one. A repeated one still gets OK, but
            // no reward and no "explore". A place known from the start gives no Rewarded message,
            // yet its first visit counts as "explore".
            const bool isNew = _found[{session.PlayerId, region.Id}].emplace(found.Tile.x, found.Tile.y).second;
            session.Send(Messages::OK{}, header.Seq);
            if (isNew && !place->IsKnown)
                session.Send(Messages::Rewarded{.Effect = Messages::ExplorePOIEffect{
                                                    Shared::System::RewardEffect::ExplorePoi, NameOf(place->Type)}});
            if (isNew)
                _server.Did(session, "explore");
        });
    _server.On<Messages::GetDiscoveryInfo>(
        [this](Session& session, const Messages::GetDiscoveryInfo& request, const PacketHeader& header) {
            Messages::DiscoveryInfo answer{.TemplateId = request.TemplateId};
            const std::set<int>& met = _met[session.PlayerId];
            // For a template without an island the lists stay empty, and just the template id goes
            // back.
            if (const Isle* isle = Archipelago::OfTemplate(request.TemplateId)) {
                for (const auto& [name, isKnown] : isle->Biocoms)
                    answer.BiocomNames.push_back({ServerText::MessageId(name), isKnown});
                // A type is known if the island lists it so or if he has met such an animal
                // anywhere.
                for (const auto& [type, isKnown] : isle->Animals)
                    answer.AnimalTypes.push_back({static_cast<std::uint16_t>(type), isKnown || met.contains(type)});
            }
            session.Send(answer, header.Seq);
        });
}

void MapRules::AnswerSearches() {
    _server.On<Messages::DiscoverAnimal>(
        [this](Session& session, const Messages::DiscoverAnimal& met, const PacketHeader& header) {
            const AnimalRules::Animal* animal = _animals.Find(met.EntityId);
            if (!animal)
                return session.Send(Messages::Failed{}, header.Seq);
            // Keeps the type and not the animal, so one meeting makes all of its kind known to
            // him.
            _met[session.PlayerId].insert(animal->Look.EntityType);
            session.Send(Messages::OK{}, header.Seq);
        });
    _server.On<Messages::GetLastSearchedTime>([this](Session& session, const auto&, const PacketHeader& header) {
        session.Send(Messages::LastSearchedTime{_searchedAt[session.PlayerId]}, header.Seq);
    });
    _server.On<Messages::SearchWarpholes>([this](Session& session, const auto&, const PacketHeader& header) {
        const Messages::Region region = _server.RegionOf(session.PlayerId);
        const auto& found = _found[{session.PlayerId, region.Id}];
        Messages::SearchedWarpholes answer{.SearchedAt = _searchedAt[session.PlayerId] = _server.Now()};
        // Results are not put into _found: a warphole turns up in each search until he reports it
        // with ExplorePOI.
        for (const Place& place : Archipelago::Like(region).Places)
            if (place.Type == POI::Warphole && !place.IsKnown && !found.contains({place.Tile.x, place.Tile.y}))
                answer.Results.push_back({place.Tile});
        session.Send(answer, header.Seq);
    });
}

// The island with that id, if it is not the one where he is.
Messages::Region MapRules::RegionOf(const Session& session, const std::string& id) const {
    // An id that no island has gives the island he is on, so callers always get a region to work
    // with.
    const Isle* isle = Archipelago::Find(id);
    const Messages::Region here = _server.RegionOf(session.PlayerId);
    return isle && id != here.Id ? isle->Region() : here;
}

std::vector<Place> MapRules::KnownPlaces(const std::string& player, const Messages::Region& region) const {
    // Uses find instead of [], which would add an empty entry and could not be used in a const
    // method.
    const auto found = _found.find({player, region.Id});
    std::vector<Place> known;
    for (const Place& place : Archipelago::Like(region).Places)
        if (place.IsKnown || (found != _found.end() && found->second.contains({place.Tile.x, place.Tile.y})))
            known.push_back(place);
    return known;
}

Messages::DefoggedChunks MapRules::Uncovered(const std::string& player, const Messages::Region& region) {
    const Island& island = _server.IslandOf(region);
    Messages::DefoggedChunks answer;
    for (const auto& [chunkX, chunkY] : _explored[{player, region.Id}]) {
        answer.Chunks.push_back({chunkX, chunkY});
        // Each chunk brings a border of one tile from its neighbours, so it adds (ChunkSize + 2)
        // squared grounds, row by row, in the order of Chunks. Chunk 0 asks for tile -1, so
        // GroundAt has to accept tiles beyond the edge.
        for (int y = -1; y <= Island::ChunkSize; ++y)
            for (int x = -1; x <= Island::ChunkSize; ++x)
                answer.Biomes.push_back(
                    island.GroundAt(chunkX * Island::ChunkSize + x, chunkY * Island::ChunkSize + y));
    }
    return answer;
}

void MapRules::OnEnter(Session& session) {
    constexpr int KnownAtFirst = 2;
    // Up to 5 by 5 chunks around him, fewer at the edge of the island.
    Explore(session.PlayerId, KnownAtFirst);
    // He has been at what he knows, and has looked around there.
    constexpr int Sight = Island::ChunkSize / 2;
    const Messages::Region region = _server.RegionOf(session.PlayerId);
    // The four corners half a chunk away fall into the place's own chunk and those on the nearer
    // sides. Division rounds towards zero, so a place close to the low edge gives chunk 0 and not
    // -1.
    for (const Place& place : KnownPlaces(session.PlayerId, region))
        for (const int x : {-Sight, Sight})
            for (const int y : {-Sight, Sight})
                _explored[{session.PlayerId, region.Id}].emplace((place.Tile.x + x) / Island::ChunkSize,
                                                                 (place.Tile.y + y) / Island::ChunkSize);
}

void MapRules::OnPoll() {
    // Reach 0 adds just the chunk he is in; the set takes no duplicates, so standing still changes
    // nothing. A chunk he crosses wholly between two polls stays covered.
    for (const auto& player : _server.Everybody())
        Explore(player->PlayerId, 0);
}

void MapRules::Explore(const std::string& player, int reach) {
    // A tile is 200 units of the world wide, so a position of 2.5 chunk widths lies in chunk 2.
    constexpr float ChunkWidth = 200 * Island::ChunkSize;
    const Messages::Region region = _server.RegionOf(player);
    auto& explored = _explored[{player, region.Id}];
    const WorldPosition& place = _server.Places[player].Position;
    const int x = static_cast<int>(place.x / ChunkWidth), y = static_cast<int>(place.y / ChunkWidth);
    const int last = _server.IslandOf(region).ChunkCount() - 1;
    // Cut to the island: with reach 2, chunk 0 gives 0 to 2 and chunk 2 gives 0 to 4, if the
    // island is that large. With reach 0, a chunk past the last one leaves the loop empty.
    for (int chunkY = std::max(y - reach, 0); chunkY <= std::min(y + reach, last); ++chunkY)
        for (int chunkX = std::max(x - reach, 0); chunkX <= std::min(x + reach, last); ++chunkX)
            explored.emplace(chunkX, chunkY);
}
}
