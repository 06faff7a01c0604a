#pragma once

#include <memory>
#include <string>
#include <string_view>

#include <rapidjson/fwd.h>

#include "engine/types/Reflect.h"

namespace Utils {

// JSON documents from servers and resources, and small ones to send and keep.
class Json {
public:
    // The default value for an empty text and for one that does not fit.
    template <class T>
    static T Read(std::string_view json, bool logException = false) {
        T value{};
        if (!Read(engine::TypeOf<T>(), json, &value, logException))
            value = {};
        return value;
    }
    // False, with a half-filled value, when the text is not one of that type.
    static bool Read(const engine::Type& type, std::string_view json, void* value, bool logException = false);

    // From a part of a document; the log says what does not fit.
    template <class T>
    static T Read(const rapidjson::Value& node) {
        T value{};
        if (!Read(engine::TypeOf<T>(), node, &value))
            value = {};
        return value;
    }
    static bool Read(const engine::Type& type, const rapidjson::Value& node, void* value);

    // From the documents that come with the client, by path without ending.
    template <class T>
    static T ReadFromFile(std::string_view fileName) {
        const auto text = Load(fileName);
        return text ? Read<T>(*text) : T{};
    }

    // Empty when the value cannot be written: whoever sends or saves it leaves the old one alone then.
    template <class T>
    static std::string Write(const T& data, bool indented = false) {
        return Write(engine::TypeOf<T>(), &data, indented);
    }
    static std::string Write(const engine::Type& type, const void* data, bool indented);

private:
    static std::shared_ptr<const std::string> Load(std::string_view fileName);  // logs a missing one
};

// Looks into documents of which little is certain, such as answers of the gateway. Nothing here fails.
class JsonTreeExtensions {
public:
    // A member that is missing counts as 0, false or empty; `defaultVal` stands for one that cannot be converted.
    template <class T>
    static T Get(const rapidjson::Value& node, std::string_view key, T defaultVal = {}) {
        T value{};
        return Get(node, key, engine::TypeOf<T>(), &value) ? value : defaultVal;
    }

private:
    static bool Get(const rapidjson::Value& node, std::string_view key, const engine::Type& type, void* value);
};
}
