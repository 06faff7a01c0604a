/*
 * Keeps the server's latest list of seasons and renews it in a loop: the answer to a request sets
 * the time of the next one, and the frame update sends it. The loop starts when the session is
 * ready. Icons are looked up in the stored list, so a pointer from GetSeason must not be kept past
 * the next answer, which replaces the list.
 */
#include "progression/SeasonSystem.h"

#include <algorithm>
#include <optional>

#include "core/Session.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/ui/Sprite.h"
#include "messages/progression/Season.h"
#include "net/Connections.h"
#include "ui/UIUtility.h"

namespace Logic {

SeasonSystem::SeasonSystem() = default;
SeasonSystem::~SeasonSystem() = default;

void SeasonSystem::OnCreate() {
    Session::AddOnReady(*this, &SeasonSystem::RefreshSeasons);
}

void SeasonSystem::RefreshSeasons() {
    // Zero keeps OnFrame from sending another request on each frame while the answer is under way.
    _seasonsValidAt = 0;
    Connections::Frontend().Send(Messages::GetSeasons{}).On<Messages::Seasons>(*this, &SeasonSystem::OnSeasons);
}

void SeasonSystem::OnSeasons(const Messages::Seasons& message) {
    _seasons = message._Seasons;
    const double now = Connections::Frontend().GetPredictedServerTime();
    std::optional<double> nextEnd;
    for (const Messages::Season& season : _seasons)
        if (season.Until > now)
            nextEnd = std::min(season.Until, nextEnd.value_or(season.Until));
    // Not all players at the same moment.
    constexpr float LongestDelay = 300;
    // The random delay comes on top of the nearest end: with seasons ending in 100 and 500
    // seconds, the next request goes out 100 to 400 seconds from now. When no season ends in the
    // future, no timer is set.
    _seasonsValidAt = nextEnd ? Times::UnixTimeToFrameTime(*nextEnd) + engine::Random::Range(0.0f, LongestDelay) : 0;
    Initialized = true;
    SeasonUpdated();
}

void SeasonSystem::OnFrame() {
    if (_seasonsValidAt > 0 && engine::Time::Now > _seasonsValidAt)
        RefreshSeasons();
}

const Messages::Season* SeasonSystem::GetSeason(std::string_view key) const {
    const auto found = std::ranges::find_if(_seasons, [&](const auto& season) { return season.Id == key; });
    return key.empty() || found == _seasons.end() ? nullptr : &*found;
}

void Season::Util::SetIcon(engine::ui::Sprite* sprite, std::string_view key, bool small) {
    if (!sprite)
        return;
    const Messages::Season* season = SeasonSystem::Instance().GetSeason(key);
    sprite->Object().SetActive(season);
    if (!season)
        return;
    sprite->SetSpriteName(small ? season->IconSmall : season->IconLarge);
    UIUtility::ResizeToSquare(*sprite);
}
}
