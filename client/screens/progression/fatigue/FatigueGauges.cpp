/*
 * Draws the player's fatigue twice: as an upright HUD gauge with a riding arrow, and as a lying
 * gauge with numbers. Both read the shared FatigueSystem, listen to FatigueUpdated only while
 * enabled, and also poll the value on each frame, so that the fill moves between updates. The
 * speed of change drives a streaming texture in each of them; the HUD hands it to a separate
 * scroll component through Speed. ShowState sets the warning colours for both, whose tweens run in
 * opposite directions.
 */
#include "progression/fatigue/FatigueGauges.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "text/T.h"

using engine::Vec3;
using engine::ui::TweenColor;
using Logic::Fatigue;
using Logic::FatigueSystem;

REFLECT_COMPONENT(FatigueGaugeScrollSprite, engine::Component, FIELDS(_scrollSprite), CALLS())
REFLECT_COMPONENT(HudFatigueGauge, engine::Component,
                  FIELDS(_widget, _upper, _currentArrow, _arrowSprites, _scrollSprite, _warningAlarm,
                         _scrollSpeedModifier),
                  CALLS())
REFLECT_COMPONENT(FatigueGaugeWidget, engine::Component,
                  FIELDS(_valueLabel, _gaugePanel, _gaugeFill, _warningAlarm, _gaugeSpeed, _gaugeSpeedFactor), CALLS())

namespace {
// Pulses between both colours as a warning; in danger and when all is well it rests at one of them.
void ShowState(TweenColor& alarm, Fatigue::State state, const engine::Color& danger, const engine::Color& usual) {
    // Without a known state the alarm stays as it was.
    if (state == Fatigue::State::None)
        return;
    // The tween is stopped before a resting colour is set, so that it does not go on to change
    // that colour.
    alarm.SetEnabled(state == Fatigue::State::Warning);
    if (state != Fatigue::State::Warning)
        alarm.SetValue(state == Fatigue::State::Danger ? danger : usual);
}
}

void FatigueGaugeScrollSprite::OnFirstFrame() {
    _parent = Object().Get<engine::ui::Panel>();
    const auto* picture = _scrollSprite->SpriteData();
    // The scaled height is the distance after which the texture looks the same again. Without a
    // picture it is 0, which turns the movement off and avoids a division by zero in fmod.
    _scrollLength = picture ? static_cast<float>(picture->Height) * _scrollSprite->Place().LocalScale().y : 0;
    _defaultAngle = _scrollSprite->Place().LocalEulerAngles();
}

void FatigueGaugeScrollSprite::OnFrame() {
    Vec3 place = _scrollSprite->Place().LocalPosition();
    if (_scrollLength > 0) {
        // Wraps within one period in both directions. fmod keeps the sign, so with a length of 64
        // a place of -11 stays -11, and the next line lifts it to 53.
        place.y = std::fmod(place.y + Speed * engine::Time::Delta, _scrollLength);
        place.y += place.y < 0 ? _scrollLength : 0;
    }
    _scrollSprite->Place().SetLocalPosition(place);
    _scrollSprite->Place().SetLocalEulerAngles(_defaultAngle + Vec3(0, 0, Speed > 0 ? 0 : 180));
    // Below one unit a second the stream fades with its speed, and at 0 it is invisible, so its
    // half turn at rest is not seen.
    _parent->SetAlpha(std::min(std::abs(Speed), 1.0f));
}

void HudFatigueGauge::OnCreate() {
    _warningAlarm->SetEnabled(false);
}

void HudFatigueGauge::OnEnable() {
    FatigueSystem::Instance().FatigueUpdated.Add(*this, &HudFatigueGauge::OnUpdateFatigue);
    // Updates that came while the gauge was disabled were missed, so the present state is fetched
    // at once.
    OnUpdateFatigue();
}

void HudFatigueGauge::OnDisable() {
    FatigueSystem::Instance().FatigueUpdated.Remove(*this);
}

void HudFatigueGauge::OnUpdateFatigue() {
    const Fatigue& fatigue = FatigueSystem::Instance().Fatigue();
    // Must precede OnFrame, which uses it to find the level. Resetting _prevLevel makes OnFrame
    // choose the arrow again, even at the same level.
    _warningRatio = fatigue.GetRatio(fatigue.Warning);
    _prevLevel = -1;
    OnFrame();
    // This tween runs from danger to usual, so From is passed as the colour of danger;
    // FatigueGaugeWidget passes them the other way round.
    if (const auto state = fatigue.GetState(); std::exchange(_prevState, state) != state)
        ShowState(*_warningAlarm, state, _warningAlarm->From, _warningAlarm->To);
}

