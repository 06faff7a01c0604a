#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/CoroutineBinder.h"
#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/log/Log.h"
#include "engine/types/OrderedMap.h"
#include "gamedata/ExploreData.h"

namespace Messages {
struct Emigrated;
struct Evicted;
struct Options;
struct Welcome;
}

class ReconnectLoadingCurtain;

// The spine of the client: the first component of the title scene, which outlives every scene. It keeps the session,
// tells when things begin and end, pumps both connections once per frame and finds the way back when one is lost.
class GameManager : public KSingleton<GameManager> {
public:
    enum class EmigratedType { None, Explore, Warp, FromSafeHouse };  // how the player leaves the island
    using Storage = engine::OrderedMap<std::string, std::vector<std::uint8_t>>;
    using Address = std::pair<std::string, int>;

    // The session.
    static inline std::string PlayerId;
    static inline std::string SessionToken;
    static inline std::string GatewayUrl;
    static inline std::string ClusterKey;
    static inline std::string LastEvictedMsg;  // why the player was sent back to the title
    static inline EmigratedType Emigrated = EmigratedType::None;
    static ExploreData::Region Region;
    static bool IsReady() { return _isReady; }  // the server answered that the player is in the game
    static bool IsPrologueMode() { return _isPrologueMode; }
    static bool IsSceneClosing() { return KSingletonHelper::IsSceneClosing; }
    static void SetCluster(std::string clusterKey, std::string gatewayUrl);

    // What happens to the session. A listener that fails does not keep the others from hearing.
    static engine::Signal<> MainSceneLoaded;
    static engine::Signal<> MainSceneClosed;
    static engine::Signal<const Storage&> StorageLoaded;
    static engine::Signal<const Messages::Options&> OptionsLoaded;
    static engine::Signal<> YamlLoaded;
    static engine::Signal<> PreReconnect;
    static engine::Signal<> PostReconnect;
    static engine::Signal<> Ready;

    static bool IsSceneName(std::string_view name);
    static bool IsMainScene() { return IsSceneName("Main"); }
    static bool IsTitleScene() { return IsSceneName("Title"); }

    std::string GetClusterListUrl() const;
    std::string GetLastErrors() const;  // the codes of the last server errors, for problem reports
    void NotifyYamlLoaded() { YamlLoaded.RaiseGuarded(); }
    void ForceMainSceneLoadedPrologue() { MainSceneLoaded.RaiseGuarded(); }
    void MoveToTitle();

    // The way into the game.
    void SetConnections(std::vector<Address> frontends, std::vector<Address> radiotowers);
    void TryConnect(bool connectRadiotower);
    void SendAuthMessage(std::function<void()> succeed, std::function<void(std::string)> failed);
    void SendReady();

    // Calls an operation of `owner` as soon as the player is in the game, which may be now; else whenever he gets
    // there. However often it is asked for, it is called once.
    template <class Owner>
    static void AddOnReady(Owner& owner, void (Owner::*action)()) {
        AddOnReady(owner, static_cast<Action>(action));
    }

    static std::vector<std::pair<std::string, std::string>> BuildSessionForm();

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(GameManager)

protected:
    bool CheckDontDestroyOnLoad() override { return true; }
    void OnAwake() override;
    void OnDestroyed() override;

private:
    using Action = void (engine::Component::*)();
    using LoginFailed = std::function<void(std::string)>;

    static void AddOnReady(engine::Component& owner, Action action);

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

    static inline bool _isReady = false;
    static inline bool _isPrologueMode = false;

    std::string _clusterListUrlFormat;  // {0} stands for the client's version
    std::vector<Address> _frontends;
    std::vector<Address> _radiotowers;
    int _connectIndex = 0;
    bool _started = false;
    bool _isReconnecting = false;
    bool _forceMoveToTitle = false;
    std::deque<std::string> _lastErrors;
    CoroutineBinder _connecting;
    std::shared_ptr<const LoginFailed> _loginFailed;  // of the login that waits for its answer
    std::optional<engine::Log::Subscription> _log;
};
