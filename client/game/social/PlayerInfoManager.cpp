/*
 * Answers questions about players from a cache that the gateway fills. Requests go through
 * _cachedDict, which calls AskGateway; the Await functions build on them and use KeepAsking for
 * ids that have no answer yet. Avatars in view correct the cached records in place, so those who
 * hold an InfoPtr see the change. EmptyPlayer is the one record for nobody, recognised by its
 * address, and must not be written to. Online statuses take a separate path with their own cache.
 */
#include "social/PlayerInfoManager.h"

#include <algorithm>

#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/log/Guarded.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/types/Reflect.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "social/ChatData.h"

using engine::Concat;
using Utils::Question;

REFLECT(FoundPlayerInfo, EntityId, Freq, Name)
REFLECT(PlayerConnected, DisconnectedAt, Online)
REFLECT_COMPONENT(PlayerInfoManager, engine::Component, FIELDS(), CALLS())

namespace {

struct FoundPlayersJson {
    std::vector<FoundPlayerInfo> Players;
    REFLECTED
};
REFLECT(FoundPlayersJson, (Players, Required))

constexpr float StatusIsGoodFor = 60;  // seconds

// Overwrites just these four fields; the rest of the record keeps what the gateway told.
void CopyLook(Player::PlayerInfo& info, const PlayerBehavior& player) {
    info.Display = player.Display;
    info.Level = player.Level;
    info.ClanId = player.Clan.ClanId;
    info.ClanName = player.Clan.ClanName;
}
}

const PlayerInfoManager::InfoPtr PlayerInfoManager::EmptyPlayer = std::make_shared<Player::PlayerInfo>();

void PlayerInfoManager::OnAwake() {
    _cachedDict.EmptyValue = EmptyPlayer;
    // An id starts out with EmptyPlayer as its value. True is returned only for the system id,
    // which IsAnswered accepts without a cache entry as well.
    _cachedDict.OnPreRequest = [](const std::string& id, InfoPtr& value) {
        value = EmptyPlayer;
        return id == ChatData::ChatStruct::SystemId;
    };
}

void PlayerInfoManager::OnFirstFrame() {
    if (!PlayerManager::HasInstance())
        return;
    PlayerManager& players = *PlayerManager::Instance();
    players.PlayerAppeared.Add(*this, &PlayerInfoManager::OnPlayerSeen);
    players.DisplayUpdated.Add(*this, &PlayerInfoManager::OnPlayerSeen);
    players.PlayerClanChanged.Add(*this, &PlayerInfoManager::OnClanChanged);
}

// Turns EmptyPlayer into null, so that OnPlayerSeen and OnClanChanged can write to the result
// without changing the record that unknown players share.
PlayerInfoManager::InfoPtr PlayerInfoManager::FindKnown(const std::string& entityId) const {
    const InfoPtr known = _cachedDict.GetCachedValue(entityId);
    return known == EmptyPlayer ? nullptr : known;
}

void PlayerInfoManager::OnPlayerSeen(const PlayerBehavior& player) {
    if (const InfoPtr info = FindKnown(player.EntityId))
        CopyLook(*info, player);
}

void PlayerInfoManager::OnClanChanged(const PlayerBehavior& player) {
    if (const InfoPtr info = FindKnown(player.EntityId)) {
        info->ClanId = player.Clan.ClanId;
        info->ClanName = player.Clan.ClanName;
    }
}

// A failure answers with the cached record, or not at all when there is none. A reply without an
// EntityId gives EmptyPlayer. Otherwise the record is filled from the reply and passed on.
void PlayerInfoManager::AskGateway(const std::string& entityId, const InfoPtr& cached, Answer answer,
                                   const Question::Options& options) {
    Question::Ask<Player::PlayerInfoJson>(
        Concat(Session::GatewayUrl, "/players/", entityId),
        [cached, answer = std::move(answer)](const Question& question, const Player::PlayerInfoJson& json) {
            if (question.Result() == Question::Outcome::Failed)  // what is known holds; else the next one asks again
                return cached ? answer(cached) : void();
            if (json.EntityId.empty())
                return answer(EmptyPlayer);
            // Those who hold the record see what is new.
            const InfoPtr info = cached && cached != EmptyPlayer ? cached : std::make_shared<Player::PlayerInfo>();
            // When cached is EmptyPlayer, info is a new record; filling the shared one would give
            // this player's data to everybody unknown.
            info->Set(json);
            // Comes after Set so that the look of an avatar in view wins over the gateway's.
            if (PlayerManager::HasInstance())
                if (const auto* player = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(json.EntityId))
                    CopyLook(*info, *player);
            answer(info);
        },
        options);
}

// The empty id and the system id count as answered; AwaitPlayerInfos would otherwise go on asking
// for them.
bool PlayerInfoManager::IsAnswered(const std::string& entityId) const {
    InfoPtr known;
    return entityId.empty() || entityId == ChatData::ChatStruct::SystemId ||
           _cachedDict.TryGetCachedValue(entityId, known);
}

void PlayerInfoManager::KeepAsking(const std::string& entityId, Answer response) {
    auto& waiting = _unanswered[entityId];
    waiting.push_back(std::move(response));
    // Only the first who waits for an id sends the question; later ones just join its list.
    if (waiting.size() > 1)
        return;
    const auto answer = [this, entityId](const InfoPtr& info) {
        // A record that came into the cache meanwhile stays, as others may already hold it.
        if (!FindKnown(entityId))
            _cachedDict.SetValue(entityId, info);
        // Taken out before the calls: a callback that waits for the same id again starts a new
        // list instead of growing the one being walked.
        const auto answered = _unanswered.extract(entityId);
        engine::CallAll(answered.mapped(), _cachedDict.GetCachedValue(entityId));
    };
    AskGateway(entityId, nullptr, answer, {.Request = {.Owner = this}, .NeverEnds = true});
}

