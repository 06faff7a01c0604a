/*
 * Hands out bundles by address and version, opening a kept file or fetching it over HTTP first.
 * Get returns a Download at once; opening happens on a worker, and the result goes back through
 * MainThread::Post to Download::End. That call publishes the bundle to Assets and marks the
 * download as done. Callers asking for a file that is still on its way share one Download, which
 * the cache itself holds only weakly.
 */
#include "engine/assets/DownloadCache.h"

#include <stdexcept>

#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/files/FolderLimit.h"
#include "engine/files/WholeFile.h"
#include "engine/files/ZipArchive.h"
#include "engine/http/HttpClient.h"
#include "engine/log/Log.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/threads/MainThread.h"
#include "engine/threads/Workers.h"

namespace engine {

namespace fs = std::filesystem;

namespace {
constexpr std::int64_t LargestBundle = 300'000'000;

// The bundle in a file of the cache; a broken one is removed, so that the next attempt fetches it anew.
std::shared_ptr<Bundle> OpenKept(const std::string& url, const fs::path& file) {
    try {
        MarkUsed(file);
        return std::make_shared<Bundle>(url, std::make_unique<ZipArchive>(file), file);
    } catch (const std::exception& error) {
        Log::Warning(Concat(url, ": no bundle: ", std::string_view(error.what())));
        std::error_code ignored;
        fs::remove(file, ignored);
        return nullptr;
    }
}

// Keeps a fetched bundle and opens it. Without room on the device it is used from memory.
std::shared_ptr<Bundle> KeepAndOpen(const std::string& url, const fs::path& file, const std::string& bytes) {
    try {
        ReplaceFile(file, bytes);
        // OpenKept catches what is wrong with the bundle itself, so broken content ends as null
        // here; only a std::system_error from writing leads on to the attempt from memory.
        return OpenKept(url, file);
    } catch (const std::system_error& error) {
        Log::Warning(Concat(url, " is not kept: ", std::string_view(error.what())));
    }
    try {
        return std::make_shared<Bundle>(url, std::make_unique<ZipArchive>(bytes));
    } catch (const std::exception& error) {
        Log::Warning(Concat(url, ": no bundle: ", std::string_view(error.what())));
        return nullptr;
    }
}
}

Wait Download::Ended() {
    // The condition holds the Download, so it lives on while somebody waits, even if the caller
    // drops it.
    return Until([download = shared_from_this()] { return download->IsDone(); });
}

float Download::Fraction() const {
    // A finished download gives 1 even after a failure; opening a kept file has no transfer and
    // gives 0 until done.
    return _isDone ? 1 : _progress ? _progress->Fraction() : 0;
}

void Download::End(std::shared_ptr<engine::Bundle> bundle) {
    // Assets keeps a weak pointer only; `_bundle` is what keeps the bundle open from here on.
    if (bundle)
        Assets::Add(bundle);
    _bundle = std::move(bundle);
    _isDone = true;
}

DownloadCache::DownloadCache(fs::path folder, HttpClient& http, Workers& workers)
    : _folder(std::move(folder)), _http(http), _workers(workers) {
    // The job captures the folder and the shared flag but not the cache, so it may finish after
    // the cache is gone. The flag is set by way of the main thread.
    _workers.Run([folder = _folder, isReady = _isReady] {
        LimitFolder(folder, MostBytes);
        MainThread::Post([isReady] { *isReady = true; });
    });
}

fs::path DownloadCache::FileOf(const std::string& url, const Hash128& version) const {
    // Both parts are hashes, so no character of the address reaches the file name, and two
    // versions of one address get two files.
    return _folder / Concat(Hash128::Of(url).Text(), "-", version.Text());
}

bool DownloadCache::Has(const std::string& url, const Hash128& version) const {
    std::error_code error;
    return fs::exists(FileOf(url, version), error);
}

std::shared_ptr<Download> DownloadCache::Get(const std::string& url, const Hash128& version) {
    const fs::path file = FileOf(url, version);
    std::erase_if(_downloads, [](const auto& known) { return known.second.expired(); });
    if (const auto known = _downloads.find(file); known != _downloads.end())
        if (auto running = known->second.lock(); running && !running->IsDone())
            return running;

    auto download = std::make_shared<Download>();
    _downloads[file] = download;
    const auto openOnWorker = [&workers = _workers, download](std::function<std::shared_ptr<Bundle>()> open) {
        workers.Run([download, open = std::move(open)]() mutable {
            // `open()` runs while the inner lambda is being made, thus on the worker; only End
            // waits for the main thread.
            MainThread::Post([download = std::move(download), bundle = open()] { download->End(bundle); });
        });
    };
    if (Has(url, version)) {
        openOnWorker([url, file] { return OpenKept(url, file); });
        return download;
    }

    const auto request = std::make_shared<HttpRequest>(url);
    request->BypassesCache = true;  // this is a cache itself
    request->MostBytes = LargestBundle;
    request->Done.Add([download, url, file, openOnWorker](HttpRequest& ended) {
        const HttpResponse* response = ended.Response();
        // The body sits in a shared_ptr because std::function copies its callable, and the
        // bundle's bytes should not be copied along.
        if (response && response->IsSuccess())
            return openOnWorker([url, file, bytes = std::make_shared<std::string>(ended.TakeBody())] {
                return KeepAndOpen(url, file, *bytes);
            });
        if (ended.State() != HttpState::Aborted)
            Log::Warning(response ? Concat(url, ": ", response->Status, " ", response->Message)
                                  : Concat(url, ": not downloaded: ", ended.Error()));
        // No response at all counts as a network error. A 404 sets only `_isMissing`, and a 500
        // sets neither.
        download->_hasNetworkError = !response;
        download->_isMissing = response && response->Status == 404;
        download->End(nullptr);
    });
    download->_progress = request->Progress();
    _http.Send(request);
    return download;
}
}
