/*
 * Shows how far the player has come within the current level, as two bars over one background. Set
 * works out the width to reach from the statistics and gives it to _fill at once, while _upper
 * grows towards it in OnFrame. News of experience or level leads to Set, which skips the growth on
 * a level change, when the gauge is shown, or while the loading curtain is up.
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
                  FIELDS((_background, Required), (_upper, Required), (_fill, Required), _label, _ratioLabel,
                         _fillSpeed),
                  CALLS())

void ExpGauge::OnFirstFrame() {
    auto& statistics = StatisticsSystem::Instance();
    statistics.ExpChanged.Add(*this, [this](int, int) { Set(UIManager::IsLoadingCurtain()); });
    statistics.LevelChanged.Add(*this, [this](int, int) { Set(true); });
    Set(true);
}

void ExpGauge::Show(bool show) {
    Object().SetActive(show);
    if (show)
        Set(true);
}

void ExpGauge::Set(bool init) {
    const auto& statistics = StatisticsSystem::Instance();
    int min = 0;
    int max = 0;
    StatisticsSystem::GetExpRange(statistics.Level(), min, max);
    // With a range of 100 to 300 and 150 points the ratio is 0.25, so a background 200 wide gives
    // a target of 50. An empty range counts as 0, which avoids a division by zero.
    const float ratio = max > min ? static_cast<float>(statistics.Exp() - min) / static_cast<float>(max - min) : 0;
    _targetWidth = static_cast<int>(static_cast<float>(_background->Width()) * std::clamp(ratio, 0.0f, 1.0f));
    _fill->SetWidth(std::max(_targetWidth, 1));
    _fill->SetVisible(_targetWidth > 0);
    if (_label)
        _label->SetText(statistics.Level() > 0 ? engine::Concat(statistics.Level()) : "");
    if (_ratioLabel)
        _ratioLabel->SetText(statistics.Level() > 0 ? L10N::T::Format("{0:P1}", ratio) : "");
    // A new level begins at the left again.
    if (init || _currentWidth > static_cast<float>(_targetWidth))
        _currentWidth = init ? static_cast<float>(_targetWidth) : 0;
    OnFrame();
}

void ExpGauge::OnFrame() {
    const auto target = static_cast<float>(_targetWidth);
    // Capped at the target, so a long frame cannot overshoot.
    _currentWidth = std::min(_currentWidth + static_cast<float>(_fillSpeed) * engine::Time::Delta, target);
    const int width = static_cast<int>(_currentWidth);
    _upper->SetVisible(width > 0);
    if (width > 0 && width != _upper->Width())
        _upper->SetWidth(width);
}
