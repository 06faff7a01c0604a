#pragma once

#include <vector>

#include "core/CoroutineBinder.h"
#include "sound/SoundTypes.h"

namespace Logic::Skill {
class Bundle;
class Node;
}
class RectLayoutComponent;

namespace UI::Skill {

class NodeInfoWidget;
class TreeWidget;

// The tree of the picked skills, and beside it the picked level.
class InfoWidget : public engine::Component {
public:
    void Show(const std::vector<Logic::Skill::Bundle*>& skills);  // none hides the tree

    // Asks the server, then moves on in the tree when it has agreed.
    void LearnAndSelectNextSkill(const Logic::Skill::Node& node);
    void UntrainAndSelectPreviousSkill(const Logic::Skill::Node& node);

    void LayOut();  // in the room that it has now

    TreeWidget& Tree() const;
    NodeInfoWidget& NodeInfo() const;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(InfoWidget)

private:
    void OnSkillListUpdate();
    void ShowNode(const Logic::Skill::Node* node);
    engine::Routine CoSelect(const Logic::Skill::Node* node, bool onlyLearnable, float delay);

    engine::Ref<TreeWidget> _skillTree;
    engine::Ref<NodeInfoWidget> _skillNodeInfo;
    engine::Ref<RectLayoutComponent> _layout;
    float _learnedSkillSelectDelay = 0.6f;  // seconds, for the effect of what was learned
    AudioClipType _learnedSkillAudio;
    CoroutineBinder _selecting;
};
}
