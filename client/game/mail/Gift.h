#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/math/Vectors.h"
#include "net/Money.h"

namespace Messages {
struct Item;
struct VoucherInfo;
}

// Something that mails and calendars give: an item, money or a voucher.
class Gift {
public:
    Gift() = default;
    explicit Gift(const Messages::Item& item, int count = 1);
    explicit Gift(const Money& money) : _money(money), _count(money.Amount) {}
    explicit Gift(const Messages::VoucherInfo& voucher);

    const Messages::Item* Item() const { return _item.get(); }  // null for the others
    bool IsEmpty() const { return !_item && _money.Amount < 1 && _voucherId.empty(); }
    int Count() const { return _count; }
    int Level() const;  // 0 for what has none

    std::string Name() const;
    std::string Icon() const;
    std::optional<engine::Color> IconColor() const;
    std::string Details() const;  // for a tooltip

private:
    std::shared_ptr<const Messages::Item> _item;
    Money _money;
    std::string _voucherId;
    int _count = 0;
};