void PlayerInfoManager::RequestPlayerInfo(const std::string& entityId,
                                          std::function<void(const PlayerInfo&)> response) {
    if (PlayerInfoManager* manager = Instance())
        manager->_cachedDict.Request(entityId,
                                     [response = std::move(response)](const InfoPtr& info) { response(*info); });
}

void PlayerInfoManager::RequestNewPlayerInfo(const std::string& entityId,
                                             std::function<void(const PlayerInfo&)> response) {
    if (PlayerInfoManager* manager = Instance())
        manager->_cachedDict.Request(
            entityId, [response = std::move(response)](const InfoPtr& info) { response(*info); }, true);
}

void PlayerInfoManager::RequestPlayerInfos(const std::vector<std::string>& entityIds,
                                           std::function<void(const Infos&)> response) {
    if (PlayerInfoManager* manager = Instance())
        manager->_cachedDict.Request(entityIds, std::move(response));
}

void PlayerInfoManager::RequestNewPlayerInfos(const std::vector<std::string>& entityIds,
                                              std::function<void(const Infos&)> response) {
    if (PlayerInfoManager* manager = Instance())
        manager->_cachedDict.Request(entityIds, std::move(response), true);
}

void PlayerInfoManager::AwaitPlayerInfo(const std::string& entityId, std::function<void(const PlayerInfo&)> response) {
    AwaitPlayerInfos({entityId}, [response = std::move(response)](const Infos& infos) { response(*infos.front()); });
}

void PlayerInfoManager::AwaitPlayerInfos(const std::vector<std::string>& entityIds,
                                         std::function<void(const Infos&)> response) {
    RequestPlayerInfos(entityIds, [entityIds, response = std::move(response)](const Infos& infos) {
        PlayerInfoManager* manager = Instance();
        if (!manager)
            return;
        // Waits for the first id without an answer, then starts over with the whole list. With A,
        // B and C, of which only A is answered, it waits for B, requests all three again, waits
        // for C if that is still missing, and then responds.
        const auto missing =
            std::ranges::find_if_not(entityIds, [&](const std::string& id) { return manager->IsAnswered(id); });
        if (missing == entityIds.end())
            return response(infos);
        manager->KeepAsking(*missing, [entityIds, response](const InfoPtr&) { AwaitPlayerInfos(entityIds, response); });
    });
}

// The reference shows later changes too, because known records are updated in place.
const Player::PlayerInfo& PlayerInfoManager::GetCachedPlayerInfoOrEmpty(const std::string& entityId) {
    const InfoPtr known = HasInstance() ? Instance()->FindKnown(entityId) : nullptr;
    return known ? *known : *EmptyPlayer;  // the cache keeps it
}

void PlayerInfoManager::SearchPlayerInfos(std::string_view name, std::string_view freq,
                                          std::function<void(const std::vector<FoundPlayerInfo>&)> callback) {
    if (name.empty() || !callback)
        return;
    using engine::EscapeUrlPart;
    using Utils::Extensions::Trim;
    // Both parts are escaped, since an ampersand or a space in a name would break the query.
    Question::Ask<FoundPlayersJson>(
        Concat(Session::GatewayUrl, "/players?name=", EscapeUrlPart(Trim(name)), "&freq=", EscapeUrlPart(Trim(freq))),
        [callback = std::move(callback)](const Question&, const FoundPlayersJson& found) { callback(found.Players); },
        {.NeverEnds = true, .IsAwaited = true});
}

void PlayerInfoManager::GetPlayerConnected(const std::string& entityId,
                                           std::function<void(const PlayerConnected&)> callback) {
    // These two cases need no question: the empty id is offline, the player himself online.
    if (entityId.empty() || entityId == Session::PlayerId)
        return callback({.DisconnectedAt = {}, .Online = !entityId.empty()});
    PlayerInfoManager* manager = Instance();
    if (!manager)
        return;
    const auto known = manager->_playerConnectedCache.find(entityId);
    // A status fetched at 100 is used while the time is below 160; from then on it is asked for
    // again.
    if (known != manager->_playerConnectedCache.end() && known->second.At + StatusIsGoodFor > engine::Time::Now)
        return callback(known->second.Status);
    manager->_waiting.push_back({entityId, std::move(callback)});
    manager->_requestConnected.Call(*manager);
}

// All that was asked in one frame is one question.
void PlayerInfoManager::RequestPlayersConnected() {
    if (_waiting.empty())
        return;
    std::string url = Concat(Session::GatewayUrl, "/online_statuses?");
    // For the ids a and b this appends entity_id=a&entity_id=b; an id that two callers wait for is
    // listed twice.
    for (const Waiting& waiting : _waiting)
        url += Concat(&waiting == &_waiting.front() ? "" : "&", "entity_id=", waiting.EntityId);
    // The exchange moves the waiting callers into this question, so those who come before its
    // answer go into the next one.
    Question::Ask<ConnectedMap>(
        url,
        [this, asked = std::exchange(_waiting, {})](const Question&, const ConnectedMap& statuses) {
            OnConnectedInfo(asked, statuses);
        },
        {.Request = {.Owner = this}, .NeverEnds = true});
}

void PlayerInfoManager::OnConnectedInfo(const std::vector<Waiting>& asked, const ConnectedMap& statuses) {
    // The cache is filled before the callbacks run, so one that asks again about a player in the
    // reply is answered at once.
    for (const auto& [id, status] : statuses)
        _playerConnectedCache[id] = {status, engine::Time::Now};
    for (const Waiting& waiting : asked)
        engine::Guarded("One who asked whether a player is there",
                        [&] { waiting.Callback(statuses.Get(waiting.EntityId)); });
}
