/*
 * Gives the operations that work on any value through its description: names, enumeration access,
 * copying and comparison. CopyValue and EqualValues switch on the kind and call themselves for the
 * parts, down to plain bytes or strings. Containers are reached only through the functions in
 * their forms. The names that FullName makes are the only state kept between calls.
 */
#include "engine/types/Type.h"

#include <cxxabi.h>

#include <cstdlib>
#include <cstring>
#include <mutex>
#include <unordered_map>

#include "engine/types/TextForm.h"

namespace engine {

// A type counts as its own base. Descriptions are compared by address, so each type must have just
// one.
bool Type::IsA(const Type& other) const {
    for (const Type* type = this; type; type = type->Base)
        if (type == &other)
            return true;
    return false;
}

// The returned view stays valid: entries are not removed, and an unordered_map does not move its
// elements when it grows. The lock covers both the lookup and the making of a name, so a second
// thread cannot see a half-built one.
std::string_view FullName(const Type& type) {
    if (!type.Info)
        return type.Name;
    static std::mutex mutex;
    static std::unordered_map<const Type*, std::string> names;
    std::lock_guard lock(mutex);
    auto [entry, isNew] = names.try_emplace(&type);
    if (isNew) {
        int status = 0;
        char* demangled = abi::__cxa_demangle(type.Info->name(), nullptr, nullptr, &status);
        // Turns "engine::Abort" into "engine.Abort": the first colon writes the dot and the extra
        // step skips the second. Reading at[1] stays within the text, as it is at worst the
        // closing zero. A null result leaves the name empty.
        for (const char* at = demangled; at && *at; ++at) {
            const bool isSeparator = at[0] == ':' && at[1] == ':';
            entry->second += isSeparator ? '.' : *at;
            at += isSeparator;
        }
        // __cxa_demangle allocates the text with malloc and leaves it to the caller; free accepts
        // null as well.
        std::free(demangled);
    }
    return entry->second;
}

// Where two names share a value the first listed wins. An empty result means that no name is
// listed, which Print relies on.
std::string_view NameOf(const Type& enumeration, std::int64_t value) {
    for (const Enumerator& enumerator : enumeration.Enumerators)
        if (enumerator.Value == value)
            return enumerator.Name;
    return {};
}

// The size of the enumeration selects the integer to read; a -1 stored in one signed byte widens
// to -1.
std::int64_t ReadEnum(const Type& enumeration, const void* value) {
    switch (enumeration.Size) {
        case 1: return *static_cast<const std::int8_t*>(value);
        case 2: return *static_cast<const std::int16_t*>(value);
        case 4: return *static_cast<const std::int32_t*>(value);
        default: return *static_cast<const std::int64_t*>(value);
    }
}

// There is no range check: a number too wide keeps its low bits, so 300 written to one byte
// becomes 44.
void WriteEnum(const Type& enumeration, void* value, std::int64_t number) {
    switch (enumeration.Size) {
        case 1: *static_cast<std::int8_t*>(value) = static_cast<std::int8_t>(number); break;
        case 2: *static_cast<std::int16_t*>(value) = static_cast<std::int16_t>(number); break;
        case 4: *static_cast<std::int32_t*>(value) = static_cast<std::int32_t>(number); break;
        default: *static_cast<std::int64_t*>(value) = number;
    }
}

// Makes a deep copy into an existing value of the same type, replacing what it held.
void CopyValue(const Type& type, void* to, const void* from) {
    // Array and map targets are emptied before they are filled, so copying a value onto itself
    // would lose its elements.
    if (to == from)
        return;
    switch (type.Kind) {
        case Kind::String: *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); break;
        case Kind::Record:
        case Kind::Pair:
            // The base is reached through the same pointers, so its part has to start at the
            // object's own address.
            if (type.Base)
                CopyValue(*type.Base, to, from);
            for (const Field& field : type.Fields)
                CopyValue(*field.Type, field.In(to), field.In(from));
            break;
        case Kind::Array: {
            const std::size_t count = type.Array->Size(from);
            const char* source = static_cast<const char*>(type.Array->Data(from));
            char* target = static_cast<char*>(type.Array->Reset(to, count));
            for (std::size_t i = 0; i < count; ++i)
                CopyValue(*type.Element, target + i * type.Element->Size, source + i * type.Element->Size);
            break;
        }
        case Kind::Map: {
            const std::size_t count = type.Map->Size(from);
            type.Map->Clear(to, count);
            for (std::size_t i = 0; i < count; ++i) {
                const auto [key, value] = type.Map->At(from, i);
                // The key must be complete before AddValue, which indexes it.
                CopyValue(*type.Key, type.Map->AddKey(to), key);
                CopyValue(*type.Element, type.Map->AddValue(to), value);
            }
            break;
        }
        case Kind::Optional:
            // Fill supplies a new object, so a shared value is duplicated and not shared with the
            // source.
            if (const void* value = type.Optional->Get(from))
                CopyValue(*type.Element, type.Optional->Fill(to), value);
            else
                type.Optional->Clear(to);
            break;
        case Kind::Union:
            if (const std::size_t index = type.Union->Index(from))
                CopyValue(*type.Union->Members[index - 1], type.Union->Fill(to, index - 1), type.Union->Get(from));
            else
                type.Union->Clear(to);
            break;
        case Kind::Reference: type.Reference->Set(to, type.Reference->Get(from)); break;
        case Kind::Custom: type.Custom->Copy(to, from); break;
        // Numbers, enumerations and tuples are copied as raw bytes, so tuple elements have to
        // allow that.
        default: std::memcpy(to, from, type.Size);
    }
}

