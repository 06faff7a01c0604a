/*
 * Draws a gift either as an item icon or as a plain sprite, with its count and level, and opens a
 * tooltip that fits the kind when tapped. Set keeps a copy of the gift, and OnClick later reads
 * that copy to choose between the item popup and the text tooltip.
 */
#include "mail/GiftWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/ItemData.h"
#include "items/info/ItemInfoPopup.h"
#include "messages/items/Item.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(GiftWidget, engine::Component, FIELDS(_itemIcon, _spriteIcon, _countLabel, _levelLabel), CALLS())

void GiftWidget::Set(const Gift& gift) {
    _gift = gift;
    const bool isItem = gift.Item();
    _itemIcon->Object().SetActive(isItem);
    // An empty gift shows neither icon.
    _spriteIcon->Object().SetActive(!isItem && !gift.IsEmpty());
    if (isItem) {
        _itemIcon->SetIcon(Logic::Item::ItemData(*gift.Item()));
    } else {
        _spriteIcon->SetSpriteName(gift.Icon());
        // A gift without a colour gets the default one, or the tint of the gift shown here before
        // would stay.
        _spriteIcon->SetColor(gift.IconColor().value_or(engine::Color()));
    }
    // A single gift goes without a number, and level 0 without a level.
    _countLabel->SetText(gift.Count() > 1 ? L10N::T::Format("{0:N0}", gift.Count()) : "");
    _levelLabel->SetText(gift.Level() > 0 ? LocalizeUtil::FormatLevel(gift.Level()) : "");
}

void GiftWidget::SetAccepted(bool isAccepted) {
    constexpr float Faint = 0.3f;
    Object().Get<engine::ui::Widget>()->SetAlpha(isAccepted ? Faint : 1);
}

// Clicked is raised on both ways out, even when the gift is empty or no tooltip could be had.
void GiftWidget::OnClick() {
    constexpr float Duration = 60;
    constexpr int MaxWidth = 480;
    UISound::PlayClick(UISound::ClickType::CalendarItem);
    if (_gift.Item()) {
        if (auto* info = UIManager::Popup()->Tooltip<ItemInfoPopup>()) {
            info->Direction = TooltipBase::TooltipDirection::Horizontal;
            info->Set(std::make_shared<Logic::Item::ItemData>(*_gift.Item()));
            info->Show(&Object(), engine::Vec2(0), Duration);
        }
        return Clicked();
    }
    auto* popup = _gift.IsEmpty() ? nullptr : UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    if (popup) {
        popup->Direction = TooltipBase::TooltipDirection::Vertical;
        popup->Set(_gift.Name(), _gift.Details(), MaxWidth);
        popup->Show(&Object(), engine::Vec2(0), Duration);
    }
    Clicked();
}
