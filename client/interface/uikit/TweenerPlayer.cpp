/*
 * Treats the tweens found on the listed objects as one group that is started, reset and stopped
 * together. Starts come from Play or, if the fields allow it, from enabling, a press or a click,
 * and all go through PlayTweeners. OnFinishTweener has to be called when a tween finishes: it
 * waits until none is active, then either loops or stops the group and calls the listener.
 */
#include "uikit/TweenerPlayer.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Tweener.h"

using engine::ui::Tweener;

REFLECT_COMPONENT(TweenerPlayer, engine::Component,
                  FIELDS(_tweeners, _playWhenEnable, _playWhenPress, _playWhenClick, _deactiveWhenFinish, _loop),
                  CALLS(OnFinishTweener, PlayTweeners, ResetToFirst, ResetToLast, Stop))

const std::vector<engine::Ref<Tweener>>& TweenerPlayer::GetTweeners() {
    // The objects are searched at the first call only; a tween added to them later isn't found.
    if (!std::exchange(_isInitTweeners, true)) {
        for (const auto& object : _tweeners)
            if (object)
                for (const auto& component : object->Components())
                    if (auto* tweener = dynamic_cast<Tweener*>(component.get()))
                        _cachedTweeners.emplace_back(tweener);
        // Stable, so tweens with equal delays keep the order of their objects and components.
        std::stable_sort(_cachedTweeners.begin(), _cachedTweeners.end(),
                         [](const auto& a, const auto& b) { return a->Delay < b->Delay; });
    }
    // Entries that have become null drop out at each call, which is why the loops in the other
    // methods use them unchecked.
    std::erase_if(_cachedTweeners, [](const auto& tweener) { return !tweener; });
    return _cachedTweeners;
}

void TweenerPlayer::Play(std::function<void()> finished, float delay) {
    // Comes before the delay, so that the group already stands at its start while it waits.
    ResetToFirst();
    _onAllTweenerFinished = std::move(finished);
    if (delay > 0)
        _reservedAt = engine::Time::Now + delay;
    else
        PlayTweeners();
}

void TweenerPlayer::PlayTweeners() {
    _reservedAt = 0;
    _isPlaying = true;
    // Walks over a copy: the loop stays valid if a started tween leads back to GetTweeners, which
    // may erase entries.
    for (const auto& tweener : std::vector(GetTweeners())) {
        tweener->Factor = 0;
        tweener->PlayForward();
    }
}

// The first tween has the last word on what several of them change.
void TweenerPlayer::ResetToFirst() {
    GetTweeners();
    // Runs from the longest delay to the shortest. If tweens with delays 0 and 0.5 move the same
    // widget, the one with 0 is sampled last and its start value stays.
    for (auto tweener = _cachedTweeners.rbegin(); tweener != _cachedTweeners.rend(); ++tweener) {
        (*tweener)->Factor = 0;
        (*tweener)->Sample(0, false);
        (*tweener)->SetEnabled(false);
    }
}

void TweenerPlayer::ResetToLast() {
    for (const auto& tweener : GetTweeners()) {
        tweener->Factor = 1;
        tweener->Sample(1, false);
        tweener->SetEnabled(false);
    }
}

void TweenerPlayer::Stop() {
    _isPlaying = false;
    _reservedAt = 0;
    for (const auto& tweener : GetTweeners())
        tweener->SetEnabled(false);
}

void TweenerPlayer::Restart() {
    ResetToFirst();
    _onAllTweenerFinished = nullptr;
    PlayTweeners();
}

void TweenerPlayer::OnFinishTweener() {
    for (const auto& tweener : GetTweeners())
        if (tweener->IsActive())
            return;
    if (_isPlaying && _loop && Object().IsActive())
        return Restart();
    // Everything is over before anybody hears of it: the listener may play the group again.
    const auto finished = std::exchange(_onAllTweenerFinished, nullptr);
    Stop();
    if (_deactiveWhenFinish)
        Object().SetActive(false);
    if (finished)
        finished();
}

void TweenerPlayer::OnEnable() {
    if (_playWhenEnable)
        Restart();
}

void TweenerPlayer::OnFrame() {
    if (_reservedAt > 0 && _reservedAt < engine::Time::Now)
        PlayTweeners();
}

void TweenerPlayer::OnPress(bool isDown) {
    if (isDown && _playWhenPress)
        Restart();
}

void TweenerPlayer::OnClick() {
    if (_playWhenClick)
        Restart();
}
