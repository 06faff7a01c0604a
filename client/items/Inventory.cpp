/*
 * Turns amounts of money into marked-up text for labels and buttons. The overloads build on the
 * plain CurrencyFormat, and those that take a currency get its tag or icon from one table through
 * LookOf. A currency that the table doesn't know still gives a readable amount, only without a
 * picture.
 */
#include "items/Inventory.h"

#include "engine/text/Concat.h"
#include "ui/text/T.h"

namespace Logic::Item {

using engine::Concat;
using L10N::T;

namespace {
struct CurrencyLook {
    std::string_view Tag;
    std::string_view Icon;
};

const CurrencyLook* LookOf(Inventory::Currency currency) {
    // Indexed by the value of the enum, so the rows must stand in the order of
    // Inventory::Currency.
    static constexpr CurrencyLook looks[]{{"<t_stone/>", "tstone_icon"},
                                          {"<gem/>", "warpgem_icon"},
                                          {"<coin/>", "selvora_coin"},
                                          {"<cashshop_mileage/>", "icon_mileage"}};
    // The cast to an unsigned type makes a negative value huge, so the single comparison below
    // guards both ends of the table.
    const auto index = static_cast<std::size_t>(currency);
    return index < std::size(looks) ? &looks[index] : nullptr;
}
}

std::string Inventory::CurrencyFormat(std::int64_t amount) {
    return T::Format("{0:N0}", amount);
}

std::string Inventory::CurrencyFormat(std::int64_t amount, Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    // 5 with the second row gives "<gem/> 5", and an unknown currency gives just "5".
    return look ? Concat(look->Tag, ' ', CurrencyFormat(amount)) : CurrencyFormat(amount);
}

std::string Inventory::CurrencyFormat(std::int64_t amount, std::string_view icon, float iconScale) {
    // At a scale of 1 the tag names the icon alone and the third argument goes unused; otherwise
    // the scale follows the icon after a colon.
    return T::Format(iconScale == 1 ? "[c][ffffff][icon={1}][-][/c] {0:N0}" : "[c][ffffff][icon={1}:{2}][-][/c] {0:N0}",
                     amount, icon, iconScale);
}

std::string Inventory::CurrencyEmphasisFormat(std::int64_t amount, Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    // 5 with the second row gives "[preset=round_box?<gem/>    5]", and an unknown currency gives
    // "<em>5</em>".
    return look ? Concat("[preset=round_box?", look->Tag, "    ", CurrencyFormat(amount), ']')
                : Concat("<em>", CurrencyFormat(amount), "</em>");
}

std::string Inventory::ToCurrencyButtonText(std::string_view text, std::int64_t amount, Currency currency) {
    return Concat(text, "  ", CurrencyEmphasisFormat(amount, currency));
}

// The view points to literals, so it stays valid for good. It is empty for an unknown currency.
std::string_view Inventory::GetIcon(Currency currency) {
    const CurrencyLook* look = LookOf(currency);
    return look ? look->Icon : std::string_view();
}
}
