/*
 * Carries the game's requests to the account kit as text and brings the kit's messages back to the
 * listeners that asked. A request stores its listener under a new id before the kit runs, and the
 * message that answers it ends in that id. The receiver's methods cut the id off, find the
 * listener, check its interface and parse what came with it. Notifications and push registration
 * results carry no id and go to two listeners set by pushInit. Values read at once need no
 * message, since the kit leaves them in its own fields.
 */
#include "accountkit/QPAccount.h"

#include <algorithm>
#include <stdexcept>

#include <rapidjson/document.h>

#include "accountkit/JSONTokener.h"
#include "core/Json.h"
#include "core/StringExtensions.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "ui/InGamePage.h"

using engine::Concat;
using engine::JsonDocument;
using Utils::JsonTreeExtensions;

REFLECT_COMPONENT(QPAccountReceiver, engine::Component, FIELDS(),
                  CALLS(OnResult, OnGameServiceClose, OnClose, OnBannerClick, OnBannerDismiss, OnBannerFailed,
                        OnEndingBannerClick, OnEndingBannerDismiss, OnEndingBannerFailed, OnEndingBannerExit,
                        OnActionPerformedResult, OnRequestPermissionsResult, OnReceiveNotification, OnGCMResult))

namespace {
// Messages are addressed to this object name, so it has to match the one the kit uses.
constexpr const char* ReceiverName = "QPAccount";
constexpr int AuthCrashErrors[] = {5001, 5002, 5003, QPErrorCode::CODE_FBGRAPHAPI_FAIL,
                                   QPErrorCode::CODE_DAUMCHN_TOKEN_EXPIRED};

// Before and after the last dollar sign; without one all of it is the call's id.
std::pair<std::string_view, std::string_view> Split(std::string_view text) {
    // The search runs from the end because the content may hold dollar signs itself, while an id
    // such as Id7 has none: {"a":"$5"}$Id7 gives {"a":"$5"} and Id7.
    const std::size_t at = text.rfind('$');
    return at == std::string_view::npos ? std::pair(std::string_view(), text)
                                        : std::pair(text.substr(0, at), text.substr(at + 1));
}

QPResult ReadResult(std::string_view json) {
    JsonDocument tree(json);
    const auto tag = JsonTreeExtensions::Get<int>(tree.Root(), "requestTag");
    const auto error = JsonTreeExtensions::Get<int>(tree.Root(), "errorCode");
    // The tag and the code are read before the tree is moved away. The result keeps the whole
    // document, so handlers can still take other fields from it.
    return {static_cast<QPRequestTypeTag>(tag), error, std::move(tree)};
}

// Hands a message to the listener of its call, if that is of the kind which such messages are for.
template <class Listener, class Call>
void Deliver(std::string_view text, Call call) {
    const auto [content, callId] = Split(text);
    // Nothing is found for an unknown id, a destroyed listener or a call made with a null
    // listener. The message is then dropped without a log line.
    IQPListenerType* found = QPAccount::Instance().FindListener(callId);
    if (!found)
        return;
    // The cast to a reference throws std::bad_cast when the call's listener has another interface.
    // That, an exception from reading the JSON and whatever the listener throws end in the log
    // instead of reaching the engine.
    try {
        call(dynamic_cast<Listener&>(*found), content);
    } catch (...) {
        engine::Log::CurrentException("An answer of the account kit can't be used");
    }
}
}

// The derived parts are gone by now, so Forget may compare the address but must not call the
// listener. An object with two listener interfaces, such as PushNotification, has two of these
// bases, and each takes out its own address.
IQPListenerType::~IQPListenerType() {
    QPAccount::Instance().Forget(*this);
}

