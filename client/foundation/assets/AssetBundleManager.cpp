/*
 * Downloads bundle files, opens them together with what they depend on, and hands out assets by
 * path, turning to those that come with the program when no bundle item is known. Initialize reads
 * the index and the preload bundle, and items are found only after both have succeeded.
 * RequestAsset answers at once if it can; otherwise the request waits in _itemToLoad, which
 * OnFrame goes through. Requests and download runs share the status of each file, so a file is not
 * fetched twice at the same time. Whoever closes a file also has to clear the loads of its items.
 */
#include "assets/AssetBundleManager.h"

#include <algorithm>
#include <utility>

#include "assets/AnimationClipResource.h"
#include "assets/AssetBundleInfo.h"
#include "core/Question.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/assets/AssetLoad.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/DownloadCache.h"
#include "engine/log/Guarded.h"
#include "engine/log/Log.h"
#include "engine/log/Missing.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/threads/Workers.h"
#include "engine/types/Json.h"

using engine::AssetLoad;
using engine::AssetType;
using engine::Concat;
using Info = AssetBundleItemInfo;

// A file of the index and how far it has come. Loading covers the fetch and the whole time the
// file is open, so Bundle tells the two apart. Failed lasts until TryLoadBundleFile has reported
// it once.
struct AssetBundleFile {
    enum class Status { None, Loading, Failed };  // an open one stays in Loading

    std::string Name;
    engine::Hash128 Hash;
    std::string Crc;
    int Size = 0;
    int Priority = 0;
    // Weak, because files that need each other would otherwise keep each other alive after the
    // list is dropped.
    std::vector<std::weak_ptr<AssetBundleFile>> Dependencies;  // open before it
    bool Queued = false;                                       // somebody wants it open
    std::shared_ptr<engine::Bundle> Bundle;
    Status CurrentStatus = Status::None;
    bool IsBeingOpened = false;  // dependencies may lead in a circle

    // Back to None, so that the next TryLoadBundleFile fetches it again. The loads of its items
    // are not touched here; UnloadAsset and ClearAll clear them.
    void Close() {
        Bundle = nullptr;
        CurrentStatus = Status::None;
    }
};

// An asset, with the loads of it that have begun.
struct AssetBundleItem {
    std::string Name;  // in its bundle
    std::shared_ptr<AssetBundleFile> Parent;
    std::vector<std::pair<const AssetType*, std::shared_ptr<AssetLoad>>> Loads;
};

// What somebody waits for. All who want the same asset of the same type wait together.
struct AssetBundleManager::ItemToLoad {
    std::shared_ptr<AssetBundleItem> Item;  // null for an asset that comes with the program
    const AssetType* ReqType;
    std::shared_ptr<AssetLoad> Load;
    std::vector<Callback> Finished;
    // Failures so far; back to 0 when somebody else asks for the same asset.
    int RetryCount = 0;
    std::string Path;
    engine::StackTrace Asker;  // for something that may be missing

    void Answer(const engine::AnyAsset& asset) const { engine::CallAll(Finished, asset); }
};

// One pass over a list of files. The routine holds it together with _run, so it still sees
// IsWanted turn false after _run has been cleared.
struct AssetBundleManager::DownloadRun {
    std::vector<File> Files;
    bool AllowsMobileData = false;
    OnProgress Progress;
    OnDetail Detail;
    OnComplete Complete;
    OnFilter Filter;
    bool IsWanted = true;
};

namespace {
// A request outlives one failure and ends with the second: the count goes to 1, which is not above
// 1, and then to 2.
constexpr int MaxRetryCount = 1;
constexpr float InternetCheckWaitTime = 2;
constexpr std::string_view MaleClips = "Models/PC/Male/_Anim/m_reference_clips.asset";
constexpr std::string_view FemaleClips = "Models/PC/Female/_Anim/f_reference_clips.asset";

bool IsPrerequsite(const AssetBundleFile& file) {
    return file.Priority > AssetBundleManager::PrerequsitePriority;
}

engine::DownloadCache& Cache() {
    return *engine::Services::Current().Downloads;
}

AssetBundleInfoHolder ReadIndex(const std::string& text) {
    AssetBundleInfoHolder info;
    engine::ReadJson(AssetBundleInfoHolder::Reflection, engine::JsonDocument(text).Root(), &info,
                     {.Keys = engine::JsonOptions::KeyStyle::AsNamed});
    return info;
}
}

