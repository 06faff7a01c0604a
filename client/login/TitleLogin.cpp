/*
 * Takes the player from the title scene into the game with one coroutine, Run, that goes through
 * Prepare, Enter and Connect in this order. The steps hand their results on through GameManager:
 * the cluster first, then the player's id, the session token and the server addresses. A step that
 * fails throws, and Run passes the error to Fail, which explains it and starts RunAgain. That
 * waits for a touch and begins again from the cluster list. A refusal after connecting comes by
 * callback and ends in Fail too.
 */
#include "login/TitleLogin.h"

#include <algorithm>
#include <stdexcept>

#include "core/GameManager.h"
#include "core/Http.h"
#include "engine/app/Time.h"
#include "engine/documents/Scenes.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "gamedata/Loader.h"
#include "login/AuthMenuUserControl.h"
#include "net/Connections.h"
#include "ui/text/LocalizeSystem.h"
#include "ui/text/ManualTranslator.h"
#include "ui/text/T.h"

using engine::Concat;
using L10N::ManualTranslator;
using L10N::T;
using Utils::Http;
using Yaml::Util::Loader;

REFLECT_COMPONENT(TitleLogin, engine::Component, FIELDS(), CALLS())

namespace {
constexpr float LongestWait = 5;      // for a touch, in seconds
constexpr float SecondsInQueue = 15;  // until the next look at it
// Counted within one Connect; another Run starts from the first attempt again.
constexpr int ConnectAttempts = 3;

// What the gateway answers.
struct Cluster {
    std::string GatewayUrlRoot;
    REFLECTED
};
struct ClusterList {
    // Prepare takes the first entry, so the order matters here.
    engine::OrderedMap<std::string, Cluster> Clusters;
    REFLECTED
};
struct Character {
    std::string PlayerEntityId;
    std::string PlayerName;
    REFLECTED
};
struct Account {
    std::vector<Character> Players;
    REFLECTED
};
struct Session {
    std::string SessionToken;
    REFLECTED
};
struct Admission {
    bool Admitted = false;
    int Position = 0;
    REFLECTED
};
struct Entry {
    std::vector<std::string> FrontendAddresses;
    std::vector<std::string> RadiotowerAddresses;
    REFLECTED
};
REFLECT(Cluster, GatewayUrlRoot)
REFLECT(ClusterList, Clusters)
REFLECT(Character, PlayerEntityId, PlayerName)
REFLECT(Account, Players)
REFLECT(Session, SessionToken)
REFLECT(Admission, Admitted, Position)
REFLECT(Entry, FrontendAddresses, RadiotowerAddresses)

std::shared_ptr<engine::HttpRequest> Ask(std::string_view path, const Http::Options& options) {
    // The path is appended as it is, so it has to bring its own leading slash.
    return Http::Request(Concat(GameManager::GatewayUrl, path), {}, options);
}

template <class T>
T Read(const engine::HttpRequest& request) {
    // Call it only after the request has ended. A missing body becomes an exception, which ends
    // the current step and reaches the catch in Run.
    bool isCached;
    const std::string* body = Http::ProcessResult(request, isCached);
    if (!body)
        throw std::runtime_error(Concat(request.Url, " can't be had"));
    T answer;
    engine::ReadJson(T::Reflection, engine::JsonDocument(*body).Root(), &answer);
    return answer;
}

std::vector<GameManager::Address> ParseAddresses(const std::vector<std::string>& texts) {
    std::vector<GameManager::Address> addresses;
    for (const std::string& text : texts) {
        std::string host;
        int port;
        // Texts that can't be parsed are left out, so the result may be shorter than the input, or
        // empty.
        if (R7Network::Connection::TryParse(text, host, port))
            addresses.emplace_back(std::move(host), port);
    }
    return addresses;
}
}

void TitleLogin::OnFirstFrame() {
    StartRoutine(Run());
}

void TitleLogin::Explain(std::string_view text) {
    // Passed on as important, so that the text also shows while the player travels to another
    // island.
    if (auto* control = Object().Owner().Find<AuthMenuUserControl>())
        control->SetExplainLabel(text, true);
}

void TitleLogin::Fail(std::string_view reason, std::string_view explanation) {
    engine::Log::Warning(Concat("Not in the game yet: ", reason));
    Explain(explanation.empty() ? T::_("게임에 접속할 수 없습니다.\n네트워크 상태를 확인 후 다시 시도해 주세요.")
                                : explanation);
    // The journey is over, so the menu shows less important texts again.
    GameManager::Emigrated = GameManager::EmigratedType::None;
    // A routine of its own does the waiting, because Fail is a plain function, also called from a
    // network callback and from a catch block, where co_await isn't allowed.
    StartRoutine(RunAgain());
}

engine::Routine TitleLogin::RunAgain() {
    co_await WaitForTouch();
    // If this Run fails, it starts a new RunAgain through Fail and then ends, so repeated failures
    // don't pile up waiting routines.
    co_await Run();
}

engine::Routine TitleLogin::Run() {
    // The message is taken out as it is read. Were it left in place, each new Run would stop here
    // again and the player could never get back in.
    if (const std::string reason = std::exchange(GameManager::LastEvictedMsg, {}); !reason.empty()) {
        Fail(reason, reason);
        co_return;
    }
    try {
        Explain(ManualTranslator::CheckingGameData());
        co_await Prepare();
        Explain(ManualTranslator::TouchTheScreen());
        co_await WaitForTouch();
        Explain(T::_("서버에 접속 중입니다."));
        co_await Enter();
        co_await Connect();
    } catch (const std::exception& error) {
        Fail(error.what(), {});
    }
}

