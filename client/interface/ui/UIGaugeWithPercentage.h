#pragma once

#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

// A bar that fills up, with a title and a number. Each setter shows the gauge:
//
//   gauge->SetTitle(T::_("내구도")).SetGauge(48, 60);
class UIGaugeWithPercentage : public engine::Component {
public:
    UIGaugeWithPercentage& SetTitle(std::string_view title);
    UIGaugeWithPercentage& SetGaugeAsPct(double ratio);  // from 0 to 1
    UIGaugeWithPercentage& SetGauge(double numerator, double denominator);
    void Deactivate();

    REFLECTED_COMPONENT(UIGaugeWithPercentage)

private:
    void Show(std::string_view number, std::string_view rest, double ratio);

    engine::Ref<engine::ui::Label> _titleText;
    engine::Ref<engine::ui::Label> _progressPctText;
    engine::Ref<engine::ui::Sprite> _progressGaugeFrame;
    engine::Ref<engine::ui::Sprite> _progressGaugeContent;
    int padding = 0;  // between the frame and what fills it
};
