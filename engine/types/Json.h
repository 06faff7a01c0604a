#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include <rapidjson/fwd.h>

namespace engine {

struct Type;

// What is wrong in a document, and where: "recipes.axe.count: expected a whole number".
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A parsed text. Its members keep their order, and repeated ones stay visible.
class JsonDocument {
public:
    explicit JsonDocument(std::string_view text);         // throws with the line and column
    explicit JsonDocument(const rapidjson::Value& part);  // a copy
    JsonDocument(JsonDocument&&) noexcept;
    JsonDocument& operator=(JsonDocument&&) noexcept;
    ~JsonDocument();

    const rapidjson::Value& Root() const;

private:
    std::unique_ptr<rapidjson::Document> _tree;
};

// Finds what "@name" stands for, for fields that refer to objects and components.
class ReferenceResolver {
public:
    virtual void Resolve(const Type& type, const rapidjson::Value& json, void* reference) const = 0;

protected:
    ~ReferenceResolver() = default;
};

struct JsonOptions {
    enum class KeyStyle {
        SnakeCase,  // the field's name in snake_case, or its own key where the list gives one
        AsNamed,    // the field's name as it stands
        AnyCase,    // the name without regard to case and underscores
    };
    KeyStyle Keys = KeyStyle::SnakeCase;
    bool HasEnumNames = false;  // enumerations may be given by name
    bool NullIsGiven = false;   // also for required fields that can't be empty; they are 0, false or empty then
    const ReferenceResolver* References = nullptr;
    std::vector<std::string>* Unknown = nullptr;  // collects the members that no field takes
};

// Reads a value of the type table. Numbers, truth values and texts are converted into each other where that loses
// nothing; a member that no field takes is passed over. Throws JsonError, with `value` half filled.
void ReadJson(const Type& type, const rapidjson::Value& json, void* value, const JsonOptions& options = {});

// The text of a value. Throws JsonError for one that has no JSON form.
std::string WriteJson(const Type& type, const void* value, const JsonOptions& options = {}, bool isIndented = false);

std::string ToSnakeCase(std::string_view name);
}
