/*
 * Declares a row for one goal and the group that holds the rows of one subcategory. The group owns
 * the pool of rows and reports clicks on them, while the rows look after their own display.
 */
#pragma once

#include "progression/Advice.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace UI::Skill {
class LearningTag;
}

// A goal in the list of the learning guide.
class SubjectItemWidget : public SelectableWidget {
public:
    using Advice = Logic::LearningGuide::Advice;

    // Not owned, and null until SetSubject. The group compares this address to find the selected
    // row, so an equal copy of an Advice would not match.
    const Advice* Subject = nullptr;

    void SetSubject(const Advice& subject);
    void RefreshAchievedInfo();
    void RefreshNotification();

    REFLECTED_COMPONENT(SubjectItemWidget)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }

private:
    engine::Ref<UI::Skill::LearningTag> _progressTag;
    engine::Ref<engine::SceneObject> _iconCompleted;
    engine::Ref<engine::SceneObject> _lockedIcon;
    engine::Ref<engine::ui::Label> _text;
    engine::Ref<engine::ui::Sprite> _processRatioSprite;
    engine::Ref<engine::ui::Label> _processRatioLabel;
    engine::Ref<engine::ui::Sprite> _notification;
};

// The goals of one kind, below its name.
class SubCategoryItemWidget : public engine::Component {
public:
    using Advice = Logic::LearningGuide::Advice;

    // Raised with the clicked row; the selection itself doesn't change until RefreshSelectedStates
    // is called.
    engine::Signal<SubjectItemWidget&> SubjectClicked;

    void SetSubCategory(const Yaml::AdviceSubCategory& subCategory);
    void Refresh();
    void RefreshNotification();
    bool RefreshSelectedStates(const Advice* subject);  // whether it is among them

    REFLECTED_COMPONENT(SubCategoryItemWidget)

private:
    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _text;
    // The pattern for the pool, whose height also serves as the row height when the group is
    // sized.
    engine::Ref<SubjectItemWidget> _subjectItemWidget;
    ListObjectPool<SubjectItemWidget> _subjectItems;
};
