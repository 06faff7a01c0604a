#pragma once

#include <memory>
#include <string>
#include <utility>

#include "items/ItemData.h"

namespace Logic::Social {
class Motion;
}
namespace Messages {
struct Purchase;
}

namespace Logic::Shop {

// Something that was bought and waits in the purchases box until the player takes it out. Times are the server's.
class Purchase {
public:
    explicit Purchase(const Messages::Purchase& message) { Set(message); }
    void Set(const Messages::Purchase& message);

    std::string Id;
    std::string CommodityId;
    double PurchasedAt = 0;
    double ExpiresAt = 0;
    Logic::Item::ItemPtr Item;  // null when it is none
    std::string Emotion;        // the key of a motion; empty when it is none

    std::string GetName() const;
    std::pair<std::string, ItemColor> GetIcon() const;
    bool GetPayBackMileage(int& mileage) const;        // a motion that the player has already is paid back
    std::string GetAcceptPurchaseDescritpion() const;  // what he reads who has taken it out

private:
    const Logic::Social::Motion* GetMotion() const;
};

using PurchasePtr = std::shared_ptr<Purchase>;
}
