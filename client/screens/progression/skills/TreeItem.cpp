/*
 * Draws one entry of the skill tree, and the header above a group of columns. Binding an entry to
 * a node changes nothing on screen: the texts, icon and colours come with the next UpdateData,
 * which reads the node's state afresh. That state picks a colour set, and SetColor lays its
 * colours on the widgets one by one, with a pulse where the skill can be learned. The entry keeps
 * a plain pointer to the node, so the node has to outlive the entry's use of it.
 */
#include "progression/skills/TreeItem.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "progression/skills/LearningTag.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/TweenerPlayer.h"

namespace UI::Skill {

using SkillState = Logic::Skill::State;

REFLECT(TreeItem::ColorSetStruct, Inner, Border, Icon, Sp, SpBg, Name)
REFLECT(TreeItem::Option, Learned, Learnable, LearnableAnimation, NotEnoughSp, NotEnoughLv, NoHaveParent)
REFLECT_COMPONENT(TreeItem, SelectableWidget,
                  FIELDS(_nameLabel, _iconSprite, _skillLearningTag, _spLabel, _spLabelBg, _selectorObject, _option,
                         _inner, _border, _learnedEffect, _animationPeriod),
                  CALLS())
REFLECT_COMPONENT(TreeDepthNode, engine::Component, FIELDS(_background, _label), CALLS())

void TreeItem::Set(const Logic::Skill::Node& node) {
    // None stands for "not drawn yet". The first UpdateData after this then plays no effect for a
    // skill that was learned before.
    _prevState = SkillState::None;
    Skill = &node;
}

const TreeItem::ColorSetStruct& TreeItem::Colors() const {
    switch (Skill->State) {
        case SkillState::Learned:
            return _option.Learned;
        case SkillState::Learnable:
            return _option.Learnable;
        case SkillState::NotEnoughSp:
            return _option.NotEnoughSp;
        case SkillState::NoHaveParent:
            return _option.NoHaveParent;
        // Both leave the switch for the NotEnoughLv set below, so a reference is returned for them
        // too.
        case SkillState::None:
        case SkillState::NotEnoughLv:
            break;
    }
    return _option.NotEnoughLv;
}

void TreeItem::UpdateData() {
    if (!Skill)
        return;
    _nameLabel->SetText(Skill->State == SkillState::Learnable ? "[icon=skill_up_arrow] " + Skill->Name()
                                                              : Skill->Name());
    _iconSprite->SetSpriteName(Skill->Icon());
    // A skill that costs 0 points reads AUTO, one that costs 2 reads SP 2.
    _spLabel->SetText(Skill->SkillPoints() < 1 ? std::string(L10N::T::_("AUTO"))
                                               : engine::Concat("[sup]SP[/sup] ", Skill->SkillPoints()));
    if (_skillLearningTag)
        _skillLearningTag->Refresh(*Skill);
    const ColorSetStruct &colors = Colors(), &pulse = _option.LearnableAnimation;
    SetColor(*_inner, colors.Inner, pulse.Inner);
    SetColor(*_border, colors.Border, pulse.Border);
    SetColor(*_nameLabel, colors.Name, pulse.Name);
    SetColor(*_spLabel, colors.Sp, pulse.Sp);
    SetColor(*_spLabelBg, colors.SpBg, pulse.SpBg);
    SetColor(*_iconSprite, colors.Icon, pulse.Icon);
    // Plays on a change seen between two updates: Learnable to Learned does, None to Learned does
    // not.
    if (_prevState != SkillState::None && _prevState != Skill->State && Skill->State == SkillState::Learned &&
        _learnedEffect)
        _learnedEffect->Play();
    _prevState = Skill->State;
}

void TreeItem::SetColor(engine::ui::Widget& widget, const engine::Color& color, const engine::Color& pulse) {
    widget.SetColor(color);
    // Where the plain and the pulsing colour are equal, that part stays still.
    if (Skill->State == SkillState::Learnable && color != pulse) {
        auto& tween = engine::ui::TweenColor::Begin(widget.Object(), _animationPeriod, pulse);
        tween.Style = engine::ui::TweenStyle::PingPong;
        UIUtility::SyncTweener(&tween);
    } else if (auto* tween = widget.Object().Get<engine::ui::TweenColor>()) {
        // A tween left from the time the skill could be learned would go on changing the colour
        // set above.
        tween->SetEnabled(false);
    }
}

void TreeItem::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    if (_selectorObject)
        _selectorObject->SetActive(Selected());
}

void TreeDepthNode::Set(int level, int width) {
    Lv = level;
    _label->SetText(LocalizeUtil::FormatLevel(level));
    Widget().SetWidth(width);
    BackgroundEnable(false);
    UIUtility::UpdateAnchors(&Object());
}

void TreeDepthNode::BackgroundEnable(bool enable) {
    _background->SetEnabled(enable);
}

engine::ui::Widget& TreeDepthNode::Widget() {
    return *Object().Get<engine::ui::Widget>();
}
}
