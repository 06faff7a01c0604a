#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "testservers/Accounts.h"
#include "testservers/Character.h"
#include "testservers/HttpServer.h"
#include "testservers/Society.h"

namespace TestServers {

class Chronicle;
class Island;
class Tribes;

// All that the client fetches over the web: the way into the game, the design data, the texts in each language, the
// islands and the content to download.
class Gateway : public HttpServer {
public:
    explicit Gateway(int port = 0);
    ~Gateway();

    // Where players are sent to, as "host:port".
    std::vector<std::string> GameServers;
    std::vector<std::string> ChatServers;

    // How players are received; "/desk" changes it by hand.
    struct Reception {
        int PlayersInQueue = 0;      // in front of the next one; whenever he asks, one of them has gone in
        bool IsFull = false;         // nobody is even let into the queue
        std::string ClientDownload;  // once it is set, clients are too old and are sent there
        bool IsResting = false;      // nobody can sign in, and the list of clusters says so
        std::string DispatchTo;      // another gateway, which knows the game servers
        REFLECTED
    };
    Reception Desk;

    std::shared_ptr<TestServers::Tribes> Tribes;  // shared with the game server, as is who lives there
    std::shared_ptr<TestServers::Society> Society = std::make_shared<TestServers::Society>();

    std::shared_ptr<TestServers::Chronicle> Chronicle;

    // In what somebody stands in the world; null where no game server runs.
    std::function<Messages::PlayerDisplay(const std::string& playerId)> LookOf;

    std::map<std::string, Character> Characters;  // that players have made, by their ids
    Character CharacterOf(const std::string& playerId) const;
    Accounts::Account* AccountWith(const std::string& playerId) { return _accounts.With(playerId); }
    std::string LocaleOf(const std::string& session) const;  // empty for one that isn't known

private:
    void OnSession(std::string path, std::function<Reply(const Request&)> answer);  // for who has logged in
    Reply ForSession(const Request& request, Reply (Gateway::*answer)(const Request&));
    bool IsInSession(const Request& request) const;
    Reply ListClusters() const;
    Reply ServeTerrain(const Request& request);

    Reply SignIn(const Request& request, const std::string& token) const;
    Reply ServeAccount(const Request& request);
    Reply OpenSession(const Request& request);
    Reply CreatePlayer(const Request& request);
    Reply ServePlayer(const Request& request) const;
    Reply ChangePlayer(const Request& request);
    Reply SearchPlayers(const Request& request) const;
    Reply TellWhoIsOnline(const Request& request) const;
    Reply ServeTribe(const Request& request) const;
    Reply SearchTribes(const Request& request) const;
    Reply ServeTimeline(const Request& request) const;

    Accounts _accounts;
    std::map<std::string, std::string> _sessions;  // whose each is, by token
    std::map<std::string, std::string> _locales;   // in which language he plays, by token
};
}
