/*
 * Copies a server product into a listing and keeps track of a pending request by the time it was
 * made.
 */
#include "market/Commodity.h"

#include "engine/app/Time.h"
#include "messages/items/Products.h"

using Logic::Item::ItemData;

namespace Logic::Market {

void Commodity::Set(const Messages::Product& product, bool includeFee) {
    Id = product.Id;
    RegionId = product.RegionId;
    RegisteredAt = product.ListedAt;
    ExpireAt = product.ExpiresAt;
    DeletesAt = product.DeletesAt;
    PurchasedAt = product.PurchasedAt;
    FinalPrice = product.Price + (includeFee ? product.Fee : 0);
    CurrencyType = product.Currency;
    State = product.State;
    // Existing items are updated in place while their count stays the same; a different count
    // discards them all.
    if (Items.size() != product.Items.size())
        Items.assign(product.Items.size(), nullptr);
    for (std::size_t i = 0; i < Items.size(); ++i)
        if (Items[i])
            Items[i]->Set(product.Items[i]);
        else
            Items[i] = std::make_shared<ItemData>(product.Items[i]);
}

bool Commodity::IsWaiting() {
    constexpr float LongestWait = 5;
    // Asked at 10, it still waits at 15 and is free after that.
    if (_requestAt && engine::Time::Now - *_requestAt > LongestWait)
        _requestAt.reset();
    return _requestAt.has_value();
}

void Commodity::SetToWait() {
    _requestAt = engine::Time::Now;
}
}
