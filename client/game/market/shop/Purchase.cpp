/*
 * Keeps one purchase in step with the server's record and finds what to show for it. The name and
 * icon come from the item if there is one, then from the emotion, and otherwise from the commodity
 * in ShopSystem's catalogue. ShopSystem calls Set again on purchases it already knows, so Set has
 * to work on a filled object too.
 */
#include "market/shop/Purchase.h"

#include "market/ShopSystem.h"
#include "messages/items/Purchases.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "uikit/PresetColor.h"

using L10N::T;

namespace Logic::Shop {

void Purchase::Set(const Messages::Purchase& message) {
    Id = message.Id;
    CommodityId = message.CommodityId;
    PurchasedAt = message.PurchasedAt;
    ExpiresAt = message.ExpiresAt;
    if (const auto* item = std::get_if<Messages::ItemPurchaseContent>(&message.Content)) {
        // The getters ask for the item first and the emotion next, so setting one clears the
        // other.
        Emotion.clear();
        // An existing item is updated in place, so whoever holds it sees the new data.
        if (Item)
            Item->Set(item->Item);
        else
            Item = std::make_shared<Logic::Item::ItemData>(item->Item);
    } else if (const auto* emotion = std::get_if<Messages::EmotionPurchaseContent>(&message.Content)) {
        Item = nullptr;
        Emotion = emotion->Emotion;
    }
}

const Logic::Social::Motion* Purchase::GetMotion() const {
    return Emotion.empty() ? nullptr : SocialSystem::Instance().Emotional.GetMotion(Emotion);
}

std::string Purchase::GetName() const {
    if (Item)
        return Item->Name;
    // An emotion whose motion is not found goes by its key.
    if (!Emotion.empty())
        return GetMotion() ? GetMotion()->Name : Emotion;
    const auto commodity = ShopSystem::Instance().GetCommodity(CommodityId);
    // The id stands in when the catalogue does not have the commodity.
    return commodity ? commodity->Title : CommodityId;
}

std::pair<std::string, ItemColor> Purchase::GetIcon() const {
    if (Item)
        return {Item->Icon, Item->Colors};
    if (!Emotion.empty())
        return {Logic::Social::Motion::Icon, {}};
    const auto commodity = ShopSystem::Instance().GetCommodity(CommodityId);
    return commodity ? commodity->GetIcon() : std::pair<std::string, ItemColor>();
}

bool Purchase::GetPayBackMileage(int& mileage) const {
    const Logic::Social::Motion* motion = GetMotion();
    // Written in any case, so it can be above 0 even when the result is false because the motion
    // is not available. Callers should go by the result.
    mileage = motion ? motion->PaybackMileage : 0;
    return motion && motion->Available;
}

std::string Purchase::GetAcceptPurchaseDescritpion() const {
    int mileage = 0;
    if (GetPayBackMileage(mileage))
        return T::_("{0}<em>특송 마일리지 {1}</em>{1:-을} 받았습니다.",
                    UIExtension::ToEncodedColor("[icon=icon_mileage]", PresetColor::UIYellow), mileage);
    return T::_("<em>{0}</em>{0:-을} 받았습니다.", GetName());
}
}
