/*
 * Registers the fields of the messages for selling, buying and collecting payment on the market.
 */
#include "messages/items/Trade.h"

#include "net/WireTypes.h"

namespace Messages {

// PaymentIds is a list, so one BuyProduct can name several payments for its single product.
REFLECT(BuyProduct, ProductId, PaymentIds)
REFLECT(RegisterMultipleProducts, ItemIds, EachPrice, Duration)
REFLECT(RegisterProduct, ItemId, Price, Duration)
REFLECT(UnregisterProduct, ProductId)
REFLECT(WithdrawProduct, ProductId)
REFLECT(ProductSold, Item, Price)
REFLECT(ProductStateUpdated, ProductId, State)
REFLECT(MarketCollectPayment, ProductId)
REFLECT_EMPTY(MarketCollectAllPayments)
REFLECT(MarketCollectablePaymentExists, Exists)
REFLECT(MarketPaymentReceived, FirstItemName, ItemCount, TotalPrice)
}
