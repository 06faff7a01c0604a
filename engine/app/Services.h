#pragma once

#include <filesystem>
#include <memory>

namespace engine {

class DownloadCache;
class Files;
class HttpClient;
class Settings;
class Workers;

// What the program has of the device and the network, reached from anywhere on the main thread. There is one set at a
// time; tests fill theirs with stand-ins.
struct Services {
    Services();
    // The player's settings and files live below `data`, what can be fetched again below `cache`.
    Services(const std::filesystem::path& data, const std::filesystem::path& cache);
    ~Services();
    Services(const Services&) = delete;
    Services& operator=(const Services&) = delete;

    static Services& Current();

    std::unique_ptr<engine::Workers> Workers;
    std::unique_ptr<engine::Settings> Settings;
    std::unique_ptr<engine::Files> Files;
    std::unique_ptr<HttpClient> Http;
    std::unique_ptr<DownloadCache> Downloads;
};
}
