#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/AssetLoad.h"
#include "engine/assets/AssetStore.h"

namespace engine {

class ZipArchive;

// A zip file of assets with their list, "bundle.json". An asset is found by its path and by its bare name. Letting go
// of a bundle closes it; its assets live on with those who use them.
class Bundle : public AssetStore, public std::enable_shared_from_this<Bundle> {
public:
    // Throws what is wrong with the archive. Messages call the bundle `name`. `kept` is its file on the device.
    Bundle(std::string name, std::unique_ptr<ZipArchive> archive, std::filesystem::path kept = {});
    ~Bundle() override;

    // What is missing or broken is logged.
    std::shared_ptr<AssetLoad> Load(Workers& workers, std::string name, const AssetType& type);

    // A file in it could not be read. Its own file has been removed: whoever gets the bundle again fetches it anew.
    bool IsDamaged() const { return _isDamaged; }

private:
    std::string Read(const std::string& file) override;

    std::unique_ptr<ZipArchive> _archive;
    std::filesystem::path _kept;
    std::atomic<bool> _isDamaged = false;
};

// A bundle of files, given as paths below the content's folder and bytes. The endings tell the types.
std::string WriteBundle(const std::vector<std::pair<std::string, std::string>>& files);
}
