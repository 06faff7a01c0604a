#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/AsyncCachedDictionary.h"
#include "core/KSingleton.h"
#include "core/KUtility.h"
#include "core/Question.h"
#include "engine/types/OrderedMap.h"

namespace Player {
struct PlayerInfo;
}
class PlayerBehavior;

struct FoundPlayerInfo {
    std::string EntityId;
    int Freq = 0;
    std::string Name;
    REFLECTED
};

struct PlayerConnected {
    std::optional<double> DisconnectedAt;  // server time
    bool Online = false;
    REFLECTED
};

// Knows other players, and the own one as others see it. What the gateway told of somebody is kept while the scene
// lasts; players in view are known better, and their records follow them.
class PlayerInfoManager : public KSingleton<PlayerInfoManager> {
public:
    using PlayerInfo = Player::PlayerInfo;
    using InfoPtr = std::shared_ptr<PlayerInfo>;
    using Infos = std::vector<InfoPtr>;

    // `response` hears of the player, who is not valid when nobody knows that id, or when the gateway doesn't answer
    // in time. Nobody answers while a scene closes.
    static void RequestPlayerInfo(const std::string& entityId, std::function<void(const PlayerInfo&)> response);
    static void RequestNewPlayerInfo(const std::string& entityId, std::function<void(const PlayerInfo&)> response);
    static void RequestPlayerInfos(const std::vector<std::string>& entityIds,
                                   std::function<void(const Infos&)> response);
    static void RequestNewPlayerInfos(const std::vector<std::string>& entityIds,
                                      std::function<void(const Infos&)> response);
    // For what stays on the screen: `response` hears of them as soon as the gateway answers, however late.
    static void AwaitPlayerInfo(const std::string& entityId, std::function<void(const PlayerInfo&)> response);
    static void AwaitPlayerInfos(const std::vector<std::string>& entityIds, std::function<void(const Infos&)> response);
    static const PlayerInfo& GetCachedPlayerInfoOrEmpty(const std::string& entityId);
    void RefreshPlayerInfos(const std::vector<std::string>& entityIds) { _cachedDict.Refresh(entityIds); }

    // Hears of them as soon as the gateway answers.
    static void SearchPlayerInfos(std::string_view name, std::string_view freq,
                                  std::function<void(const std::vector<FoundPlayerInfo>&)> callback);

    static void GetPlayerConnected(const std::string& entityId, std::function<void(const PlayerConnected&)> callback);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerInfoManager)

protected:
    void OnAwake() override;

private:
    using ConnectedMap = engine::OrderedMap<std::string, PlayerConnected>;
    struct Waiting {
        std::string EntityId;
        std::function<void(const PlayerConnected&)> Callback;
    };
    struct Known {
        PlayerConnected Status;
        float At;
    };

    using Answer = std::function<void(const InfoPtr&)>;
    void AskGateway(const std::string& entityId, const InfoPtr& cached, Answer answer,
                    const Utils::Question::Options& options);
    bool IsAnswered(const std::string& entityId) const;
    void KeepAsking(const std::string& entityId, Answer response);
    void OnPlayerSeen(const PlayerBehavior& player);
    void OnClanChanged(const PlayerBehavior& player);
    InfoPtr FindKnown(const std::string& entityId) const;
    void RequestPlayersConnected();
    void OnConnectedInfo(const std::vector<Waiting>& asked, const ConnectedMap& statuses);

    static const InfoPtr EmptyPlayer;

    Utils::AsyncCachedDictionary<std::string, InfoPtr> _cachedDict{
        [this](const std::string& id, const InfoPtr& cached, auto answer) {
            AskGateway(id, cached, std::move(answer), {.IsAwaited = true});
        }};
    std::map<std::string, std::vector<Answer>> _unanswered;  // who still waits for players that are asked for again
    std::vector<Waiting> _waiting;                           // for the question of the next frame
    std::map<std::string, Known> _playerConnectedCache;
    DelayedFunction _requestConnected{[this] { RequestPlayersConnected(); }};
};
