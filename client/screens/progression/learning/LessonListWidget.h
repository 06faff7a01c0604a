#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"
#include "progression/Advice.h"
#include "shared/Skill.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class KScrollView;

// A skill that a goal takes, and how far the player has learned it. On the way to the goal, a tap leads to the skill.
class LearningSkillWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    void SetSkill(const Logic::Skill::Node* skillNode, bool clickable);  // null for an empty row
    void Refresh(bool clickable);
    void ShowUpperDotLine(bool isShown);

    void OnCreate() override;
    void OnClick() override;
    void OnPress(bool isDown) override;

    REFLECTED_COMPONENT(LearningSkillWidget)

private:
    static bool CanRankUp(const Logic::Skill::Node& skill);

    engine::Ref<engine::ui::Sprite> _background;
    engine::Ref<engine::SceneObject> _imageDotLine;
    engine::Ref<engine::SceneObject> _textsPane;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<engine::ui::Label> _textLevel;
    engine::Ref<engine::SceneObject> _currentRankPane;
    engine::Ref<engine::SceneObject> _rankUpPane;
    engine::Ref<engine::SceneObject> _arrowPane;
    engine::Ref<engine::ui::Sprite> _iconArrow;
    engine::Color _textRankFull{0.58f, 0.75f, 0.24f, 1};
    engine::Color _arrowCanRankUp{1, 0.85f, 0.36f, 1};
    engine::Color _arrowRankFull{0.34f, 0.31f, 0.24f, 1};
    engine::Color _backgroundNormal{0, 0, 0, 0};
    engine::Color _backgroundPressed{1, 1, 1, 0.08f};
    std::string _formatRankNormal = "{0} [FFD85B]{1}[-]/{2}";
    std::string _formatRankfull = "{0} {1}/{2}";
    engine::Color _defaultTextNameColor;
    engine::Color _defaultArrowColor;
    const Logic::Skill::Node* _skillNode = nullptr;
    bool _clickable = false;
};

// The skills of one category that a goal takes.
class LessonItemWidget : public engine::Component {
public:
    static constexpr int MinSkillWidgetCount = 2;  // rows, also empty ones

    struct Lesson {
        Shared::Skill::Category Category;
        std::vector<const Logic::Skill::Node*> RequiredSkills;
    };

    void SetLesson(const Lesson& lesson, bool clickable);
    void RefreshSkills(bool clickable);

    REFLECTED_COMPONENT(LessonItemWidget)

private:
    engine::Ref<engine::ui::Widget> _categoryPane;
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Label> _textName;
    engine::Ref<LearningSkillWidget> _baseSkillWidget;
    ListObjectPool<LearningSkillWidget> _learningSkillWidgets;
};

// All skills that a goal takes, by category, or what the player needs before he can begin.
class LessonListWidget : public engine::Component {
public:
    using Advice = Logic::LearningGuide::Advice;

    void SetSubject(const Advice& subject);
    void RefreshSkills();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(LessonListWidget)

private:
    bool IsClickable() const;

    engine::Ref<KScrollView> _kScrollView;
    engine::Ref<engine::ui::Label> _lockedComment;
    const Advice* _subject = nullptr;
    float _scrollOffset = 0;  // where the player left it
};
