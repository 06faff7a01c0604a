/*
 * Carries out HTTP requests on one network thread, several at a time, with libcurl's multi
 * interface. Starting copies the request into a transfer and queues it, stopping queues its id,
 * and both wake the thread. That takes the orders under a mutex and then drives the transfers
 * outside it, while callbacks collect headers and body. A finished transfer goes back to the
 * client as a result, on the network thread. With a cache, a GET may carry questions about the
 * kept answer, and a 304 is then answered with that copy.
 */
#include "engine/http/CurlClient.h"

#include <deque>
#include <mutex>
#include <thread>

#include <curl/curl.h>

#include "engine/http/HttpCache.h"

namespace engine {

namespace {
constexpr std::size_t MostAtOnce = 8;

// For blank text the search finds nothing, and npos + 1 wraps to 0, which leaves an empty view.
std::string_view TrimEnd(std::string_view text) {
    return text.substr(0, text.find_last_not_of(" \t\r\n") + 1);
}

// Names and values are escaped one by one, so that their own signs can't be taken for separators:
// a with "1 2" and b with "&" give a=1%202&b=%26.
std::string EncodeForm(const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string form;
    const auto append = [&](const std::string& text) {
        char* escaped = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
        form += escaped;
        curl_free(escaped);
    };
    for (const auto& [name, value] : fields) {
        if (!form.empty())
            form += '&';
        append(name);
        form += '=';
        append(value);
    }
    return form;
}

// What the network thread knows of a request: a copy, since the request itself belongs to the main thread.
struct Transfer {
    std::uint64_t Id;
    std::string Url;
    HttpMethod Method;
    HttpHeaders Headers;
    std::string Body;
    bool UsesCache;
    double ConnectTimeout;
    double SilenceTimeout;
    std::int64_t MostBytes;

    std::shared_ptr<HttpProgress> Progress;

    std::optional<HttpResponse> Cached;
    HttpResponse Response;
    // The library keeps pointers to this buffer, the body and the transfer itself. That is why
    // transfers live behind a unique_ptr: they stay in place while the lists that hold them
    // change.
    char Error[CURL_ERROR_SIZE] = "";
    CURL* Curl = nullptr;
    curl_slist* CurlHeaders = nullptr;

    // The handle goes before the header list that it uses. Both are still null in a transfer that
    // was never begun, which the library accepts. A running one must have left the multi handle
    // before.
    ~Transfer() {
        curl_easy_cleanup(Curl);
        curl_slist_free_all(CurlHeaders);
    }
};

std::size_t OnHeader(const char* data, std::size_t, std::size_t size, void* user) {
    HttpResponse& response = static_cast<Transfer*>(user)->Response;
    const std::string_view line = TrimEnd({data, size});
    if (line.starts_with("HTTP/")) {  // a redirect's answer is followed by another
        response = {};
        // In "HTTP/1.1 404 Not Found" the blanks are at 8 and 12, and the message follows the
        // second. "HTTP/2 200" has no second one: the last character stands in for it, and the
        // message is empty.
        const std::size_t status = std::min(line.find(' '), line.size());
        const std::size_t message = std::min(line.find(' ', status + 1), line.size() - 1);
        response.Message = line.substr(message + 1);
    } else if (const std::size_t colon = line.find(':'); colon != std::string_view::npos) {
        const std::size_t value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
        response.Headers.push_back({std::string(line.substr(0, colon)), std::string(line.substr(value))});
    }
    return size;
}

std::size_t OnBody(const char* data, std::size_t, std::size_t size, void* user) {
    Transfer& transfer = *static_cast<Transfer*>(user);
    // Asked with the first bytes, when the headers are complete. The library tells -1 if the
    // server gave no length.
    if (transfer.Response.Body.empty()) {
        curl_off_t expected = 0;
        curl_easy_getinfo(transfer.Curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
        transfer.Progress->Expected = expected;
    }
    // The library unpacks gzip before it calls this, so the limit holds for the unpacked size.
    // Refusing the bytes ends the transfer with CURLE_WRITE_ERROR, which End words as an answer
    // that is too long.
    transfer.Progress->Received += static_cast<std::int64_t>(size);
    if (transfer.Progress->Received > transfer.MostBytes)
        return CURL_WRITEFUNC_ERROR;
    transfer.Response.Body.append(data, size);
    return size;
}

void SetUp(Transfer& transfer) {
    CURL* curl = transfer.Curl = curl_easy_init();
    // The library reads the argument as the type that the option stands for, without a conversion,
    // so numbers must come as long or curl_off_t. Hence the casts and the 1L.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, transfer.Url.c_str());
    set(CURLOPT_PRIVATE, &transfer);
    set(CURLOPT_ERRORBUFFER, transfer.Error);
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "gzip");
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(transfer.ConnectTimeout * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(transfer.SilenceTimeout));

    if (transfer.Method == HttpMethod::Post)
        set(CURLOPT_POST, 1L);
    // A POST without a body still needs this, or the library would wait for one from its read
    // callback. The size is given because a body may contain zero bytes. The text isn't copied and
    // must live as long as the transfer.
    if (transfer.Method == HttpMethod::Post || !transfer.Body.empty()) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer.Body.size()));
        set(CURLOPT_POSTFIELDS, transfer.Body.c_str());
    }
    // Replaces just the word in the request, which a body would otherwise have turned into POST.
    if (transfer.Method == HttpMethod::Delete)
        set(CURLOPT_CUSTOMREQUEST, "DELETE");

    const auto add = [&](const std::string& name, const std::string& value) {
        // The library drops a header without a value unless it ends in a semicolon.
        const std::string line = value.empty() ? name + ";" : name + ": " + value;
        transfer.CurlHeaders = curl_slist_append(transfer.CurlHeaders, line.c_str());
    };
    for (const HttpHeader& header : transfer.Headers)
        add(header.Name, header.Value);
    // The library adds headers of its own, unless these are named without a value.
    transfer.CurlHeaders = curl_slist_append(transfer.CurlHeaders, "Expect:");
    if (!FindHeader(transfer.Headers, "Accept"))
        transfer.CurlHeaders = curl_slist_append(transfer.CurlHeaders, "Accept:");
    set(CURLOPT_HTTPHEADER, transfer.CurlHeaders);
}
}

