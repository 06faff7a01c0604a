// How MapSystem takes the player elsewhere: warps, ports, and the way home.
#include "core/Session.h"
#include "engine/routines/Routine.h"
#include "estates/EstateSystem.h"
#include "gamedata/ExploreData.h"
#include "gamedata/Regions.h"
#include "map/MapSystem.h"
#include "messages/entities/Death.h"
#include "messages/items/ItemLoss.h"
#include "messages/world/Timer.h"
#include "messages/world/Travel.h"
#include "messages/world/Warp.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "text/T.h"
#include "timers/Timer.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "world/Regions.h"

using L10N::T;
using R7Network::Packet;

namespace {
// Wraps a message in a request that goes out when DoWarp calls it. The closure holds the message
// itself, since a question to the player or a dismount may come first.
template <class Message>
MapSystem::WarpRequest Sender(Message message) {
    return [message = std::move(message)] { return Connections::Frontend().Send(message); };
}

// The constant is there for its initializer, which hooks TryWarp into EstateSystem while the
// statics are set up.
[[maybe_unused]] const auto estateWarp =
    EstateSystem::Warp = [](MapSystem::WarpRequest request, const Messages::Region& region) {
        MapSystem::Instance().TryWarp(std::move(request), true, region, false, false);
    };
}

// The request passes through UnmountAndDoWarp to DoWarp, which sends it. A refusal in the message
// box ends it here.
void MapSystem::TryWarp(WarpRequest onFinished, bool checkUnstable, const Messages::Region& region, bool toCamp,
                        bool toPort) {
    const std::string warpMsg = GetWarpMsg(region, toCamp, toPort);
    // No question is needed if the caller waives it, if this island is not unstable, or if the
    // trip stays on the same island.
    if (!checkUnstable || !Session::Region.IsUnstable() || Session::Region.Id == region.Id)
        return UnmountAndDoWarp(std::move(onFinished), warpMsg);
    Connections::Frontend()
        .Ask(Messages::CheckUnstableItem{})
        .On<Messages::ResultCheckUnstableItem>(*this, [this, onFinished = std::move(onFinished),
                                                       warpMsg](const Messages::ResultCheckUnstableItem& result) {
            if (result.TotalUnstableCount < 1)
                return UnmountAndDoWarp(onFinished, warpMsg);
            // One unstable item is enough for the question. The player may take his time to
            // answer, so self is tested before going on.
            UIManager::MessageBox()->Show(
                T::_("가방 또는 동물의 가방에 불안정 아이템이 남아 있습니다.\n화물 워프홀에서 사유지로 전송하지 않은 "
                     "불안정 아이템은 이 섬 밖으로 나갈 때 모두 사라집니다.\n그래도 섬을 이동하시겠습니까?"),
                [self = engine::Ref(this), onFinished, warpMsg](bool isOk) {
                    if (isOk && self)
                        self->UnmountAndDoWarp(onFinished, warpMsg);
                });
        });
}

// The port comes before the camp, and both before the region. A region without an id gives an
// empty text, for which DoWarp shows no message.
std::string MapSystem::GetWarpMsg(const Messages::Region& region, bool toCamp, bool toPort) {
    if (toPort)
        return std::string(T::_("항구로 워프합니다."));
    if (toCamp)
        return std::string(T::_("캠프로 돌아갑니다."));
    if (region.Id.empty())
        return {};
    const ExploreData::Region island(region);
    return T::_("{0} {1:lv:}\n{2:으로} 워프합니다.", island.Name, island.Level(), T::GetName(island.Role()));
}

void MapSystem::UnmountAndDoWarp(WarpRequest onFinished, const std::string& warpMsg) {
    if (!PlayerBehavior::LocalPlayer || !PlayerBehavior::LocalPlayer->IsRiding())
        return DoWarp(onFinished, warpMsg);
    // The warp goes on from the callback; self is tested because MapSystem may be gone by then.
    VehicleBase::RequestUnmountIfRiding(true, [self = engine::Ref(this), onFinished = std::move(onFinished), warpMsg] {
        if (self)
            self->DoWarp(onFinished, warpMsg);
    });
}

// The avatar gathers himself as long as the timer runs.
void MapSystem::PlayWarp(float duration) {
    // May run twice in one warp: with a provisional length from DoWarp, then with the one that the
    // server gives.
    _warpTimer->Play(duration);
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion("Warp_Begin", {.Time = duration, .ForceTransition = true});
}

