#include "core/Http.h"

#include "engine/app/Services.h"
#include "engine/http/HttpClient.h"
#include "engine/types/Json.h"
#include "text/LocalizeSystem.h"

namespace Utils {

std::shared_ptr<engine::HttpRequest> Http::Request(std::string_view url, Callback callback, const Options& options) {
    auto request = std::make_shared<engine::HttpRequest>(url, options.Method);
    const auto add = [&](std::string_view name, std::string value) {
        if (!engine::FindHeader(request->Headers, name))
            request->Headers.push_back({std::string(name), std::move(value)});
    };
    add("Accept-Encoding", "gzip");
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
    if (callback) {
        const auto answer = [callback = std::move(callback)](engine::HttpRequest& done) {
            bool isCached;
            callback(ProcessResult(done, isCached), done.Response());
        };
        if (options.Owner)
            request->Done.Add(*options.Owner, answer);
        else
            request->Done.Add(answer);
    }
    engine::Services::Current().Http->Send(request);
    return request;
}

bool Http::IsAnswer(const std::string* body, const engine::HttpResponse* response) {
    constexpr int NotFound = 404;
    return body || (response && response->Status == NotFound);
}

const std::string* Http::ProcessResult(const engine::HttpRequest& request, bool& isCached) {
    const engine::HttpResponse* response = request.Response();
    const bool isSuccess = request.State() == engine::HttpState::Finished && response && response->IsSuccess();
    isCached = isSuccess && response->FromCache;
    return isSuccess ? &response->Body : nullptr;
}

// Gateways are not agreed on how members are written.
bool Http::ReadRecord(const engine::Type& type, const std::string& body, void* record) {
    try {
        engine::ReadJson(type, engine::JsonDocument(body).Root(), record,
                         {.Keys = engine::JsonOptions::KeyStyle::AnyCase});
        return true;
    } catch (const std::exception&) {
        return false;
    }
}
}
