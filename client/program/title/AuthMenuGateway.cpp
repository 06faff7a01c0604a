// What the title asks the gateway, and what follows from the answers.

#include <utility>

#include <rapidjson/document.h>

#include "accountkit/ZimAPI.h"
#include "assets/AssetBundleManager.h"
#include "core/AdvertisingKit.h"
#include "core/DeveloperMode.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/Preferences.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/types/Json.h"
#include "net/Connection.h"
#include "start/GameManager.h"
#include "text/T.h"
#include "title/AuthMenuGroup.h"
#include "title/AuthMenuUserControl.h"
#include "ui/UIUtility.h"

using engine::Concat;
using engine::EscapeUrlPart;
using engine::JsonDocument;
using L10N::T;
using Utils::Http;
using Utils::JsonTreeExtensions;
using Utils::Question;

namespace {
constexpr std::string_view ApplicationId = "islands";

// These exact spellings go to the gateway in the knock's query. Desktop leaves the switch and is
// reported as "Linux", whichever desktop it is.
std::string_view PlatformName() {
    switch (engine::Platform::Current().Is) {
        case engine::Platform::Kind::Android:
            return "Android";
        case engine::Platform::Kind::Ios:
            return "IPhonePlayer";
        case engine::Platform::Kind::Desktop:
            break;
    }
    return "Linux";
}

std::string TextOf(const JsonDocument& json, std::string_view key) {
    return JsonTreeExtensions::Get<std::string>(json.Root(), key);
}

// Nobody can go on without it.
bool IsAnswerTo(AuthMenuGroup::State state, const rapidjson::Value& reply) {
    using State = AuthMenuGroup::State;
    switch (state) {
        case State::GetClusterList:
            return reply.HasMember("clusters");
        case State::Knock:
            return reply.HasMember("compatible");
        case State::QPAGetUser:
            return reply.HasMember("session_token");
        case State::GetAdmission:
            return reply.HasMember("admitted");
        // An entry answer comes in two shapes: addresses to connect to, or another gateway to ask.
        // Either will do here; OnFrontend tells them apart.
        case State::GetFrontend:
            return reply.HasMember("frontend_addresses") || reply.HasMember("dispatch_to");
        default:
            return true;
    }
}

// "http://host:81/path?query" without the path; empty for what is no address of a gateway.
std::string RootOf(std::string_view address) {
    const std::size_t separator = address.find("://");
    // Without "://" find gives npos and substr takes the whole text, which is why npos is checked
    // along with the scheme.
    const std::string_view scheme = address.substr(0, separator);
    if (separator == std::string_view::npos || (scheme != "http" && scheme != "https"))
        return {};
    const std::string_view rest = address.substr(separator + 3);
    std::string_view host = rest.substr(0, rest.find_first_of("/?#"));
    if (const std::string_view usual = scheme == "http" ? ":80" : ":443"; host.ends_with(usual))
        host.remove_suffix(usual.size());
    return host.empty() ? std::string() : Concat(scheme, "://", host);
}
}

std::string AuthMenuGroup::KnockPath() {
    return Concat("/knock?version=", EscapeUrlPart(CurrentBundleVersion::GetClientVersion()),
                  "&platform=", EscapeUrlPart(PlatformName()), "&bundle_id=", EscapeUrlPart(ApplicationId));
}

// RequestHttpUrl sends these headers with authorized requests. The token goes in bare, with no
// scheme before it.
void AuthMenuGroup::SetSessionToken(std::string token) {
    _sessionHeaders = {{"Authorization", token}};
}

