#pragma once

#include <string_view>

#include "engine/objects/Component.h"
#include "shared/Economy.h"

// A cell that tells how much the player has of something. Who knows the purse fills it in.
class PurseWidget : public engine::Component {
public:
    using Currency = Shared::Economy::Currency;

    virtual void SetCurrencyType(Currency type) = 0;
    virtual void SetVoucherType(std::string_view voucherId) = 0;
    virtual void SetClanFund() = 0;

    REFLECTED_COMPONENT(PurseWidget)
};
