#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "engine/text/Hash128.h"

namespace engine {

class Bundle;
class HttpClient;
struct HttpProgress;
class Workers;
struct Wait;

// A bundle on its way from the device's storage or from its server.
class Download : public std::enable_shared_from_this<Download> {
public:
    bool IsDone() const { return _isDone; }
    Wait Ended();  // co_await download->Ended();
    float Fraction() const;

    // The transfer failed, as against an answer that holds no bundle.
    bool HasNetworkError() const { return _hasNetworkError; }
    bool IsMissing() const { return _isMissing; }  // the server says that there is none
    const std::shared_ptr<engine::Bundle>& Bundle() const {
        return _bundle;
    }  // null until done, and when there is none

private:
    friend class DownloadCache;

    void End(std::shared_ptr<engine::Bundle> bundle);

    std::shared_ptr<HttpProgress> _progress;  // of a transfer
    std::shared_ptr<engine::Bundle> _bundle;
    bool _hasNetworkError = false;
    bool _isMissing = false;
    bool _isDone = false;
};

// Bundles kept on the device, one copy for each address and version. Those unused for the longest time make room for
// others. What goes wrong is logged.
class DownloadCache {
public:
    static constexpr std::uintmax_t MostBytes = 4'000'000'000;

    DownloadCache(std::filesystem::path folder, HttpClient& http, Workers& workers);

    bool IsReady() const { return *_isReady; }
    bool Has(const std::string& url, const Hash128& version) const;

    // Opens the bundle, fetching it first if it is not here.
    std::shared_ptr<Download> Get(const std::string& url, const Hash128& version);

private:
    std::filesystem::path FileOf(const std::string& url, const Hash128& version) const;

    std::filesystem::path _folder;
    HttpClient& _http;
    Workers& _workers;
    std::shared_ptr<bool> _isReady = std::make_shared<bool>(false);
    std::map<std::filesystem::path, std::weak_ptr<Download>> _downloads;
};
}
