#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/types/Reflected.h"

namespace engine {

struct Wait;

struct HttpHeader {
    std::string Name;
    std::string Value;
    REFLECTED
};
using HttpHeaders = std::vector<HttpHeader>;

// The value of the first header of that name, whatever its letter case; null when there is none.
const std::string* FindHeader(const HttpHeaders& headers, std::string_view name);

enum class HttpMethod { Get, Post, Delete };

enum class HttpState { Waiting, Running, Finished, Failed, Aborted, ConnectionTimedOut, TimedOut };

struct HttpResponse {
    int Status = 0;
    std::string Message;  // the server's words for the status
    HttpHeaders Headers;
    std::string Body;
    bool FromCache = false;  // the server confirmed that our copy is still good

    bool IsSuccess() const { return (Status >= 200 && Status < 300) || Status == 304; }
};

// How much of a body has arrived; counted by the thread that receives it.
struct HttpProgress {
    std::atomic<std::int64_t> Received = 0;
    std::atomic<std::int64_t> Expected = 0;

    // A packed body grows when it is unpacked, so the count may pass what was expected.
    float Fraction() const {
        return Expected > 0 ? std::min(1.0f, static_cast<float>(Received) / static_cast<float>(Expected)) : 0;
    }
};

// One request. Fill it in, hand it to the HttpClient, then listen to Done, look at it once per frame or wait for it in
// a timed routine. Main thread only.
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
public:
    // An address that cannot be one, as servers may name, ends the request with an error.
    explicit HttpRequest(std::string_view url, HttpMethod method = HttpMethod::Get);

    const std::string Url;
    const HttpMethod Method;
    HttpHeaders Headers;
    std::vector<std::pair<std::string, std::string>> Fields;  // of a form, which becomes the body
    std::string Body;                                         // as it stands, when there are no fields
    double Delay = 0;                                         // seconds before it is sent; it can be aborted meanwhile
    bool BypassesCache = false;           // neither takes the answer from the cache nor keeps it there
    double ConnectTimeout = 20;           // seconds
    double SilenceTimeout = 30;           // seconds without a single byte
    std::int64_t MostBytes = 32'000'000;  // a longer answer, as it is when unpacked, ends the request with an error

    // Raised once, whichever way the request ends. A listener whose owner is gone by then is skipped.
    Signal<HttpRequest&> Done;

    HttpState State() const { return _state; }
    bool IsDone() const { return _state != HttpState::Waiting && _state != HttpState::Running; }
    Wait Ended();  // co_await request->Ended();

    const HttpResponse* Response() const { return _response ? &*_response : nullptr; }  // null when none arrived
    const std::string& Error() const { return _error; }  // why it failed, in words; without the address
    std::string TakeBody();                              // the response is left without it
    const std::shared_ptr<HttpProgress>& Progress() const { return _progress; }

private:
    friend class HttpClient;

    HttpState _state = HttpState::Waiting;
    std::optional<HttpResponse> _response;
    std::string _error;
    std::shared_ptr<HttpProgress> _progress = std::make_shared<HttpProgress>();
};
}
