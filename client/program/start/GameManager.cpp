/*
 * Leads the player from the title through login to the island, and back when the connection ends.
 * Each start at the title registers the handlers; after a login the main scene reports its arrival
 * and the server is told that the client is ready. Every loss of the frontend connection ends in
 * Frontend_ConnectionClosed, which chooses between failing the login, reconnecting and the title.
 * It decides by _forceMoveToTitle, _isReconnecting, _loginFailed and Emigrated, so these must be
 * set before a connection is closed.
 */
#include "start/GameManager.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "core/AdvertisingKit.h"
#include "core/DeviceInfo.h"
#include "core/KUtility.h"
#include "core/LocalServers.h"
#include "core/Preferences.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/documents/Scenes.h"
#include "engine/http/HttpClient.h"
#include "engine/log/Guarded.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Loader.h"
#include "guide/PlayGuideSystem.h"
#include "guide/StoreReview.h"
#include "login/ErrorReporter.h"
#include "messages/world/Session.h"
#include "messages/world/Welcome.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "net/Socket.h"
#include "settings/ConfigSystem.h"
#include "social/SocialSystem.h"
#include "sound/SoundManager.h"
#include "start/DesignData.h"
#include "start/GameSystems.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/OrientationController.h"
#include "uikit/curtains/ReconnectLoadingCurtain.h"
#include "world/TerrainMeta.h"

using engine::Concat;
using engine::Guarded;
using L10N::T;
using R7Network::Connection;
using R7Network::Packet;

REFLECT_COMPONENT(GameManager, engine::Component, FIELDS(_clusterListUrlFormat), CALLS(MoveToTitle))

namespace {
constexpr float SystemMessageTime = 4;
constexpr std::size_t KeptErrors = 10;
constexpr int ReconnectAttempts = 3;

std::string_view ConnectionLost() {
    return T::_("서버와의 연결이 끊어졌습니다.");
}

// Once the player sees where he has arrived.
void AdvertiseIsland() {
    using Role = Shared::Region::Role;
    // Regions with another role, such as a safehouse, get no placement.
    switch (Session::Region.Role()) {
        case Role::Rural:
            return AdvertisingKit::CreatePlacement("EnterTamedIslands");
        case Role::Risky:
            return AdvertisingKit::CreatePlacement("EnterRiskyIslands");
        case Role::Outpost:
            return AdvertisingKit::CreatePlacement("EnterOutpostIslands");
        case Role::Urban:
            return AdvertisingKit::CreatePlacement("EnterCivilizedIslands");
        default:
            return;
    }
}
}

void GameManager::SetCluster(std::string clusterKey, std::string gatewayUrl) {
    ClusterKey = std::move(clusterKey);
    GatewayUrl = std::move(gatewayUrl);
}

std::string GameManager::GetClusterListUrl() const {
    std::string url = LocalServers::Find(_clusterListUrlFormat);
    // Only the first "{0}" is replaced, and 3 is its length: "list-{0}" with version 1.2 gives
    // "list-1.2". A format without it stays as it is.
    if (const std::size_t place = url.find("{0}"); place != std::string::npos)
        url.replace(place, 3, CurrentBundleVersion::GetClientVersion());
    return url;
}

// Also for the copy that the title scene brings each time, which then goes.
void GameManager::OnAwake() {
    // MoveToTitleLevel sets this flag before it loads the title, and the copy in the new scene
    // clears it here. That is why it stands before the check that sends the copy away.
    KSingletonHelper::IsSceneClosing = false;
    _isPrologueMode = IsSceneName("Prologue");
    if (!Used)
        return;
    _keeper = this;
    // Removing before adding keeps it at one subscription, however often this runs.
    GivenUp.Remove(*this);
    GivenUp.Add(*this, &GameManager::MoveToTitle);
    Arrived.Remove(*this);
    Arrived.Add(*this, [this] {
        if (!_isReconnecting)  // else the login comes first, and tells the server itself
            SendReady();
    });
    Region = ExploreData::Region();
    // Subscribed before the steps below, so that errors they log reach the reporter too.
    _log = engine::Log::Subscribe([](const engine::Log::Entry& entry) {
        if (entry.Level == engine::LogLevel::Error || entry.Level == engine::LogLevel::Exception)
            ErrorReporter::HandleLog(entry);
    });
    ErrorReporter::CheckCrashReports();
    engine::Platform::Current().KeepAwake(true);
    DeviceInfo::Init();
    ListDesignData();
    ConfigSystem::Initialize();
    engine::Scenes::Current().Loaded.Add(*this, &GameManager::OnSceneLoaded);
}

