#pragma once

#include <string>
#include <string_view>

#include "engine/ui/TouchHandler.h"
#include "uikit/PurseWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}

// How much the player has of something, with its picture. Where the shop sells it, a tap leads there.
class CurrencyWidget : public PurseWidget, public engine::ui::TouchHandler {
public:
    void SetCurrencyType(Currency type) override;
    void SetVoucherType(std::string_view voucherId) override;
    void SetClanFund() override;
    void SetSkillPoint();
    void Refresh();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick() override;

    REFLECTED_COMPONENT(CurrencyWidget)

private:
    enum class Subject { Currency, Voucher, ClanFund, SkillPoint };

    void Set(Subject subject, Currency type = Currency::Invalid, std::string_view voucherId = {});
    void Show(std::string_view icon, std::string_view amount);
    void ShowBalance();
    void ShowVoucher();
    void AskForClanFund();

    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _amountLabel;
    engine::Ref<engine::SceneObject> _chargeButton;  // the sign that there is more in the shop
    Subject _subject = Subject::Currency;
    Currency _currencyType = Currency::Invalid;
    std::string _voucherId;
};