std::shared_ptr<AssetBundleItem> AssetBundleManager::FindItem(std::string_view assetPath) const {
    // With any status but Succeed nothing is found, so while the index is loading or after
    // ClearAll a request goes to the assets that come with the program.
    const auto* found = _status == Status::Succeed ? _items.Find(Info::GetUniqueName(assetPath)) : nullptr;
    return found ? *found : nullptr;
}

// Needs an open bundle, so call it only after TryLoadBundleFile has returned Complete. There is
// one load for each type, compared by address, and all who ask for that type share it.
std::shared_ptr<AssetLoad> AssetBundleManager::LoadOf(AssetBundleItem& item, const AssetType& type) {
    for (const auto& [known, load] : item.Loads)
        if (known == &type)
            return load;
    auto load = item.Parent->Bundle->Load(*engine::Services::Current().Workers, item.Name, type);
    item.Loads.emplace_back(&type, load);
    return load;
}

bool AssetBundleManager::RequestAsset(std::string_view assetPath, const AssetType& type, Callback callback,
                                      bool immediately) {
    // An empty path or a missing manager is the only case that returns false, and the callback
    // still hears of it, with an empty asset. True does not promise that the asset exists.
    AssetBundleManager* manager = assetPath.empty() ? nullptr : Instance();
    if (!manager) {
        callback({});
        return false;
    }
    const auto item = manager->FindItem(assetPath);
    // A damaged bundle still counts as open. Closing it here makes TryLoadBundleFile below fetch
    // it again.
    if (item && item->Parent->Bundle && item->Parent->Bundle->IsDamaged())
        UnloadAsset(assetPath);
    std::shared_ptr<AssetLoad> load;
    // The path is copied for the worker, but the type is held by reference and has to outlive the
    // load.
    if (!item)
        load = AssetLoad::Start(*engine::Services::Current().Workers,
                                [path = std::string(assetPath), &type] { return engine::Assets::Load(path, type); });
    else if (manager->TryLoadBundleFile(item->Parent) == LoadStatus::Complete)
        load = manager->LoadOf(*item, type);
    // `immediately` finishes a load that is still under way, but it can't hurry a bundle: until
    // that is open, load is null and the request has to wait like the others.
    if (load && (immediately || load->IsDone())) {
        const engine::AnyAsset asset = load->Finish();
        if (!asset && !item)
            engine::Log::Missing(type.Name, assetPath);
        callback(asset);
        return true;
    }

    auto& waiting = manager->_itemToLoad;
    // Only bundle assets are joined. One that comes with the program has no item to compare, so
    // each request for it gets an entry of its own.
    const auto same = std::ranges::find_if(
        waiting, [&](const auto& other) { return item && other->Item == item && other->ReqType == &type; });
    if (same == waiting.end()) {
        // The load is kept only for an asset without an item. For the others OnFrame gets it from
        // LoadOf once their bundle is open.
        waiting.push_back(std::make_shared<ItemToLoad>(ItemToLoad{item, &type, item ? nullptr : load}));
        waiting.back()->Path = assetPath;
        // Taken now, because the caller is no longer on the stack when OnFrame finds the asset
        // missing.
        if (!item)
            waiting.back()->Asker = engine::StackTrace::Here();
        waiting.back()->Finished.push_back(std::move(callback));
        return true;
    }
    (*same)->Finished.push_back(std::move(callback));
    (*same)->RetryCount = 0;
    return true;
}

