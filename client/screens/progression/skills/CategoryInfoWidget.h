/*
 * Declares the panel that describes one picked skill category: its owner passes the category to
 * Set and listens to InfoButtonClicked to open the details.
 */
#pragma once

#include "engine/events/Signal.h"
#include "progression/skills/CategoryWidget.h"

namespace engine::ui {
class Widget;
}
class KWidgetScrollView;
class SelectableButton;

namespace UI::Skill {

class CategoryProgressGauge;

// What the player has to know about the picked category, and the way to its skills.
class CategoryInfoWidget : public engine::Component {
public:
    engine::Signal<> InfoButtonClicked;

    // An empty category is allowed and brings the placeholder back.
    void Set(CategoryWidget::Category category);
    void Refresh();
    void ShowButtonContainer(bool show);
    SelectableButton* DetailButton() const;

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CategoryInfoWidget)

private:
    void FitToScreen();
    void FitList();

    engine::Ref<engine::SceneObject> _unselectWidget;
    engine::Ref<engine::SceneObject> _infoWidget;
    engine::Ref<KWidgetScrollView> _infoScroll;
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    // May be unset; Refresh tests it before use.
    engine::Ref<LearningTag> _skillLearningTag;
    engine::Ref<CategoryProgressGauge> _progressGauge;
    engine::Ref<engine::ui::Label> _usedSpLabel;
    engine::Ref<engine::ui::Widget> _descriptionWidget;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    engine::Ref<engine::ui::Widget> _buttonContainer;
    engine::Ref<SelectableButton> _detailButton;
    // Starts as true, so a first ShowButtonContainer(true) does nothing: the buttons must be
    // visible in the layout from the start.
    bool _showButtonContainer = true;
    // Empty until Set is called, and Refresh then shows just the placeholder.
    CategoryWidget::Category _category;
};
}
