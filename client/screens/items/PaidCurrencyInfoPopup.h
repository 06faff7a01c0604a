#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Widget.h"
#include "shared/Economy.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
class SelectableButton;

// One kind of the player's money: how much of it he has paid for, and how much was a gift.
class PaidCurrencyInfoWidget : public engine::ui::Widget {
public:
    void Set(Shared::Economy::Currency type);
    void OnFirstFrame() override;
    REFLECTED_COMPONENT(PaidCurrencyInfoWidget)

private:
    engine::Ref<engine::ui::Label> _currencyNameLabel;
    engine::Ref<engine::ui::Sprite> _currencyIconSprite;
    engine::Ref<engine::ui::Label> _totalAmountLabel;
    engine::Ref<engine::ui::Label> _paidLabel;
    engine::Ref<engine::ui::Label> _paidAmountLabel;
    engine::Ref<engine::ui::Label> _unpaidLabel;
    engine::Ref<engine::ui::Label> _unpaidAmountLabel;
};

// Lists kinds of money side by side.
//
//   UIManager::Popup()->Tooltip<PaidCurrencyInfoPopup>()->DefaultSetting().Show(engine::Vec2(0));
class PaidCurrencyInfoPopup : public TooltipBase {
public:
    // Both count for one showing.
    void SetCurrency(Shared::Economy::Currency type) { _types.push_back(type); }
    void SetCaption(std::string_view caption) { _caption = caption; }
    PaidCurrencyInfoPopup& DefaultSetting();  // the money of the shop

    REFLECTED_COMPONENT(PaidCurrencyInfoPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void OnHide() override;

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<PaidCurrencyInfoWidget> _infoBase;
    engine::Ref<engine::ui::Label> _captionLabel;
    engine::Ref<SelectableButton> _confirmButton;
    std::vector<Shared::Economy::Currency> _types;
    std::string _caption;
    ListObjectPool<PaidCurrencyInfoWidget> _infos;
};
