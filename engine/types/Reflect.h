/*
 * Builds constant descriptions of C++ types at compile time, so that code holding only a Type and
 * a void pointer can walk, fill and call the real object. TypeOf finds the description of a type:
 * the Reflection its source file defines, the one behind an enumeration, or one that TypeMaker
 * makes for numbers, strings, containers and pairs. Container descriptions carry small functions
 * that cast the void pointer back to the real type. The REFLECT macros turn a list of names into
 * field or enumerator arrays and hand them to MakeRecord or MakeEnum. Descriptions refer to one
 * another by address, so they need static storage.
 */
#pragma once

// Lists the fields of a struct, the members of an enumeration or the operations of a component, once, in its source
// file. The line becomes a constant table (see Type.h); a forgotten or misplaced field does not compile.
//
//   REFLECT(Delivered, Sender, When, Crates)                          fields in wire order
//   REFLECT(PetCost, MinLevel, (Fee, "price_per_day"), (Days, Required))
//   REFLECT_REQUIRED(Ticket, Price, Seat)                             a document without any one of them is refused
//   REFLECT_EMPTY(OK)
//   REFLECT_MAP(Tickets)                                              a class derived from an OrderedMap
//   REFLECT_ENUM(Season, Invalid, Spring, Summer)                     REFLECT_FLAGS for sets of single bits
//   REFLECT_MEMBER_ENUM(Tween, Style, Once, Loop)                     of an enumeration inside a class
//   REFLECT_COMPONENT(HarborNotesGroup, UIBase, FIELDS(_list, _margin), CALLS(OnRowTapped))

#include <array>
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Pair.h"
#include "engine/types/Reflected.h"
#include "engine/types/Type.h"

namespace engine {

// Makes the table entry of T. Types outside the common ones specialise it (see MakeCustom).
template <class T, class = void>
struct TypeMaker;

// Being inline, this is one object per T in the whole program. That matters because descriptions
// point to one another and Type::IsA compares such addresses.
template <class T>
inline constexpr Type TypeStorage = TypeMaker<T>::Make();

// A Reflection is merely declared in the header, which is enough here, since a table needs its
// address and not its contents. ReflectionOf is found through the namespace or class that encloses
// the enumeration. A derived class that declares no Reflection of its own is described by the one
// it inherits.
template <class T>
constexpr const Type& TypeOf() {
    if constexpr (requires { T::Reflection; })
        return T::Reflection;
    else if constexpr (std::is_enum_v<T>)
        return ReflectionOf(T{});
    else
        return TypeStorage<T>;
}

// Cuts the qualification from the name: "Tween::Style" has its last colon at 6, so the text from 7
// on, "Style", is kept. Without a colon rfind gives npos, and npos + 1 wraps to 0, which keeps the
// whole name.
constexpr Type MakePlain(Kind kind, std::size_t size, std::string_view name) {
    return {.Kind = kind, .Size = static_cast<std::uint32_t>(size), .Name = name.substr(name.rfind(':') + 1)};
}

#define ENGINE_PLAIN_TYPE(T, kind, name)                                                \
    template <>                                                                         \
    struct TypeMaker<T> {                                                               \
        static constexpr Type Make() { return MakePlain(Kind::kind, sizeof(T), name); } \
    };
ENGINE_PLAIN_TYPE(bool, Bool, "bool")
ENGINE_PLAIN_TYPE(std::int8_t, Int8, "sbyte")
ENGINE_PLAIN_TYPE(std::uint8_t, UInt8, "byte")
ENGINE_PLAIN_TYPE(std::int16_t, Int16, "short")
ENGINE_PLAIN_TYPE(std::uint16_t, UInt16, "ushort")
ENGINE_PLAIN_TYPE(std::int32_t, Int32, "int")
ENGINE_PLAIN_TYPE(std::uint32_t, UInt32, "uint")
ENGINE_PLAIN_TYPE(std::int64_t, Int64, "long")
ENGINE_PLAIN_TYPE(std::uint64_t, UInt64, "ulong")
ENGINE_PLAIN_TYPE(float, Float, "float")
ENGINE_PLAIN_TYPE(double, Double, "double")
ENGINE_PLAIN_TYPE(std::string, String, "string")
#undef ENGINE_PLAIN_TYPE

template <class T>
struct TypeMaker<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a vector of bool has no elements to point at");
    static constexpr ArrayForm Form{
        [](const void* array) { return static_cast<const std::vector<T>*>(array)->size(); },
        [](const void* array) -> const void* { return static_cast<const std::vector<T>*>(array)->data(); },
        [](void* array, std::size_t count) -> void* {
            auto& vector = *static_cast<std::vector<T>*>(array);
            // Clearing first makes resize build fresh elements. Without it, going from three
            // strings to two would keep the old first two instead of giving two empty ones.
            vector.clear();
            vector.resize(count);
            return vector.data();
        }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Array, sizeof(std::vector<T>), "array");
        type.Element = &TypeOf<T>();
        type.Array = &Form;
        return type;
    }
};

