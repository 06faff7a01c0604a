/*
 * Turns queued news into a pile of cards. ShowAlarm only queues an entry and enables the
 * component; OnFrame then collects the cards that have faded out, finds a place for the pile and
 * shows at most one waiting entry. A card moves from the pool into _alarmWidgets and back once its
 * object is inactive, so it is used again and again. When both queue and pile are empty, the
 * component disables itself until the next ShowAlarm.
 */
#include "hud/alarms/Alarm.h"

#include <algorithm>

#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "hud/alarms/AlarmGroup.h"
#include "hud/alarms/AlarmWidget.h"
#include "hud/alarms/TitleBarPlace.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"

using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(Alarm, engine::Component, FIELDS(_baseAlarmWidget, _margin), CALLS())

void Alarm::OnCreate() {
    // The base card is just the pattern for clones and the origin of the pile, so it is never
    // shown itself.
    if (_baseAlarmWidget)
        _baseAlarmWidget->Object().SetActive(false);
    _room = Object().Get<ScreenAreaMask>();
    if (_room)
        _room->SetEnabled(false);
}

void Alarm::ShowAlarm(AlarmStruct alarm) {
    _alarmQueue.push_back(std::move(alarm));
    SetEnabled(true);
}

void Alarm::ClearAlarms() {
    // Hide only starts the fade, so the list doesn't change during this loop; OnFrame takes the
    // cards out later.
    for (auto card = _alarmWidgets.rbegin(); card != _alarmWidgets.rend(); ++card)
        (*card)->Hide();
}

void Alarm::OnFrame() {
    const auto isGone = [this](AlarmWidget* card) {
        if (card->Object().OwnActive())
            return false;
        _alarmWidgetPool.push_back(card);
        return true;
    };
    if (std::erase_if(_alarmWidgets, isGone) > 0)
        UpdatePosition();
    // The queue stays as it is here, so news that arrives in a fight is shown afterwards.
    if (AlarmGroup::IsBadTimeForNews())
        return PutAway();
    if (_room && !_alarmWidgets.empty())
        Settle();
    // With a single card left TellLater has nothing to do, and the queue waits until that card is
    // gone.
    const bool isBusy = (_isCrowded || UIBase::HasOpendUI()) && !_alarmWidgets.empty();  // there is room for one
    if (isBusy)
        TellLater();
    if (!_alarmQueue.empty() && !isBusy) {
        const AlarmStruct next = std::move(_alarmQueue.front());
        _alarmQueue.pop_front();
        Show(next);
    } else if (_alarmQueue.empty() && _alarmWidgets.empty()) {
        _isCrowded = false;
        SetEnabled(false);
    }
}

// All but the newest come again when there is room.
void Alarm::TellLater() {
    // Going from newer to older with push_front keeps the order of telling: with cards D, C, B, A
    // (newest first) the queue begins A, B, C. IsShown keeps a card that is already fading from
    // being queued again on the next frame. Each comes back with its full duration, since _told
    // holds the entry as it was given.
    for (std::size_t i = 1; i < _alarmWidgets.size(); ++i)
        if (_alarmWidgets[i]->IsShown()) {
            _alarmQueue.push_front(_told[_alarmWidgets[i]]);
            _alarmWidgets[i]->Hide();
        }
}

// Beside the world as designed, over a full screen in its title bar.
std::optional<engine::Vec2> Alarm::Home() const {
    if (!UIBase::HasOpendUI())
        return engine::Vec2(0);
    // Needs _room; OnFrame calls Settle, and so this, only when it is set.
    const engine::Rect pile = _room->Area();
    const auto place = FindTitleBarPlace(Object(), pile.Size());
    return place ? std::optional(*place - pile.Center() + engine::Vec2(Place().LocalPosition())) : std::nullopt;
}

// A full screen has room in its title bar only, the world wherever nothing lies that the player has asked for.
// Without room, the cards are out of sight, and their time stands.
void Alarm::Settle() {
    constexpr float NearTitleBar = 16, OnScreen = 2000;
    const auto home = Home();
    _room->SetEnabled(home.has_value());
    const bool hasRoom = home && _room->Settle(*home, UIBase::HasOpendUI() ? NearTitleBar : OnScreen);
    // Once set, this stays until queue and pile are both empty, so cards come one at a time even
    // if room is found again meanwhile.
    _isCrowded |= !hasRoom;
    SetSeen(hasRoom);
}

void Alarm::PutAway() {
    if (!_room)
        return;
    _room->SetEnabled(false);
    SetSeen(false);
}

void Alarm::SetSeen(bool isSeen) {
    _room->Widget()->SetAlpha(isSeen ? 1 : 0);
    for (AlarmWidget* card : _alarmWidgets)
        card->SetEnabled(isSeen);
}

// The order matters: the text decides the card's size, and MoveTo ignores a card that isn't shown
// yet, so UpdatePosition comes last. If no card can be had, the entry is dropped, as it has
// already left the queue.
void Alarm::Show(const AlarmStruct& alarm) {
    AlarmWidget* card = GetAlarmWidget();
    if (!card)
        return;
    _alarmWidgets.insert(_alarmWidgets.begin(), card);
    _told[card] = alarm;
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

// Adds up the heights of the cards before the index. With heights 60 and 80 and a margin of 10,
// index 1 is 70 above the base and index 2 is 160 above it. The index may equal the number of
// cards, which gives the end of the pile.
Vec3 Alarm::GetPosition(int index) const {
    Vec3 position = _baseAlarmWidget->Place().LocalPosition();
    for (int i = 0; i < index; ++i)
        position.y += _alarmWidgets[static_cast<std::size_t>(i)]->GetSize().y + static_cast<float>(_margin);
    return position;
}

void Alarm::UpdatePosition() {
    const int count = static_cast<int>(_alarmWidgets.size());
    for (int i = 0; i < count; ++i)
        _alarmWidgets[static_cast<std::size_t>(i)]->MoveTo(GetPosition(i));
    if (!_room)
        return;
    _room->SetEnabled(count > 0);
    if (count == 0)
        return;
    // The sum includes a margin after the last card, which is taken off below: 160 becomes 150 for
    // heights 60 and 80.
    const float height = GetPosition(count).y - GetPosition(0).y;
    float width = 0;
    for (const AlarmWidget* card : _alarmWidgets)
        width = std::max(width, card->GetSize().x);
    _room->Widget()->SetDimensions(static_cast<int>(width), static_cast<int>(height) - _margin);
}
}
