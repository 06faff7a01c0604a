/*
 * Registers the fields of the wallet, its vouchers, its update and the coin transfer.
 */
#include "messages/items/Wallet.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(VoucherInfo, VoucherId, Count)
REFLECT(Wallet, PaidBalances, UnpaidBalances, Vouchers)
REFLECT(WalletUpdated, EntityId, Wallet)
REFLECT(TransferSelvoraCoin, RecipientEntityId, Amount)
}
