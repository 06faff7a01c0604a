#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

#include "shared/Economy.h"

// An amount of one currency. Amounts of different currencies can't be compared or added: that throws, `==` included.
// Only Equals may be asked about any two. Amounts stop at the limits of 32 bits.
struct Money {
    struct DifferentCurrencyException : std::logic_error {
        using std::logic_error::logic_error;
    };

    std::int32_t Amount = 0;
    Shared::Economy::Currency Currency = Shared::Economy::Currency::TStone;

    Money() = default;
    Money(std::int64_t amount, Shared::Economy::Currency currency);

    bool Equals(const Money& other) const { return Amount == other.Amount && Currency == other.Currency; }
    int CompareTo(const Money& other) const;
    std::size_t GetHashCode() const;
    std::string ToString() const;

    static void RequireSameCurrencies(const Money& m1, const Money& m2);

    friend bool operator==(const Money& m1, const Money& m2) { return m1.CompareTo(m2) == 0; }
    friend std::strong_ordering operator<=>(const Money& m1, const Money& m2) { return m1.CompareTo(m2) <=> 0; }
    friend Money operator+(const Money& m1, const Money& m2);
    friend Money operator-(const Money& m1, const Money& m2);
    friend Money operator+(const Money& money, std::int32_t amount);
    friend Money operator-(const Money& money, std::int32_t amount);
    friend Money operator*(const Money& money, std::int32_t factor);
};

template <>
struct std::hash<Money> {
    std::size_t operator()(const Money& money) const { return money.GetHashCode(); }
};
