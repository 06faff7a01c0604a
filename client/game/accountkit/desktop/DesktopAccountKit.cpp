/*
 * Answers the account calls of the game on desktops, with an account file on the device and a
 * server that knows guests by their device. ExecuteMethod picks the work; sign-ins run through
 * SignIn, which stores the new account before Answer sends it to the receiver. Replies from the
 * server come later, so their handlers carry the call id along and check that the kit still lives.
 * ShowDialog leaves a call open over failed tries, until a sign-in succeeds or the player closes
 * the dialog.
 */
#include "accountkit/desktop/DesktopAccountKit.h"

#include <random>

#include "accountkit/desktop/SignInDialog.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/LocalServers.h"
#include "core/Question.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/files/Files.h"
#include "engine/files/WholeFile.h"
#include "engine/http/HttpRequest.h"
#include "engine/log/Log.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"

using engine::Concat;
using Utils::Http;
using Utils::Question;
using Tag = QPRequestTypeTag;

REFLECT(DesktopAccountKit::Account, Device, Qpsn, QpToken, QpaCode, IsGuest, IsSignedOut)
REFLECT_COMPONENT(DesktopAccountServer, engine::Component, FIELDS(_url), CALLS())

namespace {
constexpr int NoAccount = 5001;  // the kit has to sign in
constexpr int NoNetwork = -1;
constexpr int Canceled = -2;
constexpr int UnderMaintenance = -9;
constexpr int ServiceUnavailable = 503;

struct Reply {
    // Stands for failure until a reply is read, so that an empty one does not pass for success.
    int ErrorCode = NoNetwork;
    std::string Qpsn;
    std::string QpToken;
    std::string QpaCode;
    REFLECTED
};
REFLECT(Reply, (ErrorCode, Required), Qpsn, QpToken, QpaCode)

std::filesystem::path AccountFile() {
    return engine::Services::Current().Files->Folder() / "account" / "account.json";
}

std::filesystem::path PushPolicyFile() {
    return AccountFile().replace_filename("push_policy.json");
}

// In a folder that is closed to everybody else.
void Keep(const std::filesystem::path& file, std::string_view text) {
    try {
        std::filesystem::create_directories(file.parent_path());
        // Closed before the file is written, so that the token does not lie in an open folder even
        // for a moment. A failure is logged, and the game goes on with the account in memory.
        std::filesystem::permissions(file.parent_path(), std::filesystem::perms::owner_all);
        engine::ReplaceFile(file, text);
    } catch (const std::system_error& error) {
        engine::Log::Warning(Concat("The account is not kept: ", std::string_view(error.what())));
    }
}

std::string MakeDeviceId() {
    std::random_device chance;
    return engine::Hash128{(std::uint64_t{chance()} << 32) | chance(), (std::uint64_t{chance()} << 32) | chance()}
        .Text();
}
}

void DesktopAccountServer::OnCreate() {
    // A kit that is there already stays, and with it the account it holds, when the title scene is
    // entered again.
    if (engine::Platform::Current().Is == engine::Platform::Kind::Desktop && !QPAccount::Instance().HasKit())
        QPAccount::Instance().UseKit(std::make_unique<DesktopAccountKit>(LocalServers::Find(_url)));
}

DesktopAccountKit::DesktopAccountKit(std::string serverUrl) : _serverUrl(std::move(serverUrl)) {
    Load();
}

void DesktopAccountKit::Load() {
    if (!BorrowedDevice.empty()) {
        // The other fields keep their defaults, so the borrowed device starts as a guest who is
        // not signed in yet.
        _account.Device = BorrowedDevice;
        return;
    }
    if (const auto text = engine::ReadFile(AccountFile()))
        _account = Utils::Json::Read<Account>(*text, true);
    // So it is on the first start. The new id is not written here but with the first sign-in that
    // succeeds, or on signing out.
    if (_account.Device.empty())
        _account.Device = MakeDeviceId();
}

