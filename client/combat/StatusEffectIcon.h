#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"

namespace StatusEffectData {
class StatusEffect;
}
namespace engine::ui {
class Sprite;
}

// A status effect as a small picture, with a bar for the time that it still lasts. It blinks when that is nearly over.
class StatusEffectIcon : public engine::Component, public engine::ui::TouchHandler {
public:
    using Effect = std::shared_ptr<StatusEffectData::StatusEffect>;

    engine::Signal<StatusEffectIcon&> Clicked;

    void Set(const Effect& effect);
    const Effect& Data() const { return _data; }

    void OnFrame() override;
    void OnClick() override { Clicked(*this); }

    REFLECTED_COMPONENT(StatusEffectIcon)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<engine::ui::Sprite> _progressSprite;
    Effect _data;
};
