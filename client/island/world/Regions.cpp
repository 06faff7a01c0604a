/*
 * Answers questions about islands from a cache, which calls Ask for what it has to fetch from the
 * server.
 */
#include "world/Regions.h"

#include "net/Connections.h"
#include "net/ProtocolMessages.h"

void Regions::GetRegion(const std::string& id, std::function<void(const Messages::Region&)> onRegion) {
    Instance()._known.Request(id, std::move(onRegion));
}

void Regions::GetRegions(const std::vector<std::string>& ids, OnRegions onRegions) {
    Instance()._known.Request(ids, std::move(onRegions));
}

// An error is answered with an empty Region, so that whoever waits hears of a failure too. The
// lambda holds its own copy of the answer, as it runs after this call has returned.
void Regions::Ask(const std::string& id, const Known::Answer& answer) {
    Connections::Frontend()
        .Ask(Messages::GetRegion{id})
        .On<Messages::Region>(*this, answer)
        .On<Messages::Error>(*this, [answer](const Messages::Error&) { answer({}); });
}
