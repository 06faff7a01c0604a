#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/CoroutineBinder.h"
#include "core/KSingleton.h"
#include "core/Session.h"
#include "engine/log/Log.h"

namespace Messages {
struct Emigrated;
struct Evicted;
struct Welcome;
}

class ReconnectLoadingCurtain;

// The spine of the client: the first component of the title scene, which outlives every scene. It leads the session,
// pumps both connections once per frame and finds the way back when one is lost.
class GameManager : public KSingleton<GameManager>, private Session {
public:
    using Address = std::pair<std::string, int>;

    static void SetCluster(std::string clusterKey, std::string gatewayUrl);

    std::string GetClusterListUrl() const;
    void ForceMainSceneLoadedPrologue() { MainSceneLoaded.RaiseGuarded(); }
    void MoveToTitle();

    // The way into the game.
    void SetConnections(std::vector<Address> frontends, std::vector<Address> radiotowers);
    void TryConnect(bool connectRadiotower);
    void SendAuthMessage(std::function<void()> succeed, std::function<void(std::string)> failed);
    void SendReady();

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(GameManager)

protected:
    bool CheckDontDestroyOnLoad() override { return true; }
    void OnAwake() override;
    void OnDestroyed() override;

private:
    using LoginFailed = std::function<void(std::string)>;

    void StartSequence();
    void OnSceneLoaded(const std::string& name);
    void OnWelcome(const Messages::Welcome& welcome, std::function<void()> succeed, LoginFailed failed);
    void FailLogin(std::string_view reason);
    void OnEvicted(const Messages::Evicted& message);
    void OnEmigrated(const Messages::Emigrated& message);
    void Frontend_ConnectionClosed();
    void MoveToTitleLevel();
    void MoveToTitleSoon();
    engine::Routine CoConnect(std::string host, int port);
    engine::Routine Reconnect(engine::Ref<ReconnectLoadingCurtain> curtain);
    void ReconnectAuthSucceed();

    std::string _clusterListUrlFormat;  // {0} stands for the client's version
    std::vector<Address> _frontends;
    std::vector<Address> _radiotowers;
    int _connectIndex = 0;
    bool _started = false;
    bool _isReconnecting = false;
    bool _forceMoveToTitle = false;
    CoroutineBinder _connecting;
    std::shared_ptr<const LoginFailed> _loginFailed;  // of the login that waits for its answer
    std::optional<engine::Log::Subscription> _log;
};
