#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/http/HttpRequest.h"
#include "engine/types/Reflected.h"

namespace Utils {

// Requests to the gateway and the game's other web services, with the headers that they all carry.
class Http {
public:
    using Pairs = std::vector<std::pair<std::string, std::string>>;
    // Null when no answer came or it was no success.
    using Callback = std::function<void(const std::string* body, const engine::HttpResponse* response)>;

    struct Options {
        bool DisableCache = false;
        const Pairs* Headers = nullptr;  // in place of "Accept"; a default header that it names is left out
        const Pairs* Fields = nullptr;   // of a form
        engine::HttpMethod Method = engine::HttpMethod::Get;
        engine::Referable* Owner = nullptr;  // the callback ends with it
    };

    // Already sent. Either pass a callback, which runs once however it ends, or wait for it in a timed routine with
    // `co_await request->Ended()` and ask ProcessResult.
    static std::shared_ptr<engine::HttpRequest> Request(std::string_view url, Callback callback,
                                                        const Options& options);
    static std::shared_ptr<engine::HttpRequest> Request(std::string_view url, Callback callback = {}) {
        return Request(url, std::move(callback), Options());
    }

    // Whether the server has said what there is, be it nothing. Else it had trouble, and may know more next time.
    static bool IsAnswer(const std::string* body, const engine::HttpResponse* response);

    // The body of a success, else null.
    static const std::string* ProcessResult(const engine::HttpRequest& request, bool& isCached);

    // Reads the answer into a record; one that is missing or unreadable leaves it as it was made.
    template <class T>
    static std::shared_ptr<engine::HttpRequest> RequestYml(std::string_view url, std::function<void(T)> callback,
                                                           const Options& options) {
        return Request(
            url,
            [callback = std::move(callback)](const std::string* body, const engine::HttpResponse*) {
                T record{};
                if (body && !ReadRecord(T::Reflection, *body, &record))
                    record = {};
                if (callback)
                    callback(std::move(record));
            },
            options);
    }

private:
    static bool ReadRecord(const engine::Type& type, const std::string& body, void* record);
};
}