// Parsing inside the lambda keeps its exceptions within Deliver and spares the work when nobody
// listens.
void QPAccountReceiver::OnResult(const std::string& text) {
    Deliver<IQPListener>(text,
                         [](IQPListener& listener, std::string_view json) { listener.OnResult(ReadResult(json)); });
}
void QPAccountReceiver::OnClose(const std::string& text) {
    Deliver<IQPOnCloseListener>(text, [](IQPOnCloseListener& listener, std::string_view json) {
        const QPResult result = ReadResult(json);
        const auto screen = JsonTreeExtensions::Get<std::string>(result.resultJson.Root(), "screenName");
        // A message about another screen ends here quietly, even though its listener was found.
        if (screen == "notice")
            listener.OnClose(result, screen);
    });
}
void QPAccountReceiver::OnBannerClick(const std::string& text) {
    Deliver<IQPBannerListener>(
        text, [](IQPBannerListener& listener, std::string_view land) { listener.OnBannerClick(std::string(land)); });
}
void QPAccountReceiver::OnBannerDismiss(const std::string& text) {
    Deliver<IQPBannerListener>(text, [](IQPBannerListener& listener, std::string_view) { listener.OnBannerDismiss(); });
}
void QPAccountReceiver::OnBannerFailed(const std::string& text) {
    Deliver<IQPBannerListener>(
        text, [](IQPBannerListener& listener, std::string_view json) { listener.OnBannerFailed(ReadResult(json)); });
}
void QPAccountReceiver::OnEndingBannerClick(const std::string& text) {
    Deliver<IQPEndingBannerListener>(text, [](IQPEndingBannerListener& listener, std::string_view land) {
        listener.OnEndingBannerClick(std::string(land));
    });
}
void QPAccountReceiver::OnEndingBannerDismiss(const std::string& text) {
    Deliver<IQPEndingBannerListener>(
        text, [](IQPEndingBannerListener& listener, std::string_view) { listener.OnEndingBannerDismiss(); });
}
void QPAccountReceiver::OnEndingBannerFailed(const std::string& text) {
    Deliver<IQPEndingBannerListener>(text, [](IQPEndingBannerListener& listener, std::string_view json) {
        listener.OnEndingBannerFailed(ReadResult(json));
    });
}
void QPAccountReceiver::OnEndingBannerExit(const std::string& text) {
    Deliver<IQPEndingBannerListener>(
        text, [](IQPEndingBannerListener& listener, std::string_view) { listener.OnEndingBannerExit(); });
}
void QPAccountReceiver::OnActionPerformedResult(const std::string& text) {
    Deliver<IQPPlateListener>(text, [](IQPPlateListener& listener, std::string_view json) {
        listener.OnActionPerformedResult(ReadResult(json));
    });
}
// Reads its own three fields, so it doesn't go through ReadResult with its tag and error code.
void QPAccountReceiver::OnRequestPermissionsResult(const std::string& text) {
    Deliver<IQPRuntimePermissionListener>(text, [](IQPRuntimePermissionListener& listener, std::string_view json) {
        const JsonDocument tree(json);
        listener.OnRequestPermissionsResult(
            JsonTreeExtensions::Get<int>(tree.Root(), "requestCode"),
            JsonTreeExtensions::Get<std::vector<std::string>>(tree.Root(), "permissions"),
            JsonTreeExtensions::Get<std::vector<int>>(tree.Root(), "grantResults"));
    });
}
// The whole text is JSON here, with no id to cut off. Without a listener it isn't even parsed.
void QPAccountReceiver::OnReceiveNotification(const std::string& text) {
    if (IQPRecvNotificationListener* listener = QPAccount::Instance().PushListener)
        listener->OnRecvNotification(JsonDocument(text));
}
// The text has to begin with a number, as std::stoi throws otherwise.
void QPAccountReceiver::OnGCMResult(const std::string& text) {
    if (IQPGCMListener* listener = QPAccount::Instance().GcmListener)
        listener->OnGCMResult(std::stoi(text));
}

std::string QPAccount::Arguments::Quote(std::string_view text) {
    // The two strings run in parallel: a sign found in the first is replaced by a backslash and
    // the letter at the same place in the second. A line feed is at index 4, where the second has
    // n, so it becomes \n.
    constexpr std::string_view special = "\"\\\b\t\n\f\r", letters = "\"\\btnfr";
    std::string quoted = "\"";
    for (const char sign : text) {
        const std::size_t at = special.find(sign);
        if (at != std::string_view::npos)
            quoted += '\\';
        quoted += at == std::string_view::npos ? sign : letters[at];
    }
    return quoted + '"';
}

// Takes text that is JSON already. No item is empty, as even an empty text is quoted to "", so an
// empty _text means that this is the first argument and needs no comma.
void QPAccount::Arguments::AddRaw(std::string_view json) {
    if (!_text.empty())
        _text += ", ";
    _text += json;
}

