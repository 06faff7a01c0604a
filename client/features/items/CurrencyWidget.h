/*
 * A purse display whose setters choose one thing to show, and which follows the wallet while it is
 * enabled.
 */
#pragma once

#include <string>
#include <string_view>

#include "uikit/PurseWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}

// How much the player has of something, with its picture.
class CurrencyWidget : public PurseWidget {
public:
    void SetCurrencyType(Currency type) override;
    void SetVoucherType(std::string_view voucherId) override;
    void SetClanFund() override;
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CurrencyWidget)

private:
    void Set(Currency type, std::string_view voucherId, bool isClanFund);

    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _amountLabel;
    // This, _voucherId and _clanFund form one choice: Set writes them together, so nothing of the
    // former choice is left.
    Currency _currencyType = Currency::Invalid;
    std::string _voucherId;
    bool _clanFund = false;
};
