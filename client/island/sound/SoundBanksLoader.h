#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "sound/SoundBanksInfo.h"

class BankLoader;

// Loads sound banks from the asset bundles: at login those that declare events, later others when one of their events
// is wanted.
class SoundBanksLoader : public engine::Referable {
public:
    enum class State { Clear, Initializing, Loaded, LoadFailed };

    SoundBanksLoader();
    ~SoundBanksLoader();

    void Initialize();
    void ClearAll();
    State LoadState() const { return _state; }

    bool ContainsEvent(std::string_view eventName) const { return _soundBanksInfo.ContainsEvent(eventName); }
    bool IsPreparedEvent(std::string_view eventName) const;

    // Runs the callback as soon as the event can be played. It is forgotten when that never happens.
    void LoadBankByEventName(std::string_view eventName, std::function<void()> callback);

    static std::string_view GetTargetFolder();  // the banks differ from one platform to the next

private:
    using Reply = std::function<void(bool)>;

    std::shared_ptr<BankLoader> GetBankLoader(std::string_view eventName, bool createIfNotFound);
    void LoadEventIncludedBanks(std::vector<std::string> bankPathSet);  // the last first
    std::shared_ptr<BankLoader> CreateBankLoader(const std::string& bankPath);
    void RequestAssetBundle(const std::shared_ptr<BankLoader>& loader, Reply onReply);
    std::string AssetPathOf(const BankLoader& loader) const;

    static constexpr std::string_view SoundBankFolderName = "SoundBanks";
    static constexpr std::string_view SoundBanksInfoFileName = "SoundbanksInfo.json";
    static constexpr std::string_view BinaryExtension = ".bytes";

    std::string _soundBankPath;
    SoundBanksInfo _soundBanksInfo;
    std::map<std::string, std::shared_ptr<BankLoader>> _bankLoaders;  // by path in lower case
    int _version = 0;
    State _state = State::Clear;
};
