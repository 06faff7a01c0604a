#pragma once

// What a header says to enter a type into the type table. The type's source file lists its fields or members once,
// with the macros of Reflect.h; that list serves packing, JSON, scene documents, cloning, calls by name and log texts.

#include <cstdint>

namespace engine {
struct Type;
}

// Inside a struct or class: its fields are listed in its source file.
#define REFLECTED   \
    struct Listing; \
    static const ::engine::Type Reflection;

// The same for a message, which also has a type code on the wire.
#define REFLECTED_MESSAGE(code)                     \
    static constexpr std::uint32_t TypeCode = code; \
    REFLECTED

// Behind an enumeration, in its namespace.
#define REFLECTED_ENUM(Enum)                      \
    extern const ::engine::Type Enum##Reflection; \
    constexpr const ::engine::Type& ReflectionOf(Enum) { return Enum##Reflection; }

// Behind an enumeration that is a member of a class.
#define REFLECTED_MEMBER_ENUM(Enum)               \
    static const ::engine::Type Enum##Reflection; \
    friend constexpr const ::engine::Type& ReflectionOf(Enum) { return Enum##Reflection; }