void AuthMenuGroup::RequestHttpUrl(std::string_view url, bool hasForm, bool isAuthorized, bool skipExplainLabel) {
    const auto form = hasForm ? ZimAPI::BuildSessionForm() : Pairs();
    // The state is copied now because the reply is judged when it arrives: it must fit the
    // question asked, whatever _curState is by then. SetCurState sets _curState before it calls
    // Enter, so this is the state that asks.
    const auto read = [state = _curState](const engine::HttpResponse& response) {
        const JsonDocument reply(response.Body);
        if (!reply.Root().IsObject() || !IsAnswerTo(state, reply.Root()))
            throw engine::JsonError("an answer to something else");
    };
    _request = Question::Ask(url, read, {},
                             {.Request = {.DisableCache = true,
                                          .Headers = isAuthorized ? &_sessionHeaders : nullptr,
                                          .Fields = hasForm ? &form : nullptr,
                                          .Method = hasForm ? engine::HttpMethod::Post : engine::HttpMethod::Get},
                              .MustExist = true});
    // SetCurState has already cleared the label when Enter leads here, so this text stays. A
    // repeated admission request skips it and leaves the queue message in view.
    if (!skipExplainLabel)
        Explain(T::_("서버와 통신 중입니다."));
}

void AuthMenuGroup::RequestUrl(std::string_view path, bool hasForm, bool isAuthorized, bool skipExplainLabel) {
    RequestHttpUrl(Concat(Session::GatewayUrl, path), hasForm, isAuthorized, skipExplainLabel);
}

void AuthMenuGroup::RquestEntry(std::string_view gatewayRoot) {
    RequestHttpUrl(Concat(gatewayRoot, "/entry?entity_id=", EscapeUrlPart(Session::PlayerId)), false, true, false);
}

void AuthMenuGroup::ProcessResponse() {
    if (!_request || _request->Result() == Question::Outcome::Pending)
        return;
    // Taken out of the member before the answer is handled: handling it can enter a state that
    // asks the next question and stores it in _request. Clearing the member afterwards would throw
    // that new question away.
    const auto request = std::exchange(_request, nullptr);
    if (request->Result() == Question::Outcome::Read)
        return OnRequestSucceed(request->Response()->Body);
    CheckError(request->Response());
    SetCurState(State::Error);
}

// The gateway's own words if it has any.
void AuthMenuGroup::CheckError(const engine::HttpResponse* response) {
    // Without a response, or with a successful one whose body was of no use, there is no refusal
    // to quote; the Error state then shows its general text alone.
    if (!response || response->IsSuccess())
        return;
    _errorMsgDetail = Http::RefusalIn(*response);
    // A 503 without words of its own becomes "[503] Service Unavailable", followed on the next
    // line by the raw body in developer mode or by a general sentence for players.
    if (_errorMsgDetail.empty())
        _errorMsgDetail = Concat('[', response->Status, "] ", response->Message, '\n',
                                 DeveloperMode::IsOn ? std::string_view(response->Body)
                                                     : T::_("로그인에 실패했습니다. 잠시 후 다시 시도해 주세요."));
}

void AuthMenuGroup::OnRequestSucceed(const std::string& body) {
    const JsonDocument reply(body);
    switch (_curState) {
        case State::GetClusterList:
            return SetCurState(_userControl->TryUpdateClusters(body) ? State::LoginZim : State::Error);
        case State::Knock:
            return OnKnock(reply);
        case State::QPAGetUser:
            return OnSession(reply);
        case State::GetAdmission:
        case State::IdleInHardcapPosition:
            return OnAdmission(reply);
        case State::GetFrontend:
            return OnFrontend(reply);
        default:
            return;
    }
}

void AuthMenuGroup::OnKnock(const JsonDocument& reply) {
    _userControl->UpdateVersionInfo(TextOf(reply, "server_version"));
    if (JsonTreeExtensions::Get<bool>(reply.Root(), "compatible")) {
        // Must come before CheckDataLoaded, in which ProcessData polls the bundle manager's
        // status.
        AssetBundleManager::Instance()->Initialize(TextOf(reply, "assetbundle_index_url"),
                                                   TextOf(reply, "assetbundle_url_root"));
        return SetCurState(State::CheckDataLoaded);
    }
    const std::string download = TextOf(reply, "download_url");
    if (!UIUtility::IsUrl(download)) {  // anything else would start whatever it belongs to
        LogError("No download url");
        return SetCurState(State::Error);
    }
    // The state stays Knock, for which ProcessState does nothing, so the title rests here with the
    // message box as the way to the download page.
    UncoverTitle();
    _userControl->ShowMessageBox(T::_("업데이트"), T::_("새 버전 업데이트를 위해 다운로드 페이지로 이동합니다."),
                                 [download] { engine::Platform::Current().OpenAddress(download); });
}

