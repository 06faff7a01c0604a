// What FactionSystem knows and asks of the jobs that factions do for the player.

#include <algorithm>
#include <limits>

#include "core/Times.h"
#include "engine/app/Time.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"

namespace {

// Sends a message and boils each reply down to whether IsSuccess accepts it. Requests that need no
// more than a yes or no share it; system is passed to All as the owner of the handler.
template <class Message>
void Ask(FactionSystem& system, const Message& message, std::function<void(bool)> onReply) {
    Connections::Frontend().Send(message).All(system, [onReply = std::move(onReply)](const R7Network::Packet& reply) {
        onReply(R7Network::Packet::IsSuccess(reply));
    });
}
}

// The message replaces the whole state: the requests of all factions are cleared first, so a
// faction it doesn't mention ends up with none. A request whose faction GetFaction doesn't find is
// dropped.
void FactionSystem::OnSupportRequests(const Messages::SupportRequests& message) {
    for (const auto& faction : _factions)
        faction->SupportRequests.clear();
    for (const Messages::SupportRequest& request : message.Requests)
        if (Faction* faction = GetFaction(request.FactionType))
            faction->SupportRequests.push_back(request);
    UpdateSupportRequestNextUntil();
    FactionsUpdated();
}

// Changes the first request with this id and stops there. An unknown id changes nothing and raises
// no signal. The next end is worked out before FactionsUpdated, so listeners find both up to date.
void FactionSystem::SetSupportRequestUntil(const std::string& id, std::optional<double> until) {
    for (const auto& faction : _factions) {
        const auto request = std::ranges::find(faction->SupportRequests, id, &Messages::SupportRequest::RequestId);
        if (request == faction->SupportRequests.end())
            continue;
        request->Until = until;
        UpdateSupportRequestNextUntil();
        return FactionsUpdated();
    }
}

// Finds the running request that ends first and moves its end from server time to the game clock.
// With a server time of 100 and ends at 90, 130 and 160, the first is over and the nearest is 30
// away; at game time 12 the result is 42.
void FactionSystem::UpdateSupportRequestNextUntil() {
    constexpr double never = std::numeric_limits<double>::max();
    double next = never;
    const double now = Times::ServerTime();
    for (const auto& faction : _factions)
        for (const Messages::SupportRequest& request : faction->SupportRequests)
            if (request.Until && *request.Until >= now)
                next = std::min(next, *request.Until - now);
    _supportRequestNextUntil = next == never ? 0 : engine::Time::Now + static_cast<float>(next);
}

void FactionSystem::SendFactionSupportRequest(const std::string& requestId, std::function<void(bool)> onSuccess) {
    // The caller's callback runs before the signal, so it has finished its own work when other
    // listeners hear of the success.
    Ask(*this, Messages::SendFactionSupportRequest{requestId}, [this, requestId, onSuccess](bool isGranted) {
        if (onSuccess)
            onSuccess(isGranted);
        if (isGranted)
            SupportRequestSucceed(requestId);
    });
}

void FactionSystem::AcceptSupportRewards(const std::string& requestId, std::function<void(bool)> onSuccess) {
    Ask(*this, Messages::AcceptSupportRewards{requestId}, [this, requestId, onSuccess](bool isGranted) {
        // The end time is cleared first, so that a callback asking IsSupportRequestStarted already
        // gets false for this request.
        if (isGranted)
            SetSupportRequestUntil(requestId, std::nullopt);
        if (onSuccess)
            onSuccess(isGranted);
    });
}

// Only reports the answer. The request's end time is left as it is, even when the server agrees.
void FactionSystem::CancelSupportRequest(const std::string& requestId, std::function<void(bool)> onSuccess) {
    Ask(*this, Messages::CancelSupportRequest{requestId}, [onSuccess](bool isGranted) {
        if (onSuccess)
            onSuccess(isGranted);
    });
}

// Started means that an end time is set, even one that has passed: a finished request still counts
// until its rewards are accepted or new data replaces it. An unknown faction gives false.
bool FactionSystem::IsSupportRequestStarted(FactionType type, const std::string& requestId) const {
    const Faction* faction = GetFaction(type);
    return faction && std::ranges::any_of(faction->SupportRequests, [&](const Messages::SupportRequest& request) {
               return request.RequestId == requestId && request.Until;
           });
}

// Also true while there are no factions at all, since none of them then has a request available.
bool FactionSystem::IsAllSupportRequestStarted() const {
    return std::ranges::none_of(_factions, [](const auto& faction) { return faction->IsSupportRequestAvailable(); });
}
