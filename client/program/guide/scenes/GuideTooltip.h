#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/CoroutineBinder.h"
#include "engine/math/Rect.h"
#include "ui/TooltipBase.h"

namespace engine::ui {
class Panel;
}
class UISpriteLabel;

// The speech balloon with which the guide explains a part of the interface. That part lies above the shade meanwhile.
class GuideTooltip : public TooltipBase {
public:
    static constexpr float SpotlightGuideUnskippableTime = 2;  // seconds

    int CommentWidth = 0;  // at most, for the next showing; 0 for the usual one

    void Set(std::string title, std::string comment);
    void Show(engine::SceneObject* target, engine::Vec2 offset = engine::Vec2(0), float duration = 0);
    void ModifyDrawPanel(engine::SceneObject& target);
    void LockSkip(float lockTime);  // no touch hides it before that

    REFLECTED_COMPONENT(GuideTooltip)

protected:
    void OnAwake() override;
    void OnHide() override;
    void FillData() override;
    void UpdateLayout() override;
    void UpdatePosition() override;

private:
    bool IsBeside() const { return _room > 0; }
    engine::Vec2 ArrowPlace() const;  // with its tip at what it explains
    engine::Routine Unlock(float lockTime);

    engine::Ref<UISpriteLabel> _titleLabel;
    engine::Ref<UISpriteLabel> _commentLabel;
    engine::Ref<engine::ui::Widget> _arrowTexture;
    engine::Ref<engine::ui::Widget> _plate;  // below the texts
    engine::Ref<engine::ui::Panel> _overlayPanel;
    int _defaultCommentWidth = 0;
    float _pad = 15;

    engine::Rect _target;  // what it explains, in the space of the interface's root
    float _room = 0;       // for texts beside what it explains; 0 when they stand above or below that
    std::string _title;
    std::string _comment;
    std::vector<std::pair<engine::Ref<engine::ui::Widget>, engine::Ref<engine::ui::Panel>>>
        _lifted;  // and their panels
    CoroutineBinder _lock;
    bool _hideWhenTouchDefault = true;
    bool _hideWhenTouchModalBgDefault = true;
};
