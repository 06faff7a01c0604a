#include "hud/alarms/Alarm.h"

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "hud/alarms/AlarmWidget.h"
#include "ui/UIManager.h"

using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(Alarm, engine::Component, FIELDS(_baseAlarmWidget, _margin), CALLS())

void Alarm::OnCreate() {
    if (_baseAlarmWidget)
        _baseAlarmWidget->Object().SetActive(false);
}

void Alarm::ShowAlarm(AlarmStruct alarm) {
    _alarmQueue.push_back(std::move(alarm));
    SetEnabled(true);
}

void Alarm::ClearAlarms() {
    for (auto card = _alarmWidgets.rbegin(); card != _alarmWidgets.rend(); ++card)
        (*card)->Hide();
}

void Alarm::OnFrame() {
    if (UIManager::IsLoadingCurtain())
        return;
    const auto isGone = [this](AlarmWidget* card) {
        if (card->Object().OwnActive())
            return false;
        _alarmWidgetPool.push_back(card);
        return true;
    };
    if (std::erase_if(_alarmWidgets, isGone) > 0)
        UpdatePosition();
    if (!_alarmQueue.empty()) {
        const AlarmStruct next = std::move(_alarmQueue.front());
        _alarmQueue.pop_front();
        Show(next);
    } else if (_alarmWidgets.empty()) {
        SetEnabled(false);
    }
}

void Alarm::Show(const AlarmStruct& alarm) {
    AlarmWidget* card = GetAlarmWidget();
    if (!card)
        return;
    _alarmWidgets.insert(_alarmWidgets.begin(), card);
    card->Place().SetLocalPosition(GetPosition(0));
    card->Set(alarm.Text, alarm.Icon, alarm.ViewmoreAction);
    card->SetPortrait(alarm.Portrait ? &*alarm.Portrait : nullptr);
    card->Show(alarm.Duration);
    UpdatePosition();
}

AlarmWidget* Alarm::GetAlarmWidget() {
    if (!_alarmWidgetPool.empty()) {
        AlarmWidget* card = _alarmWidgetPool.back();
        _alarmWidgetPool.pop_back();
        return card;
    }
    if (!_baseAlarmWidget)
        return nullptr;
    const engine::SceneObject& pattern = _baseAlarmWidget->Object();
    return engine::Clone(pattern, pattern.Parent()).Get<AlarmWidget>();
}

Vec3 Alarm::GetPosition(int index) const {
    Vec3 position = _baseAlarmWidget->Place().LocalPosition();
    for (int i = 0; i < index; ++i)
        position.y += static_cast<float>(_alarmWidgets[static_cast<std::size_t>(i)]->GetHeight() + _margin);
    return position;
}

void Alarm::UpdatePosition() {
    for (int i = 0; i < std::ssize(_alarmWidgets); ++i)
        _alarmWidgets[static_cast<std::size_t>(i)]->MoveTo(GetPosition(i));
}
}
