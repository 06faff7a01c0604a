/*
 * Passes sailing requests to the server and its notices to the player. Answers to RequestPort come
 * back through the RoutesUpdated signal, while RecommendRegion gives its answer to the caller's
 * callback through a Search object. Notices of a vanishing island are shown as they arrive, and no
 * state is kept for them here.
 */
#include "map/ExploreSystem.h"

#include "engine/log/Log.h"
#include "engine/routines/Routine.h"
#include "messages/world/Travel.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;
using R7Network::PacketHeader;

namespace {
// Ends once: with what was found, or when nobody is left who could find anything.
class Search {
public:
    using OnResult = std::function<void(const ExploreData::Region*)>;

    explicit Search(OnResult onResult) : _onResult(std::move(onResult)) {}
    Search(const Search&) = delete;
    // Runs when the last handler that holds the search is dropped, so a request that ends without
    // an answer still reports null. An exception that left a destructor would end the program, so
    // it is logged instead.
    ~Search() {
        try {
            End(nullptr);
        } catch (...) {
            engine::Log::CurrentException("After a search for an island");
        }
    }
    void End(const ExploreData::Region* found) {
        // Taking the callback out before calling it makes later calls do nothing, even one from
        // within the callback. After an answer the destructor therefore finds nothing to call.
        if (const OnResult onResult = std::exchange(_onResult, {}))
            onResult(found);
    }

private:
    OnResult _onResult;
};

void TellAboutExpiration(std::string_view text, float after) {
    UIManager::SystemMsg(T::_(text, L10N::TimedeltaFormatter::FormatTimedelta(after, 1, "sec")), 4);
}
}

void ExploreSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::Routes>(
        [this](const Messages::Routes& routes, const PacketHeader&) { RoutesUpdated(routes); });
    frontend.On<Messages::RegionExpirationAlarm>([](const Messages::RegionExpirationAlarm& alarm, const PacketHeader&) {
        TellAboutExpiration(T::N_("{0} 후 섬이 사라집니다."), alarm.After);
    });
    frontend.On<Messages::RegionExpired>([](const Messages::RegionExpired& expired, const PacketHeader&) {
        TellAboutExpiration(T::N_("섬이 곧 사라집니다. {0} 후 귀환 지점으로 돌아갑니다."), expired.After);
    });
    frontend.On<Messages::RegionMovedByExpiration>([](const Messages::RegionMovedByExpiration&, const PacketHeader&) {
        if (MessageBox* box = UIManager::MessageBox())
            box->Show(T::_("이전에 있던 섬이 사라져 귀환 지점으로 돌아왔습니다."), [] {});
    });
}

void ExploreSystem::RequestPort(const std::string& entityId, const Point2& tile) {
    Connections::Frontend().Ask(Messages::GetRoutes{entityId, tile});
}

void ExploreSystem::Withdraw(const std::string& entityId, const Point2& tile) {
    Connections::Frontend().Send(Messages::Withdraw{entityId, tile});
}

void ExploreSystem::RecommendRegion(const ExploreData::Port& port, Shared::Region::Role role,
                                    const std::string* templateId,
                                    std::function<void(const ExploreData::Region*)> onResult) {
    Messages::RecommendRegion request{port.Id, port.Tile, role, {}};
    if (templateId)
        request.TemplateId = *templateId;
    // Both handlers share one search, so whichever runs ends it for both.
    const auto search = std::make_shared<Search>(std::move(onResult));
    Connections::Frontend()
        .Ask(request)
        .On<Messages::Region>([search](const Messages::Region& region) {
            // The callback gets a pointer to this local value and must copy what it wants to keep.
            const ExploreData::Region found(region);
            search->End(&found);
        })
        .On<Messages::Error>([search] { search->End(nullptr); });
}

void ExploreSystem::TravelRegion(const ExploreData::Port& port, const ExploreData::Route& route, float delay) {
    StartRoutine(CoTravelRegion(port, route, delay));
}

// Port and route are taken by value, since the routine goes on after the delay, when the
// references given to TravelRegion may no longer be good.
engine::Routine ExploreSystem::CoTravelRegion(ExploreData::Port port, ExploreData::Route route, float delay) {
    co_await engine::Seconds(delay);
    Connections::Frontend().Send(Messages::TravelByRegion{port.Id, port.Tile, route.Region.Id});
}