void AuthMenuGroup::OnSession(const JsonDocument& reply) {
    const std::string token = TextOf(reply, "session_token");
    SetSessionToken(token);
    if (token.empty())
        return SetCurState(State::Error);
    Session::SessionToken = token;
    // Read before the state moves on, so that nothing the next state does can change the answer.
    const bool isLogin = IsLoginProcess();
    // No player id means a new character, who goes to the prologue without asking for admission.
    SetCurState(Session::PlayerId.empty() ? State::FadeOutPrologue : State::GetAdmission);
    if (isLogin)
        AdvertisingKit::CreatePlacement("LoginComplete");
}

void AuthMenuGroup::OnAdmission(const JsonDocument& reply) {
    if (JsonTreeExtensions::Get<bool>(reply.Root(), "admitted"))
        return SetCurState(State::GetFrontend);
    // A reply without a position counts as -1 and is treated like a negative one: there is no
    // place in the queue, so the game closes once the message is confirmed.
    const int position = JsonTreeExtensions::Get<int>(reply.Root(), "position", -1);
    if (position < 0) {
        _errorMsgDetail = T::_(
            "현재 게임 서버가 혼잡하여 접속이 불가능합니다.\n잠시 후 다시 이용해 주시길 바랍니다.\n확인 버튼을 "
            "터치하면 게임이 종료됩니다.");
        _quitWhenErrorOccurred = true;
        return SetCurState(State::Error);
    }
    const std::string& told = _userControl->GetSelectedCluster().HardCap;
    // Has to run before the two assignments below: the estimate measures progress against the
    // position and time of the previous answer.
    _errorMsg = told.empty()
                    ? MakeHardcapMessage(position, _lastHardcapPosition, engine::Time::Now - _lastHardCapRequestTime)
                    : told;
    _lastHardcapPosition = position;
    _lastHardCapRequestTime = engine::Time::Now;
    SetCurState(State::IdleInHardcapPosition);
}

// Texts that don't parse are left out, so the result can be shorter than the input or empty.
// OnFrontend takes an empty list of frontends as an error but accepts one of radiotowers.
AuthMenuGroup::Addresses AuthMenuGroup::ParseAddresses(const std::vector<std::string>& texts) {
    Addresses addresses;
    for (const std::string& text : texts) {
        std::string host;
        int port;
        if (R7Network::Connection::TryParse(text, host, port))
            addresses.emplace_back(std::move(host), port);
    }
    return addresses;
}

void AuthMenuGroup::OnFrontend(const JsonDocument& reply) {
    // Another gateway is asked the same thing. The state stays GetFrontend, so its reply passes
    // the same check and comes back here.
    if (const std::string other = TextOf(reply, "dispatch_to"); !other.empty()) {
        const std::string root = RootOf(other);
        return root.empty() ? SetCurState(State::Error) : RquestEntry(root);
    }
    using Texts = std::vector<std::string>;
    Addresses frontends = ParseAddresses(JsonTreeExtensions::Get<Texts>(reply.Root(), "frontend_addresses"));
    if (frontends.empty())
        return SetCurState(State::Error);
    GameManager::Instance()->SetConnections(
        std::move(frontends), ParseAddresses(JsonTreeExtensions::Get<Texts>(reply.Root(), "radiotower_addresses")));
    // The new addresses get the full number of attempts in OnTryConnect.
    _connectAttempt = 0;
    SetCurState(State::CheckPrerequsite);
}
