#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/http/HttpRequest.h"

namespace Utils {

// Requests to the gateway and the game's other web services, with the headers that they all carry. Each is sent once,
// as what changes something must be. Whoever wants to know something asks a Question.
class Http {
public:
    using Pairs = std::vector<std::pair<std::string, std::string>>;
    // The body is null when no answer came, when it was no success, and when it was a page for readers, as proxies put
    // in place of an answer.
    using Callback = std::function<void(const std::string* body, const engine::HttpResponse* response)>;

    struct Options {
        bool DisableCache = false;
        const Pairs* Headers = nullptr;  // in place of "Accept"; a default header that it names is left out
        const Pairs* Fields = nullptr;   // of a form
        engine::HttpMethod Method = engine::HttpMethod::Get;
        engine::Referable* Owner = nullptr;  // the callback ends with it
        double Delay = 0;                    // seconds before it is sent
    };

    // Already sent. The callback runs once, however it ends.
    static std::shared_ptr<engine::HttpRequest> Request(std::string_view url, Callback callback,
                                                        const Options& options);
    static std::shared_ptr<engine::HttpRequest> Request(std::string_view url, Callback callback) {
        return Request(url, std::move(callback), Options());
    }

    // Why the gateway refuses, in its own words for the player; empty when it has none.
    static std::string RefusalIn(const engine::HttpResponse& response);
};
}
