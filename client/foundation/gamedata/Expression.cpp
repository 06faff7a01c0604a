/*
 * Evaluates the formulas of the design data with muParser. An Expression holds only text until its
 * first evaluation, which builds an ExpressionParser and keeps it; later calls just set the
 * variables and calculate. Copies of an Expression made after that share the parser and its
 * variables, so evaluations of them must not run at the same time on several threads.
 */
#include "gamedata/Expression.h"

#include <algorithm>
#include <cmath>
#include <forward_list>
#include <stdexcept>

#include <muParser.h>

#include "core/Maths.h"
#include "engine/text/Concat.h"

namespace {

// With one argument the natural logarithm, with two the one to the base given second: log(8, 2) is
// 3.
double Log(const double* arguments, int count) {
    switch (count) {
        case 1:
            return std::log(arguments[0]);
        case 2:
            return std::log(arguments[0]) / std::log(arguments[1]);
        default:
            throw mu::ParserError("a logarithm takes a number and perhaps a base");
    }
}

// Designers write the functions in lower case, and `int` for `Floor`.
constexpr struct {
    const char* Name;
    mu::fun_type1 Call;
} FunctionsOfOne[] = {{"log10", std::log10}, {"Log10", std::log10}, {"sqrt", std::sqrt}, {"Sqrt", std::sqrt},
                      {"exp", std::exp},     {"Exp", std::exp},     {"int", std::floor}, {"Floor", std::floor}};
constexpr struct {
    const char* Name;
    mu::fun_type2 Call;
} FunctionsOfTwo[] = {{"pow", std::pow},  {"Pow", std::pow},  {"max", std::fmax},
                      {"Max", std::fmax}, {"min", std::fmin}, {"Min", std::fmin}};
}

// A formula as the evaluator holds it, with a place for each of its parameters.
class ExpressionParser {
public:
    explicit ExpressionParser(const std::string& text) {
        _parser.DefineFun("log", Log);
        _parser.DefineFun("Log", Log);
        // Since `int` is std::floor, it rounds down below zero too: int(-1.5) is -2.
        for (const auto& [name, call] : FunctionsOfOne)
            _parser.DefineFun(name, call);
        // These take exactly two arguments, max and min included; a third makes the formula wrong.
        for (const auto& [name, call] : FunctionsOfTwo)
            _parser.DefineFun(name, call);
        // Binds as tightly as * and /, and works on fractions: 7.5 % 2 is 1.5.
        _parser.DefineOprt("%", std::fmod, mu::prMUL_DIV);
        // Has to be set before GetUsedVar, which parses the text and calls the factory for each
        // unknown name. The parser keeps this object's address, so the object must stay where it
        // was made.
        _parser.SetVarFactory(AddVariable, this);
        _parser.SetExpr(text);
        _parser.GetUsedVar();  // makes the variables
    }

    double Evaluate(Yaml::Expression::Parameters parameters) {
        // Goes by what the formula uses, not by what the caller gives: extra parameters are
        // ignored, and a missing one throws before anything is calculated.
        for (Variable& variable : _variables) {
            const auto* given = std::find_if(parameters.begin(), parameters.end(),
                                             [&](const auto& parameter) { return parameter.first == variable.Name; });
            if (given == parameters.end())
                throw std::invalid_argument("the parameter \"" + variable.Name + "\" is not given");
            variable.Value = given->second;
        }
        return _parser.Eval();
    }

private:
    struct Variable {
        std::string Name;
        double Value = 0;
    };

    static double* AddVariable(const char* name, void* self) {
        return &static_cast<ExpressionParser*>(self)->_variables.emplace_front(Variable{name}).Value;
    }

    mu::Parser _parser;
    // A list, because the parser holds pointers to the values. Its elements stay in place when
    // others are added, while those of a vector could move.
    std::forward_list<Variable> _variables;
};

namespace Yaml {

double Expression::Evaluate(Parameters parameters) const {
    if (_text.empty())
        return 0;
    try {
        // When the text can't be parsed, the constructor throws and `_parser` stays null, so the
        // next call tries and fails again.
        if (!_parser)
            _parser = std::make_shared<ExpressionParser>(_text);
        return _parser->Evaluate(parameters);
    } catch (const mu::ParserError& error) {
        // Turns muParser's own error into the promised type and adds the formula's text. The error
        // for a missing parameter has that type already and passes through unchanged.
        throw std::invalid_argument(engine::Concat("The formula \"", _text, "\" is wrong: ", error.GetMsg()));
    }
}

std::int64_t Expression::EvaluateWhole(Parameters parameters) const {
    return Utils::Maths::ToLong(Evaluate(parameters));
}
}
