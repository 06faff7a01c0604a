/*
 * Posts a player's report to the gateway and boils the answer down to a Response for the caller.
 * SendReport builds the form fields and the authorization header, and its completion handler picks
 * the Response from the body and the status. ShowResult chooses its message by the same Response.
 */
#include "social/SendReportSystem.h"

#include "core/Enums.h"
#include "core/GameManager.h"
#include "core/Http.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "ui/UIManager.h"
#include "ui/text/T.h"

using L10N::T;

REFLECT_MEMBER_ENUM(SendReportSystem, ReportType, Players, Scribbles, Nameables, Clans, ServerStatus)

void SendReportSystem::SendReport(ReportType type, const std::string& entityId, const std::string& reason,
                                  const std::string& content, std::function<void(Response)> callback) {
    // The type travels as its enumerator name, for example Players, so renaming an enumerator
    // changes what the server receives.
    const Utils::Http::Pairs fields{{"type", std::string(Utils::Enums<ReportType>::NameOf(type))},
                                    {"reporter_id", GameManager::PlayerId},
                                    {"reportee_id", entityId},
                                    {"category", reason},
                                    {"text", content}};
    const Utils::Http::Pairs headers{{"Authorization", GameManager::SessionToken}};
    Utils::Http::Request(
        engine::Concat(GameManager::GatewayUrl, "/reports"),
        [callback = std::move(callback)](const std::string* body, const engine::HttpResponse* response) {
            // Without a response the status becomes 0, which matches neither 400 nor 409 and so
            // ends as Error. A body counts as Done before the status is looked at.
            const int status = response ? response->Status : 0;
            if (callback)
                callback(body            ? Response::Done
                         : status == 400 ? Response::BadRequest
                         : status == 409 ? Response::Conflict
                                         : Response::Error);
        },
        {.DisableCache = true, .Headers = &headers, .Fields = &fields, .Method = engine::HttpMethod::Post});
}

void SendReportSystem::ShowResult(Response response) {
    std::string_view text = T::_("내용을 접수하지 못했습니다. 통신 상태를 확인해 주세요.");
    if (response == Response::Done)
        text = T::_("신고를 접수했습니다.");
    else if (response == Response::BadRequest)
        text = T::_("신고 사유를 적어주세요.");
    else if (response == Response::Conflict)
        text = T::_("신고 횟수를 초과했습니다.");
    UIManager::SystemMsg(text, 4);
}
