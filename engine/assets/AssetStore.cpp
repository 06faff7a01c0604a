/*
 * Finds files by name and type and turns them into assets, each kept per entry and type once
 * decoded. Add fills the table of names, Find chooses an entry, and Load decodes it through Read
 * unless a finished asset is there. Two kinds of lock work together: _mutex guards the kept assets
 * briefly, while Decoding is held per entry during the slow work, so different files can be
 * decoded at the same time.
 */
#include "engine/assets/AssetStore.h"

#include <exception>

#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/LetterCase.h"

namespace engine {

void AssetStore::Add(const std::string& path, std::string file, std::string type, std::string_view alias) {
    const std::string name = ToLowerAscii(path);
    // Held by pointer, so that those in _names stay valid when the vector grows.
    Entry* entry = _entries.emplace_back(std::make_unique<Entry>()).get();
    entry->Path = name;
    entry->File = std::move(file);
    entry->Type = std::move(type);
    _names.emplace(name, entry);
    const std::size_t ending = name.rfind('.');
    // "ui/icon.png" is also known as "ui/icon", but in "v1.2/readme" the dot belongs to a folder
    // and adds no name.
    if (ending != std::string::npos && name.find('/', ending) == std::string::npos)
        _names.emplace(name.substr(0, ending), entry);
    if (!alias.empty())
        _names.emplace(ToLowerAscii(alias), entry);
}

AssetStore::Entry* AssetStore::Find(std::string_view name, const AssetType& type) const {
    // Several files may share a name, as "ui/icon.png" and "ui/icon.json" share "ui/icon"; the
    // type decides, and among equals the one added first.
    const auto [first, last] = _names.equal_range(ToLowerAscii(name));
    for (auto at = first; at != last; ++at)
        if (at->second->Type == type.Name)
            return at->second;
    // Any file can be read as it stands.
    return first != last && &type == &AssetTypeOf<std::string>() ? first->second : nullptr;
}

AnyAsset AssetStore::Load(std::string_view name, const AssetType& type) {
    Entry* entry = Find(name, type);
    return entry ? Load(*entry, type) : AnyAsset();
}

std::vector<AnyAsset> AssetStore::LoadAll(std::string_view folder, const AssetType& type) {
    std::vector<Entry*> found;
    // The slash keeps the folder "ui" from matching "uikit/a.png".
    const std::string start = ToLowerAscii(folder) + "/";
    for (const auto& entry : _entries)
        if (entry->Path.starts_with(start) && (entry->Type == type.Name || &type == &AssetTypeOf<std::string>()))
            found.push_back(entry.get());
    std::sort(found.begin(), found.end(), [](const Entry* a, const Entry* b) { return a->Path < b->Path; });

    std::vector<AnyAsset> assets;
    for (Entry* entry : found)
        if (AnyAsset asset = Load(*entry, type))
            assets.push_back(std::move(asset));
    return assets;
}

AnyAsset AssetStore::Load(Entry& entry, const AssetType& type) {
    const auto loaded = [&] {
        std::lock_guard lock(_mutex);
        const auto found = entry.Loaded.find(&type);
        return found == entry.Loaded.end() ? AnyAsset() : found->second;
    };
    if (AnyAsset asset = loaded())
        return asset;
    std::lock_guard decoding(entry.Decoding);
    if (AnyAsset asset = loaded())  // another thread was at it
        return asset;
    AnyAsset asset;
    try {
        asset = type.Decode({entry.Path, Read(entry.File)});
    } catch (const std::exception& error) {
        // A failure is not remembered: the next Load reads the file again.
        Log::Error(Concat(_name, "/", entry.File, ": ", std::string_view(error.what())));
        return {};
    }
    std::lock_guard lock(_mutex);
    return entry.Loaded.try_emplace(&type, std::move(asset)).first->second;
}

void AssetStore::DropUnused() {
    std::lock_guard lock(_mutex);
    // The entries themselves stay, so a dropped asset is decoded anew when next asked for.
    for (const auto& entry : _entries)
        std::erase_if(entry->Loaded, [](const auto& loaded) { return !loaded.second.IsUsedElsewhere(); });
}
}
