/*
 * Puts one skill node on show and hands the wish to learn or forget it to listeners through two
 * signals that carry the node. SkillGroup connects both: learning goes straight on to InfoWidget,
 * while untraining first passes through a message box.
 */
#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Widget;
}
namespace Logic::Skill {
class Node;
}
class KWidgetScrollView;
class SelectableButton;
class UISpriteLabel;

namespace UI::Skill {

// One level of a skill: what it says and brings, what is missing for it, and the button that learns or forgets it.
class NodeInfoWidget : public engine::Component {
public:
    engine::Signal<const Logic::Skill::Node&> OnLearnSkill;
    engine::Signal<const Logic::Skill::Node&> OnUntrainSkill;

    void Show(const Logic::Skill::Node& node);
    void Hide();
    void UpdateData();
    // The node pointer doubles as the flag for being shown, so it has to be null whenever nothing
    // is shown.
    bool IsShow() const { return _skill; }

    SelectableButton* LearnButton() const;
    void ShowLoadingRingToLearnButton();
    void HideLoadingRingToLearnButton();

    void OnCreate() override;

    REFLECTED_COMPONENT(NodeInfoWidget)

private:
    struct Condition {
        std::string Text;  // empty when nothing is missing
        engine::Color Color;
    };

    void SetRewards();
    void SetBottom();
    void SetCondition(const Condition& condition);
    Condition MissingCondition() const;

    engine::Ref<engine::ui::Label> _skillNameLabel;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<UISpriteLabel> _rewardLabel;
    engine::Ref<UISpriteLabel> _conditionLabel;
    engine::Ref<engine::ui::Widget> _bottom;
    engine::Ref<SelectableButton> _learnButton;
    // Borrowed, not owned: the node must stay alive for as long as it is kept here.
    const Logic::Skill::Node* _skill = nullptr;
};
}
