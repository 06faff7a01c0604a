/*
 * Turns a condition text into postfix order once, then runs it against items with a stack of truth
 * values. The constructor converts only a text that contains & or |. A lone name, negated or not,
 * and a text that fails to convert leave the expression empty, and Evaluate then hands the text
 * itself to the predicate. The derived constructors supply just the predicate that gives the names
 * their meaning.
 */
#include "items/ItemEvaluator.h"

#include <algorithm>
#include <stdexcept>

#include "engine/text/Concat.h"
#include "items/ItemData.h"

namespace Logic::Item {

ItemEvaluator::ItemEvaluator(std::string text, Predicate predicate) : _value(std::move(text)), _predicate(predicate) {
    // A failed conversion may have stored entries already. They must go, because an empty
    // expression is what sends Evaluate to the single-name path.
    if (_value.find_first_of("&|") != std::string::npos && !Convert())
        _expression.clear();
}

int ItemEvaluator::Priority(std::string_view op) {
    if (op == "|")
        return 0;
    if (op == "&")
        return 1;
    if (op == "!")
        return 2;
    if (op == "(")
        return -1;
    throw std::invalid_argument(engine::Concat(op, " is not implemented"));
}

bool ItemEvaluator::Convert() {
    std::vector<std::string> operators;
    std::string name;
    int operands = 0, binaries = 0;
    const auto endName = [&] {
        if (name.empty())
            return;
        _expression.push_back(std::exchange(name, {}));
        ++operands;
    };
    const auto popOperator = [&] {
        _expression.push_back(std::move(operators.back()));
        operators.pop_back();
    };

    for (const char sign : _value) {
        if (sign == ' ' || sign == '\t')
            continue;
        if (sign == '!' || sign == '&' || sign == '|') {
            endName();
            binaries += sign != '!';
            // A binary operator needs an operand before it: "& a" stops here with one binary and
            // no operands.
            if (binaries > operands)
                return false;
            const std::string op(1, sign);
            // Only a stronger operator is popped, so in "!!a" the first ! waits for its operand,
            // and "(" with its -1 stays until the bracket closes. "a & !(b | c)" becomes a b c | !
            // &.
            while (!operators.empty() && Priority(operators.back()) > Priority(op))
                popOperator();
            operators.push_back(op);
        } else if (sign == '(') {
            operators.emplace_back("(");
        } else if (sign == ')') {
            endName();
            while (!operators.empty() && operators.back() != "(")
                popOperator();
            if (operators.empty())
                return false;
            operators.pop_back();
        } else {
            name += sign;
        }
    }
    endName();
    while (!operators.empty()) {
        if (operators.back() == "(")
            return false;
        popOperator();
    }
    return true;
}

bool ItemEvaluator::Evaluate(const ItemData* item) const {
    if (!item)
        return false;
    if (_expression.empty()) {
        if (_value.starts_with('!'))
            return !_predicate(*item, std::string_view(_value).substr(1));
        return _value.empty() || _predicate(*item, _value);
    }

    // One buffer serves all evaluators, so a predicate must not run another expression while this
    // loop uses it.
    static std::vector<char> values;  // kept, so that counting an inventory allocates nothing
    values.clear();
    const auto pop = [] {
        if (values.empty())  // an operator at the end lacks what follows it
            return false;
        const bool value = values.back() != 0;
        values.pop_back();
        return value;
    };
    for (const std::string& entry : _expression) {
        if (entry == "|" || entry == "&") {
            // Both operands must leave the stack, even when one alone would decide.
            const bool right = pop(), left = pop();
            values.push_back(entry == "|" ? left || right : left && right);
        } else {
            values.push_back(entry == "!" ? !pop() : _predicate(*item, entry));
        }
    }
    return pop();
}

// An empty tag gets here only from the text "!", which is therefore false for every item.
TagEvaluator::TagEvaluator(std::string text)
    : ItemEvaluator(std::move(text),
                    [](const ItemData& item, std::string_view tag) { return tag.empty() || item.HasTag(tag); }) {}

PrototypeEvaluator::PrototypeEvaluator(std::string text)
    : ItemEvaluator(std::move(text),
                    [](const ItemData& item, std::string_view name) { return item.PrototypeName == name; }) {}
}
