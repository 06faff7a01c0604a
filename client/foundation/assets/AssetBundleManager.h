#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/DictionaryIgnoreCase.h"
#include "core/KSingleton.h"
#include "engine/assets/AssetTypes.h"
#include "engine/objects/Tied.h"
#include "engine/text/Hash128.h"

namespace engine {
class AssetLoad;
class Bundle;
class Download;
}

struct AnimationClipResource;
struct AssetBundleFile;
struct AssetBundleInfoHolder;
struct AssetBundleItem;

// Brings assets to whoever asks for them by path, as soon as they are loaded. Most lie in bundles that are downloaded
// and kept on the device; some come with the program.
class AssetBundleManager : public KSingleton<AssetBundleManager> {
public:
    enum class Status {
        None,
        LoadInfo,     // what bundles there are
        LoadPreload,  // the one that is always needed
        Reconnect,    // as Succeed, but back at the title
        Succeed,
        Failed,
    };
    static constexpr int PrerequsitePriority = 500;  // files above it are needed before the game begins

    // `callback`, or an operation of `owner`, hears null when there is no such asset; nothing once the owner is gone.
    // False when it is known at once that there is none.
    template <class T, class Owner, class Call>
    static bool RequestAsset(Owner& owner, std::string_view assetPath, Call callback, bool immediately = false) {
        return RequestAsset(
            assetPath, engine::AssetTypeOf<T>(),
            [callback = engine::Tied(owner, std::move(callback))](const engine::AnyAsset& asset) mutable {
                callback(asset.As<T>());
            },
            immediately);
    }

    static bool Contains(std::string_view assetPath);
    static void UnloadAsset(std::string_view assetPath);  // once nobody needs it any more, nor its neighbours

    void ClearRequests();  // whoever waits hears null
    void ClearAll();       // nobody hears anything any more

    // The list of all bundles, as the gateway names it.
    void Initialize(std::string_view infoHolderPath, std::string_view urlRoot);
    Status CurrentStatus() const { return _status; }

    // Fetches bundles ahead of time, one run at a time. What the game cannot start without comes over any network, the
    // rest waits for one that costs nothing.
    using OnProgress = std::function<void(int number, int retryCount, const std::string& file)>;
    using OnDetail = std::function<void(float progress)>;
    using OnComplete = std::function<void(bool isDone)>;
    using OnFilter = std::function<void(int megabytes, int files)>;  // what is not on the device yet
    void StartPrerequisiteLoading(OnProgress progress, OnDetail detail, OnComplete complete, OnFilter filter);
    void StartBackgroundDownloading(OnProgress progress, OnDetail detail, OnComplete complete);
    void StopBackgroundDownloading();
    std::string UrlOf(std::string_view fileName) const;  // of a file that lies beside the bundles
    int TotalFileCount() const { return static_cast<int>(_files.size()); }
    int PrerequsitesCount() const;

    // The movements that all players' bodies share.
    void LoadPlayerClips();
    void UnloadPlayerClips() { _playerClips = {}; }
    bool IsPlayerClipsReady() const { return _playerClips[0] && _playerClips[1]; }
    bool HavePlayerClipsFailed() const { return _playerClipsAwaited == 0 && !IsPlayerClipsReady(); }

    void OnFrame() override;

protected:
    bool CheckDontDestroyOnLoad() override { return true; }

private:
    using Callback = std::function<void(const engine::AnyAsset&)>;
    using File = std::shared_ptr<AssetBundleFile>;
    enum class LoadStatus { Failed = -1, Wait, Complete };
    struct ItemToLoad;
    struct DownloadRun;

    static bool RequestAsset(std::string_view assetPath, const engine::AssetType& type, Callback callback,
                             bool immediately);
    std::shared_ptr<AssetBundleItem> FindItem(std::string_view assetPath) const;
    std::shared_ptr<engine::AssetLoad> LoadOf(AssetBundleItem& item, const engine::AssetType& type);

    engine::Routine LoadInfo(std::string url, bool canStay);
    engine::Routine LoadPreload();
    static engine::Routine Fetch(std::string url, engine::Hash128 version, OnDetail progress,
                                 std::shared_ptr<engine::Download>& download);
    void BuildFiles(const AssetBundleInfoHolder& info);
    void BuildItems(const AssetBundleInfoHolder& info);

    std::string UrlOf(const AssetBundleFile& file) const;
    bool IsFetched(const AssetBundleFile& file) const;
    LoadStatus TryLoadBundleFile(const File& file);
    engine::Routine CoLoadFile(File file, OnDetail progress, bool isPreload);
    engine::Routine Download(std::shared_ptr<DownloadRun> run);
    void Start(DownloadRun run);

    std::string _assetBundleLoadPath;  // before the name of every bundle
    std::string _prevInfoHolderPath;
    Status _status = Status::None;
    std::string _preloadCrc;
    engine::Hash128 _preloadHash;
    std::shared_ptr<engine::Bundle> _preloadBundle;
    std::vector<File> _files;
    DictionaryIgnoreCase<File> _filesByName;
    DictionaryIgnoreCase<std::shared_ptr<AssetBundleItem>> _items;
    std::vector<std::shared_ptr<ItemToLoad>> _itemToLoad;  // oldest first
    std::shared_ptr<DownloadRun> _run;                     // null while none is active
    std::array<std::shared_ptr<AnimationClipResource>, 2> _playerClips;
    int _playerClipsAwaited = 0;
};
