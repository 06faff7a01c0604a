/*
 * Fills one row of a timeline in two steps. SetLog blanks the row and shows the entry's age at
 * once; Show adds the portraits, icon and sentence when the builder has finished. Between the two,
 * _builder tells which entry the row stands for, so a late answer for an earlier one is dropped.
 */
#include "social/TimelineLog.h"

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Blueprints.h"
#include "social/PlayerPortrait.h"
#include "social/timeline/TimelineLogBuilder.h"
#include "timers/TimerSystem.h"

namespace UI {

REFLECT_COMPONENT(TimelineLog, engine::ui::Widget,
                  FIELDS(_agentPortrait, _targetPortrait, _targetIcon, _iconArrow, _commentLabel, _timeLabel,
                         _colorPositive, _colorNegative),
                  CALLS())

void TimelineLog::SetLog(const std::shared_ptr<TimelineLogBuilder>& builder) {
    // Set before Build, so that even an answer given at once passes the test below. Holding it
    // also keeps its address from being taken by another builder.
    _builder = builder;
    PlayerPortrait::Set(*_agentPortrait, {});
    PlayerPortrait::Set(*_targetPortrait, {});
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
    const auto idOf = [](const std::optional<Player::PlayerInfo>& player) {
        return player && player->Valid ? player->EntityId : std::string();
    };
    const std::string agent = idOf(builder.AgentPlayer), target = idOf(builder.TargetPlayer);
    // A target player goes before a blueprint, even when his info turns out invalid.
    const bool hasBuilding = !builder.TargetPlayer && builder.Blueprint;
    // With agent "a" and no target, the agent portrait is emptied, the target portrait shows "a"
    // and the arrow stays hidden.
    const bool isAlone = !hasBuilding && target.empty();  // then he stands in the last place
    PlayerPortrait::Set(*_agentPortrait, isAlone ? std::string() : agent);
    PlayerPortrait::Set(*_targetPortrait, isAlone ? agent : target);
    _targetIcon->Object().SetActive(hasBuilding);
    _iconArrow->SetActive(!agent.empty() && (hasBuilding || !target.empty()));
    if (hasBuilding) {
        _targetIcon->SetSpriteName(builder.Blueprint->icon);
        _targetIcon->SetColor(builder.IsNegative() ? _colorNegative : _colorPositive);
    }
    _commentLabel->SetText(builder.Text.value_or(""));
}
}
