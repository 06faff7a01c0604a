/*
 * Answers what a window shows of a gift by asking in a fixed order: an item first, then a voucher,
 * and money when there is neither. A gift with nothing in it takes the money path too. An item is
 * copied once and then shared by copies of the gift, while a voucher keeps only its id and is
 * looked up in the game data when asked.
 */
#include "mail/Gift.h"

#include "core/ColorExtensions.h"
#include "engine/text/Concat.h"
#include "gamedata/Vouchers.h"
#include "items/Inventory.h"
#include "messages/items/Item.h"
#include "messages/items/Wallet.h"
#include "text/T.h"

using L10N::T;
using Logic::Item::Inventory;

Gift::Gift(const Messages::Item& item, int count) : _item(std::make_shared<Messages::Item>(item)), _count(count) {}

Gift::Gift(const Messages::VoucherInfo& voucher) : _voucherId(voucher.VoucherId), _count(voucher.Count) {}

int Gift::Level() const {
    return _item ? _item->Level : 0;
}

std::string Gift::Name() const {
    if (_item)
        return _item->Name;
    return _voucherId.empty() ? T::GetName(_money.Currency) : std::string(Yaml::Vouchers::Get(_voucherId)->Name);
}

std::string Gift::Icon() const {
    if (_item)
        return _item->Icon;
    return _voucherId.empty() ? std::string(Inventory::GetIcon(_money.Currency))
                              : Yaml::Vouchers::Get(_voucherId)->Icon;
}

std::optional<engine::Color> Gift::IconColor() const {
    // Items and money carry no voucher id, so they get no colour of their own.
    if (_voucherId.empty())
        return std::nullopt;
    return Utils::Extensions::ToColor(Yaml::Vouchers::Get(_voucherId)->GetHexColor());
}

std::string Gift::Details() const {
    if (_item)
        return _item->Description;
    if (_voucherId.empty())
        return Inventory::CurrencyFormat(_money.Amount, _money.Currency);
    return engine::Concat(Yaml::Vouchers::Get(_voucherId)->Description, '\n',
                          T::_("해당 이용권은 <em>상점</em> 메뉴 내 <em>특송 화물</em> 카테고리의 <em>이용권 보기</em> "
                               "항목을 통해 확인할 수 있습니다."));
}
