#pragma once

#include <memory>
#include <vector>

#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
class TimelineLogBuilder;

namespace UI {

// An entry of a timeline: who did it, to whom or to what, the sentence, and how long ago that was.
class TimelineLog : public engine::ui::Widget {
public:
    void SetLog(const std::shared_ptr<TimelineLogBuilder>& builder);

    REFLECTED_COMPONENT(TimelineLog)

private:
    void Show(const TimelineLogBuilder& builder);

    engine::Ref<engine::ui::TextureWidget> _agentPortrait;
    engine::Ref<engine::ui::TextureWidget> _targetPortrait;
    engine::Ref<engine::ui::Sprite> _targetIcon;  // of a building
    engine::Ref<engine::SceneObject> _iconArrow;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    engine::Color _colorPositive;
    engine::Color _colorNegative;

    std::shared_ptr<TimelineLogBuilder> _builder;
};
}