void GameManager::OnDestroyed() {
    // Empty in a copy that left OnAwake early and never subscribed.
    if (_log)
        engine::Log::Unsubscribe(*_log);
}

void GameManager::OnFirstFrame() {
    if (Used)
        StartSequence();
}

void GameManager::StartSequence() {
    // From now on a loaded title scene starts the sequence again; before that, the first frame
    // does it.
    _started = true;
    SessionToken.clear();

    // Needed at each start, because MoveToTitleLevel resets the connections on the way to the
    // title.
    Connection& frontend = Connections::Frontend();
    frontend.On<Messages::Evicted>(*this, &GameManager::OnEvicted);
    frontend.On<Messages::Emigrated>(*this, &GameManager::OnEmigrated);
    for (Connection* connection : {&frontend, &Connections::Radiotower()}) {
        connection->On<Messages::Error>(*this, [this](const Messages::Error& error) {
            UIManager::SystemMsg(error.Text, SystemMessageTime);
            _lastErrors.push_back(error.Text);
            // The eleventh error pushes out the oldest, so the last ten remain.
            if (_lastErrors.size() > KeptErrors)
                _lastErrors.pop_front();
        });
        connection->On<Messages::Abort>(
            *this, [](const Messages::Abort& abort) { UIManager::SystemMsg(abort.Text, SystemMessageTime); });
        // These two need no action, so their handlers are empty.
        connection->On<Messages::OK>(*this, [](const Messages::OK&) {});
        connection->On<Messages::Info>(*this, [](const Messages::Info&) {});
    }
    frontend.ConnectionClosed.Remove(*this);
    frontend.ConnectionClosed.Add(*this, &GameManager::Frontend_ConnectionClosed);

    InstantiateGameSystem(!_isPrologueMode);
    TerrainMeta::Reset();
    OrientationController::SetAvoidPortrait(true);
    OrientationController::Reset();
}

void GameManager::OnFrame() {
    if (!Used)
        return;
    Connections::Frontend().Process();
    Connections::Radiotower().Process();
    Connections::Radiotower().MaybeSendKeepalive();
}

void GameManager::OnSceneLoaded(const std::string& name) {
    if (name == "Main") {
        // The flag is cleared whatever the connection's state. It is set here if the connection
        // was lost while the island was loading, after the login had succeeded; then the listeners
        // of MainSceneLoaded hear nothing and the player goes back.
        if (std::exchange(_forceMoveToTitle, false) && !Connections::Frontend().Connected()) {
            if (LastEvictedMsg.empty())
                LastEvictedMsg = ConnectionLost();
            return MoveToTitleSoon();
        }
        MainSceneLoaded.RaiseGuarded();
        UIManager::OnLoadingCurtainHidden(AdvertiseIsland);
        Connections::Frontend().ForceSyncClock();
        // Kept until the arrival, so that the title and the login in between can still tell why
        // the player left.
        Emigrated = EmigratedType::None;
    } else if (name == "Title" && _started) {
        StartSequence();
    }
}

void GameManager::OnDisable() {
    if (!Used)
        return;
    // Must come before the closing, as Frontend_ConnectionClosed returns early once it is set.
    KSingletonHelper::IsSceneClosing = true;  // the program ends: nobody is to reconnect
    _isReady = false;
    Connections::Frontend().Close(true);
    Connections::Radiotower().Close(true);
}

