/*
 * Takes the name out of a text such as "atlas:ui"; null gives an empty name, which the type table
 * turns into an empty pointer.
 */
#include "engine/types/AssetType.h"

#include <rapidjson/document.h>

#include "engine/text/Concat.h"
#include "engine/types/Json.h"

namespace engine {

std::string ReadAssetName(const rapidjson::Value& json, std::string_view kind) {
    if (json.IsNull())
        return {};
    const std::string_view text = json.IsString() ? std::string_view(json.GetString(), json.GetStringLength()) : "";
    // The colon is checked apart, so "atlases:ui" doesn't pass as an "atlas".
    if (!text.starts_with(kind) || text.substr(kind.size(), 1) != ":")
        throw JsonError(Concat("expected a name such as \"", kind, ":main\""));
    return std::string(text.substr(kind.size() + 1));
}
}
