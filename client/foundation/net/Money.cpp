/*
 * Calculates with amounts that belong to a currency. Operators widen to 64 bits and the
 * constructor clamps to 32, so results stop at the limits instead of wrapping. Two Moneys must
 * share a currency to be added, subtracted or compared; otherwise an exception is thrown.
 */
#include "net/Money.h"

#include <algorithm>
#include <limits>

#include "engine/text/Concat.h"
#include "engine/types/Type.h"

using Shared::Economy::Currency;

namespace {
std::string NameOf(Currency currency) {
    const auto number = static_cast<std::int64_t>(currency);
    const std::string_view name = engine::NameOf(Shared::Economy::CurrencyReflection, number);
    // A value without a name appears as its number.
    return name.empty() ? engine::Concat(number) : std::string(name);
}
}

// The largest 32-bit amount, 2147483647, plus 1 stays 2147483647.
Money::Money(std::int64_t amount, Shared::Economy::Currency currency)
    : Amount(static_cast<std::int32_t>(std::clamp<std::int64_t>(amount, std::numeric_limits<std::int32_t>::min(),
                                                                std::numeric_limits<std::int32_t>::max()))),
      Currency(currency) {}

int Money::CompareTo(const Money& other) const {
    RequireSameCurrencies(*this, other);
    // 3 against 5 gives 0 - 1 = -1. Subtracting the amounts themselves could overflow.
    return (Amount > other.Amount) - (Amount < other.Amount);
}

std::size_t Money::GetHashCode() const {
    // Unsigned, so that the product may wrap.
    return (static_cast<std::uint32_t>(Amount) * 397u) ^ static_cast<std::uint32_t>(Currency);
}

std::string Money::ToString() const {
    return engine::Concat("<Money Amount=", Amount, " Currency=", NameOf(Currency), ">");
}

void Money::RequireSameCurrencies(const Money& m1, const Money& m2) {
    if (m1.Currency != m2.Currency)
        throw DifferentCurrencyException(
            engine::Concat("Different currencies: ", NameOf(m1.Currency), " != ", NameOf(m2.Currency)));
}

Money operator+(const Money& m1, const Money& m2) {
    Money::RequireSameCurrencies(m1, m2);
    return m1 + m2.Amount;
}

Money operator-(const Money& m1, const Money& m2) {
    Money::RequireSameCurrencies(m1, m2);
    return m1 - m2.Amount;
}

Money operator+(const Money& money, std::int32_t amount) {
    return {std::int64_t{money.Amount} + amount, money.Currency};
}

Money operator-(const Money& money, std::int32_t amount) {
    return {std::int64_t{money.Amount} - amount, money.Currency};
}

// The product of two 32-bit numbers fits into 64 bits, so nothing is lost before the clamp.
Money operator*(const Money& money, std::int32_t factor) {
    return {std::int64_t{money.Amount} * factor, money.Currency};
}