void GameManager::MoveToTitle() {
    if (!Connections::Frontend().Connected())
        return MoveToTitleLevel();
    // With a live connection the way leads through its closing: Frontend_ConnectionClosed finds
    // the flag and, outside the title scene, calls MoveToTitleLevel itself.
    _forceMoveToTitle = true;
    Connections::Frontend().Close(true);
}

// For callers in the middle of a handler or routine. The short delay lets them return before the
// connections are reset and the routines stopped.
void GameManager::MoveToTitleSoon() {
    KUtility::DelayedCall(
        *this, [this] { MoveToTitle(); }, 0.1f);
}

void GameManager::MoveToTitleLevel() {
    _isReconnecting = false;
    // Dropping this expires the weak pointers of a login under way, so a late reply calls neither
    // of its callbacks.
    _loginFailed = nullptr;
    Guarded("Stopping what runs", [&] { StopAllRoutines(); });
    Guarded("Ending requests", [] { engine::Services::Current().Http->AbortAll(); });
    Guarded("Letting go of assets", [] {
        // Asking first avoids making a manager only to clear it; the sounds below are treated
        // likewise.
        if (AssetBundleManager::HasInstance())
            AssetBundleManager::Instance()->ClearAll();
    });
    Guarded("Closing the connections", [] { Connections::Reset(); });
    Guarded("Stopping the design data", [] { Yaml::Util::Loader::Stop(); });
    Guarded("Ending sounds", [] {
        if (SoundManager::HasInstance())
            SoundManager::Instance()->ClearAll();
    });
    if (IsMainScene())
        MainSceneClosed.RaiseGuarded();
    // Until the new scene awakes, a closing connection is ignored.
    KSingletonHelper::IsSceneClosing = true;
    engine::LoadScene("Title");
}

void GameManager::SetConnections(std::vector<Address> frontends, std::vector<Address> radiotowers) {
    _frontends = std::move(frontends);
    _radiotowers = std::move(radiotowers);
    // A random start spreads the players over the servers. TryConnect adds one before use and
    // wraps around, so any start will do.
    _connectIndex = engine::Random::Range(0, static_cast<int>(_frontends.size()));
}

// Moves on to the next server, round and round. With three frontends, two radiotowers and index 2,
// next is 3: the radiotower is 3 % 2 = 1 and the frontend 3 % 3 = 0. The index is stored wrapped,
// because Frontend_ConnectionClosed looks up the last host by it.
void GameManager::TryConnect(bool connectRadiotower) {
    if (_frontends.empty())
        return;
    const auto next = static_cast<std::size_t>(++_connectIndex);
    if (connectRadiotower && !_radiotowers.empty()) {
        const auto& [host, port] = _radiotowers[next % _radiotowers.size()];
        SocialSystem::Instance().Host = host;
        SocialSystem::Instance().Port = port;
    }
    _connectIndex = static_cast<int>(next % _frontends.size());
    const auto& [host, port] = _frontends[next % _frontends.size()];
    _connecting.Start(*this, CoConnect(host, port));
}

// Takes the host by value, since the routine outlives the call and the list may be replaced
// meanwhile. An attempt that fails just ends it; whoever waits sees that from the connection.
engine::Routine GameManager::CoConnect(std::string host, int port) {
    if (!Connections::Frontend().ConnectAsync(host, port))
        co_return;
    while (!Connections::Frontend().Connected()) {
        if (!Connections::Frontend().IsAttemptingToConnect())
            co_return;
        co_await engine::NextFrame();
    }
    Connections::Frontend().StartReceive();
}

