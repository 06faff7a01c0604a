#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Component.h"
#include "shared/Economy.h"

namespace engine::ui {
class Label;
class Sprite;
}

// How much the player has of something, with its picture.
class CurrencyWidget : public engine::Component {
public:
    using Currency = Shared::Economy::Currency;

    void SetCurrencyType(Currency type);
    void SetVoucherType(std::string_view voucherId);
    void SetClanFund();
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CurrencyWidget)

private:
    void Set(Currency type, std::string_view voucherId, bool isClanFund);

    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _amountLabel;
    Currency _currencyType = Currency::Invalid;
    std::string _voucherId;
    bool _clanFund = false;
};
