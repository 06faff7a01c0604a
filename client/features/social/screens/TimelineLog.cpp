/*
 * Shows one entry of the timeline: up to two icons, an arrow if both are there, a text and its
 * age. SetLog blanks the row and shows the age at once, then lets the builder gather the rest, and
 * Show lays out the row when the answer comes. _builder holds the entry that the row stands for at
 * the moment, so a late answer for an earlier one is dropped.
 */
#include "social/screens/TimelineLog.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Blueprints.h"
#include "hud/TimerSystem.h"
#include "social/timeline/TimelineLogBuilder.h"

namespace UI {

REFLECT_COMPONENT(TimelineLog, engine::ui::Widget,
                  FIELDS(_agentIcon, _targetIcon, _iconArrow, _commentLabel, _timeLabel, _colorPositive, _colorNegative,
                         _iconStep),
                  CALLS())

void TimelineLog::SetLog(const std::shared_ptr<TimelineLogBuilder>& builder) {
    // Stored before Build is called, because the answer is compared with it.
    _builder = builder;
    _agentIcon->Object().SetActive(false);
    _targetIcon->Object().SetActive(false);
    _iconArrow->SetActive(false);
    _commentLabel->SetText("");
    _timeLabel->SetText(TimerSystem::Timeago(builder->At()));
    builder->Build([self = engine::Ref(this)](const TimelineLogBuilder& built) {
        if (self && self->_builder.get() == &built)  // else it shows another one by now
            self->Show(built);
    });
}

void TimelineLog::Show(const TimelineLogBuilder& builder) {
    constexpr std::string_view Face = "icon_face";
    const bool hasAgent = builder.AgentPlayer && builder.AgentPlayer->Valid;
    // A target player goes before the blueprint: if he is there but not valid, no target is shown,
    // even with a blueprint.
    const bool hasTarget = builder.TargetPlayer ? builder.TargetPlayer->Valid : builder.Blueprint != nullptr;
    _agentIcon->Object().SetActive(hasAgent);
    _targetIcon->Object().SetActive(hasTarget);
    _iconArrow->SetActive(hasAgent && hasTarget);
    if (hasTarget) {
        _targetIcon->SetSpriteName(builder.TargetPlayer ? Face : std::string_view(builder.Blueprint->icon));
        _targetIcon->SetColor(builder.IsNegative() ? _colorNegative : _colorPositive);
        const float x = _agentIcon->Object().Place().LocalPosition().x + (hasAgent ? 1.6f * _iconStep : 0);
        _targetIcon->Object().Place().SetLocalPosition({x, 0, 0});
    }
    // Room for the icons, counted in steps: 1.6 + 1 = 2.6 for both, 1 for either one alone, 0 for
    // none.
    const float indent = (hasAgent ? 1.6f : 0) + (hasTarget ? 1 : 0) + (hasAgent && !hasTarget ? -0.6f : 0);
    // With the agent icon at x = 20, a step of 40 and both icons, the text starts at 20 - 20 + 104
    // + 16 = 120. A row 1000 wide then leaves it 500 - 120 - 190 = 190.
    const float left = _agentIcon->Object().Place().LocalPosition().x - static_cast<float>(_iconStep) / 2 +
                       indent * static_cast<float>(_iconStep) + 16;
    _commentLabel->Object().Place().SetLocalPosition({left, 0, 0});
    _commentLabel->SetWidth(Width() / 2 - static_cast<int>(left) - 190);
    _commentLabel->SetText(builder.Text.value_or(""));
}
}
