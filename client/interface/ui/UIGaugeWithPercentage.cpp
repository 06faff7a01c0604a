/*
 * Shows progress as a filled bar and a text. Both gauge setters split the text into a highlighted
 * number and a plain rest, work out the ratio, and leave the drawing to `Show`, which skips labels
 * and sprites that are not set.
 */
#include "ui/UIGaugeWithPercentage.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIExtension.h"
#include "uikit/PresetColor.h"

using engine::Concat;

REFLECT_COMPONENT(UIGaugeWithPercentage, engine::Component,
                  FIELDS(_titleText, _progressPctText, _progressGaugeFrame, _progressGaugeContent, padding), CALLS())

UIGaugeWithPercentage& UIGaugeWithPercentage::SetTitle(std::string_view title) {
    Object().SetActive(true);
    if (_titleText)
        _titleText->SetText(title);
    return *this;
}

UIGaugeWithPercentage& UIGaugeWithPercentage::SetGaugeAsPct(double ratio) {
    Show(engine::Fixed(ratio * 100, 0), "%", ratio);
    return *this;
}

UIGaugeWithPercentage& UIGaugeWithPercentage::SetGauge(double numerator, double denominator) {
    // A denominator of 0 gives an empty bar instead of a division by zero; 48 of 60 gives 0.8.
    Show(Concat(numerator), Concat('/', denominator), denominator == 0 ? 0 : numerator / denominator);
    return *this;
}

void UIGaugeWithPercentage::Deactivate() {
    Object().SetActive(false);
}

void UIGaugeWithPercentage::Show(std::string_view number, std::string_view rest, double ratio) {
    Object().SetActive(true);
    if (_progressPctText)
        _progressPctText->SetText(Concat(UIExtension::ToEncodedColor(number, PresetColor::UIYellow), rest));
    // The padding counts on both sides: a frame of 200 with padding 4 at 0.8 gives 153.6, cut to
    // 153.
    if (_progressGaugeFrame && _progressGaugeContent)
        _progressGaugeContent->SetWidth(static_cast<int>((_progressGaugeFrame->Width() - 2 * padding) * ratio));
}