void DesktopAccountKit::Save() const {
    if (BorrowedDevice.empty())
        Keep(AccountFile(), Utils::Json::Write(_account, true));
}

void DesktopAccountKit::ExecuteMethod(std::string_view method, std::string_view args, std::string_view callId) {
    // Copied, because the answer may be sent long after the view has ended.
    std::string id(callId);
    if (method == "enterZim") {
        // Who has signed out is not made a guest again: he gets a success with an empty account,
        // and getUserInfo then answers NoAccount.
        if (_account.Qpsn.empty() && !_account.IsSignedOut)
            SignInAsGuest(Tag::QPRequestTypeEnterZim, id);
        else
            Answer(Tag::QPRequestTypeEnterZim, 0, id);
    } else if (method == "getUserInfo") {
        if (_account.IsSignedOut)
            Answer(Tag::QPRequestTypeGetUserInfo, NoAccount, id);
        else if (_account.IsGuest)
            SignInAsGuest(Tag::QPRequestTypeGetUserInfo, id);
        else
            SignIn("/user", {{"token", _account.QpToken}}, Tag::QPRequestTypeGetUserInfo, id);
    } else if (method == "login" || method == "showAccountMenu") {
        ShowDialog(id, method == "showAccountMenu");
    } else if (method == "logout") {
        SignOut();
        Answer(Tag::QPRequestTypeLogout, 0, id);
    } else if (method == "unregisterService") {
        Unregister(id);
    } else if (method == "getPushPolicy") {
        const auto policies = engine::ReadFile(PushPolicyFile());
        // Spliced in as it stands in the file, so the file has to hold JSON. The comma in front
        // joins it to the members that Answer writes.
        Answer(Tag::QPRequestTypeGetPushPolicy, 0, id, Concat(R"(, "policies": )", policies.value_or("{}")));
    } else if (method == "setPushPolicy") {
        if (const auto texts = Utils::Json::Read<std::vector<std::string>>(args); !texts.empty())
            Keep(PushPolicyFile(), texts.front());
    } else if (method == "showNotice") {
        engine::Platform::Current().OpenAddress(Concat(_serverUrl, "/notice"));
    } else if (method == "showWeb") {
        const auto texts = Utils::Json::Read<std::vector<std::string>>(args);
        if (texts.size() > 1)
            engine::Platform::Current().OpenAddress(texts[1]);
    }
    // Qpsn is asked first, since IsGuest is true by default and so also after signing out.
    loginType = QPEnum::AsInt(_account.Qpsn.empty() ? QPLoginType::QPLoginTypeNotLogined
                              : _account.IsGuest    ? QPLoginType::QPLoginTypeGuest
                                                    : QPLoginType::QPLoginTypeDefault);
}

void DesktopAccountKit::Unregister(const std::string& callId) {
    const Fields fields{{"token", _account.QpToken}};
    const auto answer = [self = engine::Ref(this), callId](const std::string* body, const engine::HttpResponse*) {
        if (!self)
            return;
        const int errorCode = body ? Utils::Json::Read<Reply>(*body, true).ErrorCode : NoNetwork;
        // An account that the server does not know is as good as deleted, so the device forgets it
        // too. The answer still carries NoAccount.
        if (errorCode == 0 || errorCode == NoAccount)
            self->SignOut();
        self->Answer(Tag::QPRequestTypeUnregisterSVC, errorCode, callId);
    };
    Http::Request(Concat(_serverUrl, "/leave"), answer,
                  {.DisableCache = true, .Fields = &fields, .Method = engine::HttpMethod::Post});
}

// A guest who leaves can't come back: the next one is somebody new.
void DesktopAccountKit::SignOut() {
    // Built from the old account before that is replaced. A player with an account of his own
    // leaves the device id in place, so the guest of this device can be found again.
    _account = {.Device = _account.IsGuest ? MakeDeviceId() : _account.Device, .IsSignedOut = true};
    Save();
}