// Owns the network thread and the multi handle. Apart from curl_multi_wakeup, which may be called
// from any thread, the handle is used on that thread alone until it has been joined.
class CurlClient::Worker {
public:
    Worker(CurlClient& client, std::optional<HttpCache> cache) : _client(client), _cache(std::move(cache)) {}
    // The thread is joined before anything is taken down. Then the running transfers leave the
    // multi handle, are destroyed, and the handle goes last. The client gets no End for them.
    ~Worker() {
        {
            std::lock_guard lock(_mutex);
            _isClosing = true;
        }
        curl_multi_wakeup(_multi);
        _thread.join();
        for (const auto& transfer : _running)
            curl_multi_remove_handle(_multi, transfer->Curl);
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    // A wake-up that comes while the thread isn't polling lets its next poll return at once, so an
    // order given in between doesn't wait for the timeout.
    void Start(std::unique_ptr<Transfer> transfer) {
        {
            std::lock_guard lock(_mutex);
            _waiting.push_back(std::move(transfer));
        }
        curl_multi_wakeup(_multi);
    }
    // Only notes the wish. If the transfer ends before the thread sees it, the id matches nothing
    // and the client still gets its End.
    void Stop(Id id) {
        {
            std::lock_guard lock(_mutex);
            _stopped.push_back(id);
        }
        curl_multi_wakeup(_multi);
    }

private:
    void Run() {
        while (TakeOrders()) {
            int count = 0;
            curl_multi_perform(_multi, &count);
            // The message is no longer valid once its handle is removed, so End gets the two
            // values out of it, not the message.
            while (const CURLMsg* message = curl_multi_info_read(_multi, &count))
                if (message->msg == CURLMSG_DONE)
                    End(message->easy_handle, message->data.result);
            // A place has become free while others wait: goes round at once instead of sleeping
            // for up to a second.
            if (_running.size() < MostAtOnce && HasWaiting())
                continue;
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }

    bool HasWaiting() {
        std::lock_guard lock(_mutex);
        return !_waiting.empty();
    }

    // Starts and stops what the main thread asked for; false when it is time to go.
    bool TakeOrders() {
        // Collected under the lock but begun after it, so that Start and Stop don't have to wait
        // for the cache.
        std::vector<std::unique_ptr<Transfer>> starting;
        {
            std::lock_guard lock(_mutex);
            if (_isClosing)
                return false;
            for (const Id id : _stopped) {
                std::erase_if(_waiting, [&](const auto& transfer) { return transfer->Id == id; });
                // The handle must be removed before the erasure destroys the transfer, and with it
                // the handle.
                std::erase_if(_running, [&](const auto& transfer) {
                    if (transfer->Id == id)
                        curl_multi_remove_handle(_multi, transfer->Curl);
                    return transfer->Id == id;
                });
            }
            _stopped.clear();
            // With 6 running and 5 waiting, 2 move over and 3 stay.
            while (!_waiting.empty() && _running.size() + starting.size() < MostAtOnce) {
                starting.push_back(std::move(_waiting.front()));
                _waiting.pop_front();
            }
        }
        for (auto& transfer : starting)
            Begin(std::move(transfer));
        return true;
    }

    void Begin(std::unique_ptr<Transfer> transfer) {
        if (_cache && transfer->UsesCache)
            if (auto kept = _cache->Find(transfer->Url, transfer->Headers)) {
                transfer->Headers.insert(transfer->Headers.end(), kept->Questions.begin(), kept->Questions.end());
                transfer->Cached = std::move(kept->Response);
            }
        SetUp(*transfer);
        curl_multi_add_handle(_multi, transfer->Curl);
        _client.SetRunning(transfer->Id);
        _running.push_back(std::move(transfer));
    }

    void End(CURL* curl, CURLcode code) {
        const auto found =
            std::find_if(_running.begin(), _running.end(), [&](const auto& t) { return t->Curl == curl; });
        // Keeps the transfer alive to the end of this method: its handle is still asked for
        // details and must be removed before it is destroyed.
        const std::unique_ptr<Transfer> transfer = std::move(*found);
        _running.erase(found);

        Result result;
        // An answer such as 404 comes here too, as the library isn't told to treat it as an error.
        if (code == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
            transfer->Response.Status = status ? static_cast<int>(status) : 200;  // a local file has none
            // Looks at the library's own status, which is 0 for a local file, so such files don't
            // get into the cache.
            if (status == 304 && transfer->Cached)
                transfer->Response = std::move(*transfer->Cached);
            else if (status == 200 && _cache && transfer->UsesCache)
                _cache->Keep(transfer->Url, transfer->Headers, transfer->Response);
            result.Response = std::move(transfer->Response);
        } else {
            // This time stays zero until the connection is ready for the request, which tells the
            // two kinds of timeout apart.
            curl_off_t connected = 0;
            curl_easy_getinfo(curl, CURLINFO_PRETRANSFER_TIME_T, &connected);
            result.State = code != CURLE_OPERATION_TIMEDOUT ? HttpState::Failed
                           : connected == 0                 ? HttpState::ConnectionTimedOut
                                                            : HttpState::TimedOut;
            result.Error = code == CURLE_WRITE_ERROR ? "the answer is too long"
                           : transfer->Error[0]      ? transfer->Error
                                                     : curl_easy_strerror(code);
        }
        curl_multi_remove_handle(_multi, curl);
        _client.End(transfer->Id, std::move(result));
    }

    CurlClient& _client;
    const std::optional<HttpCache> _cache;
    CURLM* const _multi = curl_multi_init();
    // Needs no lock: the network thread alone uses it until the destructor has joined that thread.
    std::vector<std::unique_ptr<Transfer>> _running;

    std::mutex _mutex;  // for what follows
    std::deque<std::unique_ptr<Transfer>> _waiting;
    std::vector<Id> _stopped;
    bool _isClosing = false;

    // Must stay the last member: the thread starts here and uses all the others at once.
    std::thread _thread{&Worker::Run, this};
};

// The thread may start before the client is complete, but it calls the client just for transfers,
// and these come through Start.
CurlClient::CurlClient() : _worker(std::make_unique<Worker>(*this, std::nullopt)) {}

CurlClient::CurlClient(std::filesystem::path cacheFolder)
    : _worker(std::make_unique<Worker>(*this, HttpCache(std::move(cacheFolder), MostCachedBytes))) {}

CurlClient::~CurlClient() = default;

void CurlClient::Start(Id id, const HttpRequest& request, std::shared_ptr<HttpProgress> progress) {
    auto transfer = std::make_unique<Transfer>();
    transfer->Id = id;
    transfer->Url = request.Url;
    transfer->Method = request.Method;
    transfer->Headers = request.Headers;
    // Form fields take precedence over a body.
    transfer->Body = request.Fields.empty() ? request.Body : EncodeForm(request.Fields);
    transfer->UsesCache = request.Method == HttpMethod::Get && !request.BypassesCache;
    transfer->ConnectTimeout = request.ConnectTimeout;
    transfer->SilenceTimeout = request.SilenceTimeout;
    transfer->MostBytes = request.MostBytes;
    transfer->Progress = std::move(progress);
    _worker->Start(std::move(transfer));
}

void CurlClient::Stop(Id id) {
    _worker->Stop(id);
}
}