void HudFatigueGauge::OnFrame() {
    const FatigueSystem& system = FatigueSystem::Instance();
    const Fatigue& fatigue = system.Fatigue();
    // A Gauge of 0 counts as empty. Otherwise the ratio is held between 0 and 1, so neither the
    // fill nor the arrow leaves the widget.
    const float ratio = fatigue.Gauge ? std::clamp(fatigue.GetRatio(fatigue.Get()), 0.0f, 1.0f) : 0;
    const int height = static_cast<int>(ratio * static_cast<float>(_widget->Height()));
    // At height 0 the fill is hidden and keeps its last height instead of being set to 0.
    _upper->SetVisible(height > 0);
    if (height > 0 && height != _upper->Height())
        _upper->SetHeight(height);
    if (const int level = GetFatigueLevel(ratio); std::exchange(_prevLevel, level) != level) {
        // A level beyond the configured sprites leaves the arrow as it is.
        if (level < std::ssize(_arrowSprites))
            _currentArrow->SetSpriteName(_arrowSprites[static_cast<std::size_t>(level)]);
    }
    const Vec3 place = _currentArrow->Place().LocalPosition();
    _currentArrow->Place().SetLocalPosition({place.x, static_cast<float>(height), place.z});
    _scrollSprite->Speed = system.FatigueVelocity() * _scrollSpeedModifier;
}

// Counts the thresholds reached, from 0 to 3. With a warning ratio of 0.7, a ratio of 0.5 gives 1,
// 0.7 gives 2 and a full gauge 3.
int HudFatigueGauge::GetFatigueLevel(float ratio) const {
    constexpr float Tired = 0.3f;
    int level = 0;
    for (const float begin : {Tired, _warningRatio, 1.0f}) {
        if (ratio < begin)
            break;
        ++level;
    }
    return level;
}

void FatigueGaugeWidget::OnFirstFrame() {
    const auto* picture = _gaugeSpeed->SpriteData();
    // Leaves _gaugeSpeedTerm at 0, by which OnFrame knows that it must not move the stream.
    if (!picture || picture->Height <= 0)
        return;
    // Four tiles longer than the gauge, the stream never shows its end.
    constexpr int SpareTiles = 4;
    // The height has to be read before SetDimensions replaces it. A sprite 30 high with a picture
    // of 60 gives 0.5; a gauge 300 wide then needs 600 picture units plus the spare tiles, and the
    // scale brings them back to size.
    const float scale = static_cast<float>(_gaugeSpeed->Height()) / static_cast<float>(picture->Height);
    const float length = _gaugePanel->FinalClipRegion().z / scale;
    _gaugeSpeedTerm = static_cast<float>(picture->Width) * scale;
    _gaugeSpeed->SetDimensions(static_cast<int>(std::ceil(length)) + SpareTiles * picture->Width, picture->Height);
    _gaugeSpeed->Place().SetLocalScale(Vec3(scale));
}

void FatigueGaugeWidget::OnEnable() {
    FatigueSystem::Instance().FatigueUpdated.Add(*this, &FatigueGaugeWidget::OnUpdateFatigue);
    OnUpdateFatigue();
}

void FatigueGaugeWidget::OnDisable() {
    FatigueSystem::Instance().FatigueUpdated.Remove(*this);
}

void FatigueGaugeWidget::OnUpdateFatigue() {
    const Fatigue& fatigue = FatigueSystem::Instance().Fatigue();
    const int max = static_cast<int>(fatigue.Max);
    const int current = static_cast<int>(fatigue.Get());
    // The label is written again only when a whole number changes; the initial -1 lets the first
    // update through.
    if (max != _maxValue || current != _currentValue) {
        _maxValue = max;
        _currentValue = current;
        _valueLabel->SetText(L10N::T::Format("[FFD85B]{0}[-] [84847D]/[-] [E8E5DF]{1}[-]", current, max));
    }
    if (const auto state = fatigue.GetState(); std::exchange(_prevState, state) != state)
        ShowState(*_warningAlarm, state, _warningAlarm->To, _warningAlarm->From);
}

void FatigueGaugeWidget::OnFrame() {
    const FatigueSystem& system = FatigueSystem::Instance();
    const Fatigue& fatigue = system.Fatigue();
    const float velocity = system.FatigueVelocity();
    _gaugeSpeed->SetVisible(velocity != 0);
    if (velocity != 0 && _gaugeSpeedTerm > 0) {
        _gaugeSpeed->SetFlip(velocity < 0 ? engine::ui::Flip::Horizontally : engine::ui::Flip::None);
        // Only the remainder within one tile matters, as the pattern repeats: with a term of 32,
        // an offset of 35 becomes 3. A negative velocity gives offsets down to, but not including,
        // minus one tile.
        _gaugeSpeedOffset =
            std::fmod(_gaugeSpeedOffset + engine::Time::Delta * velocity * _gaugeSpeedFactor, _gaugeSpeedTerm);
        _gaugeSpeed->Place().SetLocalPosition({_gaugeSpeedOffset, 0, 0});
    }
    _gaugeFill->SetFillAmount(fatigue.Gauge ? fatigue.GetRatio(fatigue.Get()) : 0);
    // The value can pass a whole number between two signals, so the label and the warning state
    // are then updated from here.
    if (static_cast<int>(fatigue.Get()) != _currentValue)
        OnUpdateFatigue();
}