void GameManager::SendAuthMessage(std::function<void()> succeed, std::function<void(std::string)> failed) {
    const auto reply = Connections::Frontend().Send(Messages::Auth{
        PlayerId, SessionToken, CurrentBundleVersion::GetClientVersion(), engine::Platform::Current().Model});
    // Nothing was sent, so neither callback is called and an earlier login stays as it was.
    if (!reply)
        return;
    // One of the two hears how this login ended, once. What comes after that belongs to nobody.
    _loginFailed = std::make_shared<const LoginFailed>(std::move(failed));
    // Serves as the mark of this one login. _loginFailed holds the owning pointer, so a newer
    // login, a success, a failure or the way to the title makes it expire.
    const std::weak_ptr login = _loginFailed;
    const auto succeedOnce = [this, login, succeed = std::move(succeed)] {
        if (login.expired())
            return;
        // Cleared before the callback, which may begin something new, and a later failure of this
        // login then finds it expired.
        _loginFailed = nullptr;
        if (succeed)
            succeed();
    };
    const auto fail = [this, login](std::string_view reason) {
        if (!login.expired())
            FailLogin(reason);
    };
    reply
        .On<Messages::Welcome>(*this,
                               [=, this](const Messages::Welcome& welcome) {
                                   try {
                                       OnWelcome(welcome, succeedOnce, fail);
                                   } catch (...) {
                                       engine::Log::CurrentException("The server's welcome can't be used");
                                       fail({});  // the title has words for that
                                   }
                               })
        .On<Messages::Error>(*this, [fail](const Messages::Error& error) { fail(error.Text); })
        .On<Messages::Abort>(*this, [fail](const Messages::Abort& abort) { fail(abort.Text); })
        .Rest(*this, [fail](const Packet&) { fail(ConnectionLost()); });
}

void GameManager::FailLogin(std::string_view reason) {
    // Taken out before the call, so the callback can't run twice and may itself start another
    // login. An empty function is passed over.
    if (const auto failed = std::exchange(_loginFailed, nullptr); failed && *failed)
        (*failed)(std::string(reason));
}

void GameManager::OnWelcome(const Messages::Welcome& welcome, std::function<void()> succeed, LoginFailed failed) {
    // Comes first, as the guide below is set up by the region's role.
    Region = ExploreData::Region(welcome.Region);
    PlayGuideSystem::Instance().Initialize(Region.Role(), welcome.Storage.Data);
    StoreReview::LoadStorage(welcome.Storage.Data);
    StorageLoaded.RaiseGuarded(welcome.Storage.Data);
    OptionsLoaded.RaiseGuarded(welcome.Options);
    // The login counts as successful only when the terrain is loaded. If that fails, the player
    // reads the general explanation instead of the loader's own text.
    TerrainMeta::Load(welcome.Region.TerrainId, std::move(succeed), [failed = std::move(failed)](const std::string&) {
        failed(std::string(Utils::Question::Explanation()));
    });
}

void GameManager::SendReady() {
    Connections::Frontend().Send(Messages::Ready{}).On<Messages::OK>(*this, [](const Messages::OK&) {
        engine::Log::Info("In the game");
        // Set only on the server's answer, and before the listeners of Ready are called.
        _isReady = true;
        Ready.RaiseGuarded();
    });
    Connections::Frontend().AskAgain();
}

void GameManager::OnEvicted(const Messages::Evicted& message) {
    using Shared::System::EvictionReason;
    // Only notes the reason and the wish to leave; the move happens when the connection closes.
    _forceMoveToTitle = true;
    switch (message.Reason) {
        case EvictionReason::Administrative:
            LastEvictedMsg = T::_("운영규칙을 위반하여 제제 당하였습니다.\n화면을 터치 후 다시 시도해 주세요.");
            break;
        case EvictionReason::Duplication:
            LastEvictedMsg = T::_("동일한 계정으로 타 기기에서 접속하였습니다.\n화면을 터치 후 다시 시도해 주세요.");
            break;
        default:
            LastEvictedMsg = ConnectionLost();
    }
}

