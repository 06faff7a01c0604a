/*
 * Connects rapidjson documents with the engine's type descriptions and reports failures as false,
 * an empty text or a null pointer. The templates in the header pass a type and an untyped pointer
 * down to these functions and drop a value that was left half-filled.
 */
#include "core/Json.h"

#include <rapidjson/document.h>

#include "engine/assets/Assets.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/TextForm.h"

namespace Utils {

bool Json::Read(const engine::Type& type, std::string_view json, void* value, bool logException) {
    // An empty text fails without a log entry, even with logException set.
    if (json.empty())
        return false;
    try {
        engine::ReadJson(type, engine::JsonDocument(json).Root(), value);
        return true;
    } catch (const std::exception&) {
        if (logException)
            engine::Log::CurrentException("A document can't be read");
        return false;
    }
}

// Catches JsonError only; other exceptions go on to the caller, unlike in the overload for text.
bool Json::Read(const engine::Type& type, const rapidjson::Value& node, void* value) {
    try {
        engine::ReadJson(type, node, value);
        return true;
    } catch (const engine::JsonError& error) {
        engine::Log::Error(engine::Concat("Json Parse Error\n", std::string_view(error.what())));
        return false;
    }
}

std::string Json::Write(const engine::Type& type, const void* data, bool indented) {
    try {
        return engine::WriteJson(type, data, {}, indented);
    } catch (const std::exception& error) {
        engine::Log::Error(
            engine::Concat("Json Serialize Error\n", std::string_view(error.what()), engine::TextForm(type, data)));
        return {};
    }
}

std::shared_ptr<const std::string> Json::Load(std::string_view fileName) {
    const auto text = engine::Assets::Load<std::string>(fileName);
    if (!text)
        engine::Log::Error(engine::Concat("Cannot load json file - ", fileName));
    return text;
}

bool JsonTreeExtensions::Get(const rapidjson::Value& node, std::string_view key, const engine::Type& type,
                             void* value) {
    if (!node.IsObject())
        return false;
    // This key refers to the caller's characters without copying them, and takes their length
    // along, so they need no terminating zero.
    const auto member = node.FindMember(rapidjson::Value(key.data(), static_cast<rapidjson::SizeType>(key.size())));
    // True with the value untouched: a missing number gives 0 even where defaultVal is 5.
    if (member == node.MemberEnd())
        return true;
    // Null leaves a string empty, as a missing member does; for other kinds it counts as not
    // convertible and gives defaultVal.
    if (member->value.IsNull())
        return type.Kind == engine::Kind::String;
    try {
        engine::ReadJson(type, member->value, value);
        return true;
    } catch (const engine::JsonError&) {
        return false;
    }
}
}
