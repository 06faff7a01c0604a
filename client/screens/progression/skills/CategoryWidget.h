#pragma once

#include <optional>
#include <vector>

#include "shared/Skill.h"
#include "ui/UIManager.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
class Tweener;
}
namespace Logic::Skill {
class Category;
}
class KGridScrollView;

namespace UI::Skill {

class LearningTag;

// A skill category in the grid: how far the player is, and what he can do there.
class CategoryNode : public SelectableWidget {
public:
    const Logic::Skill::Category* Category() const { return _category; }
    void Set(Shared::Skill::Category category);
    void UpdateData();

    REFLECTED_COMPONENT(CategoryNode)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }
    void OnRefresh(State state) override;

private:
    void ShowExperience();
    void ShowLearnable();

    engine::Ref<engine::ui::Label> _nameLebel;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::SceneObject> _maxLvObject;  // there is no further level
    engine::Ref<LearningTag> _skillLearningTag;
    engine::Ref<engine::SceneObject> _maxExpObject;  // instead of the gauge
    engine::Ref<engine::ui::Sprite> _gaugeUpper;
    engine::Ref<engine::SceneObject> _selector;
    engine::Ref<engine::SceneObject> _researchAlarm;
    engine::Ref<engine::ui::Tweener> _newMaker;  // on the mark of skills that can be learned
    engine::Ref<engine::SceneObject> _border;    // while it is researched
    const Logic::Skill::Category* _category = nullptr;
};

// The grid of all categories, those first in which the player has come farthest.
class CategoryWidget : public engine::Component, public IUIInitializable {
public:
    using Category = std::optional<Shared::Skill::Category>;

    engine::Signal<Category> CategorySelected;

    Category SelectedCategory() const { return _selectedCategory; }
    void SelectCategory(Shared::Skill::Category category);
    void Unselect();
    CategoryNode* GetCategoryNode(Shared::Skill::Category category);
    void OnSkillListUpdate();  // sorts them anew
    void UpdateData();

    void Init() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CategoryWidget)

private:
    void OnClickNode();
    void Select(Category category);

    engine::Ref<KGridScrollView> _categories;
    Category _selectedCategory;
    std::vector<Shared::Skill::Category> _categoryList;
};
}
