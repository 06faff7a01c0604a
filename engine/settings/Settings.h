#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// Small values that stay on the device: texts, whole numbers and floats by key. A value of another kind counts as
// missing, so reading never fails.
class Settings {
public:
    Settings() = default;  // in memory alone
    explicit Settings(std::filesystem::path file);
    ~Settings();  // saves

    std::string GetString(std::string_view key, std::string_view missing = {}) const;
    std::int32_t GetInt(std::string_view key, std::int32_t missing = 0) const;
    float GetFloat(std::string_view key, float missing = 0) const;

    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    void SetInt(std::string_view key, std::int32_t value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }

    // Nothing is lost when the process dies meanwhile. A failure is logged; the next call tries again.
    void Save();

private:
    using Value = std::variant<std::string, std::int32_t, float>;

    void Load();
    void Set(std::string_view key, Value value);
    template <class T>
    const T* Find(std::string_view key) const;

    std::filesystem::path _file;
    std::map<std::string, Value, std::less<>> _values;
    bool _isChanged = false;
};
}
