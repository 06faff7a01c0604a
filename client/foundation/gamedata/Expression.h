#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

class ExpressionParser;

namespace Yaml {

// A formula of the design data, such as "int(size * 1.5)". It calculates with fractions: size / 2 is 1.5 for 3.
class Expression {
public:
    using Parameters = std::initializer_list<std::pair<std::string_view, double>>;

    Expression() = default;
    explicit Expression(std::string text) : _text(std::move(text)) {}

    const std::string& Text() const { return _text; }
    explicit operator bool() const { return !_text.empty(); }

    // Without a formula, 0. Throws std::invalid_argument for one that is wrong or needs a parameter that is not given.
    double Evaluate(Parameters parameters = {}) const;
    std::int64_t EvaluateWhole(Parameters parameters = {}) const;  // without the part behind the point

private:
    std::string _text;
    mutable std::shared_ptr<ExpressionParser> _parser;  // made by the first evaluation
};
}
