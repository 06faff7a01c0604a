/*
 * Registers the fields of the purchases box messages and of what a purchase can contain.
 */
#include "messages/items/Purchases.h"

#include "net/WireTypes.h"

namespace Messages {

// A Purchase holds an item, an emotion or nothing in Content.
REFLECT(ItemPurchaseContent, Item)
REFLECT(EmotionPurchaseContent, Emotion)
REFLECT_EMPTY(PurchaseContent)
REFLECT(Purchase, Id, CommodityId, PurchasedAt, AcceptedAt, ExpiresAt, Content)
REFLECT(Purchased, Purchases)
REFLECT_EMPTY(GetPurchases)
REFLECT(Purchases, _Purchases)
REFLECT(AcceptPurchase, PurchaseId)
REFLECT_EMPTY(AcceptAllPurchases)
REFLECT(PurcasesAccepted, TotalCount, AcceptedCount, Errors)
}
