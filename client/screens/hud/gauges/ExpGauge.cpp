/*
 * Shows the level and the share of it that is done. Set takes the numbers from StatisticsSystem
 * whenever experience or level changes, and OnFrame lets the shown share catch up with the real
 * one. A jump instead of growth is made by setting both shares equal.
 */
#include "hud/gauges/ExpGauge.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(ExpGauge, engine::Component,
                  FIELDS((_background, Required), (_upper, Required), (_fill, Required), (_fillEffect, Required),
                         _label, _ratioLabel, _fillSpeed),
                  CALLS())

void ExpGauge::OnFirstFrame() {
    auto& statistics = StatisticsSystem::Instance();
    // Behind the loading curtain the bar jumps, as nobody would see it grow.
    statistics.ExpChanged.Add(*this, [this](int, int) { Set(UIManager::IsLoadingCurtain()); });
    statistics.LevelChanged.Add(*this, [this](int, int) { Set(true); });
    Set(true);
}

void ExpGauge::Show(bool show) {
    Object().SetActive(show);
    // Catches up at once with what changed while it was hidden.
    if (show)
        Set(true);
}

void ExpGauge::Set(bool init) {
    const auto& statistics = StatisticsSystem::Instance();
    int min = 0;
    int max = 0;
    StatisticsSystem::GetExpRange(statistics.Level(), min, max);
    Object().Get<engine::ui::Widget>()->SetVisible(statistics.Level() > 0);  // nobody has one on the train
    // With a range from 200 to 300, 250 points give 0.5. An empty range gives 0 instead of a
    // division by zero.
    _ratio = max > min ? static_cast<float>(statistics.Exp() - min) / static_cast<float>(max - min) : 0;
    if (_label)
        _label->SetText(statistics.Level() > 0 ? engine::Concat(statistics.Level()) : "");
    if (_ratioLabel)
        _ratioLabel->SetText(statistics.Level() > 0 ? L10N::T::Format("{0:P1}", _ratio) : "");
    if (init)
        _shownRatio = _ratio;
    else if (_shownRatio > _ratio)  // a new level begins at the left again
        _shownRatio = 0;
}

// The bar follows the size of its track, which changes with the window.
void ExpGauge::OnFrame() {
    constexpr float GlowTime = 0.2f;
    const float track = static_cast<float>(std::max(_background->Width(), 1));
    // The speed is in units, so the share depends on the track: 60 a second on a track of 300 is
    // 0.2, and a full bar takes 5 seconds. The minimum of 1 above prevents a division by zero.
    const float step = static_cast<float>(_fillSpeed) * engine::Time::Delta / track;
    // Compared before the share moves on: the glow grows over 0.2 seconds while the bar lags
    // behind, and fades once it has arrived.
    const float brighter = _shownRatio < _ratio ? 1 : -1;
    _glow = std::clamp(_glow + brighter * engine::Time::Delta / GlowTime, 0.0f, 1.0f);
    _shownRatio = std::min(_shownRatio + step, _ratio);
    // This bar stands at the real share at once; the other two grow towards it.
    DrawBar(*_fill, _ratio);
    DrawBar(*_upper, _shownRatio);
    DrawBar(*_fillEffect, _shownRatio);
    _fillEffect->SetAlpha(_glow);
}

void ExpGauge::DrawBar(engine::ui::Widget& bar, float share) const {
    const int width = static_cast<int>(static_cast<float>(_background->Width()) * std::clamp(share, 0.0f, 1.0f));
    // A share too small for one unit hides the bar, and its width then stays as it was.
    bar.SetVisible(width > 0);
    if (width > 0 && width != bar.Width())
        bar.SetWidth(width);
}