template <class K, class V>
struct TypeMaker<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    // A new entry is made in steps: AddKey appends it and gives the place of its key, the caller
    // writes the key there, and AddValue then indexes it and gives the place of the value. At does
    // not check the index, so callers stay below Size.
    static constexpr MapForm Form{[](const void* map) { return static_cast<const Map*>(map)->size(); },
                                  [](const void* map, std::size_t index) {
                                      const auto& entry =
                                          static_cast<const Map*>(map)->begin()[static_cast<std::ptrdiff_t>(index)];
                                      return MapForm::Entry{&entry.first, &entry.second};
                                  },
                                  [](void* map, std::size_t expected) { static_cast<Map*>(map)->Clear(expected); },
                                  [](void* map) -> void* { return &static_cast<Map*>(map)->AppendKey(); },
                                  [](void* map) -> void* {
                                      auto& typed = *static_cast<Map*>(map);
                                      // The key can be indexed only once it has been written. A
                                      // key that IndexKey turns down yields null in place of a
                                      // value.
                                      return typed.IndexKey() ? &typed.Last() : nullptr;
                                  }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Map, sizeof(Map), "map");
        type.Key = &TypeOf<K>();
        type.Element = &TypeOf<V>();
        type.Map = &Form;
        return type;
    }
};

template <class T>
struct TypeMaker<std::optional<T>> {
    // Null stands for an absent value. Filling drops whatever was held and starts from a default
    // value, so nothing of the old one shows through.
    static constexpr OptionalForm Form{
        [](const void* optional) -> const void* {
            const auto& typed = *static_cast<const std::optional<T>*>(optional);
            return typed ? &*typed : nullptr;
        },
        [](void* optional) -> void* { return &static_cast<std::optional<T>*>(optional)->emplace(); },
        [](void* optional) { static_cast<std::optional<T>*>(optional)->reset(); }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Optional, sizeof(std::optional<T>), "optional");
        type.Element = &TypeOf<T>();
        type.Optional = &Form;
        return type;
    }
};

// A value that may be absent and is shared by whoever keeps it, as gauges are.
template <class T>
struct TypeMaker<std::shared_ptr<T>> {
    using Pointer = std::shared_ptr<T>;
    // Filling puts a new object into the pointer instead of writing into the old one, which others
    // may share and would see change. The object is made without const, so that it can be written
    // even behind a shared_ptr<const T>.
    static constexpr OptionalForm Form{
        [](const void* pointer) -> const void* { return static_cast<const Pointer*>(pointer)->get(); },
        [](void* pointer) -> void* {
            auto value = std::make_shared<std::remove_const_t<T>>();
            // Taken before the move, which leaves value null.
            void* place = value.get();
            *static_cast<Pointer*>(pointer) = std::move(value);
            return place;
        },
        [](void* pointer) { static_cast<Pointer*>(pointer)->reset(); }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Optional, sizeof(Pointer), "optional");
        type.Element = &TypeOf<std::remove_const_t<T>>();
        type.Optional = &Form;
        return type;
    }
};

// The monostate in front stands for no value and has index 0, so members count from 1 in Index but
// from 0 in MemberTypes and Fill. In a variant of monostate, int and string, a held string has
// index 2 and is described by MemberTypes[1].
template <class... Members>
struct TypeMaker<std::variant<std::monostate, Members...>> {
    using Union = std::variant<std::monostate, Members...>;
    static constexpr const Type* MemberTypes[] = {&TypeOf<Members>()...};

    // Emplacing by type compiles only if that type occurs exactly once among the alternatives.
    template <class Member>
    static void* Emplace(Union& value) {
        return &value.template emplace<Member>();
    }
    // Turns a member number known at run time into the type that emplace needs at compile time.
    // The number is not checked against the length of the table.
    static constexpr void* (*Emplacers[])(Union&) = {&Emplace<Members>...};

