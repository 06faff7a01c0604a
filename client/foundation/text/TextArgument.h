#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/types/OrderedMap.h"

namespace L10N {

struct TextArgument;
using NamedArguments = engine::OrderedMap<std::string, TextArgument>;

// A value that fills a placeholder of a text: a number, a text, a date, a list of values, or values by name.
struct TextArgument {
    using List = std::vector<TextArgument>;
    struct Date {
        std::int64_t Ticks;  // of a DateTime
    };

    TextArgument() = default;
    TextArgument(bool truth) : Value(truth) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) TextArgument(T number) : Value(static_cast<std::int64_t>(number)) {}
    TextArgument(double number) : Value(number) {}
    TextArgument(float number);
    TextArgument(const char* text) : Value(std::string(text)) {}
    TextArgument(std::string_view text) : Value(std::string(text)) {}
    TextArgument(std::string text) : Value(std::move(text)) {}
    TextArgument(List list) : Value(std::move(list)) {}
    TextArgument(const std::vector<std::string>& texts) : Value(List(texts.begin(), texts.end())) {}
    TextArgument(const NamedArguments& named);

    // A DateTime. Whoever formats texts without dates is spared <chrono>.
    template <class Time>
    requires requires { typename Time::clock; }
    TextArgument(const Time& time) : Value(Date{time.time_since_epoch().count()}) {
        static_assert(Time::period::den == 10'000'000);
    }

    std::variant<std::monostate, bool, std::int64_t, double, std::string, Date, List,
                 std::shared_ptr<const NamedArguments>>
        Value;

    // The number that it is, or that its text says; false when it is none.
    bool AsNumber(double& number) const;
};
}