// The player warps as soon as he has asked. How long it really takes, or that he may not, the server tells later.
void MapSystem::DoWarp(const WarpRequest& onFinished, const std::string& warpMsg) {
    constexpr float MessageDuration = 3;
    constexpr float LongestAnswer = 5;
    PlayerController* controller = PlayerController::HasInstance() ? PlayerController::Instance() : nullptr;
    // Leaves before onFinished is called, so in battle neither the request nor the signal for a
    // return home or to camp goes out.
    if (controller && controller->IsInServerSideBattle())
        return;
    if (!warpMsg.empty())
        UIManager::SystemMsg(warpMsg, MessageDuration);
    if (controller)
        controller->StopMove();
    // A provisional length: with a ping of 0.2 it is 5.2. Without a timer the request is sent all
    // the same, but no motion is shown.
    if (_warpTimer)
        PlayWarp(Connections::Frontend().Ping() + LongestAnswer);
    onFinished()
        .On<Messages::Timer>(*this,
                             [this](const Messages::Timer& timer) {
                                 // A timer that has stopped meanwhile isn't started again by a
                                 // late answer.
                                 if (_warpTimer && !_warpTimer->Timer()->IsStop())
                                     PlayWarp(timer.Duration);
                             })
        .Rest(*this, [this](const Packet&) {
            // Replies other than a Timer cut the motion short.
            if (_warpTimer)
                _warpTimer->Stop();
        });
}

void MapSystem::Warp(const Point2& tile) {
    TryWarp(Sender(Messages::Warp{tile}), false, {}, false, false);
}

void MapSystem::WarpBack() {
    TryWarp(Sender(Messages::WarpBack{}), false, {}, false, false);
}

void MapSystem::WarpToPort() {
    TryWarp(Sender(Messages::WarpToPort{}), false, {}, false, true);
}

void MapSystem::ReturnToHome() {
    // Serves the check and the message; the request itself names no place. Without a home, the
    // region of the returning point stands in.
    const Messages::Region home = Points.HomePoint ? Points.HomePoint->Region : Points.ReturningPoint.Region;
    TryWarp(
        [this] {
            // Raised inside the request, so that listeners hear of it when the warp is about to be
            // sent, not when it is merely asked for.
            WhenReturnToHome();
            return Connections::Frontend().Send(Messages::ReturnToHome{});
        },
        true, home, false, false);
}

void MapSystem::ReturnToCamp() {
    if (!Points.CampPoint)
        return;
    TryWarp(
        [this] {
            WhenReturnToCamp();
            return Connections::Frontend().Send(Messages::ReturnToCamp{});
        },
        false, Points.CampPoint->Region, true, false);
}

// Hands on the first cost in the list; with an empty list the callback isn't called.
void MapSystem::RequestWarpBackCost(std::function<void(std::int64_t)> callback) {
    Connections::Frontend()
        .Ask(Messages::GetWarpBackCost{})
        .On<Messages::WarpCosts>(*this, [callback = std::move(callback)](const Messages::WarpCosts& costs) {
            if (!costs.Costs.empty())
                callback(costs.Costs.front().Cost);
        });
}

void MapSystem::RecommendStableRegions(OnRoutes onResult) {
    Connections::Frontend()
        .Ask(Messages::RecommendStableRegions{})
        .On<Messages::RecommendedStableRegions>([onResult](const Messages::RecommendedStableRegions& recommended) {
            if (recommended.Routes.empty())
                return onResult({});
            std::vector<std::string> ids;
            for (const Messages::Route& route : recommended.Routes)
                ids.push_back(route.RegionId);
            Regions::GetRegions(ids, [onResult, routes = recommended.Routes](const auto& regions) {
                // regions[i] is paired with routes[i], so this counts on GetRegions keeping the
                // order of ids. An empty Id leaves nullopt in its slot: of three routes with the
                // second unknown, the answer still has three entries.
                std::vector<std::optional<ExploreData::Route>> found(regions.size());
                for (std::size_t i = 0; i < regions.size(); ++i)
                    if (!regions[i].Id.empty())
                        found[i].emplace(regions[i], routes[i].Price ? &*routes[i].Price : nullptr);
                onResult(found);
            });
        })
        .Rest([onResult](const Packet&) { onResult({}); });
}

void MapSystem::TravelToStableRegion(const std::string& regionId, Shared::Region::Role role) {
    constexpr float TimeToListen = 2;
    // Without listeners the message goes out at once, otherwise 2 seconds after the signal.
    if (TriedTravelToStableRegion.IsEmpty())
        return TravelToStableRegion(regionId);
    TriedTravelToStableRegion(role);
    // The id is a parameter by value because a coroutine keeps its parameters while it waits; a
    // capture would be lost with the temporary lambda.
    StartRoutine([](std::string id) -> engine::Routine {
        co_await engine::Seconds(TimeToListen);
        TravelToStableRegion(id);
    }(regionId));
}

void MapSystem::TravelToStableRegion(const std::string& regionId) {
    Connections::Frontend().Send(Messages::TravelToStableRegion{regionId});
}
