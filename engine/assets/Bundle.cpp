/*
 * Serves assets from a zip archive by way of the list stored in it, and writes such archives. The
 * constructor reads the list and enters its files into the AssetStore, which later calls Read for
 * the bytes. WriteBundle produces the same list from file paths.
 */
#include "engine/assets/Bundle.h"

#include <rapidjson/document.h>

#include "engine/files/ZipArchive.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Reflect.h"

namespace engine {

namespace {
constexpr const char* ListName = "bundle.json";

struct Listed {
    std::string Name;
    std::string Type;
    std::string File;
    REFLECTED
};
REFLECT(Listed, Name, Type, File)

std::string BareName(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is cut. "props/door.prefab"
    // becomes "door".
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}
}

Bundle::Bundle(std::string name, std::unique_ptr<ZipArchive> archive, std::filesystem::path kept)
    : AssetStore(std::move(name)), _archive(std::move(archive)), _kept(std::move(kept)) {
    std::vector<Listed> list;
    try {
        ReadJson(TypeOf<std::vector<Listed>>(), JsonDocument(_archive->Read(ListName)).Root(), &list);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(Concat(ListName, ": ", std::string_view(error.what())));
    }
    for (Listed& listed : list)
        Add(listed.File, listed.File, std::move(listed.Type), listed.Name);
}

// Defined here because the header only declares ZipArchive, and unique_ptr needs the whole type to
// delete it.
Bundle::~Bundle() = default;

std::string Bundle::Read(const std::string& file) {
    try {
        return _archive->Read(file);
    } catch (...) {
        std::error_code ignored;
        // exchange lets only the first failing thread remove the file. An empty `_kept` means
        // there is no file to remove.
        if (!_isDamaged.exchange(true) && !_kept.empty())
            std::filesystem::remove(_kept, ignored);
        throw;
    }
}

std::shared_ptr<AssetLoad> Bundle::Load(Workers& workers, std::string name, const AssetType& type) {
    // The job holds the bundle, so it stays open until loading ends; `type` is held by reference
    // and has to outlive the job.
    return AssetLoad::Start(workers, [bundle = shared_from_this(), name = std::move(name), &type] {
        if (!bundle->Has(name, type))
            Log::Error(Concat(bundle->Name(), " holds no ", type.Name, " called \"", name, '"'));
        return bundle->AssetStore::Load(name, type);
    });
}

std::string WriteBundle(const std::vector<std::pair<std::string, std::string>>& files) {
    std::vector<Listed> list;
    for (const auto& [path, bytes] : files)
        list.push_back({BareName(path), AssetTypeOfFile(path).Name, path});
    std::vector<std::pair<std::string, std::string>> all{{ListName, WriteJson(TypeOf<std::vector<Listed>>(), &list)}};
    all.insert(all.end(), files.begin(), files.end());
    return WriteZip(all);
}
}
