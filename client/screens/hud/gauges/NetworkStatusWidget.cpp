/*
 * Shows the state of the connection, the kind of network, the clock and the battery. Refresh does
 * all the work: it runs once on the first frame and then whenever the _nextRefresh timer lets
 * OnFrame through, so nothing here is worked out on every frame. It ends with ShowBattery. The two
 * labels may be unset, while the battery parts are used without a check.
 */
#include "hud/gauges/NetworkStatusWidget.h"

#include "core/Times.h"
#include "engine/app/Platform.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/Connections.h"
#include "text/T.h"

REFLECT_COMPONENT(NetworkStatusWidget, engine::Component,
                  FIELDS(_wifiSprites, _networkTypeLabel, _timeLabel, _batteryContainer, _batteryBorder, _batteryUpper,
                         _chargeSprite),
                  CALLS())

void NetworkStatusWidget::OnFrame() {
    if (_nextRefresh.CheckTime())
        Refresh();
}

void NetworkStatusWidget::Refresh() {
    constexpr float GoodPing = 0.2f;
    constexpr float FairPing = 0.5f;
    const float ping = Connections::Frontend().Ping();
    // The limits are exclusive: a ping of 0.19 gives three bars, 0.2 gives two and 0.5 gives one.
    // One bar is the least.
    const std::size_t bars = ping < GoodPing ? 3 : ping < FairPing ? 2 : 1;
    const engine::Color color = bars == 3   ? engine::Color::FromBytes(37, 124, 37)
                                : bars == 2 ? engine::Color::FromBytes(159, 103, 36)
                                            : engine::Color::FromBytes(159, 36, 36);
    for (std::size_t i = 0; i < _wifiSprites.size(); ++i) {
        _wifiSprites[i]->SetColor(color);
        _wifiSprites[i]->SetVisible(i < bars);
    }
    if (_networkTypeLabel)
        _networkTypeLabel->SetText(engine::Platform::Current().IsOnMobileData ? "3G[c][555555]/[-][/c]LTE" : "WIFI");
    if (_timeLabel)
        _timeLabel->SetText(L10N::T::Format("{0:HH:mm}", Times::UnixTimeToClientTime(Times::UnixTime())));
    ShowBattery();
}

void NetworkStatusWidget::ShowBattery() {
    constexpr float Low = 0.2f;
    const engine::Battery battery = engine::Platform::Current().Battery();
    // A level below 0 hides the whole battery; exactly 0 still shows it, red and with no fill.
    _batteryContainer->SetActive(battery.Level >= 0);
    const engine::Color color =
        battery.Level > Low ? engine::Color::FromBytes(153, 153, 153) : engine::Color::FromBytes(159, 36, 36);
    for (engine::ui::Sprite* part : {_batteryBorder.Get(), _batteryUpper.Get(), _chargeSprite.Get()})
        part->SetColor(color);
    _batteryUpper->SetFillAmount(battery.Level);
    _chargeSprite->SetVisible(battery.IsCharging);
}
