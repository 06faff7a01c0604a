/*
 * Lets the number of things a group may take out be stepped through a fixed list, and explains the
 * chosen number in words. Set gives the group's name, the starting count and the callback; the two
 * buttons go through Previous or Next to SetValue, which redraws the value and the help. Stepping
 * reports nothing by itself: InvokeChanged hands the result over.
 */
#include "buildings/info/ArtifactInventoryAccessWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "login/OptionSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "uikit/PresetColor.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(ArtifactInventoryAccessWidget, engine::Component,
                  FIELDS(_titleLabel, _prevButton, _nextButton, _valueLabel, _helpLabel), CALLS())

using L10N::T;

namespace {
constexpr int Unlimited = -1;
// Has to stay in ascending order for the binary searches below, so -1 for unlimited stands first.
constexpr int Values[] = {Unlimited, 0, 1, 10, 30};
}

// A number between two steps goes to the nearer end of its own gap; behind the last comes the first.
int ArtifactInventoryAccessWidget::Next(int value) {
    // 5 gives 10, 10 gives 30, and 30 or more wraps round to -1.
    const auto* next = std::ranges::upper_bound(Values, value);
    return next == std::end(Values) ? Values[0] : *next;
}

int ArtifactInventoryAccessWidget::Previous(int value) {
    // From 10, lower_bound finds 10 itself and the step back gives 1; upper_bound would find 30
    // and lead back to 10. From -1 it wraps round to 30.
    const auto* same = std::ranges::lower_bound(Values, value);
    return same == std::begin(Values) ? *std::prev(std::end(Values)) : *std::prev(same);
}

void ArtifactInventoryAccessWidget::OnCreate() {
    engine::ui::EventListener::Get(_titleLabel->Object()).Clicked.Add(*this, [this](auto*) { Closed(); });
    _prevButton->Clicked.Add(*this, [this] { SetValue(Previous(_value)); });
    _nextButton->Clicked.Add(*this, [this] { SetValue(Next(_value)); });
}

void ArtifactInventoryAccessWidget::Set(std::string text, int accessCount, std::function<void(int)> onChanged) {
    _text = std::move(text);
    _onChanged = std::move(onChanged);
    _originalValue = accessCount;
    // Comes last, because the help text drawn by it reads _text.
    SetValue(accessCount);
}

void ArtifactInventoryAccessWidget::SetValue(int value) {
    _value = value;
    _valueLabel->SetText(value == Unlimited ? std::string(T::_("무제한")) : std::to_string(value));
    _valueLabel->SetColor(value == 0 ? PresetColor::UILightGray : PresetColor::UIYellow);
    _helpLabel->SetText(HelpText());
}

std::string ArtifactInventoryAccessWidget::HelpText() const {
    constexpr double Hour = 3600;
    if (_value == 0)
        return T::_("<em>{0}</em>{0:-은} 물건을 꺼낼 수 없습니다.", _text);
    if (_value == Unlimited)
        return T::_("<em>{0}</em>{0:-은} <em>무제한</em>의 물건을 꺼낼 수 있습니다.", _text);
    const double period = OptionSystem::GetInventoryAccessRefreshPeriod() * Hour;
    return T::_("<em>{0}</em>{0:-은} {1}마다 <em>{2}개</em>의 물건을 꺼낼 수 있습니다.", _text,
                L10N::TimedeltaFormatter::FormatTimedelta(period, 1, "hour"), _value);
}

void ArtifactInventoryAccessWidget::InvokeChanged() {
    // Compared with the count given to Set, so going from 10 to 30 and back reports nothing.
    if (_value != _originalValue && _onChanged)
        _onChanged(_value);
}
