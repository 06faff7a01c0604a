/*
 * Shows or hides a mark according to a learning state. The overloads for a category, group or node
 * ask LearningGuideSystem for the state and pass it on to the first Refresh, which takes the look
 * for it from the LearningGuideGroup found through UIManager.
 */
#include "progression/skills/LearningTag.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "progression/LearningGuideSystem.h"
#include "progression/learning/LearningGuideGroup.h"
#include "ui/UIManager.h"

namespace UI::Skill {

using Logic::LearningGuideSystem;

REFLECT(LearningTagOption, State, BackgroundColor, SpriteData, ShowEffect)
REFLECT_COMPONENT(LearningTag, engine::Component, FIELDS(_background, _icon, _effect), CALLS())

void LearningTag::Refresh(Logic::LearningGuide::Learning state) {
    const auto* guide = UIManager::FindScript<LearningGuideGroup>();
    const LearningTagOption* option = guide ? guide->GetLearningTagOption(state) : nullptr;
    // The mark is hidden if there is no guide, no option for the state, or a background with zero
    // alpha, so a fully transparent color serves as the setting for no mark.
    const bool isShown = option && option->BackgroundColor.A > 0;
    Object().SetActive(isShown);
    if (!isShown)
        return;
    if (_effect)
        _effect->SetActive(option->ShowEffect);
    if (_background)
        _background->SetColor(option->BackgroundColor);
    option->SpriteData.Set(_icon);
}

void LearningTag::Refresh(const Logic::Skill::Category& category) {
    Refresh(LearningGuideSystem::Instance().GetSkillLearningState(category));
}
void LearningTag::Refresh(const Logic::Skill::Group& group) {
    Refresh(LearningGuideSystem::Instance().GetSkillLearningState(group));
}
void LearningTag::Refresh(const Logic::Skill::Node& node) {
    Refresh(LearningGuideSystem::Instance().GetSkillLearningState(node, true));
}
}
