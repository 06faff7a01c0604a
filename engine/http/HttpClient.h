#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/http/HttpRequest.h"

namespace engine {

// Sends requests and ends them on the main thread. How they travel is up to the classes derived from it.
class HttpClient {
public:
    HttpClient() = default;
    virtual ~HttpClient();
    HttpClient(const HttpClient&) = delete;
    HttpClient& operator=(const HttpClient&) = delete;

    void Send(const std::shared_ptr<HttpRequest>& request);

    // Ends all open requests. Those who wait for them hear it in the next frame.
    void AbortAll();

protected:
    using Id = std::uint64_t;

    struct Result {
        HttpState State = HttpState::Finished;
        std::optional<HttpResponse> Response;
        std::string Error;
    };

    virtual void Start(Id id, const HttpRequest& request, std::shared_ptr<HttpProgress> progress) = 0;
    virtual void Stop(Id id) = 0;

    // From any thread.
    void SetRunning(Id id);
    void End(Id id, Result result);

private:
    void StartAt(double time, Id id);

    std::map<Id, std::shared_ptr<HttpRequest>> _open;
    Id _last = 0;
    const std::shared_ptr<HttpClient*> _self = std::make_shared<HttpClient*>(this);  // for results that come too late
};
}
