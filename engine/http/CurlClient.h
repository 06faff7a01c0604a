#pragma once

#include <cstdint>
#include <filesystem>

#include "engine/http/HttpClient.h"

namespace engine {

// Requests over the network, on a thread of their own.
class CurlClient : public HttpClient {
public:
    static constexpr std::uintmax_t MostCachedBytes = 200'000'000;

    CurlClient();  // without a cache
    explicit CurlClient(std::filesystem::path cacheFolder);
    ~CurlClient() override;

private:
    void Start(Id id, const HttpRequest& request, std::shared_ptr<HttpProgress> progress) override;
    void Stop(Id id) override;

    class Worker;
    std::unique_ptr<Worker> _worker;
};
}
