#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// One sound bank, on its way or loaded.
class BankLoader {
public:
    explicit BankLoader(std::string bankPath) : BankPath(std::move(bankPath)) {}
    virtual ~BankLoader() = default;

    const std::string BankPath;

    virtual bool IsLoaded() const = 0;
    virtual void AddCallback(std::function<void()> callback) = 0;  // as soon as it is there or known to be broken
    virtual bool Load(const std::string& /*binaryData*/) { return true; }
    virtual void Unload() {}
};

// One that the sound engine has from the start.
class PreloadedBankLoader : public BankLoader {
public:
    using BankLoader::BankLoader;
    bool IsLoaded() const override { return true; }
    void AddCallback(std::function<void()> callback) override {
        if (callback)
            callback();
    }
};

// One that comes from the asset bundles.
class AssetBundleBankLoader : public BankLoader {
public:
    using BankLoader::BankLoader;
    ~AssetBundleBankLoader() override { Unload(); }

    bool IsLoaded() const override { return _bank != 0; }
    void AddCallback(std::function<void()> callback) override;
    bool Load(const std::string& binaryData) override;
    void Unload() override;

private:
    std::uint32_t _bank = 0;  // as the sound engine knows it
    bool _wasLoaded = false;
    std::vector<std::function<void()>> _callback;
};
