#pragma once

#include <filesystem>

#include "assets/AssetBundleInfo.h"

// Turns the files below `content` into bundles in the folder `target`, with their index in "index.json", and returns
// the index. The same files always give the same bytes. Throws std::runtime_error with the file and the place of what
// is wrong.
//
// The files of a folder share a bundle. Texts in documents that name other files, with or without their ending, say
// which bundles need each other. The rest stands in content/bundles.json:
//
// | key | meaning |
// |---|---|
// | `preload` | folders whose files are always open; they serve other assets and cannot be asked for |
// | `single` | folders whose files get a bundle each |
// | `priorities` | folder to download order, higher ones first; above 500 for what has to be there before the game
// starts |
AssetBundleInfoHolder PackAssets(const std::filesystem::path& content, const std::filesystem::path& target);
