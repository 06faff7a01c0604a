#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/AssetTypes.h"

namespace engine {

// Files that become assets on demand: those that come with the program, or those of one bundle. Each is decoded once
// and then shared. Names disregard letter case. Any thread.
class AssetStore {
public:
    virtual ~AssetStore() = default;

    // Empty when there is no asset of that name and type. What is wrong with a file is logged.
    AnyAsset Load(std::string_view name, const AssetType& type);

    bool Has(std::string_view name, const AssetType& type) const { return Find(name, type) != nullptr; }

    // The assets of a folder and the folders in it, in the order of their paths.
    std::vector<AnyAsset> LoadAll(std::string_view folder, const AssetType& type);

    // Forgets the assets that nobody uses any more.
    void DropUnused();

    const std::string& Name() const { return _name; }

protected:
    explicit AssetStore(std::string name) : _name(std::move(name)) {}

    // A file is known by its path, with and without ending, and by `alias`.
    void Add(const std::string& path, std::string file, std::string type, std::string_view alias = {});
    virtual std::string Read(const std::string& file) = 0;  // throws

private:
    struct Entry {
        std::string Path;
        std::string File;  // where Read finds it
        std::string Type;
        std::map<const AssetType*, AnyAsset> Loaded;
        std::mutex Decoding;  // held meanwhile, so that nobody does the same work twice
    };
    Entry* Find(std::string_view name, const AssetType& type) const;
    AnyAsset Load(Entry& entry, const AssetType& type);

    const std::string _name;
    std::vector<std::unique_ptr<Entry>> _entries;
    std::multimap<std::string, Entry*, std::less<>> _names;
    std::mutex _mutex;  // for Entry::Loaded
};
}
