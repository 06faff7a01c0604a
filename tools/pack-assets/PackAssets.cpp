/*
 * Sorts content files into bundles by folder, writes them with an index and removes bundles that
 * no longer belong. The plan and all content are read into memory first; BundleOf then decides for
 * each path which bundle it goes to, and the item list, the needs and the priorities all follow
 * from that decision. Ordered maps and sets carry the data, so the order in which the file system
 * lists files has no effect on the output. Trouble with a file leaves through Fail as an
 * exception.
 */
#include "tools/pack-assets/PackAssets.h"

#include <map>
#include <set>
#include <stdexcept>

#include <rapidjson/document.h>
#include <zlib.h>

#include "engine/assets/AssetTypes.h"
#include "engine/assets/Bundle.h"
#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "engine/text/LetterCase.h"
#include "engine/types/Json.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflect.h"

namespace fs = std::filesystem;
using engine::Concat;
using engine::JsonDocument;

namespace {
// ReadContent compares this with the whole relative path, so only the one at the top is the plan;
// a file of that name in a deeper folder is content.
constexpr const char* PlanName = "bundles.json";

// The members are also the keys of the JSON file, through REFLECT, so renaming one changes the
// format.
struct Plan {
    std::vector<std::string> Preload;
    std::vector<std::string> Single;
    engine::OrderedMap<std::string, int> Priorities;
    REFLECTED
};
REFLECT(Plan, Preload, Single, Priorities)

using Files = std::map<std::string, std::string>;  // path to content, in the order of the paths

struct Packed {
    std::vector<std::pair<std::string, std::string>> Files;
    // A set, so that a bundle named by many documents is listed once and in a fixed order.
    std::set<std::string> Needs;  // other bundles
    int Priority = 0;
};

// The slash keeps folders apart whose names begin alike: "ui/icons/a.png" is below "ui/icons", but
// "ui/icons2/a.png" is not, nor is the folder itself.
bool IsBelow(std::string_view path, std::string_view folder) {
    return path.size() > folder.size() && path.starts_with(folder) && path[folder.size()] == '/';
}
bool IsBelowAny(std::string_view path, const std::vector<std::string>& folders) {
    return std::any_of(folders.begin(), folders.end(),
                       [&](const std::string& folder) { return IsBelow(path, folder); });
}

[[noreturn]] void Fail(const fs::path& file, std::string_view problem) {
    throw std::runtime_error(Concat(file.string(), ": ", problem));
}

Plan ReadPlan(const fs::path& file) {
    Plan plan;
    // Without a plan file nothing is preloaded or single, and all priorities are 0.
    if (std::optional<std::string> text = engine::ReadFile(file)) {
        try {
            engine::ReadJson(Plan::Reflection, JsonDocument(std::move(*text)).Root(), &plan);
        } catch (const engine::JsonError& error) {
            Fail(file, error.what());
        }
    }
    return plan;
}

Files ReadContent(const fs::path& folder) {
    Files files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const std::string path = entry.path().lexically_relative(folder).generic_string();
        // Notes for people are left out in every folder.
        if (!entry.is_regular_file() || path == PlanName || entry.path().filename() == "README.md")
            continue;
        std::optional<std::string> bytes = engine::ReadFile(entry.path());
        if (!bytes)
            Fail(entry.path(), "cannot be read");
        files.emplace(path, std::move(*bytes));
    }
    return files;
}

// A file gets a bundle of its own when it lies at the top, where no folder could name the bundle,
// or below a single folder.
AssetBundleItemInfo DescribeItem(const std::string& path, const Plan& plan) {
    const bool isInFolder = path.find('/') != std::string::npos;
    return {AssetBundleItemInfo::GetUniqueName(path), isInFolder && !IsBelowAny(path, plan.Single)};
}

// Preload is asked first and wins over single when a path is below both.
std::string BundleOf(const std::string& path, const Plan& plan) {
    if (IsBelowAny(path, plan.Preload))
        return std::string(AssetBundleItemInfo::PreloadName);
    const AssetBundleItemInfo item = DescribeItem(path, plan);
    return item.SavePerDirectory ? AssetBundleItemInfo::GetParentName(item.Name) : item.Name;
}

// When folders with priorities lie inside each other the highest counts, not the nearest: with
// "ui" at 600 and "ui/icons" at 100, an icon gets 600. Starting at 0 means that a negative
// priority has no effect.
int PriorityOf(const std::string& path, const Plan& plan) {
    int highest = 0;
    for (const auto& [folder, priority] : plan.Priorities)
        if (IsBelow(path, folder))
            highest = std::max(highest, priority);
    return highest;
}

// Only these are parsed as JSON in the search for references, so a file with one of these endings
// must hold valid JSON or the packing stops.
bool IsDocument(std::string_view path) {
    for (const std::string_view ending : {".json", ".asset", ".prefab", ".mat"})
        if (path.ends_with(ending))
            return true;
    return false;
}

std::string WithoutEnding(const std::string& path) {
    return path.substr(0, path.rfind('.'));
}

// Goes through arrays and objects to any depth. Keys are not visited, so a path used as a key
// makes no need.
void VisitTexts(const rapidjson::Value& json, const std::function<void(std::string_view)>& visit) {
    if (json.IsString())
        visit({json.GetString(), json.GetStringLength()});
    else if (json.IsArray())
        for (const rapidjson::Value& element : json.GetArray())
            VisitTexts(element, visit);
    else if (json.IsObject())
        for (const auto& member : json.GetObject())
            VisitTexts(member.value, visit);
}

