#include "social/PlayerInfoManager.h"

#include <rapidjson/document.h>

#include "core/Http.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/types/Json.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "social/ChatData.h"
#include "text/T.h"
#include "ui/UIManager.h"

using engine::Concat;
using L10N::T;

REFLECT(FoundPlayerInfo, EntityId, Freq, Name)
REFLECT(PlayerConnected, DisconnectedAt, Online)
REFLECT_COMPONENT(PlayerInfoManager, engine::Component, FIELDS(), CALLS())

namespace {

struct FoundPlayersJson {
    std::optional<std::vector<FoundPlayerInfo>> Players;
    REFLECTED
};
REFLECT(FoundPlayersJson, Players)

constexpr float StatusIsGoodFor = 60;  // seconds

// The gateway writes the names of fields in several ways.
template <class T>
T Read(const std::string* body) {
    T record{};
    try {
        if (body)
            engine::ReadJson(engine::TypeOf<T>(), engine::JsonDocument(*body).Root(), &record,
                             {.Keys = engine::JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true});
    } catch (const std::exception&) {
        engine::Log::CurrentException("The gateway's answer about players can't be read");
        record = {};
    }
    return record;
}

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

void PlayerInfoManager::AskGateway(const std::string& entityId, const InfoPtr& cached,
                                   std::function<void(const InfoPtr&)> answer) {
    Utils::Http::Request(
        Concat(Session::GatewayUrl, "/players/", entityId),
        [cached, answer = std::move(answer)](const std::string* body, const engine::HttpResponse* response) {
            if (!Utils::Http::IsAnswer(body, response))
                return;  // so that the next one to need him asks again
            const auto json = Read<Player::PlayerInfoJson>(body);
            if (json.EntityId.empty())
                return answer(EmptyPlayer);
            // Those who hold the record see what is new.
            const InfoPtr info = cached && cached != EmptyPlayer ? cached : std::make_shared<Player::PlayerInfo>();
            info->Set(json);
            if (PlayerManager::HasInstance())
                if (const auto* player = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(json.EntityId))
                    CopyLook(*info, *player);
            answer(info);
        });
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
    Utils::Http::Request(
        Concat(Session::GatewayUrl, "/players?name=", EscapeUrlPart(Trim(name)), "&freq=", EscapeUrlPart(Trim(freq))),
        [callback = std::move(callback)](const std::string* body, const engine::HttpResponse*) {
            if (const auto found = Read<FoundPlayersJson>(body).Players)
                return callback(*found);
            UIManager::SystemMsg(T::_("서버가 대답하지 않습니다. 잠시 후 다시 시도해 주세요."), 3);
            callback({});
        });
}

void PlayerInfoManager::GetPlayerConnected(const std::string& entityId,
                                           std::function<void(const PlayerConnected&)> callback) {
    if (entityId.empty() || entityId == Session::PlayerId)
        return callback({.DisconnectedAt = {}, .Online = !entityId.empty()});
    PlayerInfoManager* manager = Instance();
    if (!manager)
        return;
    const auto known = manager->_playerConnectedCache.find(entityId);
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
    for (const Waiting& waiting : _waiting)
        url += Concat(&waiting == &_waiting.front() ? "" : "&", "entity_id=", waiting.EntityId);
    Utils::Http::Request(
        url,
        [this, asked = std::exchange(_waiting, {})](const std::string* body, const engine::HttpResponse*) {
            OnConnectedInfo(asked, Read<ConnectedMap>(body));
        },
        {.Owner = this});
}

void PlayerInfoManager::OnConnectedInfo(const std::vector<Waiting>& asked, const ConnectedMap& statuses) {
    for (const auto& [id, status] : statuses)
        _playerConnectedCache[id] = {status, engine::Time::Now};
    for (const Waiting& waiting : asked)
        waiting.Callback(statuses.Get(waiting.EntityId));
}
