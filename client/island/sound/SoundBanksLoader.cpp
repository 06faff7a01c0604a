/*
 * Brings sound banks from the asset bundles into the sound engine and keeps a loader for each by
 * its path. Initialize reads the index, then loads the banks that declare events one after
 * another, and only when all are there does the state become Loaded. After that,
 * LoadBankByEventName finds the bank with an event's recordings and requests it at first use.
 * ClearAll unloads the banks and raises the version, which makes replies still on their way void.
 */
#include "sound/SoundBanksLoader.h"

#include "assets/AssetBundleManager.h"
#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "sound/BankLoader.h"

using engine::Concat;
using engine::ToLowerAscii;

SoundBanksLoader::SoundBanksLoader() = default;
SoundBanksLoader::~SoundBanksLoader() = default;

std::string_view SoundBanksLoader::GetTargetFolder() {
#if defined(__ANDROID__)
    return "Android";
#elif defined(__APPLE__)
    return "iOS";
#else
    return "Windows";
#endif
}

void SoundBanksLoader::Initialize() {
    ClearAll();
    _state = State::Initializing;
    _soundBankPath = Concat(SoundBankFolderName, '/', GetTargetFolder());
    _soundBanksInfo.Initialize(Concat(_soundBankPath, '/', SoundBanksInfoFileName), [this](bool isRead) {
        if (isRead)
            LoadEventIncludedBanks(_soundBanksInfo.EventIncludedBankPaths());
        else
            _state = State::LoadFailed;
    });
}

void SoundBanksLoader::ClearAll() {
    ++_version;
    _state = State::Clear;
    for (const auto& [path, loader] : _bankLoaders)
        loader->Unload();
    _bankLoaders.clear();
    _soundBanksInfo.Clear();
}

void SoundBanksLoader::LoadEventIncludedBanks(std::vector<std::string> bankPathSet) {
    if (bankPathSet.empty()) {
        _state = State::Loaded;
        return;
    }
    const auto loader = CreateBankLoader(bankPathSet.back());
    bankPathSet.pop_back();
    // Each reply starts the next request with the rest of the list, so a single failure ends the
    // chain and leaves the state at LoadFailed.
    RequestAssetBundle(loader, [this, rest = std::move(bankPathSet)](bool isLoaded) {
        if (isLoaded)
            LoadEventIncludedBanks(rest);
        else
            _state = State::LoadFailed;
    });
}

std::string SoundBanksLoader::AssetPathOf(const BankLoader& loader) const {
    return Concat(_soundBankPath, '/', loader.BankPath, BinaryExtension);
}

std::shared_ptr<BankLoader> SoundBanksLoader::CreateBankLoader(const std::string& bankPath) {
    std::shared_ptr<BankLoader> loader = std::make_shared<AssetBundleBankLoader>(bankPath);
    // A bank that the asset bundles do not contain is taken for one that the sound engine already
    // has.
    if (!AssetBundleManager::Contains(AssetPathOf(*loader)))
        loader = std::make_shared<PreloadedBankLoader>(bankPath);
    return _bankLoaders[ToLowerAscii(bankPath)] = loader;
}

void SoundBanksLoader::RequestAssetBundle(const std::shared_ptr<BankLoader>& loader, Reply onReply) {
    // Such a bank needs no request, so the reply comes before this method returns.
    if (!std::dynamic_pointer_cast<AssetBundleBankLoader>(loader)) {
        if (onReply)
            onReply(true);
        return;
    }
    const std::string assetPath = AssetPathOf(*loader);
    AssetBundleManager::RequestAsset<std::string>(
        *this, assetPath,
        [this, version = _version, loader, assetPath, onReply = std::move(onReply)](const auto& bytes) {
            // ClearAll has dropped this loader in the meantime, so its bank must not get into the
            // engine any more.
            if (version != _version)
                return;
            // Missing bytes are passed on as empty data, because Load also releases the callbacks
            // that wait for this bank.
            const bool isLoaded = loader->Load(bytes ? *bytes : std::string());
            // After a success the asset itself is no longer needed. After a failure the entry
            // goes, so that the next request for an event of this bank tries again.
            if (isLoaded)
                AssetBundleManager::UnloadAsset(assetPath);
            else
                _bankLoaders.erase(ToLowerAscii(loader->BankPath));
            if (onReply)
                onReply(isLoaded);
        });
}

std::shared_ptr<BankLoader> SoundBanksLoader::GetBankLoader(std::string_view eventName, bool createIfNotFound) {
    const std::string* path = _soundBanksInfo.GetMediaBankPathByEventName(eventName);
    if (!path)
        return nullptr;
    if (const auto found = _bankLoaders.find(ToLowerAscii(*path)); found != _bankLoaders.end())
        return found->second;
    if (!createIfNotFound)
        return nullptr;
    const auto loader = CreateBankLoader(*path);
    // The loader is already in the map, so a second call during the download finds it and does not
    // request the bank twice.
    RequestAssetBundle(loader, {});
    return loader;
}

void SoundBanksLoader::LoadBankByEventName(std::string_view eventName, std::function<void()> callback) {
    if (_state != State::Loaded)
        return;
    // The callback also runs after a failed load, so the caller has to ask IsPreparedEvent before
    // it plays.
    if (const auto loader = GetBankLoader(eventName, true))
        loader->AddCallback(std::move(callback));
}

bool SoundBanksLoader::IsPreparedEvent(std::string_view eventName) const {
    // The cast does no harm to constness here: with createIfNotFound false, GetBankLoader only
    // looks things up.
    const auto loader =
        _state == State::Loaded ? const_cast<SoundBanksLoader*>(this)->GetBankLoader(eventName, false) : nullptr;
    return loader && loader->IsLoaded();
}
