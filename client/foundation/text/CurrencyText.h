#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "shared/Economy.h"

// How amounts of money read, with the picture of their currency.
struct CurrencyText {
    using Currency = Shared::Economy::Currency;

    static std::string CurrencyFormat(std::int64_t amount);                     // "12,480"
    static std::string CurrencyFormat(std::int64_t amount, Currency currency);  // with its picture, for labels
    static std::string CurrencyFormat(std::int64_t amount, std::string_view icon, float iconScale = 1);
    static std::string CurrencyEmphasisFormat(std::int64_t amount, Currency currency);
    static std::string ToCurrencyButtonText(std::string_view text, std::int64_t amount, Currency currency);
    static std::string_view GetIcon(Currency currency);  // empty for none
};
