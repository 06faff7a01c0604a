#pragma once

#include "engine/ui/Widget.h"
#include "shared/Skill.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic::Skill {
class Category;
}
class SelectableButton;
class UISpriteLabel;

namespace UI::Skill {

// The experience of a category, and its research: it has to be researched before it rises to its next level. One of
// three panels is shown: gaining experience, ready to research, and researching.
class CategoryProgressGauge : public engine::ui::Widget {
public:
    void Set(Shared::Skill::Category category);
    bool HasButtons() const;  // for a research

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(CategoryProgressGauge)

private:
    void SetMainWidget(engine::ui::Widget& panel);
    void UpdateResearchingTimer();
    void StartResearch();
    void SkipResearch();
    void CancelResearch();
    void ShowReduceTooltip();

    engine::Ref<engine::ui::Label> _normalTitleLabel;
    engine::Ref<engine::ui::Label> _readyToResearchTitleLabel;
    engine::Ref<engine::ui::Label> _researchingTitleLabel;
    engine::Ref<engine::ui::Widget> _normalWidget;
    engine::Ref<engine::ui::Widget> _readyToResearchWidget;
    engine::Ref<engine::ui::Widget> _researchingWidget;
    engine::Ref<SelectableButton> _researchBtn;
    engine::Ref<engine::ui::Sprite> _expUpperSprite;
    engine::Ref<engine::ui::Label> _expLabel;
    engine::Ref<UISpriteLabel> _researchTimerLabel;
    engine::Ref<engine::ui::Label> _researchingHelpTooltip;
    engine::Ref<engine::ui::Widget> _researchReduceTimerWidget;  // stands in the time
    engine::Ref<engine::ui::Label> _researchReduceTimerLabel;
    engine::Ref<SelectableButton> _researchSkipButton;
    engine::Ref<SelectableButton> _researchCancelButton;

    const Logic::Skill::Category* _category = nullptr;
    float _nextResearchingTimerUpdate = 0;  // game time; 0 for none
};
}
