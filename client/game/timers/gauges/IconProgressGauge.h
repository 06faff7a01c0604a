#pragma once

#include <string_view>

#include "gamedata/ItemColor.h"
#include "timers/gauges/ProgressGauge.h"

class ItemIconTex;
namespace engine::ui {
class Sprite;
}

// A ring that fills around a picture of what is being done.
class IconProgressGauge : public ProgressGauge {
public:
    void SetIcon(std::string_view icon, const ItemColor& colors = {});

    REFLECTED_COMPONENT(IconProgressGauge)

protected:
    void InitGauge() override;
    void DrawGauge(float ratio) override;
    bool EndedGauge(float seconds) override;

private:
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::ui::Sprite> _upperSprite;
    float _hideTime = 0.3f;
};
