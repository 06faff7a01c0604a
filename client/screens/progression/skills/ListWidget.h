#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "progression/SkillTree.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Tweener;
}
class KScrollView;
class KeyValueLabel;

namespace UI::Skill {

class LearningTag;

// A skill in the list, or several that share a label.
class ListNode : public SelectableWidget {
public:
    const Logic::Skill::Group* Group = nullptr;

    void Set(const Logic::Skill::Group& group);
    void UpdateData();

    REFLECTED_COMPONENT(ListNode)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }
    void OnRefresh(State state) override;

private:
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Tweener> _makerObject;  // on the mark of what can be learned
    engine::Ref<LearningTag> _skillLearningTag;
};

// The skills of one category, those first that can be learned now.
class ListWidget : public engine::Component {
public:
    engine::Signal<const Logic::Skill::Group&> SkillGroupSelected;

    void Set(Shared::Skill::Category category);
    void SelectSkillGroup(std::string_view bundleId);
    ListNode* GetSkillListNode(std::string_view subCategory);
    int IndexOf(std::string_view subCategory) const;

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ListWidget)

private:
    void OnSkillListUpdate();
    void FitToScreen();
    void ShowLevel();
    void OnSelectSkillGroup(const Logic::Skill::Group* group);

    engine::Ref<KeyValueLabel> _titleLabel;
    engine::Ref<KScrollView> _skillList;
    std::vector<Logic::Skill::Group> _skillGroups;
    std::optional<Shared::Skill::Category> _category;
};
}
