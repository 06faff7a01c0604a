/*
 * Registers the fields of the bundle index for reflection and converts between asset paths, bundle
 * names and download addresses. The unique name made from a path is what the other helpers take
 * apart again.
 */
#include "assets/AssetBundleInfo.h"

#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"
#include "engine/types/Reflect.h"

REFLECT(AssetBundleItemInfo, Name, SavePerDirectory)
REFLECT(AssetBundleFileInfo, Name, Hash, Crc, Size, Dependencies, Priority)
REFLECT(AssetBundleInfoHolder, PreloadHash, PreloadCrc, ItemList, FileList)

std::string AssetBundleItemInfo::GetUniqueName(std::string_view path) {
    // "Models/A.prefab" and "models\a.prefab" both become "models$a.prefab.bundle", so neither
    // case nor the kind of slash matters in a lookup.
    std::string name = engine::Concat(engine::ToLowerAscii(path), Extension);
    std::replace(name.begin(), name.end(), '/', '$');
    std::replace(name.begin(), name.end(), '\\', '$');
    return name;
}

std::string AssetBundleItemInfo::GetParentName(std::string_view uniqueName) {
    // "models$a.prefab.bundle" gives "models.bundle". A name without "$" is kept whole and gets
    // the extension a second time.
    return engine::Concat(uniqueName.substr(0, uniqueName.rfind('$')), Extension);
}

std::string AssetBundleItemInfo::GetAssetName(std::string_view uniqueName) {
    if (uniqueName.ends_with(Extension))
        uniqueName.remove_suffix(Extension.size());
    // Without a "$", rfind gives npos and adding 1 wraps to 0, so nothing is cut off.
    // "models$a.prefab.bundle" ends up as "a".
    uniqueName.remove_prefix(uniqueName.rfind('$') + 1);
    return std::string(uniqueName.substr(0, uniqueName.rfind('.')));
}

std::string AssetBundleItemInfo::GetCrcName(std::string_view bundleFileName, std::string_view crc,
                                            std::string_view prefix) {
    const std::string address = engine::Concat(prefix, bundleFileName);
    // The crc goes before the last Extension.size() characters: prefix "p/", file "a.bundle" and
    // crc "12" give "p/a.12.bundle". Only the length is used, so the name has to end with the
    // extension.
    const std::size_t before = address.size() < Extension.size() ? address.size() : address.size() - Extension.size();
    return engine::Concat(std::string_view(address).substr(0, before), ".", crc,
                          std::string_view(address).substr(before));
}
