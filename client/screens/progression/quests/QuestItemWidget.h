#pragma once

#include <string>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace Messages {
struct RewardItem;
struct Season;
}
namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;

// A reward of a quest: an item, a recipe or a blueprint. A tap says what it is.
class QuestItemWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void SetItem(const Messages::RewardItem& item, bool finished);
    void SetRecipe(const std::string& recipeId, bool finished);
    void SetBlueprint(const std::string& blueprintId, bool finished);

    void OnClick() override;

    REFLECTED_COMPONENT(QuestItemWidget)

private:
    void SetManual(const std::string& name, const std::string& icon, bool finished);
    void SetFinished(bool finished);

    engine::Ref<engine::SceneObject> _frameSprite;
    engine::Ref<engine::SceneObject> _checkSprite;
    engine::Ref<ItemIconTex> _itemIconTexture;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<engine::ui::Label> _typeLabel;
    std::string _tooltip;
};

// The season to which quests belong: its name, picture and words, and how long it lasts.
class QuestBannerWidget : public engine::ui::Widget {
public:
    void Set(const Messages::Season* season);  // null hides it

    REFLECTED_COMPONENT(QuestBannerWidget)

private:
    engine::Ref<engine::ui::Sprite> _imageSprite;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<engine::ui::Widget> _durationContainer;
    engine::Ref<engine::ui::Label> _durationLabel;
};
