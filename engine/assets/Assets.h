#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/AssetTypes.h"

namespace engine {

class AssetStore;

// All content that can be loaded right now, by its path: what comes with the program, and what open bundles hold. The
// ending may be left out, letter case does not count. Any thread.
namespace Assets {

// The program's own files are those in the folder "assets", which lies beside it, somewhere above it, as in a build, or
// where it was started; and what the build has made, in "made-assets". Those in a part "resources" are found without
// that word. Throws when they are missing. Whoever loads something without a word uses them, too.
void UseOwnFolders();

// The files below `folder` take their place.
void UseFolder(const std::filesystem::path& folder);

// The files of the store are found, too, for as long as somebody keeps it.
void Add(const std::shared_ptr<AssetStore>& store);

// Empty when there is no such asset; whoever cannot go on without it says so. A broken file is logged.
AnyAsset Load(std::string_view path, const AssetType& type);
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
    return Load(path, AssetTypeOf<T>()).template As<T>();
}

// Whether there is a file of that name, without reading it.
bool Has(std::string_view path);

// The assets of a folder that comes with the program, in the order of their paths.
std::vector<AnyAsset> LoadAll(std::string_view folder, const AssetType& type);
template <class T>
std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder) {
    std::vector<std::shared_ptr<T>> assets;
    for (const AnyAsset& asset : LoadAll(folder, AssetTypeOf<T>()))
        assets.push_back(asset.As<T>());
    return assets;
}

// Assets stay loaded until this forgets those that nobody uses any more.
void DropUnused();
}
}
