/*
 * Fills the value side of a row, with a text or with a gauge, while KeyLabelBase does the
 * measuring and the layout.
 */
#include "uikit/labels/KeyValueLabel.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "ui/UIGaugeWithPercentage.h"

REFLECT_COMPONENT(KeyValueLabel, KeyLabelBase, FIELDS(), CALLS())
REFLECT_COMPONENT(KeyGaugeLabel, KeyLabelBase, FIELDS(_gaugeDisplay), CALLS())

KeyValueLabel& KeyValueLabel::SetValue(const SyncString& value) {
    Init();
    if (engine::ui::Label* label = ValueLabel()) {
        Unwrap(*label);
        value.ShowIn(*label);
    }
    // Comes after the text, since it stores the size that the label has now.
    MeasureValue();
    return *this;
}

KeyGaugeLabel& KeyGaugeLabel::SetValue(const Gauge& gauge) {
    Init();
    if (engine::ui::Label* label = ValueLabel())
        Unwrap(*label);
    if (_gaugeDisplay)
        _gaugeDisplay->SetGauge(gauge.first, gauge.second);
    // The size stored is that of the value label, not of the gauge.
    MeasureValue();
    return *this;
}
