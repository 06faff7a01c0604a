/*
 * Holds the list of server clusters with its links and maintenance notice, and the player's
 * accounts on each cluster. LoadFromJson replaces the list as a whole; the getters then read from
 * it, with texts picked by locale. Accounts are fetched from a cluster's gateway on demand and
 * kept by cluster key, so later calls are answered from memory. A cluster without a gateway
 * address is neither recommended nor asked.
 */
#include "login/Clusters.h"

#include <algorithm>
#include <cstdio>

#include "accountkit/ZimAPI.h"
#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Question.h"
#include "core/Times.h"
#include "engine/app/Platform.h"
#include "engine/math/Random.h"
#include "engine/text/Concat.h"
#include "text/Culture.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using engine::Concat;
using L10N::T;
using Utils::Question;

namespace {
struct ClusterList {
    engine::OrderedMap<std::string, Clusters::Cluster> ByKey;
    engine::OrderedMap<std::string, Clusters::Urls> Urls;
    engine::OrderedMap<std::string, std::vector<std::string>> Links;
    std::optional<Clusters::Maintenance> Maintenance;
    REFLECTED
};

constexpr std::string_view ReviewKey = "ios_review_";  // for those who look at a new version before players do

std::string PickText(const Clusters::Texts& texts, std::string_view locale) {
    const std::string* text = texts.Find(locale);
    return text ? *text : texts.Get(Clusters::FallbackLocale);
}

// From exactly "2026/05/03 04:00", which is UTC, to the player's time.
std::optional<DateTime> ParseUtc(const std::string& text) {
    // Only length needs a start value: it stays 0 when the scan stops before %n, and the numbers
    // aren't used unless all five were read.
    int year, month, day, hour, minute, length = 0;
    const int count = std::sscanf(text.c_str(), "%4d/%2d/%2d %2d:%2d%n", &year, &month, &day, &hour, &minute, &length);
    constexpr int WholeLength = 16;
    // %n isn't counted, hence 5. The length refuses missing zeros: "2026/5/3 4:00" also gives five
    // numbers but ends at 13. The text's own size refuses anything that follows the time.
    if (count != 5 || length != WholeLength || text.size() != WholeLength)
        return std::nullopt;
    using namespace std::chrono;
    const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    // Catches days that don't exist, such as 2026/02/30. A field of two characters can also read
    // as "-1", so the lower bounds are needed.
    if (!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        return std::nullopt;
    const auto time = sys_days(date) + hours(hour) + minutes(minute);
    return Times::UnixTimeToClientTime(static_cast<double>(duration_cast<seconds>(time.time_since_epoch()).count()));
}
}

REFLECT(Clusters::Cluster, (Names, "name"), GatewayUrlRoot, HardCap)
REFLECT(Clusters::Maintenance, (_names, "name"), (_utcStart, "utc_start"), (_utcEnd, "utc_end"))
REFLECT(Clusters::Urls, Titles, (IconKey, "icon"), (UrlLink, "url"))
REFLECT(Clusters::PlayerInfo, PlayerLevel, DisconnectedAt, PlayerName, PlayerEntityId, DeletesAt)
REFLECT(Clusters::AccountDocument, (Players, Required), MaxPlayerSlotCount, PlayerSlotCount)
REFLECT(ClusterList, (ByKey, "clusters"), Urls, Links, Maintenance)

const Clusters::Cluster Clusters::Cluster::Null;

std::string Clusters::Cluster::GetName(std::string_view locale) const {
    return PickText(Names, locale);
}

std::string Clusters::Maintenance::GetName(std::string_view locale) const {
    return PickText(_names, locale);
}

std::string Clusters::Urls::GetTitle(std::string_view locale) const {
    return PickText(Titles, locale);
}

// Two times of one day need no date.
std::string Clusters::Maintenance::GetPeriodText() const {
    const auto start = ParseUtc(_utcStart), end = ParseUtc(_utcEnd);
    // One unreadable time drops the whole period, so no half of it is shown.
    if (!start || !end)
        return {};
    // Compares days after the change to the player's time: a period within one UTC day gets dates
    // if it crosses his midnight.
    const bool hasDates = std::chrono::floor<std::chrono::days>(*start) != std::chrono::floor<std::chrono::days>(*end);
    const auto write = [&](const DateTime& time) {
        const std::string clock = L10N::Culture::Invariant.Format(time, "HH:mm");
        return hasDates ? Concat(T::Culture().Format(time, "m"), ' ', clock) : clock;
    };
    return Concat(write(*start), " - ", write(*end));
}

std::string Clusters::PlayerInfo::GetPlayerInfoText() const {
    return T::Format("{0:lv:} {1}", PlayerLevel, PlayerName);
}

// Keeps a cached choice as long as its player is still in the list; a cached empty id is kept as
// well. Otherwise it takes the player with the latest DisconnectedAt, the first one on a tie, and
// remembers him with his place in the list. Without players the cache is left untouched.
Clusters::Choice Clusters::Account::GetRecommendedPlayer() {
    if (Players.empty())
        return {std::string(), 0};
    const auto& chosen = _recommendedPlayerIdCache.first;
    const auto isChosen = [&](const PlayerInfo& player) { return player.PlayerEntityId == *chosen; };
    if (chosen && (chosen->empty() || std::ranges::any_of(Players, isChosen)))
        return _recommendedPlayerIdCache;
    const auto last = std::ranges::max_element(Players, {}, &PlayerInfo::DisconnectedAt);
    _recommendedPlayerIdCache = {last->PlayerEntityId, static_cast<int>(last - Players.begin())};
    return _recommendedPlayerIdCache;
}

std::optional<std::string> Clusters::Account::GetPlayerInfoText(std::string_view entityId) const {
    const auto found = std::ranges::find(Players, entityId, &PlayerInfo::PlayerEntityId);
    return found == Players.end() ? std::nullopt : std::optional(found->GetPlayerInfoText());
}

void Clusters::LoadFromJson(std::string_view text) {
    ClusterList list;
    // Read into a local list first, so an empty or unreadable text leaves the earlier clusters,
    // links and maintenance as they were.
    if (text.empty() || !Utils::Json::Read(ClusterList::Reflection, text, &list, true))
        return;
    _clusters = std::move(list.ByKey);
    _urls = std::move(list.Urls);
    _urlLinks = std::move(list.Links);
    _maintenance = std::move(list.Maintenance);

    if (engine::Platform::Current().Is == engine::Platform::Kind::Ios) {
        // When the list has an entry for exactly this client version, it becomes the only cluster
        // on offer. Otherwise an iOS client goes on like the others.
        const std::string own = Concat(ReviewKey, CurrentBundleVersion::GetClientVersion());
        if (const Cluster* review = _clusters.Find(own)) {
            // The entry is copied before the assignment, which replaces the map that `review`
            // points into.
            _clusters = {{own, Cluster(*review)}};
            return;
        }
    }
    const auto review = std::ranges::find_if(
        _clusters, [](const auto& entry) { return entry.first.find(ReviewKey) != std::string::npos; });
    // The key is copied, because the original lies in the entry that is being removed.
    if (review != _clusters.end())
        _clusters.Remove(std::string(review->first));
}

// An unknown key gives the shared Null cluster instead of failing. Its gateway address is empty,
// which RequestAccounts answers with no account.
const Clusters::Cluster& Clusters::GetCluster(std::string_view key) const {
    const Cluster* found = _clusters.Find(key);
    return found ? *found : Cluster::Null;
}

std::vector<std::string> Clusters::GetClusterKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, cluster] : _clusters)
        keys.push_back(key);
    return keys;
}

