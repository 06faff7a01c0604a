#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Widget;
}

// The ruler of the world map: a bar and the distance that it stands for.
class WorldMapScaleInfo : public engine::Component {
public:
    void Refresh(float zoomScale, float meterPerPixel);  // the second one without zoom

    REFLECTED_COMPONENT(WorldMapScaleInfo)

private:
    engine::Ref<engine::ui::Label> _textDistance;
    engine::Ref<engine::ui::Widget> _widgetSelf;
    engine::Ref<engine::ui::Widget> _widgetRuler;
};
