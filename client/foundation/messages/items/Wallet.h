#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "shared/Economy.h"

namespace Messages {

// How many vouchers of one kind are held or given.
struct VoucherInfo {
    std::string VoucherId;
    std::int32_t Count = 0;
    REFLECTED
};

// What a character can spend. A balance is its paid and its unpaid part together.
struct Wallet {
    engine::OrderedMap<Shared::Economy::Currency, std::int64_t> PaidBalances;
    engine::OrderedMap<Shared::Economy::Currency, std::int64_t> UnpaidBalances;
    std::vector<VoucherInfo> Vouchers;
    REFLECTED
};

struct WalletUpdated {
    std::string EntityId;
    Messages::Wallet Wallet;
    REFLECTED_MESSAGE(5198234)
};

// Gives coins to another character of the same account.
struct TransferSelvoraCoin {
    std::string RecipientEntityId;
    std::int64_t Amount = 0;
    REFLECTED_MESSAGE(5092384)
};
}
