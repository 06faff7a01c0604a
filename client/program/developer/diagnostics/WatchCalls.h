/*
 * Registers member functions and fields under a name, so that they can be called with values known
 * only at run time. Of picks a Make overload by the kind of member pointer and wraps it in a
 * function without the static type; the constructor adds such entries to the shared list that Call
 * searches. As turns each argument into the parameter's type, and an empty answer at that point
 * means that the entry doesn't fit.
 */
#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "developer/diagnostics/WatchDocs.h"
#include "engine/types/Reflect.h"

// Operations that watch expressions may call, and fields that scenes don't set. All are read several times a second, so
// they must change nothing. What takes no arguments needs no brackets:
//
//   static const WatchCalls calls{WatchCalls::Of<&CharacterBehavior::GetGauge>("GetGauge")};
class WatchCalls {
public:
    using Value = WatchDocs::Value;
    struct Entry {
        // Compared by address with the object's type and its bases, and the function casts the
        // object to this type unchecked, so Call must only be given an object of it.
        const engine::Type* Owner;
        // Only a view: the characters must live as long as the list, as those of a string literal
        // do.
        std::string_view Name;
        std::function<std::optional<Value>(const void* object, std::span<const Value> arguments)> Call;
    };

    WatchCalls(std::initializer_list<Entry> entries) { All().insert(All().end(), entries); }

    template <auto Operation>
    static Entry Of(std::string_view name) {
        return Make(Operation, name);
    }

    // Nothing when the object has no such operation for these arguments.
    static std::optional<Value> Call(const Value& object, std::string_view name, std::span<const Value> arguments);
    static std::vector<Entry>& All();

private:
    template <class Owner, class Member>
    requires(!std::is_function_v<Member>) static Entry Make(Member Owner::*field, std::string_view name) {
        return {&engine::TypeOf<Owner>(), name,
                [field](const void* object, std::span<const Value> values) -> std::optional<Value> {
                    if (!values.empty())
                        return {};
                    // Points into the object itself and has no Answer, so the value is good only
                    // while the object lives.
                    return Value{&engine::TypeOf<Member>(), &(static_cast<const Owner*>(object)->*field), {}, {}};
                }};
    }

    // Only const member functions match, which helps to keep the watched object unchanged.
    template <class Owner, class Result, class... Arguments>
    static Entry Make(Result (Owner::*operation)(Arguments...) const, std::string_view name) {
        return {&engine::TypeOf<Owner>(), name,
                [operation](const void* object, std::span<const Value> values) -> std::optional<Value> {
                    if (values.size() != sizeof...(Arguments))
                        return {};
                    return [&]<std::size_t... I>(std::index_sequence<I...>)->std::optional<Value> {
                        const std::tuple read{As<std::remove_cvref_t<Arguments>>(values[I])...};
                        // One argument that can't be converted is enough to decline. Without
                        // parameters the fold is true and the call goes ahead.
                        if (!(std::get<I>(read) && ...))
                            return {};
                        using Kept = std::remove_cvref_t<Result>;
                        // The result is stored on the heap, as a copy even if the operation
                        // returns a reference; Answer shares its ownership, so Data stays valid
                        // after this function returns.
                        const auto result = std::make_shared<const Kept>(
                            (static_cast<const Owner*>(object)->*operation)(*std::get<I>(read)...));
                        return Value{&engine::TypeOf<Kept>(), result.get(), {}, result};
                    }
                    (std::index_sequence_for<Arguments...>());
                }};
    }

    template <class T>
    static std::optional<T> As(const Value& value) {
        // For a string_view the answer points into the given value, which must therefore outlive
        // it.
        if constexpr (std::is_constructible_v<T, const std::string&>) {
            const auto* text = std::get_if<std::string>(&value.Literal);
            if (!text && value.Type && value.Type->Kind == engine::Kind::String)
                text = static_cast<const std::string*>(value.Data);
            if (text)
                return T(*text);
        } else if constexpr (std::is_arithmetic_v<T>) {
            // A whole number suits any arithmetic parameter, a fraction only a floating one: "2"
            // passes as 2.0f, while "1.5" for an int gives nothing.
            if (const auto* whole = std::get_if<std::int32_t>(&value.Literal))
                return static_cast<T>(*whole);
            if (const auto* number = std::get_if<float>(&value.Literal); number && std::is_floating_point_v<T>)
                return static_cast<T>(*number);
        }
        // Otherwise the types must be exactly the same; neither bases nor other number types are
        // tried.
        if constexpr (!std::is_same_v<T, std::string_view>)
            if (value.Data && value.Type == &engine::TypeOf<T>())
                return *static_cast<const T*>(value.Data);
        return std::nullopt;
    }
};
