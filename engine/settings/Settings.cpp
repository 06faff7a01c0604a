/*
 * Keeps a map of typed values in step with a JSON object on disk. The constructor loads the file,
 * the getters answer from memory, and Set marks a change only when a value really differs. Save,
 * called by the destructor too, writes the whole map anew if something has changed. The kind of a
 * value is not stored apart but follows from how it is written, so Load and Save must agree on
 * that.
 */
#include "engine/settings/Settings.h"

#include <cmath>
#include <system_error>

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include "engine/files/WholeFile.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"
#include "engine/types/Json.h"

namespace engine {

Settings::Settings(std::filesystem::path file) : _file(std::move(file)) {
    try {
        Load();
    } catch (const JsonError& error) {
        // The broken file is moved aside, or the next Save would replace it. If the renaming
        // fails, the settings still work.
        std::filesystem::path kept = _file;
        kept += ".broken";
        Log::Error(Concat(_file.string(), ": ", std::string_view(error.what()), "; kept as ", kept.string()));
        std::error_code ignored;
        std::filesystem::rename(_file, kept, ignored);
    }
}

Settings::~Settings() {
    Save();
}

void Settings::Load() {
    std::optional<std::string> text = ReadFile(_file);
    // No file yet is no error: the settings start empty.
    if (!text)
        return;
    const JsonDocument document(std::move(*text));
    if (!document.Root().IsObject())
        throw JsonError("expected an object");
    for (const auto& [name, value] : document.Root().GetObject()) {
        const std::string key(name.GetString(), name.GetStringLength());
        // The order decides the kind: 3 becomes a whole number, 3.0 a float, and so does a whole
        // number too large for 32 bits. Values such as true, null or lists are skipped, and the
        // next file written lacks them.
        if (value.IsString())
            _values[key] = std::string(value.GetString(), value.GetStringLength());
        else if (value.IsInt())
            _values[key] = value.GetInt();
        else if (value.IsNumber())
            _values[key] = value.GetFloat();
    }
}

template <class T>
const T* Settings::Find(std::string_view key) const {
    const auto found = _values.find(key);
    // Kinds are not converted: after SetInt with 3, GetFloat returns its `missing`.
    return found == _values.end() ? nullptr : std::get_if<T>(&found->second);
}

std::string Settings::GetString(std::string_view key, std::string_view missing) const {
    const auto* value = Find<std::string>(key);
    return value ? *value : std::string(missing);
}

std::int32_t Settings::GetInt(std::string_view key, std::int32_t missing) const {
    const auto* value = Find<std::int32_t>(key);
    return value ? *value : missing;
}

float Settings::GetFloat(std::string_view key, float missing) const {
    const auto* value = Find<float>(key);
    return value ? *value : missing;
}

void Settings::Set(std::string_view key, Value value) {
    // A new key starts as an empty string. Without isNew, setting it to an empty text would look
    // like no change and not be saved.
    const auto [place, isNew] = _values.try_emplace(std::string(key));
    if (!isNew && place->second == value)
        return;
    place->second = std::move(value);
    _isChanged = true;
}

namespace {
using Writer = rapidjson::PrettyWriter<rapidjson::StringBuffer>;

void WriteText(Writer& writer, std::string_view text) {
    const std::string valid = ToValidUtf8(text);  // a broken character would cost us the whole file
    writer.String(valid.data(), static_cast<rapidjson::SizeType>(valid.size()));
}

// A float always shows a point or an exponent, which tells it from a whole number.
void WriteFloat(Writer& writer, float value) {
    std::string digits = Concat(value);
    // Without the point, 3.0 would be written as 3, load as a whole number and be missing for
    // GetFloat.
    if (digits.find_first_of(".e") == std::string::npos)
        digits += ".0";
    writer.RawValue(digits.data(), digits.size(), rapidjson::kNumberType);
}
}

void Settings::Save() {
    if (_file.empty() || !_isChanged)
        return;
    rapidjson::StringBuffer text;
    Writer writer(text);
    writer.StartObject();
    for (const auto& [key, value] : _values) {
        const auto* number = std::get_if<float>(&value);
        // Must come before the key is written, or the key would stand there without a value.
        if (number && !std::isfinite(*number))
            continue;  // JSON has no word for it
        WriteText(writer, key);
        if (number)
            WriteFloat(writer, *number);
        else if (const auto* whole = std::get_if<std::int32_t>(&value))
            writer.Int(*whole);
        else
            WriteText(writer, std::get<std::string>(value));
    }
    writer.EndObject();
    try {
        ReplaceFile(_file, {text.GetString(), text.GetSize()});
        // Reached only after the file is replaced; after a failure the mark stays, and the next
        // Save writes again.
        _isChanged = false;
    } catch (const std::system_error& error) {
        Log::Error(Concat("Settings are not saved: ", std::string_view(error.what())));
    }
}
}
