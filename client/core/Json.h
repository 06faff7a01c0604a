#pragma once

#include <string>
#include <string_view>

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

    // From the documents that come with the client, by path without ending.
    template <class T>
    static T ReadFromFile(std::string_view fileName) {
        const std::string* text = Load(fileName);
        return text ? Read<T>(*text) : T{};
    }

    // Empty when the value cannot be written: whoever sends or saves it leaves the old one alone then.
    template <class T>
    static std::string Write(const T& data, bool indented = false) {
        return Write(engine::TypeOf<T>(), &data, indented);
    }
    static std::string Write(const engine::Type& type, const void* data, bool indented);

private:
    static const std::string* Load(std::string_view fileName);  // logs a missing one
};
}
