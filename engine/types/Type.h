#pragma once

// The type table: what is known of a type at run time. Every entry is a constant, made by the compiler from the one
// list of fields in the type's source file. Interpreters (packing, JSON, text forms, cloning) are compiled once and
// read from here. Include this in source files only; headers need no more than Reflected.h.

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>

#include <rapidjson/fwd.h>

namespace engine {

class PackWriter;
class PackReader;
class Referable;
struct JsonOptions;
struct Type;

enum class Kind : std::uint8_t {
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Enum,
    String,
    Tuple,      // a fixed number of equal elements side by side: vectors, colours
    Record,     // fields
    Pair,       // two fields that are written side by side, without names
    Array,      // std::vector
    Map,        // OrderedMap
    Optional,   // std::optional, or a pointer that owns its value
    Union,      // std::variant that starts with std::monostate
    Reference,  // Ref<T> to an object or a component
    Custom,     // has forms of its own
};

enum class FieldOption : std::uint8_t {
    None = 0,
    Required = 1,   // a document without it is refused
    Transient = 2,  // shown by inspection, but neither loaded nor cloned
    Secret = 4,     // never shown in texts
};

struct Field {
    std::string_view Name;
    std::uint32_t Offset;
    const engine::Type* Type;
    std::string_view Key = {};  // the key in documents, where it does not follow from the name
    std::uint8_t Options = 0;

    bool Is(FieldOption option) const { return Options & static_cast<std::uint8_t>(option); }
    void* In(void* record) const { return static_cast<char*>(record) + Offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + Offset; }
};

struct Enumerator {
    std::string_view Name;
    std::int64_t Value;
};

// An operation that can be called by name on a component.
struct Operation {
    std::string_view Name;
    std::span<const Type* const> Arguments;
    void (*Call)(void* target, const void* const* arguments);
};

struct ArrayForm {
    std::size_t (*Size)(const void* array);
    const void* (*Data)(const void* array);
    void* (*Reset)(void* array, std::size_t count);  // `count` fresh elements in place of the old ones
};

struct MapForm {
    struct Entry {
        const void* Key;
        const void* Value;
    };
    std::size_t (*Size)(const void* map);
    Entry (*At)(const void* map, std::size_t index);
    void (*Clear)(void* map, std::size_t expected);
    void* (*AddKey)(void* map);    // a new entry's key, to be filled
    void* (*AddValue)(void* map);  // that entry's value, or null when the map holds the key already
};

struct OptionalForm {
    const void* (*Get)(const void* optional);  // null when empty
    void* (*Fill)(void* optional);             // a fresh value
    void (*Clear)(void* optional);
};

struct UnionForm {
    std::span<const Type* const> Members;
    std::size_t (*Index)(const void* value);  // 0 when empty, else one more than the place in `Members`
    const void* (*Get)(const void* value);
    void* (*Fill)(void* value, std::size_t member);
    void (*Clear)(void* value);
};

struct ReferenceForm {
    // What the reference is to: null for a plain object, else a component of this type.
    const engine::Type* Target;
    Referable* (*Get)(const void* reference);
    void (*Set)(void* reference, Referable* target);
};

// Forms of a type that is no sum of its fields. A form that nobody needs may be missing.
struct CustomForm {
    void (*Pack)(PackWriter& writer, const void* value) = nullptr;
    void (*Unpack)(PackReader& reader, void* value) = nullptr;  // throws on anything unfit
    void (*Print)(std::string& text, const void* value) = nullptr;
    void (*ReadJson)(const rapidjson::Value& json, void* value, const JsonOptions& options) = nullptr;  // likewise
    void (*Copy)(void* to, const void* from) = nullptr;
};

struct Type {
    engine::Kind Kind;
    std::uint32_t Size;
    std::string_view Name;  // without its namespace
    const std::type_info* Info = nullptr;

    std::span<const Field> Fields = {};
    const Type* Base = nullptr;  // a base class with fields or operations of its own
    std::span<const Operation> Operations = {};
    std::uint32_t Code = 0;  // a message's type code
    bool HasCode = false;

    std::span<const Enumerator> Enumerators = {};
    std::int64_t Lowest = 0;  // of the enumerators, `Invalid` not counted
    std::int64_t Highest = 0;
    std::int64_t Mask = 0;  // all flags of a flag set; 0 for an ordinary enumeration

    const Type* Element = nullptr;
    const Type* Key = nullptr;
    std::uint32_t Count = 0;  // elements of a tuple
    union {
        const void* None = nullptr;
        const ArrayForm* Array;
        const MapForm* Map;
        const OptionalForm* Optional;
        const UnionForm* Union;
        const ReferenceForm* Reference;
        const CustomForm* Custom;  // a record has one when documents write it in a way of their own
    };

    // Documents' keys for the fields, made on first use.
    mutable const struct FieldKeys* Keys = nullptr;

    bool IsA(const Type& other) const;
};

// The name with its namespaces, joined by points: "Shared.Player.Job". Lives as long as the program.
std::string_view FullName(const Type& type);

// The enumerator's name; empty for a value that is not declared.
std::string_view NameOf(const Type& enumeration, std::int64_t value);

// Reads and writes an enumeration's number, whatever its size.
std::int64_t ReadEnum(const Type& enumeration, const void* value);
void WriteEnum(const Type& enumeration, void* value, std::int64_t number);

// Copies a value of any type in the table; references and custom types included.
void CopyValue(const Type& type, void* to, const void* from);

// Field by field. Custom types are compared by their text form.
bool EqualValues(const Type& type, const void* a, const void* b);
}
