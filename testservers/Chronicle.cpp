/*
 * Keeps logs of events in memory by id and hands them out page by page. The constructor reads a
 * stock of older logs once, by kind, and Page puts these behind the ones that Add has gathered for
 * the id. The older stock is therefore the same for every id of a kind, unless that id counts as
 * new.
 */
#include "testservers/Chronicle.h"

#include <algorithm>
#include <chrono>

#include "engine/types/OrderedMap.h"
#include "social/timeline/TimelineLogList.h"
#include "testservers/Character.h"
#include "testservers/Tribes.h"
#include "testservers/World.h"

namespace TestServers {

Chronicle::Chronicle() {
    const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
    const auto documents = World::Read<engine::OrderedMap<std::string, std::vector<TimelineLogJson>>>("/timelines");
    for (const auto& [kind, logs] : documents)
        for (TimelineLogJson log : logs) {
            log.At = now - log.At;  // the document says how long ago
            _before[kind].push_back(std::move(log));
        }
}

void Chronicle::Add(const std::string& id, TimelineLogJson log) {
    _logs[id].push_back(std::move(log));
}

// The latest first. Whoever is new has no past.
TimelineLogSet Chronicle::Page(const std::string& id, bool isTribe, int page, int pageSize) const {
    std::vector<TimelineLogJson> all;
    if (const auto known = _logs.find(id); known != _logs.end())
        all.assign(known->second.rbegin(), known->second.rend());
    const bool isNew = isTribe ? Tribes::IsFounded(id) : Character::IsNewcomer(id);
    if (const auto before = _before.find(isTribe ? "clan" : "player"); before != _before.end() && !isNew)
        all.insert(all.end(), before->second.begin(), before->second.end());
    const auto size = static_cast<std::size_t>(std::max(pageSize, 1));
    // A page past the end begins at the total size and so comes out empty.
    const std::size_t begin = std::min(all.size(), static_cast<std::size_t>(std::max(page, 0)) * size);
    const std::size_t end = std::min(all.size(), begin + size);
    // Rounds up: 25 logs at 10 a page give (25 + 9) / 10 = 3 pages, and no logs give 0.
    const int pages = static_cast<int>((all.size() + size - 1) / size);
    return {{all.begin() + static_cast<std::ptrdiff_t>(begin), all.begin() + static_cast<std::ptrdiff_t>(end)},
            page,
            pages};
}
}
