/*
 * Keeps one table from C++ type to loader and searches it by type, by name or by file ending.
 * AssetLoader objects fill it while the program starts. A lookup by C++ type throws when nothing
 * fits; the other two fall back to the std::string entry. ReadRecord stands apart from the table
 * and fills a reflected record from JSON.
 */
#include "engine/assets/AssetTypes.h"

#include <map>
#include <stdexcept>
#include <typeindex>

#include <rapidjson/document.h>

#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Type.h"

namespace engine {

namespace {
// A static inside the function exists as soon as the first loader registers, whatever order the
// source files' globals are set up in.
std::map<std::type_index, AssetType>& AllTypes() {
    static std::map<std::type_index, AssetType> types;
    return types;
}

const AssetLoader<std::string> Text("text", {".txt", ".bytes"}, [](AssetFile file) {
    return std::make_shared<std::string>(std::move(file.Bytes));
});
const AssetLoader<JsonDocument> Json("json", {".json", ".asset"}, [](AssetFile file) {
    return std::make_shared<JsonDocument>(std::move(file.Bytes));
});
}

void RegisterAssetType(const std::type_info& type, AssetType loader) {
    // emplace keeps an existing entry, so a second loader for the same type has no effect.
    AllTypes().emplace(type, std::move(loader));
}

const AssetType& FindAssetType(const std::type_info& type) {
    const auto found = AllTypes().find(type);
    if (found == AllTypes().end())
        throw std::logic_error(Concat("Nobody loads assets of the type ", std::string_view(type.name())));
    return found->second;
}

const AssetType& FindAssetType(std::string_view name) {
    for (const auto& [info, type] : AllTypes())
        if (type.Name == name)
            return type;
    return FindAssetType(typeid(std::string));
}

const AssetType& AssetTypeOfFile(std::string_view path) {
    // The comparison minds letter case; "ui/list.json" ends in ".json" and so gives the type
    // "json".
    for (const auto& [info, type] : AllTypes())
        for (const std::string& ending : type.Endings)
            if (path.ends_with(ending))
                return type;
    return FindAssetType(typeid(std::string));
}

void ReadRecord(const AssetFile& file, const Type& type, void* record) {
    // Root() points into this document, so it has to live until ReadJson is through.
    const JsonDocument document(file.Bytes);
    const rapidjson::Value& root = document.Root();
    // A data asset says what it is; in other files "type" belongs to the record.
    if (root.IsObject() && file.Path.ends_with(".asset"))
        if (const auto named = root.FindMember("type"); named != root.MemberEnd() && named->value.IsString())
            if (named->value.GetString() != type.Name)
                throw JsonError(Concat("type: expected \"", type.Name, "\", not \"",
                                       std::string_view(named->value.GetString()), '"'));
    ReadJson(type, root, record, {.Keys = JsonOptions::KeyStyle::AnyCase, .HasEnumNames = true});
}
}
