#pragma once

#include "timers/gauges/ProgressGauge.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic::Combat {
struct Action;
}

// How long the player still stands guard. It bursts when somebody strikes him meanwhile.
class ActionProgressGauge : public ProgressGauge {
public:
    void Set(const Logic::Combat::Action& action);

    REFLECTED_COMPONENT(ActionProgressGauge)

protected:
    void InitGauge() override;
    void DrawGauge(float ratio) override;
    bool EndedGauge(float seconds) override;

private:
    engine::Ref<engine::ui::Sprite> _upperSprite;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _nameLabel;
    float _fadeTime = 0.2f;
};
