/*
 * Fills the picture and texts of one reward. The setters touch separate parts and return the
 * widget itself, so they can be chained in whatever order suits the caller.
 */
#include "progression/rewards/AdviceRewardItemWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "uikit/ItemIconTex.h"

REFLECT_COMPONENT(AdviceRewardItemWidget, engine::ui::Widget,
                  FIELDS(_singularTitle, _smallTitle, _description, _supText, _icon, _bonusObject), CALLS())

AdviceRewardItemWidget& AdviceRewardItemWidget::SetTitle(std::string_view title, std::string_view subTitle) {
    // Without a subtitle the title goes to the label meant to stand alone; with one it goes to the
    // small label above the description. The unused title label keeps its old text but is hidden.
    const bool isSingle = subTitle.empty();
    _singularTitle->Object().SetActive(isSingle);
    _smallTitle->Object().SetActive(!isSingle);
    _description->Object().SetActive(!isSingle);
    (isSingle ? _singularTitle : _smallTitle)->SetText(title);
    _description->SetText(subTitle);
    return *this;
}

AdviceRewardItemWidget& AdviceRewardItemWidget::SetIcon(std::string_view icon) {
    _icon->SetIcon(icon);
    return *this;
}

AdviceRewardItemWidget& AdviceRewardItemWidget::SetIcon(const Messages::RewardItem& item) {
    _icon->SetIcon(item);
    return *this;
}

AdviceRewardItemWidget& AdviceRewardItemWidget::SetSupText(std::string_view text) {
    // An empty text hides the label, so a reused widget does not show the previous one.
    _supText->Object().SetActive(!text.empty());
    _supText->SetText(text);
    return *this;
}

AdviceRewardItemWidget& AdviceRewardItemWidget::SetBonus(bool isBonus) {
    _bonusObject->SetActive(isBonus);
    return *this;
}
