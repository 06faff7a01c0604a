/*
 * Sends players home from regions whose time is up. About once a second OnPoll asks EndOf when
 * each player's region ends, warns him once early and once late, and then lets him sail. Who is
 * moved is remembered until OnEnter tells him why he is there.
 */
#include "testservers/rules/ExpiryRules.h"

#include <cstdlib>

#include "gamedata/Regions.h"
#include "messages/world/Region.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/TravelRules.h"

namespace TestServers {

double ExpiryRules::EndOf(const Messages::Region& region) {
    static const auto templates = World::Read<Yaml::RegionTemplateDict>("/assets/region_templates");
    constexpr double Farewell = 60;
    const double now = _server.Now();
    if (const auto known = _endsAt.find(region.Id); known != _endsAt.end()) {
        // An end that has passed is kept for 60 more seconds, so that whoever is still there is
        // found and moved. Then it is reckoned anew: created at 0 for 1000 and asked at 1060, the
        // region now ends at 2060.
        if (known->second + Farewell > now)
            return known->second;
        _endsAt.erase(known);
    }
    const auto* kind = templates.Find(region.TemplateId);
    if (!kind || kind->ExpiresIn <= 0)
        return 0;
    const double end = region.CreatedAt + kind->ExpiresIn;
    return _endsAt[region.Id] = end > now ? end : now + kind->ExpiresIn;  // another one has risen in its place
}

void ExpiryRules::OnEnter(Session& session) {
    if (_moved.erase(session.PlayerId))
        session.Send(Messages::RegionMovedByExpiration{});
}

void ExpiryRules::OnPoll() {
    constexpr double Alarm = 300, LastCall = 20;
    const double now = _server.Now();
    if (now < _nextLookAt)
        return;
    _nextLookAt = now + 1;
    for (const auto& player : _server.Everybody()) {
        const double end = EndOf(_server.RegionOf(player->PlayerId)), left = end - now;
        if (end == 0 || left > Alarm)
            continue;
        auto& told = _toldOf[player->PlayerId];
        if (left <= 0) {
            told.clear();
            _moved.insert(player->PlayerId);
            _travel.SailTo(*player, GameServer::HomeId);
        } else if (left <= LastCall) {
            // Both warnings share one set: the last call is noted by the end itself, the alarm by
            // 20 less. A new end, as from the cheat, makes both due again.
            if (told.insert(end).second)
                player->Send(Messages::RegionExpired{static_cast<float>(left)});
        } else if (told.insert(end - LastCall).second) {
            player->Send(Messages::RegionExpirationAlarm{static_cast<float>(left)});
        }
    }
}

bool ExpiryRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    const std::string here = _server.RegionOf(session.PlayerId).Id;
    if (words.size() != 3 || words[0] != "expire" || words[1] != "region" || here == GameServer::HomeId)
        return false;
    _endsAt[here] = _server.Now() + std::atoi(words[2].c_str());
    session.Send(Messages::Info{.Text = {here}}, request);
    return true;
}
}
