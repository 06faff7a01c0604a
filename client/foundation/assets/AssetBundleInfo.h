#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/types/Reflected.h"

// One asset that the client may ask for. Its unique name is its path with "$" between the parts.
struct AssetBundleItemInfo {
    static constexpr std::string_view Extension = ".bundle";
    static constexpr std::string_view PreloadName = "preload.bundle";

    std::string Name;
    bool SavePerDirectory = false;  // in the bundle of its directory, not in one of its own

    static std::string GetUniqueName(std::string_view path);
    static std::string GetParentName(std::string_view uniqueName);  // the bundle of the directory
    static std::string GetAssetName(std::string_view uniqueName);   // what the bundle calls the asset
    static std::string GetCrcName(std::string_view bundleFileName, std::string_view crc, std::string_view prefix);
    REFLECTED
};

// One bundle file.
struct AssetBundleFileInfo {
    std::string Name;
    std::string Hash;  // its version, 32 hexadecimal digits
    std::string Crc;   // part of its address
    int Size = 0;
    std::vector<std::string> Dependencies;  // the bundle files that have to be open before this one
    int Priority = 0;                       // higher ones are downloaded first
    REFLECTED
};

// The index of all bundles, a JSON document with these very names as keys.
struct AssetBundleInfoHolder {
    std::string PreloadHash;
    std::string PreloadCrc;
    std::vector<AssetBundleItemInfo> ItemList;
    std::vector<AssetBundleFileInfo> FileList;
    REFLECTED
};