engine::Routine TitleLogin::WaitForTouch() {
    // The wait also ends without a touch: begun at second 100, it is over at 105. The login thus
    // goes on by itself, and so does the retry after a failure.
    const float end = engine::Time::Now + LongestWait;
    co_await engine::Until([end] {
        const engine::FrameInput& input = engine::CurrentInput();
        const bool isTouched = std::ranges::any_of(
            input.Touches, [](const auto& touch) { return touch.Phase == engine::TouchPhase::Ended; });
        return isTouched || input.MouseReleased[0] || engine::Time::Now >= end;
    });
}

// The cluster, the language and the rules of the world.
engine::Routine TitleLogin::Prepare() {
    const auto request = Http::Request(GameManager::Instance()->GetClusterListUrl(), {}, {.DisableCache = true});
    co_await request->Ended();
    const auto list = Read<ClusterList>(*request);
    if (list.Clusters.empty())
        throw std::runtime_error("no cluster is open");
    const auto& [key, cluster] = *list.Clusters.begin();
    GameManager::SetCluster(key, cluster.GatewayUrlRoot);
    engine::Log::Info(Concat("Cluster ", key, " at ", cluster.GatewayUrlRoot));

    co_await LocalizeSystem::LoadI18N();
    // A failed download shows in this state, so it is turned into an exception here to stop Run.
    if (LocalizeSystem::DownloadL10NState == LocalizeSystem::DownloadState::Failed)
        throw std::runtime_error("the texts can't be had");
    engine::Log::Info(Concat("Texts in ", LocalizeSystem::GetLocaleName(LocalizeSystem::Locale)));

    Loader::Load(*this);
    // Load is watched by its state: the routine sleeps until that leaves Loading, and anything but
    // Succees then counts as a failure.
    co_await engine::Until([] { return Loader::LoadState != Loader::State::Loading; });
    if (Loader::LoadState != Loader::State::Succees)
        throw std::runtime_error(Concat("the design data can't be had: ", Loader::Error));
}

// The session, the character and the servers that expect him.
engine::Routine TitleLogin::Enter() {
    // The options below hold only its address, so it has to live across the waits of both posts.
    const auto form = GameManager::BuildSessionForm();
    auto request = Ask("/accounts", {.DisableCache = true, .Fields = &form, .Method = engine::HttpMethod::Post});
    co_await request->Ended();
    const auto account = Read<Account>(*request);
    if (account.Players.empty())
        throw std::runtime_error("the account has no character");
    // Refers into account, which therefore must stay alive until the name is used in the last
    // line. The first character is the one that plays.
    const Character& character = account.Players.front();
    GameManager::PlayerId = character.PlayerEntityId;

    request = Ask("/sessions", {.DisableCache = true, .Fields = &form, .Method = engine::HttpMethod::Post});
    co_await request->Ended();
    GameManager::SessionToken = Read<Session>(*request).SessionToken;
    // Built only now, because the queue and the entry both need the token that has just arrived.
    const Http::Pairs headers{{"Authorization", GameManager::SessionToken}};

    // There is no limit to the rounds: the loop ends when the player is admitted, or when Read
    // throws. Someone with 30 players in front asks again every 15 seconds.
    for (;;) {
        request = Ask("/admission", {.DisableCache = true, .Headers = &headers});
        co_await request->Ended();
        const auto admission = Read<Admission>(*request);
        if (admission.Admitted)
            break;
        engine::Log::Info(Concat(admission.Position, " players wait in front"));
        co_await engine::Seconds(SecondsInQueue);
    }

    request = Ask(Concat("/entry?entity_id=", GameManager::PlayerId), {.DisableCache = true, .Headers = &headers});
    co_await request->Ended();
    const auto entry = Read<Entry>(*request);
    GameManager::Instance()->SetConnections(ParseAddresses(entry.FrontendAddresses),
                                            ParseAddresses(entry.RadiotowerAddresses));
    engine::Log::Info(T::_("{0:이} 섬으로 떠납니다.", character.PlayerName));
}

engine::Routine TitleLogin::Connect() {
    const R7Network::Connection& frontend = Connections::Frontend();
    // A frontend that is already connected skips the loop. Otherwise attempts 1 to 3 each dial
    // once, and the fourth pass throws.
    for (int attempt = 1; !frontend.Connected(); ++attempt) {
        if (attempt > ConnectAttempts)
            throw std::runtime_error("no game server answers");
        GameManager::Instance()->TryConnect(true);
        // Looks once a frame until the attempt has either succeeded or been given up; the outer
        // loop then decides which it was.
        while (!frontend.Connected() && frontend.IsAttemptingToConnect())
            co_await engine::NextFrame();
    }
    engine::Log::Info("Connected to the game server");
    GameManager::Instance()->SendAuthMessage(
        [] {
            engine::Log::Info("Welcome");
            engine::LoadScene("Main");
        },
        [self = engine::Ref<TitleLogin>(this)](const std::string& reason) {
            // Closed before Fail, because the next Connect would take an open connection for
            // success and not dial again.
            Connections::Frontend().Close(false);
            if (self)
                self->Fail(reason, reason);
        });
}
