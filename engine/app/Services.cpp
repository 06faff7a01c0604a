/*
 * Builds the set of services and makes it reachable through a pointer that does not own it: the
 * first constructor registers the set, the destructor withdraws it.
 */
#include "engine/app/Services.h"

#include <cassert>

#include "engine/assets/DownloadCache.h"
#include "engine/files/Files.h"
#include "engine/http/CurlClient.h"
#include "engine/settings/Settings.h"
#include "engine/threads/Workers.h"

namespace engine {

namespace {
Services* TheCurrent = nullptr;
}

Services::Services() {
    assert(!TheCurrent);
    TheCurrent = this;
}

// Delegating registers the set first; should a service throw below, the destructor still runs and
// clears the pointer.
Services::Services(const std::filesystem::path& data, const std::filesystem::path& cache) : Services() {
    Workers = std::make_unique<ThreadPool>();
    Settings = std::make_unique<engine::Settings>(data / "settings.json");
    Files = std::make_unique<engine::Files>(data / "files");
    Http = std::make_unique<CurlClient>(cache / "http");
    // Is handed Http and Workers, so both must exist by now.
    Downloads = std::make_unique<DownloadCache>(cache / "bundles", *Http, *Workers);
}

Services::~Services() {
    TheCurrent = nullptr;
}

Services& Services::Current() {
    assert(TheCurrent);
    return *TheCurrent;
}
}
