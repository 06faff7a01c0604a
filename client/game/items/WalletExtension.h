/*
 * Answers questions about a wallet message without changing it: balances by currency and vouchers
 * by id or by guide type. The two balances are read separately and added up in GetBalance.
 * Vouchers are searched in the wallet's list, and their type comes from the design data.
 */
#pragma once

#include <algorithm>
#include <string_view>

#include "gamedata/Vouchers.h"
#include "messages/items/Wallet.h"

// What a wallet holds. Paid and free money is kept apart and spent as one.
namespace WalletExtension {

using Currency = Shared::Economy::Currency;

inline std::int64_t GetPaidBalance(const Messages::Wallet& wallet, Currency currency) {
    return wallet.PaidBalances.Get(currency);
}
inline std::int64_t GetUnpaidBalance(const Messages::Wallet& wallet, Currency currency) {
    return wallet.UnpaidBalances.Get(currency);
}
inline std::int64_t GetBalance(const Messages::Wallet& wallet, Currency currency) {
    return GetPaidBalance(wallet, currency) + GetUnpaidBalance(wallet, currency);
}
inline int GetVoucherCount(const Messages::Wallet& wallet, std::string_view id) {
    const auto found = std::find_if(wallet.Vouchers.begin(), wallet.Vouchers.end(),
                                    [id](const Messages::VoucherInfo& voucher) { return voucher.VoucherId == id; });
    // The first entry with the id decides; its count isn't added to that of others.
    return found == wallet.Vouchers.end() ? 0 : found->Count;
}
inline bool HasVouchers(const Messages::Wallet& wallet, Shared::Voucher::GuideType type) {
    return std::any_of(wallet.Vouchers.begin(), wallet.Vouchers.end(), [type](const Messages::VoucherInfo& voucher) {
        const auto record = Yaml::Vouchers::Get(voucher.VoucherId);
        // An entry whose count has gone down to 0 doesn't count as having the voucher.
        return voucher.Count > 0 && record->IsValid() && record->GuideType == type;
    });
}
}