std::string Clusters::GetRecommendableCluster() const {
    std::vector<std::string> keys = GetClusterKeys();
    // A cluster without a gateway address can't be asked for accounts, so it doesn't take part in
    // the draw.
    std::erase_if(keys, [this](const std::string& key) { return GetCluster(key).GatewayUrlRoot.empty(); });
    return keys.empty() ? std::string()
                        : keys[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(keys.size())))];
}

// Takes the link keys for the current locale, or those of the fallback locale when it has no list,
// and skips keys without an entry. The pointers lead into _urls, so they must not be kept across
// LoadFromJson.
std::vector<const Clusters::Urls*> Clusters::GetOutlinks() const {
    std::vector<const Urls*> links;
    if (LocalizeSystem::Locale.empty())
        return links;
    const auto* keys = _urlLinks.Find(LocalizeSystem::Locale);
    if (!keys)
        keys = _urlLinks.Find(FallbackLocale);
    for (const std::string& key : keys ? *keys : std::vector<std::string>())
        if (const Urls* link = _urls.Find(key))
            links.push_back(link);
    return links;
}

std::string Clusters::GetMaintenanceText() const {
    return _maintenance
               ? Concat(_maintenance->GetName(LocalizeSystem::Locale), "  <em>", _maintenance->GetPeriodText(), "</em>")
               : std::string();
}

Clusters::Account* Clusters::GetAccount(std::string_view key) {
    return _clusterToAccount.Find(key);
}

// Gives -1 while the account isn't known, as opposed to 0 for an account without characters.
int Clusters::GetPlayerCount(std::string_view key) {
    const Account* account = GetAccount(key);
    return account ? static_cast<int>(account->Players.size()) : -1;
}

// An account that is there already stays: it knows which character was chosen.
void Clusters::GetOrRequestAccounts(const std::string& key, engine::Referable& owner, OnAccount callback) {
    // A known account calls back before this method returns, so callers must be ready for that.
    // For an unknown one the callback comes later, with null if the request failed.
    if (Account* known = GetAccount(key))
        return callback(known);
    RequestAccounts(GetCluster(key).GatewayUrlRoot, owner,
                    [self = engine::Ref<Clusters>(this), key, callback](std::optional<Account> account) {
                        // The answer can arrive after this object is gone; the callback is then
                        // not called.
                        if (!self)
                            return;
                        // Looked up again because two requests for one key may overlap. The first
                        // answer is kept, and both callers get that same account.
                        if (account && !self->GetAccount(key))
                            self->_clusterToAccount[key] = *std::move(account);
                        callback(self->GetAccount(key));
                    });
}

void Clusters::RequestAccounts(std::string_view gatewayUrlRoot, engine::Referable& owner,
                               std::function<void(std::optional<Account>)> callback) {
    if (gatewayUrlRoot.empty())
        return callback(std::nullopt);
    const auto form = ZimAPI::BuildSessionForm();
    // The signed-in account is remembered at the time of asking and compared when the answer
    // comes. After a change of account the answer is dropped without any callback, so a caller
    // can't count on being called.
    const auto answer = [callback, account = ZimAPI::Login().QPSN](const Question& question,
                                                                   AccountDocument& document) {
        if (account != ZimAPI::Login().QPSN)
            return;  // another player has signed in meanwhile
        if (question.Result() != Question::Outcome::Read)
            return callback(std::nullopt);
        Account read;
        // Only the part that was read is moved in; the recommended player of the new Account stays
        // unset until GetRecommendedPlayer picks one.
        static_cast<AccountDocument&>(read) = std::move(document);
        callback(std::move(read));
    };
    Question::Ask<AccountDocument>(
        Concat(gatewayUrlRoot, "/accounts"), answer,
        {.Request = {.DisableCache = true, .Fields = &form, .Method = engine::HttpMethod::Post, .Owner = &owner}});
}