void GameManager::OnEmigrated(const Messages::Emigrated& message) {
    // Region is still the island being left. An unknown type counts as exploring, and from a
    // safehouse as leaving it, while any other type is a warp even from there.
    Emigrated = message.Type == Shared::Teleport::TeleportType::Unknown ? EmigratedType::Explore : EmigratedType::Warp;
    if (Emigrated == EmigratedType::Explore && Region.Role() == Shared::Region::Role::Safehouse)
        Emigrated = EmigratedType::FromSafeHouse;
    Connections::Frontend().Close(true);
}

void GameManager::Frontend_ConnectionClosed() {
    // Read and cleared in one step, so that an old wish can't force a later closing.
    const bool isForced = std::exchange(_forceMoveToTitle, false);
    if (IsSceneClosing())
        return;
    _isReady = false;
    Guarded("Closing the chat", [] { Connections::Radiotower().Close(true); });
    if (IsTitleScene()) {
        // A login still waiting is told of its failure. Without one the flag is set again, and
        // OnSceneLoaded acts on it when the main scene is there.
        _forceMoveToTitle = !_loginFailed;  // he is in already, and the island is being loaded
        if (_loginFailed)
            FailLogin(LastEvictedMsg.empty() ? std::string(ConnectionLost()) : std::exchange(LastEvictedMsg, {}));
        return;
    }
    const bool isUnknown =
        !_frontends.empty() && R7Network::Socket::IsUnknown(_frontends[static_cast<std::size_t>(_connectIndex)].first);
    if (_isReconnecting && !isForced && isUnknown)
        return;  // the next server is tried
    _loginFailed = nullptr;
    // Losing the connection once more while reconnecting also leads to the title, unless the host
    // was merely unknown. Only an unexpected loss in the game gets the curtain and a new try.
    const bool isLeaving = isForced || Emigrated != EmigratedType::None || _isReconnecting;
    auto* curtain = isLeaving ? nullptr : UIManager::ShowLoadingCurtain<ReconnectLoadingCurtain>();
    if (!curtain)
        return MoveToTitleLevel();
    StartRoutine(Reconnect(curtain));
}

engine::Routine GameManager::Reconnect(engine::Ref<ReconnectLoadingCurtain> curtain) {
    _isReconnecting = true;
    co_await engine::NextFrame();
    Guarded("Before reconnecting", [] {
        if (AssetBundleManager::HasInstance())
            AssetBundleManager::Instance()->ClearRequests();
    });
    PreReconnect.RaiseGuarded();
    // Three attempts, each at the next server; the fourth round gives up. The chat's address stays
    // as it was, since TryConnect gets false.
    for (int attempt = 1; !Connections::Frontend().Connected(); ++attempt) {
        if (attempt > ReconnectAttempts) {
            MoveToTitle();
            co_return;
        }
        engine::Log::Info(Concat("Reconnecting, attempt ", attempt));
        TryConnect(false);
        while (!Connections::Frontend().Connected() && Connections::Frontend().IsAttemptingToConnect())
            co_await engine::NextFrame();
        // Also reached when the attempt failed; the loop then goes on to the next server.
        SendAuthMessage(
            [this, curtain] {
                // The curtain may have gone while the server was answering.
                if (curtain)
                    curtain->Connected();
                ReconnectAuthSucceed();
            },
            [this](const std::string& reason) {
                // A reason given by the server at eviction goes before this one.
                if (LastEvictedMsg.empty())
                    LastEvictedMsg = reason;  // he reads it there
                MoveToTitleSoon();
            });
    }
}

void GameManager::ReconnectAuthSucceed() {
    // Cleared first, so that a later loss counts as a new one and may be reconnected again.
    _isReconnecting = false;
    try {
        // The listeners set themselves right before the server hears that the client is ready.
        PostReconnect.RaiseGuarded();
        SendReady();
    } catch (...) {
        engine::Log::CurrentException("After reconnecting");
        MoveToTitleSoon();
    }
}