// Those whose wait is over leave the list before they hear of it: what they ask for then waits for the next frame. A
// bundle that can't be had counts against all who wait for it.
void AssetBundleManager::OnFrame() {
    if (_itemToLoad.empty())
        return;
    std::vector<std::pair<std::shared_ptr<ItemToLoad>, engine::AnyAsset>> ended;
    std::vector<std::pair<AssetBundleFile*, LoadStatus>> opened;
    std::vector<std::string> damaged;
    // Asks for a file once in a frame and remembers the answer. TryLoadBundleFile resets a failure
    // as it reports it, so asking again for the next request would begin a new fetch and hide the
    // failure from that request.
    const auto open = [&](const File& file) {
        for (const auto& [known, status] : opened)
            if (known == file.get())
                return status;
        return opened.emplace_back(file.get(), TryLoadBundleFile(file)).second;
    };
    // From the newest to the oldest; requests that end in the same frame are answered in this
    // order too.
    for (auto request = _itemToLoad.rbegin(); request != _itemToLoad.rend(); ++request) {
        ItemToLoad& wanted = **request;
        if (wanted.Item) {
            const LoadStatus status = open(wanted.Item->Parent);
            if (status == LoadStatus::Complete)
                wanted.Load = LoadOf(*wanted.Item, *wanted.ReqType);
            else if (status == LoadStatus::Failed && ++wanted.RetryCount > MaxRetryCount)
                ended.emplace_back(*request, engine::AnyAsset());
        }
        if (!wanted.Load || !wanted.Load->IsDone())
            continue;
        // Its bundle may have been closed for the same reason by somebody else.
        const auto bundle = wanted.Item ? wanted.Item->Parent->Bundle : nullptr;
        // An empty result from an intact bundle is final, since another fetch would bring the
        // same. Only a closed or damaged bundle is worth another try.
        if (wanted.Item && !wanted.Load->Result() && (!bundle || bundle->IsDamaged()) &&
            ++wanted.RetryCount <= MaxRetryCount) {
            damaged.push_back(wanted.Path);
            wanted.Load = nullptr;
        } else {
            ended.emplace_back(*request, wanted.Load->Result());
        }
    }
    // Done after the loop, because `open` remembers the file as Complete: if it were closed in
    // between, LoadOf would use a null bundle for the next request that shares it.
    for (const std::string& path : damaged)
        UnloadAsset(path);  // with its bundle, which is fetched again
    for (const auto& [request, asset] : ended)
        std::erase(_itemToLoad, request);
    for (const auto& [request, asset] : ended) {
        if (!asset && !request->Item)
            engine::Log::Missing(request->ReqType->Name, request->Path, request->Asker);
        request->Answer(asset);
    }
}

bool AssetBundleManager::Contains(std::string_view assetPath) {
    // Tells that an asset is known, not that its bundle is on the device.
    return (HasInstance() && Instance()->FindItem(assetPath)) || engine::Assets::Has(assetPath);
}

void AssetBundleManager::UnloadAsset(std::string_view assetPath) {
    if (const auto item = HasInstance() ? Instance()->FindItem(assetPath) : nullptr; item && item->Parent->Bundle) {
        item->Parent->Close();
        // Closes more than the one asset: everything from this bundle loses its loads, or LoadOf
        // would go on giving out results of the closed bundle.
        for (const auto& [name, other] : Instance()->_items)
            if (other->Parent == item->Parent)
                other->Loads.clear();
    }
    engine::Assets::DropUnused();
}

void AssetBundleManager::ClearRequests() {
    // The list is emptied first, so a callback that asks for another asset adds to the new list
    // and not to the one being walked.
    const auto requests = std::exchange(_itemToLoad, {});
    for (auto request = requests.rbegin(); request != requests.rend(); ++request)
        (*request)->Answer({});
}

void AssetBundleManager::ClearAll() {
    // Unlike ClearRequests, this calls nobody back. The requests are held until the method ends,
    // so what their callbacks own is released only after the state is reset.
    const auto forgotten = std::exchange(_itemToLoad, {});
    // Has to let go of _run, because the routine that would do so is stopped next, and Start
    // refuses a new run while one is set.
    StopBackgroundDownloading();
    StopAllRoutines();
    for (const auto& [name, item] : _items)
        item->Loads.clear();
    // Comes after the routines are stopped: a fetch that was cut off leaves its file in Loading,
    // and without Close nobody would begin it again.
    for (const File& file : _files) {
        file->Queued = false;
        file->Close();
    }
    UnloadPlayerClips();
    // Only a list that was in full use can be taken up again; Initialize then checks whether it
    // still holds.
    _status = _status == Status::Succeed ? Status::Reconnect : Status::None;
}

