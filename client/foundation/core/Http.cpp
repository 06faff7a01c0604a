/*
 * Builds a request, sends it through the current HttpClient and turns its end into what the
 * callback receives. Request completes headers, fields and callback before it sends; when the
 * request is done, BodyOf decides whether there is a body worth passing on. RefusalIn serves the
 * opposite case and takes the message out of an unsuccessful response.
 */
#include "core/Http.h"

#include <rapidjson/document.h>

#include "core/Json.h"
#include "engine/app/Services.h"
#include "engine/http/HttpClient.h"
#include "engine/types/Json.h"
#include "text/LocalizeSystem.h"

namespace Utils {

namespace {
// The pointer leads into the response, so whoever wants the text for longer copies it.
const std::string* BodyOf(const engine::HttpRequest& request) {
    const engine::HttpResponse* response = request.Response();
    if (request.State() != engine::HttpState::Finished || !response || !response->IsSuccess())
        return nullptr;
    const std::string* type = engine::FindHeader(response->Headers, "Content-Type");
    // A response without a Content-Type keeps its body.
    return type && type->starts_with("text/html") ? nullptr : &response->Body;
}
}

std::shared_ptr<engine::HttpRequest> Http::Request(std::string_view url, Callback callback, const Options& options) {
    auto request = std::make_shared<engine::HttpRequest>(url, options.Method);
    const auto add = [&](std::string_view name, std::string value) {
        if (!engine::FindHeader(request->Headers, name))
            request->Headers.push_back({std::string(name), std::move(value)});
    };
    add("Accept-Encoding", "gzip");
    // The caller's headers go in before the defaults that follow, because `add` skips a name that
    // is already there: an Accept-Language given here wins over the locale's.
    if (options.Headers)
        for (const auto& [name, value] : *options.Headers)
            request->Headers.push_back({name, value});
    else
        add("Accept", "application/json");
    add("Accept-Language", LocalizeSystem::Locale);
    add("X-R7-System-Language", LocalizeSystem::SystemLocale());
    add("cache-control", "max-age=0");
    if (options.Fields)
        request->Fields = *options.Fields;
    request->BypassesCache = options.DisableCache;
    request->Delay = options.Delay;
    if (callback) {
        const auto answer = [callback = std::move(callback)](engine::HttpRequest& done) {
            callback(BodyOf(done), done.Response());
        };
        if (options.Owner)
            request->Done.Add(*options.Owner, answer);
        else
            request->Done.Add(answer);
    }
    engine::Services::Current().Http->Send(request);
    return request;
}

std::string Http::RefusalIn(const engine::HttpResponse& response) {
    if (response.IsSuccess())
        return {};
    try {
        const engine::JsonDocument reply(response.Body);
        // HasMember comes first because operator[] needs an existing member. Where "error" is not
        // an object, Get gives its default, an empty text.
        if (reply.Root().IsObject() && reply.Root().HasMember("error"))
            return JsonTreeExtensions::Get<std::string>(reply.Root()["error"], "message");
    } catch (const engine::JsonError&) {  // some other server between here and there has answered
    }
    return {};
}
}