    static constexpr UnionForm Form{
        MemberTypes, [](const void* value) { return static_cast<const Union*>(value)->index(); },
        [](const void* value) {
            return std::visit([](const auto& member) -> const void* { return &member; },
                              *static_cast<const Union*>(value));
        },
        [](void* value, std::size_t member) { return Emplacers[member](*static_cast<Union*>(value)); },
        [](void* value) { static_cast<Union*>(value)->template emplace<std::monostate>(); }};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Union, sizeof(Union), "union");
        type.Union = &Form;
        return type;
    }
};

// For value types of equal elements: `template <> struct TypeMaker<Vec3> : TupleMaker<Vec3, float, 3> {};`
template <class T, class Element, std::uint32_t Count>
struct TupleMaker {
    // Rules out padding, so that element i lies at i times the element's size: three floats of 4
    // bytes must make a type of 12.
    static_assert(sizeof(T) == sizeof(Element) * Count);
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Tuple, sizeof(T), "tuple");
        type.Element = &TypeOf<Element>();
        type.Count = Count;
        return type;
    }
};

template <class T1, class T2>
struct TypeMaker<Pair<T1, T2>> {
    using Self = Pair<T1, T2>;
    static constexpr Field Fields[] = {{"Item1", offsetof(Self, Item1), &TypeOf<T1>()},
                                       {"Item2", offsetof(Self, Item2), &TypeOf<T2>()}};
    static constexpr Type Make() {
        Type type = MakePlain(Kind::Pair, sizeof(Self), "Pair");
        type.Fields = Fields;
        return type;
    }
};

// For types with forms of their own.
template <class T>
constexpr Type MakeCustom(std::string_view name, const CustomForm& form) {
    // The form is kept by address, so it has to be a constant that lives as long as the table.
    Type type = MakePlain(Kind::Custom, sizeof(T), name);
    type.Info = &typeid(T);
    type.Custom = &form;
    return type;
}

constexpr Field MakeField(std::string_view name, std::size_t offset, const Type& type) {
    return {name, static_cast<std::uint32_t>(offset), &type};
}
template <class... More>
constexpr Field MakeField(std::string_view name, std::size_t offset, const Type& type, std::string_view key,
                          More... more);
// Each overload takes one extra from the left and passes the rest on; the bare call makes the
// field, and the extras are added on the way back. (Days, Required, "days") thus gives a field
// named Days with the key "days" and the Required bit. Options add up, whereas of several keys the
// leftmost is written last and stays.
template <class... More>
constexpr Field MakeField(std::string_view name, std::size_t offset, const Type& type, FieldOption option,
                          More... more) {
    Field field = MakeField(name, offset, type, more...);
    field.Options |= static_cast<std::uint8_t>(option);
    return field;
}
template <class... More>
constexpr Field MakeField(std::string_view name, std::size_t offset, const Type& type, std::string_view key,
                          More... more) {
    Field field = MakeField(name, offset, type, more...);
    field.Key = key;
    return field;
}

// Offsets must rise strictly, so a field listed twice is refused like a misplaced one. Offsets 0,
// 8, 4 fail at the third; a list of one passes.
constexpr bool AreInOrder(std::span<const Field> fields) {
    for (std::size_t i = 1; i < fields.size(); ++i)
        if (fields[i].Offset <= fields[i - 1].Offset)
            return false;
    return true;
}

template <class T>
constexpr Type MakeRecord(std::string_view name, std::span<const Field> fields) {
    Type type = MakePlain(Kind::Record, sizeof(T), name);
    type.Info = &typeid(T);
    type.Fields = fields;
    // HasCode keeps a message whose code is 0 apart from a record without a code.
    if constexpr (requires { T::TypeCode; }) {
        type.Code = T::TypeCode;
        type.HasCode = true;
    }
    return type;
}

// Works on a compile-time copy of the listing's array and adds the bit to the options an entry
// already has. The copy is a variable and not a temporary, because the Type keeps only a span over
// it.
template <class Listing>
inline constexpr auto RequiredFields = [] {
    auto fields = std::to_array(Listing::Fields);
    for (Field& field : fields)
        field.Options |= static_cast<std::uint8_t>(FieldOption::Required);
    return fields;
}();

// The pointer is never read; it only lets the compiler deduce K and V from the OrderedMap that T
// derives from. Size and forms stay those of that base, so T has to share its address and layout.
template <class K, class V>
constexpr Type MakeMap(std::string_view name, const OrderedMap<K, V>*) {
    Type type = TypeOf<OrderedMap<K, V>>();
    type.Name = name;
    return type;
}

