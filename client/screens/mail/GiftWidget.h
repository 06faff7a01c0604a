#pragma once

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"
#include "mail/Gift.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;

// Shows a gift with its level and how many there are. A tap tells more.
class GiftWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<> Clicked;

    void Set(const Gift& gift);
    void SetAccepted(bool isAccepted);  // it has been taken

    void OnClick() override;

    REFLECTED_COMPONENT(GiftWidget)

private:
    engine::Ref<ItemIconTex> _itemIcon;
    engine::Ref<engine::ui::Sprite> _spriteIcon;  // of money and vouchers
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    Gift _gift;
};