// The inner list goes in without quotes and so stays an array within the outer one.
void QPAccount::Arguments::Add(const std::vector<std::string>& texts) {
    Arguments inner;
    for (const std::string& text : texts)
        inner.Add(text);
    AddRaw(inner.ToString());
}

// The text put in before the pairs must be a finished member without a trailing comma, or empty.
// The comma depends on whether anything has been written yet, so both cases work: a=b and c=d give
// {"a":"b", "c":"d"}.
std::string QPAccount::Arguments::Write(const Params& object, std::string_view before) {
    std::string text(before);
    for (const auto& [key, value] : object)
        text += Concat(text.empty() ? "" : ", ", Quote(key), ':', Quote(value));
    return Concat('{', text, '}');
}

// Without questions their key is left out. The question q1 and the pair lang=en give
// {"questionInfos":[ "q1" ], "lang":"en"}.
std::string QPCSInfo::ToText() const {
    QPAccount::Arguments questions;
    for (const std::string& question : questionInfos)
        questions.Add(question);
    return QPAccount::Arguments::Write(
        *this, questionInfos.empty() ? std::string() : Concat("\"questionInfos\":", questions.ToString()));
}

// Listeners that live as long as the program end after it: it is never taken down.
QPAccount& QPAccount::Instance() {
    static QPAccount& account = *new QPAccount;
    return account;
}

void QPAccount::UseKit(std::unique_ptr<IAccountKit> kit) {
    _kit = std::move(kit);
    InGamePage::Show = nullptr;
    // Holding this is possible because the account is never destroyed. The hook was cleared above,
    // so taking the kit away leaves no page function behind.
    if (_kit)
        InGamePage::Show = [this](std::string_view title, std::string_view url) { ShowWeb(title, url); };
}

engine::SceneObject& QPAccount::Receiver() {
    if (!_receiver) {
        engine::SceneObject& object = engine::World::Current().Create(ReceiverName);
        object.AddComponent<QPAccountReceiver>();
        // Without this the object would go with its scene, and answers that come after a scene
        // change would find no receiver.
        object.Owner().KeepAcrossScenes(object);
        _receiver = &object;
    }
    return *_receiver;
}

void QPAccount::callJavaMethod(std::string_view method, std::string_view args, std::string_view callId) {
    if (_kit)
        _kit->ExecuteMethod(method, args, callId);
}

std::string QPAccount::generateCallId() {
    return Concat("Id", ++_incrementCallIdValue);
}

IQPListenerType* QPAccount::FindListener(std::string_view callId) const {
    const auto found = _listeners.find(callId);
    return found == _listeners.end() ? nullptr : found->second;
}

void QPAccount::Forget(const IQPListenerType& listener) {
    // One listener may wait for several calls, so every entry with its address goes.
    std::erase_if(_listeners, [&](const auto& entry) { return entry.second == &listener; });
    // Compared as the common base, because that is the address which the destructor passes. A null
    // pointer stays null in the cast and matches nothing.
    if (static_cast<const IQPListenerType*>(PushListener) == &listener)
        PushListener = nullptr;
    if (static_cast<const IQPListenerType*>(GcmListener) == &listener)
        GcmListener = nullptr;
}

bool QPAccount::isAuthCrashError(int errorCode) {
    if (std::ranges::find(AuthCrashErrors, errorCode) == std::end(AuthCrashErrors))
        return false;
    // More than a test: each call with a listed code starts the account anew, so ask once per
    // error.
    Tell("initAccount");
    return true;
}

void QPAccount::GetFriends(int next, std::string_view filterType, IQPListener& listener) {
    const QPLoginType type = GetLoginType();
    if (isSnsType(type))
        return GetFriends(static_cast<QPSnsType>(type), next, filterType, &listener);
    constexpr int error = QPErrorCode::CODE_SNS_DONT_CONNECT_WITH_GUEST;
    // The listener is called before this method returns, without an id or a message. The document
    // repeats the code as a quoted text, while the errorCode field has it as a number.
    listener.OnResult({QPRequestTypeTag::QPRequestTypeGetFriends, error,
                       JsonDocument(Concat(R"({"errorCode": ")", error, R"(", "result": {}})"))});
}

