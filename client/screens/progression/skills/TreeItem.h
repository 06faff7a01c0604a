#pragma once

#include "engine/math/Vectors.h"
#include "progression/SkillTree.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class TweenerPlayer;

namespace UI::Skill {

class LearningTag;

// One level of a skill in the tree. Its colours say whether it is learned, can be learned, or what is missing; those
// that can be learned pulse.
class TreeItem : public SelectableWidget {
public:
    struct ColorSetStruct {
        engine::Color Inner, Border, Icon, Sp, SpBg, Name;
        REFLECTED
    };
    struct Option {
        ColorSetStruct Learned, Learnable, LearnableAnimation, NotEnoughSp, NotEnoughLv, NoHaveParent;
        REFLECTED
    };

    const Logic::Skill::Node* Skill = nullptr;
    int Depth = 0;  // its column
    int Row = 0;

    void Set(const Logic::Skill::Node& node);
    void UpdateData();

    REFLECTED_COMPONENT(TreeItem)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }
    void OnRefresh(State state) override;

private:
    const ColorSetStruct& Colors() const;
    void SetColor(engine::ui::Widget& widget, const engine::Color& color, const engine::Color& pulse);

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<LearningTag> _skillLearningTag;
    engine::Ref<engine::ui::Label> _spLabel;
    engine::Ref<engine::ui::Widget> _spLabelBg;
    engine::Ref<engine::SceneObject> _selectorObject;
    TreeItem::Option _option;
    engine::Ref<engine::ui::Widget> _inner;
    engine::Ref<engine::ui::Widget> _border;
    engine::Ref<TweenerPlayer> _learnedEffect;
    float _animationPeriod = 0.8f;
    Logic::Skill::State _prevState = Logic::Skill::State::None;
};

// The head of the columns that need one level of the category.
class TreeDepthNode : public engine::Component {
public:
    int Lv = 0;

    void Set(int level, int width);
    void BackgroundEnable(bool enable);
    engine::ui::Widget& Widget();

    REFLECTED_COMPONENT(TreeDepthNode)

private:
    engine::Ref<engine::ui::Widget> _background;
    engine::Ref<engine::ui::Label> _label;
};
}
