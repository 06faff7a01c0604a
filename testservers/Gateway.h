#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "testservers/HttpServer.h"

namespace TestServers {

class Island;

// All that the client fetches over the web: the way into the game, the design data, the texts in each language, the
// islands and the content to download.
class Gateway : public HttpServer {
public:
    explicit Gateway(int port = 0);
    ~Gateway();

    // Where players are sent to, as "host:port".
    std::vector<std::string> GameServers;
    std::vector<std::string> ChatServers;

    int PlayersInQueue = 0;      // in front of the next one; whenever he asks, one of them has gone in
    std::string ClientDownload;  // once it is set, clients are too old and are sent there

private:
    void OnSession(std::string path, std::function<Reply(const Request&)> answer);  // for who has logged in
    Reply ListClusters() const;
    Reply ServeTerrain(const Request& request);

    std::set<std::string> _sessions;
    std::map<std::string, std::unique_ptr<Island>> _islands;
};
}
