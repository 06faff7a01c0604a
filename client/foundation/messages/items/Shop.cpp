/*
 * Registers the fields of the messages that list the shop's offers and buy one.
 */
#include "messages/items/Shop.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT_EMPTY(GetCommodities)
REFLECT(CommodityInfo, Id, PurchasableCount, PurchasableAt)
REFLECT(Commodities, CommodityInfos)
REFLECT(PurchaseCommodity, CommodityId)
REFLECT(PurchaseCommodityWithVoucher, CommodityId)
}
