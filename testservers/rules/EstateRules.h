#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "messages/buildings/Estate.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace R7Network {
struct PacketHeader;
}

namespace TestServers {

class GameServer;

// Whose land it is. A player may declare an estate for himself or for his tribe, make it larger and smaller, and pay in
// advance for it; his neighbour is there already. The base of a tribe is land, too, over which wars are fought.
class EstateRules : public Rules {
public:
    explicit EstateRules(GameServer& server);

    bool IsOfHome() const override { return true; }
    void OnChunk(Session& session, const Point2& chunk) override;
    // "war": the truce over the base of his tribe ends soon, and so does the war. "war lost": another tribe wins it.
    // "lease 10": his estate is paid for ten hours more; "lease -10": it has not been for ten hours.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;
    void OnPoll() override;

    bool Owns(const Session& session, const Point2& tile) const;  // the land there
    // Whether somebody has given him one of these rights on that land of his.
    bool Grants(const Session& session, const Point2& tile, Shared::Estate::AccessRights rights) const;
    // The same, or he needs none there: the land is his own or nobody's, or the building is open to him.
    bool Allows(const Session& session, const Point2& tile, Shared::Estate::AccessRights right) const;
    bool Allows(const Session& session, const Buildings::Building& building, Shared::Estate::AccessRights right) const;
    // The tile on which who visits it arrives; nothing when he has no such land.
    std::optional<Point2> EntryTo(const std::string& ownerId, Shared::Estate::OwnerType type) const;
    // For the way to his tribe's base. Tells him when he can't.
    bool PayForWarp(Session& session, const Messages::VisitEstate& visit, std::uint32_t request);
    // How many things he may take out of it in a while; nothing for as many as he likes.
    std::optional<int> RationOf(const Session& session, const Buildings::Building& building) const;

private:
    using OwnerType = Shared::Estate::OwnerType;
    struct Estate {
        Messages::EstateLicense License;
        std::vector<Point2> Cells;
    };

    void FightForBase(Messages::ClanCargoWarphole& base, const std::string& tribeId, bool isLost);
    void AnswerOwners();
    void AnswerTaxes();
    Estate* Find(const std::string& id);
    Estate* OwnedBy(const std::string& ownerId, OwnerType type);
    const Estate* At(const Point2& cell) const;
    bool IsFree(const Point2& cell) const;  // to be declared
    Estate* FindOwn(const Session& session, const std::string& id);
    bool IsOwner(const Session& session, const Messages::EstateLicense& license) const;
    std::optional<Messages::AccessRights> RightsOn(const Messages::EstateLicense& license) const;
    Messages::AccessRights RightsOfMembers(const std::string& tribeId) const;
    template <class T>
    T Given(const Session& session, const Messages::EstateLicense& license, T others,
            const std::optional<engine::OrderedMap<Shared::Player::FriendType, T>>& friends,
            const std::optional<engine::OrderedMap<std::int32_t, T>>& members) const;
    std::string OwnerOf(const Session& session, OwnerType type) const;  // himself, or his tribe; empty without one
    void Declare(Session& session, const Messages::DeclareEstate& message, std::uint32_t request);
    // From his purse or that of his tribe. Tells him when there is not enough.
    bool Charge(Session& session, OwnerType type, std::int64_t amount, std::uint32_t request);
    void Pay(Estate& estate, std::int64_t amount);  // or keep what is left, for another size
    void PayBack(Session& session, Messages::EstateLicense& license, double days);
    void Remove(Session& session, Estate& estate);
    void Tell(Session& session, Estate& estate, std::uint32_t request);
    void TellRegion(Session& session);
    void TellEverybody();
    void WatchBase(const std::string& tribeId, Messages::ClanCargoWarphole& base);
    Estate& MakeBase(const std::string& tribeId, const Point2& tile);
    void BeginNextCycle(Messages::ClanCargoWarphole& base) const;

    GameServer& _server;
    std::map<std::string, Estate> _estates;
    std::map<std::string, int> _largestSizes;  // by owner
    std::map<std::string, double> _freeWarps;  // from when on each player warps to his base for nothing
    std::map<std::string, Point2> _chunks;     // where each player is
    std::string _lostBase;                     // of the tribe that loses its war
};
}