void AssetBundleManager::Initialize(std::string_view infoHolderPath, std::string_view urlRoot) {
    // Asking again for the same index while it loads or is in use does nothing. After a failure or
    // ClearAll the same path is read anew.
    const bool isBusy = _status == Status::LoadInfo || _status == Status::LoadPreload || _status == Status::Succeed;
    if (isBusy && infoHolderPath == _prevInfoHolderPath)
        return;
    if (infoHolderPath.empty() || urlRoot.empty()) {
        _status = Status::Failed;
        return;
    }
    _assetBundleLoadPath = urlRoot;
    // Worked out before _prevInfoHolderPath is overwritten, as the comparison needs the earlier
    // path.
    const bool canStay = infoHolderPath == _prevInfoHolderPath && _status == Status::Reconnect;
    _prevInfoHolderPath = infoHolderPath;
    StartRoutine(LoadInfo(_prevInfoHolderPath, canStay));
}

// A list that has not changed since stays as it is.
engine::Routine AssetBundleManager::LoadInfo(std::string url, bool canStay) {
    try {
        // After a failure the index is asked for without the cache, so that a bad copy kept there
        // is not read again.
        const bool hadFailed = std::exchange(_status, Status::LoadInfo) == Status::Failed;
        const auto info = std::make_shared<AssetBundleInfoHolder>();
        const auto read = [info](const engine::HttpResponse& response) {
            *info = ReadIndex(response.Body);
            if (info->FileList.empty())
                throw engine::JsonError("no bundles");
        };
        const auto index =
            Utils::Question::Ask(url, read, {}, {.Request = {.DisableCache = hadFailed}, .MustExist = true});
        co_await index->Ended();
        if (index->Result() != Utils::Question::Outcome::Read) {
            _status = Status::Failed;
            co_return;
        }
        // ClearAll closes the files but keeps the lists and the preload bundle, so an index that
        // came from the cache leaves nothing to build.
        if (canStay && index->Response()->FromCache) {
            _status = Status::Succeed;
            co_return;
        }
        _preloadHash = engine::Hash128::Parse(info->PreloadHash).value_or(engine::Hash128());
        _preloadCrc = info->PreloadCrc;
        // Files go first, since BuildItems looks up the file of each item by name.
        BuildFiles(*info);
        BuildItems(*info);
        co_await LoadPreload();
    } catch (...) {
        engine::Log::CurrentException("The list of bundles can't be used");
        _status = Status::Failed;
    }
}

engine::Routine AssetBundleManager::LoadPreload() {
    _status = Status::LoadPreload;
    _preloadBundle = nullptr;
    std::shared_ptr<engine::Download> download;
    co_await Fetch(Info::GetCrcName(Info::PreloadName, _preloadCrc, _assetBundleLoadPath), _preloadHash, {}, download);
    _preloadBundle = download->Bundle();
    _status = _preloadBundle ? Status::Succeed : Status::Failed;
}

// One that doesn't come, or comes broken, is asked for again like everything else.
engine::Routine AssetBundleManager::Fetch(std::string url, engine::Hash128 version, OnDetail progress,
                                          std::shared_ptr<engine::Download>& download) {
    // Ends with a bundle, with word that the file is missing, or after MostTries attempts, with a
    // pause between them. `download` refers to a variable of the calling routine, which therefore
    // has to await this one.
    for (int tries = 1;; ++tries) {
        download = Cache().Get(url, version);
        while (!download->IsDone()) {
            if (progress)
                progress(download->Fraction());
            co_await engine::NextFrame();
        }
        if (download->Bundle() || download->IsMissing() || tries == Utils::Question::MostTries)
            co_return;
        co_await engine::Seconds(static_cast<float>(Utils::Question::PauseAfter(tries)));
    }
}

void AssetBundleManager::BuildFiles(const AssetBundleInfoHolder& info) {
    UnloadPlayerClips();
    _files.clear();
    _filesByName = {};
    std::vector<std::pair<File, const AssetBundleFileInfo*>> built;
    for (const AssetBundleFileInfo& entry : info.FileList) {
        const auto hash = engine::Hash128::Parse(entry.Hash);
        // A bad entry costs only itself, not the whole index. Of two entries with the same name
        // the first one stays.
        if (entry.Name.empty() || !hash || _filesByName.Contains(entry.Name)) {
            engine::Log::Warning(Concat("The list of bundles has an entry that can't be used: ", entry.Name));
            continue;
        }
        auto file = std::make_shared<AssetBundleFile>();
        file->Name = entry.Name;
        file->Hash = *hash;
        file->Crc = entry.Crc;
        file->Size = entry.Size;
        file->Priority = entry.Priority;
        _filesByName[entry.Name] = file;
        _files.push_back(file);
        built.emplace_back(file, &entry);
    }
    // A second pass, because an entry may depend on one that comes later in the list.
    for (const auto& [file, entry] : built)
        for (const std::string& name : entry->Dependencies)
            if (const File* needed = _filesByName.Find(name))
                file->Dependencies.emplace_back(*needed);
            else
                engine::Log::Warning(Concat(file->Name, " needs ", name, ", which is not in the list of bundles"));
}

