#pragma once

#include <utility>

#include "uikit/labels/KeyLabelBase.h"

class UIGaugeWithPercentage;

// A row whose value is a text.
//
//   row->Set(T::_("무게"), T::_("{0:N1} kg", item.Weight)).UpdateLayout(width);
class KeyValueLabel : public KeyLabelBase {
public:
    KeyValueLabel& SetValue(const SyncString& value);
    KeyValueLabel& Set(const SyncString& key, const SyncString& value) {
        SetKey(key);
        return SetValue(value);
    }

    REFLECTED_COMPONENT(KeyValueLabel)
};

// A row whose value is a bar with "48/60".
class KeyGaugeLabel : public KeyLabelBase {
public:
    using Gauge = std::pair<double, double>;  // how much of how much

    KeyGaugeLabel& SetValue(const Gauge& gauge);
    KeyGaugeLabel& Set(const SyncString& key, const Gauge& gauge) {
        SetKey(key);
        return SetValue(gauge);
    }

    REFLECTED_COMPONENT(KeyGaugeLabel)

private:
    engine::Ref<UIGaugeWithPercentage> _gaugeDisplay;
};
