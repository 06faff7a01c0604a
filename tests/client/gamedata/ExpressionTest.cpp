/*
 * Works out formulas from the game data: each is parsed from text, then evaluated with named
 * parameters to a double or to a whole number. The tests cover operators and functions, reuse with
 * other parameters, rounding and errors.
 */
#include "gamedata/Expression.h"

#include <cmath>
#include <limits>

namespace {

using Yaml::Expression;

TEST(Expression, CalculatesAsDesignersWrite) {
    // With size 3, int(3 * 1.5) cuts 4.5 to 4. log takes its base second, so log(8, 2) is 3, and
    // an empty formula is 0.
    const std::pair<const char*, double> formulas[] = {
        {"int(size * 1.5)", 4},
        {"size / 2", 1.5},
        {"max(0, left_time) * 2", 3},
        {"min(size, 2) + 7 % 4", 5},
        {"log10(100) + Log10(1000)", 5},
        {"log(exp(2)) + log(8, 2)", 5},
        {"pow(size, 2) - sqrt(16)", 5},
        {"-size + 1e2", 97},
        {"150", 150},
        {"", 0},
    };
    for (const auto& [formula, result] : formulas)
        EXPECT_NEAR(Expression(formula).Evaluate({{"size", 3}, {"left_time", 1.5}}), result, 1e-9) << formula;
}

TEST(Expression, TakesOtherParametersEachTime) {
    const Expression price("max(0, left_time) * 2");
    EXPECT_EQ(price.Evaluate({{"left_time", 1.5}}), 3);
    EXPECT_EQ(price.Evaluate({{"left_time", -1.5}}), 0);
}

TEST(Expression, CutsWholeNumbersTowardsZero) {
    // 1e30 stops at the largest value, while sqrt(-1) and infinity times 0 are not numbers and
    // become 0.
    const std::pair<const char*, std::int64_t> formulas[] = {{"2.9", 2},
                                                             {"-2.9", -2},
                                                             {"1e30", std::numeric_limits<std::int64_t>::max()},
                                                             {"sqrt(-1)", 0},
                                                             {"1 / 0 * 0", 0}};
    for (const auto& [formula, result] : formulas)
        EXPECT_EQ(Expression(formula).EvaluateWhole(), result) << formula;
}

TEST(Expression, SaysWhatIsWrongWithAFormula) {
    // "size" fails because only level is given.
    for (const char* formula : {"size *", "unknown(3)", "size", "log(1, 2, 3)"})
        EXPECT_THROW(Expression(formula).Evaluate({{"level", 3}}), std::invalid_argument) << formula;
}
}
