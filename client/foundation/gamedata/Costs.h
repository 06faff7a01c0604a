#pragma once

#include <cstdint>

#include "gamedata/Expression.h"
#include "gamedata/Tables.h"
#include "shared/Economy.h"
#include "shared/Estate.h"

namespace Yaml {

// What an estate costs, by its owner; the formulas know its size.
struct EstateCost {
    engine::OrderedMap<Shared::Estate::OwnerType, Expression> ExtendingCost;
    engine::OrderedMap<Shared::Estate::OwnerType, Expression> ExpandingCost;

    std::int64_t GetExtendingCost(Shared::Estate::OwnerType ownerType, int size) const;
    std::int64_t GetExpandingCost(Shared::Estate::OwnerType ownerType, int size) const;
    REFLECTED
};

struct CargoCost {
    Expression ImmediateReceivingCost;

    // Of a cargo that would arrive in so many seconds.
    std::int64_t GetImmediateReceivingCost(double leftTime) const {
        return ImmediateReceivingCost.EvaluateWhole({{"left_time", leftTime}});
    }
    REFLECTED
};

// An amount as a document gives it: a number, or a formula in its place.
struct AmountYaml {
    std::int64_t Fixed = 0;
    Expression Formula;
};

// A price in money or in vouchers.
struct MoneyYaml {
    AmountYaml Amount;
    Shared::Economy::Currency Currency{};
    int VoucherAmount = 0;
    std::string VoucherId;

    std::int64_t GetAmount() const { return Amount.Fixed; }  // 0 for a price that is a formula
    std::int64_t GetAmount(Expression::Parameters parameters) const {
        return Amount.Formula ? Amount.Formula.EvaluateWhole(parameters) : Amount.Fixed;
    }
    REFLECTED
};

struct CostsYaml : Singleton<CostsYaml> {
    EstateCost Estate;
    CargoCost Cargo;
    int SkillUntrain = 0;
    MoneyYaml BalloonTicket;
    MoneyYaml ArtifactRename;
    MoneyYaml ClanWarpholeVisit;  // knows "left_time", the seconds until the next free one
    REFLECTED
};

// What it costs to finish buildings at once.
struct CashYaml : Singleton<CashYaml> {
    std::vector<std::vector<int>> instant_construction;  // pairs of remaining seconds and price, in rising order

    // Between the points of the table the price changes evenly, and goes on so after the last.
    int PriceOfSkipping(float remain) const;
    REFLECTED
};
}