void AssetBundleManager::BuildItems(const AssetBundleInfoHolder& info) {
    _items = {};
    for (const AssetBundleItemInfo& entry : info.ItemList) {
        // With SavePerDirectory, "models$a.prefab.bundle" is looked up as "models.bundle";
        // otherwise the file has the same name as the item.
        const File* file =
            _filesByName.Find(entry.SavePerDirectory ? Info::GetParentName(entry.Name) : std::string(entry.Name));
        // An item without a usable file is left out, so a request for it turns to the assets that
        // come with the program.
        if (!file)
            continue;
        auto item = std::make_shared<AssetBundleItem>();
        item->Name = Info::GetAssetName(entry.Name);
        item->Parent = *file;
        _items[entry.Name] = std::move(item);
    }
}

std::string AssetBundleManager::UrlOf(std::string_view fileName) const {
    return engine::Concat(_assetBundleLoadPath, fileName);
}

std::string AssetBundleManager::UrlOf(const AssetBundleFile& file) const {
    return Info::GetCrcName(file.Name, file.Crc, _assetBundleLoadPath);
}

// On the device; or open, where the device has no room to keep it.
bool AssetBundleManager::IsFetched(const AssetBundleFile& file) const {
    return file.Bundle || Cache().Has(UrlOf(file), file.Hash);
}

// All that it needs is fetched side by side, itself only when that is open.
AssetBundleManager::LoadStatus AssetBundleManager::TryLoadBundleFile(const File& file) {
    using FileStatus = AssetBundleFile::Status;
    // Tells a download run that is fetching this file at the moment to leave it open when it is
    // done.
    file->Queued = true;
    // If A needs B and B needs A, the call for B skips A, which is marked, and the recursion ends.
    file->IsBeingOpened = true;
    // Failed outweighs Wait. The loop goes on after either, so every dependency gets its fetch
    // started in the same call.
    LoadStatus needed = LoadStatus::Complete;
    for (const auto& dependency : file->Dependencies)
        if (const File other = dependency.lock(); other && !other->IsBeingOpened)
            if (const LoadStatus status = TryLoadBundleFile(other);
                needed != LoadStatus::Failed && status != LoadStatus::Complete)
                needed = status;
    file->IsBeingOpened = false;
    if (needed != LoadStatus::Complete)
        return needed;
    // A failure is reported once and then forgotten, so the next call fetches again. The second
    // try of a request in OnFrame rests on this.
    if (file->CurrentStatus == FileStatus::Failed) {
        file->CurrentStatus = FileStatus::None;
        return LoadStatus::Failed;
    }
    if (file->CurrentStatus == FileStatus::None)
        StartRoutine(CoLoadFile(file, {}, false));
    return file->Bundle ? LoadStatus::Complete : LoadStatus::Wait;
}

engine::Routine AssetBundleManager::CoLoadFile(File file, OnDetail progress, bool isPreload) {
    if (file->CurrentStatus == AssetBundleFile::Status::Loading)
        co_return;  // somebody else fetches it
    file->CurrentStatus = AssetBundleFile::Status::Loading;
    std::shared_ptr<engine::Download> download;
    co_await Fetch(UrlOf(*file), file->Hash, std::move(progress), download);
    // False only for a bundle that did come but that the cache could not keep.
    const bool isKept = !download->Bundle() || Cache().Has(UrlOf(*file), file->Hash);
    // Queued is read after the fetch, so a request made meanwhile keeps the file open. Without a
    // network error, a file that did not come ends as None too, which lets Download pass over it.
    // A bundle that could not be kept stays open, since closing it would lose it.
    if (isPreload && !file->Queued && !download->HasNetworkError() && isKept)
        file->CurrentStatus = AssetBundleFile::Status::None;  // it stays on the device, closed
    else if (!download->Bundle())
        file->CurrentStatus = AssetBundleFile::Status::Failed;
    else
        file->Bundle = download->Bundle();
}