void QPAccount::FBLogEvent(std::string_view eventName, const Params& param) {
    // Without parameters the list is shorter rather than ending in an empty object. Otherwise the
    // object is quoted again as one text: buy with a=b gives [ "buy", "{\"a\":\"b\"}" ].
    if (param.empty())
        Tell("fbLogEvent", eventName);
    else
        Tell("fbLogEvent", eventName, Arguments::Write(param));
}

void QPAccount::FBLogEvent(std::string_view eventName, double valueToSum, const Params& param) {
    if (param.empty())
        Tell("fbLogEvent", eventName, Concat(valueToSum));
    else
        Tell("fbLogEvent", eventName, Concat(valueToSum), Arguments::Write(param));
}

void QPAccount::ShowNotice(IQPOnCloseListener* closeListener) {
    const std::string callId = generateCallId();
    setListener(closeListener, callId);
    // Here the argument is a bare word and not a list, which is why this doesn't go through Ask.
    callJavaMethod("showNotice", "useCloseListener", callId);
}

void QPAccount::ReportMapCustomEvent(std::string_view eventType, const Params& fields) {
    // Both checks come before the call, so nothing is sent when one of them throws.
    if (eventType.empty())
        throw std::invalid_argument("[ReportMapCustomEvent] eventType param is null or empty.");
    if (fields.empty())
        throw std::invalid_argument("[ReportMapCustomEvent] fields param is null or empty.");
    Tell("reportMapCustomEvent", eventType, Arguments::Write(fields));
}

void QPAccount::SetMapFieldDefaultValues(const Params& values) {
    if (values.empty())
        throw std::invalid_argument("[SetMapFieldDefaultValues] values param is null or empty.");
    Tell("setMapFieldDefaultValues", Arguments::Write(values));
}

void QPAccount::pushInit(IQPRecvNotificationListener* pushListener, IQPGCMListener* gcmListener, bool isSkip,
                         std::string_view senderID) {
    PushListener = pushListener;
    // A null listener leaves the earlier one in place, whereas the push listener above is replaced
    // even by null.
    if (gcmListener)
        GcmListener = gcmListener;
    Tell("gcmInit", isSkip, senderID);
}

template <class T>
T QPAccount::Read(std::string_view method, T IAccountKit::*field) {
    // Stands in when there is no kit. Nothing writes to it, so its fields keep the initial values
    // of IAccountKit.
    static const struct : IAccountKit {
        void ExecuteMethod(std::string_view, std::string_view, std::string_view) override {}
    } none;
    // Has to come before the field is read, since the kit fills the field during this call.
    Tell(method);
    return _kit ? (*_kit).*field : none.*field;
}

QPLoginType QPAccount::GetLoginType() {
    return static_cast<QPLoginType>(Read("loadLoginType", &IAccountKit::loginType));
}
QPCountry QPAccount::getCountry() {
    return static_cast<QPCountry>(Read("loadCountry", &IAccountKit::country));
}
std::string QPAccount::GetCountryLetterCode() {
    return Read("getCountryLetterCode", &IAccountKit::countryLetterCode);
}
QPLocale QPAccount::getLocale() {
    return static_cast<QPLocale>(Read("loadLocale", &IAccountKit::locale));
}
std::string QPAccount::getUUID() {
    return Read("loadUUID", &IAccountKit::uuid);
}
bool QPAccount::IsEnableGamePlatform() {
    return Read("isEnableGamePlatform", &IAccountKit::isEnableGamePlatform);
}
std::string QPAccount::GetMapOmvelDeviceId() {
    return Read("getMapOmvelDeviceId", &IAccountKit::mapOmvelDeviceId);
}
std::string QPAccount::GetMapJsonClientMetadata() {
    return Read("getMapJsonClientMetadata", &IAccountKit::mapJsonClientMetadata);
}
std::optional<JsonDocument> QPAccount::GetMapFieldDefaultValues() {
    const std::string values = Read("getMapFieldDefaultValues", &IAccountKit::mapFieldDefaultValues);
    // An empty text counts as no values set; it isn't handed to the parser.
    return values.empty() ? std::nullopt : std::optional(JSONTokener::ReadObject(values));
}
QPOptions QPAccount::GetOptions() {
    return QPOptions::FromJson(Read("getOptions", &IAccountKit::qpOptionJsonStr));
}