// An asset is asked for by its bare name and type, so a bundle cannot hold two that share both.
void RefuseDoubleNames(const fs::path& content, const Packed& bundle) {
    std::map<std::string, std::string> known;
    for (const auto& [path, bytes] : bundle.Files) {
        const std::string name = AssetBundleItemInfo::GetAssetName(AssetBundleItemInfo::GetUniqueName(path));
        // emplace keeps the first file of a name, so the message can tell both paths. Files of
        // different types may share a bare name.
        const auto [other, isNew] = known.emplace(Concat(engine::AssetTypeOfFile(path).Name, " ", name), path);
        if (!isNew)
            Fail(content / path, Concat("has the name and type of ", other->second));
    }
}

// Maps each path, in small letters, to its bundle, then looks up every text of every document
// there. A text counts only when it is a path as a whole, not when it merely contains one.
void FindNeeds(const fs::path& content, const Files& files, const Plan& plan, std::map<std::string, Packed>& bundles) {
    std::map<std::string, std::string> owners;
    for (const auto& [path, bytes] : files) {
        // The full path is assigned and the one without ending only added if it is free. With
        // "ui/a.json" and "ui/a.png", the text "ui/a" means the bundle of the first, while both
        // full paths keep their own.
        owners[engine::ToLowerAscii(path)] = BundleOf(path, plan);
        owners.emplace(engine::ToLowerAscii(WithoutEnding(path)), BundleOf(path, plan));
    }
    for (const auto& [path, bytes] : files) {
        if (!IsDocument(path))
            continue;
        const std::string bundle = BundleOf(path, plan);
        try {
            VisitTexts(JsonDocument(bytes).Root(), [&](std::string_view text) {
                const auto owner = owners.find(engine::ToLowerAscii(text));
                // A bundle doesn't need itself, and the preload bundle is always open, so neither
                // is listed.
                if (owner != owners.end() && owner->second != bundle &&
                    owner->second != AssetBundleItemInfo::PreloadName)
                    bundles[bundle].Needs.insert(owner->second);
            });
        } catch (const engine::JsonError& error) {
            Fail(content / path, error.what());
        }
    }
}
}

AssetBundleInfoHolder PackAssets(const fs::path& content, const fs::path& target) {
    const Plan plan = ReadPlan(content / PlanName);
    const Files files = ReadContent(content);

    AssetBundleInfoHolder index;
    std::map<std::string, Packed> bundles;
    bundles[std::string(AssetBundleItemInfo::PreloadName)];  // the client wants one, even an empty one
    for (const auto& [path, bytes] : files) {
        // Files arrive in the order of their paths, which fixes their order inside the bundle.
        Packed& bundle = bundles[BundleOf(path, plan)];
        bundle.Files.emplace_back(path, bytes);
        // A bundle is fetched as a whole, so its most urgent file decides.
        bundle.Priority = std::max(bundle.Priority, PriorityOf(path, plan));
        // Preloaded files can't be asked for, so the index has no items for them.
        if (!IsBelowAny(path, plan.Preload))
            index.ItemList.push_back(DescribeItem(path, plan));
    }
    FindNeeds(content, files, plan, bundles);

    std::set<std::string> written;
    for (const auto& [name, bundle] : bundles) {
        const std::string bytes = engine::WriteBundle(bundle.Files);
        const std::string hash = engine::Hash128::Of(bytes).Text();
        const auto* const begin = reinterpret_cast<const Bytef*>(bytes.data());
        // The checksum covers the finished bundle, starting from 0 as zlib expects, and also
        // becomes part of the file name below.
        const std::string crc = Concat(crc32(0, begin, static_cast<uInt>(bytes.size())));
        if (name == AssetBundleItemInfo::PreloadName) {
            index.PreloadHash = hash;
            index.PreloadCrc = crc;
        } else {
            // The preload bundle is spared this check, since nobody asks for its files by name.
            RefuseDoubleNames(content, bundle);
            index.FileList.push_back({name,
                                      hash,
                                      crc,
                                      static_cast<int>(bytes.size()),
                                      {bundle.Needs.begin(), bundle.Needs.end()},
                                      bundle.Priority});
        }
        // Changed content gives another checksum and so another name; the bundle that an older
        // index points to is not overwritten.
        const std::string file = AssetBundleItemInfo::GetCrcName(name, crc, "");
        engine::ReplaceFile(target / file, bytes);
        written.insert(file);
    }
    const engine::JsonOptions keysAsNamed{.Keys = engine::JsonOptions::KeyStyle::AsNamed};
    // The index follows the bundles it names and comes before the old ones are removed. If the run
    // stops in between, the index in the folder still finds its files.
    engine::ReplaceFile(target / "index.json",
                        engine::WriteJson(AssetBundleInfoHolder::Reflection, &index, keysAsNamed, true));

    // Other files, the index among them, have another extension and stay.
    for (const fs::directory_entry& entry : fs::directory_iterator(target))
        if (entry.path().extension() == AssetBundleItemInfo::Extension && !written.contains(entry.path().filename()))
            fs::remove(entry.path());
    return index;
}
