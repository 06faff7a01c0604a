#pragma once

#include <string_view>

#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
}
namespace Messages {
struct RewardItem;
}
class ItemIconTex;

// One reward: what kind it is, what it is, and its picture.
class AdviceRewardItemWidget : public engine::ui::Widget {
public:
    AdviceRewardItemWidget& SetTitle(std::string_view title, std::string_view subTitle);
    AdviceRewardItemWidget& SetIcon(std::string_view icon);
    AdviceRewardItemWidget& SetIcon(const Messages::RewardItem& item);
    AdviceRewardItemWidget& SetSupText(std::string_view text);  // beside the picture, such as a level
    AdviceRewardItemWidget& SetBonus(bool isBonus);

    REFLECTED_COMPONENT(AdviceRewardItemWidget)

private:
    engine::Ref<engine::ui::Label> _singularTitle;
    engine::Ref<engine::ui::Label> _smallTitle;
    engine::Ref<engine::ui::Label> _description;
    engine::Ref<engine::ui::Label> _supText;
    engine::Ref<ItemIconTex> _icon;
    engine::Ref<engine::SceneObject> _bonusObject;
};
