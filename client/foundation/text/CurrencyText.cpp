/*
 * Writes amounts of money as grouped numbers, alone or with markup that shows a currency's
 * picture. The functions build on each other: the button text uses the emphasized form, which uses
 * the plain number. What they know of a currency comes from one table, and a currency outside it
 * falls back to a form without a picture.
 */
#include "text/CurrencyText.h"

#include "engine/text/Concat.h"
#include "text/T.h"

using engine::Concat;
using L10N::T;

namespace {
struct CurrencyLook {
    std::string_view Tag;
    std::string_view Icon;
};

// The value of the currency is the index of its row, so the order of the rows has to follow the
// enum. A negative value turns into a huge index in the cast and gives null like one past the end.
const CurrencyLook* LookOf(CurrencyText::Currency currency) {
    static constexpr CurrencyLook looks[]{{"<t_stone/>", "tstone_icon"},
                                          {"<gem/>", "warpgem_icon"},
                                          {"<coin/>", "selvora_coin"},
                                          {"<cashshop_mileage/>", "icon_mileage"}};
    const auto index = static_cast<std::size_t>(currency);
    return index < std::size(looks) ? &looks[index] : nullptr;
}
}

std::string CurrencyText::CurrencyFormat(std::int64_t amount) {
    return T::Format("{0:N0}", amount);
}

// With the second row, 12480 becomes "<gem/> 12,480".
std::string CurrencyText::CurrencyFormat(std::int64_t amount, Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    return look ? Concat(look->Tag, ' ', CurrencyFormat(amount)) : CurrencyFormat(amount);
}

std::string CurrencyText::CurrencyFormat(std::int64_t amount, std::string_view icon, float iconScale) {
    // At a scale of 1 the pattern leaves the scale out, and the third argument goes unused.
    return T::Format(iconScale == 1 ? "[c][ffffff][icon={1}][-][/c] {0:N0}" : "[c][ffffff][icon={1}:{2}][-][/c] {0:N0}",
                     amount, icon, iconScale);
}

// With the second row, 12480 gives "[preset=round_box?<gem/>    12,480]", and without a row
// "<em>12,480</em>".
std::string CurrencyText::CurrencyEmphasisFormat(std::int64_t amount, Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    return look ? Concat("[preset=round_box?", look->Tag, "    ", CurrencyFormat(amount), ']')
                : Concat("<em>", CurrencyFormat(amount), "</em>");
}

std::string CurrencyText::ToCurrencyButtonText(std::string_view text, std::int64_t amount, Currency currency) {
    return Concat(text, "  ", CurrencyEmphasisFormat(amount, currency));
}

// The view points to a literal, so it may be kept.
std::string_view CurrencyText::GetIcon(Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    return look ? look->Icon : std::string_view();
}