// Lowest and Highest span the listed values other than -1, which keeps its name but does not widen
// the range: -1, 0, 1 and 5 give 0 to 5. For flags the mask joins the bits, so 1, 2 and 4 give 7.
template <class T>
constexpr Type MakeEnum(std::string_view name, std::span<const Enumerator> enumerators, bool flags) {
    Type type = MakePlain(Kind::Enum, sizeof(T), name);
    type.Info = &typeid(T);
    type.Enumerators = enumerators;
    // True until a value has been counted; that value then sets both ends, whatever they held
    // before.
    bool first = true;
    for (const Enumerator& enumerator : enumerators) {
        if (flags)
            type.Mask |= enumerator.Value;
        if (enumerator.Value == -1)
            continue;
        type.Lowest = first || enumerator.Value < type.Lowest ? enumerator.Value : type.Lowest;
        type.Highest = first || enumerator.Value > type.Highest ? enumerator.Value : type.Highest;
        first = false;
    }
    return type;
}

// Calls a member function with arguments that are known by their types only.
template <auto Function>
struct Caller;
// Takes the member function pointer apart into class, result and parameters. The pointer type of a
// const member function differs and does not match.
template <class T, class Result, class... Arguments, Result (T::*Function)(Arguments...)>
struct Caller<Function> {
    static constexpr std::size_t Count = sizeof...(Arguments);
    // References and const are dropped, because callers hand over addresses of plain values.
    // Unlike a plain array, std::array also allows the zero length of a function without
    // parameters.
    static constexpr std::array<const Type*, Count> Types{&TypeOf<std::remove_cvref_t<Arguments>>()...};

    // Expands to one call with arguments[0], arguments[1] and so on, each cast to the plain type
    // of its parameter. Nothing is checked at run time: the caller supplies Count pointers that
    // match Types, and a target that is a T. A result is dropped.
    static void Call(void* target, const void* const* arguments) {
        [&]<std::size_t... I>(std::index_sequence<I...>) {
            (static_cast<T*>(target)->*Function)(*static_cast<const std::remove_cvref_t<Arguments>*>(arguments[I])...);
        }
        (std::make_index_sequence<Count>());
        // Without parameters the pack is empty, and arguments would count as unused.
        static_cast<void>(arguments);
    }
    static constexpr Operation Make(std::string_view name) { return {name, Types, &Call}; }
};
}

// --- The macros. ENGINE_EACH(M, a, b, c) gives M(a) M(b) M(c), for up to 342 entries.
#define ENGINE_PARENS ()
// Each level scans its text four times through the level below and once more itself, which makes
// 1, 5, 21, 85 and here 341 scans. Each scan releases one more entry, and the first is released
// before them, hence the limit of 342.
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_NEXT(macro, __VA_ARGS__)))
// ENGINE_EACH_AGAIN is not yet followed by a parenthesis when it is scanned, so it waits for the
// next scan. Naming ENGINE_EACH_NEXT directly would stop the repetition, as a macro is not
// replaced within its own expansion.
#define ENGINE_EACH_NEXT(macro, first, ...) macro(first) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_NEXT

// An entry is `Name` or `(Name, option, ...)`.
#define ENGINE_PROBE(...) ~, 1
#define ENGINE_SECOND(first, second, ...) second
#define ENGINE_IS_PARENTHESISED_(...) ENGINE_SECOND(__VA_ARGS__, 0)
// Before a parenthesised entry ENGINE_PROBE is called and gives "~, 1", so the second argument is
// 1. Before a plain name it remains an ordinary word, and the second argument is the 0 that
// follows.
#define ENGINE_IS_PARENTHESISED(entry) ENGINE_IS_PARENTHESISED_(ENGINE_PROBE entry, 0)
#define ENGINE_JOIN_(a, b) a##b
// The extra step lets the arguments expand before ## pastes them; pasted directly, the test's name
// would be joined instead of its 0 or 1.
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)
#define ENGINE_FIELD(entry) ENGINE_JOIN(ENGINE_FIELD_, ENGINE_IS_PARENTHESISED(entry))(entry)
#define ENGINE_FIELD_0(name) ENGINE_MAKE_FIELD(name)
// The entry brings its own parentheses and so becomes the argument list: (Days, Required) calls
// ENGINE_MAKE_FIELD(Days, Required).
#define ENGINE_FIELD_1(entry) ENGINE_MAKE_FIELD entry
#define ENGINE_MAKE_FIELD(name, ...)                 \
    ::engine::MakeField(#name, offsetof(Self, name), \
                        ::engine::TypeOf<decltype(Self::name)>() __VA_OPT__(, ) __VA_ARGS__),
