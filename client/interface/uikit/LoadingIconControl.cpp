/*
 * Animates six copies of a template sprite, set in a circle, by changing their alphas. OnEnable
 * picks one of two routines, a running light or a filling gauge; both share the binder _loading,
 * so a start while one runs changes nothing. Marks are cloned on demand in GetUpper and, depending
 * on a flag, destroyed when StopLoading ends the routine.
 */
#include "uikit/LoadingIconControl.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"

REFLECT_MEMBER_ENUM(LoadingIconControl, LoadingEnum, Looping, Ratio)
REFLECT_COMPONENT(LoadingIconControl, engine::Component,
                  FIELDS(_loadingUpperBase, _loadingUpperColor, _loopingUpperCount, _destoryUpperWhenDisable,
                         _loadingType),
                  CALLS())

using engine::Vec3;
using engine::ui::Sprite;

namespace {
constexpr int MarkCount = 6;
constexpr float Radius = 29;
}

void LoadingIconControl::OnEnable() {
    if (_loadingUpperBase)
        _loadingUpperBase->Object().SetActive(false);
    if (_loadingType == LoadingEnum::Ratio)
        StartLoadingGauge();
    else
        StartLoop(0.1f);
}

void LoadingIconControl::StartLoop(float loopSpeed) {
    if (!_loading.IsRunning() && _loadingUpperBase)
        _loading.Start(*this, Loop(loopSpeed));
}

// The target is reset here, so a ratio set before the start is lost.
void LoadingIconControl::StartLoadingGauge() {
    if (_loading.IsRunning() || !_loadingUpperBase)
        return;
    _targetRatio = 0;
    _loading.Start(*this, FillGauge());
}

// The routine is stopped first, since a running one would clone the marks again through GetUpper.
void LoadingIconControl::StopLoading() {
    _loading.Stop();
    if (!_destoryUpperWhenDisable)
        return;
    for (Sprite* mark : std::exchange(_loadingUppers, {}))
        if (mark)
            engine::Destroy(mark->Object());
}

// From the top on, clockwise, each pointing outwards.
Sprite& LoadingIconControl::GetUpper(int index) {
    const auto wanted = static_cast<std::size_t>(index % MarkCount);
    while (_loadingUppers.size() <= wanted) {
        // Mark 1 stands at 60 degrees, at about (25.1, 14.5), and is turned by -60 degrees to
        // point outwards.
        const float angle = static_cast<float>(_loadingUppers.size()) * glm::radians(360.0f / MarkCount);
        engine::SceneObject& made = engine::Clone(_loadingUpperBase->Object(), _loadingUpperBase->Object().Parent());
        made.Place().SetLocalPosition(Vec3(std::sin(angle), std::cos(angle), 0) * Radius);
        made.Place().SetLocalEulerAngles({0, 0, -glm::degrees(angle)});
        auto* mark = made.Get<Sprite>();
        mark->SetColor(_loadingUpperColor);
        mark->SetAlpha(0);
        made.SetActive(true);
        _loadingUppers.emplace_back(mark);
    }
    return *_loadingUppers[wanted];
}

engine::Routine LoadingIconControl::Loop(float loopSpeed) {
    // With 0.1 seconds for each mark and a trail of 3, a lit mark fades from 1 to 0 in 0.3
    // seconds, while the light moves on by three marks.
    const float trail = loopSpeed * static_cast<float>(std::max(_loopingUpperCount, 1));
    float timer = 0;
    for (int step = 0;; co_await engine::NextFrame()) {
        for (int i = 0; i < MarkCount; ++i)
            GetUpper(i).SetAlpha(std::max(0.0f, GetUpper(i).Alpha() - engine::Time::Delta / trail));
        if (timer == 0)
            GetUpper(++step).SetAlpha(1);
        timer += engine::Time::Delta;
        if (timer > loopSpeed)
            timer = 0;
    }
}

// Ends only when the shown ratio reaches 1, then fades the whole object out. The ratio grows by
// the frame time, so a full circle takes about a second or longer.
engine::Routine LoadingIconControl::FillGauge() {
    float shown = 0;
    while (shown < 1) {
        if (std::abs(_targetRatio - shown) < 0.01f)
            shown = _targetRatio;
        else
            shown = std::min(shown + engine::Time::Delta, 1.0f);
        SetRatio(shown);
        co_await engine::NextFrame();
    }
    auto& fade = engine::ui::TweenAlpha::Begin(Object(), 0.3f, 0);
    fade.From = 1;
    fade.Delay = 0.3f;
}

void LoadingIconControl::SetRatio(float ratio) {
    const float marks = std::clamp(ratio, 0.0f, 1.0f) * MarkCount;
    // A ratio of 0.4 makes 2.4 marks: 0 and 1 get alpha 1, mark 2 gets 0.4, and the later ones are
    // not touched.
    for (int i = 0; i < MarkCount; ++i)
        if (static_cast<float>(i) <= marks)
            GetUpper(i).SetAlpha(std::min(marks - static_cast<float>(i), 1.0f));
}