bool EqualValues(const Type& type, const void* a, const void* b) {
    switch (type.Kind) {
        case Kind::String: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
        case Kind::Record:
        case Kind::Pair:
            if (type.Base && !EqualValues(*type.Base, a, b))
                return false;
            for (const Field& field : type.Fields)
                if (!EqualValues(*field.Type, field.In(a), field.In(b)))
                    return false;
            return true;
        case Kind::Array: {
            const std::size_t count = type.Array->Size(a);
            if (count != type.Array->Size(b))
                return false;
            const char* first = static_cast<const char*>(type.Array->Data(a));
            const char* second = static_cast<const char*>(type.Array->Data(b));
            // Here i counts bytes: three elements of 8 bytes are compared at 0, 8 and 16.
            for (std::size_t i = 0; i < count * type.Element->Size; i += type.Element->Size)
                if (!EqualValues(*type.Element, first + i, second + i))
                    return false;
            return true;
        }
        case Kind::Map: {
            const std::size_t count = type.Map->Size(a);
            if (count != type.Map->Size(b))
                return false;
            // Entries are compared by position, so the same entries in another order make the maps
            // unequal.
            for (std::size_t i = 0; i < count; ++i) {
                const auto [key, value] = type.Map->At(a, i);
                const auto [otherKey, otherValue] = type.Map->At(b, i);
                if (!EqualValues(*type.Key, key, otherKey) || !EqualValues(*type.Element, value, otherValue))
                    return false;
            }
            return true;
        }
        case Kind::Optional: {
            const void* first = type.Optional->Get(a);
            const void* second = type.Optional->Get(b);
            // With one or both absent the pointers themselves decide: null equals null, and a held
            // value differs from null.
            return first && second ? EqualValues(*type.Element, first, second) : first == second;
        }
        case Kind::Union: {
            const std::size_t index = type.Union->Index(a);
            // Two empty unions are equal without a look at their contents.
            return index == type.Union->Index(b) &&
                   (!index || EqualValues(*type.Union->Members[index - 1], type.Union->Get(a), type.Union->Get(b)));
        }
        case Kind::Reference: return type.Reference->Get(a) == type.Reference->Get(b);
        // Custom values are equal when their texts are, so Print decides what counts as a
        // difference.
        case Kind::Custom: return TextForm(type, a) == TextForm(type, b);
        // Compares bytes and not numbers: 0.0 and -0.0 differ, while a NaN equals another with the
        // same bits.
        default: return std::memcmp(a, b, type.Size) == 0;
    }
}
}