int AssetBundleManager::PrerequsitesCount() const {
    return static_cast<int>(std::ranges::count_if(_files, [](const File& file) { return IsPrerequsite(*file); }));
}

void AssetBundleManager::StartPrerequisiteLoading(OnProgress progress, OnDetail detail, OnComplete complete,
                                                  OnFilter filter) {
    DownloadRun run{{}, true, std::move(progress), std::move(detail), std::move(complete), std::move(filter)};
    // Keeps the order of the index; only the background run sorts by priority.
    std::ranges::copy_if(_files, std::back_inserter(run.Files), [](const File& file) { return IsPrerequsite(*file); });
    Start(std::move(run));
}

void AssetBundleManager::StartBackgroundDownloading(OnProgress progress, OnDetail detail, OnComplete complete) {
    DownloadRun run{_files, false, std::move(progress), std::move(detail), std::move(complete), {}};
    // Stable, so files of equal priority stay in the order of the index.
    std::ranges::stable_sort(run.Files, std::greater(), [](const File& file) { return file->Priority; });
    Start(std::move(run));
}

void AssetBundleManager::StopBackgroundDownloading() {
    // The run ends at its next check of IsWanted; a file that is being fetched is still finished.
    if (const auto run = std::exchange(_run, nullptr))
        run->IsWanted = false;
}

void AssetBundleManager::Start(DownloadRun run) {
    // While a run is going, a new one is dropped and its callbacks are not called.
    if (_run)
        return;
    _run = std::make_shared<DownloadRun>(std::move(run));
    StartRoutine(Download(_run));
}

engine::Routine AssetBundleManager::Download(std::shared_ptr<DownloadRun> run) {
    // IsFetched asks the cache, so nothing may be sorted out or counted before the cache is ready.
    co_await engine::Until([] { return Cache().IsReady(); });
    // Whoever gives a filter hears how much is really left: files already there are taken out, and
    // the size is rounded up, so 2,500,000 bytes count as 3 megabytes and a single byte as 1.
    if (run->Filter) {
        std::erase_if(run->Files, [this](const File& file) { return IsFetched(*file); });
        std::int64_t bytes = 0;
        for (const File& file : run->Files)
            bytes += file->Size;
        constexpr int Megabyte = 1'000'000;
        run->Filter(static_cast<int>((bytes + Megabyte - 1) / Megabyte), static_cast<int>(run->Files.size()));
    }
    bool isDone = true;
    for (std::size_t i = 0; i < run->Files.size() && run->IsWanted && isDone; ++i) {
        const File file = run->Files[i];
        if (IsFetched(*file))
            continue;
        // Counts from 1 by place in the list. Files that are already there take a number as well,
        // so the count may jump.
        run->Progress(static_cast<int>(i) + 1, 0, file->Name);
        if (!run->AllowsMobileData && engine::Platform::Current().IsOnMobileData && !IsPrerequsite(*file)) {
            co_await engine::Seconds(InternetCheckWaitTime);
            continue;
        }
        co_await CoLoadFile(file, run->Detail, true);
        // CoLoadFile returns at once if the file is in Loading already. An open file stays in
        // Loading too, so IsFetched has to end the wait for it.
        while (file->CurrentStatus == AssetBundleFile::Status::Loading && !IsFetched(*file) && run->IsWanted)
            co_await engine::Seconds(InternetCheckWaitTime);  // another request fetches it
        // A file that the server does not have is passed over, unless the game can't start without it.
        isDone = IsFetched(*file) || (file->CurrentStatus != AssetBundleFile::Status::Failed && !IsPrerequsite(*file));
    }
    // After a stop another run may have taken its place, and that one must stay. Cleared before
    // Complete is called, so that the callback can start the next run.
    if (_run == run)
        _run = nullptr;
    run->Complete(isDone);
}

void AssetBundleManager::LoadPlayerClips() {
    UnloadPlayerClips();
    // Set before the requests, since a callback may already run inside RequestAsset. An empty
    // answer counts down as well, so 0 means that both were answered, not that both clips were
    // found.
    _playerClipsAwaited = 2;
    for (const std::size_t index : {0u, 1u})
        RequestAsset<AnimationClipResource>(*this, index == 0 ? MaleClips : FemaleClips,
                                            [this, index](const auto& clips) {
                                                _playerClips[index] = clips;
                                                --_playerClipsAwaited;
                                            });
}
