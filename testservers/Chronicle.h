#pragma once

#include <map>
#include <string>
#include <vector>

#include "social/timeline/TimelineLogBuilder.h"

struct TimelineLogSet;

namespace TestServers {

// What has happened to players, buildings and tribes. The game server writes it down, the gateway hands it out. What
// happened before the servers began stands in the world's document "timelines".
class Chronicle {
public:
    Chronicle();

    void Add(const std::string& id, TimelineLogJson log);  // of whoever it happened to; the latest comes last
    TimelineLogSet Page(const std::string& id, bool isTribe, int page, int pageSize) const;

private:
    std::map<std::string, std::vector<TimelineLogJson>> _before;  // of players and of tribes
    std::map<std::string, std::vector<TimelineLogJson>> _logs;    // by id
};
}
