#pragma once

#include <functional>
#include <string>

#include "ui/TooltipBase.h"

namespace engine::ui {
class Label;
class Sprite;
}
class KScrollView;
class SelectableButton;

namespace UI::Shop {

// A kind of voucher: what it is for, how many the player has, and until when.
class VoucherWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    struct Content {
        std::string Icon;
        engine::Color IconColor;
        std::string Title;
        std::string Description;
        std::string Expiry;  // empty for vouchers that stay
        std::string Count;
        std::function<void()> Clicked;  // of the count; none when it leads nowhere
    };
    void Set(Content content);

    void OnClick() override;

    REFLECTED_COMPONENT(VoucherWidget)

private:
    void UpdateLayout();

    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _title;
    engine::Ref<engine::ui::Label> _description;
    engine::Ref<engine::ui::Label> _expiry;
    engine::Ref<SelectableButton> _button;
    bool _hasExpiry = false;
};

// The vouchers that the player holds. Those for voyages lead to the port.
class ShopVouchersPopup : public TooltipBase {
public:
    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(ShopVouchersPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    static void VoucherWidgetButton_Clicked();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KScrollView> _voucherList;
    engine::Ref<engine::SceneObject> _noVoucherWidget;
};
}
