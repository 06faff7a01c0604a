/*
 * Sends two kinds of message out of the game and tells the caller how it went. A player's report
 * goes as a form to the gateway, signed with the session token, and the outcome becomes a Response
 * that ToText can put into words. A server status goes as JSON to an address taken from the
 * environment and ends in a plain yes or no. Both answer through a callback, and neither keeps any
 * state between calls.
 */
#include "social/SendReportSystem.h"

#include <cstdlib>
#include <stdexcept>

#include "core/Enums.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/Session.h"
#include "engine/app/Services.h"
#include "engine/http/HttpClient.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "player/PlayerBehavior.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using L10N::T;

// A kind added to the enum in the header needs its name here too, since SendReport sends the kind
// by name.
REFLECT_MEMBER_ENUM(SendReportSystem, ReportType, Players, Scribbles, Nameables, Clans, ServerStatus)

namespace {
constexpr const char* StatusAddress = "ISLANDS_STATUS_WEBHOOK";  // the operators' chat takes messages there

struct Payload {
    std::string Text;
    REFLECTED
};
REFLECT(Payload, Text)
}

void SendReportSystem::SendReport(ReportType type, const std::string& entityId, const std::string& reason,
                                  const std::string& content, std::function<void(Response)> callback) {
    const Utils::Http::Pairs fields{{"type", std::string(Utils::Enums<ReportType>::NameOf(type))},
                                    {"reporter_id", Session::PlayerId},
                                    {"reportee_id", entityId},
                                    {"category", reason},
                                    {"text", content}};
    const Utils::Http::Pairs headers{{"Authorization", Session::SessionToken}};
    Utils::Http::Request(
        engine::Concat(Session::GatewayUrl, "/reports"),
        [callback = std::move(callback)](const std::string* body, const engine::HttpResponse* response) {
            // With no response at all the status is 0, which ends as Error below.
            const int status = response ? response->Status : 0;
            // A body means success whatever the status. Without one, only 400 and 409 have a
            // meaning of their own; a 500, for example, ends as Error.
            if (callback)
                callback(body            ? Response::Done
                         : status == 400 ? Response::BadRequest
                         : status == 409 ? Response::Conflict
                                         : Response::Error);
        },
        {.DisableCache = true, .Headers = &headers, .Fields = &fields, .Method = engine::HttpMethod::Post});
}

std::string_view SendReportSystem::ToText(Response response) {
    switch (response) {
        case Response::Done:
            return T::_("신고를 접수했습니다.");
        case Response::BadRequest:
            return T::_("신고 사유를 적어주세요.");
        case Response::Conflict:
            return T::_("신고 횟수를 초과했습니다.");
        default:
            return T::_("내용을 접수하지 못했습니다. 통신 상태를 확인해 주세요.");
    }
}

// The callback must hold a function: unlike in SendReport, it is called without a check.
void SendReportSystem::SendServerStatus(const std::string& text, std::function<void(bool)> callback) {
    const char* address = std::getenv(StatusAddress);
    // An address that is set but empty counts as none, and the callback hears false before this
    // method returns.
    if (!address || !*address)
        return callback(false);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const std::string name = player ? player->PlayerName : std::string();
    const Payload payload{engine::Concat("```[서버상황제보] ", Session::ClusterKey, '/', LocalizeSystem::SystemLocale(),
                                         '/', name, '/', Session::PlayerId, '\n', Session::GetLastErrors(), text,
                                         "```")};
    try {
        const auto request = std::make_shared<engine::HttpRequest>(address, engine::HttpMethod::Post);
        request->Body = Utils::Json::Write(payload);
        request->BypassesCache = true;
        // The callback is copied, not moved, because the handler below still needs it when an
        // exception ends the attempt.
        request->Done.Add(
            [callback](const engine::HttpRequest& done) { callback(done.Response() && done.Response()->IsSuccess()); });
        engine::Services::Current().Http->Send(request);
    } catch (const std::invalid_argument&) {  // nobody sees the address: it holds a key
        callback(false);
    }
}
