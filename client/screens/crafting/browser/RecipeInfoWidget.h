#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Point2.h"
#include "crafting/RecipeSystem.h"
#include "crafting/browser/SlotInfoPopup.h"
#include "engine/ui/TouchHandler.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
class AnimationWidget;
class IntSelector;
class KWidgetScrollView;
class KeyValueLabel;
class Selectable;
class SelectableButton;
class TweenerPlayer;

// A few lines of a key and a value on a plate.
class RecipeInfoConditionWidget : public engine::ui::Widget {
public:
    using Lines = std::vector<std::pair<std::string, std::string>>;

    void Set(const Lines& lines);  // hides itself when there are none

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeInfoConditionWidget)

private:
    engine::Ref<KeyValueLabel> _labelBase;
    ListObjectPool<KeyValueLabel> _lists;
};

// A material or a tool, and how many the player has. A tap tells where it comes from.
class RecipeMaterialInfoItem : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    struct SlotStruct {
        UI::SlotInfoPopup::Slot Slot;
        int Count = 0;
        int RequiredCount = 0;
    };
    void Set(SlotStruct data, int width);

    void OnClick() override;

    REFLECTED_COMPONENT(RecipeMaterialInfoItem)

private:
    engine::Ref<engine::ui::Sprite> _checkSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    SlotStruct _data;
};

class RecipeMaterialInfoWidget : public engine::ui::Widget {
public:
    using SlotStruct = RecipeMaterialInfoItem::SlotStruct;

    void Set(std::string_view title, std::vector<SlotStruct> slots);  // hides itself without any

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeMaterialInfoWidget)

private:
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<RecipeMaterialInfoItem> _materialBaseItem;
    ListObjectPool<RecipeMaterialInfoItem> _materialItems;
};

// All that there is to know about a recipe or a blueprint before one begins.
class RecipeInfoWidget : public engine::Component {
public:
    engine::Signal<> BuildSizeChanged;
    engine::Signal<> Confirmed;
    engine::Signal<> LikeButtonClicked;

    bool Show(const Crafting::CategoryItem& item, bool reset);  // `reset` begins at its top
    void Hide();
    Point2 Size() const;  // of a building that comes in several
    engine::SceneObject* GetButtonTransform() const;

    void OnCreate() override;

    REFLECTED_COMPONENT(RecipeInfoWidget)

private:
    using Lines = RecipeInfoConditionWidget::Lines;
    using SlotStruct = RecipeMaterialInfoItem::SlotStruct;

    void ShowRecipe(const Crafting::Recipe& recipe);
    void ShowBlueprint(const Building::Blueprint& blueprint);
    void SetCommon(const Crafting::CategoryItem& item, std::string_view description);
    void SetLike(bool like);
    void SetRemainTime(float seconds);
    void SetResizable(int xMax, int yMax);
    void SetMaterials(std::vector<SlotStruct> slots, const Logic::Item::OrTagFilter& tool, bool hasTool);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<Selectable> _likeButton;
    engine::Ref<TweenerPlayer> _likeIcon;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Widget> _descriptionWidget;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<KeyValueLabel> _timeLabel;
    engine::Ref<RecipeInfoConditionWidget> _skillWidget;      // what it is worth
    engine::Ref<RecipeInfoConditionWidget> _conditionWidget;  // what it takes besides materials
    engine::Ref<engine::ui::Widget> _sizeSelectorWidget;
    engine::Ref<IntSelector> _xSelector;
    engine::Ref<IntSelector> _ySelector;
    engine::Ref<RecipeMaterialInfoWidget> _materialWidget;
    engine::Ref<RecipeMaterialInfoWidget> _toolWidget;
    engine::Ref<SelectableButton> _nextButton;

    bool _likeIconAnimation = false;  // the player has just liked it
};