void DesktopAccountKit::SignInAsGuest(Tag tag, std::string callId) {
    SignIn("/guest", {{"device", _account.Device}}, tag, std::move(callId));
}

void DesktopAccountKit::SignIn(std::string_view path, Fields fields, Tag tag, std::string callId,
                               std::function<void(int)> otherwise) {
    const bool isGuest = path == "/guest";
    const auto answer = [self = engine::Ref(this), tag, callId, isGuest, otherwise](const Question& question,
                                                                                    Reply& reply) {
        if (!self)
            return;
        // Status 503 wins over whatever the body says. A success that names nobody is treated like
        // a missing connection, so that no empty account gets stored.
        if (question.Response() && question.Response()->Status == ServiceUnavailable)
            reply.ErrorCode = UnderMaintenance;
        else if (reply.ErrorCode == 0 && reply.Qpsn.empty())
            reply.ErrorCode = NoNetwork;
        if (reply.ErrorCode == 0) {
            // By position, in the order of Account's fields. The device id stays, whoever signs
            // in.
            self->_account = {self->_account.Device, reply.Qpsn, reply.QpToken, reply.QpaCode, isGuest, false};
            self->Save();
        } else if (otherwise) {
            // The caller shows the problem and the kit's call stays unanswered, so the next try
            // can still answer it.
            return otherwise(reply.ErrorCode);
        }
        self->Answer(tag, reply.ErrorCode, callId);
    };
    Question::Ask<Reply>(
        Concat(_serverUrl, path), answer,
        {.Request = {.DisableCache = true, .Fields = &fields, .Method = engine::HttpMethod::Post}, .MustExist = true});
}

// The dialog stays open until somebody is signed in. Who closes it without that has not signed in; in the account menu
// he stays who he was.
void DesktopAccountKit::ShowDialog(std::string callId, bool isMenu) {
    SignInDialog* dialog = SignInDialog::Open();
    if (!dialog)
        return Answer(Tag::QPRequestTypeLogin, NoNetwork, callId);
    const auto tell = [dialog = engine::Ref(dialog)](int errorCode) {
        if (dialog)
            dialog->ShowProblem(errorCode == NoNetwork);
    };
    dialog->OfferGuests(!isMenu);
    dialog->SignedIn.Add([this, callId, tell](const std::string& name, const std::string& password) {
        SignIn("/login", {{"id", name}, {"password", password}}, Tag::QPRequestTypeLogin, callId, tell);
    });
    dialog->GuestChosen.Add([this, callId, tell] {
        SignIn("/guest", {{"device", _account.Device}}, Tag::QPRequestTypeLoginWithGuest, callId, tell);
    });
    // A success closes the dialog through CloseCurrent, which does not raise Closed, so no
    // Canceled follows it.
    dialog->Closed.Add([this, callId, isMenu] {
        if (!isMenu)
            Answer(Tag::QPRequestTypeLogin, Canceled, callId);
    });
}

// `more` are further members of the result.
void DesktopAccountKit::Answer(Tag tag, int errorCode, const std::string& callId, std::string_view more) const {
    if (errorCode == 0)
        SignInDialog::CloseCurrent();
    const auto text = [](const std::string& value) { return QPAccount::Arguments::Quote(value); };
    // The receiver gets JSON, then a $ and the call id. While nobody is signed in, the account's
    // texts are empty.
    const std::string message =
        Concat(R"({"requestTag": )", static_cast<int>(tag), R"(, "errorCode": )", errorCode, R"(, "result": {"qpsn": )",
               text(_account.Qpsn), R"(, "qpSN": )", text(_account.Qpsn), R"(, "qpToken": )", text(_account.QpToken),
               R"(, "qpaCode": )", text(_account.QpaCode), R"(, "list": [])", more, "}}$", callId);
    engine::Send(QPAccount::Instance().Receiver(), "OnResult", {std::string_view(message)});
}
