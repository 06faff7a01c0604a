/*
 * Reads prices that are either numbers or formulas, and works out what estates and skipped
 * building time cost. AmountForm decides while reading which half of an AmountYaml is filled, and
 * MoneyYaml::GetAmount relies on that choice. Estate costs go through CostOf to the owner's
 * formula, while PriceOfSkipping interpolates in a table of points.
 */
#include "gamedata/Costs.h"

#include <rapidjson/document.h>

#include "engine/types/Json.h"
#include "gamedata/RecordTypes.h"

using Shared::Estate::OwnerType;

namespace {
constexpr engine::CustomForm AmountForm{
    .Print =
        [](std::string& text, const void* value) {
            const auto& amount = *static_cast<const Yaml::AmountYaml*>(value);
            // The formula goes first, as in GetAmount with parameters; Fixed counts only when
            // there is none.
            text += amount.Formula ? amount.Formula.Text() : std::to_string(amount.Fixed);
        },
    .ReadJson =
        [](const rapidjson::Value& json, void* value, const engine::JsonOptions& options) {
            auto& amount = *static_cast<Yaml::AmountYaml*>(value);
            // Clears both halves, so that a formula from an earlier read can't outlive a new
            // number and win over it.
            amount = {};
            // Only whole numbers land in Fixed. Anything else, a text such as "size * 2" for one,
            // goes to the reader of Expression, which decides whether to accept it.
            if (json.IsInt64())
                amount.Fixed = json.GetInt64();
            else
                engine::ReadJson(engine::TypeOf<Yaml::Expression>(), json, &amount.Formula, options);
        },
    .Copy =
        [](void* to, const void* from) {
            *static_cast<Yaml::AmountYaml*>(to) = *static_cast<const Yaml::AmountYaml*>(from);
        }};

// An owner without an entry pays 0, and that is no error. For the others the fraction is dropped:
// "size * 1.5" with size 3 makes 4.5 and costs 4.
std::int64_t CostOf(const engine::OrderedMap<OwnerType, Yaml::Expression>& costs, OwnerType owner, int size) {
    const Yaml::Expression* cost = costs.Find(owner);
    return cost ? cost->EvaluateWhole({{"size", size}}) : 0;
}
}

template <>
struct engine::TypeMaker<Yaml::AmountYaml> {
    static constexpr Type Make() { return MakeCustom<Yaml::AmountYaml>("Amount", AmountForm); }
};

namespace Yaml {

REFLECT(EstateCost, ExtendingCost, ExpandingCost)
REFLECT(CargoCost, ImmediateReceivingCost)
REFLECT(MoneyYaml, Amount, Currency, VoucherAmount, VoucherId)
REFLECT(CostsYaml, Estate, Cargo, SkillUntrain, BalloonTicket, ArtifactRename, ClanWarpholeVisit)
REFLECT(CashYaml, instant_construction)

int CashYaml::PriceOfSkipping(float remain) const {
    // The line starts at 0 seconds with a price of 1, which is also the answer for an empty table.
    std::pair<int, int> before(0, 1), point(0, 1);
    for (const std::vector<int>& row : instant_construction) {
        if (row.size() < 2)
            continue;
        // Moves the pair of points one row on and stops at the first row beyond `remain`. With
        // rows {60, 10} and {120, 30}, 90 seconds end between these two: the share is 0.5 and the
        // price 20. For 180 seconds the loop runs out with the same pair, the share is 2 and the
        // price 50.
        before = std::exchange(point, {row[0], row[1]});
        if (static_cast<float>(point.first) > remain)
            break;
    }
    // Two points at the same second would make the division below one by zero.
    if (point.first == before.first)
        return point.second;
    const float share = (remain - static_cast<float>(before.first)) / static_cast<float>(point.first - before.first);
    return static_cast<int>(static_cast<float>(before.second) +
                            static_cast<float>(point.second - before.second) * share);
}

std::int64_t EstateCost::GetExtendingCost(OwnerType ownerType, int size) const {
    return CostOf(ExtendingCost, ownerType, size);
}

std::int64_t EstateCost::GetExpandingCost(OwnerType ownerType, int size) const {
    return CostOf(ExpandingCost, ownerType, size);
}
}