#define ENGINE_NAME(entry) ENGINE_JOIN(ENGINE_NAME_, ENGINE_IS_PARENTHESISED(entry))(entry)
#define ENGINE_NAME_0(name) name
#define ENGINE_NAME_1(entry) ENGINE_FIRST entry
#define ENGINE_FIRST(first, ...) first
// The comma comes first because a structured binding allows none at its end; this is also why
// ENGINE_LISTING takes the first entry separately.
#define ENGINE_COMMA_NAME(entry) , ENGINE_NAME(entry)
#define ENGINE_ENUMERATOR(name) ::engine::Enumerator{#name, static_cast<std::int64_t>(Self::name)},
#define ENGINE_OPERATION(name) ::engine::Caller<&Self::name>::Make(#name),

// Being nested in T, the Listing can reach private fields, and its using enum lets entries write
// Required without qualification. The structured binding compiles only if the number of names
// equals the number of fields, which catches a forgotten one; AreInOrder then catches a wrong
// order.
#define ENGINE_LISTING(T, first, ...)                                                                             \
    struct T::Listing {                                                                                           \
        using Self = T;                                                                                           \
        using enum ::engine::FieldOption;                                                                         \
        static void NamesEveryField(Self& theRecord) {                                                            \
            [[maybe_unused]] auto& [ENGINE_NAME(first) ENGINE_EACH(ENGINE_COMMA_NAME, __VA_ARGS__)] = theRecord;  \
        }                                                                                                         \
        static constexpr ::engine::Field Fields[] = {ENGINE_FIELD(first) ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)}; \
        static_assert(::engine::AreInOrder(Fields), "list the fields of " #T " in the order of its declaration"); \
    };
// constinit has the table ready before any constructor of a static object runs, so such
// constructors may use it. As the definition of a static member, the line belongs in one source
// file.
#define REFLECT(T, ...)            \
    ENGINE_LISTING(T, __VA_ARGS__) \
    constinit const ::engine::Type T::Reflection = ::engine::MakeRecord<T>(#T, T::Listing::Fields);
#define REFLECT_REQUIRED(T, ...)   \
    ENGINE_LISTING(T, __VA_ARGS__) \
    constinit const ::engine::Type T::Reflection = ::engine::MakeRecord<T>(#T, ::engine::RequiredFields<T::Listing>);

#define REFLECT_MAP(T) \
    constinit const ::engine::Type T::Reflection = ::engine::MakeMap(#T, static_cast<const T*>(nullptr));

// Static members do not count for is_empty, so Reflection and a type code are allowed.
#define REFLECT_EMPTY(T)                                             \
    struct T::Listing {                                              \
        static_assert(std::is_empty_v<T>, #T " has fields to list"); \
    };                                                               \
    constinit const ::engine::Type T::Reflection = ::engine::MakeRecord<T>(#T, {});

// The enumerators are listed by bare name and looked up through Self. The separate name parameter
// exists because T may contain "::", which cannot be part of the Listing's name.
#define ENGINE_REFLECT_ENUM(T, name, reflection, flags, ...)                                             \
    namespace {                                                                                          \
    struct name##Listing {                                                                               \
        using Self = T;                                                                                  \
        static constexpr ::engine::Enumerator Members[] = {ENGINE_EACH(ENGINE_ENUMERATOR, __VA_ARGS__)}; \
    };                                                                                                   \
    }                                                                                                    \
    constinit const ::engine::Type reflection = ::engine::MakeEnum<T>(#T, name##Listing::Members, flags);
// The header's extern declaration has to come first; without it a const at namespace scope would
// be visible in this source file only.
#define REFLECT_ENUM(T, ...) ENGINE_REFLECT_ENUM(T, T, T##Reflection, false, __VA_ARGS__)
#define REFLECT_FLAGS(T, ...) ENGINE_REFLECT_ENUM(T, T, T##Reflection, true, __VA_ARGS__)
// For Tween and Style this defines Tween::StyleReflection from a TweenStyleListing, and MakePlain
// shortens the name to "Style".
#define REFLECT_MEMBER_ENUM(Class, T, ...) \
    ENGINE_REFLECT_ENUM(Class::T, Class##T, Class::T##Reflection, false, __VA_ARGS__)
#define REFLECT_MEMBER_FLAGS(Class, T, ...) \
    ENGINE_REFLECT_ENUM(Class::T, Class##T, Class::T##Reflection, true, __VA_ARGS__)
