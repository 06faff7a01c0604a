/*
 * Finds assets by path across an ordered list of stores: the program's own folders first, then the
 * stores handed to Add. One Content object holds both lists behind a mutex. OpenStores takes a
 * snapshot under that lock, so loading itself runs without it. Added stores are held weakly and
 * drop out once their last owner lets go. The own folders are searched for on first use unless a
 * folder was chosen before.
 */
#include "engine/assets/Assets.h"

#include <mutex>

#include "engine/assets/AssetStore.h"
#include "engine/assets/FilesOnDisk.h"
#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"

namespace engine::Assets {

namespace fs = std::filesystem;

namespace {
class Folder : public AssetStore {
public:
    // Enters each regular file below the folder into the store; contents are read only later, by
    // Read. A folder that cannot be opened sets `error` and leaves the loop without a single
    // entry.
    explicit Folder(const fs::path& folder) : AssetStore(folder.string()) {
        std::error_code error;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, error)) {
            if (!entry.is_regular_file())
                continue;
            const std::string file = entry.path().lexically_relative(folder).generic_string();
            constexpr std::string_view resources = "resources/";
            // "resources/ui/a.png" is found as "ui/a.png", while `file` keeps the full form
            // because Read needs it to reach the disk.
            const std::string path = file.starts_with(resources) ? file.substr(resources.size()) : file;
            Add(path, file, AssetTypeOfFile(path).Name);
        }
        if (error)
            Log::Error(Concat("The program's own files are missing: ", folder.string(), ": ", error.message()));
    }

private:
    std::string Read(const std::string& file) override {
        std::optional<std::string> content = ReadFile(Name() + "/" + file);
        if (!content)
            throw std::runtime_error("cannot be read");
        return std::move(*content);
    }
};

using StoreList = std::vector<std::shared_ptr<AssetStore>>;

// The nearest folder above the program that holds `wanted`; empty when there is none.
fs::path FolderWith(const fs::path& wanted) {
    std::error_code error;
    fs::path folder = fs::read_symlink("/proc/self/exe", error).parent_path();
    // Climbs from /a/b/game's folder /a/b to /a and then to the root, where has_relative_path()
    // turns false and ends the loop.
    while (!fs::exists(folder / wanted, error) && folder.has_relative_path())
        folder = folder.parent_path();
    return fs::exists(folder / wanted, error) ? folder : fs::path();
}

StoreList OwnFolders() {
    std::error_code error;
    fs::path home = FolderWith("assets/scenes");
    // The assignment inside the condition runs only when nothing was found above the program, and
    // makes the current folder the next candidate.
    if (home.empty() && !fs::exists((home = fs::current_path(error)) / "assets/scenes", error))
        throw std::runtime_error("The game's files are missing: no folder \"assets\" lies beside the program.");
    StoreList own;
    // What the build made goes in front, so Load prefers it; "assets" has to stay last, since
    // FileOf and LoadAll use back().
    if (const fs::path build = FolderWith("made-assets"); !build.empty())
        own.push_back(std::make_shared<Folder>(build / "made-assets"));
    own.push_back(std::make_shared<Folder>(home / "assets"));
    return own;
}

struct Content {
    std::mutex Mutex;
    StoreList Own;  // the last one holds what people have written
    std::vector<std::weak_ptr<AssetStore>> Stores;
};

Content& TheContent() {
    static Content content;
    return content;
}

StoreList OwnStores() {
    Content& content = TheContent();
    std::lock_guard lock(content.Mutex);
    // When OwnFolders throws, the list stays empty and the next call searches again.
    if (content.Own.empty())
        content.Own = OwnFolders();
    return content.Own;
}

void Use(StoreList own) {
    std::lock_guard lock(TheContent().Mutex);
    TheContent().Own = std::move(own);
}

// Those that are open now, the program's own first.
StoreList OpenStores() {
    // OwnStores takes the same mutex, which is not recursive, so this has to come before the lock
    // below.
    StoreList open = OwnStores();
    Content& content = TheContent();
    std::lock_guard lock(content.Mutex);
    // One pass both collects the living stores and removes the dead ones; the locked pointers keep
    // the collected ones alive for the caller.
    std::erase_if(content.Stores, [&](const std::weak_ptr<AssetStore>& store) {
        if (auto locked = store.lock())
            open.push_back(std::move(locked));
        return store.expired();
    });
    return open;
}
}

void UseOwnFolders() {
    Use(OwnFolders());
}

void UseFolder(const fs::path& folder) {
    Use({std::make_shared<Folder>(folder)});
}

std::string FileOf(std::string_view path) {
    return Concat(OwnStores().back()->Name(), '/', path);
}

void Add(const std::shared_ptr<AssetStore>& store) {
    std::lock_guard lock(TheContent().Mutex);
    TheContent().Stores.push_back(store);
}

AnyAsset Load(std::string_view path, const AssetType& type) {
    for (const auto& store : OpenStores())
        if (AnyAsset asset = store->Load(path, type))
            return asset;
    return {};
}

bool Has(std::string_view path) {
    return std::ranges::any_of(OpenStores(),
                               [&](const auto& store) { return store->Has(path, AssetTypeOf<std::string>()); });
}

std::vector<AnyAsset> LoadAll(std::string_view folder, const AssetType& type) {
    return OwnStores().back()->LoadAll(folder, type);
}

void DropUnused() {
    for (const auto& store : OpenStores())
        store->DropUnused();
}
}
